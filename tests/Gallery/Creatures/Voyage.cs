/*
 * Plays a voyage in two halves joined by a shortcut. Run first meets the locked vehicle, unlocks
 * it and sends it off; it then finishes the exploration at once and plays the homecoming with a
 * visitor. The arrival and reward steps wait on the manager's state, because a click made too
 * early would find nothing.
 */
using System.Numerics;
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>A voyage from the locked page to the rewards, and a visitor's arrival.</summary>
sealed class Voyage : GameExhibit
{
    static ExplorationManager Voyages => ExplorationManager.Instance!;

    protected override void Run()
    {
        FlimboManager.Instance!.SpawnStartingFlimbos(3);
        ProgressionPointManager.Instance!.CompleteProgressionPoint(
            EProgressionPoint.StoneAge_DiscoverTomeOfVillageEldersHut,
            true
        );
        CurrencyManager.LocalPlayerInstance!.AddCurrency(Constants.CURRENCY_TYPE_LOCKBOX_GOLD, 5);
        Wait(1);
        Picture("docked");
        Click(Voyages.SceneExplorationVehicle!.Owner.Position + Vector3.UnitY);
        Picture("locked");
        Click("Okay");
        // Both events are recorded before the second click, which then opens the sending page
        // instead of the locked one.
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(Voyages.SceneExplorationRequiredEventID, true);
        GameEventManager.LocalPlayerInstance.RecordGameEvent(Constants.EVENT_STR_ANY_EXPLORE_EVENT_COMPLETED, true);
        Wait();
        Click(Voyages.SceneExplorationVehicle.Owner.Position + Vector3.UnitY);
        Picture("send");
        Click("Let's explore!");
        Click("Pay Fee");
        Wait(2.5f);
        Picture("leaving");
        // The point of interest exists only after the vehicle has got there.
        Until(() => Voyages.ExplorationVehiclePointOfInterestGameEntity != null);
        Click(Voyages.GetFlimboArrivalNodeWorldPosition(0) + Vector3.UnitY);
        Picture("waiting");
        // Closed so that it does not cover the landing.
        UIPopup_Explore.Instance!.Close();

        Voyages.FinishExploreNow();
        Animator_Flimbo visitor = new FlimboModel("Cleopatra").Instantiate();
        // Starts the homecoming directly with a model made here, so the visitor is the same on
        // each run.
        Voyages.PlayCutsceneEndExplorationSequence(visitor, Era.BronzeAge, out _, null, false);
        Wait(9);
        Picture("landing");
        Until(() => Voyages.IsExplorerWaiting);
        Picture("back");
        Click(Voyages.GetFlimboArrivalNodeWorldPosition(0) + Vector3.UnitY);
        Until(() => UIPopup_Explore.Instance.Active);
        Picture("reward");
        // Shows a currency reward whatever the voyage brought, so that this page is pictured too.
        UIPopup_Explore.Instance.ShowReward(
            FlimboManager.Instance.ActiveFlimbos[0],
            Voyages.Owner.Below<ExploreReward_Currency>(),
            null
        );
        Picture("coins");
    }
}
