/*
 * Turns the island's buildings and friends' towers into targets, arms those that are towers, hides
 * what has no part in the battle, and buys and places the enemies. RunBattle calls these steps in
 * order, and the order matters: the targets must exist before SpawnEnemies, because their points
 * make up the budget. Targets and enemies collect in m_InvasionTargets and m_Enemies, whose counts
 * later decide the score and the end of the battle. Enemies are created disabled and wait for
 * StartFight.
 */
using System.Numerics;

namespace Pobbles.Game;

// Setting a battle up: targets, towers and enemies.
public sealed partial class InvasionGameplayManager
{
    /// <summary>Half the side of the square around the landing place in which enemies appear.</summary>
    const float SPAWN_AREA_HALF_SIZE = 10;
    const int SPAWN_TRIES = 25;

    /// <summary>Also starts to build the enemies' models, so that spawning does not stall a frame.</summary>
    DBData_InvasionEnemy[] PrepareCandidates()
    {
        DBData_InvasionEnemy[] all = InvasionDatabase.Instance!.GetAllEnemies();
        DBData_InvasionEnemy[] candidates = InvasionArmy.Candidates(m_InvasionData.monsterTypes, all);
        // The model itself is not needed yet, so the result is dropped. The name asked for is the
        // enemyID.
        foreach (DBData_InvasionEnemy enemy in candidates)
            _ = ModelLibrary.Current.Get(enemy.enemyID, Model.CommonPalette);
        return candidates;
    }

    void PrepareBuildingsForInvasion()
    {
        foreach (GameEntity_Building building in BuildingManager.Instance!.GetAllInstantiatedBuildings())
        {
            // Buildings that were already destroyed before the battle become no targets, so they
            // count neither in the score nor in the budget.
            if (!building.IsDestroyed())
                PrepareBuilding(building);
        }
        foreach (GameEntity_FriendTowerLocation spot in InvasionManager.Instance!.FriendTowerLocations)
            PrepareFriendTower(spot);
    }

    /// <summary>A building without invasion data, such as a decoration, is no target.</summary>
    void PrepareBuilding(GameEntity_Building a_Building)
    {
        // Level 0 is treated as level 1, so such a building is looked up by the first level's row.
        int level = Math.Max(1, a_Building.UpgradeComponent.CurrentLevel);
        if (a_Building.UpgradeComponent.GetUpgradeAtIndex(level) is not { } row)
        {
            Log.Error(
                "InvasionManager:StartInvasionRoutine() : Buildings upgrade data is null! "
                    + $"[ Building ID: {a_Building.EntityUniqueID}, Level: {level}"
            );
            return;
        }
        if (row.InvasionData is not { } data)
            return;
        // From here on the building can be attacked and counts in the score, even if the checks
        // below find no tower to arm.
        InvasionTarget target = AddTarget(a_Building.Owner, data.health, data.invasionPoints);
        // A construction site or a tower under repair shows another model, and does not fight.
        if (a_Building.Model is not { } model || InvasionDatabase.Instance!.GetTower(model.Name) is not { } tower)
            return;
        int tiers = InvasionManager.getTowerDefLv(tower.towerID) + InvasionManager.getTowerHpLv(tower.towerID);
        // Each defence or health tier adds the base health once more: 200 health with tiers 1 and
        // 2 gives 200 * 4 = 800. Passing true also fills the current health up to the new maximum.
        target.HitPoints.SetMaxHealth(data.health * (tiers + 1), true);
        target.Tower = InvasionTower.AddTo(model, tower);
    }

    void PrepareFriendTower(GameEntity_FriendTowerLocation a_Spot)
    {
        // A friend's tower is looked up in the current era and uses the data of level 1. If the
        // spot has no tower, or the data is missing, the spot is hidden and adds no target.
        DBData_Building? building = BuildingsDatabase.Instance!.GetData($"Building.{SceneEraHelper.CurrentEra}.{a_Spot.TowerID}");
        if (a_Spot.TowerInstance is not { } model || building?.GetUpgradeData(1)?.InvasionData is not { } data)
        {
            a_Spot.Owner.SetActive(false);
            return;
        }
        // Worth 0 points, so help from friends does not enlarge the enemy army. The tower still
        // counts as a target in the score.
        InvasionTarget target = AddTarget(a_Spot.Owner, data.health, 0);
        if (InvasionDatabase.Instance!.GetTower(building.m_ID) is { } tower)
            target.Tower = InvasionTower.AddTo(model, tower);
        m_NumFriendTowers++;
    }

    InvasionTarget AddTarget(SceneObject a_Owner, int a_Health, int a_Points)
    {
        // Every target is made here, so each one reports its fall to OnBuildingDestroyed and is in
        // the list that the score divides by.
        InvasionTarget target = a_Owner.Add<InvasionTarget>();
        target.Init(a_Health, a_Points);
        target.Event_OnDeath += OnBuildingDestroyed;
        m_InvasionTargets.Add(target);
        return target;
    }

    static void HideUnneededEntities()
    {
        // The search result is copied to a list first, because the loop switches off the objects
        // it searches through.
        foreach (GameEntity entity in Scenes.FindAll<GameEntity>().ToList())
        {
            if (!StaysInBattle(entity))
                entity.Owner.SetActive(false);
        }
    }

    /// <summary>
    /// Friend tower locations stay here because PrepareFriendTower has already hidden the empty
    /// ones.
    /// </summary>
    static bool StaysInBattle(GameEntity a_Entity) =>
        a_Entity
            is GameEntity_Building
                or GameEntity_Obstacle
                or GameEntity_PointOfInterest
                or GameEntity_DailyChallengeBoard
                or GameEntity_DynastyIslandTower
                or GameEntity_Sphynx
                or GameEntity_FriendTowerLocation;

    /// <summary>One of the island's landing places, at random, but not one that obstacles have cut off.</summary>
    SceneObject ChooseLanding()
    {
        SceneObject[] landings = [.. Ground.Current!.Marks("InvaderLanding")];
        // After the shuffle, the first landing with a complete path to the village is a random
        // choice among the reachable ones. If none is reachable, the first of the shuffled list is
        // used, so the island needs at least one landing mark.
        Chance.Shuffle(landings.AsSpan());
        Vector3 village = Ground.Current.Mark("Start").Position;
        return Array.Find(
                landings,
                a_Landing => Navigation.FindPath(a_Landing.Position, village).Status == WalkPathStatus.Complete
            ) ?? landings[0];
    }

    void SpawnEnemies(DBData_InvasionEnemy[] a_Candidates, SceneObject a_Landing)
    {
        // The tutorial ignores what the island is worth, and its limit of 1 below keeps the army
        // to a single enemy.
        int worth = IsTutorial ? int.MaxValue : m_InvasionTargets.Sum(a_Target => a_Target.InvasionPoints);
        m_IslandInvasionPoints = InvasionArmy.Budget(worth, m_InvasionData.difficulty);
        Log.Info(
            $"Applying difficulty modifier of: {m_InvasionData.difficulty}. Total invasion points = {m_IslandInvasionPoints}"
        );
        int limit = IsTutorial ? 1 : InvasionArmy.MAX_ENEMIES;
        foreach (DBData_InvasionEnemy row in InvasionArmy.Buy(a_Candidates, m_IslandInvasionPoints, limit))
        {
            InvasionEnemy enemy = Templates.Make<InvasionEnemy>();
            // Keeps the enemy from acting until StartFight enables it.
            enemy.Enabled = false;
            // Must come before PlayTeleportFX, which sizes its effect by the collider radius that
            // Init sets.
            enemy.Init(row);
            enemy.NavMeshAgent.Warp(SpawnPoint(a_Landing.Position));
            enemy.Owner.Rotation = a_Landing.Rotation;
            // StepClock declares victory once this count reaches the number of enemies in
            // m_Enemies.
            enemy.Event_OnDeath += _ => NumEnemiesKilled++;
            enemy.PlayTeleportFX();
            m_Enemies.Add(enemy);
        }
        PlaySound("Invader_Arrive");
    }

    static Vector3 SpawnPoint(Vector3 a_Landing)
    {
        for (int i = 0; i < SPAWN_TRIES; i++)
        {
            // Random factors of .5 and -.2 give a point 5 along X and -2 along Z from the landing.
            // It counts only if walkable ground lies within 1 of it; when all tries fail, the
            // enemy appears on the landing itself.
            Vector3 offset = new Vector3(Chance.Between(-1, 1), 0, Chance.Between(-1, 1)) * SPAWN_AREA_HALF_SIZE;
            if (Navigation.Nearest(a_Landing + offset, 1, WalkAreas.Walkable) is { } point)
                return point;
        }
        return a_Landing;
    }
}
