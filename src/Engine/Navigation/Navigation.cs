using System.Numerics;

namespace Pobbles.Engine;

/// <summary>Whether a path reaches its target, ends at the nearest reachable point, or does not exist.</summary>
public enum WalkPathStatus
{
    Complete,
    Partial,
    Invalid,
}

/// <summary>A path over the ground, as its corners from start to end.</summary>
public sealed record WalkPath(WalkPathStatus Status, IReadOnlyList<Vector3> Corners)
{
    public float Length => Corners.Zip(Corners.Skip(1), Vector3.Distance).Sum();
}

/// <summary>Finds paths over the scene's ground. Without a ground, every point is walkable.</summary>
public static class Navigation
{
    const int MAX_CACHED_FLOODS = 16;
    const float SNAP_DISTANCE = 2; // max. distance of a path's start or end from walkable ground

    static readonly List<NavigationObstacle> s_Obstacles = [];
    static readonly List<WalkFlood> s_Floods = [];

    // Reused by every search, because each walking creature searches twice a second.
    static readonly List<Vector2> s_Route = [],
        s_Corners = [];
    static Func<WalkGrid?>? s_Ground;
    static WalkGrid? s_Grid;
    static long s_UpdatedFrame = -1;

    /// <summary>Sets the factory for the walk grid; null removes the ground. The grid is built on first use.</summary>
    public static void SetGround(Func<WalkGrid?>? a_Ground)
    {
        s_Ground = a_Ground;
        s_Grid = null;
        s_Floods.Clear();
        foreach (NavigationObstacle obstacle in s_Obstacles)
            obstacle.ForgetGrid();
        Recheck();
    }

    /// <summary>The nearest walkable point within a distance, or null.</summary>
    public static Vector3? Nearest(Vector3 a_Point, float a_Within, WalkAreas a_Areas = WalkAreas.All)
    {
        if (Current is not WalkGrid grid)
            return a_Point;
        return grid.Nearest(Flat(a_Point), a_Within, a_Areas) is Vector2 found ? grid.OnGround(found) : null;
    }

    /// <summary>
    /// Finds the shortest path. It is partial if the target is unreachable, and invalid if the start is not near walkable ground.
    /// </summary>
    public static WalkPath FindPath(Vector3 a_From, Vector3 a_To, WalkAreas a_Areas = WalkAreas.All)
    {
        if (Current is not WalkGrid grid)
            return new(WalkPathStatus.Complete, [a_From, a_To]);
        if (grid.Nearest(Flat(a_From), SNAP_DISTANCE, a_Areas) is not Vector2 from)
            return new(WalkPathStatus.Invalid, []);
        Vector2? open = grid.Nearest(Flat(a_To), SNAP_DISTANCE, a_Areas);
        Vector2 to = open ?? ClampToGrid(grid, Flat(a_To));
        int target = grid.CellAt(to);
        WalkFlood flood = FloodFrom(grid, grid.CellAt(from), target, a_Areas);
        bool complete = flood.Reaches(target) && open != null;
        if (!complete)
        {
            target = flood.NearestTo(target);
            to = grid.Middle(target);
        }
        s_Route.Clear();
        s_Route.Add(from);
        flood.AddTurnsTo(target, s_Route);
        s_Route.Add(to);
        Straighten(grid, s_Route, s_Corners);
        Vector3[] corners = new Vector3[s_Corners.Count];
        for (int i = 0; i < corners.Length; i++)
            corners[i] = grid.OnGround(s_Corners[i]);
        return new(complete ? WalkPathStatus.Complete : WalkPathStatus.Partial, corners);
    }

    /// <summary>
    /// Whether some path leads at least this far, in a straight line, from a walkable point. Much cheaper than finding paths.
    /// </summary>
    public static bool LeadsAway(Vector3 a_From, float a_Distance)
    {
        if (Current is not WalkGrid grid)
            return true;
        int start = grid.CellAt(Flat(a_From));
        return start >= 0 && FloodFrom(grid, start, WalkFlood.UNDIRECTED, WalkAreas.All).LeadsAway(a_Distance);
    }

    /// <summary>The walk grid, or null without a ground. Obstacles are updated on the first access in each frame.</summary>
    internal static WalkGrid? Current
    {
        get
        {
            if (s_Ground == null || s_UpdatedFrame == Clock.Frame)
                return s_Grid;
            s_UpdatedFrame = Clock.Frame;
            s_Grid ??= s_Ground();
            if (s_Grid == null)
                return null;
            foreach (NavigationObstacle obstacle in s_Obstacles)
                obstacle.UpdateBlockedCells(s_Grid);
            return s_Grid;
        }
    }

    internal static void Add(NavigationObstacle a_Obstacle)
    {
        s_Obstacles.Add(a_Obstacle);
        Recheck();
    }

    internal static void Remove(NavigationObstacle a_Obstacle)
    {
        s_Obstacles.Remove(a_Obstacle);
        if (s_Grid != null)
            a_Obstacle.Free(s_Grid);
    }

    /// <summary>Makes the next query update all obstacles, even within the same frame.</summary>
    internal static void Recheck() => s_UpdatedFrame = -1;

    internal static Vector2 Flat(Vector3 a_Point) => new(a_Point.X, a_Point.Z);

    static Vector2 ClampToGrid(WalkGrid a_Grid, Vector2 a_Place) =>
        Vector2.Clamp(a_Place, a_Grid.Middle(0), a_Grid.Middle(a_Grid.Count - 1));

    /// <summary>
    /// Returns a cached search from the start cell, valid until the grid changes. The first query is directed at its target; a
    /// second target restarts the search undirected, so that further queries can share it.
    /// </summary>
    static WalkFlood FloodFrom(WalkGrid a_Grid, int a_Start, int a_Target, WalkAreas a_Areas)
    {
        int at = s_Floods.Count - 1;
        while (at >= 0 && (s_Floods[at].Start, s_Floods[at].Areas, s_Floods[at].Version) != (a_Start, a_Areas, a_Grid.Version))
            at--;
        WalkFlood flood;
        if (at >= 0)
            flood = s_Floods[at];
        else
            flood = s_Floods.Count < MAX_CACHED_FLOODS ? new(a_Grid) : s_Floods[^1];
        s_Floods.Remove(flood);
        s_Floods.Insert(0, flood);
        if (at < 0)
            flood.Begin(a_Start, a_Areas, a_Target);
        else if (flood.Target >= 0 && flood.Target != a_Target)
            flood.Begin(a_Start, a_Areas);
        return flood;
    }

    /// <summary>
    /// Removes corners that a straight line can skip. A line stays within one area type, so that it does not cut across a slope.
    /// </summary>
    /// <param name="a_Corners">Receives the corners that are left.</param>
    static void Straighten(WalkGrid a_Grid, List<Vector2> a_Path, List<Vector2> a_Corners)
    {
        a_Corners.Clear();
        a_Corners.Add(a_Path[0]);
        for (int from = 0; from < a_Path.Count - 1; )
        {
            WalkAreas area = a_Grid.Area(a_Grid.CellAt(a_Path[from + 1]));
            int next = from + 1;
            while (next + 1 < a_Path.Count && CanWalkStraight(a_Path[from], a_Path[next + 1], area))
                next++;
            a_Corners.Add(a_Path[next]);
            from = next;
        }

        bool CanWalkStraight(Vector2 a_From, Vector2 a_To, WalkAreas a_Area) =>
            a_Grid.Area(a_Grid.CellAt(a_To)) == a_Area && a_Grid.IsClear(a_From, a_To, a_Area);
    }
}
