namespace Pobbles.Engine;

/// <summary>
/// The shortest ways from one square. Aimed at a target it hurries there; without an aim it spreads evenly, only as far as it is asked, and goes on
/// from there: many targets from one place then cost hardly more than one.
/// </summary>
internal sealed class WalkFlood
{
    const int STRAIGHT = 5;
    const int DIAGONAL = 7;
    const int CLIMB = 5; // times as costly as open ground
    const int BUCKETS = 64; // more than the costliest step
    const int UNKNOWN = int.MaxValue;

    readonly WalkGrid m_Grid;
    readonly int[] m_Costs,
        m_Before;
    readonly bool[] m_Settled;
    readonly Stack<int>[] m_Waiting = [.. Enumerable.Range(0, BUCKETS).Select(_ => new Stack<int>())];
    int m_Cost,
        m_Left,
        m_AimX,
        m_AimZ;

    public WalkFlood(WalkGrid a_Grid)
    {
        m_Grid = a_Grid;
        (m_Costs, m_Before, m_Settled) = (new int[a_Grid.Count], new int[a_Grid.Count], new bool[a_Grid.Count]);
    }

    public int Start { get; private set; } = -1;
    public WalkAreas Areas { get; private set; }
    public int Version { get; private set; }

    /// <summary>The square at which it is aimed, or -1.</summary>
    public int Aim { get; private set; }

    public void Begin(int a_Start, WalkAreas a_Areas, int a_Aim = -1)
    {
        (Start, Areas, Version, Aim, m_Left) = (a_Start, a_Areas, m_Grid.Version, a_Aim, 0);
        (m_AimX, m_AimZ) = (a_Aim % m_Grid.Width, a_Aim / m_Grid.Width);
        m_Cost = LeastTo(a_Start);
        Array.Fill(m_Costs, UNKNOWN);
        Array.Clear(m_Settled);
        foreach (Stack<int> waiting in m_Waiting)
            waiting.Clear();
        Wait(a_Start, a_Start, 0);
    }

    /// <summary>Whether a square can be reached.</summary>
    public bool Reaches(int a_Cell)
    {
        while (!m_Settled[a_Cell] && Spread()) { }
        return m_Settled[a_Cell];
    }

    /// <summary>Goes on to the next nearest square; false when there is none left.</summary>
    bool Spread()
    {
        if (m_Left == 0)
            return false;
        int cell;
        while (!m_Waiting[m_Cost % BUCKETS].TryPop(out cell))
            m_Cost++;
        m_Left--;
        if (!m_Settled[cell])
            Settle(cell);
        return true;
    }

    /// <summary>All squares that can be reached from one.</summary>
    public List<int> Everywhere(int a_Start)
    {
        Begin(a_Start, WalkAreas.All);
        while (Spread()) { }
        return [.. Enumerable.Range(0, m_Settled.Length).Where(c => m_Settled[c])];
    }

    /// <summary>The reachable square that lies nearest to one that is not.</summary>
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
                (best, nearest) = (distance, cell);
        }
        return nearest;
    }

    /// <summary>The squares in which the way to one that was reached turns or comes onto other ground, from the start on, without both ends.</summary>
    public List<int> TurnsTo(int a_Cell)
    {
        List<int> turns = [];
        int after = a_Cell;
        for (int cell = m_Before[a_Cell]; cell != Start && after != Start; (after, cell) = (cell, m_Before[cell]))
        {
            if (after - cell != cell - m_Before[cell] || m_Grid.Area(after) != m_Grid.Area(cell))
                turns.Add(cell);
        }
        turns.Reverse();
        return turns;
    }

    void Settle(int a_Cell)
    {
        m_Settled[a_Cell] = true;
        int width = m_Grid.Width,
            x = a_Cell % width,
            z = a_Cell / width;
        bool left = x > 0 && Step(a_Cell, a_Cell - 1, STRAIGHT),
            right = x < width - 1 && Step(a_Cell, a_Cell + 1, STRAIGHT);
        bool near = z > 0 && Step(a_Cell, a_Cell - width, STRAIGHT),
            far = z < m_Grid.Depth - 1 && Step(a_Cell, a_Cell + width, STRAIGHT);
        // Nobody squeezes round a corner.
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
        int cost = m_Costs[a_From] + a_Length * (m_Grid.Area(a_To) == WalkAreas.Slope ? CLIMB : 1);
        if (cost < m_Costs[a_To])
            Wait(a_To, a_From, cost);
        return true;
    }

    void Wait(int a_Cell, int a_Before, int a_Cost)
    {
        (m_Costs[a_Cell], m_Before[a_Cell]) = (a_Cost, a_Before);
        m_Waiting[(a_Cost + LeastTo(a_Cell)) % BUCKETS].Push(a_Cell);
        m_Left++;
    }

    /// <summary>What the rest of the way to the aim costs at least.</summary>
    int LeastTo(int a_Cell)
    {
        if (Aim < 0)
            return 0;
        int x = Math.Abs(a_Cell % m_Grid.Width - m_AimX),
            z = Math.Abs(a_Cell / m_Grid.Width - m_AimZ);
        return STRAIGHT * Math.Max(x, z) + (DIAGONAL - STRAIGHT) * Math.Min(x, z);
    }
}
