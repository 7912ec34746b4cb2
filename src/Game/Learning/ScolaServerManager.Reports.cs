using System.Runtime.CompilerServices;

namespace Pobbles.Game;

public sealed record ScolaServerResponse_GetSubtopicReport(ScolaSubtopicReport[] reports) : ScolaServerResponse;

// Reports about a child's progress. The answer is a ChildReport of what the operation reads.
public sealed partial class ScolaServerManager
{
    /// <summary>What the reply repeats of a question, and the words for a reply to another one.</summary>
    static readonly Dictionary<string, (string Retrieved, string Requested)> s_Echoes = new()
    {
        ["userName"] = ("User ID", "requested User ID"),
        ["grade"] = ("Grade", "user Grade ID"),
        ["subject"] = ("Subject", "requested subject ID"),
        ["topic"] = ("Topic", "requested topic ID"),
        ["subTopic"] = ("Subtopic", "requested subtopic ID"),
        ["package"] = ("Package ID", "user Package ID"),
        ["frequency"] = ("Frequency", "requested frequency value"),
        ["valo"] = ("Valo", "user Valo ID"),
        ["premium"] = ("Topical", "user Topical ID"),
    };

    public static ScolaServerRequest GetChildReport_Overview(ChildReportQuestion a_Question, ScolaServerCallback? a_Callback) =>
        GetReport("overview", InProfileGrade(a_Question), ["grade", "subject"], Rows("overview", TopicFrom), a_Callback);

    public static ScolaServerRequest GetChildReport_LearningPractices(ChildReportQuestion a_Question, ScolaServerCallback? a_Callback) =>
        GetReport("learningpractices", a_Question, ["grade", "subject"], a_Reply => new ScolaReportData_LearningPractices(
            a_Reply.NeededArray("learning").ReadEach(TopicFrom, WarnOf("TopicNode")),
            a_Reply.NeededArray("practice").ReadEach(a_Row => PracticeFrom(a_Row, "valo"), WarnOf("PracticeNode")),
            a_Reply.NeededArray("premium").ReadEach(a_Row => PracticeFrom(a_Row, "premium"), WarnOf("TopicalNode"))), a_Callback);

    static Action<object?, string> WarnOf(string a_Node) => (a_Row, _) => Log.Warning($"Unable to parse {a_Node} : {MiniJSON.jsonEncode(a_Row)}");

    public static ScolaServerRequest GetChildReport_TimeAndQuestions(ChildReportQuestion a_Question, ScolaServerCallback? a_Callback) =>
        GetReport("timenquestions", InProfileGrade(a_Question), ["grade", "subject", "frequency"], a_Reply =>
        {
            const string WHERE = " in node [questionsAttempted]";
            ReplyObject questions = a_Reply.GetValueOrDefault("questionsAttempted") as ReplyObject
                ?? throw new UnreadableReply("Unable to parse node [questionsAttempted] as JSONNode!");
            return new ScolaReportData_QuestionsAttemptedData(
                (int)(a_Reply.Optional("timeSpent", 0L) / 60),
                questions.Needed<int>("correct", WHERE), questions.Needed<int>("wrong", WHERE), questions.Needed<int>("total", WHERE));
        }, a_Callback);

    public static ScolaServerRequest GetChildReport_LearningByTopic(ChildReportQuestion a_Question, ScolaServerCallback? a_Callback) =>
        GetReport("learningbytopic", a_Question, ["grade", "subject", "topic"], Rows("subTopics", a_Row => new ScolaReportData_SubtopicData(
            a_Row.Needed<string>("subTopic"), a_Row.Needed<string>("name"), a_Row.Needed<int>("rating"), a_Row.Needed<string>("package"),
            a_Question.TopicID, a_Question.TopicName)), a_Callback);

    public static ScolaServerRequest GetChildReport_QuestionsAttemptedBySubject(ChildReportQuestion a_Question, ScolaServerCallback? a_Callback) =>
        GetReport(
            "questionsattempted", a_Question, ["grade", "subject", "frequency"],
            Rows("topics", a_Row => AttemptedFrom(a_Row, a_Row.Needed<string>("topic"))), a_Callback);

    public static ScolaServerRequest GetChildReport_QuestionsAttemptedByTopic(ChildReportQuestion a_Question, ScolaServerCallback? a_Callback) =>
        a_Question.IsAboutPractices
            ? GetReport("practices", a_Question, ["grade", "subject", "topic", "frequency"], Rows("valo", a_Row => AttemptedFrom(a_Row, "")), a_Callback)
            : GetReport(
                "questionsattemptedbytopic", a_Question, ["grade", "subject", "topic", "frequency"],
                Rows("topics", a_Row => AttemptedFrom(a_Row, a_Row.Needed<string>("topic"))), a_Callback);

    public static ScolaServerRequest GetChildReport_Practices(ChildReportQuestion a_Question, ScolaServerCallback? a_Callback) =>
        GetReport("practices", InProfileGrade(a_Question), ["grade", "subject", "frequency"], Rows("valo", a_Row => AttemptedFrom(a_Row, "")), a_Callback);

    public static ScolaServerRequest GetChildReport_QuestionsAttemptedBySubtopic(ChildReportQuestion a_Question, ScolaServerCallback? a_Callback) =>
        GetReport(
            "questionsattempted", a_Question, ["grade", "subject", "topic", "subTopic", "package", "frequency"],
            Rows("attempts", a_Row => new ScolaReportData_SubtopicAttemptData(
                a_Row.Needed<string>("package"), a_Row.NeededDate("date"), a_Row.Needed<int>("rating"), a_Row.Needed<int>("correct"), a_Row.Needed<int>("wrong"),
                a_Row.Needed<int>("total"), a_Row.Needed<double>("correct_percentage"), a_Row.Needed<double>("wrong_percentage"))), a_Callback);

    public static ScolaServerRequest GetChildReport_TimeSpentBySubject(ChildReportQuestion a_Question, ScolaServerCallback? a_Callback) =>
        GetReport("timespent", a_Question, ["grade", "subject", "frequency"], Rows("topics", a_Row => new ScolaReportData_TopicTimeSpentData(
            a_Row.Needed<string>("topic"), a_Row.Needed<string>("name"), (int)(a_Row.Needed<long>("time") / 60), a_Row.Needed<float>("percentage"))), a_Callback);

    public static ScolaServerRequest GetChildReport_TimeSpentByTopic(ChildReportQuestion a_Question, ScolaServerCallback? a_Callback) =>
        GetReport(
            a_Question.IsAboutPractices ? "timespentbyvalo" : "timespentbytopic", a_Question, ["grade", "subject", "topic", "frequency"],
            Rows("topics", TimeSpentFrom), a_Callback);

    public static ScolaServerRequest GetChildReport_TimeSpentBySubtopic(ChildReportQuestion a_Question, ScolaServerCallback? a_Callback) =>
        GetReport("timespentbysubtopic", a_Question, ["grade", "subject", "topic", "subTopic", "frequency"], Rows("topics", TimeSpentFrom), a_Callback);

    public static ScolaServerRequest GetChildReport_LearningBySubtopicDetails(ChildReportQuestion a_Question, ScolaServerCallback? a_Callback) =>
        GetReport(
            "learningbysubtopicdetails", a_Question, ["grade", "subject", "topic", "subTopic", "package"], Rows("recommendations", RecommendationFrom), a_Callback);

    public static ScolaServerRequest GetChildReport_RecommendationsByTopic(ChildReportQuestion a_Question, ScolaServerCallback? a_Callback) =>
        GetReport("recommendationsbytopic", InProfileGrade(a_Question), ["grade", "subject", "topic"], Rows("recommendations", RecommendationFrom), a_Callback);

    public static ScolaServerRequest GetChildReport_RecommendationsBySubtopic(ChildReportQuestion a_Question, ScolaServerCallback? a_Callback) =>
        GetReport("recommendationsbysubtopic", a_Question, ["grade", "subject", "topic", "subTopic"], Rows("recommendations", RecommendationFrom), a_Callback);

    public static ScolaServerRequest GetChildReport_AdditionalPractices(ChildReportQuestion a_Question, ScolaServerCallback? a_Callback) =>
        GetReport("additionalpractices", a_Question, ["valo"], Rows("attempts", ActivityAttemptFrom), a_Callback);

    public static ScolaServerRequest GetChildReport_TopicalExercises(ChildReportQuestion a_Question, ScolaServerCallback? a_Callback) =>
        GetReport("premiumpractices", a_Question, ["premium"], Rows("attempts", ActivityAttemptFrom), a_Callback);

    public static ScolaServerRequest GetChildReport_ReviewByPackage(ChildReportQuestion a_Question, ScolaServerCallback? a_Callback) =>
        GetReport("reviewbypackage", InProfileGrade(a_Question), ["grade", "package"], Rows("results", a_Row => new ScolaReportData_QuizAttemptResultData(
            a_Row.NeededDate("date"), a_Row.Needed<double>("score"), a_Row.Needed<string>("url"), a_Row.Needed<string>("test"), a_Row.Needed<string>("result"),
            QuizResultDocument.Read(a_Row.Needed<string>("results")))), a_Callback);

    /// <summary>The stored reports of a subtopic.</summary>
    public static ScolaServerRequest GetSubtopicReport(
        string a_UserID, string a_GradeID, string a_SubjectID, string a_TopicID, string a_SubtopicID, ScolaServerCallback? a_Callback) =>
        Send(new(
            $"{aleUrl}/learningjourney/report/show", [.. Place(a_UserID, a_GradeID, a_SubjectID, a_TopicID), "subTopic", a_SubtopicID],
            a_Reply => new ScolaServerResponse_GetSubtopicReport([.. a_Reply.Object.NeededArray("report").ReadEach(a_Report =>
                new ScolaSubtopicReport(a_Report.Needed<string>("id"), a_Report.Text("date"), a_Report.Needed<int>("mastery"), a_Report.Text("url")))])), a_Callback);

    /// <summary>Has one of the stored reports sent to the parent.</summary>
    public static ScolaServerRequest EmailSubtopicReport(string a_UserID, string a_ReportID, ScolaServerCallback? a_Callback) =>
        Send(Exchange.Then($"{aleUrl}/learningjourney/report/email/{a_UserID}", ["report", a_ReportID], new ScolaServerResponse()), a_Callback);

    /// <summary>Shows whether letters arrive.</summary>
    public static ScolaServerRequest EmailTestReport(string a_Subject, string a_Content, ScolaServerCallback? a_Callback) =>
        Send(Exchange.Then($"{aleUrl}/system/sendmail", ["subject", a_Subject, "content", a_Content], new ScolaServerResponse()), a_Callback);

    /// <param name="a_Fields">What the server has to know besides the child.</param>
    static ScolaServerRequest GetReport<T>(
        string a_Path, ChildReportQuestion a_Question, string[] a_Fields, Func<ReplyObject, T> a_Read, ScolaServerCallback? a_Callback,
        [CallerMemberName] string a_Name = "")
    {
        string[] fields = ["userName", .. a_Fields];
        return Send(new($"{aleUrl}/report/{a_Path}", [.. fields.SelectMany(a_Field => new[] { a_Field, ValueOf(a_Question, a_Field) })], a_Reply =>
        {
            ReplyObject reply = a_Reply.Object;
            foreach (string field in fields) CheckEcho(reply, field, ValueOf(a_Question, field));
            bool hasPeriod = a_Fields.Contains("frequency");
            return new ChildReport<T>(a_Question, a_Read(reply))
            {
                StartDate = hasPeriod ? reply.NeededDate("startDate") : default,
                EndDate = hasPeriod ? reply.NeededDate("endDate") : default,
                Total = DictHelper.GetValue(reply, "total", -1),
                ActivityName = reply.Text("name"),
                NoDataMessageHeader = reply.Text("noDataMessageTitle"),
                NoDataMessageContent = reply.Text("noDataMessageBody"),
            };
        }), a_Callback, a_Name);
    }

    /// <summary>One child's report must never show under another one's name.</summary>
    static void CheckEcho(ReplyObject a_Reply, string a_Field, string a_Asked)
    {
        string echo = a_Reply.Text(a_Field);
        bool isRepeated = a_Field == "userName" || a_Reply.ContainsKey(a_Field);
        if (isRepeated && echo != a_Asked)
        {
            throw new UnreadableReply($"Retrieved {s_Echoes[a_Field].Retrieved}: [{echo}] does not match {s_Echoes[a_Field].Requested}: [{a_Asked}].");
        }
    }

    static string ValueOf(ChildReportQuestion a_Question, string a_Field) => a_Field switch
    {
        "userName" => a_Question.Child.id,
        "grade" => a_Question.GradeID,
        "subject" => $"{(int)a_Question.SubjectID}",
        "topic" => a_Question.TopicID,
        "subTopic" => a_Question.SubtopicID,
        "package" => a_Question.PackageID,
        "frequency" => $"{a_Question.Interval}",
        _ => a_Question.ActivityID,
    };

    /// <summary>The server has some reports only for the grade that the child is in.</summary>
    static ChildReportQuestion InProfileGrade(ChildReportQuestion a_Question) => a_Question with { GradeID = a_Question.Child.profile?.gradeID ?? "" };

    static Func<ReplyObject, List<T>> Rows<T>(string a_Key, Func<ReplyObject, T> a_Row) => a_Reply => a_Reply.NeededArray(a_Key).ReadEach(a_Row);

    static ScolaReportData_TopicData TopicFrom(ReplyObject a_Row) => new(
        a_Row.Needed<string>("topic"), a_Row.Needed<string>("name"), a_Row.Needed<int>("rating"),
        [.. (a_Row.GetValueOrDefault("learningObjectives") as List<object?> ?? []).ReadEach(a_Objective => new ScolaReportData_OverviewTopicLearningObjectiveData(
            a_Objective.Needed<string>("subTopic"), a_Objective.Needed<string>("learningObjective"), a_Objective.Needed<string>("description")))
            .DistinctBy(a_Objective => a_Objective.SubtopicID)]);

    static ScolaReportData_PracticeData PracticeFrom(ReplyObject a_Row, string a_Id) =>
        new(a_Row.Needed<string>("name"), a_Row.Needed<int>("attempts"), a_Row.Needed<float>("score"), a_Row.Needed<string>(a_Id));

    static ScolaReportData_TopicAttemptedData AttemptedFrom(ReplyObject a_Row, string a_TopicID) => new(
        a_TopicID, a_Row.Needed<string>("name"), a_Row.Needed<int>("correct"), a_Row.Needed<int>("wrong"),
        a_Row.Needed<double>("correct_percentage"), a_Row.Needed<double>("wrong_percentage"));

    static ScolaReportData_SubtopicTimeSpentData TimeSpentFrom(ReplyObject a_Row) =>
        new(a_Row.Needed<string>("topic"), a_Row.Needed<string>("name"), (int)MathF.Ceiling(a_Row.Needed<float>("time") / 60));

    static ScolaReportData_RecommendationData RecommendationFrom(ReplyObject a_Row) => new(
        a_Row.Needed<string>("learningObjective"), a_Row.Needed<string>("learningObjectiveDesc"), a_Row.Needed<string>("type"), a_Row.Needed<string>("url"),
        a_Row.Text("sequence"));

    static ScolaReportData_ActivityAttemptData ActivityAttemptFrom(ReplyObject a_Row) =>
        new(a_Row.Needed<string>("topic"), a_Row.Needed<float>("score"), a_Row.Needed<float>("percentage"), a_Row.NeededDate("date"));
}
