namespace Pobbles.Game;

/// <summary>Why the current learning content was opened.</summary>
public enum ScolaContentAccessType
{
    Invalid,
    LearningActivity,
    TrainFlimbo,
    Tutorial,
    ProfessorZuv,
    LoadedFromLocalFile,
    LoadedFromLearningObjectivesBrowser,
    ParentReportsReview,
    ZippyChallenge,
}

public static class ScolaContentAccessTypeExtensions
{
    /// <summary>Whether analytics use the quiz events for it.</summary>
    public static bool IsReportedAsQuiz(this ScolaContentAccessType a_Type) =>
        a_Type is ScolaContentAccessType.TrainFlimbo or ScolaContentAccessType.Tutorial or ScolaContentAccessType.ProfessorZuv;

    /// <summary>Whether analytics use the assessment events for it.</summary>
    public static bool IsReportedAsAssessment(this ScolaContentAccessType a_Type) =>
        a_Type == ScolaContentAccessType.LearningActivity;

    /// <summary>Whether each answer goes to the learning server at once, so that the quiz can be resumed.</summary>
    public static bool IsReportedPerQuestion(this ScolaContentAccessType a_Type) =>
        a_Type is ScolaContentAccessType.LearningActivity or ScolaContentAccessType.ZippyChallenge;
}
