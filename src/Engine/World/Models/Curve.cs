namespace Pobbles.Engine;

/// <summary>Smooth curves through points of any dimension. A point given twice is a corner.</summary>
static class Curve
{
    /// <summary>As few points as keep the curve within the gap.</summary>
    public static List<float[]> Smooth(IReadOnlyList<float[]> a_Points, bool a_Closed, float a_Gap, int a_Steps = 12)
    {
        int count = a_Points.Count,
            spans = a_Closed ? count : count - 1;
        List<float[]> fine = new();
        float[] At(int a_Index) =>
            a_Closed ? a_Points[(a_Index % count + count) % count] : a_Points[Math.Clamp(a_Index, 0, count - 1)];
        for (int span = 0; span < spans; span++)
        {
            (float[]? before, float[]? from, float[]? to, float[]? after) = (At(span - 1), At(span), At(span + 1), At(span + 2));
            if (Distance(from, to) < 1e-5f)
                continue;
            // Centripetal tangents: no loops, no overshoot.
            float d1 = Root(before, from),
                d2 = Root(from, to),
                d3 = Root(to, after);
            for (int step = 0; step < a_Steps; step++)
            {
                float t = step / (float)a_Steps,
                    t2 = t * t,
                    t3 = t2 * t;
                float[] point = new float[from.Length];
                for (int i = 0; i < point.Length; i++)
                {
                    float m1 =
                        d1 < 2e-4f ? 0 : to[i] - from[i] + d2 * ((from[i] - before[i]) / d1 - (to[i] - before[i]) / (d1 + d2));
                    float m2 =
                        d3 < 2e-4f ? 0 : to[i] - from[i] + d2 * ((after[i] - to[i]) / d3 - (after[i] - from[i]) / (d2 + d3));
                    point[i] =
                        (2 * t3 - 3 * t2 + 1) * from[i] + (t3 - 2 * t2 + t) * m1 + (3 * t2 - 2 * t3) * to[i] + (t3 - t2) * m2;
                }
                fine.Add(point);
            }
        }
        if (!a_Closed || fine.Count == 0)
            fine.Add(At(count - 1));
        return Thin(fine, a_Gap);
    }

    static List<float[]> Thin(List<float[]> a_Line, float a_Gap)
    {
        List<float[]> kept = new() { a_Line[0] };
        for (int from = 0, last = a_Line.Count - 1; from < last; )
        {
            int to = from + 1;
            while (
                to < last && Enumerable.Range(from + 1, to - from).All(i => Off(a_Line[i], a_Line[from], a_Line[to + 1]) < a_Gap)
            )
            {
                to++;
            }

            kept.Add(a_Line[to]);
            from = to;
        }
        return kept;
    }

    static float Root(float[] a_From, float[] a_To) => MathF.Max(MathF.Sqrt(Distance(a_From, a_To)), 1e-4f);

    static float Distance(float[] a_From, float[] a_To)
    {
        float sum = 0;
        for (int i = 0; i < a_From.Length; i++)
            sum += (a_From[i] - a_To[i]) * (a_From[i] - a_To[i]);
        return MathF.Sqrt(sum);
    }

    /// <summary>How far a point lies from the line between two others.</summary>
    static float Off(float[] a_Point, float[] a_From, float[] a_To)
    {
        float length = 0,
            along = 0,
            off = 0;
        int size = Math.Min(3, a_Point.Length);
        for (int i = 0; i < size; i++)
        {
            length += (a_To[i] - a_From[i]) * (a_To[i] - a_From[i]);
            along += (a_Point[i] - a_From[i]) * (a_To[i] - a_From[i]);
        }
        float t = length < 1e-9f ? 0 : Math.Clamp(along / length, 0, 1);
        for (int i = 0; i < a_Point.Length; i++)
        {
            float d = a_Point[i] - a_From[i] - (a_To[i] - a_From[i]) * t;
            off += d * d;
        }
        return MathF.Sqrt(off);
    }
}
