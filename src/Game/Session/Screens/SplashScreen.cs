namespace Pobbles.Game;

/// <summary>A splash screen that tweens in, waits and tweens out.</summary>
public sealed class SplashScreen : Component
{
    Tween? m_IntroTween;
    SceneObject m_Root;

    [Authored]
    float m_SplashDuration = 5;

    [Authored]
    bool m_CloseSplashOnScreenTap = true,
        m_DisableOnStart = true;

    [Authored]
    EngineEvent m_OnFinishE = new();

    Action? m_OnSplashScreenFinishedShowingE,
        m_ShowOnceCreated;
    int m_ShowCount;
    bool m_HasBeenCreated;

    protected override void OnCreated()
    {
        if (m_DisableOnStart)
            m_Root.SetActive(false);
        m_IntroTween?.SetState(Tween.State.Out, true);
        m_HasBeenCreated = true;
        m_ShowOnceCreated?.Invoke();
        m_ShowOnceCreated = null;
    }

    /// <summary>
    /// Shows the screen for the given seconds (the authored duration if negative). The callback runs once it is hidden.
    /// </summary>
    public bool StartShowing(Action? a_OnSplashScreenFinishedShowingE, float a_SplashDuration = -1)
    {
        if (a_OnSplashScreenFinishedShowingE == null)
            return false;
        m_OnSplashScreenFinishedShowingE = a_OnSplashScreenFinishedShowingE;
        if (a_SplashDuration >= 0)
            m_SplashDuration = a_SplashDuration;
        if (m_HasBeenCreated)
            Show();
        else
            m_ShowOnceCreated = Show;
        return true;
    }

    void Show()
    {
        int showCount = ++m_ShowCount;
        m_Root.SetActive(true);
        if (m_IntroTween.IsAlive())
            m_IntroTween.TweenIn(null, HideAfterDelay);
        else
            HideAfterDelay();

        void HideAfterDelay() =>
            Delay.Seconds(
                m_SplashDuration,
                () =>
                {
                    // A tap may already have closed the screen, or it may have been shown again since.
                    if (showCount == m_ShowCount && m_OnSplashScreenFinishedShowingE != null)
                        Hide();
                },
                this
            );
    }

    void Hide()
    {
        if (m_IntroTween.IsAlive())
            m_IntroTween.TweenOut(null, Finish);
        else
            Finish();
    }

    /// <summary>Closes the screen early. Returns false if it cannot be closed by a tap.</summary>
    public bool ForceClosed()
    {
        if (!m_CloseSplashOnScreenTap)
            return false;
        Finish();
        return true;
    }

    void Finish()
    {
        if (m_OnSplashScreenFinishedShowingE is not { } finished)
            return;
        m_OnSplashScreenFinishedShowingE = null;
        m_Root.SetActive(false);
        m_OnFinishE.Raise();
        finished();
    }
}
