namespace Pobbles.Game;

public enum EScolaSubjectType
{
    Invalid = 0,
    Maths = 8,
}

/// <summary>The time that a report covers. The server knows it by these names.</summary>
public enum ReportInterval
{
    invalid,
    daily,
    weekly,
    monthly,
    quarterly,
}

/// <summary>What a report is asked about; each kind of report looks at some of it. The names are for the screens only.</summary>
public sealed record ChildReportQuestion(ScolaUser Child, string GradeID, EScolaSubjectType SubjectID = EScolaSubjectType.Maths)
{
    const string PRACTICES = "Practices";

    public string TopicID { get; init; } = "";
    public string TopicName { get; init; } = "";
    public string SubtopicID { get; init; } = "";
    public string SubtopicName { get; init; } = "";

    /// <summary>A quiz package.</summary>
    public string PackageID { get; init; } = "";

    /// <summary>An assessment or a topical exercise.</summary>
    public string ActivityID { get; init; } = "";
    public ReportInterval Interval { get; init; }

    /// <summary>Under which the asker keeps the report; it comes back with it.</summary>
    public string ResponseCacheKey { get; init; } = "";

    /// <summary>The practices of a subject are listed as if they were one of its topics.</summary>
    public bool IsAboutPractices => TopicName == PRACTICES;
}

/// <summary>A report as the screens show it; each page has a kind of its own. Rows that could not be read are missing.</summary>
public abstract record ChildReport(ChildReportQuestion Question) : ScolaServerResponse
{
    public string ResponseCacheKey => Question.ResponseCacheKey;
    public string TopicName => Question.TopicName;
    public string SubtopicName => Question.SubtopicName;

    /// <summary>Of a report over an interval, as <see cref="EndDate"/>.</summary>
    public DateTime StartDate { get; init; }
    public DateTime EndDate { get; init; }

    /// <summary>Both are there when the server has nothing to report, and wants this to be said instead.</summary>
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

/// <param name="TotalMinutes">-1 when the server tells none.</param>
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
