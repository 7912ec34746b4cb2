/*
 * Logs screens, menu clicks, quiz steps and report views directly with the device's analytics
 * service. The quiz start and review events pass through LogQuiz, which builds their names from
 * the quiz type. DoCompete sends nothing itself: it sets a flag, as Obstacle_StartClear and
 * Social_Close do for theirs, and SendSummary later turns the flags that are set into events.
 */
namespace Pobbles.Game;

/// <summary>Events that go only to the device's analytics service, not to the tracking server.</summary>
public sealed partial class AnalyticsManager
{
    /// <summary>
    /// Without a class the screen name serves as both, so SetScreen("Shop") reports "Shop" twice.
    /// </summary>
    public static void SetScreen(string a_ScreenName, string a_ScreenClass = "") =>
        DeviceServices.Analytics.SetScreen(a_ScreenName, a_ScreenClass == "" ? a_ScreenName : a_ScreenClass);

    public static void MenuButtonClicked(string a_ButtonName) =>
        DeviceServices.Analytics.LogEvent("Menu_Clicked", ("ButtonName", a_ButtonName));

    /// <summary>The type is "Quiz" or "VALO".</summary>
    public static void QuizStart(string a_QuizType, string a_QuizId) =>
        LogQuiz(a_QuizType, "Start", ("QuizType", a_QuizType), ("QuizID", a_QuizId));

    public static void QuizReview(string a_QuizType, string a_QuizId, string a_QuestionId, float a_Duration) =>
        LogQuiz(
            a_QuizType,
            "Review",
            ("QuizType", a_QuizType),
            ("QuizID", a_QuizId),
            ("QuestionID", a_QuestionId),
            ("Duration", a_Duration)
        );

    /// <summary>
    /// The name is fixed here, so the caller has to choose between this and VALOSummary by quiz
    /// type.
    /// </summary>
    public static void QuizSummary() => DeviceServices.Analytics.LogEvent("Quiz_Summary");

    public static void VALOSummary() => DeviceServices.Analytics.LogEvent("VALO_Summary");

    public static void QuizClaim() => DeviceServices.Analytics.LogEvent("Quiz_Claim");

    public static void QuizNext() => DeviceServices.Analytics.LogEvent("Quiz_Next");

    public static void ReportView(string a_UserType, string a_PageName, float a_Duration) =>
        DeviceServices.Analytics.LogEvent(
            "Report_View",
            ("UserType", a_UserType),
            ("PageName", a_PageName),
            ("Duration", a_Duration)
        );

    public static void ReportViewGL(string a_LOID) => DeviceServices.Analytics.LogEvent("Report_ViewGL", ("LOID", a_LOID));

    public static void ReportViewLE(string a_LOID) => DeviceServices.Analytics.LogEvent("Report_ViewLE", ("LOID", a_LOID));

    /// <summary>Records that the player took part in a tournament.</summary>
    public static void DoCompete() => s_DoCompete = true;

    /// <summary>
    /// Joins type and step, so "VALO" and "Review" log "VALO_Review". Any other type, even "quiz"
    /// in lower case, is dropped without a message.
    /// </summary>
    static void LogQuiz(string a_QuizType, string a_What, params IReadOnlyList<(string Key, object? Value)> a_Parameters)
    {
        if (a_QuizType is "Quiz" or "VALO")
            DeviceServices.Analytics.LogEvent($"{a_QuizType}_{a_What}", a_Parameters);
    }

    /// <summary>
    /// An action done five times still gives one event per call, because only a flag is kept. The
    /// flags are read here, not cleared.
    /// </summary>
    static void SendSummary()
    {
        (bool Happened, string Event)[] summary =
        [
            (s_ClearedObstacle, "Cleared_Obstcle"),
            (s_DoSocial, "Do_Social"),
            (s_DoCompete, "Report_View"),
        ];
        foreach ((_, string name) in summary.Where(a_Entry => a_Entry.Happened))
        {
            DeviceServices.Analytics.LogEvent(name);
        }
    }
}
