namespace Pobbles.Game;

/// <summary>Shows the splash screens in order before the main menu. A tap skips to the next.</summary>
public sealed class SplashScreenManager_TovrinPobbles : BehaviourSingleton<SplashScreenManager_TovrinPobbles>
{
    [Authored]
    string m_SceneNameToLoadOnFinish = "";

    [Authored]
    bool m_DestroyOnFinish = true;

    [Authored]
    float m_SplashPlayNextDelay = .5f,
        m_SplashShowDuration = .5f,
        m_PostSplashOutroDelay = .5f;
    SceneObject m_Root;

    /// <summary>The first hides the title card, which stays until the end; the second hides the background.</summary>
    Tween? m_CardTween,
        m_OutroTween;
    List<SplashScreen>? m_SplashScreenList;
    SplashScreen? m_CurrentSplashScreen;
    int m_CurrentSplashScreenIndex;
    bool m_SplashScreensFinished;
    event Action? m_OnSplashScreenCompletedE;

    /// <summary>Also true if the scene has no splash screens.</summary>
    public static bool AreFinished => Instance is not { m_SplashScreensFinished: false };

    public static void FireOnSplashScreensFinishedOrNow(Action? a_Callback)
    {
        if (AreFinished)
            a_Callback?.Invoke();
        else
            Instance!.m_OnSplashScreenCompletedE += a_Callback;
    }

    protected override void OnFirstFrame()
    {
        m_SplashScreenList ??= [];
        if (GameManager.isSwitchingUser)
        {
            // Without a fade: the tweens are not initialised yet, and would never report that they have ended.
            EndShow();
            Remove();
            return;
        }
        m_Root.SetActive(true);
        ShowNext();
    }

    void ShowNext()
    {
        m_CurrentSplashScreen = null;
        while (m_CurrentSplashScreenIndex < m_SplashScreenList!.Count && !m_CurrentSplashScreen.IsAlive())
        {
            m_CurrentSplashScreen = m_SplashScreenList[m_CurrentSplashScreenIndex++];
        }
        if (m_CurrentSplashScreen is { } next)
            Delay.Seconds(m_SplashPlayNextDelay, () => next.StartShowing(ShowNext, m_SplashShowDuration), this);
        else
            Delay.Seconds(m_PostSplashOutroDelay, Finish, this);
    }

    /// <summary>Skips the current splash screen. Called by a button that fills the window.</summary>
    public void OverlayButtonTapped()
    {
        if (m_CurrentSplashScreen.IsAlive())
            m_CurrentSplashScreen.ForceClosed();
        else
            Log.Info("No CurrentSplashScreen!");
    }

    void Finish()
    {
        EndShow();
        if (m_CardTween.IsAlive())
            m_CardTween.TweenOut(null, PlayOutro);
        else
            PlayOutro();
    }

    /// <summary>Runs what waits for the splash screens, which may still be fading out.</summary>
    void EndShow()
    {
        m_SplashScreensFinished = true;
        m_Root.GetOrAdd<CanvasGroup>().BlocksTouches = false;
        Guard.RaiseOnce(ref m_OnSplashScreenCompletedE);
        if (m_SceneNameToLoadOnFinish != "")
        {
            Log.Info($"[{Owner.Name}] Beginning load into next scene");
            PLXApplication.LoadLevel(m_SceneNameToLoadOnFinish);
        }
    }

    void PlayOutro()
    {
        if (m_OutroTween.IsAlive())
            m_OutroTween.TweenOut(null, Remove);
        else
            Remove();
    }

    void Remove()
    {
        m_Root.SetActive(false);
        if (m_DestroyOnFinish)
            Owner.Destroy();
    }
}
