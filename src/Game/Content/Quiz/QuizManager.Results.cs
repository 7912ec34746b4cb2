/*
 * Settles a quiz that has run out of questions and reports its start and end. EndQuiz stores the
 * results and rewards, calls ReportEnd and then splits by type: Practice closes at once, while
 * Quiz goes on to the answers screen. Which analytics are sent depends on the access type.
 * OnCreditsAwarded runs later, on the server's reply, and adds to the same rewards object that
 * EndQuiz stored.
 */
namespace Pobbles.Game;

// The end of a quiz: its results and rewards, and what is reported about it.
public sealed partial class QuizManager
{
    /// <summary>One wisdom per right answer, one for taking part and one for making no mistake; nothing without a right answer.</summary>
    public static QuizRewards RewardsFor(int a_Correct, int a_Wrong)
    {
        if (a_Correct == 0)
            return new();
        // The bonus goes to wisdom alone: 4 right and 1 wrong add 1 to the amount for right
        // answers, 5 right and none wrong add 2.
        int bonus = a_Wrong == 0 ? 2 : 1;
        return new(
            a_Correct * Constants.QUIZ_GOLD_REWARD_PER_CORRECT_ANSWER,
            a_Correct * Constants.QUIZ_WISDOM_REWARD_PER_CORRECT_ANSWER + bonus,
            a_Correct * Constants.QUIZ_XP_REWARD_PER_CORRECT_ANSWER
        );
    }

    void EndQuiz()
    {
        int correct = NumQuestionsCorrect;
        int wrong = NumQuestionsIncorrect;
        QuizRewards rewards = RewardsFor(correct, wrong);
        m_QuizResults = new(correct + wrong, correct, wrong, QuizTimeDuration > 0);
        m_QuizRewards = rewards;
        Log.Info(
            $"Quiz Finished! Answered {correct} out of {correct + wrong} questions correctly. "
                + $"Earned {rewards.wisdom} wisdom, {rewards.gold} gold and {rewards.xp} XP!"
        );
        // Must come before FinishedContent, which closes the quiz and clears the fields that
        // ReportEnd reads.
        ReportEnd(correct);
        if (QuizType == EQuizType.Practice)
        {
            FinishedContent();
            return;
        }
        // Without the check on right answers, a quiz that ends with nothing answered would count
        // as faultless. The callback captures this quiz's rewards, so a late reply cannot add
        // credits to those of a later quiz.
        if (wrong == 0 && correct > 0)
            ScolaServerManager.AwardKQCreditsQuiz(a_Reply => OnCreditsAwarded(a_Reply, rewards), null);
        if (AccessType.IsReportedAsQuiz())
            AnalyticsManager.QuizSummary();
        else if (AccessType.IsReportedAsAssessment())
            AnalyticsManager.VALOSummary();
        ShowAnswersScreen();
        InitAnswersScreen(false);
    }

    void ReportStart(string a_ResourceID)
    {
        if (AccessType.IsReportedAsQuiz())
        {
            AnalyticsManager.Quiz_Show(a_ResourceID);
            AnalyticsManager.QuizStart("Quiz", a_ResourceID);
            AnalyticsManager.SetScreen("QuizStart");
        }
        else if (AccessType.IsReportedAsAssessment())
        {
            AnalyticsManager.VALO_Show(a_ResourceID);
            AnalyticsManager.QuizStart("VALO", a_ResourceID);
            AnalyticsManager.SetScreen("VALOStart");
        }
    }

    void ReportEnd(int a_Correct)
    {
        // Measured in real time over the whole quiz, unlike the time per question, which uses the
        // game clock.
        float seconds = (float)(Clock.Real - m_StartTime);
        if (ContentManager.IsTraining)
            ScolaServerManager.SendQuizDataToLRS(m_Quiz!);
        if (AccessType.IsReportedAsQuiz())
        {
            BadgesManager.LocalPlayerInstance?.AddProgressForBadge(BadgesManager.BADGE_ID_QUIZ_COMPLETE, 1);
            AnalyticsManager.Quiz_Submit(m_QuizContent!.resourceId, seconds, a_Correct);
        }
        else if (AccessType.IsReportedAsAssessment())
        {
            AnalyticsManager.VALO_Submit(m_QuizContent!.resourceId, seconds, a_Correct);
        }
    }

    static void OnCreditsAwarded(string a_Reply, QuizRewards a_Rewards)
    {
        // A reply that is not an object with a whole number as credit leaves the rewards as they
        // were.
        if (MiniJSON.jsonDecode(a_Reply) is not ReplyObject reply || !int.TryParse(reply.Text("credit"), out int balance))
        {
            Log.Warning("Cannot read the reply to the quiz credits request.");
            return;
        }
        if (!reply.IsTrue("bonus") || UIPopup_KQCreditsShop.Instance is not { } shop)
            return;
        // The reply holds a balance, not a gain: a balance of 120 against the shop's 100 means 20
        // earned. The shop's figure is therefore read before it is refreshed.
        int earned = balance - shop.getCreditBalance();
        a_Rewards.AddKQCredits(earned);
        shop.refreshKQCredits();
        AnalyticsManager.KQCreditsAward("Quiz", earned);
    }
}
