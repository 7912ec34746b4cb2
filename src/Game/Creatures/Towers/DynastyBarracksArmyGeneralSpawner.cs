namespace Pobbles.Game;

/// <summary>Sits on a barracks, and trains a general each time that its construction or an upgrade is confirmed.</summary>
public sealed class DynastyBarracksArmyGeneralSpawner : Component
{
    protected override void OnCreated() =>
        Get<GameEntity_Building>()!.OnUpgradeConfirmedE += () =>
            DynastyIslandTowerManager.Instance!.SpawnNewArmyGeneralFlimboFromBarracks(this);
}
