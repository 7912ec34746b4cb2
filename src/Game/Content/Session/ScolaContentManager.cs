namespace Pobbles.Game;

/// <summary>
/// The full-screen popup that runs one quiz, lesson or video at a time: it fetches the item, hands it to its player, pays the
/// rewards and reports how the session ended.
/// </summary>
public sealed partial class ScolaContentManager : UIPopup<ScolaContentManager>
{
    ScolaContentUIStartScreen m_StartScreen;
    ScolaContentUILoadingScreen m_LoadingScreen;
    ScolaContentUIRewardsScreen m_RewardsScreen;
    ScolaContentUILockboxScreen m_LockboxScreen;
    QuizManager m_QuizManager;
    GuidedLearningManager m_GuidedLearningManager;
    InterventionVideoManager m_InterventionVideoManager;
    FlimboContentOverlay m_QuizFlimboOverlay;

    /// <summary>The card that is shown during the creature's entrance.</summary>
    SceneObject m_Intro;
    Text m_StartTitleTxt;
    Text m_StartBubbleTxt;

    GameEntity_Flimbo? m_SelectedFlimbo;
    QuizOrInterventionContent? m_Content;
    QuizResults? m_QuizResults;
    QuizRewards? m_Rewards;
    bool m_HasFinishedFlimboIntroAnimation;

    /// <summary>Raised once per session, after input is back on. Both arguments are null if no item was finished.</summary>
    public event Action<QuizRewards?, QuizResults?>? OnContentFinishedE;

    /// <summary>Runs once, instead of the normal start, the next time the popup opens.</summary>
    public event Action? m_OnOpenOverrideE;

    public FlimboContentOverlay FlimboOverlay => m_QuizFlimboOverlay;
    public QuizManager QuizManager => m_QuizManager;
    public QuizOrInterventionContent? CurrentContent => m_Content;
    public ScolaContentAccessType ContentAccessType { get; private set; }

    public bool IsOnlineContent =>
        ContentAccessType is ScolaContentAccessType.LearningActivity or ScolaContentAccessType.TrainFlimbo;

    public bool IsTraining => ContentAccessType == ScolaContentAccessType.TrainFlimbo;

    /// <summary>A parent earns nothing from a lesson, and may leave it on any page.</summary>
    public static bool IsParentLooking => ScolaServerManager.GetCurrentUser()?.userType == ScolaUserType.parent;

    bool HasFlimbo => m_SelectedFlimbo.IsAlive();

    static bool IsStudyMode => GameManager.Instance is { IsStudyModeEnabled: true };

    public bool IsOpen() => m_UIGroup.Active;

    public override void Open()
    {
        m_Phase = Phase.Open;
        m_UIGroup.Open();
        // The stack would show the root only at the end of the frame, but the screens lay themselves out now.
        m_UIGroup.Root.Owner.SetActive(true);
        SetIslandShown(false);
        HideAllScreens();
        m_QuizManager.Owner.SetActive(false);
        m_GuidedLearningManager.Owner.SetActive(false);
        m_InterventionVideoManager.Owner.SetActive(false);
        m_QuizFlimboOverlay.DestroyTarget();
        m_QuizResults = null;
        m_Rewards = null;
        if (!RunOpenOverride())
            ShowFlimboEntrance();
        RunOpenOverride();
    }

    public override void Close()
    {
        m_UIGroup.Close();
        m_Content = null;
        SetIslandShown(true);
        m_QuizFlimboOverlay.DestroyTarget();
    }

    public void ShowStartingScreen() => HideAllScreensButThisOne(m_StartScreen);

    public void ShowLoadingScreen()
    {
        m_LoadingScreen.UseCenteredSpinner = !HasFlimbo;
        HideAllScreensButThisOne(m_LoadingScreen);
    }

    public void HideAllScreens()
    {
        m_Intro.SetActive(false);
        m_StartScreen.Close();
        m_LoadingScreen.Close();
        m_RewardsScreen.Close();
    }

    public void HideAllScreensButThisOne(UIScreenBase a_Screen)
    {
        HideAllScreens();
        a_Screen.Open();
    }

    /// <summary>Hands the current content to its player.</summary>
    public void StartContent()
    {
        if (m_Content?.IsContentDownloadedAndReady() != true)
        {
            Log.Error("Trying to start content but it's not ready yet!!");
            return;
        }
        m_StartScreen.Close();
        switch (m_Content)
        {
            case InterventionVideoContent video:
                RecordTrainingEvent(Constants.EVENT_STR_INTERVENTIONVIDEO_STARTED_VIA_GAME);
                m_InterventionVideoManager.Owner.SetActive(true);
                m_InterventionVideoManager.StartContent(video);
                break;
            case QuizContent quiz:
                RecordTrainingEvent(Constants.EVENT_STR_QUIZ_STARTED_VIA_GAME);
                m_QuizManager.Owner.SetActive(true);
                m_QuizManager.StartContent(quiz, ContentAccessType);
                break;
            case GuidedLearningContent lesson:
                RecordTrainingEvent(Constants.EVENT_STR_GUIDEDLEARNING_STARTED_VIA_GAME);
                m_GuidedLearningManager.Owner.SetActive(true);
                m_GuidedLearningManager.StartContent(lesson);
                m_QuizFlimboOverlay.DisableOverlay();
                break;
            default:
                Log.Error("Cannot start quiz - unknown quiz content:" + m_Content.GetType().Name);
                break;
        }
    }

    bool RunOpenOverride()
    {
        Action? openOverride = m_OnOpenOverrideE;
        m_OnOpenOverrideE = null;
        openOverride.Raise();
        return openOverride != null;
    }

    void ShowFlimboEntrance()
    {
        if (!HasFlimbo)
        {
            CheckForContentReady();
            return;
        }
        m_HasFinishedFlimboIntroAnimation = false;
        m_Intro.SetActive(true);
        m_QuizFlimboOverlay.Initialise(m_SelectedFlimbo!);
        m_QuizFlimboOverlay.PlayEntranceAnimation(CheckForContentReady);
    }

    void CheckForContentReady()
    {
        m_HasFinishedFlimboIntroAnimation = true;
        if (m_Content?.IsContentDownloadedAndReady() == true)
            ShowStartingScreen();
        else
            ShowLoadingScreen();
    }

    void OnContentDownloadedAndReady(bool a_Success, string a_Error)
    {
        if (!a_Success)
        {
            OnContentError("Error downloading content: " + a_Error);
            return;
        }
        Log.Info(
            "Content is ready! Going to show starting screen now... m_HasFinishedFlimboIntroAnimation:"
                + m_HasFinishedFlimboIntroAnimation
        );
        ShowStartingScreenAfterEntrance();
        if (m_Content is not QuizContent)
            return;
        if (ContentAccessType.IsReportedAsQuiz())
            AnalyticsManager.Quiz_Load(m_Content.resourceId);
        else if (ContentAccessType.IsReportedAsAssessment())
            AnalyticsManager.VALO_Load(m_Content.resourceId);
    }

    /// <summary>Does nothing before the entrance has ended, because that shows the start screen itself.</summary>
    void ShowStartingScreenAfterEntrance()
    {
        if (m_Phase == Phase.Open && m_HasFinishedFlimboIntroAnimation)
            ShowStartingScreen();
    }

    void RecordTrainingEvent(string a_EventID, bool a_Persist = true)
    {
        if (IsTraining)
            GameEventManager.LocalPlayerInstance?.RecordGameEvent(a_EventID, a_Persist);
    }
}
