/*
 * Takes over when a player ends its item, and settles what was earned. For training,
 * FinishedContent turns the item's rewards into the total of the chain, records the completion and
 * opens the rewards screen; other sessions leave at once. Claiming pays the difference between
 * m_Rewards and m_PastRewards, then leaves, asks for another item or continues the study mode
 * loop. BeginTransitionOut clears m_PastRewards, which ends a chain.
 */
namespace Pobbles.Game;

// Finishing an item, claiming its rewards and the study mode loop.
public sealed partial class ScolaContentManager
{
    /// <summary>The rewards already paid in the current chain of "next quiz" items. Study mode has no chains.</summary>
    QuizRewards? m_PastRewards;

    public static string GetQuizCompletedEventIDForEra(Era a_Era)
    {
        // None stands for the era of the current scene. If that is None too, or the Stone Age, the
        // plain id is used; other eras are appended to it after a dot.
        Era era = a_Era == Era.None ? SceneEraHelper.CurrentEra : a_Era;
        return era is Era.None or Era.StoneAge
            ? Constants.EVENT_STR_QUIZ_COMPLETED
            : $"{Constants.EVENT_STR_QUIZ_COMPLETED}.{era}";
    }

    /// <summary>Called by a player when its item ends. Lessons and videos have no results.</summary>
    public void FinishedContent(QuizRewards a_Rewards, QuizResults? a_Results)
    {
        HideAllScreens();
        if (ContentAccessType == ScolaContentAccessType.ParentReportsReview)
        {
            BeginTransitionOut();
            return;
        }
        Log.Info("ScolaContentManager.FinishedContent a_Rewards=" + a_Rewards);
        m_QuizResults = a_Results;
        m_Rewards = a_Rewards;
        m_QuizFlimboOverlay.EnableOverlay();
        // Study mode starts afresh at each item, so its totals hold just that item.
        if (m_PastRewards == null || IsStudyMode)
            m_PastRewards = new();
        // The item's own object becomes the chain total. With 30 gold paid and 20 earned now, the
        // screen gets 50 and PayRewards pays 50 - 30 = 20.
        a_Rewards.AddGold(m_PastRewards.gold);
        a_Rewards.AddWisdom(m_PastRewards.wisdom);
        a_Rewards.AddXP(m_PastRewards.xp);
        if (ContentAccessType.IsReportedPerQuestion())
            FinishAssessment();
        if (!IsTraining)
        {
            BeginTransitionOut();
            return;
        }
        RecordCompletion();
        m_RewardsScreen.DisplayRewardsScreen(a_Rewards);
    }

    public void ClaimRewards()
    {
        if (!PayRewards())
            return;
        if (IsStudyMode)
            ContinueStudyMode();
        else if (HasFlimbo)
            m_QuizFlimboOverlay.PlayExitAnimation(BeginTransitionOut);
        else
            BeginTransitionOut();
    }

    public void ClaimRewardsAndNextQuiz()
    {
        if (!PayRewards())
            return;
        // Has to follow the payment: before it, the difference in PayRewards would be zero.
        m_PastRewards = m_Rewards;
        if (IsStudyMode)
            ContinueStudyMode();
        else
            StartNextQuiz();
    }

    /// <summary>
    /// No transition is needed while the popup is open; the finished download brings up the start
    /// screen.
    /// </summary>
    public void StartNextQuiz()
    {
        ShowLoadingScreen();
        RequestJourneyItem();
    }

    /// <summary>Pays what the chain has not paid yet. Returns false if there is nothing to claim, as on a second click.</summary>
    bool PayRewards()
    {
        if (!m_RewardsScreen.IsOpen() || m_Rewards is not { } total || m_PastRewards is not { } paid)
            return false;
        // This closes the rewards screen, so a second click fails the check above.
        HideAllScreens();
        GameManager.Instance!.addRewards(new(total.gold - paid.gold, total.wisdom - paid.wisdom, total.xp - paid.xp));
        if (HasFlimbo)
            m_SelectedFlimbo!.FlimboUpgradable.skillValue += .2f;
        ServerSaveDataManager.LocalPlayerInstance?.SaveWithoutDelay();
        return true;
    }

    void ContinueStudyMode()
    {
        // PayRewards has succeeded by now, so m_Rewards is not null. An empty total skips the
        // lockbox.
        if (m_Rewards!.IsEmpty)
            ShowLearningModePostQuizDialogue();
        else
            m_LockboxScreen.Open(ShowLearningModePostQuizDialogue);
    }

    void ShowLearningModePostQuizDialogue() =>
        GameManager.Instance!.AskInStudyMode(
            "Study Mode",
            "Keep answering questions to catch the Lockbox!",
            "Continue!",
            "Log out",
            StartNextQuiz,
            StartNextQuiz
        );

    void FinishAssessment()
    {
        // Needs m_QuizResults to be set already; a later attempt at the same code replaces the
        // stored result.
        if (m_Content is QuizContent { contentCode: not "" } quiz && m_QuizResults != null)
            m_CachedQuizContentResults[quiz.contentCode] = m_QuizResults;
        Log.Info("Refreshing Tourney Status!");
        if (UIPopupTournament.Instance is { } tournament)
            tournament.RefreshAfterQuiz();
    }

    void RecordCompletion()
    {
        switch (m_Content)
        {
            case InterventionVideoContent:
                RecordTrainingEvent(Constants.EVENT_STR_INTERVENTIONVIDEO_COMPLETED);
                break;
            case GuidedLearningContent:
                RecordTrainingEvent(Constants.EVENT_STR_GUIDEDLEARNING_COMPLETED);
                break;
            case QuizContent:
                // In the Stone Age both ids are the same, and the story's thresholds expect the double count.
                RecordTrainingEvent(Constants.EVENT_STR_QUIZ_COMPLETED);
                RecordTrainingEvent(GetQuizCompletedEventIDForEra(Era.None));
                // Without results the comparison with null is false, and the event is not
                // recorded.
                if (m_QuizResults?.PercentCorrect >= Constants.DAILY_CHALLENGE_QUIZ_FOUR_STAR_STUDENT_PERCENT)
                    RecordTrainingEvent(Constants.EVENT_STR_DAILY_CHALLENGE_QUIZ_FOUR_STAR_STUDENT, false);
                break;
        }
    }
}
