/*
 * Announces in one popup that exploring is unlocked, then finishes the dialogue.
 */
namespace Pobbles.Game;

public sealed class Dialogue_StoneAge_BuiltVillageEldersHut : Dialogue
{
    /// <summary>
    /// Announce watches for the popup to go inactive, so closing it without the button also
    /// finishes the dialogue.
    /// </summary>
    public void ShowExplorationUnlockedPopup() =>
        Guidance.Announce(
            "Explore feature unlocked!",
            "Pobbles may now explore beyond the limits of the home island!\nTap the raft on the beach and select a Pobble to explore!",
            "Yay!",
            FinishDialogue
        );
}
