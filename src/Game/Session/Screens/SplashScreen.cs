namespace Pobbles.Game;

/// <summary>A title card: it comes, stays a moment, and goes.</summary>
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
        startShowingTrig;
    int m_Showing;
    bool hasInit;

    protected override void OnCreated()
    {
        if (m_DisableOnStart)
            m_Root.SetActive(false);
        m_IntroTween?.SetState(Tween.State.Out, true);
        hasInit = true;
        startShowingTrig?.Invoke();
        startShowingTrig = null;
    }

    /// <summary>Shows it for so long, or as its file says when that is below 0. The callback hears when it has gone.</summary>
    public bool StartShowing(Action? a_OnSplashScreenFinishedShowingE, float a_SplashDuration = -1)
    {
        if (a_OnSplashScreenFinishedShowingE == null)
            return false;
        m_OnSplashScreenFinishedShowingE = a_OnSplashScreenFinishedShowingE;
        if (a_SplashDuration >= 0)
            m_SplashDuration = a_SplashDuration;
        if (hasInit)
            Show();
        else
            startShowingTrig = Show;
        return true;
    }

    void Show()
    {
        int own = ++m_Showing;
        m_Root.SetActive(true);
        if (m_IntroTween.IsAlive())
            m_IntroTween.TweenIn(null, Stay);
        else
            Stay();

        void Stay() =>
            Delay.Seconds(
                m_SplashDuration,
                () =>
                {
                    // A tap may have ended this showing long ago.
                    if (own == m_Showing && m_OnSplashScreenFinishedShowingE != null)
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

    /// <summary>A tap ends it early, if it lets itself be ended.</summary>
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
