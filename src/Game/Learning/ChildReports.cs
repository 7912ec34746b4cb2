namespace Pobbles.Game;

public enum EScolaSubjectType { Invalid = 0, Maths = 8 }

/// <summary>The time that a report covers. The server knows it by these names.</summary>
public enum ReportInterval { invalid, daily, weekly, monthly, quarterly }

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

    /// <summary>The practices of a subject are listed as if they were one of its topics.</summary>
    public bool IsAboutPractices => TopicName == PRACTICES;
}

/// <summary>A report as the screens show it. Once built, nothing of it changes.</summary>
/// <param name="Data">Rows that could not be read are missing.</param>
public sealed record ChildReport<T>(ChildReportQuestion Question, T Data) : ScolaServerResponse
{
    /// <summary>Of a report over an interval, as <see cref="EndDate"/>.</summary>
    public DateTime StartDate { get; init; }
    public DateTime EndDate { get; init; }

    /// <summary>-1 when the report has none.</summary>
    public int Total { get; init; } = -1;

    /// <summary>Of the assessment or exercise.</summary>
    public string ActivityName { get; init; } = "";

    /// <summary>Both are there when the server has nothing to report, and wants this to be said instead.</summary>
    public string NoDataMessageHeader { get; init; } = "";
    public string NoDataMessageContent { get; init; } = "";
}

/// <param name="Rating">How well the child masters it.</param>
/// <param name="Objectives">In the overview: one for each subtopic.</param>
public sealed record ScolaReportData_TopicData(string TopicID, string TopicName, int Rating, List<ScolaReportData_OverviewTopicLearningObjectiveData> Objectives);

public sealed record ScolaReportData_OverviewTopicLearningObjectiveData(string SubtopicID, string LearningObjectiveID, string Description);

public sealed record ScolaReportData_SubtopicData(string SubtopicID, string SubtopicName, int Rating, string PackageID, string ParentTopicID, string ParentTopicName);

/// <summary>An assessment or a topical exercise that the child has done.</summary>
/// <param name="Percentage">Its score.</param>
public sealed record ScolaReportData_PracticeData(string PracticeName, int AttemptCount, float Percentage, string ActivityID);

/// <summary>The first page of the reports.</summary>
public sealed record ScolaReportData_LearningPractices(
    List<ScolaReportData_TopicData> Topics, List<ScolaReportData_PracticeData> Practices, List<ScolaReportData_PracticeData> Topicals);

public sealed record ScolaReportData_QuestionsAttemptedData(int MinutesSpent, int QuestionsCorrect, int QuestionsWrong, int QuestionsTotal);

/// <param name="TopicID">Empty for a practice.</param>
public sealed record ScolaReportData_TopicAttemptedData(
    string TopicID, string TopicName, int QuestionsCorrect, int QuestionsWrong, double QuestionsCorrectPercentage, double QuestionsWrongPercentage)
{
    public int QuestionsTotal => QuestionsCorrect + QuestionsWrong;
}

public sealed record ScolaReportData_SubtopicAttemptData(
    string PackageID, DateTime AttemptDate, int Rating, int QuestionsCorrect, int QuestionsWrong, int QuestionsTotal,
    double QuestionsCorrectPercentage, double QuestionsWrongPercentage);

/// <param name="Percentage">Its share of the time.</param>
public sealed record ScolaReportData_TopicTimeSpentData(string TopicID, string TopicName, int MinutesSpent, float Percentage);

public sealed record ScolaReportData_SubtopicTimeSpentData(string SubtopicID, string SubtopicName, int MinutesSpent);

/// <param name="ActivityType">"GL" for a lesson, "LE" for a video.</param>
/// <param name="Sequence">Empty where the server has none.</param>
public sealed record ScolaReportData_RecommendationData(string LearningObjectiveID, string LearningObjectiveDesc, string ActivityType, string Url, string Sequence);

/// <summary>One time that the child did an assessment or a topical exercise.</summary>
public sealed record ScolaReportData_ActivityAttemptData(string AttemptID, float Score, float Percentage, DateTime AttemptDate);

/// <summary>One time that the child did a quiz package.</summary>
/// <param name="m_ContentURL">Of the package.</param>
/// <param name="m_QuestionResponseDataDict">What the child answered, by the question's id; only what was recorded.</param>
public sealed record ScolaReportData_QuizAttemptResultData(
    DateTime m_AttemptDate, double m_Score, string m_ContentURL, string m_TestID, string m_ResultID,
    Dictionary<string, ScolaQuestionResponseCondition> m_QuestionResponseDataDict);
