/*
 * Sets out the story steps of the Renaissance era, most of which hand their base class a selector
 * for the DialogueManager method that plays their dialogue. Steps with a start condition of their
 * own ask the base first, so a refusal there skips the lookups behind the &&. The quiz instead
 * replaces the test of success, so reaching the end of its dialogue is not enough.
 */
namespace Pobbles.Game;

public sealed class ProgressionPoint_RenaissanceAge_Intro()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_Renaissance_Intro);

public sealed class ProgressionPoint_RenaissanceAge_DecipherTomeWorkshop()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_Renaissance_DecipherTomeWorkshop)
{
    public override bool ComesByItself => true;
}

public sealed class ProgressionPoint_RenaissanceAge_BuiltWorkshop()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_Renaissance_BuiltWorkshop);

public sealed class ProgressionPoint_RenaissanceAge_GreatArtistToLevel2()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_Renaissance_UpgradeGreatArtistToLevel2)
{
    /// <summary>
    /// GreatArtist may be null, and a lifted null &gt;= 2 is false, so the step waits while there
    /// is no artist. Level 1 fails; levels 2 and 3 pass.
    /// </summary>
    public override bool CanStartProgressionPoint() =>
        base.CanStartProgressionPoint() && GameEntity_GreatArtistDummy.GreatArtist?.FlimboUpgradable.CurrentLevel >= 2;
}

public sealed class ProgressionPoint_RenaissanceAge_GreatArtistToLevel3()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_Renaissance_UpgradeGreatArtistToLevel3)
{
    /// <summary>
    /// Level 2 fails and level 3 passes. At level 3 the level 2 step's check holds too, so these
    /// conditions alone do not put the two in order.
    /// </summary>
    public override bool CanStartProgressionPoint() =>
        base.CanStartProgressionPoint() && GameEntity_GreatArtistDummy.GreatArtist?.FlimboUpgradable.CurrentLevel >= 3;
}

public sealed class ProgressionPoint_RenaissanceAge_ObstacleClearing()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_Renaissance_ObstacleClearing)
{
    public override bool CanStartProgressionPoint() =>
        base.CanStartProgressionPoint() && ObstaclesManager.Instance!.IsObstacleClearingUnlocked();
}

/// <summary>Has no dialogue.</summary>
public sealed class ProgressionPoint_RenaissanceAge_DiscoveredTomeOfShipyard : ProgressionPoint
{
    /// <summary>
    /// Must be the id under which TomesManager knows the tome, or the start condition stays false.
    /// </summary>
    [Authored]
    string m_TomeID = "";

    public override bool CanStartProgressionPoint() =>
        base.CanStartProgressionPoint() && TomesManager.Instance!.IsTomeFound(m_TomeID);

    /// <summary>
    /// No dialogue will end this step, so it ends itself. The delay of one frame lets the start
    /// return before the finish runs.
    /// </summary>
    protected override void OnProgressionPointStarted() => Delay.Frames(1, FinishProgressionPoint, this);
}

public sealed class ProgressionPoint_RenaissanceAge_BuiltShipyard()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_RenaissanceAge_BuiltShipyard);

public sealed class ProgressionPoint_RenaissanceAge_DiscoveredTomeOfStatue()
    : FoundTomeGate(a_Dialogues => a_Dialogues.PlayDialogue_RenaissanceAge_DiscoveredTomeOfStatue);

public sealed class ProgressionPoint_RenaissanceAge_BuiltStatue()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_RenaissanceAge_BuiltStatue);

public sealed class ProgressionPoint_RenaissanceAge_DiscoveredTomeOfColumn()
    : FoundTomeGate(a_Dialogues => a_Dialogues.PlayDialogue_RenaissanceAge_DiscoveredTomeOfColumn);

public sealed class ProgressionPoint_RenaissanceAge_BuiltColumn()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_RenaissanceAge_BuiltColumn);

public sealed class ProgressionPoint_RenaissanceAge_DiscoveredTomeOfMonaLisa()
    : FoundTomeGate(a_Dialogues => a_Dialogues.PlayDialogue_RenaissanceAge_DiscoveredTomeOfMonaLisa);

public sealed class ProgressionPoint_RenaissanceAge_BuiltMonaLisa()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_RenaissanceAge_BuiltMonaLisa);

public sealed class ProgressionPoint_RenaissanceAge_BuiltAllMasterpieces()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_RenaissanceAge_BuiltAllMasterpieces)
{
    /// <summary>
    /// Asks for completed steps, not for standing buildings, and in no particular order. With the
    /// statue and column done but the Mona Lisa step still open, the result is false.
    /// </summary>
    public override bool CanStartProgressionPoint() =>
        base.CanStartProgressionPoint()
        && Manager.IsProgressionPointCompleted(EProgressionPoint.RenaissanceAge_BuiltStatue)
        && Manager.IsProgressionPointCompleted(EProgressionPoint.RenaissanceAge_BuiltColumn)
        && Manager.IsProgressionPointCompleted(EProgressionPoint.RenaissanceAge_BuiltMonaLisa);
}

/// <summary>Stays pending after a failed quiz, because the era cannot be finished without the tome.</summary>
public sealed class ProgressionPoint_RenaissanceAge_Quiz()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_RenaissanceAge_Quiz)
{
    /// <summary>
    /// Judged by the tome, not by a score. The id comes from the dialogue's own constant, so both
    /// refer to the same tome.
    /// </summary>
    protected override bool WasProgressionPointCompletedSuccessfully() =>
        TomesManager.Instance!.IsTomeFound(Dialogue_RenaissanceAge_Quiz.TOME_ID);
}

public sealed class ProgressionPoint_RenaissanceAge_DecipherTomePolazzo()
    : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_Renaissance_DecipherTomePolazzo)
{
    public override bool ComesByItself => true;
}

/// <summary>
/// This step and the transition name each other. WonderGate finishes this one before it tries to
/// start the transition, whose condition requires this step to be completed; in the reverse order
/// the offer would be refused.
/// </summary>
public sealed class ProgressionPoint_RenaissanceAge_BuiltPolazzo()
    : WonderGate(
        EProgressionPoint.RenaissanceAge_TransitionToNextAge,
        a_Dialogues => a_Dialogues.PlayDialogue_Renaissance_BuiltPolazzo
    );

public sealed class ProgressionPoint_RenaissanceAge_TransitionToNextAge()
    : TransitionGate(
        EProgressionPoint.RenaissanceAge_BuiltPolazzo,
        a_Dialogues => a_Dialogues.PlayDialogue_Renaissance_TransitionToNextAgeChoice
    );
