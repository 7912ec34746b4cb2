using System.Numerics;
using System.Runtime.CompilerServices;

namespace Pobbles.Engine;

/// <summary>One primitive of a model: its triangle mesh and its signed distance function.</summary>
sealed class Solid
{
    /// <summary>
    /// Faces that meet at less than 55 degrees are shaded smoothly, so a single bevel makes an edge look round.
    /// </summary>
    static readonly float CREASE = MathF.Cos(55 * MathF.PI / 180);

    public List<Vector3> Points = [];
    public List<int> Triangles = [];
    public List<Vector3> Normals = [];

    /// <summary>The signed distance function, used for ambient occlusion, decals and picking.</summary>
    public Func<Vector3, float> Distance = _ => float.MaxValue;
    public Vector3 Colour,
        TopColour,
        Low,
        High;
    public int Part;

    /// <summary>True for a decal on other solids. It does not occlude them.</summary>
    public bool StuckOn;

    /// <summary>Glows at night, like windows, fires and lanterns.</summary>
    public bool Glows;

    public void Triangle(int a_1, int a_2, int a_3)
    {
        if (a_1 == a_2 || a_2 == a_3 || a_1 == a_3)
            return;
        Triangles.Add(a_1);
        Triangles.Add(a_2);
        Triangles.Add(a_3);
    }

    /// <summary>Adds a surface from a function of two indices: around the axis, and along it from pole to pole.</summary>
    public void Skin(int a_Around, int a_Along, Func<int, int, Vector3> a_Point)
    {
        int first = Points.Count;
        for (int along = 0; along <= a_Along; along++)
        {
            for (int around = 0; around < a_Around; around++)
                Points.Add(a_Point(around, along));
        }

        for (int along = 0; along < a_Along; along++)
        {
            for (int around = 0; around < a_Around; around++)
            {
                int here = first + along * a_Around + around,
                    next = first + along * a_Around + (around + 1) % a_Around;
                Triangle(here, here + a_Around, next);
                Triangle(next, here + a_Around, next + a_Around);
            }
        }
    }

    /// <summary>Flips the winding if the triangles face inwards.</summary>
    public Solid Orient()
    {
        float volume = 0;
        for (int i = 0; i < Triangles.Count; i += 3)
            volume += Vector3.Dot(Points[Triangles[i]], Vector3.Cross(Points[Triangles[i + 1]], Points[Triangles[i + 2]]));
        if (volume < 0)
            Triangles.Reverse();
        return this;
    }

    public Solid Copy() =>
        new()
        {
            Points = [.. Points],
            Triangles = [.. Triangles],
            Distance = Distance,
            Colour = Colour,
            TopColour = TopColour,
            Part = Part,
            StuckOn = StuckOn,
            Glows = Glows,
        };

    /// <summary>
    /// Applies a rotation, translation and uniform scale (a_Size), keeping normals, bounds and distances valid.
    /// </summary>
    public void Move(in Matrix4x4 a_By, float a_Size = 1)
    {
        if (a_By.IsIdentity)
            return;
        for (int i = 0; i < Points.Count; i++)
            Points[i] = Vector3.Transform(Points[i], a_By);
        for (int i = 0; i < Normals.Count; i++)
            Normals[i] = Vector3.Normalize(Vector3.TransformNormal(Normals[i], a_By));
        UpdateBounds();
        Matrix4x4.Invert(a_By, out Matrix4x4 inverse);
        Func<Vector3, float> distance = Distance;
        Distance = p => distance(Vector3.Transform(p, inverse)) * a_Size;
    }

    /// <summary>Mirrors the solid in x.</summary>
    public void Mirror()
    {
        for (int i = 0; i < Points.Count; i++)
            Points[i] *= new Vector3(-1, 1, 1);
        Triangles.Reverse();
        Func<Vector3, float> distance = Distance;
        Distance = p => distance(p * new Vector3(-1, 1, 1));
    }

    /// <summary>Shears the solid along x, increasingly towards the top.</summary>
    public void Lean(float a_By)
    {
        float top = Points.Max(p => p.Y);
        Vector3 Offset(float a_Height) => new(a_By * MathF.Pow(Math.Clamp(a_Height / top, 0, 1), 2), 0, 0);
        for (int i = 0; i < Points.Count; i++)
            Points[i] += Offset(Points[i].Y);
        Func<Vector3, float> distance = Distance;
        Distance = p => distance(p - Offset(p.Y));
    }

    /// <summary>Wraps a flat solid around the y axis, like a cape. A flare widens it towards the bottom.</summary>
    public void Bend(float a_Radius, float a_Flare)
    {
        for (int i = 0; i < Points.Count; i++)
        {
            Vector3 point = Points[i];
            float radius = a_Radius - a_Flare * point.Y + point.Z,
                angle = point.X / a_Radius;
            Points[i] = new(radius * MathF.Sin(angle), point.Y, radius * MathF.Cos(angle));
        }
    }

    void UpdateBounds()
    {
        Low = new(float.MaxValue);
        High = new(float.MinValue);
        foreach (Vector3 point in Points)
        {
            Low = Vector3.Min(Low, point);
            High = Vector3.Max(High, point);
        }
    }

    /// <summary>Computes the bounds and normals. Normals of smoothly joined faces are averaged, weighted by area.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Finish()
    {
        UpdateBounds();
        int count = Triangles.Count / 3;
        Vector3[] faces = new Vector3[count];
        Vector3[] directions = new Vector3[count];
        // Triangle corners that share a position form a linked list: first[position], then next[corner].
        int[] positions = new int[count * 3];
        int[] next = new int[count * 3];
        List<int> first = new(Points.Count);
        Dictionary<long, int> known = new(Points.Count);
        for (int i = count * 3 - 1; i >= 0; i--)
        {
            long key = PositionKey(Points[Triangles[i]]);
            if (!known.TryGetValue(key, out int position))
            {
                known[key] = position = first.Count;
                first.Add(-1);
            }
            positions[i] = position;
            next[i] = first[position];
            first[position] = i;
        }
        for (int i = 0; i < count; i++)
        {
            Vector3 corner = Points[Triangles[i * 3]];
            faces[i] = Vector3.Cross(Points[Triangles[i * 3 + 1]] - corner, Points[Triangles[i * 3 + 2]] - corner);
            float length = faces[i].Length();
            directions[i] = length > 1e-7f ? faces[i] / length : Vector3.Zero;
        }

        List<Vector3> points = new(Points.Count);
        List<Vector3> normals = new(Points.Count);
        List<int> triangles = new(count * 3);
        Dictionary<long, int> seen = new(Points.Count);
        for (int i = 0; i < count * 3; i++)
        {
            Vector3 direction = directions[i / 3];
            if (direction == Vector3.Zero)
                continue;
            Vector3 normal = Vector3.Zero;
            for (int other = first[positions[i]]; other >= 0; other = next[other])
            {
                if (Vector3.Dot(directions[other / 3], direction) > CREASE)
                    normal += faces[other / 3];
            }

            normal = Vector3.Normalize(normal);
            long key = (long)positions[i] << 24 | Pack(normal, 60, 8);
            if (!seen.TryGetValue(key, out int vertex))
            {
                seen[key] = vertex = points.Count;
                points.Add(Points[Triangles[i]]);
                normals.Add(normal);
            }
            triangles.Add(vertex);
        }
        Points = points;
        Normals = normals;
        Triangles = triangles;
    }

    static long PositionKey(Vector3 a_Point) => Pack(a_Point, 2000, 21);

    /// <summary>Quantises a vector to steps of 1 / a_Resolution and packs it with a_Bits bits per component.</summary>
    static long Pack(Vector3 a_Numbers, float a_Resolution, int a_Bits)
    {
        long Quantise(float a_Number) => (long)MathF.Round(a_Number * a_Resolution) & (1L << a_Bits) - 1;
        return Quantise(a_Numbers.X) | Quantise(a_Numbers.Y) << a_Bits | Quantise(a_Numbers.Z) << a_Bits * 2;
    }
}
