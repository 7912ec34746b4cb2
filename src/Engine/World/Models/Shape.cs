using System.Numerics;
using System.Runtime.CompilerServices;

namespace Pobbles.Engine;

/// <summary>Triangles as plain arrays, at most 65,536 points. A colour's fourth byte is how open the place is, for soft shade; on the ground, how solid the colour is.</summary>
public sealed record MeshData(Vector3[] Points, Vector3[] Normals, uint[] Colours, ushort[] Triangles)
{
    public static uint Pack(Vector3 a_Colour, float a_Fourth)
    {
        static uint Byte(float a_Share) => (uint)Math.Clamp((int)(a_Share * 255 + .5f), 0, 255);
        return Byte(a_Colour.X) | Byte(a_Colour.Y) << 8 | Byte(a_Colour.Z) << 16 | Byte(a_Fourth) << 24;
    }
}

/// <summary>What moves as one in a model.</summary>
/// <param name="Pivot">The part's middle.</param>
/// <param name="Twin">The mirrored one of a pair.</param>
public sealed record ShapePart(string Name, Vector3 Pivot, bool Twin, MeshData Mesh);

/// <summary>A model that was built from its text. The face looks along +Z as written; <see cref="Placement"/> turns it into the world.</summary>
public sealed class Shape
{
    /// <summary>No model moves in more parts than that.</summary>
    public const int MOST_PARTS = 32;

    /// <summary>Things show their face to somebody who looks along +Z.</summary>
    static readonly Matrix4x4 s_Facing = Matrix4x4.CreateScale(1, 1, -1);

    /// <summary>What walks shows its face to where it goes.</summary>
    static readonly Matrix4x4 s_Walking = Matrix4x4.CreateScale(-1, 1, 1);

    readonly Solid[] m_Solids;

    /// <summary>For each part of a face: the parts that are seen with it, and all of which these take the place; one bit a part.</summary>
    readonly Dictionary<string, (uint Own, uint Group)> m_Faces = [];

    internal Shape(
        string a_Name,
        IReadOnlyList<string> a_Kinds,
        bool a_Walks,
        IReadOnlyList<string[]> a_Faces,
        ShapePart[] a_Parts,
        Solid[] a_Solids
    )
    {
        (Name, Kinds, Parts, m_Solids) = (a_Name, a_Kinds, a_Parts, a_Solids);
        uint Bits(IEnumerable<string> a_Names) =>
            a_Parts
                .Index()
                .Where(p => a_Names.Contains(p.Item.Name))
                .Aggregate(0u, (a_Bits, a_Part) => a_Bits | 1u << a_Part.Index);
        foreach (string[][] group in a_Faces.Select(g => g.Select(f => f.Split('+')).ToArray()))
        {
            foreach (string[] face in group)
            {
                foreach (string name in face)
                    m_Faces[name] = (Bits(face), Bits(group.SelectMany(f => f)));
            }

            AtRest = Show(AtRest, group[0][0]);
        }
        Placement = a_Walks ? s_Walking : s_Facing;
        Walks = a_Walks;
        (Low, High) = (new(float.MaxValue), new(float.MinValue));
        foreach (Solid solid in a_Solids)
        {
            (Low, High) = (Vector3.Min(Low, solid.Low), Vector3.Max(High, solid.High));
            // What spreads above the ground darkens it less than what stands on it.
            foreach (Vector3 point in solid.Points)
            {
                float weight = point.Y < .5f ? 1 : .38f;
                Foot = Vector2.Max(Foot, new Vector2(MathF.Abs(point.X), MathF.Abs(point.Z)) * weight);
            }
            solid.Points = [];
            solid.Triangles = [];
            solid.Normals = [];
        }
    }

    public string Name { get; }

    /// <summary>The model's name, then those of the models that it builds on.</summary>
    public IReadOnlyList<string> Kinds { get; }
    public IReadOnlyList<ShapePart> Parts { get; }

    /// <summary>The parts that are seen while nothing else is asked for, one bit each: one pair of eyes, one mouth.</summary>
    public uint AtRest { get; } = uint.MaxValue;
    public bool Walks { get; }

    /// <summary>Whether it darkens the ground under it.</summary>
    public bool Shadow { get; internal init; } = true;
    public Vector3 Low { get; }
    public Vector3 High { get; }

    /// <summary>Half the width and depth of the shadow under it.</summary>
    public Vector2 Foot { get; }

    /// <summary>From the space in which the model is written to that of its object.</summary>
    public Matrix4x4 Placement { get; }

    /// <summary>The parts that are seen when those eyes or that mouth take the place of the others. A face that the model does not have changes nothing.</summary>
    public uint Show(uint a_Shown, string a_Face) =>
        m_Faces.TryGetValue(a_Face, out (uint Own, uint Group) face) ? a_Shown & ~face.Group | face.Own : a_Shown;

    /// <summary>How far a point is from the model, both as written.</summary>
    public float Distance(Vector3 a_Point) => Distance(m_Solids, a_Point, -1);

    /// <summary>How far a point is from the nearest solid, or the longest distance that matters. It runs ten thousand times for a model: the first ones are built when the program has just started, and cannot wait until it is found worth optimising.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    internal static float Distance(ReadOnlySpan<Solid> a_Solids, Vector3 a_Point, int a_Part, float a_Longest = float.MaxValue)
    {
        float best = a_Longest;
        for (int i = 0; i < a_Solids.Length; i++)
        {
            Solid solid = a_Solids[i];
            if (solid.StuckOn || a_Part >= 0 && solid.Part != 0 && solid.Part != a_Part)
                continue;
            // The way to its box is never longer than that to the solid.
            if ((a_Point - Vector3.Clamp(a_Point, solid.Low, solid.High)).Length() < best)
                best = MathF.Min(best, solid.Distance(a_Point));
        }
        return best;
    }

    /// <summary>Where a ray meets the model, as written; none when it passes by further than the reach.</summary>
    internal float? Hit(Vector3 a_From, Vector3 a_Direction, float a_Reach)
    {
        float start = 0,
            end = float.MaxValue;
        Vector3 low = Low - new Vector3(a_Reach),
            high = High + new Vector3(a_Reach);
        for (int i = 0; i < 3; i++)
        {
            float one = (low[i] - a_From[i]) / a_Direction[i],
                other = (high[i] - a_From[i]) / a_Direction[i];
            if (float.IsNaN(one) || float.IsNaN(other))
                continue;
            (start, end) = (MathF.Max(start, MathF.Min(one, other)), MathF.Min(end, MathF.Max(one, other)));
        }
        if (start > end)
            return null;
        for (int i = 0; i < 96 && start <= end; i++)
        {
            float gap = Distance(a_From + a_Direction * start) - a_Reach;
            if (gap < .01f)
                return start;
            start += gap * .9f;
        }
        return null;
    }
}
