using System.Numerics;

namespace Pobbles.Engine;

/// <summary>Kinds of ground on which agents walk.</summary>
[Flags]
public enum WalkAreas
{
    None = 0,

    /// <summary>Open ground, where one can also stand.</summary>
    Walkable = 1,

    /// <summary>The slopes between two levels: to be climbed where it saves a long way round.</summary>
    Slope = 2,
    All = Walkable | Slope,
}

/// <summary>The ground of a scene, cut into squares, with what blocks them at the moment. Seen from above: x and z.</summary>
public sealed partial class WalkGrid
{
    public const float CELL = .5f;
    const float ROOM = .4f; // that agents keep from what blocks their way

    readonly Vector2 m_Corner;
    readonly WalkAreas[] m_Areas;
    readonly float[] m_Heights;
    readonly byte[] m_Blocked;

    public WalkGrid(Vector2 a_Least, Vector2 a_Most, Func<Vector2, (WalkAreas Area, float Height)> a_Ground)
    {
        m_Corner = a_Least;
        Width = (int)MathF.Ceiling((a_Most.X - a_Least.X) / CELL) + 1;
        Depth = (int)MathF.Ceiling((a_Most.Y - a_Least.Y) / CELL) + 1;
        m_Areas = new WalkAreas[Width * Depth];
        m_Heights = new float[Width * Depth];
        m_Blocked = new byte[Width * Depth];
        for (int i = 0; i < m_Areas.Length; i++)
            (m_Areas[i], m_Heights[i]) = a_Ground(Middle(i));
        CloseOffPockets();
    }

    /// <summary>Only the largest connected stretch counts as ground, or somebody who is put down elsewhere could never leave.</summary>
    void CloseOffPockets()
    {
        WalkFlood flood = new(this);
        int[] stretches = new int[Count];
        List<int> sizes = [0];
        for (int cell = 0; cell < Count; cell++)
        {
            if (stretches[cell] > 0 || m_Areas[cell] == WalkAreas.None)
                continue;
            List<int> stretch = flood.Everywhere(cell);
            foreach (int reached in stretch)
                stretches[reached] = sizes.Count;
            sizes.Add(stretch.Count);
        }
        int largest = sizes.IndexOf(sizes.Max());
        for (int cell = 0; cell < Count; cell++)
        {
            if (stretches[cell] != largest)
                m_Areas[cell] = WalkAreas.None;
        }
    }

    internal int Width { get; }
    internal int Depth { get; }
    internal int Count => m_Areas.Length;

    /// <summary>Grows whenever something begins or ceases to block the way.</summary>
    internal int Version { get; private set; }

    internal Vector2 Middle(int a_Cell) => m_Corner + new Vector2(a_Cell % Width, a_Cell / Width) * CELL;

    /// <summary>The square in which a place lies, or -1.</summary>
    internal int CellAt(Vector2 a_Place)
    {
        Vector2 at = (a_Place - m_Corner) / CELL + new Vector2(.5f);
        return at.X >= 0 && at.Y >= 0 && at.X < Width && at.Y < Depth ? (int)at.X + (int)at.Y * Width : -1;
    }

    internal WalkAreas Area(int a_Cell) => m_Areas[a_Cell];

    internal bool IsOpen(int a_Cell, WalkAreas a_Areas) => (m_Areas[a_Cell] & a_Areas) != 0 && m_Blocked[a_Cell] == 0;

    internal bool IsOpen(Vector2 a_Place, WalkAreas a_Areas) => CellAt(a_Place) is >= 0 and int cell && IsOpen(cell, a_Areas);

    internal float Height(Vector2 a_Place) => CellAt(a_Place) is >= 0 and int cell ? m_Heights[cell] : 0;

    internal Vector3 OnGround(Vector2 a_Place) => new(a_Place.X, Height(a_Place), a_Place.Y);

    /// <summary>The nearest open place within a distance: the place itself, or the middle of a square.</summary>
    internal Vector2? Nearest(Vector2 a_Place, float a_Within, WalkAreas a_Areas)
    {
        if (IsOpen(a_Place, a_Areas))
            return a_Place;
        Vector2? nearest = null;
        float best = a_Within * a_Within;
        Vector2 reach = new(a_Within),
            from = (a_Place - reach - m_Corner) / CELL,
            to = (a_Place + reach - m_Corner) / CELL;
        for (int z = Math.Max(0, (int)from.Y); z <= Math.Min(Depth - 1, to.Y); z++)
        {
            for (int x = Math.Max(0, (int)from.X); x <= Math.Min(Width - 1, to.X); x++)
            {
                int cell = x + z * Width;
                float distance = Vector2.DistanceSquared(Middle(cell), a_Place);
                if (distance <= best && IsOpen(cell, a_Areas))
                    (best, nearest) = (distance, Middle(cell));
            }
        }
        return nearest;
    }

    /// <summary>Whether one can walk straight from one place to the other, on the kinds of ground that the first and last stretch have.</summary>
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

    /// <summary>The squares that a box covers, with room for those who pass it.</summary>
    internal List<int> Covered(Solid3 a_Box)
    {
        Vector2 centre = new(a_Box.Centre.X, a_Box.Centre.Z),
            right = new(a_Box.Right.X, a_Box.Right.Z),
            ahead = new(a_Box.Ahead.X, a_Box.Ahead.Z);
        float halfWidth = right.Length() + ROOM,
            halfDepth = ahead.Length() + ROOM,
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
                Vector2 way = Middle(x + z * Width) - centre;
                if (MathF.Abs(Vector2.Dot(way, along)) < halfWidth && MathF.Abs(Vector2.Dot(way, across)) < halfDepth)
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
