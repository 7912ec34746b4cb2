/*
 * Leads the player from discovery through quiz and tome to the wonder and the transition.
 * ProcessWakeUpBehaviour chooses the entry step from the completed points, and
 * OnProgressionPointCompletedE links each finished point to the next one.
 */
namespace Pobbles.Game;

/// <summary>The Bronze Age's guide. It asks its riddles, hands over the Tome of Pyramid and leads on to the Dynasty Age.</summary>
public sealed class GameEntity_Sphynx : GameEntity_Guide
{
    const EProgressionPoint DISCOVERY = EProgressionPoint.BronzeAge_OnDiscoveredSphynx,
        QUIZ = EProgressionPoint.BronzeAge_OnCompletedSphynxQuiz,
        TOME_RECEIVED = EProgressionPoint.BronzeAge_OnReceivedTomeOfPyramid,
        WONDER_BUILT = EProgressionPoint.BronzeAge_OnConstructionCompleted_Pyramid,
        TRANSITION = EProgressionPoint.BronzeAge_TransitionToNextAge;

    protected override string UnlockEventID => Constants.EVENT_STR_UNLOCKED_SPHYNX;
    protected override bool HasNews => !IsCompleted(TRANSITION) && (IsCompleted(WONDER_BUILT) || !IsCompleted(QUIZ));

    public override void ProcessWakeUpBehaviour()
    {
        if (TryMoveOn(WONDER_BUILT, TRANSITION, Era.DynastyAge))
            return;
        // While the discovery is open, the || stops before the quiz is tried. Once it is completed
        // the quiz gets its chance, and the discovery call is only the fallback for a quiz that
        // could not start.
        if (IsCompleted(QUIZ))
            DialogueManager.Instance!.PlayDialogue_BronzeAge_PostQuizPrePyramidDialogue(BeginFallAsleepSequence);
        else if (!IsCompleted(DISCOVERY) || !Gates.StartProgressionPointIfPossible(QUIZ))
            StartOrFallAsleep(DISCOVERY);
    }

    protected override void OnProgressionPointCompletedE(EProgressionPoint a_Point)
    {
        if (a_Point is DISCOVERY or QUIZ)
            StartOrFallAsleep(TOME_RECEIVED);
        else if (a_Point == WONDER_BUILT)
            Gates.StartProgressionPointIfPossible(TRANSITION);
        else if (a_Point == TRANSITION)
            BeginFallAsleepSequence();
    }
}
