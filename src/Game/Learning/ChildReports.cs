namespace Pobbles.Game;

public enum EScolaSubjectType
{
    Invalid = 0,
    Maths = 8,
}

/// <summary>The period that a report covers. The names are sent to the server.</summary>
public enum ReportInterval
{
    invalid,
    daily,
    weekly,
    monthly,
    quarterly,
}

/// <summary>
/// The parameters of a report request. Each report type uses some of them. The names are not sent to the server.
/// </summary>
public sealed record ChildReportQuestion(ScolaUser Child, string GradeID, EScolaSubjectType SubjectID = EScolaSubjectType.Maths)
{
    public const string PRACTICES = "Practices";

    public string TopicID { get; init; } = "";
    public string TopicName { get; init; } = "";
    public string SubtopicID { get; init; } = "";
    public string SubtopicName { get; init; } = "";

    /// <summary>ID of a quiz package.</summary>
    public string PackageID { get; init; } = "";

    /// <summary>ID of an assessment or a topical exercise.</summary>
    public string ActivityID { get; init; } = "";
    public ReportInterval Interval { get; init; }

    /// <summary>The caller's cache key, returned with the report.</summary>
    public string ResponseCacheKey { get; init; } = "";

    /// <summary>A subject's practices are listed as a pseudo-topic named "Practices".</summary>
    public bool IsAboutPractices => TopicName == PRACTICES;
}

/// <summary>Base class for reports, with one subclass per report page. Rows that could not be parsed are omitted.</summary>
public abstract record ChildReport(ChildReportQuestion Question) : ScolaServerResponse
{
    public string ResponseCacheKey => Question.ResponseCacheKey;
    public string TopicName => Question.TopicName;
    public string SubtopicName => Question.SubtopicName;

    /// <summary>Set only for reports that cover an interval, like <see cref="EndDate"/>.</summary>
    public DateTime StartDate { get; init; }
    public DateTime EndDate { get; init; }

    /// <summary>
    /// With <see cref="NoDataMessageContent"/>, the message to show if the server has no data. Otherwise empty.
    /// </summary>
    public string NoDataMessageHeader { get; init; } = "";
    public string NoDataMessageContent { get; init; } = "";
}

public sealed record ScolaServerResponse_GetChildReport_Overview(
    ChildReportQuestion Question,
    List<ScolaReportData_TopicData> Data
) : ChildReport(Question);

public sealed record ScolaServerResponse_GetChildReport_LearningPractices(
    ChildReportQuestion Question,
    List<ScolaReportData_TopicData> TopicData,
    List<ScolaReportData_PracticeData> PracticeData,
    List<ScolaReportData_TopicalData> TopicalData
) : ChildReport(Question);

public sealed record ScolaServerResponse_GetChildReport_TimeAndQuestions(
    ChildReportQuestion Question,
    ScolaReportData_QuestionsAttemptedData Data
) : ChildReport(Question);

public sealed record ScolaServerResponse_GetChildReport_LearningByTopic(
    ChildReportQuestion Question,
    List<ScolaReportData_SubtopicData> Data
) : ChildReport(Question);

public sealed record ScolaServerResponse_GetChildReport_LearningBySubtopicDetails(
    ChildReportQuestion Question,
    List<ScolaReportData_RecommendationData> Data
) : ChildReport(Question);

public sealed record ScolaServerResponse_GetChildReport_RecommendationsByTopic(
    ChildReportQuestion Question,
    List<ScolaReportData_RecommendationData> Data
) : ChildReport(Question);

public sealed record ScolaServerResponse_GetChildReport_RecommendationsBySubtopic(
    ChildReportQuestion Question,
    List<ScolaReportData_RecommendationData> Data
) : ChildReport(Question);

public sealed record ScolaServerResponse_GetChildReport_QuestionsAttemptedBySubject(
    ChildReportQuestion Question,
    List<ScolaReportData_TopicAttemptedData> Data
) : ChildReport(Question);

public sealed record ScolaServerResponse_GetChildReport_QuestionsAttemptedByTopic(
    ChildReportQuestion Question,
    List<ScolaReportData_TopicAttemptedData> Data
) : ChildReport(Question);

public sealed record ScolaServerResponse_GetChildReport_QuestionsAttemptedBySubtopic(
    ChildReportQuestion Question,
    List<ScolaReportData_SubtopicAttemptData> Data
) : ChildReport(Question);

public sealed record ScolaServerResponse_GetChildReport_Practices(
    ChildReportQuestion Question,
    List<ScolaReportData_PracticeAttemptedData> Data
) : ChildReport(Question);

/// <param name="TotalMinutes">-1 if the server sent no total.</param>
public sealed record ScolaServerResponse_GetChildReport_TimeSpentBySubject(
    ChildReportQuestion Question,
    int TotalMinutes,
    List<ScolaReportData_TopicTimeSpentData> Data
) : ChildReport(Question);

public sealed record ScolaServerResponse_GetChildReport_TimeSpentByTopic(
    ChildReportQuestion Question,
    List<ScolaReportData_SubtopicTimeSpentData> Data
) : ChildReport(Question);

public sealed record ScolaServerResponse_GetChildReport_TimeSpentBySubtopic(
    ChildReportQuestion Question,
    List<ScolaReportData_SubtopicTimeSpentData> Data
) : ChildReport(Question);

public sealed record ScolaServerResponse_GetChildReport_AdditionalPractices(
    ChildReportQuestion Question,
    string ValoName,
    List<ScolaReportData_ValoAttemptData> Data
) : ChildReport(Question);

public sealed record ScolaServerResponse_GetChildReport_TopicalExercises(
    ChildReportQuestion Question,
    string TopicalName,
    List<ScolaReportData_TopicalAttemptData> Data
) : ChildReport(Question);

public sealed record ScolaServerResponse_GetChildReport_ReviewByPackage(
    ChildReportQuestion Question,
    List<ScolaReportData_QuizAttemptResultData> Data
) : ChildReport(Question);

public sealed record ScolaServerResponse_GetChildReport_LearningBySubtopic(ChildReportQuestion Question) : ChildReport(Question);
