/*
 * Ties each Dynasty Age story point to its dialogue, with extra conditions for tomes, towers and
 * the quiz. The manager tests a point, starts it and is told when its dialogue has ended. Classes
 * without a body or a special base depend wholly on the base test and their template settings, so
 * their order and triggers can't be read here.
 */
namespace Pobbles.Game;

public sealed class ProgressionPoint_DynastyAge_Intro() : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_DynastyAge_Intro);

public sealed class ProgressionPoint_DynastyAge_DecypheredTomeOfBarracks()
    : DecipheredTomeGate(a_Dialogues => a_Dialogues.PlayDialogue_DynastyAge_DecypheredTomeOfBarracks);

public sealed class ProgressionPoint_DynastyAge_BuiltBarracks()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_DynastyAge_BuiltBarracks);

/// <summary>
/// Needs the tome to be found, not deciphered. Unlike a deciphered tome, it does not count as
/// coming by itself, so it may follow directly on a tap.
/// </summary>
public sealed class ProgressionPoint_DynastyAge_OnDiscoveredTomeOfShipyard()
    : FoundTomeGate(a_Dialogues => a_Dialogues.PlayDialogue_DynastyAge_DiscoveredTomeOfShipyard);

public sealed class ProgressionPoint_DynastyAge_BuiltShipyard()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_DynastyAge_BuiltShipyard);

public sealed class ProgressionPoint_DynastyAge_TowerExposedNoGenerals()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_DynastyAge_TowerExposedNoGenerals)
{
    /// <summary>
    /// The sign of SpareGenerals chooses between this point and the next: -1 allows only this one,
    /// 1 only the other, and 0 neither.
    /// </summary>
    public override bool CanStartProgressionPoint() =>
        base.CanStartProgressionPoint() && DynastyIslandTowerManager.Instance!.SpareGenerals < 0;
}

public sealed class ProgressionPoint_DynastyAge_GeneralBuiltNoTowersExposed()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_DynastyAge_GeneralTrainedNoTowersExposed)
{
    public override bool CanStartProgressionPoint() =>
        base.CanStartProgressionPoint() && DynastyIslandTowerManager.Instance!.SpareGenerals > 0;
}

public sealed class ProgressionPoint_DynastyAge_AllTowersCaptured()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_DynastyAge_AllTowersCaptured);

/// <summary>Stays pending after a failed quiz; a tap on Guan Yu starts it again.</summary>
public sealed class ProgressionPoint_DynastyAge_GuanYuQuiz()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_DynastyAge_Quiz)
{
    /// <summary>
    /// Completion depends on the recorded event, not on the dialogue having ended, so a failed quiz
    /// leaves the point open for another start.
    /// </summary>
    protected override bool WasProgressionPointCompletedSuccessfully() =>
        GameEventManager.LocalPlayerInstance!.IsEventRecorded(Constants.EVENT_STR_COMPLETED_GUAN_YU_QUIZ);
}

public sealed class ProgressionPoint_DynastyAge_DecypheredTomeOfGreatWall()
    : DecipheredTomeGate(a_Dialogues => a_Dialogues.PlayDialogue_DynastyAge_DecypheredTomeOfGreatWall);

/// <summary>
/// This point and the transition below each pass the other's type to their base class, so a change
/// to either enum value concerns both.
/// </summary>
public sealed class ProgressionPoint_DynastyAge_BuiltGreatWall()
    : WonderGate(
        EProgressionPoint.DynastyAge_TransitionToNextAge,
        a_Dialogues => a_Dialogues.PlayDialogue_DynastyAge_BuiltGreatWall
    );

public sealed class ProgressionPoint_DynastyAge_TransitionToNextAge()
    : TransitionGate(
        EProgressionPoint.DynastyAge_BuiltGreatWall,
        a_Dialogues => a_Dialogues.PlayDialogue_DynastyAge_TransitionToNextAgeChoice
    );
