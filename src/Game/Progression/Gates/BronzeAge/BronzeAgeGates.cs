/*
 * Ties each Bronze Age story point to its dialogue and to the conditions that its template
 * settings can't express. ProgressionPointManager asks CanStartProgressionPoint, starts the point,
 * and the base class plays the dialogue and finishes the point when it ends. Overrides call the
 * base test first, since it checks the era, the island and whether the point is already completed.
 * The sphinx points form a chain in which each later point needs the one before it to be
 * completed.
 */
namespace Pobbles.Game;

public sealed class ProgressionPoint_BronzeAge_Intro() : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_BronzeAge_Intro);

/// <summary>
/// The base class reports that this point comes by itself, so the manager waits for a pause between
/// taps, up to a time limit, before it starts.
/// </summary>
public sealed class ProgressionPoint_BronzeAge_OnDecipheredTomeOfLibrary()
    : DecipheredTomeGate(a_Dialogues => a_Dialogues.PlayDialogue_BronzeAge_OnDecipheredTomeOfLibrary);

/// <summary>
/// The building must be standing when the point is checked. If it is sold before then, the point
/// waits until one is built again.
/// </summary>
public sealed class ProgressionPoint_BronzeAge_OnConstructionCompleted_Library()
    : BuildingGate(a_Dialogues => a_Dialogues.PlayDialogue_BronzeAge_OnConstructionCompleted_Library);

public sealed class ProgressionPoint_BronzeAge_OnStartedClearingFirstObstacle()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_BronzeAge_OnStartedClearingFirstObstacle)
{
    /// <summary>
    /// This looks at the island as it is now, not at the event log. The manager tests it again
    /// after waiting for the child, so if clearing has ended by then the point is passed over until
    /// a later check.
    /// </summary>
    public override bool CanStartProgressionPoint() =>
        base.CanStartProgressionPoint()
        && ObstaclesManager.Instance!.GetAllObstacles().Exists(a_Obstacle => a_Obstacle.IsBeingCleared);
}

public sealed class ProgressionPoint_BronzeAge_OnDiscoveredTomeOfShipyard()
    : FoundTomeGate(a_Dialogues => a_Dialogues.PlayDialogue_BronzeAge_OnDiscoveredTomeOfShipyard);

public sealed class ProgressionPoint_BronzeAge_OnDecipheredTomeOfShipyard()
    : DecipheredTomeGate(a_Dialogues => a_Dialogues.PlayDialogue_BronzeAge_OnDecipheredTomeOfShipyard);

/// <summary>
/// Unlike the library's point, this has no test that the building stands. Its start rests on the
/// base test and the template's settings.
/// </summary>
public sealed class ProgressionPoint_BronzeAge_OnConstructionCompleted_Shipyard()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_BronzeAge_OnConstructionCompleted_Shipyard);

/// <summary>Stays pending after a failed quiz; the sphinx starts it again when it is woken.</summary>
public sealed class ProgressionPoint_BronzeAge_OnDiscoveredSphynx()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_BronzeAge_OnDiscoveredSphynx)
{
    /// <summary>
    /// The end of the dialogue is not enough: without the recorded event the point finishes but is
    /// not marked completed, which also holds back the points that follow it.
    /// </summary>
    protected override bool WasProgressionPointCompletedSuccessfully() =>
        GameEventManager.LocalPlayerInstance!.IsEventRecorded(Constants.EVENT_STR_COMPLETED_SPHYNX_QUIZ);
}

public sealed class ProgressionPoint_BronzeAge_OnCompletedSphynxQuiz()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_BronzeAge_OnCompletedSphynxQuiz)
{
    public override bool CanStartProgressionPoint() =>
        base.CanStartProgressionPoint() && Manager.IsProgressionPointCompleted(EProgressionPoint.BronzeAge_OnDiscoveredSphynx);

    /// <summary>
    /// The event is looked up again, so if it has been deleted since the quiz, this point stays
    /// pending as well.
    /// </summary>
    protected override bool WasProgressionPointCompletedSuccessfully() =>
        GameEventManager.LocalPlayerInstance!.IsEventRecorded(Constants.EVENT_STR_COMPLETED_SPHYNX_QUIZ);
}

public sealed class ProgressionPoint_BronzeAge_OnReceivedTomeOfPyramid()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_BronzeAge_OnReceivedTomeOfPyramid)
{
    public override bool CanStartProgressionPoint() =>
        base.CanStartProgressionPoint() && Manager.IsProgressionPointCompleted(EProgressionPoint.BronzeAge_OnCompletedSphynxQuiz);
}

public sealed class ProgressionPoint_BronzeAge_OnDecipheredTomeOfPyramid()
    : DecipheredTomeGate(a_Dialogues => a_Dialogues.PlayDialogue_BronzeAge_OnDecipheredTomeOfPyramid);

public sealed class ProgressionPoint_BronzeAge_OnConstructionCompleted_Pyramid()
    : BuildingGate(a_Dialogues => a_Dialogues.PlayDialogue_BronzeAge_OnConstructionCompleted_Pyramid);

public sealed class ProgressionPoint_BronzeAge_TransitionToNextAge()
    : TransitionGate(
        EProgressionPoint.BronzeAge_OnConstructionCompleted_Pyramid,
        a_Dialogues => a_Dialogues.PlayDialogue_BronzeAge_TransitionToIronAge
    );

public sealed class ProgressionPoint_BronzeAge_OnConstructionCompleted_Palace()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_BronzeAge_OnConstructionCompleted_Palace)
{
    /// <summary>
    /// Runs only once the point is completed, and then at every check on the player's own island. A
    /// missing flimbo of this type therefore comes back without the dialogue being played again.
    /// </summary>
    public override void ProcessRewardCheck() =>
        FlimboManager.Instance!.SpawnIfMissing(Dialogue_BronzeAge_OnConstructionCompleted_Palace.CLEO_TYPE_ID);
}
