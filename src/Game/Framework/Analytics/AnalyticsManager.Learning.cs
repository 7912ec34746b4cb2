/*
 * Reports learning activity: quizzes, VALO, guided learning, videos, the drawing board and the
 * activities menu. Each method makes a single call to Send and keeps no state. Durations and
 * scores are measured by the caller and passed on unchanged. The keys for the same kind of ID vary
 * between events, so check them one by one before relating events to each other.
 */
namespace Pobbles.Game;

public sealed partial class AnalyticsManager
{
    public static void Quiz_Load(string a_QuizId) => Send("quizLoad", ("id", a_QuizId));

    /// <summary>
    /// Only the address is passed in, so "id" holds a URL here and a quiz ID in quizLoad.
    /// </summary>
    public static void Quiz_LoadFailed(string a_Url) => Send("quizLoadFailed", ("id", a_Url));

    public static void Quiz_Show(string a_QuizId) => Send("quizShow", ("id", a_QuizId));

    public static void Quiz_Submit(string a_QuizId, float a_Duration, int a_Score) =>
        Send("quizSubmit", ("id", a_QuizId), ("duration", a_Duration), ("score", a_Score));

    public static void Quiz_ShowSolution(string a_QuizId, string a_QuestionId) =>
        Send("quizQnSolnShow", ("id", a_QuizId), ("qnId", a_QuestionId));

    /// <summary>
    /// The quiz ID is under "quizId" here but under "id" when the solution is shown. Matching the
    /// two events needs both keys.
    /// </summary>
    public static void Quiz_CloseSolution(string a_QuizId, string a_QuestionId, float a_Duration) =>
        Send("quizQnSolnClose", ("quizId", a_QuizId), ("qnId", a_QuestionId), ("duration", a_Duration));

    /// <summary>
    /// The quiz address goes out as "qtiId". The four arguments are all strings and the question
    /// comes before the quiz, so a swap would compile.
    /// </summary>
    public static void Report_QnError(string a_QuestionId, string a_QuizId, string a_QuizUrl, string a_FeedBack) =>
        Send("reportQnError", ("quizId", a_QuizId), ("qtiId", a_QuizUrl), ("qnId", a_QuestionId), ("feedback", a_FeedBack));

    public static void GuidedLearning_Show(string a_GlId) => Send("guidedLearnShow", ("GLId", a_GlId));

    public static void GuidedLearning_Close(string a_GlId, float a_Duration) =>
        Send("guidedLearnClose", ("GLId", a_GlId), ("duration", a_Duration));

    /// <summary>
    /// The index is sent as given, so the caller decides where counting starts.
    /// </summary>
    public static void GuidedLearning_ShowSolution(string a_GlId, int a_PageIdx) =>
        Send("guidedLearnSolutionView", ("GLId", a_GlId), ("pageIdx", a_PageIdx));

    /// <summary>
    /// Carries only the page, without the GLId that the show, close and solution events have. The
    /// same holds for going back.
    /// </summary>
    public static void GuidedLearning_NextPage(int a_PageIdx) => Send("guidedLearnPageNext", ("pageIdx", a_PageIdx));

    public static void GuidedLearning_PrevPage(int a_PageIdx) => Send("guidedLearnPagePrev", ("pageIdx", a_PageIdx));

    /// <summary>
    /// These events start with "VA", whereas those for the device's analytics service start with
    /// "VALO".
    /// </summary>
    public static void VALO_Load(string a_QuizId) => Send("VALoad", ("id", a_QuizId));

    public static void VALO_Show(string a_QuizId) => Send("VAShow", ("id", a_QuizId));

    /// <summary>
    /// Has the same keys as Quiz_Submit, so the results of both kinds can be compared directly.
    /// </summary>
    public static void VALO_Submit(string a_QuizId, float a_Duration, int a_Score) =>
        Send("VASubmit", ("id", a_QuizId), ("duration", a_Duration), ("score", a_Score));

    public static void VALO_CloseSolution(string a_QuizId, string a_QuestionId, float a_Duration) =>
        Send("VAQnSolnClose", ("id", a_QuizId), ("qnId", a_QuestionId), ("duration", a_Duration));

    /// <summary>
    /// Show, replay and close identify the video by the same two keys. Only closing adds a
    /// duration.
    /// </summary>
    public static void InterventionVideo_Show(string a_VideoId, string a_VideoUrl) =>
        Send("learningVideoShow", ("videoId", a_VideoId), ("videoUrl", a_VideoUrl));

    public static void InterventionVideo_Replay(string a_VideoId, string a_VideoUrl) =>
        Send("learningVideoReplay", ("videoId", a_VideoId), ("videoUrl", a_VideoUrl));

    public static void InterventionVideo_Close(string a_VideoId, string a_VideoUrl, float a_Duration) =>
        Send("learningVideoClose", ("videoId", a_VideoId), ("videoUrl", a_VideoUrl), ("duration", a_Duration));

    /// <summary>
    /// The events call the paintboard a drawing board, so search for that name in the data.
    /// </summary>
    public static void ShowPaintboard() => Send("showDrawingBoard");

    public static void ClearPaintboard() => Send("clearDrawingBoard");

    public static void ExitPaintboard() => Send("exitDrawingBoard");

    /// <summary>
    /// Each section of the menu has its own event name, so a new section needs a new method and not
    /// a new parameter value.
    /// </summary>
    public static void Activities_ShowLearn() => Send("activitiesShowLearn");

    public static void Activities_ShowTopical() => Send("activitiesShowTopical");

    public static void Activities_ShowCompetition() => Send("activitiesShowCompetition");

    public static void Activities_ShowMiniGames() => Send("activitiesShowMinigames");

    public static void Activities_Close() => Send("activitiesClose");
}
