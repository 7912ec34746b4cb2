/*
 * Shows the notices a tower gives in its various states, then its capture. Run works mainly on the
 * first tower, changing the game's state between clicks so that the same click brings up another
 * notice. Each notice is closed with Okay before the next step, since it would cover the controls
 * below.
 */
using System.Numerics;
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>A general captures a tower of the Dynasty island.</summary>
sealed class Towers : GameExhibit
{
    protected override Era StartEra => Era.DynastyAge;

    protected override void Run()
    {
        DynastyIslandTowerManager manager = DynastyIslandTowerManager.Instance!;
        GameEntity_DynastyIslandTower tower = manager.Towers[0];
        Click(tower.Owner.Position + Vector3.UnitY);
        Picture("blocked");
        Click("Okay");
        // Calls the handler directly, so this tower need not be in view.
        manager.Towers[3].OnEvent_Click(null);
        Wait();
        Picture("needs-level");
        Click("Okay");
        Give(50);
        manager.Towers[1].Barrier!.StartClearing();
        manager.Towers[1].OnEvent_Click(null);
        Wait();
        Picture("being-cleared");
        Click("Okay");
        // Stands in for clearing the way to the tower, so the next click finds it free.
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(tower.ExposedEventID, true);
        Click(tower.Owner.Position + Vector3.UnitY);
        Picture("free");
        Click("Okay");

        // The barracks are needed just long enough to spawn a general, who stays in the manager's
        // list after they are destroyed.
        GameEntity_Building camp = BuildingsDatabase.Instance!.GetData("Building.DynastyAge.BarracksSky")!.GetInstance()!;
        manager.SpawnNewArmyGeneralFlimboFromBarracks(camp.Get<DynastyBarracksArmyGeneralSpawner>()!);
        camp.Owner.DestroyNow();
        GameEntity_FlimboDynastyGeneral general = manager.GetSpawnedArmyGenerals()[0];
        Click(tower.Owner.Position + Vector3.UnitY);
        Picture("awaited");
        Click("Okay");
        UIPopup_DynastyGeneralFlimboInfo.Instance!.Open(general);
        Wait();
        Picture("marching");
        Click("Okay");
        // The bubble appears once the general has arrived and waits for a click.
        Until(() => general.AlertBubble != null);
        Picture("waiting");
        Click(general.Owner.Position + Vector3.UnitY);
        Wait();
        Picture("captured");
        Click("Skip");
        Wait();
        UIPopup_DynastyTowerInfo.Instance!.Open(tower);
        Wait();
        Picture("flag");
    }
}
