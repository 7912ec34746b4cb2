namespace Pobbles.Game;

/// <summary>Chooses the thing on the island that a quest's hint points at. Each method returns null if there is none.</summary>
static class QuestTargets
{
    const int MIN_LEVEL = 1;
    const int MAX_LEVEL = 5;

    static IReadOnlyList<GameEntity_Building> Buildings => BuildingManager.Instance!.GetAllInstantiatedBuildings();

    public static GameEntity? RandomCreature(string a_TypePrefix, int a_MinLevel = MIN_LEVEL, int a_MaxLevel = MAX_LEVEL) =>
        FlimboManager.Instance!.GetRandomFlimbo(null, a_TypePrefix, a_MinLevel, a_MaxLevel);

    /// <param name="a_Levels">The lowest and the highest level, as the table gives them.</param>
    public static GameEntity? RandomCreature(string a_TypePrefix, string[] a_Levels)
    {
        if (a_Levels.Length < 2)
            return RandomCreature(a_TypePrefix, 0, 0);
        int lowest = int.TryParse(a_Levels[0], out int first) ? first : MIN_LEVEL;
        int highest = int.TryParse(a_Levels[1], out int second) ? second : MAX_LEVEL;
        return RandomCreature(a_TypePrefix, lowest, highest);
    }

    /// <param name="a_TypeID">Null for a building of any type.</param>
    public static GameEntity? RandomBuilding(string? a_TypeID = null)
    {
        IReadOnlyList<GameEntity_Building> buildings =
            a_TypeID == null ? Buildings : BuildingManager.Instance!.GetAllBuildingsOfType(a_TypeID);
        return buildings.Count == 0 ? null : buildings[Chance.Closed(0, buildings.Count - 1)];
    }

    /// <summary>Prefers a building whose payout is ready.</summary>
    public static GameEntity? PayingBuilding() =>
        Buildings
            .Where(a_Building => a_Building.PayoutWaitTimer != null && !a_Building.IsDestroyedOrRepairing())
            .Where(a_Building => !a_Building.UpgradeComponent.IsUpgrading)
            .OrderByDescending(a_Building => a_Building.HasPayoutReady())
            .FirstOrDefault();

    /// <summary>A building below its highest level. Prefers one that only waits for a tap, then one that can be paid for.</summary>
    public static GameEntity? ImprovableBuilding(string a_TypePrefix) =>
        (
            from building in Buildings
            let upgrades = building.UpgradeComponent
            where building is not GameEntity_DefenseTower && upgrades.GetNextUpgrade() != null
            where building.Data.m_ID.StartsWith(a_TypePrefix, StringComparison.Ordinal)
            let isWaiting = upgrades is { IsUpgrading: true, WaitTimer.HasTimeRemaining: false }
            let canStart = !upgrades.IsUpgrading && upgrades.CanUpgradeToNextLevel()
            orderby isWaiting descending, canStart descending, upgrades.CurrentLevel
            select building
        ).FirstOrDefault();

    /// <summary>The obstacle itself, or the one that has to be cleared first to reach it.</summary>
    public static GameEntity? FirstOnTheWayTo(GameEntity_Obstacle? a_Obstacle) =>
        a_Obstacle?.Blocker is { } blocker ? FirstOnTheWayTo(blocker) : a_Obstacle;

    /// <summary>Prefers an obstacle that only waits for a tap, then the one that asks least of the player.</summary>
    public static GameEntity? EasiestObstacle() =>
        (
            from obstacle in ObstaclesManager.Instance!.GetAllObstacles()
            where !obstacle.IsBlockedByOtherObstacles()
            orderby obstacle.IsClearEventInProgressAndComplete descending, obstacle.DBData.m_LevelUnlock, obstacle
                .DBData
                .m_GoldCost
            select obstacle
        ).FirstOrDefault();

    /// <summary>The general who is capturing a tower, or the obstacle that keeps a spare general from the next tower.</summary>
    public static GameEntity? NextStepToATower()
    {
        DynastyIslandTowerManager towers = DynastyIslandTowerManager.Instance!;
        if (towers.Towers.FirstOrDefault(a_Tower => a_Tower.Capturer != null) is { } besieged)
            return besieged.Capturer;
        if (towers.GetSpawnedArmyGenerals().Length == 0)
            return null;
        // A general sets out for an exposed tower only every few seconds.
        if (towers.GetAllAvailableTowersForCapture().TryPeek(out GameEntity_DynastyIslandTower? exposed))
            return exposed;
        GameEntity_Obstacle? barrier = ObstaclesManager
            .Instance!.GetAllObstacles()
            .Where(a_Obstacle => towers.Towers.Any(a_Tower => a_Tower.ExposedEventID == a_Obstacle.DBData.m_WorldEventID))
            .MinBy(a_Obstacle => a_Obstacle.DBData.m_LevelUnlock);
        return FirstOnTheWayTo(barrier);
    }
}
