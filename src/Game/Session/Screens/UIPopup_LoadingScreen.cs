namespace Pobbles.Game;

/// <summary>
/// One line of text for everything that takes a moment, and the ten Pobbles to pass it with. What is over in a blink
/// never shows it: the picture comes a little after the screen.
/// </summary>
public sealed class UIPopup_LoadingScreen : UIPopup<UIPopup_LoadingScreen>
{
    const float PATIENCE = .25f,
        FADING = .2f,
        REOPENED = .5f;

    SceneObject m_LoadingScreen_Root;
    CanvasGroup m_Fade;
    LoadingPicture m_LoadingPicture;
    float m_Open;
    double m_ClosedAt = double.MinValue;

    public string Line => m_LoadingPicture.Line;

    /// <summary>Shows what the child waits for, in a scene that has this screen.</summary>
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
        // Closed for the next step of a longer wait: it was there all the time.
        if (Clock.Real - m_ClosedAt > REOPENED)
            m_Open = 0;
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

    /// <summary>Also while the screen is closed: it then shows with the next opening.</summary>
    public void SetText(string? a_Message) => m_LoadingPicture.Line = a_Message ?? "";

    protected override void OnFrame()
    {
        if (!Active)
            return;
        m_Open += Clock.UnscaledDelta;
        Fade();
    }

    /// <summary>Behind the title nobody sees it come, and its picture is drawn in good time.</summary>
    void Fade() => m_Fade.Alpha = SplashScreenManager_TovrinPobbles.AreFinished ? (m_Open - PATIENCE) / FADING : 1;
}
