/*
 * Runs battles on a simulated island and checks how they end and what they leave behind. A test
 * lays out buildings through Battlefield, calls StartBattle to load the invasion and skip to the
 * fight, then lets FightToTheEnd step the frame loop until the battle has results. GoHome closes
 * the battle, and a Restart after it makes the checks read what was saved and not what was still
 * in memory. Layout comes before StartBattle, and Battle can be read only once an invasion is
 * loaded. Some tests index the battle's target list, relying on it following build order.
 */
using System.Numerics;
using static Pobbles.Game.InvasionResults;

namespace Pobbles.IslandPlaythrough;

/// <summary>Real battles on the copy of the island.</summary>
public sealed class BattleTests : Computer
{
    const string HUT = "Building.StoneAge.StrawHut";

    static InvasionGameplayManager Battle => InvasionGameplayManager.Instance!;

    /// <summary>
    /// Writes the static difficulty on each call, zero by default, so a value from an earlier
    /// battle does not carry over into this one.
    /// </summary>
    void StartBattle(InvasionType a_Type, float a_Difficulty = 0)
    {
        CheatsPopup.m_Difficulty = a_Difficulty;
        Assert.True(InvasionManager.Instance!.LoadInvasion(a_Type));
        WaitFor(Battlefield.SkipToFight);
    }

    /// <summary>
    /// Steps a tenth of a second at a time, up to 1900 frames or 190 seconds of game time, and
    /// stops at the first frame with results. If the battle is still undecided then, Results is
    /// null and the type assertion fails the test.
    /// </summary>
    InvasionResults FightToTheEnd()
    {
        for (int frame = 0; frame < 1900 && Battle.Results == null; frame++)
            FrameLoop.Step(.1f);
        return Assert.IsType<InvasionResults>(Battle.Results);
    }

    void GoHome()
    {
        Press("Island");
        WaitFor(() => IsOnIsland && !InvasionManager.IsDoingInvasion);
    }

    /// <summary>
    /// Reaches the enemies present at the moment of the call, so it has to follow StartBattle.
    /// </summary>
    static void BeatAllEnemies()
    {
        foreach (InvasionEnemy enemy in Battle.Enemies)
            enemy.HitPoints.TakeDamage(int.MaxValue);
    }

    [Fact]
    public void AHugeArmyIsCappedAndOnlyWhatItKnockedDownIsRubbleAtHome()
    {
        StartOnIsland();
        Battlefield.Build(HUT, Battlefield.Middle);
        foreach (string creature in Battlefield.Creatures[..4])
            Battlefield.BuildTower(creature, Battlefield.Middle);
        InvasionManager.setTowerAtkLv("TowerZippy", 1);
        InvasionManager.setTowerHpLv("TowerZippy", 1);
        int pebbles = Pebbles;

        StartBattle(InvasionType.Cheat, float.MaxValue);
        Assert.True(PickManager.Instance!.DisableInput);
        // The hut was built first and takes index 0, so the first tower is at index 1. The next
        // tower, at index 2, has no upgrades and serves as the yardstick for health.
        InvasionTarget zippy = Battle.GetAllInvasionTargets[1];
        Assert.Equal(4 * InvasionDatabase.Instance!.GetTower("TowerZippy")!.GetAttribute("damage")!.value, zippy.Tower!.Damage);
        Assert.Equal(2 * Battle.GetAllInvasionTargets[2].HitPoints.MaxHealth, zippy.HitPoints.MaxHealth);
        InvasionResults results = FightToTheEnd();
        Assert.Equal(ResultType.Failure_BuildingsDestroyed, results.result);
        Assert.Equal(InvasionArmy.MAX_ENEMIES, results.numEnemies);
        WaitFor(() => Shows("Good try!"));
        GoHome();

        Restart();
        IEnumerable<GameEntity_Building> rubble = BuildingManager
            .Instance!.GetAllInstantiatedBuildings()
            .Where(a_Building => a_Building.IsDestroyed());
        // Both sides are sorted because the order of destruction need not match the order in which
        // buildings are loaded.
        Assert.Equal(results.destroyedBuildingIDs.Order(), rubble.Select(a_Building => a_Building.EntityUniqueID).Order());
        // The attack level set before the battle is used up by it, and the restart shows that this
        // was saved too.
        Assert.Equal(0, InvasionManager.getTowerAtkLv("TowerZippy"));
        Assert.Equal(pebbles, Pebbles);
    }

    [Fact]
    public void ABattleOnAnIslandWithoutBuildingsEndsAtOnce()
    {
        StartOnIsland();
        StartBattle(InvasionType.Cheat);
        InvasionResults results = FightToTheEnd();
        Assert.Equal(ResultType.Failure_BuildingsDestroyed, results.result);
        // With nothing to defend the result is a defeat with one enemy and no score, not an error
        // or an endless battle.
        Assert.Equal((1, 0), (results.numEnemies, results.score));
        GoHome();
        Assert.False(ServerSaveDataManager.LocalPlayerInstance!.IsSavingDisabled);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheTutorialBattleIsWonWithATowerFarFromTheHuts(bool a_IsWalledIn)
    {
        StartOnIsland();
        Battlefield.Build(HUT, new(-20, -20));
        Battlefield.Build(HUT, new(20, -20));
        Vector3 tower = Battlefield.BuildTower("Zippy", new(0, 20)).Owner.Position;
        StartBattle(InvasionType.Tutorial);
        if (a_IsWalledIn)
        {
            foreach (Vector3 side in new[] { Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ })
            {
                // For a side along X this gives 14 - 12 = 2 wide and 14 long; along Z it is the
                // reverse. Centred 6 from the tower, the long walls overlap at the corners, so the
                // ring has no gap.
                Vector3 size = new Vector3(14, 2, 14) - Vector3.Abs(side) * 12;
                new SceneObject("Wall") { Position = tower + side * 6 }
                    .Add<NavigationObstacle>()
                    .Size = size;
            }
        }
        InvasionResults results = FightToTheEnd();
        Assert.Equal(3, results.numStars);
        Assert.Equal(1, results.numEnemies);
    }

    [Fact]
    public void AVictoryWhoseReportFailsIsPaidOnce()
    {
        StartOnIsland();
        Battlefield.Build(HUT, Battlefield.Middle);
        // Saves the hut explicitly, so that it is still there after the restart three days later.
        BuildingManager.Instance!.SaveData();
        Restart(TimeSpan.FromDays(3));
        CurrencyManager.LocalPlayerInstance!.SetCurrency("pebble", 0);
        // Has to be in place before the battle ends, so that the victory's report is answered with
        // an error.
        Servers.Http.Faults.Set("/multiplayer/results", new() { HttpStatus = 500 });

        StartBattle(InvasionType.Normal);
        BeatAllEnemies();
        InvasionResults results = FightToTheEnd();
        Assert.Equal(3, results.numStars);
        int paid = Pebbles;
        Assert.Equal(results.rewardAgeCurrency, paid);
        GoHome();

        Restart();
        // The unreported battle stays in the abandoned list after a restart, yet it neither pays a
        // second time nor can be fought again.
        Assert.Equal(paid, Pebbles);
        Assert.Equal([results.invasionCode], ServerSaveDataManager.LocalPlayerInstance!.InvasionData.GetAbandonedInvasions());
        Assert.False(InvasionManager.Instance!.LoadInvasion(InvasionType.Normal));
    }

    [Fact]
    public void TheCameraFollowsTheFightUntilTheChildDragsIt()
    {
        StartOnIsland();
        Battlefield.BuildVillage(7, 1);
        StartBattle(InvasionType.Cheat);
        CameraController camera = SceneInputManager.Instance!.CameraController!;
        FrameLoop.Run(2);
        Vector2 enemy = PixelOf(Battle.Enemies[0].Owner.Position);
        // Clamping leaves a point unchanged only if it already lies within the screen, so equality
        // means the enemy is in view.
        Assert.Equal(Vector2.Clamp(enemy, Vector2.Zero, Camera.Screen), enemy);

        Vector3 followed = camera.PivotCurrentPosition;
        // The unit direction on screen from the centre to the island's origin. Dragging from 200
        // pixels on that side to 200 on the other moves the view by a long, known stroke.
        Vector2 towardsVillage = Vector2.Normalize(Camera.Main!.WorldToScreen(Vector3.Zero).AsVector2() - Camera.Screen / 2);
        Drag(Camera.Screen / 2 + towardsVillage * 200, Camera.Screen / 2 - towardsVillage * 200);
        Vector3 chosen = camera.PivotCurrentPosition;
        FrameLoop.Run(8);
        Assert.True(Vector3.Distance(followed, chosen) > 10);
        // Eight seconds later the pivot has drifted less than one unit, so following has not
        // resumed.
        Assert.True(Vector3.Distance(chosen, camera.PivotCurrentPosition) < 1);
    }

    [Theory]
    [InlineData(60)]
    [InlineData(4)]
    public void EveryArmedTowerHitsAnEnemyInItsRange(int a_FramesPerSecond)
    {
        StartOnIsland();
        Battlefield.BuildVillage(0, 1, Battlefield.Creatures);
        StartBattle(InvasionType.Tutorial);
        InvasionEnemy dummy = Battle.Enemies.Single();
        // A million health keeps the dummy alive through the attacks, and the stun stops it from
        // walking out of range.
        dummy.HitPoints.SetMaxHealth(1_000_000, true);
        dummy.ApplyStun(1000);
        InvasionTower[] towers = [.. Battle.GetAllInvasionTargets.Select(a_Target => a_Target.Tower!)];
        foreach (InvasionTower tower in towers)
            tower.Enabled = false;

        List<string> harmless = [];
        foreach (InvasionTower tower in towers)
        {
            // Refilled for each tower, so that the battle's clock does not run out while the
            // towers take turns.
            Battle.TimeLeft = 100;
            dummy.NavMeshAgent.Warp(tower.Owner.Position + Vector3.UnitZ * tower.Range * .6f);
            int health = dummy.HitPoints.CurrentHealth;
            tower.Enabled = true;
            // Allows seven seconds whatever the frame rate: 420 frames at 60 per second, 28 at 4.
            // The coarse rate shows whether hits still register when a step lasts a quarter of a
            // second.
            for (int frame = 0; frame < 7 * a_FramesPerSecond && dummy.HitPoints.CurrentHealth == health; frame++)
                FrameLoop.Step(1f / a_FramesPerSecond);
            if (dummy.HitPoints.CurrentHealth == health)
                harmless.Add(tower.TowerID);
            tower.Enabled = false;
            // A shot still in flight could hit the dummy during the next tower's turn and be
            // credited to the wrong tower. The list is copied first because the loop destroys what
            // it walks over.
            foreach (Projectile projectile in Scenes.FindAll<Projectile>().ToList())
                projectile.DestroySelf();
        }
        Assert.Equal(["TowerSpecky", "TowerJolly"], harmless);
    }

    [Fact]
    public void SpeckysBonusEndsWithHisTowerButNeverFellsABuilding()
    {
        StartOnIsland();
        GameEntity_Building built = Battlefield.Build(HUT, Battlefield.Middle);
        int health = built.UpgradeComponent.GetCurrentUpgrade()!.InvasionData!.health;
        Battlefield.BuildTower("Specky", Battlefield.Middle);
        StartBattle(InvasionType.Cheat);
        Hitpoints hut = Battle.GetAllInvasionTargets[0].HitPoints;
        Assert.True(hut.CurrentHealth > health);

        // Leaves the hut one point of health, less than the bonus it is about to lose. When the
        // tower falls, the maximum returns to the plain value while the current health stays at 1.
        hut.TakeDamage(hut.CurrentHealth - 1);
        Battle.GetAllInvasionTargets[1].HitPoints.TakeDamage(int.MaxValue);
        Assert.Equal(health, hut.MaxHealth);
        Assert.Equal(1, hut.CurrentHealth);

        BeatAllEnemies();
        InvasionResults results = FightToTheEnd();
        // One of the two buildings is still standing, which scores 50 and earns one star.
        Assert.Equal(50, results.score);
        Assert.Equal(1, results.numStars);
    }
}
