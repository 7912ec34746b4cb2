namespace Pobbles.Game;

/// <summary>A report row. Clicking a row passes it to its detail page.</summary>
public abstract record ScolaReportData;

/// <summary>
/// A child's results as a tree of subjects, topics, subtopics and learning objectives. No report delivers the whole tree at
/// present.
/// </summary>
public sealed record ScolaReportData_ReportSummaryData(string UserName, string GradeID) : ScolaReportData
{
    public OrderedDictionary<EScolaSubjectType, ScolaReportData_SubjectData> m_SubjectDataDict { get; } = [];
}

public sealed record ScolaReportData_SubjectData(EScolaSubjectType SubjectID) : ScolaReportData
{
    /// <summary>By topic ID.</summary>
    public OrderedDictionary<string, ScolaReportData_TopicData> m_TopicDataDict { get; } = [];
}

/// <param name="Rating">The child's mastery of the topic.</param>
/// <param name="Objectives">One per subtopic. Used by the overview.</param>
public sealed record ScolaReportData_TopicData(
    string TopicID,
    string TopicName,
    int Rating,
    List<ScolaReportData_OverviewTopicLearningObjectiveData> Objectives
) : ScolaReportData
{
    /// <summary>By subtopic ID. Filled only in a <see cref="ScolaReportData_ReportSummaryData"/>.</summary>
    public OrderedDictionary<string, ScolaReportData_SubtopicData> m_SubtopicDataDict { get; } = [];
}

public sealed record ScolaReportData_OverviewTopicLearningObjectiveData(
    string SubtopicID,
    string LearningObjectiveID,
    string Description
) : ScolaReportData;

public sealed record ScolaReportData_SubtopicData(
    string SubtopicID,
    string SubtopicName,
    int Rating,
    string PackageID,
    string ParentTopicID,
    string ParentTopicName
) : ScolaReportData
{
    /// <summary>By learning objective ID. Filled only in a <see cref="ScolaReportData_ReportSummaryData"/>.</summary>
    public OrderedDictionary<string, ScolaReportData_LearningObjectiveData> m_LearningObjectivesDataDict { get; } = [];
}

public sealed record ScolaReportData_LearningObjectiveData(string LearningObjectiveID, string LearningObjectiveName)
    : ScolaReportData;

/// <summary>An assessment that the child has done.</summary>
/// <param name="Percentage">The score.</param>
public sealed record ScolaReportData_PracticeData(string PracticeName, int AttemptCount, float Percentage, string ValoID)
    : ScolaReportData;

/// <summary>A topical exercise that the child has done.</summary>
/// <param name="Percentage">The score.</param>
public sealed record ScolaReportData_TopicalData(string TopicalName, int AttemptCount, float Percentage, string TopicalID)
    : ScolaReportData;

public sealed record ScolaReportData_QuestionsAttemptedData(
    DateTime StartDate,
    DateTime EndDate,
    int MinutesSpent,
    int QuestionsCorrect,
    int QuestionsWrong,
    int QuestionsTotal
) : ScolaReportData
{
    public long SecondsSpent { get; init; } = MinutesSpent * 60L;
}

/// <param name="TopicID">Empty for a practice.</param>
public sealed record ScolaReportData_TopicAttemptedData(
    string TopicID,
    string TopicName,
    int QuestionsCorrect,
    int QuestionsWrong,
    double QuestionsCorrectPercentage,
    double QuestionsWrongPercentage
) : ScolaReportData
{
    public int QuestionsTotal => QuestionsCorrect + QuestionsWrong;
}

public sealed record ScolaReportData_PracticeAttemptedData(
    string PracticeName,
    int QuestionsCorrect,
    int QuestionsWrong,
    double QuestionsCorrectPercentage,
    double QuestionsWrongPercentage
) : ScolaReportData
{
    public int QuestionsTotal => QuestionsCorrect + QuestionsWrong;
}

public sealed record ScolaReportData_SubtopicAttemptData(
    string PackageID,
    DateTime AttemptDate,
    int Rating,
    int QuestionsCorrect,
    int QuestionsWrong,
    int QuestionsTotal,
    double QuestionsCorrectPercentage,
    double QuestionsWrongPercentage
) : ScolaReportData
{
    /// <summary>False if the questions have changed since they were asked, so that the server cannot show them again.</summary>
    public bool IsReviewable { get; init; } = true;
}

/// <summary>One quiz about a learning objective. No report delivers it at present.</summary>
public sealed record ScolaReportData_LearningObjectiveAttemptData(
    string PackageID,
    DateTime AttemptDate,
    int Rating,
    int QuestionsCorrect,
    int QuestionsWrong,
    int QuestionsTotal,
    double QuestionsCorrectPercentage,
    double QuestionsWrongPercentage
) : ScolaReportData;

/// <param name="Percentage">The topic's share of the total time.</param>
public sealed record ScolaReportData_TopicTimeSpentData(string TopicID, string TopicName, int MinutesSpent, float Percentage)
    : ScolaReportData
{
    public long SecondsSpent { get; init; } = MinutesSpent * 60L;
}

public sealed record ScolaReportData_SubtopicTimeSpentData(string SubtopicID, string SubtopicName, int MinutesSpent)
    : ScolaReportData
{
    public long SecondsSpent { get; init; } = MinutesSpent * 60L;
}

/// <param name="ActivityType">"GL" for a lesson, "LE" for a video.</param>
/// <param name="Sequence">Empty except in the subtopic details report.</param>
public sealed record ScolaReportData_RecommendationData(
    string LearningObjectiveID,
    string LearningObjectiveDesc,
    string ActivityType,
    string Url,
    string Sequence
) : ScolaReportData;

/// <summary>One attempt at an assessment.</summary>
public sealed record ScolaReportData_ValoAttemptData(string AttemptID, float Score, float Percentage, DateTime AttemptDate)
    : ScolaReportData;

/// <summary>One attempt at a topical exercise.</summary>
public sealed record ScolaReportData_TopicalAttemptData(string AttemptID, float Score, float Percentage, DateTime AttemptDate)
    : ScolaReportData;

/// <summary>One attempt at a quiz package.</summary>
/// <param name="m_ContentURL">The package's URL.</param>
/// <param name="m_QuestionResponseDataDict">
/// The wrong answers by question ID. Null if none were recorded or they cannot be parsed; this does not mean a full score.
/// </param>
public sealed record ScolaReportData_QuizAttemptResultData(
    string m_PackageID,
    DateTime m_AttemptDate,
    double m_Score,
    string m_ContentURL,
    string m_TestID,
    string m_ResultID,
    Dictionary<string, ScolaQuestionResponseCondition>? m_QuestionResponseDataDict
) : ScolaReportData;
