/*
 * Plays two dialogues and photographs the scene that follows the opening lines of each. Show ends
 * each dialogue itself, so the second starts without the first still running.
 */
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The two arrivals by boat: Braver's return and Cleo's visit.</summary>
sealed class BoatArrivals : GameExhibit
{
    static DialogueManager Dialogues => DialogueManager.Instance!;

    protected override void Run()
    {
        FlimboManager.Instance!.SpawnStartingFlimbos(2);
        Show("braver", Dialogues.PlayDialogue_StoneAge_DiscoveredTomeOfVillageEldersHut);
        Show("cleo", Dialogues.PlayStartingTutorialDialogue03Part1);
    }

    static void Show(string a_Label, Action<Action?> a_Play)
    {
        a_Play(null);
        Until(() => Dialogues.SayBox.IsShowing);
        while (Dialogues.SayBox.IsShowing)
            Click("Advance");
        // Takes a picture every three seconds until the say box returns, and ten at most, so it
        // ends even if no more lines come.
        for (int count = 0; !Dialogues.SayBox.IsShowing && count < 10; count++)
        {
            Wait(3);
            Picture($"{a_Label}{count}");
        }
        Dialogues.CurrentDialogue!.FinishDialogue();
    }
}
