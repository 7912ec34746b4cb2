/*
 * Turns a few control points into a polyline in two passes. Smooth samples each span between
 * neighbouring points as a cubic whose tangents depend on the points before and after it, and
 * Simplify then thins the samples. The points must all have the same number of components, and
 * there must be at least one point.
 */
namespace Pobbles.Engine;

/// <summary>Catmull-Rom splines through points of any dimension. A repeated point makes a sharp corner.</summary>
static class Curve
{
    /// <summary>Samples the spline, then drops the points that are not needed to stay within a_Gap of it.</summary>
    public static List<float[]> Smooth(IReadOnlyList<float[]> a_Points, bool a_Closed, float a_Gap, int a_Steps = 12)
    {
        int count = a_Points.Count,
            spans = a_Closed ? count : count - 1;
        List<float[]> samples = new();
        // A closed curve wraps around, so with 4 points index -1 is point 3. An open one repeats
        // its end points, which gives it zero tangents there.
        float[] At(int a_Index) =>
            a_Closed ? a_Points[(a_Index % count + count) % count] : a_Points[Math.Clamp(a_Index, 0, count - 1)];
        for (int span = 0; span < spans; span++)
        {
            float[] before = At(span - 1);
            float[] from = At(span);
            float[] to = At(span + 1);
            float[] after = At(span + 2);
            // A repeated point makes a span without length, which adds no samples. Its neighbours
            // see the repetition as their 'before' or 'after' and get a zero tangent, hence the
            // corner.
            if (Distance(from, to) < 1e-5f)
                continue;
            // Centripetal tangents: no loops, no overshoot.
            float d1 = KnotInterval(before, from),
                d2 = KnotInterval(from, to),
                d3 = KnotInterval(to, after);
            // t stops short of 1, because the next span starts with that point.
            for (int step = 0; step < a_Steps; step++)
            {
                float t = step / (float)a_Steps,
                    t2 = t * t,
                    t3 = t2 * t;
                float[] point = new float[from.Length];
                for (int i = 0; i < point.Length; i++)
                {
                    // KnotInterval returns at least 1e-4, so a value below 2e-4 means coinciding
                    // points. Otherwise, with before 0, from 1, to 5, d1 = 1 and d2 = 2, the
                    // tangent is 4 + 2 * (1 - 5/3) = 2.67.
                    float m1 =
                        d1 < 2e-4f ? 0 : to[i] - from[i] + d2 * ((from[i] - before[i]) / d1 - (to[i] - before[i]) / (d1 + d2));
                    float m2 =
                        d3 < 2e-4f ? 0 : to[i] - from[i] + d2 * ((after[i] - to[i]) / d3 - (after[i] - from[i]) / (d2 + d3));
                    point[i] =
                        (2 * t3 - 3 * t2 + 1) * from[i] + (t3 - 2 * t2 + t) * m1 + (3 * t2 - 2 * t3) * to[i] + (t3 - t2) * m2;
                }
                samples.Add(point);
            }
        }
        // An open curve still lacks its end. A closed one does not repeat its start, but if all
        // points coincide there are no samples and one point is returned. The array added is the
        // caller's own, not a copy.
        if (!a_Closed || samples.Count == 0)
            samples.Add(At(count - 1));
        return Simplify(samples, a_Gap);
    }

    static List<float[]> Simplify(List<float[]> a_Line, float a_Gap)
    {
        List<float[]> kept = new() { a_Line[0] };
        for (int from = 0, last = a_Line.Count - 1; from < last; )
        {
            int to = from + 1;
            // Extends the segment until a skipped sample would be a_Gap or more away from it. The
            // first and last samples are always kept.
            while (to < last && IsWithinGap(from, to + 1))
                to++;
            kept.Add(a_Line[to]);
            from = to;
        }
        return kept;

        bool IsWithinGap(int a_From, int a_To) =>
            Enumerable
                .Range(a_From + 1, a_To - a_From - 1)
                .All(i => DistanceToSegment(a_Line[i], a_Line[a_From], a_Line[a_To]) < a_Gap);
    }

    /// <summary>
    /// The square root of the distance is what makes the spline centripetal; the minimum keeps the
    /// divisions by d1 and d3 finite.
    /// </summary>
    static float KnotInterval(float[] a_From, float[] a_To) => MathF.Max(MathF.Sqrt(Distance(a_From, a_To)), 1e-4f);

    static float Distance(float[] a_From, float[] a_To)
    {
        float sum = 0;
        for (int i = 0; i < a_From.Length; i++)
            sum += (a_From[i] - a_To[i]) * (a_From[i] - a_To[i]);
        return MathF.Sqrt(sum);
    }

    /// <summary>The distance from a point to a line segment.</summary>
    static float DistanceToSegment(float[] a_Point, float[] a_From, float[] a_To)
    {
        float length = 0,
            along = 0,
            off = 0;
        // Only the first three components decide the nearest place on the segment, but all count
        // in the distance. Further components are compared with their interpolated value there.
        int size = Math.Min(3, a_Point.Length);
        for (int i = 0; i < size; i++)
        {
            length += (a_To[i] - a_From[i]) * (a_To[i] - a_From[i]);
            along += (a_Point[i] - a_From[i]) * (a_To[i] - a_From[i]);
        }
        // 'length' is still squared here. A segment of almost no length is treated as its start
        // point, which avoids dividing by zero.
        float t = length < 1e-9f ? 0 : Math.Clamp(along / length, 0, 1);
        for (int i = 0; i < a_Point.Length; i++)
        {
            float d = a_Point[i] - a_From[i] - (a_To[i] - a_From[i]) * t;
            off += d * d;
        }
        return MathF.Sqrt(off);
    }
}
