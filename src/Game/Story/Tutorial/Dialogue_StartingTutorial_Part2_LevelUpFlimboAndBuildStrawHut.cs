/*
 * Takes the child from the level-up through the tome to the hut, with a message at the end of each
 * step. Only the building step has two outcomes, and after a failure ReOpenBuildMenu can run it
 * again.
 */
namespace Pobbles.Game;

/// <summary>The child levels up the first creature, unlocks the first tome and builds the straw hut.</summary>
public sealed class Dialogue_StartingTutorial_Part2_LevelUpFlimboAndBuildStrawHut : Dialogue
{
    const string MESSAGE_LEVELED_UP = "StartingTutorial_Part2_OnFlimboLeveledUp";
    const string MESSAGE_UNLOCKED_TOME = "StartingTutorial_Part2_OnUnlockedTome";
    const string MESSAGE_BUILDING_SUCCESS = "StartingTutorial_Part2_OnBuildingSuccess";
    const string MESSAGE_BUILDING_FAILED = "StartingTutorial_Part2_OnBuildingFailed";

    protected override void OnDialogueStarted() => Guidance.KeepCameraAtFinish();

    public void PromptUserToSelectFlimbo() =>
        Guidance.LevelUpCreature(StartingTutorial.FirstCreature, () => Send(MESSAGE_LEVELED_UP));

    /// <summary>
    /// Relies on the tome that the first section collects.
    /// </summary>
    public void PromptUserToUnlockTome() =>
        Guidance.UnlockTome(StartingTutorial.StrawHutTomeID, () => Send(MESSAGE_UNLOCKED_TOME));

    public void PromptUserToBuildStrawHut() =>
        Guidance.DragBuilding(
            StartingTutorial.StrawHutID,
            () => Send(MESSAGE_BUILDING_SUCCESS),
            () => Send(MESSAGE_BUILDING_FAILED)
        );

    /// <summary>
    /// Repeats the whole drag, so another attempt again ends in a success or failure message.
    /// </summary>
    public void ReOpenBuildMenu() => PromptUserToBuildStrawHut();
}
