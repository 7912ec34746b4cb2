using System.Numerics;

namespace Pobbles.Engine;

/// <summary>The area types of walkable ground.</summary>
[Flags]
public enum WalkAreas
{
    None = 0,

    /// <summary>Level ground, on which agents may also stand.</summary>
    Walkable = 1,

    /// <summary>The slope between two terraces. It costs more, so agents climb it only to avoid a long detour.</summary>
    Slope = 2,
    All = Walkable | Slope,
}

/// <summary>
/// The scene's ground as a grid of cells, each with an area type, a height and an obstacle count. Vector2 positions are world x
/// and z.
/// </summary>
public sealed partial class WalkGrid
{
    public const float CELL = .5f;
    const float CLEARANCE = .4f; // distance that agents keep from obstacles

    readonly Vector2 m_Corner;
    readonly WalkAreas[] m_Areas;
    readonly float[] m_Heights;
    readonly byte[] m_Blocked;

    public WalkGrid(Vector2 a_Min, Vector2 a_Max, Func<Vector2, (WalkAreas Area, float Height)> a_Ground)
    {
        m_Corner = a_Min;
        Width = (int)MathF.Ceiling((a_Max.X - a_Min.X) / CELL) + 1;
        Depth = (int)MathF.Ceiling((a_Max.Y - a_Min.Y) / CELL) + 1;
        m_Areas = new WalkAreas[Width * Depth];
        m_Heights = new float[Width * Depth];
        m_Blocked = new byte[Width * Depth];
        for (int i = 0; i < m_Areas.Length; i++)
            (m_Areas[i], m_Heights[i]) = a_Ground(Middle(i));
        RemoveIsolatedRegions();
    }

    /// <summary>Keeps only the largest connected region walkable, so that no agent is placed where it cannot leave.</summary>
    void RemoveIsolatedRegions()
    {
        WalkFlood flood = new(this);
        int[] regions = new int[Count];
        List<int> sizes = [0];
        for (int cell = 0; cell < Count; cell++)
        {
            if (regions[cell] > 0 || m_Areas[cell] == WalkAreas.None)
                continue;
            List<int> region = flood.AllReachable(cell);
            foreach (int reached in region)
                regions[reached] = sizes.Count;
            sizes.Add(region.Count);
        }
        int largest = sizes.IndexOf(sizes.Max());
        for (int cell = 0; cell < Count; cell++)
        {
            if (regions[cell] != largest)
                m_Areas[cell] = WalkAreas.None;
        }
    }

    internal int Width { get; }
    internal int Depth { get; }
    internal int Count => m_Areas.Length;

    /// <summary>Incremented whenever cells are blocked or freed.</summary>
    internal int Version { get; private set; }

    internal Vector2 Middle(int a_Cell) => m_Corner + new Vector2(a_Cell % Width, a_Cell / Width) * CELL;

    /// <summary>The cell at a position, or -1 outside the grid.</summary>
    internal int CellAt(Vector2 a_Position)
    {
        Vector2 at = (a_Position - m_Corner) / CELL + new Vector2(.5f);
        return at.X >= 0 && at.Y >= 0 && at.X < Width && at.Y < Depth ? (int)at.X + (int)at.Y * Width : -1;
    }

    internal WalkAreas Area(int a_Cell) => m_Areas[a_Cell];

    internal bool IsOpen(int a_Cell, WalkAreas a_Areas) => (m_Areas[a_Cell] & a_Areas) != 0 && m_Blocked[a_Cell] == 0;

    internal bool IsOpen(Vector2 a_Position, WalkAreas a_Areas)
    {
        int cell = CellAt(a_Position);
        return cell >= 0 && IsOpen(cell, a_Areas);
    }

    internal float Height(Vector2 a_Position)
    {
        int cell = CellAt(a_Position);
        return cell >= 0 ? m_Heights[cell] : 0;
    }

    internal Vector3 OnGround(Vector2 a_Position) => new(a_Position.X, Height(a_Position), a_Position.Y);

    /// <summary>
    /// The position itself if it is open, else the centre of the nearest open cell within the distance, else null.
    /// </summary>
    internal Vector2? Nearest(Vector2 a_Position, float a_Within, WalkAreas a_Areas)
    {
        if (IsOpen(a_Position, a_Areas))
            return a_Position;
        Vector2? nearest = null;
        float best = a_Within * a_Within;
        Vector2 reach = new(a_Within),
            from = (a_Position - reach - m_Corner) / CELL,
            to = (a_Position + reach - m_Corner) / CELL;
        for (int z = Math.Max(0, (int)from.Y); z <= Math.Min(Depth - 1, to.Y); z++)
        {
            for (int x = Math.Max(0, (int)from.X); x <= Math.Min(Width - 1, to.X); x++)
            {
                int cell = x + z * Width;
                float distance = Vector2.DistanceSquared(Middle(cell), a_Position);
                if (distance <= best && IsOpen(cell, a_Areas))
                {
                    best = distance;
                    nearest = Middle(cell);
                }
            }
        }
        return nearest;
    }

    /// <summary>Whether the straight line between two positions crosses only open cells of the given area types.</summary>
    internal bool IsClear(Vector2 a_From, Vector2 a_To, WalkAreas a_Areas)
    {
        int steps = (int)MathF.Ceiling(Vector2.Distance(a_From, a_To) / (CELL * .45f));
        for (int i = 1; i < steps; i++)
        {
            if (!IsOpen(Vector2.Lerp(a_From, a_To, (float)i / steps), a_Areas))
                return false;
        }
        return true;
    }

    /// <summary>The cells that a box covers, including the clearance around it.</summary>
    internal List<int> Covered(Solid3 a_Box)
    {
        Vector2 centre = new(a_Box.Centre.X, a_Box.Centre.Z),
            right = new(a_Box.Right.X, a_Box.Right.Z),
            ahead = new(a_Box.Ahead.X, a_Box.Ahead.Z);
        float halfWidth = right.Length() + CLEARANCE,
            halfDepth = ahead.Length() + CLEARANCE,
            reach = halfWidth + halfDepth;
        Vector2 along = Vector2.Normalize(right == default ? Vector2.UnitX : right),
            across = new(-along.Y, along.X);
        Vector2 from = (centre - new Vector2(reach) - m_Corner) / CELL,
            to = (centre + new Vector2(reach) - m_Corner) / CELL;
        List<int> covered = [];
        for (int z = Math.Max(0, (int)from.Y); z <= Math.Min(Depth - 1, to.Y); z++)
        {
            for (int x = Math.Max(0, (int)from.X); x <= Math.Min(Width - 1, to.X); x++)
            {
                Vector2 offset = Middle(x + z * Width) - centre;
                if (MathF.Abs(Vector2.Dot(offset, along)) < halfWidth && MathF.Abs(Vector2.Dot(offset, across)) < halfDepth)
                    covered.Add(x + z * Width);
            }
        }
        return covered;
    }

    internal void Block(List<int> a_Cells)
    {
        foreach (int cell in a_Cells)
            m_Blocked[cell]++;
        Version++;
    }

    internal void Free(List<int> a_Cells)
    {
        foreach (int cell in a_Cells)
            m_Blocked[cell]--;
        Version++;
    }
}
