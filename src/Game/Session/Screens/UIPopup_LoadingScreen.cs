namespace Pobbles.Game;

/// <summary>
/// Blocks input and shows a message during a wait. The picture fades in after a short delay, so that brief waits do not flash
/// it.
/// </summary>
public sealed class UIPopup_LoadingScreen : UIPopup<UIPopup_LoadingScreen>
{
    const float FADE_DELAY_SECONDS = .25f,
        FADE_SECONDS = .2f,
        REOPEN_GRACE_SECONDS = .5f;

    SceneObject m_LoadingScreen_Root;
    CanvasGroup m_Fade;
    LoadingPicture m_LoadingPicture;
    float m_SecondsOpen;
    double m_ClosedAt = double.MinValue;

    public string Line => m_LoadingPicture.Line;

    /// <summary>Opens the loading screen with a message, if the scene has one.</summary>
    public static void Wait(string a_Text)
    {
        Instance?.Open();
        Instance?.SetText(a_Text);
    }

    public static void EndWait() => Instance?.Close();

    public override void Open()
    {
        if (Active)
            return;
        // If it is reopened soon after closing, treat it as the same wait and do not fade in again.
        if (Clock.Real - m_ClosedAt > REOPEN_GRACE_SECONDS)
            m_SecondsOpen = 0;
        m_LoadingScreen_Root.SetActive(true);
        Fade();
        m_UIGroup.Open();
    }

    public override void Close()
    {
        if (!Active)
            return;
        m_ClosedAt = Clock.Real;
        m_UIGroup.Close();
    }

    /// <summary>Can be called while the screen is closed. The text then appears when it next opens.</summary>
    public void SetText(string? a_Message) => m_LoadingPicture.Line = a_Message ?? "";

    protected override void OnFrame()
    {
        if (!Active)
            return;
        m_SecondsOpen += Clock.UnscaledDelta;
        Fade();
    }

    /// <summary>Behind the splash screens the picture is opaque at once, so that it is ready when they end.</summary>
    void Fade() =>
        m_Fade.Alpha = SplashScreenManager_TovrinPobbles.AreFinished ? (m_SecondsOpen - FADE_DELAY_SECONDS) / FADE_SECONDS : 1;
}
