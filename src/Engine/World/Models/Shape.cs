using System.Numerics;

namespace Pobbles.Engine;

/// <summary>
/// A triangle mesh of at most 65,536 vertices. Vertex alpha is ambient occlusion for models and opacity for the ground. Each normal
/// is packed into four signed bytes, the last of them free for the renderer.
/// </summary>
public sealed record MeshData(Vector3[] Points, uint[] Normals, uint[] Colours, ushort[] Triangles)
{
    public static uint PackColour(Vector3 a_Colour, float a_Alpha)
    {
        static uint Byte(float a_Value) => (uint)Math.Clamp((int)(a_Value * 255 + .5f), 0, 255);
        return Byte(a_Colour.X) | Byte(a_Colour.Y) << 8 | Byte(a_Colour.Z) << 16 | Byte(a_Alpha) << 24;
    }

    /// <param name="a_Normal">Each component is from -1 to 1.</param>
    public static uint PackNormal(Vector3 a_Normal)
    {
        static uint Byte(float a_Value) => (byte)(sbyte)MathF.Round(a_Value * 127);
        return Byte(a_Normal.X) | Byte(a_Normal.Y) << 8 | Byte(a_Normal.Z) << 16;
    }

    /// <summary>Appends meshes to each other. Together they must not have too many vertices.</summary>
    public static MeshData Join(MeshData[] a_Meshes)
    {
        if (a_Meshes.Length == 1)
            return a_Meshes[0];
        int count = a_Meshes.Sum(a_Mesh => a_Mesh.Points.Length);
        MeshData joined = new(new Vector3[count], new uint[count], new uint[count], JoinTriangles(a_Meshes));
        int first = 0;
        foreach (MeshData mesh in a_Meshes)
        {
            mesh.Points.CopyTo(joined.Points, first);
            mesh.Normals.CopyTo(joined.Normals, first);
            mesh.Colours.CopyTo(joined.Colours, first);
            first += mesh.Points.Length;
        }
        return joined;
    }

    /// <summary>The triangles of the joined meshes.</summary>
    internal static ushort[] JoinTriangles(MeshData[] a_Meshes)
    {
        if (a_Meshes.Length == 1)
            return a_Meshes[0].Triangles;
        ushort[] triangles = new ushort[a_Meshes.Sum(a_Mesh => a_Mesh.Triangles.Length)];
        int first = 0,
            corner = 0;
        foreach (MeshData mesh in a_Meshes)
        {
            foreach (ushort index in mesh.Triangles)
                triangles[corner++] = (ushort)(first + index);
            first += mesh.Points.Length;
        }
        return triangles;
    }
}

/// <summary>A rigid part of a model that can be animated.</summary>
/// <param name="Pivot">The point about which the part turns; unless authored, the centre of its bounds.</param>
/// <param name="Twin">True for the mirrored part of a pair.</param>
public sealed record ShapePart(string Name, Vector3 Pivot, bool Twin, MeshData Mesh, PartMovement? Movement = null);

/// <summary>A built model. It faces +Z in model space; <see cref="Placement"/> converts that to its object's space.</summary>
public sealed class Shape
{
    /// <summary>The maximum number of parts, because part masks have 32 bits.</summary>
    public const int MAX_PARTS = 32;

    /// <summary>Static models face a camera that looks along +Z.</summary>
    static readonly Matrix4x4 s_Facing = Matrix4x4.CreateScale(1, 1, -1);

    /// <summary>Walking models face their object's forward direction.</summary>
    static readonly Matrix4x4 s_Walking = Matrix4x4.CreateScale(-1, 1, 1);

    /// <summary>What rays can hit: the bounds and signed distance function of one solid.</summary>
    readonly record struct Target(Vector3 Low, Vector3 High, Func<Vector3, float> Distance);

    readonly Target[] m_Targets;

    /// <summary>
    /// For each face part: the mask of the parts shown with it, and the mask of its whole group of alternatives.
    /// </summary>
    readonly Dictionary<string, (uint Own, uint Group)> m_Faces = [];

    internal Shape(
        string a_Name,
        IReadOnlyList<string> a_Kinds,
        bool a_Walks,
        IReadOnlyList<string[]> a_Faces,
        ShapePart[] a_Parts,
        IReadOnlyList<Solid> a_Solids,
        bool a_CanBeHit
    )
    {
        Name = a_Name;
        Kinds = a_Kinds;
        Parts = a_Parts;
        m_Targets = a_CanBeHit ? [.. a_Solids.Where(s => !s.StuckOn).Select(s => new Target(s.Low, s.High, s.Distance))] : [];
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
        MovingParts = a_Parts
            .Index()
            .Where(p => p.Item.Movement != null)
            .Aggregate(0u, (a_Bits, a_Part) => a_Bits | 1u << a_Part.Index);
        Triangles = a_Parts.Sum(a_Part => a_Part.Mesh.Triangles.Length) / 3;
        Placement = a_Walks ? s_Walking : s_Facing;
        Walks = a_Walks;
        Low = new(float.MaxValue);
        High = new(float.MinValue);
        foreach (Solid solid in a_Solids)
        {
            Low = Vector3.Min(Low, solid.Low);
            High = Vector3.Max(High, solid.High);
            // Overhanging geometry widens the shadow less than geometry near the ground.
            foreach (Vector3 point in solid.Points)
            {
                float weight = point.Y < .5f ? 1 : .38f;
                Foot = Vector2.Max(Foot, new Vector2(MathF.Abs(point.X), MathF.Abs(point.Z)) * weight);
            }
        }
    }

    public string Name { get; }

    /// <summary>The model's name followed by the names of its base models.</summary>
    public IReadOnlyList<string> Kinds { get; }
    public IReadOnlyList<ShapePart> Parts { get; }

    /// <summary>The mask of the parts that are visible by default, with one pair of eyes and one mouth.</summary>
    public uint AtRest { get; } = uint.MaxValue;
    public bool Walks { get; }
    public int Triangles { get; }

    /// <summary>Whether the model has a shadow on the ground.</summary>
    public bool Shadow { get; internal init; } = true;
    public float Opacity { get; internal init; } = 1;
    public Chimney[] Chimneys { get; internal init; } = [];

    /// <summary>The mask of the parts that move by themselves.</summary>
    public uint MovingParts { get; }
    public Vector3 Low { get; }
    public Vector3 High { get; }

    /// <summary>Half the width and depth of the shadow under it.</summary>
    public Vector2 Foot { get; }

    /// <summary>The transform from model space to the object's local space.</summary>
    public Matrix4x4 Placement { get; }

    /// <summary>The index of the first part of that name, or -1.</summary>
    public int IndexOf(string a_Part)
    {
        for (int i = 0; i < Parts.Count; i++)
        {
            if (Parts[i].Name == a_Part)
                return i;
        }
        return -1;
    }

    /// <summary>
    /// Returns the mask with a face (eyes or mouth) replacing the others of its group. An unknown face changes nothing.
    /// </summary>
    public uint Show(uint a_Shown, string a_Face) =>
        m_Faces.TryGetValue(a_Face, out (uint Own, uint Group) face) ? a_Shown & ~face.Group | face.Own : a_Shown;

    /// <summary>The signed distance from a point in model space to the model.</summary>
    float Distance(Vector3 a_Point)
    {
        float best = float.MaxValue;
        foreach (ref readonly Target target in m_Targets.AsSpan())
        {
            // The distance to the bounding box is a cheap lower bound.
            if ((a_Point - Vector3.Clamp(a_Point, target.Low, target.High)).Length() < best)
                best = MathF.Min(best, target.Distance(a_Point));
        }
        return best;
    }

    /// <summary>
    /// Ray marches in model space. Returns the distance to the hit, or null if the ray misses by more than a_Reach. Only the usual
    /// level of detail can be hit.
    /// </summary>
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
            start = MathF.Max(start, MathF.Min(one, other));
            end = MathF.Min(end, MathF.Max(one, other));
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
