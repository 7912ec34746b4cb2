namespace Pobbles.Game;

public sealed partial class Guidance
{
    /// <summary>Has the child tap the island's boat. The explore popup is opening when the callback runs.</summary>
    /// <param name="a_Otherwise">Runs instead of the callback if the boat is hidden or a voyage is under way.</param>
    public void TapBoat(Action a_Then, Action? a_Otherwise = null)
    {
        ExplorationManager voyages = ExplorationManager.Instance!;
        bool isAway = voyages.IsExploreEventInProgress(SceneEraHelper.CurrentEra);
        TapEntity(isAway ? null : voyages.SceneExplorationVehicle, CameraView.DockedBoat, a_Then, a_Otherwise);
    }

    /// <summary>
    /// Provides the fee, and has the child tap the boat and press the send button. The question about the fee is opening when
    /// the callback runs.
    /// </summary>
    public void SendOnVoyage(Action a_Then, Action? a_Otherwise = null)
    {
        TopUp(Constants.CURRENCY_TYPE_ENERGY, Constants.EXPLORE_ENERGY_COST_PER_ATTEMPT);
        TapBoat(() => PressButton(UIPopup_Explore.MAIN_BUTTON_HINT_ID, a_Then, a_Otherwise: a_Otherwise), a_Otherwise);
    }
}
