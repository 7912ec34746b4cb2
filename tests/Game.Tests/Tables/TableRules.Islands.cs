/*
 * Holds the building and obstacle tables against the geometry of the islands: grid nodes, obstacle
 * sites, named marks and the coast. Most rules walk through Grounds, which shows one era after
 * another on a single Ground, so whatever they need from an island must be read before the loop
 * moves on. IslandGrid translates between places, sites and nodes. Quota turns the building table
 * into the list of copies a player may own, which is then either summed up by area or placed by
 * FitAtRandom.
 */
using System.Numerics;

namespace Pobbles.Game.Tests;

// Rules that compare the tables with the islands in assets/Islands.
public static partial class TableRules
{
    /// <summary>A player builds everything that the quotas allow, in any order and anywhere, and the wonder last.</summary>
    public static IEnumerable<string> TheWonderFitsHoweverThePlayerBuilds(DesignTables a_Tables)
    {
        const int TRIES = 100;
        foreach ((Era era, Ground ground) in Grounds())
        {
            // Nodes and buildings are copied into arrays once, because all the tries for this era
            // read them again.
            Coordinate_Int[] nodes = [.. IslandGrid.Nodes(ground)];
            DBData_Building[] buildings = [.. Quota(a_Tables, era, Constants.PLAYER_LEVEL_MAXIMUM_PER_AGE)];
            // The seeds 0 to 99 each start their own Random, so a try that fails can be repeated
            // with its seed. More tries find rarer failures but take longer.
            int failures = Enumerable.Range(0, TRIES).Count(a_Seed => !FitAtRandom(buildings, nodes, new(a_Seed)));
            if (failures > 0)
                yield return $"In {failures} of {TRIES} tries the buildings of the {era} did not fit on its {nodes.Length} nodes.";
        }
    }

    /// <summary>A player who has cleared only the obstacles of earlier levels still has twice the nodes that the quotas need.</summary>
    public static IEnumerable<string> EveryLevelHasRoomToSpare(DesignTables a_Tables)
    {
        foreach ((Era era, Ground ground) in Grounds())
        {
            int nodes = IslandGrid.Nodes(ground).Count();
            for (int level = 1; level <= Constants.PLAYER_LEVEL_MAXIMUM_PER_AGE; level++)
            {
                // Obstacles of this level and above still stand; those of lower levels count as
                // cleared. At level 1 nothing listed in the table from level 1 up is cleared. The
                // area of a site is its columns times its rows.
                int covered = ground
                    .Island!.Obstacles.Where(a_Site => LevelOf(a_Tables, a_Site.ID) >= level)
                    .Sum(a_Site => a_Site.Columns * a_Site.Rows);
                int needed = Quota(a_Tables, era, level)
                    .Sum(a_Building => a_Building.m_GridDimensions.x * a_Building.m_GridDimensions.y);
                // With 400 nodes, 100 of them covered, buildings that need 150 just pass, since
                // 300 is not below 300. Buildings that need 151 are reported.
                if (nodes - covered < 2 * needed)
                    yield return $"At level {level} the {era} has {nodes - covered} free nodes, and its buildings need {needed}.";
            }
        }
    }

    public static IEnumerable<string> EveryObstacleHasItsOwnSite(DesignTables a_Tables)
    {
        foreach ((Era era, Ground ground) in Grounds())
        {
            IReadOnlyList<ObstacleSite> sites = ground.Island!.Obstacles;
            // Starts with the ids of this era and loses one with each site, so whatever remains
            // after the loop has no site.
            HashSet<string> unplaced = [.. a_Tables.Obstacles.Data.Keys.Where(a_ID => EraOf(a_ID) == era)];
            // Shared by all sites of the island: a node taken by one obstacle is no longer there
            // for the next.
            HashSet<Coordinate_Int> free = [.. IslandGrid.Nodes(ground)];
            foreach (ObstacleSite site in sites)
            {
                Coordinate_Int size = IslandGrid.SizeOf(site);
                Coordinate_Int mainNode = IslandGrid.MainNodeOf(site);
                // Remove returns false for an id that is already gone or was never in the set,
                // which covers a second site and an obstacle of another era at once.
                if (!unplaced.Remove(site.ID))
                    yield return $"[{site.ID}] has two sites, or is no obstacle of the {era}.";
                // Goes from the site to its main node and back. The result equals the site's place
                // only if that place lies exactly on the grid.
                if (IslandGrid.MiddleOf(size, mainNode) != site.Place)
                    yield return $"[{site.ID}] is not aligned with the grid.";
                // Removing is both the test and the booking. All stops at the first node that is
                // not free, and the nodes removed until then stay taken.
                if (!IslandGrid.CellsUnder(size, mainNode).All(free.Remove))
                    yield return $"[{site.ID}] overlaps another obstacle, or ground without nodes.";
            }
            foreach (string id in unplaced)
                yield return $"[{id}] has no site on its island.";
        }
    }

    /// <summary>This rules out cycles, and leaves the first level's obstacles, which the tutorials point at, unblocked.</summary>
    public static IEnumerable<string> ObstaclesAreBlockedOnlyByEarlierOnes(DesignTables a_Tables) =>
        from era in s_Eras
        let sites = Engine.Island.All[era.ToString()].Obstacles
        from site in sites
        from blocker in site.Blockers
        where sites.All(a_Site => a_Site.ID != blocker) || LevelOf(a_Tables, blocker) >= LevelOf(a_Tables, site.ID)
        select $"[{site.ID}] is blocked by [{blocker}], which is not an obstacle of a lower level on its island.";

    public static IEnumerable<string> CreaturesCanWalkToEveryMark(DesignTables a_Tables)
    {
        foreach ((Era era, Ground ground) in Grounds())
        {
            // These marks are required on every island; the numbered ones are added below.
            List<string> names =
            [
                "Start",
                "FirstTome",
                "Guide",
                "ChallengeBoard",
                "LockBox",
                "HappinessMachine",
                "Wonder",
                "RaftCrash",
            ];
            names.AddRange(Numbered(2, "Boarding", "Ashore"));
            names.AddRange(Numbered(3, "Boost", "FriendTower", "InvaderLanding"));
            names.AddRange(Numbered(4, "Collectible"));
            // Only this era has marks for towers and their gates, one pair for each of
            // DYNASTY_TOWERS.
            if (era == Era.DynastyAge)
                names.AddRange(Numbered(DYNASTY_TOWERS, "Tower", "TowerGate"));
            foreach (string name in names.Where(a_Name => !IsWalkable(ground.Mark(a_Name).Position)))
                yield return $"Creatures cannot reach the mark {name} of the {era}.";
        }
    }

    /// <summary>The camera looks north at a boost creature that arrives.</summary>
    public static IEnumerable<string> NoBuildingCanHideAnArrivingBoostCreature(DesignTables a_Tables)
    {
        // Every node counts as a possible building, whatever the quotas say. The mark's X and Z
        // become the X and Y of a flat vector, to match the places of the nodes.
        return from island in Grounds()
            from name in Numbered(3, "Boost")
            let place = island.Ground.Mark(name).Position
            where
                IslandGrid
                    .Nodes(island.Ground)
                    .Any(a_Node => IsInFront(IslandGrid.PlaceOf(a_Node) - new Vector2(place.X, place.Z)))
            select $"A building can hide the mark {name} of the {island.Era}.";

        // A negative Y lies south of the mark, on the camera's side. The zone reaches 2 to either
        // side at the mark and widens by half a unit for each unit southwards. At Y = -4 it
        // reaches 4, so an offset of (3, -4) is in front; at Y = -1 it reaches 2.5, so (3, -1) is
        // not.
        static bool IsInFront(Vector2 a_Offset) => a_Offset.Y < 0 && MathF.Abs(a_Offset.X) < 2 - a_Offset.Y / 2;
    }

    public static IEnumerable<string> BoatRoutesCrossNoLand(DesignTables a_Tables)
    {
        const int SAMPLES = 50;
        // Tests twelve straight lines on each island: two routes, three near marks and two far
        // ones. The points run from step 0 to 49, that is from the start to 98 percent of the way.
        // Height is ignored.
        return from island in Grounds()
            from route in Enumerable.Range(1, 2)
            from near in new[] { "Dock", "Launch", "Landing" }
            from far in new[] { "SeaLeft", "SeaRight" }
            let start = island.Ground.Mark(near + route).Position
            let end = island.Ground.Mark(far + route).Position
            let points = Enumerable.Range(0, SAMPLES).Select(a_Step => Vector3.Lerp(start, end, (float)a_Step / SAMPLES))
            where points.Any(a_Point => island.Ground.Island!.Coast.Covers(new(a_Point.X, a_Point.Z), 1))
            select $"A boat from {near}{route} to {far}{route} runs aground in the {island.Era}.";
    }

    /// <summary>Shows each era's island in turn on one ground.</summary>
    static IEnumerable<(Era Era, Ground Ground)> Grounds()
    {
        // Every turn yields this same object. Collecting the pairs first, with ToList for example,
        // would leave them all showing the last era.
        Ground ground = new SceneObject("Ground").Add<Ground>();
        foreach (Era era in s_Eras)
        {
            ground.Name = era.ToString();
            yield return (era, ground);
        }
    }

    /// <summary>
    /// Numbers count from 1 and run through one prefix before the next: 2 with "Boarding" and
    /// "Ashore" gives Boarding1, Boarding2, Ashore1, Ashore2.
    /// </summary>
    static IEnumerable<string> Numbered(int a_Count, params string[] a_Prefixes) =>
        a_Prefixes.SelectMany(a_Prefix => Enumerable.Range(1, a_Count).Select(a_Number => a_Prefix + a_Number));

    static bool IsWalkable(Vector3 a_Place) => Navigation.Nearest(a_Place, 1) != null;

    /// <summary>
    /// An obstacle missing from the table gets 0. It then counts as cleared at every level, and as
    /// a blocked site it lies below any blocker, which gets it reported.
    /// </summary>
    static int LevelOf(DesignTables a_Tables, string a_Obstacle) => a_Tables.Obstacles.GetData(a_Obstacle)?.m_LevelUnlock ?? 0;

    /// <summary>Every building that a player of that level may own, as often as allowed. Unique ones count from the start.</summary>
    static IEnumerable<DBData_Building> Quota(DesignTables a_Tables, Era a_Era, int a_Level) =>
        from building in a_Tables.Buildings.Data.Values
        where building.m_Era == a_Era
        let count = building.m_IsUnique ? 1 : building.GetUpgradeData(1)!.CapPerLevel.getCap(a_Level)
        from copy in Enumerable.Repeat(building, count)
        select copy;

    /// <summary>
    /// Puts each building on the first free spot in a random order of nodes and never moves one
    /// again. A single building without a spot makes the whole try fail. The result depends only on
    /// the arguments, including the state of a_Random.
    /// </summary>
    static bool FitAtRandom(DBData_Building[] a_Buildings, Coordinate_Int[] a_Nodes, Random a_Random)
    {
        HashSet<Coordinate_Int> free = [.. a_Nodes];
        // Shuffle works in place, so it gets copies: the caller's arrays serve all the tries.
        DBData_Building[] order = [.. a_Buildings];
        a_Random.Shuffle(order);
        // False sorts before true, which puts the wonder last. The sort is stable, so the other
        // buildings keep their shuffled order.
        foreach (DBData_Building building in order.OrderBy(a_Building => a_Building.m_Type.ToString().Contains("_Wonder_")))
        {
            Coordinate_Int[] candidates = [.. a_Nodes];
            a_Random.Shuffle(candidates);
            IEnumerable<Coordinate_Int>? cells = candidates
                .Select(a_Node => IslandGrid.CellsUnder(building.m_GridDimensions, a_Node))
                .FirstOrDefault(a_Cells => a_Cells.All(free.Contains));
            if (cells == null)
                return false;
            // Nodes under a building leave the set, so no later one can cover them.
            free.ExceptWith(cells);
        }
        return true;
    }
}
