namespace Pobbles.Game;

// Quiz reviews, lessons and videos. They open in the content popup, and the page that offered them waits behind it.
public sealed partial class UIPopup_Reports
{
    const string REVIEW_ANALYTICS_NAME = "ReviewByPackage";

    /// <summary>Opens a quiz attempt with the answers that the child gave.</summary>
    public void ReviewAttempt(ScolaReportData_SubtopicAttemptData a_Attempt)
    {
        ShowLoading();
        RecordPageView(REVIEW_ANALYTICS_NAME);
        Fetch<ScolaServerResponse_GetChildReport_ReviewByPackage>(
            ScolaServerManager.GetChildReport_ReviewByPackage,
            ReportInterval.invalid,
            a_Attempt,
            a_Report => DownloadQuiz(a_Report?.Data.FirstOrDefault())
        );
    }

    /// <summary>Opens a recommended lesson or video.</summary>
    public void OpenActivity(ScolaReportData_RecommendationData a_Activity)
    {
        ShowLoading();
        int load = m_LoadNumber;
        ScolaContentManager content = ScolaContentManager.Instance!;
        string type = a_Activity.ActivityType;
        if (type == ActivityTypes.VIDEO)
        {
            AnalyticsManager.ReportViewLE("");
            content.LoadInterventionVideoFromURL(type, a_Activity.Url, a_Activity.LearningObjectiveDesc, "", OnDownloaded);
        }
        else
        {
            AnalyticsManager.ReportViewGL("");
            content.LoadGuidedLearnContentFromURL(type, a_Activity.Url, a_Activity.LearningObjectiveDesc, "", OnDownloaded);
        }

        void OnDownloaded()
        {
            if (load == m_LoadNumber)
                ReturnToPage(content.IsSessionRunning, "activity");
        }
    }

    void DownloadQuiz(ScolaReportData_QuizAttemptResultData? a_Result)
    {
        // Without the recorded answers, the review would show a full score for an attempt that had mistakes.
        if (a_Result?.m_QuestionResponseDataDict == null)
        {
            ReturnToPage(false, "quiz");
            return;
        }
        ScolaServerManager.GetQuizContent(
            a_Result.m_ContentURL,
            a_Result.m_PackageID,
            UnlessSuperseded(a_Response =>
                ReturnToPage(a_Response is ScolaServerResponse_GetQuizContent reply && OpenReview(reply.quiz, a_Result), "quiz")
            )
        );
    }

    static bool OpenReview(ScolaQuiz a_Quiz, ScolaReportData_QuizAttemptResultData a_Result)
    {
        a_Quiz.Initialize(ScolaContentAccessType.ParentReportsReview, 0);
        a_Quiz.RestoreAttempt(a_Result.m_QuestionResponseDataDict!);
        QuizResults results = new(a_Quiz.numQuestionsAnswered, a_Quiz.numCorrectAnswers, a_Quiz.numIncorrectAnswers);
        ScolaContentManager content = ScolaContentManager.Instance!;
        content.ClearAllVALODataFromCachedVALODicts();
        return content.AddCompletedVALODataToCachedVALODicts(a_Result.m_TestID, new(a_Quiz, a_Result.m_TestID), results)
            && content.ReviewSolutionForLearningActivity(a_Result.m_TestID);
    }

    void OnReviewFinished(QuizRewards? a_Rewards, QuizResults? a_Results)
    {
        ScolaContentManager.Instance!.OnContentFinishedE -= OnReviewFinished;
        if (Active)
            RecordPageView(m_Trail.Peek().Page.AnalyticsName);
    }

    /// <summary>Shows the current page as it was left, scroll position included.</summary>
    void ReturnToPage(bool a_HasOpened, string a_Kind)
    {
        m_LoadingSpinner.SetActive(false);
        ReportPage page = m_Trail.Peek().Page;
        page.Owner.SetActive(true);
        // A review is timed under its own name until it ends.
        if (a_HasOpened && m_PageLastViewed == REVIEW_ANALYTICS_NAME)
            ScolaContentManager.Instance!.OnContentFinishedE += OnReviewFinished;
        else
            RecordPageView(page.AnalyticsName);
        if (!a_HasOpened)
        {
            string text = $"Unable to load content for this {a_Kind} from the server!";
            UIPopup_GenericPopup.Instance!.Show1ButtonPopup("No Content Found", text, "Okay");
        }
    }
}

/// <summary>The kinds of activity that the server recommends.</summary>
static class ActivityTypes
{
    public const string LESSON = "GL";
    public const string VIDEO = "LE";
}
