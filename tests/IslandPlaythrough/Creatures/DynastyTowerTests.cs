/*
 * Plays the Dynasty Age island through its towers and the generals that capture them. The tests
 * start an island, move to the Dynasty Age and reach towers through the shared manager's ordered
 * list, where position 0 is tower 1. Progress is made either by playing, as in building the camp,
 * or by writing game events directly. FrameLoop then advances the game so that generals can walk
 * before positions and states are checked. A restart reloads the scene, so creatures held from
 * before it have to be looked up again.
 */
using System.Numerics;
using static Pobbles.Game.GameEntity_DynastyIslandTower;

namespace Pobbles.IslandPlaythrough;

public sealed class DynastyTowerTests : Computer
{
    static DynastyIslandTowerManager Manager => DynastyIslandTowerManager.Instance!;

    [Fact]
    public void ACampTrainsAGeneralWhoCapturesTheFirstExposedTowerAfterARestart()
    {
        StartOnIsland();
        GoToEra(Era.DynastyAge);
        CurrencyManager.LocalPlayerInstance!.SetCurrency(Era.DynastyAge.Currency(), 5000, true);
        UnlockBuilding("BarracksSky");
        Build("BarracksSky");
        Assert.Equal(DynastyIslandTowerManager.TOWER_COUNT, Manager.Towers.Count);
        // Finishing the camp is enough to bring one general. Assert.Single fails on none as well
        // as on two, and also returns the one found.
        GameEntity_FlimboDynastyGeneral general = Assert.Single(Manager.GetSpawnedArmyGenerals());
        // Tower 2 is exposed before tower 1 on purpose. The general must still go to tower 1,
        // which shows that the place in the list decides and not the order of the events.
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(Manager.Towers[1].ExposedEventID, true);
        GameEventManager.LocalPlayerInstance.RecordGameEvent(Manager.Towers[0].ExposedEventID, true);
        FrameLoop.Run(30);
        Assert.NotNull(general.AlertBubble);
        Assert.InRange(general.Owner.Position.FlatDistanceTo(Manager.GetPathingLocationForTower(Manager.Towers[0])), 0, .5f);

        Restart();
        // Two seconds are enough only if the general is put back at or near his tower. The walk
        // before the restart was given thirty.
        FrameLoop.Run(2);
        general = Assert.Single(Manager.GetSpawnedArmyGenerals());
        Assert.NotNull(general.AlertBubble);
        Manager.Towers[0].OnEvent_Click(null);
        WaitFor(() => Manager.Towers[0].State == TowerState.Captured);

        ReadLines();

        // The capture completes a quest, whose experience raises the player's level.
        WaitFor(() => UIPopup_PlayerLevelUp.Instance!.Active);
        Restart();
        FrameLoop.Run(1);
        Assert.Empty(Manager.GetSpawnedArmyGenerals());
        // Tower 1 was captured, tower 2 was exposed but had no general left to take it, and tower
        // 3 was never exposed. The general is used up by his capture, so the list of spawned
        // generals is empty after loading.
        Assert.Equal(
            [TowerState.Captured, TowerState.Exposed, TowerState.Blocked],
            Manager.Towers.Take(3).Select(a_Tower => a_Tower.State)
        );
    }

    [Theory]
    [InlineData(1, "Build the Central Camp, and a general will come.")]
    [InlineData(2, "Clear the way to it, and a general")]
    [InlineData(4, "At level 2 you can clear the way to it")]
    // Another obstacle, of level 2, stands in front.
    [InlineData(6, "At level 3 you can clear the way to it")]
    [InlineData(2, "Your Pobbles are clearing the way to it", true)]
    public void ABlockedTowerSaysWhatItNeeds(int a_Tower, string a_Need, bool a_IsClearing = false)
    {
        StartOnIsland();
        GoToEra(Era.DynastyAge);
        CurrencyManager.LocalPlayerInstance!.SetCurrency(Era.DynastyAge.Currency(), 10);
        // The cases count towers from 1 and the list counts from 0, so case 6 reads Towers[5].
        GameEntity_DynastyIslandTower tower = Manager.Towers[a_Tower - 1];
        if (a_IsClearing)
            tower.Barrier!.StartClearing();
        tower.OnEvent_Click(null);
        FrameLoop.Run(.5f);
        Assert.Contains(UIPopup_DynastyTowerInfo.Instance!.Owner.AllBelow<Text>(), a_Text => a_Text.Value.Contains(a_Need));
    }

    [Fact]
    public void GuanYuDoesNotAskForAWayThatIsBeingCleared()
    {
        StartOnIsland();
        GoToEra(Era.DynastyAge);
        // The spawn count is written before the restart so that the scene loads with it. This
        // stands in for building and training.
        GameEventManager.LocalPlayerInstance!.SetGameEventValue(Constants.EVENT_STR_DYNASTY_GENERALS_SPAWN_COUNT, 1);
        Restart();
        CurrencyManager.LocalPlayerInstance!.SetCurrency(Era.DynastyAge.Currency(), 20);
        Manager.Towers[2].Barrier!.StartClearing();
        DialogueManager.Instance!.PlayDialogue_DynastyAge_GeneralTrainedNoTowersExposed(null);
        Assert.Contains("Soon the way to a tower will be clear", ReadLines()[^1]);
    }

    [Fact]
    public void GeneralsReachEveryTowerOfTheClearedIsland()
    {
        StartOnIsland();
        GoToEra(Era.DynastyAge);
        GameEventManager events = GameEventManager.LocalPlayerInstance!;
        events.SetGameEventValue(Constants.EVENT_STR_DYNASTY_GENERALS_SPAWN_COUNT, DynastyIslandTowerManager.TOWER_COUNT);
        Restart();
        // ToArray fixes the list first, because destroying obstacles while still searching for
        // them could disturb the loop.
        foreach (GameEntity_Obstacle obstacle in Scenes.FindAll<GameEntity_Obstacle>().ToArray())
            obstacle.Owner.DestroyNow();
        foreach (GameEntity_DynastyIslandTower tower in Manager.Towers)
            GameEventManager.LocalPlayerInstance!.RecordGameEvent(tower.ExposedEventID, true);

        // One gate is walled in.
        Vector3 gate = Manager.GetPathingLocationForTower(Manager.Towers[1]);
        foreach (Vector3 side in new[] { Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ })
        {
            // For the X sides the size is (5, 2, 5) - (4, 0, 0) = (1, 2, 5), and for the Z sides
            // (5, 2, 1). Four thin walls, two units out, thus close a ring round the gate.
            new SceneObject("Wall") { Position = gate + side * 2 }
                .Add<NavigationObstacle>()
                .Size = new Vector3(5, 2, 5) - Vector3.Abs(side) * 4;
        }

        // 1800 steps of a tenth of a second give the generals three minutes to walk.
        for (int step = 0; step < 1800; step++)
            FrameLoop.Step(.1f);
        Assert.All(
            Manager.Towers,
            a_Tower =>
            {
                Assert.NotNull(a_Tower.Capturer?.AlertBubble);
                Assert.InRange(
                    a_Tower.Capturer.Owner.Position.FlatDistanceTo(Manager.GetPathingLocationForTower(a_Tower)),
                    0,
                    .5f
                );
            }
        );
    }
}
