namespace Pobbles.Game;

/// <summary>Chooses the thing that a quest's hint points at. Unless they lead to a step, methods return null if there is none.</summary>
static class QuestTargets
{
    const int MIN_LEVEL = 1;
    const int MAX_LEVEL = 5;

    static IReadOnlyList<GameEntity_Building> Buildings => BuildingManager.Instance!.GetAllInstantiatedBuildings();

    public static GameEntity? RandomCreature(string a_TypePrefix, int a_MinLevel = MIN_LEVEL, int a_MaxLevel = MAX_LEVEL) =>
        FlimboManager.Instance!.GetRandomFlimbo(null, a_TypePrefix, a_MinLevel, a_MaxLevel);

    /// <summary>The creature that needs the least experience for its next level. Null if none fits or all are at their top level.</summary>
    public static GameEntity? Pupil(string a_TypePrefix, int a_MinLevel, int a_MaxLevel) =>
        FlimboManager
            .Instance!.GetFlimbosAtHome(a_TypePrefix, a_MinLevel, a_MaxLevel)
            .Where(a_Flimbo => a_Flimbo.FlimboUpgradable.HasUpgradesAvailable())
            .MinBy(a_Flimbo =>
                a_Flimbo.FlimboUpgradable.GetNextUpgrade()!.m_TotalExpRequired - a_Flimbo.FlimboUpgradable.CurrentXP
            );

    /// <param name="a_Levels">The lowest and the highest level, as the table gives them.</param>
    public static GameEntity? Pupil(string a_TypePrefix, string[] a_Levels)
    {
        if (a_Levels.Length < 2)
            return Pupil(a_TypePrefix, 0, 0);
        int lowest = int.TryParse(a_Levels[0], out int first) ? first : MIN_LEVEL;
        int highest = int.TryParse(a_Levels[1], out int second) ? second : MAX_LEVEL;
        return Pupil(a_TypePrefix, lowest, highest);
    }

    /// <summary>
    /// A creature whose training brings the player nearer to reading a tome: any to earn its price, otherwise the most advanced of
    /// those below the missing level.
    /// </summary>
    public static GameEntity? PupilFor(DBData_Tome a_Tome) =>
        !a_Tome.AreDecipherCostsMet() ? RandomCreature("")
        : a_Tome.UnmetRequirement is { } missing
            ? FlimboManager
                .Instance!.GetFlimbosAtHome(missing.m_FlimboType, MIN_LEVEL, missing.m_FlimboLevel - 1)
                .MaxBy(a_Flimbo => a_Flimbo.FlimboUpgradable.CurrentXP)
        : null;

    /// <param name="a_TypeID">Null for a building of any type.</param>
    public static GameEntity? RandomBuilding(string? a_TypeID = null)
    {
        IReadOnlyList<GameEntity_Building> buildings =
            a_TypeID == null ? Buildings : BuildingManager.Instance!.GetAllBuildingsOfType(a_TypeID);
        return buildings.Count == 0 ? null : buildings[Chance.Closed(0, buildings.Count - 1)];
    }

    /// <summary>
    /// Leads to the building type of the hint or, if the player cannot have more of that, to another that counts for the quest. If
    /// enough are being built already, leads to one of those.
    /// </summary>
    public static NextStep BuildingFor(DBData_Quest a_Quest, string a_TypeID)
    {
        IEnumerable<string> others =
            from building in BuildingsDatabase.Instance!.Data.Values
            let level = building.GetUpgradeData(1)
            where building.m_Era == a_Quest.m_Age && building.m_ID != a_TypeID
            where
                level?.WorldEventAwards.Any(a_Award => a_Quest.QuestTasks.Any(a_Task => a_Task.Concerns(a_Award.m_WorldEventID)))
                == true
            orderby level.GetUpgradeCost(a_Quest.m_Age.Currency())
            select building.m_ID;
        string[] types = [a_TypeID, .. others];
        GameEntity_Building[] sites =
        [
            .. from building in Buildings
            where building.UpgradeComponent.CurrentLevel == 0 && types.Contains(building.Data.m_ID)
            orderby building.UpgradeComponent.IsUpgradeComplete descending
            select building,
        ];
        a_Quest.GetProgressForTaskAtIndex(0, out int built, out int required);
        if (sites.Length > 0 && built + sites.Length >= required)
            return new(sites[0].HintTarget);
        NextStep[] steps = [.. types.Select(NextStep.TowardsBuilding)];
        // Coins can be earned now, but a further level may be far away.
        return steps
            .OrderByDescending(a_Step => a_Step.Target != null)
            .ThenBy(a_Step => a_Step.IsOnlyWaiting)
            .ThenByDescending(a_Step => a_Step.Target != null ? a_Step.Text == "" : a_Step.Price > 0)
            .ThenBy(a_Step => a_Step.Level > 0 ? a_Step.Level : int.MaxValue)
            .First();
    }

    /// <summary>Prefers a building whose payout is ready.</summary>
    /// <param name="a_Currency">Null for any.</param>
    public static GameEntity_Building? PayingBuilding(string? a_Currency = null) =>
        Buildings
            .Where(a_Building => a_Building.PayoutWaitTimer != null && !a_Building.IsDestroyedOrRepairing())
            .Where(a_Building => a_Currency == null || a_Building.PayoutCurrency == a_Currency)
            .Where(a_Building => !a_Building.UpgradeComponent.IsUpgrading)
            .OrderByDescending(a_Building => a_Building.HasPayoutReady())
            .FirstOrDefault();

    /// <summary>
    /// A building below its highest level. Prefers one that only waits for a tap, then one that can be paid for, then the one that
    /// costs least, then one that monsters have broken.
    /// </summary>
    /// <param name="a_TypePrefix">Empty for any finished building. Quests that name a type also count new buildings of it.</param>
    public static GameEntity_Building? ImprovableBuilding(string a_TypePrefix) =>
        (
            from building in Buildings
            let upgrades = building.UpgradeComponent
            let next = upgrades.GetNextUpgrade()
            where building is not GameEntity_DefenseTower && next != null
            where building.Data.m_ID.StartsWith(a_TypePrefix, StringComparison.Ordinal)
            where upgrades.CurrentLevel > 0 || a_TypePrefix != ""
            let rank = building.IsDestroyedOrRepairing() ? 3
            : upgrades.IsUpgradeComplete ? 0
            : upgrades.IsUpgrading ? 4
            : upgrades.CanUpgradeToNextLevel() ? 1
            : 2
            orderby rank, next.AreWorldEventRequirementsMet() descending, next.GetUpgradeCost(building.Data.m_Era.Currency())
            select building
        ).FirstOrDefault();

    /// <summary>
    /// Prefers an obstacle that only waits for a tap, then one that can be cleared now, then one that is being cleared. Among
    /// equals, the one that asks least of the player.
    /// </summary>
    public static GameEntity_Obstacle? EasiestObstacle() =>
        (
            from obstacle in ObstaclesManager.Instance!.GetAllObstacles()
            where !obstacle.IsBlockedByOtherObstacles()
            let rank = obstacle.IsClearEventInProgressAndComplete ? 0
            : obstacle.IsClearEventInProgress ? 2
            : NextStep.TowardsClearing(obstacle) is { Target: not null, Text: "" } ? 1
            : 3
            orderby rank, obstacle.DBData.m_LevelUnlock, obstacle.DBData.m_GoldCost
            select obstacle
        ).FirstOrDefault();

    /// <summary>Leads to the general who is capturing a tower, or to the obstacle that keeps a spare one from the next tower.</summary>
    public static NextStep NextStepToATower()
    {
        DynastyIslandTowerManager towers = DynastyIslandTowerManager.Instance!;
        if (towers.Towers.FirstOrDefault(a_Tower => a_Tower.Capturer != null) is { } besieged)
            return new(besieged.Capturer!.HintTarget);
        if (towers.GetSpawnedArmyGenerals().Length == 0)
            return NextStep.None;
        // A general sets out for an exposed tower only every few seconds.
        if (towers.GetAllAvailableTowersForCapture().TryPeek(out GameEntity_DynastyIslandTower? exposed))
            return new(exposed.HintTarget);
        return NextStep.TowardsClearing(BarrierOfNextTower());
    }

    /// <summary>
    /// An obstacle that blocks the way to a tower: of as many as there are generals without a tower, one that can be cleared and is
    /// not being cleared yet, if there is any. Those that are being cleared are counted first.
    /// </summary>
    public static GameEntity_Obstacle? BarrierOfNextTower()
    {
        DynastyIslandTowerManager towers = DynastyIslandTowerManager.Instance!;
        return towers
            .Towers.Select(a_Tower => a_Tower.Barrier)
            .OfType<GameEntity_Obstacle>()
            .OrderByDescending(a_Obstacle => a_Obstacle.IsClearEventInProgress)
            .ThenBy(a_Obstacle => a_Obstacle.DBData.m_LevelUnlock)
            .Take(Math.Max(1, towers.SpareGenerals))
            .OrderBy(a_Obstacle => a_Obstacle.DBData.MissingLevel)
            .ThenBy(a_Obstacle => a_Obstacle.IsBeingCleared)
            .FirstOrDefault();
    }
}
