/*
 * Starting a tome dialogue stores the artist's level in a dialogue variable; either public method
 * then ends the dialogue, opening a popup on the way if it can. The tome dialogues differ only in
 * the tome ID they pass to the base class, and the others add nothing to Dialogue.
 */
namespace Pobbles.Game;

/// <summary>A masterpiece's tome has been found. Ends in the tome's page, or in the artist's popup if his level is too low.</summary>
public abstract class MasterpieceTomeDialogue(string a_TomeID) : Dialogue
{
    static GameEntity_Flimbo? Artist => GameEntity_GreatArtistDummy.GreatArtist;

    /// <summary>
    /// Level 0 stands for no artist.
    /// </summary>
    protected override void OnDialogueStarted() => SetVariable("level", Artist?.FlimboUpgradable.CurrentLevel ?? 0);

    public void PromptUserToDecipherTome()
    {
        UIPopup_TomeInfo.Instance!.Open(a_TomeID);
        FinishDialogue();
    }

    public void PromptUserToTrainGreatPobble()
    {
        // A null artist fails this pattern too, so if he is missing or exploring, no popup opens
        // and only the finish below runs.
        if (Artist is { IsExploring: false } artist)
        {
            UIPopup_FlimboInfo.Instance!.Open(artist);
            HintTargetManager.Instance!.GetHintTarget(Guidance.TRAIN_BUTTON)?.ActivatePointer(1);
        }
        FinishDialogue();
    }
}

public sealed class Dialogue_RenaissanceAge_DiscoveredTomeOfStatue() : MasterpieceTomeDialogue("RenaissanceAge.Tome.DavidStatue");

public sealed class Dialogue_RenaissanceAge_BuiltStatue : Dialogue;

public sealed class Dialogue_RenaissanceAge_DiscoveredTomeOfColumn() : MasterpieceTomeDialogue("RenaissanceAge.Tome.Column");

public sealed class Dialogue_RenaissanceAge_BuiltColumn : Dialogue;

public sealed class Dialogue_RenaissanceAge_DiscoveredTomeOfMonaLisa() : MasterpieceTomeDialogue("RenaissanceAge.Tome.Painting");

public sealed class Dialogue_RenaissanceAge_BuiltMonaLisa : Dialogue;

public sealed class Dialogue_RenaissanceAge_BuiltAllMasterpieces : Dialogue;
