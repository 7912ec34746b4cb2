/*
 * Fetches reports on a child's progress from the REST service, and asks it to send report emails.
 * Each GetChildReport method supplies a path, the question, a list of ReportField values and a
 * reader for the reply, and leaves the rest to GetReport. There the field list is used twice: to
 * build the parameters, and to check the reply against the question before the reader runs.
 * GetReport then adds the dates and no-data texts that the reports have in common. Some methods
 * first replace the question's grade through InProfileGrade. GetSubtopicReport and the two email
 * methods call Send themselves.
 */
using System.Runtime.CompilerServices;
using static Pobbles.Game.ReportField;
using static Pobbles.Game.ReportRows;

namespace Pobbles.Game;

/// <summary>
/// Each entry must have an "id" and a whole-number "mastery" in the reply, while its date and URL
/// may be missing.
/// </summary>
public sealed record ScolaServerResponse_GetSubtopicReport(ScolaSubtopicReport[] reports) : ScolaServerResponse;

// Reports on a child's progress. Each callback receives the ChildReport type named after the method, or a failure.
public sealed partial class ScolaServerManager
{
    /// <summary>
    /// The question is replaced before it is passed on, so the grade sent and the one in the
    /// response are both the profile's, whatever GradeID the caller set.
    /// </summary>
    public static ScolaServerRequest GetChildReport_Overview(ChildReportQuestion a_Question, ScolaServerCallback? a_Callback) =>
        GetReport(
            "overview",
            InProfileGrade(a_Question),
            [GRADE.Unchecked, SUBJECT.Unchecked],
            (a_Asked, a_Reply) =>
                new ScolaServerResponse_GetChildReport_Overview(a_Asked, a_Reply.NeededArray("overview").ReadEach(TopicFrom)),
            a_Callback
        );

    /// <summary>
    /// Three separate arrays must be in the reply. This is the one report that gives ReadEach a
    /// handler from WarnOf, so that a row that cannot be parsed is logged with the kind of row it
    /// was.
    /// </summary>
    public static ScolaServerRequest GetChildReport_LearningPractices(
        ChildReportQuestion a_Question,
        ScolaServerCallback? a_Callback
    ) =>
        GetReport(
            "learningpractices",
            a_Question,
            [GRADE, SUBJECT],
            (a_Asked, a_Reply) =>
                new ScolaServerResponse_GetChildReport_LearningPractices(
                    a_Asked,
                    a_Reply.NeededArray("learning").ReadEach(TopicFrom, WarnOf("TopicNode")),
                    a_Reply.NeededArray("practice").ReadEach(PracticeFrom, WarnOf("PracticeNode")),
                    a_Reply.NeededArray("premium").ReadEach(TopicalFrom, WarnOf("TopicalNode"))
                ),
            a_Callback
        );

    /// <summary>
    /// The whole reply goes to TimeAndQuestionsFrom, where most reports pass on a single array of
    /// rows. Listing FREQUENCY makes GetReport demand a start and an end date.
    /// </summary>
    public static ScolaServerRequest GetChildReport_TimeAndQuestions(
        ChildReportQuestion a_Question,
        ScolaServerCallback? a_Callback
    ) =>
        GetReport(
            "timenquestions",
            InProfileGrade(a_Question),
            [GRADE, SUBJECT, FREQUENCY.Unchecked],
            (a_Asked, a_Reply) => new ScolaServerResponse_GetChildReport_TimeAndQuestions(a_Asked, TimeAndQuestionsFrom(a_Reply)),
            a_Callback
        );

    /// <summary>
    /// SubtopicFrom receives the question along with each row, so it can draw on both. This relies
    /// on GetReport having checked the reply against that question first.
    /// </summary>
    public static ScolaServerRequest GetChildReport_LearningByTopic(
        ChildReportQuestion a_Question,
        ScolaServerCallback? a_Callback
    ) =>
        GetReport(
            "learningbytopic",
            a_Question,
            [GRADE, SUBJECT, TOPIC],
            (a_Asked, a_Reply) =>
                new ScolaServerResponse_GetChildReport_LearningByTopic(
                    a_Asked,
                    a_Reply.NeededArray("subTopics").ReadEach(a_Row => SubtopicFrom(a_Row, a_Asked))
                ),
            a_Callback
        );

    /// <summary>The response holds only the report's header.</summary>
    public static ScolaServerRequest GetChildReport_LearningBySubtopic(
        ChildReportQuestion a_Question,
        ScolaServerCallback? a_Callback
    ) =>
        GetReport(
            "learningbysubtopic",
            a_Question,
            [GRADE, SUBJECT, TOPIC, SUBTOPIC, PACKAGE.Unchecked],
            (a_Asked, _) => new ScolaServerResponse_GetChildReport_LearningBySubtopic(a_Asked),
            a_Callback
        );

    /// <summary>
    /// Rows go through the same RecommendationFrom as in the two recommendation reports. Each
    /// resulting record is then copied with a Sequence, which this reply must supply for every row.
    /// </summary>
    public static ScolaServerRequest GetChildReport_LearningBySubtopicDetails(
        ChildReportQuestion a_Question,
        ScolaServerCallback? a_Callback
    ) =>
        GetReport(
            "learningbysubtopicdetails",
            a_Question,
            [GRADE, SUBJECT.Capitalised, TOPIC.Capitalised, SUBTOPIC.Capitalised, PACKAGE.Unchecked],
            (a_Asked, a_Reply) =>
                new ScolaServerResponse_GetChildReport_LearningBySubtopicDetails(
                    a_Asked,
                    a_Reply
                        .NeededArray("recommendations")
                        .ReadEach(a_Row => RecommendationFrom(a_Row) with { Sequence = a_Row.Needed<string>("sequence") })
                ),
            a_Callback
        );

    /// <summary>
    /// Uses the grade in the child's profile, whereas GetChildReport_RecommendationsBySubtopic
    /// keeps the grade in the question. The two can therefore answer for different grades when
    /// given the same question.
    /// </summary>
    public static ScolaServerRequest GetChildReport_RecommendationsByTopic(
        ChildReportQuestion a_Question,
        ScolaServerCallback? a_Callback
    ) =>
        GetReport(
            "recommendationsbytopic",
            InProfileGrade(a_Question),
            [GRADE, SUBJECT.Capitalised, TOPIC.Capitalised],
            (a_Asked, a_Reply) =>
                new ScolaServerResponse_GetChildReport_RecommendationsByTopic(
                    a_Asked,
                    a_Reply.NeededArray("recommendations").ReadEach(RecommendationFrom)
                ),
            a_Callback
        );

    /// <summary>
    /// Differs from the by-topic version in adding SUBTOPIC and in leaving the question's grade as
    /// it is. The rows have the same form, so both use RecommendationFrom unchanged.
    /// </summary>
    public static ScolaServerRequest GetChildReport_RecommendationsBySubtopic(
        ChildReportQuestion a_Question,
        ScolaServerCallback? a_Callback
    ) =>
        GetReport(
            "recommendationsbysubtopic",
            a_Question,
            [GRADE, SUBJECT.Capitalised, TOPIC.Capitalised, SUBTOPIC.Capitalised],
            (a_Asked, a_Reply) =>
                new ScolaServerResponse_GetChildReport_RecommendationsBySubtopic(
                    a_Asked,
                    a_Reply.NeededArray("recommendations").ReadEach(RecommendationFrom)
                ),
            a_Callback
        );

    /// <summary>
    /// Shares its path with GetChildReport_QuestionsAttemptedBySubtopic. What differs is the fields
    /// sent and the array read: with no topic or subtopic sent, the rows are expected under
    /// "topics".
    /// </summary>
    public static ScolaServerRequest GetChildReport_QuestionsAttemptedBySubject(
        ChildReportQuestion a_Question,
        ScolaServerCallback? a_Callback
    ) =>
        GetReport(
            "questionsattempted",
            a_Question,
            [GRADE, SUBJECT, FREQUENCY.Unchecked],
            (a_Asked, a_Reply) =>
                new ScolaServerResponse_GetChildReport_QuestionsAttemptedBySubject(
                    a_Asked,
                    a_Reply.NeededArray("topics").ReadEach(TopicAttemptedFrom)
                ),
            a_Callback
        );

    /// <summary>
    /// IsAboutPractices chooses the path and the array together, and the two choices must agree.
    /// When true, "practices" is requested and the rows come from "valo" through AttemptedFrom.
    /// Otherwise "questionsattemptedbytopic" is requested and the rows come from "topics" through
    /// TopicAttemptedFrom.
    /// </summary>
    public static ScolaServerRequest GetChildReport_QuestionsAttemptedByTopic(
        ChildReportQuestion a_Question,
        ScolaServerCallback? a_Callback
    ) =>
        GetReport(
            a_Question.IsAboutPractices ? "practices" : "questionsattemptedbytopic",
            a_Question,
            [GRADE, SUBJECT, TOPIC.Unchecked, FREQUENCY],
            (a_Asked, a_Reply) =>
                new ScolaServerResponse_GetChildReport_QuestionsAttemptedByTopic(
                    a_Asked,
                    a_Asked.IsAboutPractices
                        ? a_Reply.NeededArray("valo").ReadEach(a_Row => AttemptedFrom(a_Row, ""))
                        : a_Reply.NeededArray("topics").ReadEach(TopicAttemptedFrom)
                ),
            a_Callback
        );

    /// <summary>
    /// Uses the path of the by-subject report, but sends topic, subtopic and package as well, and
    /// reads its rows from "attempts" and not from "topics".
    /// </summary>
    public static ScolaServerRequest GetChildReport_QuestionsAttemptedBySubtopic(
        ChildReportQuestion a_Question,
        ScolaServerCallback? a_Callback
    ) =>
        GetReport(
            "questionsattempted",
            a_Question,
            [GRADE, SUBJECT, TOPIC.Unchecked, SUBTOPIC.Unchecked, PACKAGE.Unchecked, FREQUENCY.Unchecked],
            (a_Asked, a_Reply) =>
                new ScolaServerResponse_GetChildReport_QuestionsAttemptedBySubtopic(
                    a_Asked,
                    a_Reply.NeededArray("attempts").ReadEach(SubtopicAttemptFrom)
                ),
            a_Callback
        );

    /// <summary>
    /// Uses the same path and array as the practices branch of
    /// GetChildReport_QuestionsAttemptedByTopic, but sends no topic, takes the profile's grade and
    /// has its own row reader. A change in the "practices" reply affects both methods.
    /// </summary>
    public static ScolaServerRequest GetChildReport_Practices(ChildReportQuestion a_Question, ScolaServerCallback? a_Callback) =>
        GetReport(
            "practices",
            InProfileGrade(a_Question),
            [GRADE, SUBJECT, FREQUENCY],
            (a_Asked, a_Reply) =>
                new ScolaServerResponse_GetChildReport_Practices(
                    a_Asked,
                    a_Reply.NeededArray("valo").ReadEach(PracticeAttemptedFrom)
                ),
            a_Callback
        );

    /// <summary>
    /// A reply without "total" gives -1, which keeps an unknown total apart from a real total of 0.
    /// The topics array has no such fallback and must be there.
    /// </summary>
    public static ScolaServerRequest GetChildReport_TimeSpentBySubject(
        ChildReportQuestion a_Question,
        ScolaServerCallback? a_Callback
    ) =>
        GetReport(
            "timespent",
            a_Question,
            [GRADE, SUBJECT, FREQUENCY.Unchecked],
            (a_Asked, a_Reply) =>
                new ScolaServerResponse_GetChildReport_TimeSpentBySubject(
                    a_Asked,
                    DictHelper.GetValue(a_Reply, "total", -1),
                    a_Reply.NeededArray("topics").ReadEach(TopicTimeFrom)
                ),
            a_Callback
        );

    /// <summary>
    /// IsAboutPractices changes the path alone: either reply is read from "topics" with
    /// SubtopicTimeFrom. In GetChildReport_QuestionsAttemptedByTopic the array changes as well, so
    /// do not copy one pattern to the other.
    /// </summary>
    public static ScolaServerRequest GetChildReport_TimeSpentByTopic(
        ChildReportQuestion a_Question,
        ScolaServerCallback? a_Callback
    ) =>
        GetReport(
            a_Question.IsAboutPractices ? "timespentbyvalo" : "timespentbytopic",
            a_Question,
            [GRADE, SUBJECT, TOPIC.Unchecked, FREQUENCY],
            (a_Asked, a_Reply) =>
                new ScolaServerResponse_GetChildReport_TimeSpentByTopic(
                    a_Asked,
                    a_Reply.NeededArray("topics").ReadEach(SubtopicTimeFrom)
                ),
            a_Callback
        );

    /// <summary>
    /// The rows sit under "topics" here too, although a subtopic is asked about, so the row reader
    /// is shared with GetChildReport_TimeSpentByTopic. The path does not depend on
    /// IsAboutPractices.
    /// </summary>
    public static ScolaServerRequest GetChildReport_TimeSpentBySubtopic(
        ChildReportQuestion a_Question,
        ScolaServerCallback? a_Callback
    ) =>
        GetReport(
            "timespentbysubtopic",
            a_Question,
            [GRADE, SUBJECT, TOPIC.Unchecked, SUBTOPIC.Unchecked, FREQUENCY],
            (a_Asked, a_Reply) =>
                new ScolaServerResponse_GetChildReport_TimeSpentBySubtopic(
                    a_Asked,
                    a_Reply.NeededArray("topics").ReadEach(SubtopicTimeFrom)
                ),
            a_Callback
        );

    /// <summary>
    /// The assessment alone is sent with the child's ID, with no grade or subject. FREQUENCY is not
    /// listed, so the dates stay at their default. The name is taken from the reply and is
    /// required.
    /// </summary>
    public static ScolaServerRequest GetChildReport_AdditionalPractices(
        ChildReportQuestion a_Question,
        ScolaServerCallback? a_Callback
    ) =>
        GetReport(
            "additionalpractices",
            a_Question,
            [ASSESSMENT],
            (a_Asked, a_Reply) =>
                new ScolaServerResponse_GetChildReport_AdditionalPractices(
                    a_Asked,
                    a_Reply.Needed<string>("name"),
                    a_Reply.NeededArray("attempts").ReadEach(ValoAttemptFrom)
                ),
            a_Callback
        );

    /// <summary>
    /// Works like GetChildReport_AdditionalPractices, with an exercise in place of an assessment
    /// and its own row reader. The path says "premiumpractices", just as
    /// GetChildReport_LearningPractices reads its topical rows from "premium".
    /// </summary>
    public static ScolaServerRequest GetChildReport_TopicalExercises(
        ChildReportQuestion a_Question,
        ScolaServerCallback? a_Callback
    ) =>
        GetReport(
            "premiumpractices",
            a_Question,
            [EXERCISE],
            (a_Asked, a_Reply) =>
                new ScolaServerResponse_GetChildReport_TopicalExercises(
                    a_Asked,
                    a_Reply.Needed<string>("name"),
                    a_Reply.NeededArray("attempts").ReadEach(TopicalAttemptFrom)
                ),
            a_Callback
        );

    /// <summary>
    /// The package ID handed to each row is the question's, not one read from the row. PACKAGE is
    /// therefore listed in its plain form, while the other reports that send it use the Unchecked
    /// one.
    /// </summary>
    public static ScolaServerRequest GetChildReport_ReviewByPackage(
        ChildReportQuestion a_Question,
        ScolaServerCallback? a_Callback
    ) =>
        GetReport(
            "reviewbypackage",
            InProfileGrade(a_Question),
            [GRADE.Unchecked, PACKAGE],
            (a_Asked, a_Reply) =>
                new ScolaServerResponse_GetChildReport_ReviewByPackage(
                    a_Asked,
                    a_Reply.NeededArray("results").ReadEach(a_Row => QuizAttemptFrom(a_Row, a_Asked.PackageID))
                ),
            a_Callback
        );

    /// <summary>Requests a subtopic's stored reports.</summary>
    public static ScolaServerRequest GetSubtopicReport(
        string a_UserID,
        string a_GradeID,
        string a_SubjectID,
        string a_TopicID,
        string a_SubtopicID,
        ScolaServerCallback? a_Callback
    ) =>
        Send(
            new(
                $"{aleUrl}/learningjourney/report/show",
                [.. TopicFields(a_UserID, a_GradeID, a_SubjectID, a_TopicID), "subTopic", a_SubtopicID],
                a_Reply => new ScolaServerResponse_GetSubtopicReport([
                    .. a_Reply
                        .Object.NeededArray("report")
                        .ReadEach(a_Report => new ScolaSubtopicReport(
                            a_Report.Needed<string>("id"),
                            a_Report.Text("date"),
                            a_Report.Needed<int>("mastery"),
                            a_Report.Text("url")
                        )),
                ])
            ),
            a_Callback
        );

    /// <summary>Asks the server to email a stored report to the parent.</summary>
    public static ScolaServerRequest EmailSubtopicReport(string a_UserID, string a_ReportID, ScolaServerCallback? a_Callback) =>
        Send(
            Exchange.Then($"{aleUrl}/learningjourney/report/email/{a_UserID}", ["report", a_ReportID], new ScolaServerResponse()),
            a_Callback
        );

    /// <summary>Asks the server to send a test email.</summary>
    public static ScolaServerRequest EmailTestReport(string a_Subject, string a_Content, ScolaServerCallback? a_Callback) =>
        Send(
            Exchange.Then($"{aleUrl}/system/sendmail", ["subject", a_Subject, "content", a_Content], new ScolaServerResponse()),
            a_Callback
        );

    /// <param name="a_Fields">The parameters to send in addition to the child's ID.</param>
    static ScolaServerRequest GetReport(
        string a_Path,
        ChildReportQuestion a_Question,
        ReportField[] a_Fields,
        Func<ChildReportQuestion, ReplyObject, ChildReport> a_Read,
        ScolaServerCallback? a_Callback,
        [CallerMemberName] string a_Name = ""
    )
    {
        // USER is put in front for every report, so callers must not list it themselves, or it
        // would be sent and checked twice.
        ReportField[] fields = [USER, .. a_Fields];
        // Each field becomes two neighbouring entries, its name and its value: with GRADE and
        // SUBJECT from the caller there are three fields and six entries. a_Name, passed on at the
        // end, is the name of the public method that called GetReport. A helper placed between
        // them would change it unless it passed the name along.
        return Send(
            new(
                $"{aleUrl}/report/{a_Path}",
                [.. fields.SelectMany(a_Field => new[] { a_Field.Name, a_Field.ValueOf(a_Question) })],
                a_Reply =>
                {
                    ReplyObject reply = a_Reply.Object;
                    // Check before reading, because some readers take IDs from the question. Rows
                    // from a reply to another question would otherwise be labelled as belonging to
                    // this one.
                    foreach (ReportField field in fields)
                        field.Check(reply, a_Question);
                    // Compared by name and not by object, so that a variant such as
                    // FREQUENCY.Unchecked can count as well.
                    bool hasInterval = fields.Any(a_Field => a_Field.Name == FREQUENCY.Name);
                    // A report with a frequency must state both dates. For the others the reply is
                    // not searched for dates, and both stay at DateTime.MinValue, which should not
                    // be shown as a real date.
                    DateTime start = hasInterval ? reply.NeededDate("startDate") : default;
                    DateTime end = hasInterval ? reply.NeededDate("endDate") : default;
                    // The with expression copies the record and keeps its run-time type, so the
                    // callback still receives the specific response although a_Read is declared to
                    // return ChildReport. It overwrites these four values, so setting them in a
                    // reader has no effect. The no-data texts may be missing from the reply.
                    return a_Read(a_Question, reply) with
                    {
                        StartDate = start,
                        EndDate = end,
                        NoDataMessageHeader = reply.Text("noDataMessageTitle"),
                        NoDataMessageContent = reply.Text("noDataMessageBody"),
                    };
                }
            )
            {
                // Set once here, so all reports that come through GetReport wait equally long. It
                // is the same limit that Register uses for its requests.
                TimeoutSeconds = FORM_TIMEOUT_SECONDS,
            },
            a_Callback,
            a_Name
        );
    }

    /// <summary>Substitutes the child's current grade, the only one for which some reports exist.</summary>
    static ChildReportQuestion InProfileGrade(ChildReportQuestion a_Question) =>
        a_Question with
        {
            GradeID = a_Question.Child.profile?.gradeID ?? "",
        };

    /// <summary>
    /// Returns a handler that logs the row as JSON. The handler's second argument is ignored, so
    /// its text does not appear in the warning. With "TopicNode" the entry begins "Unable to parse
    /// TopicNode : " and the row follows.
    /// </summary>
    static Action<object?, string> WarnOf(string a_Node) =>
        (a_Row, _) => Log.Warning($"Unable to parse {a_Node} : {MiniJSON.jsonEncode(a_Row)}");
}
