/*
 * Leads the player through quiz, wonder and transition by means of progression points. A wake-up
 * picks the next step from what is completed so far, and OnProgressionPointCompletedE carries on
 * when a point finishes: it ends the visit, or starts the transition once the wonder stands.
 */
namespace Pobbles.Game;

/// <summary>The Stone Age's guide. He quizzes the child, hands over the Tome of Stonehenge and leads on to the Bronze Age.</summary>
public sealed class GameEntity_ProfessorZuv : GameEntity_Guide
{
    public const string TOME_ID = "StoneAge.Tome.Stonehenge";
    const EProgressionPoint QUIZ = EProgressionPoint.StoneAge_CompletedProfessorZuvQuiz,
        WONDER_BUILT = EProgressionPoint.StoneAge_BuildStoneHenge,
        TRANSITION = EProgressionPoint.StoneAge_TransitionToBronzeAge;

    protected override string UnlockEventID => Constants.EVENT_STR_UNLOCKED_PROFESSOR_ZUV;

    /// <summary>
    /// With the quiz done there is no news until the wonder's point is active or completed.
    /// </summary>
    protected override bool HasNews =>
        !IsCompleted(TRANSITION)
        && (IsCompleted(WONDER_BUILT) || Gates.GetActiveProgressionPointType() == WONDER_BUILT || !IsCompleted(QUIZ));

    static bool HasQuizReward =>
        TomesManager.Instance!.IsTomeFound(TOME_ID)
        && GameEventManager.LocalPlayerInstance!.IsEventRecorded(Constants.EVENT_STR_COMPLETED_PROFESSOR_ZUV_QUIZ);

    public override void ProcessWakeUpBehaviour()
    {
        // A true result ends the wake-up, so the quiz steps below never follow a successful move
        // to the next age.
        if (TryMoveOn(WONDER_BUILT, TRANSITION, Era.BronzeAge))
            return;
        if (!IsCompleted(QUIZ))
        {
            StartOrFallAsleep(QUIZ);
        }
        else if (HasQuizReward)
        {
            DialogueManager.Instance!.PlayDialogue_StoneAge_PostQuizPreStonehengeDialogue(BeginFallAsleepSequence);
        }
        else
        {
            // Reached when the quiz counts as completed but the tome or the recorded quiz event is
            // missing; without either one the quiz has to run again.
            Log.Warning("Oopsss!!!!!  StoneHenge Not built! Restoring Progression Point...");
            Repeat(QUIZ);
        }
    }

    protected override void OnProgressionPointCompletedE(EProgressionPoint a_Point)
    {
        if (a_Point is QUIZ or TRANSITION)
            BeginFallAsleepSequence();
        else if (a_Point == WONDER_BUILT)
            Gates.StartProgressionPointIfPossible(TRANSITION);
    }
}
