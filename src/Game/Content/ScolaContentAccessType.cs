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
