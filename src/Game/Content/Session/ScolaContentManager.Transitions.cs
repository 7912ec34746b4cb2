namespace Pobbles.Game;

// Entering and leaving the popup, and the errors that can interrupt either.
public sealed partial class ScolaContentManager
{
    const float MUSIC_FADE_SECONDS = 2;

    enum Phase
    {
        Closed,
        Entering,
        Open,
        Leaving,
    }

    Phase m_Phase;
    bool m_PlayBlackboardAnimation;

    /// <summary>Shows an error that arrived before the popup was open.</summary>
    Action? m_ShowPendingError;

    InputLock InputLock => field ??= new(this);

    /// <summary>True from the start of the transition in to the end of the transition out.</summary>
    public bool IsSessionRunning => m_Phase != Phase.Closed;

    public void BeginTransitionOut()
    {
        if (m_Phase is Phase.Leaving or Phase.Closed)
            return;
        m_Phase = Phase.Leaving;
        m_RequestNumber++;
        m_PastRewards = null;
        InputLock.Block(InputAreas.All);
        FadeThrough(LeavePopup);
    }

    void BeginTransitionIn(bool a_PlayBlackboard)
    {
        // A second entry only replaces the content; the transition that is under way opens it.
        if (m_Phase == Phase.Entering)
            return;
        m_Phase = Phase.Entering;
        m_HasFinishedFlimboIntroAnimation = false;
        InputLock.Block(InputAreas.All);
        m_PlayBlackboardAnimation = a_PlayBlackboard;
        if (a_PlayBlackboard && HasFlimbo && BlackboardAnimation.Instance is { } blackboard)
            blackboard.PlayIntroAnimation(m_SelectedFlimbo!, FadeToPopup);
        else
            FadeToPopup();
    }

    void FadeToPopup()
    {
        AudioManager.Instance?.FadeMusicVolume(0, MUSIC_FADE_SECONDS);
        FadeThrough(EnterPopup);
    }

    void EnterPopup()
    {
        InputLock.Block(InputAreas.World);
        Open();
        Guard.RaiseOnce(ref m_ShowPendingError);
    }

    void LeavePopup()
    {
        AudioManager.Instance?.FadeMusicVolume(1, 0);
        SceneMusicStarter.Instance?.PlayEraBGM();
        Close();
        if (m_PlayBlackboardAnimation && BlackboardAnimation.Instance is { } blackboard)
            blackboard.PlayOutroAnimation(FinishedTransitionOut);
        else
            FinishedTransitionOut();
    }

    void FinishedTransitionOut()
    {
        // Another session may have been started during the blackboard's outro; it owns the input now.
        if (m_Phase == Phase.Leaving)
        {
            m_Phase = Phase.Closed;
            InputLock.Release();
        }
        OnContentFinishedE.Raise(m_Rewards, m_QuizResults);
        if (UIPopup_GameNotifications.Instance is { } inbox)
            inbox.StartListeningForPushNotifications();
    }

    /// <summary>The overlay outlives the scene, so the step is dropped if this popup is gone by then.</summary>
    void FadeThrough(Action a_WhileCovered) =>
        TransitionOverlay.Instance?.FadeIn(
            () =>
            {
                if (this.IsAlive())
                    a_WhileCovered();
            },
            true
        );

    void ShowError(string a_Text, Action a_OnClosed) =>
        ShowOnceOpen(() => UIPopup_GenericPopup.Instance!.Show1ButtonPopup("Error", a_Text, "Okay", a_OnClosed, a_OnClosed));

    /// <summary>While the popup is still entering, the message waits: leaving must not overtake the pending opening.</summary>
    void ShowOnceOpen(Action a_ShowError)
    {
        if (m_Phase == Phase.Entering)
            m_ShowPendingError = a_ShowError;
        else
            a_ShowError();
    }

    static void SetIslandShown(bool a_Shown)
    {
        if (SceneInputManager.Instance?.CameraController is { } controller)
            controller.MainCamera.Enabled = a_Shown;
    }
}
