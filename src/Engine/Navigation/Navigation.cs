using System.Numerics;

namespace Pobbles.Engine;

/// <summary>Whether a way leads all the way, only as near as one can get, or nowhere.</summary>
public enum WalkPathStatus
{
    Complete,
    Partial,
    Invalid,
}

/// <summary>A way over the ground: its corners from the start on, and whether it leads all the way.</summary>
public sealed record WalkPath(WalkPathStatus Status, IReadOnlyList<Vector3> Corners)
{
    public float Length => Corners.Zip(Corners.Skip(1), Vector3.Distance).Sum();
}

/// <summary>Finds ways over the ground of the scene. Without a ground all the world is an open plain.</summary>
public static class Navigation
{
    const int KEPT_FLOODS = 16;
    const float SNAP = 2; // how far off the walkable ground a way may begin or end

    static readonly List<NavigationObstacle> s_Obstacles = [];
    static readonly List<WalkFlood> s_Floods = [];
    static Func<WalkGrid?>? s_Ground;
    static WalkGrid? s_Grid;
    static long s_Checked = -1;

    /// <summary>Says on which ground agents walk. It is worked out when the first of them asks.</summary>
    public static void Lay(Func<WalkGrid?>? a_Ground)
    {
        s_Ground = a_Ground;
        s_Grid = null;
        s_Floods.Clear();
        foreach (NavigationObstacle obstacle in s_Obstacles)
            obstacle.Lift();
        Recheck();
    }

    /// <summary>The nearest point within a distance on which an agent can walk, or none.</summary>
    public static Vector3? Nearest(Vector3 a_Point, float a_Within, WalkAreas a_Areas = WalkAreas.All)
    {
        if (Current is not WalkGrid grid)
            return a_Point;
        return grid.Nearest(Flat(a_Point), a_Within, a_Areas) is Vector2 found ? grid.OnGround(found) : null;
    }

    /// <summary>The shortest way. It is partial when it ends as near as one can get, and invalid when nobody can walk at its start.</summary>
    public static WalkPath FindPath(Vector3 a_From, Vector3 a_To, WalkAreas a_Areas = WalkAreas.All)
    {
        if (Current is not WalkGrid grid)
            return new(WalkPathStatus.Complete, [a_From, a_To]);
        if (grid.Nearest(Flat(a_From), SNAP, a_Areas) is not Vector2 from)
            return new(WalkPathStatus.Invalid, []);
        Vector2? open = grid.Nearest(Flat(a_To), SNAP, a_Areas);
        Vector2 to = open ?? Inside(grid, Flat(a_To));
        int target = grid.CellAt(to);
        WalkFlood flood = FloodFrom(grid, grid.CellAt(from), target, a_Areas);
        bool complete = flood.Reaches(target) && open != null;
        if (!complete)
        {
            target = flood.NearestTo(target);
            to = grid.Middle(target);
        }
        List<Vector2> corners = [from, .. flood.TurnsTo(target).Select(grid.Middle), to];
        return new(
            complete ? WalkPathStatus.Complete : WalkPathStatus.Partial,
            [.. Straighten(grid, corners).Select(grid.OnGround)]
        );
    }

    /// <summary>The ground, once what blocks it has been looked at in this frame.</summary>
    internal static WalkGrid? Current
    {
        get
        {
            if (s_Ground == null || s_Checked == Clock.Frame)
                return s_Grid;
            s_Checked = Clock.Frame;
            s_Grid ??= s_Ground();
            if (s_Grid == null)
                return null;
            foreach (NavigationObstacle obstacle in s_Obstacles)
                obstacle.Settle(s_Grid);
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

    /// <summary>An obstacle has changed: the next question looks at all of them again.</summary>
    internal static void Recheck() => s_Checked = -1;

    internal static Vector2 Flat(Vector3 a_Point) => new(a_Point.X, a_Point.Z);

    static Vector2 Inside(WalkGrid a_Grid, Vector2 a_Place) =>
        Vector2.Clamp(a_Place, a_Grid.Middle(0), a_Grid.Middle(a_Grid.Count - 1));

    /// <summary>Questions from one place often come together: from the second target on its flood is kept without an aim, as long as nothing changes on the ground.</summary>
    static WalkFlood FloodFrom(WalkGrid a_Grid, int a_Start, int a_Target, WalkAreas a_Areas)
    {
        int at = s_Floods.FindIndex(f => f.Start == a_Start && f.Areas == a_Areas && f.Version == a_Grid.Version);
        WalkFlood flood =
            at >= 0 ? s_Floods[at]
            : s_Floods.Count < KEPT_FLOODS ? new(a_Grid)
            : s_Floods[^1];
        s_Floods.Remove(flood);
        s_Floods.Insert(0, flood);
        if (at < 0)
            flood.Begin(a_Start, a_Areas, a_Target);
        else if (flood.Aim >= 0 && flood.Aim != a_Target)
            flood.Begin(a_Start, a_Areas);
        return flood;
    }

    /// <summary>Leaves out the corners past which one can walk straight. Open ground and slopes are not mixed, or a way would cut across a bank.</summary>
    static List<Vector2> Straighten(WalkGrid a_Grid, List<Vector2> a_Way)
    {
        List<Vector2> corners = [a_Way[0]];
        for (int from = 0; from < a_Way.Count - 1; )
        {
            WalkAreas area = a_Grid.Area(a_Grid.CellAt(a_Way[from + 1]));
            int next = from + 1;
            while (
                next + 1 < a_Way.Count
                && a_Grid.Area(a_Grid.CellAt(a_Way[next + 1])) == area
                && a_Grid.IsClear(a_Way[from], a_Way[next + 1], area)
            )
            {
                next++;
            }

            corners.Add(a_Way[next]);
            from = next;
        }
        return corners;
    }
}
