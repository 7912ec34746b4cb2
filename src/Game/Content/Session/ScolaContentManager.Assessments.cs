/*
 * Starts assessments by code and keeps their quizzes and results in two dictionaries, from which
 * scores are read and finished answers reopened. Each start method drops the current item and
 * begins the transition in; learning and topical activities then ask the server for an address,
 * while a tourney brings its own. All three end in DownloadAssessment, which stores the quiz
 * before its download begins. The result follows when FinishAssessment runs, so a code may have a
 * quiz without a result. Late server replies are filtered by UnlessSuperseded, late downloads by
 * Download.
 */
namespace Pobbles.Game;

// The quizzes and results of this scene's assessments, by assessment code, kept for scores and reviews.
public sealed partial class ScolaContentManager
{
    readonly Dictionary<string, QuizResults> m_CachedQuizContentResults = [];
    /// <summary>
    /// Filled as a download starts, so an entry proves neither that the quiz arrived nor that it
    /// was finished.
    /// </summary>
    readonly Dictionary<string, QuizContent> m_CachedVALOQuizContent = [];

    /// <summary>
    /// The dictionary throws on a null key, so a null code is replaced before the lookup.
    /// </summary>
    public bool DoCachedQuizResultsExistForVALOCode(string? a_Code) => m_CachedQuizContentResults.ContainsKey(a_Code ?? "");

    /// <summary>From 0 to 100. 0 if nothing is cached; 100 if no questions were left to answer.</summary>
    public int GetCachedQuizResultsCorrectPercentage(string? a_Code)
    {
        if (!m_CachedQuizContentResults.TryGetValue(a_Code ?? "", out QuizResults? results))
            return 0;
        // Equal counts give 100 without asking PercentCorrect, which covers 8 of 8 as well as 0 of
        // 0.
        return results.questionsCorrect == results.totalQuestions ? 100 : results.PercentCorrect;
    }

    /// <summary>Returns false if anything is missing or either cache already holds the code.</summary>
    public bool AddCompletedVALODataToCachedVALODicts(string? a_Code, QuizContent? a_Content, QuizResults? a_Results)
    {
        if (a_Content == null || a_Results == null || string.IsNullOrEmpty(a_Code))
            return false;
        // Both caches are checked before either is written, so the pair goes in whole or not at
        // all. A code that DownloadAssessment has stored is refused too.
        if (m_CachedVALOQuizContent.ContainsKey(a_Code) || m_CachedQuizContentResults.ContainsKey(a_Code))
            return false;
        m_CachedVALOQuizContent[a_Code] = a_Content;
        m_CachedQuizContentResults[a_Code] = a_Results;
        return true;
    }

    public void ClearAllVALODataFromCachedVALODicts()
    {
        m_CachedVALOQuizContent.Clear();
        m_CachedQuizContentResults.Clear();
    }

    /// <summary>Opens the answers of a finished assessment. Returns false if they are not cached.</summary>
    public bool ReviewSolutionForLearningActivity(string? a_Code)
    {
        QuizContent? content = m_CachedVALOQuizContent.GetValueOrDefault(a_Code ?? "");
        // A refusal returns before the override is set, so a failed review leaves nothing behind
        // for the next opening.
        if (!m_QuizManager.InjectQuizData(content, m_CachedQuizContentResults.GetValueOrDefault(a_Code ?? "")))
            return false;
        // Open switches the quiz manager off before it runs this, so it has to be activated in
        // here. The review access type makes FinishedContent leave without paying rewards.
        m_OnOpenOverrideE = () =>
        {
            ContentAccessType = ScolaContentAccessType.ParentReportsReview;
            m_Content = content;
            m_QuizManager.Owner.SetActive(true);
            m_QuizManager.ShowAnswersScreen();
            m_QuizManager.InitAnswersScreen(false);
        };
        BeginTransitionIn(false);
        return true;
    }

    public void StartLearningActivities(string a_Code)
    {
        // Has to come first: it raises the request number, and UnlessSuperseded must capture the
        // new one or the reply would be ignored.
        BeginActivity();
        Action<ScolaServerResponse> onReply = UnlessSuperseded<ScolaServerResponse>(a_Response =>
            OnGotLearningActivitiesURL(a_Code, a_Response)
        );
        // The first argument is not used; OnGotLearningActivitiesURL tells success from failure by
        // the type of the response.
        ScolaServerManager.GetLearningActivityURL(a_Code, (_, a_Response) => onReply(a_Response));
    }

    public void StartTopicalActivities(string a_Code)
    {
        BeginActivity();
        ScolaServerManager.GetTopicalActivityURL(
            a_Code,
            UnlessSuperseded<ScolaContentAddress>(a_Address =>
                DownloadAssessment(new(a_Address, a_Code), OnContentDownloadedAndReady)
            ),
            UnlessSuperseded<string>(a_Error => ShowError(a_Error, BeginTransitionOut))
        );
    }

    public void startTourneyContent(
        string a_Url,
        string a_ID,
        string a_Subject,
        string a_Grade,
        string a_Description,
        string a_Code,
        int a_QuestionsToSkip
    )
    {
        AnalyticsManager.DoCompete();
        Log.Info($"startTourneyContent({a_Url},{a_ID},{a_Subject},{a_Grade},{a_Description},{a_Code},{a_QuestionsToSkip})");
        ScolaContentAddress address = new(a_Url, a_ID)
        {
            subjectDesc = a_Subject,
            gradeDesc = a_Grade,
            topicDesc = a_Description,
            questionsToSkip = a_QuestionsToSkip,
        };
        ContentAccessType = ScolaContentAccessType.ZippyChallenge;
        m_SelectedFlimbo = FlimboManager.Instance?.GetFlimboByName("Zippy") ?? m_SelectedFlimbo;
        SetIntro("Zippy's Challenge", "Are you ready?\nLet's begin!");
        DropContent();
        BeginTransitionIn(false);
        DownloadAssessment(new(address, a_Code, true), OnTourneyContentDownloaded);
    }

    /// <summary>
    /// With no creature selected, the popup skips the entrance and shows the loading screen until
    /// the quiz is ready.
    /// </summary>
    void BeginActivity()
    {
        m_SelectedFlimbo = null;
        ContentAccessType = ScolaContentAccessType.LearningActivity;
        DropContent();
        BeginTransitionIn(false);
    }

    void OnGotLearningActivitiesURL(string a_Code, ScolaServerResponse a_Response)
    {
        if (a_Response is not ScolaServerResponse_GetLearningActivityURL reply)
        {
            Log.Error("Error starting Learning Activities content: " + a_Response.Error);
            ShowError(a_Response.Error ?? "", BeginTransitionOut);
            return;
        }
        Log.Info("OnGotLearningActivitiesURL   response=" + reply.count);
        ScolaContentAddress address = new(reply.url, reply.id)
        {
            subjectDesc = reply.subjectDesc,
            gradeDesc = reply.gradeDesc,
            topicDesc = reply.desc,
            questionsToSkip = reply.count,
        };
        DownloadAssessment(new(address, a_Code), OnContentDownloadedAndReady);
    }

    void DownloadAssessment(QuizContent a_Content, Action<bool, string> a_OnFinished)
    {
        m_CachedVALOQuizContent[a_Content.contentCode] = a_Content;
        Download(a_Content, a_OnFinished);
    }

    void OnTourneyContentDownloaded(bool a_Success, string a_Error)
    {
        Log.Info($"m_Content download success:{a_Success}   error:{a_Error}");
        if (a_Success)
        {
            ShowStartingScreenAfterEntrance();
            return;
        }
        string message = "Error downloading tourney content: " + a_Error;
        Log.Error(message);
        ShowError(message, BeginTransitionOut);
    }
}
