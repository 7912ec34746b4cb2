/*
 * Turns lists of points into clean closed polygons, then measures, offsets and triangulates them.
 * Tidy comes first, directly or through Smooth, because Outwards, Inset and Fill give correct
 * results only for the counter-clockwise winding it establishes. The last vertex joins the first
 * implicitly, so indices wrap around and the first point must not be repeated at the end. Nothing
 * is kept between calls.
 */
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Pobbles.Engine;

/// <summary>Closed 2D polygons with counter-clockwise winding.</summary>
static class Outline
{
    /// <summary>A smooth closed outline through the points.</summary>
    public static List<Vector2> Smooth(IReadOnlyList<float[]> a_Points, float a_Gap, int a_Steps = 12) =>
        Tidy(Curve.Smooth(a_Points, true, a_Gap, a_Steps));

    public static List<Vector2> Tidy(IReadOnlyList<float[]> a_Points)
    {
        List<Vector2> line = new();
        foreach (float[] point in a_Points)
        {
            Vector2 place = new(point[0], point[1]);
            if (line.Count == 0 || (line[^1] - place).Length() > 1e-4f)
                line.Add(place);
        }
        // An explicitly closed input would leave a zero-length closing edge, which Outwards cannot
        // normalize.
        if (line.Count > 2 && (line[0] - line[^1]).Length() < 1e-4f)
            line.RemoveAt(line.Count - 1);
        if (Area(line) < 0)
            line.Reverse();
        return line;
    }

    /// <summary>
    /// Half the sum of the edge cross products, positive for counter-clockwise winding. The unit
    /// square from (0,0) through (1,0) gives (0 + 1 + 1 + 0) / 2 = 1.
    /// </summary>
    public static float Area(List<Vector2> a_Line)
    {
        float sum = 0;
        for (int i = 0; i < a_Line.Count; i++)
            sum += Cross(a_Line[i], a_Line[(i + 1) % a_Line.Count]);
        return sum / 2;
    }

    /// <summary>
    /// The centroid of the enclosed area, not the mean of the vertices. The sum is twice the signed
    /// area, so either winding works, but the area must not be zero.
    /// </summary>
    public static Vector2 Centre(List<Vector2> a_Line)
    {
        float sum = 0;
        Vector2 centre = Vector2.Zero;
        for (int i = 0; i < a_Line.Count; i++)
        {
            Vector2 from = a_Line[i];
            Vector2 to = a_Line[(i + 1) % a_Line.Count];
            float weight = Cross(from, to);
            sum += weight;
            centre += (from + to) * weight;
        }
        return centre / (3 * sum);
    }

    /// <summary>The outward mitre vector at a vertex; it is longer at sharp corners.</summary>
    public static Vector2 Outwards(List<Vector2> a_Line, int a_Index)
    {
        int count = a_Line.Count;
        Vector2 before = Vector2.Normalize(a_Line[a_Index] - a_Line[(a_Index + count - 1) % count]);
        Vector2 after = Vector2.Normalize(a_Line[(a_Index + 1) % count] - a_Line[a_Index]);
        Vector2 middle = new(before.Y + after.Y, -before.X - after.X);
        middle /= MathF.Max(middle.Length(), 1e-4f);
        // Dividing by the cosine of half the turn moves both adjacent edges by one full unit. A
        // square corner gives 1 / .707 = 1.41; the floor of .6 caps spikes at about 1.67.
        return middle / MathF.Max(middle.X * before.Y - middle.Y * before.X, .6f);
    }

    /// <summary>
    /// Keeps the number and order of vertices, so index i matches in both outlines. A negative a_By
    /// grows the outline.
    /// </summary>
    public static List<Vector2> Inset(List<Vector2> a_Line, float a_By) =>
        [.. a_Line.Select((p, i) => p - Outwards(a_Line, i) * a_By)];

    /// <summary>
    /// The signed distance to the outline, negative inside. For a lathe profile, the closing edge along the axis is ignored.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static float Distance(ReadOnlySpan<Vector2> a_Line, Vector2 a_Point, bool a_Profile = false)
    {
        float best = float.MaxValue;
        bool inside = false;
        for (int i = 0, j = a_Line.Length - 1; i < a_Line.Length; j = i++)
        {
            Vector2 edge = a_Line[j] - a_Line[i],
                from = a_Point - a_Line[i];
            // At i = 0, j is the last vertex, so this is the closing edge. It still counts in the
            // inside test below.
            if (!a_Profile || i != 0)
            {
                Vector2 off = from - edge * Math.Clamp(Vector2.Dot(from, edge) / MathF.Max(edge.LengthSquared(), 1e-9f), 0, 1);
                best = MathF.Min(best, off.LengthSquared());
            }
            // Toggles for each edge crossed by a ray towards +X. The edge's ends lie on different
            // sides of the ray, so edge.Y is not zero.
            if (a_Line[i].Y > a_Point.Y != a_Line[j].Y > a_Point.Y && a_Point.X < edge.X * from.Y / edge.Y + a_Line[i].X)
                inside = !inside;
        }
        return inside ? -MathF.Sqrt(best) : MathF.Sqrt(best);
    }

    /// <summary>Triangulates an outline by ear clipping, taking the ear with the shortest diagonal first.</summary>
    public static List<(int, int, int)> Fill(List<Vector2> a_Line)
    {
        List<int> left = Enumerable.Range(0, a_Line.Count).ToList();
        List<(int, int, int)> filled = new();
        bool Left(int a_From, int a_To, int a_Point) =>
            Cross(a_Line[a_To] - a_Line[a_From], a_Line[a_Point] - a_Line[a_From]) >= 0;
        for (int stuck = 0; left.Count > 3 && stuck < left.Count * 2; )
        {
            int best = -1;
            float shortest = float.MaxValue;
            for (int i = 0; i < left.Count; i++)
            {
                int x = left[(i + left.Count - 1) % left.Count],
                    y = left[i],
                    z = left[(i + 1) % left.Count];
                // Reflex and straight corners cannot be ears.
                if (Cross(a_Line[y] - a_Line[x], a_Line[z] - a_Line[x]) <= 1e-9f)
                    continue;
                float across = (a_Line[x] - a_Line[z]).LengthSquared();
                if (across >= shortest)
                    continue;
                if (left.Exists(k => k != x && k != y && k != z && Left(x, y, k) && Left(y, z, k) && Left(z, x, k)))
                    continue;
                best = i;
                shortest = across;
            }
            if (best < 0)
            {
                // Without an ear, a vertex is dropped with no triangle so that the loop can go on;
                // stuck limits how often.
                left.RemoveAt(stuck++ % left.Count);
                continue;
            }
            filled.Add((left[(best + left.Count - 1) % left.Count], left[best], left[(best + 1) % left.Count]));
            left.RemoveAt(best);
        }
        if (left.Count == 3)
            filled.Add((left[0], left[1], left[2]));
        return filled;
    }

    static float Cross(Vector2 a_From, Vector2 a_To) => a_From.X * a_To.Y - a_From.Y * a_To.X;
}
