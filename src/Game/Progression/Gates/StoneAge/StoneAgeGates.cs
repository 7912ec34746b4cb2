/*
 * Sets out the Stone Age steps that follow the tutorial, from the first workshop to the offer to
 * leave for the Bronze Age. Most just name their dialogue, while some also look at buildings or
 * recorded events before they start. Professor Zuv's step is the one with its own test of success,
 * which rests on a recorded event.
 */
namespace Pobbles.Game;

public sealed class ProgressionPoint_StoneAge_BuildWorkshop()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_StoneAge_ClearingTutorial)
{
    /// <summary>
    /// The list pattern needs at least one workshop and looks at the first alone. An empty list
    /// fails, as does a first workshop that is still upgrading; the state of a second makes no
    /// difference.
    /// </summary>
    public override bool CanStartProgressionPoint() =>
        base.CanStartProgressionPoint()
        && BuildingManager.Instance!.GetAllBuildingsOfType(StartingTutorial.WorkshopID)
            is [{ UpgradeComponent.IsUpgrading: false }, ..];
}

public sealed class ProgressionPoint_StoneAge_DiscoveredTomeOfVillageEldersHut()
    : FoundTomeGate(a_Dialogues => a_Dialogues.PlayDialogue_StoneAge_DiscoveredTomeOfVillageEldersHut);

public sealed class ProgressionPoint_StoneAge_BuildVillageEldersHut()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_StoneAge_BuiltVillageEldersHut);

public sealed class ProgressionPoint_StoneAge_IntroduceLearningActivities()
    : FoundTomeGate(a_Dialogues => a_Dialogues.PlayDialogue_StoneAge_IntroduceLearningActivities);

public sealed class ProgressionPoint_StoneAge_CollaborativeBuilding_School()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_StoneAge_CollaborativeBuilding_School)
{
    public override bool CanStartProgressionPoint() =>
        base.CanStartProgressionPoint()
        && BuildingManager.Instance!.GetBuildingTypeCount(Dialogue_StoneAge_CollaborativeBuilding_School.SCHOOL_ID) > 0;
}

public sealed class ProgressionPoint_StoneAge_OnConstructionCompleted_YetiCave()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_StoneAge_OnConstructionCompleted_YetiCave)
{
    /// <summary>
    /// Spawns the yeti if he is missing, so a repeated check does not add a second one.
    /// </summary>
    public override void ProcessRewardCheck() =>
        FlimboManager.Instance!.SpawnIfMissing(Dialogue_StoneAge_OnConstructionCompleted_YetiCave.YETI_TYPE_ID);
}

/// <summary>Stays pending after a failed quiz; the professor starts it again when he is woken.</summary>
public sealed class ProgressionPoint_StoneAge_DiscoveredProfessorZuv()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_StoneAge_DiscoverProfessorZuv)
{
    /// <summary>
    /// Read afresh at each use, so a pass recorded during the dialogue counts when the step
    /// finishes, although it was false at the start.
    /// </summary>
    static bool IsQuizPassed =>
        GameEventManager.LocalPlayerInstance!.IsEventRecorded(Constants.EVENT_STR_COMPLETED_PROFESSOR_ZUV_QUIZ);

    public override bool CanStartProgressionPoint() => base.CanStartProgressionPoint() && !IsQuizPassed;

    /// <summary>
    /// Logs the outcome and decides nothing; the override below supplies the result.
    /// </summary>
    protected override void OnProgressionPointFinished() =>
        Log.Info(
            IsQuizPassed
                ? "Professor Zuv quiz was completed successfully! Marking progression point as complete."
                : "Professor Zuv quiz was not completed. Progression point will remain active and can be re-activated"
        );

    protected override bool WasProgressionPointCompletedSuccessfully() => IsQuizPassed;
}

public sealed class ProgressionPoint_StoneAge_BuildStonehenge()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_StoneAge_BuiltStoneHenge);

/// <summary>
/// Stonehenge's step is a DialogueGate, not a WonderGate, so it names no transition to start. This
/// gate still requires that step to be completed.
/// </summary>
public sealed class ProgressionPoint_StoneAge_TransitionToBronzeAge()
    : TransitionGate(
        EProgressionPoint.StoneAge_BuildStoneHenge,
        a_Dialogues => a_Dialogues.PlayDialogue_StoneAge_TransitionToBronzeAge
    );
