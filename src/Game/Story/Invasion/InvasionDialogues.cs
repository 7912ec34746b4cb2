namespace Pobbles.Game;

public sealed class Dialogue_Invasion_InvasionUnlocked : Dialogue;

/// <summary>Opens every battle. The enemies appear when it has finished.</summary>
public sealed class Dialogue_Invasion_InvasionStarted : Dialogue;

/// <summary>Zippy talks with the creature who last came home from a voyage.</summary>
public abstract class InvasionTutorialDialogue : Dialogue
{
    protected const string GUIDE = "Zippy";

    protected override void OnDialogueStarted()
    {
        string explorer = ExplorationManager.Instance!.ExploreData.m_LastExplorerName;
        SetVariable("PobbleName", explorer == "" ? GUIDE : explorer);
    }
}

public sealed class Dialogue_Invasion_InvasionTutorialPart2 : InvasionTutorialDialogue;
