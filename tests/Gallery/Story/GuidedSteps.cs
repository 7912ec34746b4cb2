/*
 * Plays a sample dialogue and carries out the steps it asks for. Run prepares the creatures,
 * experience and tome that the steps use, then loops while the dialogue is active: it clicks
 * through lines or follows the pointer. GuidedSample connects the two, since each of its prompts
 * starts a piece of guidance and sends a message to the flowchart when the player's action is
 * done.
 */
using System.Numerics;
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The second tutorial section's lines with its guided steps: a level-up, a tome and a build.</summary>
sealed class GuidedSteps : GameExhibit
{
    protected override void Run()
    {
        FlimboManager.Instance!.SpawnStartingFlimbos(2);
        FlimboManager.Instance.GrantExpToAllFlimbos(1000);
        TomesManager.Instance!.AddNewTome(StartingTutorial.StrawHutTomeID);
        DialogueManager dialogues = DialogueManager.Instance!;
        dialogues.PlayDialogue(nameof(GuidedSample), null);
        for (int count = 1; dialogues.IsAnyDialogueActive; count++)
        {
            Until(() => dialogues.SayBox.IsShowing || HintTarget.ActiveHintTarget != null);
            Wait(2.5f);
            Picture($"{count:00}");
            if (dialogues.SayBox.IsShowing)
            {
                Click("Advance");
                continue;
            }
            // Press and release on one spot make a click. If the press has opened the build menu,
            // the pointer moves in between, which turns it into a drag.
            Press(HintTarget.ActiveHintTarget!.HintPointer!.TargetPixel);
            // The target is a random point in the middle half of the screen's width, 55% to 75%
            // down. A build that fails can thus land elsewhere when it is prompted again.
            if (UIBuildMenu.ActiveBuildMenu != null)
                MoveTo(Camera.Screen * new Vector2(Chance.Between(.25f, .75f), Chance.Between(.55f, .75f)));
            Release();
        }
    }
}

/// <summary>
/// Uses the tutorial's flowchart under its own class name, by which Run starts it.
/// </summary>
sealed class GuidedSample : Dialogue
{
    /// <summary>
    /// Joined with an event, it gives the message sent, such as
    /// "StartingTutorial_Part2_OnUnlockedTome". The flowchart must use the same text.
    /// </summary>
    const string PREFIX = "StartingTutorial_Part2_";

    protected override Flowchart Flowchart => Flowchart.All["Dialogue_StartingTutorial_Part2_LevelUpFlimboAndBuildStrawHut"];

    public void PromptUserToSelectFlimbo() =>
        Guidance.LevelUpCreature(FlimboManager.Instance!.GetFlimboByName("Zippy"), () => Send(PREFIX + "OnFlimboLeveledUp"));

    public void PromptUserToUnlockTome() =>
        Guidance.UnlockTome(StartingTutorial.StrawHutTomeID, () => Send(PREFIX + "OnUnlockedTome"));

    /// <summary>
    /// Has two outcomes, each with its own message, so the flowchart can go different ways after a
    /// drop that fails.
    /// </summary>
    public void PromptUserToBuildStrawHut() =>
        Guidance.DragBuilding(
            "Building.StoneAge.StrawHut",
            () => Send(PREFIX + "OnBuildingSuccess"),
            () => Send(PREFIX + "OnBuildingFailed")
        );

    public void ReOpenBuildMenu() => PromptUserToBuildStrawHut();
}
