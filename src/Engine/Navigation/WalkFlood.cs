using System.Numerics;

namespace Pobbles.Engine;

/// <summary>
/// A resumable shortest-path search from one cell. With a target it is A*. Without one it is Dijkstra's algorithm and expands
/// only as far as each query needs, so that many targets from one start cost little more than one.
/// </summary>
internal sealed class WalkFlood
{
    /// <summary>In place of a target cell.</summary>
    public const int UNDIRECTED = -1;
    const int STRAIGHT = 5;
    const int DIAGONAL = 7;
    const int SLOPE_COST = 5; // cost multiplier for slopes
    const int BUCKETS = 64; // size of the bucket queue; must exceed the cost of any step
    const int UNKNOWN = int.MaxValue;

    readonly WalkGrid m_Grid;
    readonly int[] m_Costs;
    readonly short[] m_Steps; // the difference between each cell and the one before it on the path
    readonly bool[] m_Settled;
    readonly Stack<int>[] m_Buckets = [.. Enumerable.Range(0, BUCKETS).Select(_ => new Stack<int>())];
    int m_Cost,
        m_QueuedCount,
        m_StartX,
        m_StartZ,
        m_TargetX,
        m_TargetZ,
        m_FarthestSquared; // the longest straight distance from the start to a settled cell, in cells

    public WalkFlood(WalkGrid a_Grid)
    {
        m_Grid = a_Grid;
        m_Costs = new int[a_Grid.Count];
        m_Steps = new short[a_Grid.Count];
        m_Settled = new bool[a_Grid.Count];
    }

    public int Start { get; private set; } = -1;
    public WalkAreas Areas { get; private set; }
    public int Version { get; private set; }

    /// <summary>The target cell, or <see cref="UNDIRECTED"/>.</summary>
    public int Target { get; private set; }

    public void Begin(int a_Start, WalkAreas a_Areas, int a_Target = UNDIRECTED)
    {
        Start = a_Start;
        Areas = a_Areas;
        Version = m_Grid.Version;
        Target = a_Target;
        m_QueuedCount = 0;
        m_FarthestSquared = 0;
        m_StartX = a_Start % m_Grid.Width;
        m_StartZ = a_Start / m_Grid.Width;
        m_TargetX = a_Target % m_Grid.Width;
        m_TargetZ = a_Target / m_Grid.Width;
        m_Cost = Heuristic(a_Start);
        Array.Fill(m_Costs, UNKNOWN);
        Array.Clear(m_Settled);
        foreach (Stack<int> bucket in m_Buckets)
            bucket.Clear();
        Enqueue(a_Start, a_Start, 0);
    }

    /// <summary>Continues the search until it reaches the cell. Returns false if the cell is unreachable.</summary>
    public bool Reaches(int a_Cell)
    {
        while (!m_Settled[a_Cell] && ExpandNext()) { }
        return m_Settled[a_Cell];
    }

    /// <summary>Continues the search until it has got this far from the start. Returns false if it cannot.</summary>
    public bool LeadsAway(float a_Distance)
    {
        float cells = a_Distance / WalkGrid.CELL;
        while (m_FarthestSquared < cells * cells && ExpandNext()) { }
        return m_FarthestSquared >= cells * cells;
    }

    /// <summary>Expands the cheapest queued cell. Returns false if the queue is empty.</summary>
    bool ExpandNext()
    {
        if (m_QueuedCount == 0)
            return false;
        int cell;
        while (!m_Buckets[m_Cost % BUCKETS].TryPop(out cell))
            m_Cost++;
        m_QueuedCount--;
        if (!m_Settled[cell])
            Settle(cell);
        return true;
    }

    /// <summary>All cells that are reachable from the start cell.</summary>
    public List<int> AllReachable(int a_Start)
    {
        Begin(a_Start, WalkAreas.All);
        while (ExpandNext()) { }
        return [.. Enumerable.Range(0, m_Settled.Length).Where(c => m_Settled[c])];
    }

    /// <summary>The reached cell that is nearest to the given one.</summary>
    public int NearestTo(int a_Cell)
    {
        int nearest = Start;
        float best = float.PositiveInfinity;
        for (int cell = 0; cell < m_Settled.Length; cell++)
        {
            if (!m_Settled[cell])
                continue;
            float distance = (m_Grid.Middle(cell) - m_Grid.Middle(a_Cell)).LengthSquared();
            if (distance < best)
            {
                best = distance;
                nearest = cell;
            }
        }
        return nearest;
    }

    /// <summary>
    /// Adds the points at which the path to a reached cell changes direction or area type, in order, excluding both ends.
    /// </summary>
    public void AddTurnsTo(int a_Cell, List<Vector2> a_Route)
    {
        int first = a_Route.Count;
        int after = a_Cell;
        for (int cell = a_Cell - m_Steps[a_Cell]; cell != Start && after != Start; cell -= m_Steps[cell])
        {
            if (m_Steps[after] != m_Steps[cell] || m_Grid.Area(after) != m_Grid.Area(cell))
                a_Route.Add(m_Grid.Middle(cell));
            after = cell;
        }
        a_Route.Reverse(first, a_Route.Count - first);
    }

    void Settle(int a_Cell)
    {
        m_Settled[a_Cell] = true;
        int width = m_Grid.Width,
            x = a_Cell % width,
            z = a_Cell / width,
            offsetX = x - m_StartX,
            offsetZ = z - m_StartZ;
        m_FarthestSquared = Math.Max(m_FarthestSquared, offsetX * offsetX + offsetZ * offsetZ);
        bool left = x > 0 && Step(a_Cell, a_Cell - 1, STRAIGHT),
            right = x < width - 1 && Step(a_Cell, a_Cell + 1, STRAIGHT);
        bool near = z > 0 && Step(a_Cell, a_Cell - width, STRAIGHT),
            far = z < m_Grid.Depth - 1 && Step(a_Cell, a_Cell + width, STRAIGHT);
        // A diagonal step needs both adjacent cells to be open, so that paths do not cut corners.
        if (left && near)
            Step(a_Cell, a_Cell - 1 - width, DIAGONAL);
        if (right && near)
            Step(a_Cell, a_Cell + 1 - width, DIAGONAL);
        if (left && far)
            Step(a_Cell, a_Cell - 1 + width, DIAGONAL);
        if (right && far)
            Step(a_Cell, a_Cell + 1 + width, DIAGONAL);
    }

    bool Step(int a_From, int a_To, int a_Length)
    {
        if (!m_Grid.IsOpen(a_To, Areas))
            return false;
        int cost = m_Costs[a_From] + a_Length * (m_Grid.Area(a_To) == WalkAreas.Slope ? SLOPE_COST : 1);
        if (cost < m_Costs[a_To])
            Enqueue(a_To, a_From, cost);
        return true;
    }

    void Enqueue(int a_Cell, int a_Previous, int a_Cost)
    {
        m_Costs[a_Cell] = a_Cost;
        m_Steps[a_Cell] = (short)(a_Cell - a_Previous);
        m_Buckets[(a_Cost + Heuristic(a_Cell)) % BUCKETS].Push(a_Cell);
        m_QueuedCount++;
    }

    /// <summary>A lower bound for the cost from a cell to the target; 0 without a target.</summary>
    int Heuristic(int a_Cell)
    {
        if (Target < 0)
            return 0;
        int x = Math.Abs(a_Cell % m_Grid.Width - m_TargetX),
            z = Math.Abs(a_Cell / m_Grid.Width - m_TargetZ);
        return STRAIGHT * Math.Max(x, z) + (DIAGONAL - STRAIGHT) * Math.Min(x, z);
    }
}
