namespace Pobbles.Game;

/// <summary>Announces that invasions have reached an era. In the first such era the tutorial takes its place.</summary>
public abstract class InvasionUnlockedGate() : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_Invasion_InvasionUnlocked)
{
    protected override void OnProgressionPointFinished() => InvasionManager.Instance!.FinishedUnlockingInvasionMode();

    /// <summary>An era that has been left behind has no invasions to announce.</summary>
    public override bool CanStartProgressionPoint() => base.CanStartProgressionPoint() && InvasionManager.IsInvasionUnlocked();
}

public sealed class ProgressionPoint_StoneAge_InvasionUnlocked : InvasionUnlockedGate;

public sealed class ProgressionPoint_BronzeAge_InvasionUnlocked : InvasionUnlockedGate;

public sealed class ProgressionPoint_DynastyAge_InvasionUnlocked : InvasionUnlockedGate;

public sealed class ProgressionPoint_RenaissanceAge_InvasionUnlocked : InvasionUnlockedGate;
