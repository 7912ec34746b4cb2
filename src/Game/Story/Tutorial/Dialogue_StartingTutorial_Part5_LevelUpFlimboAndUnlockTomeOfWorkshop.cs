/*
 * Runs from the second creature's level-up to the first quest rewards. The tome is added at the
 * start, and unlocking it leads straight into building, without a message in between. A failed
 * placement can be repeated through ReOpenBuildMenu, while a successful one also leaves a pointer
 * on the workshop. The quest step ends the dialogue.
 */
namespace Pobbles.Game;

/// <summary>The child levels up the second creature, unlocks Cleo's tome, builds the workshop and claims the first quests.</summary>
public sealed class Dialogue_StartingTutorial_Part5_LevelUpFlimboAndUnlockTomeOfWorkshop : Dialogue
{
    const string MESSAGE_LEVELED_UP = "StartingTutorial_Part5_OnFlimboLeveledUp";
    const string MESSAGE_BUILDING_SUCCESS = "StartingTutorial_Part5_OnBuildingSuccess";
    const string MESSAGE_BUILDING_FAILED = "StartingTutorial_Part5_OnBuildingFailed";
    const string CLAIM_ALL_BUTTON = "UIElement.QuestsClaimAll";
    const float CLAIM_ALL_TIMEOUT_SECONDS = 1.5f;

    protected override void OnDialogueStarted()
    {
        Guidance.KeepCameraAtFinish();
        Log.Info("Giving Tome of Workshop to player");
        // The visit only announced this tome, so it must be added here before the unlock step asks
        // for it.
        TomesManager.Instance!.AddNewTome(StartingTutorial.WorkshopTomeID);
    }

    public void PromptUserToSelectFlimbo() =>
        Guidance.LevelUpCreature(StartingTutorial.SecondCreature, () => Send(MESSAGE_LEVELED_UP));

    public void PromptUserToUnlockTome() => Guidance.UnlockTome(StartingTutorial.WorkshopTomeID, PromptUserToBuildWorkshop);

    public void PromptUserToBuildWorkshop() =>
        Guidance.DragBuilding(StartingTutorial.WorkshopID, BuildingPlacedSuccessfully, () => Send(MESSAGE_BUILDING_FAILED));

    public void ReOpenBuildMenu() => PromptUserToBuildWorkshop();

    public void PromptUserToViewQuests() => Guidance.PressButton("UIElement.QuestsMenuButton", AwaitClaimAllButton);

    /// <summary>The button shows only if there is something to claim.</summary>
    void AwaitClaimAllButton()
    {
        // Continue runs once the button is offered or after 1.5 seconds, whichever comes first, so
        // it has to check again which of the two happened.
        Guidance.When(IsOffered, Continue, CLAIM_ALL_TIMEOUT_SECONDS);

        bool IsOffered() => HintTargetManager.Instance!.GetHintTarget(CLAIM_ALL_BUTTON) is { EnabledAndActive: true };

        void Continue()
        {
            if (IsOffered())
                Guidance.PressButton(CLAIM_ALL_BUTTON, FinishDialogue);
            else
                FinishDialogue();
        }
    }

    void BuildingPlacedSuccessfully()
    {
        // The placement has just succeeded, so the list has an entry to index.
        BuildingManager.Instance!.GetAllBuildingsOfType(StartingTutorial.WorkshopID)[0].Owner.Add<FinishedBuildingPointer>();
        Send(MESSAGE_BUILDING_SUCCESS);
    }
}
