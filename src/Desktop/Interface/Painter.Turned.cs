/*
 * Clips the rotated quads that Box has already mapped to pixels. Turned trims the polygon by one
 * edge of the clip rectangle at a time, swapping between two stack buffers, with DistanceInside
 * telling which corners to keep. The corners must form a convex outline in order.
 */
using System.Numerics;

namespace Pobbles.Desktop;

public sealed partial class Painter
{
    /// <summary>
    /// Clips a rotated quad as a polygon against each edge of the clip rectangle, and adds the result to the batch.
    /// </summary>
    void Turned(
        in Area a_Clip,
        uint a_Texture,
        ReadOnlySpan<Vector2> a_At,
        ReadOnlySpan<Vector2> a_Uv,
        uint a_Colour,
        Shade a_Shade
    )
    {
        // Cutting a convex polygon by one edge adds at most one corner, so a quad cut by four
        // edges has at most 8.
        Span<(Vector2 At, Vector2 Uv)> shape = stackalloc (Vector2, Vector2)[8],
            rest = stackalloc (Vector2, Vector2)[8];
        int count = a_At.Length;
        for (int i = 0; i < count; i++)
            shape[i] = (a_At[i], a_Uv[i]);
        for (int edge = 0; edge < 4; edge++)
        {
            int kept = 0;
            for (int i = 0; i < count; i++)
            {
                (Vector2 At, Vector2 Uv) from = shape[i];
                (Vector2 At, Vector2 Uv) to = shape[(i + 1) % count];
                float within = DistanceInside(a_Clip, edge, from.At),
                    next = DistanceInside(a_Clip, edge, to.At);
                if (within >= 0)
                    rest[kept++] = from;
                // Both ends lie on the same side, so this side of the polygon has no crossing to
                // add.
                if (within < 0 == next < 0)
                    continue;
                // The signs differ here, so the divisor is not zero. Distances of 3 and -1 give 3
                // / 4 = .75 of the way, used for position and texture alike.
                float fraction = within / (within - next);
                rest[kept++] = (Vector2.Lerp(from.At, to.At, fraction), Vector2.Lerp(from.Uv, to.Uv, fraction));
            }
            rest[..kept].CopyTo(shape);
            // May reach 0 when everything is outside; the remaining loops then do nothing.
            count = kept;
        }
        // Emit the polygon as a fan of quads; a remaining triangle repeats its last corner.
        for (int i = 1; i + 1 < count; i += 2)
        {
            (Vector2 At, Vector2 Uv) first = shape[0];
            (Vector2 At, Vector2 Uv) a = shape[i];
            (Vector2 At, Vector2 Uv) b = shape[i + 1];
            (Vector2 At, Vector2 Uv) c = shape[Math.Min(i + 2, count - 1)];
            m_Batch.Add(a_Texture, [first.At, a.At, b.At, c.At], [first.Uv, a.Uv, b.Uv, c.Uv], a_Colour, a_Shade);
        }
    }

    /// <summary>
    /// Distance in pixels from the left, right, top or bottom edge, for edges 0 to 3. Negative
    /// means outside.
    /// </summary>
    static float DistanceInside(in Area a_Clip, int a_Edge, Vector2 a_At) =>
        a_Edge switch
        {
            0 => a_At.X - a_Clip.X,
            1 => a_Clip.Right - a_At.X,
            2 => a_At.Y - a_Clip.Y,
            _ => a_Clip.Bottom - a_At.Y,
        };
}
