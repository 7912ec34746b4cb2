/*
 * Ends the hut's construction at the start, so the child can open it at once, then moves on to
 * training the second creature.
 */
namespace Pobbles.Game;

/// <summary>Back at home, the child opens the finished hut and trains the second creature.</summary>
public sealed class Dialogue_StartingTutorial_Part4_ReturnHomeAndCompleteQuiz : Dialogue
{
    const string MESSAGE_STRAW_HUT_COMPLETED = "StartingTutorial_Part4_OnStrawHutCompleted";

    /// <summary>
    /// Null if there is no hut; the timer check then simply does not match.
    /// </summary>
    static GameEntity_Building? StrawHut =>
        BuildingManager.Instance!.GetAllBuildingsOfType(StartingTutorial.StrawHutID).FirstOrDefault();

    protected override void OnDialogueStarted()
    {
        Guidance.KeepCameraAtFinish();
        // An end time one second in the past makes a timer with 40 seconds left count as elapsed.
        if (StrawHut?.UpgradeComponent.WaitTimer is { HasTimeRemaining: true } construction)
            construction.EndTime = ServerManager.GetEstimatedServerTimeNow().AddSeconds(-1);
    }

    public void PromptPlayerToTapOnStrawHut() =>
        Guidance.TapEntity(StrawHut, CameraView.Building, OnBuildingClicked, OnBuildingClicked);

    public void PromptUserToSelectFlimbo()
    {
        // Tapping the hut may have left its info popup open, so it is closed before the training
        // starts.
        if (UIPopup_BuildingInfo.Instance!.Active)
            UIPopup_BuildingInfo.Instance.Close();
        Guidance.TrainCreature(StartingTutorial.SecondCreature, "Tutorial2", FinishDialogue);
    }

    void OnBuildingClicked() => Send(MESSAGE_STRAW_HUT_COMPLETED);
}
