/*
 * Turns outlines and height profiles into coloured triangles that are appended to a Batch. Water
 * and Surf make the sea; Beach and RaisedTerrace only describe a bank's profile and leave the
 * building to Plate; InlandWater stacks Strip rims and filled outlines; Ribbon and Disc rely on
 * Rings. Each builder adds its points in a fixed order and computes the triangle corners from an
 * index that it kept, so the points of one shape must get consecutive indices. Outlines are (x, z)
 * pairs, which means that a Vector2's Y is the world's z.
 */
using System.Numerics;

namespace Pobbles.Engine;

public sealed partial class GroundMeshes
{
    /// <summary>The open sea: one sheet, pale in the distance and deep blue in front.</summary>
    void Water(Batch a_Batch)
    {
        Vector3 deep = Colour("SeaDeep"),
            middle = Colour("Sea"),
            far = Colour("SeaFar");
        (float Z, Vector3 Colour)[] rows =
        [
            (-260, far),
            (-64, far),
            (-46, Vector3.Lerp(middle, far, .7f)),
            (-30, Vector3.Lerp(middle, far, .3f)),
            (-8, middle),
            (18, Vector3.Lerp(deep, middle, .3f)),
            (50, deep),
            (160, deep),
        ];
        for (int i = 0; i < rows.Length; i++)
        {
            // Each row adds its left point and then its right one, so left - 2 and left - 1 are
            // the ends of the row before. The first row has nothing to join, so eight rows give
            // seven bands.
            int left = a_Batch.Point(new Vector3(-220, 0, rows[i].Z) * m_SeaScale, rows[i].Colour);
            a_Batch.Point(new Vector3(220, 0, rows[i].Z) * m_SeaScale, rows[i].Colour);
            if (i == 0)
                continue;
            a_Batch.Triangle(left - 2, left, left - 1);
            a_Batch.Triangle(left - 1, left, left + 1);
        }
    }

    /// <summary>A lake: a sandy shore, then water that deepens towards the middle.</summary>
    void InlandWater(Batch a_Batch, List<Vector2> a_Edge, float a_Height)
    {
        // The layers share one height, so only the order of the calls sets them apart. A strip's
        // inner edge is hard and needs the next layer over it: white, solid from -.2 to 0, hides
        // the sand's edges at -.1, and Shallow3, solid from .16 inside the outline, hides the
        // white's edge at .2 inside.
        Strip(a_Batch, a_Edge, -.1f, .62f, a_Height, Colour("PathEdge"), 1, .06f);
        Strip(a_Batch, a_Edge, -.1f, .5f, a_Height, Colour("Path"), 1, .06f);
        Strip(a_Batch, a_Edge, -.2f, .06f, a_Height, Vector3.One, 1, .06f);
        foreach ((float inset, string colour) in new[] { (.16f, "Shallow3"), (.7f, "Shallow2"), (1.4f, "Shallow1") })
        {
            List<Vector2> rim = Outline.Inset(a_Edge, inset);
            // Softens the rim of the fill below: solid up to the inset outline, then fading to
            // nothing .08 further out.
            Strip(a_Batch, rim, -.05f, .08f, a_Height, Colour(colour), 1, .08f);
            a_Batch.Reserve(rim.Count);
            int[] points = [.. rim.Select(a_Point => a_Batch.Point(new(a_Point.X, a_Height, a_Point.Y), Colour(colour)))];
            foreach ((int a, int b, int c) in Outline.Fill(rim))
                a_Batch.Triangle(points[a], points[c], points[b]);
        }
    }

    void Beach(Batch a_Batch, List<Vector2> a_Edge, float a_Height)
    {
        Vector3 wet = Colour("Bank+20"),
            sand = Colour("Sand");
        // Rows run from the bottom up. The repeated height at 63% makes a hard line between wet
        // and dry sand, because Plate does not blend across it. The heights keep rising only while
        // .37 * a_Height is more than .03, so for beaches higher than about .08.
        Plate(
            a_Batch,
            a_Edge,
            [
                (0, 0, wet),
                (0, a_Height * .63f, wet),
                (0, a_Height * .63f, sand),
                (-.10f, a_Height - .03f, sand),
                (-.22f, a_Height, sand),
            ]
        );
    }

    /// <summary>Raised ground: a bank in two browns, a green lip, a flat top.</summary>
    void RaisedTerrace(Batch a_Batch, List<Vector2> a_Edge, float a_Low, Terrace a_Terrace)
    {
        float high = a_Terrace.Height,
            height = high - a_Low;
        // A terrace's own Top or Side colour also gives the lip or the foot of the bank, as a
        // darker shade of it; otherwise each comes from its own named colour.
        Vector3 top = a_Terrace.Top ?? Colour("Ground"),
            lip = a_Terrace.Top is { } own ? Shading.Darker(own, .16f) : Colour("GroundSide");
        Vector3 bank = a_Terrace.Side ?? Colour("Bank"),
            dark = a_Terrace.Side is { } side ? Shading.Darker(side, .14f) : Colour("BankLow");
        // Most heights are shares of the bank: from 0 to 1, the dark foot ends at .38 and the lip
        // starts at .70. There the outline steps out from 0 to .14, so the lip overhangs the bank.
        // The row at high - .02 is a fixed distance, which stays above the .90 row only if the
        // bank is higher than .2.
        Plate(
            a_Batch,
            a_Edge,
            [
                (.10f, a_Low, dark),
                (.06f, a_Low + height * .38f, dark),
                (.06f, a_Low + height * .38f, bank),
                (0, a_Low + height * .70f, bank),
                (.14f, a_Low + height * .70f, lip),
                (.17f, a_Low + height * .78f, lip),
                (.14f, a_Low + height * .90f, lip),
                (.02f, high - .02f, Vector3.Lerp(lip, top, .5f)),
                (-.16f, high, top),
            ]
        );
    }

    /// <summary>An outline with a rim profile of (outwards, height, colour) and a flat top.</summary>
    static void Plate(Batch a_Batch, List<Vector2> a_Edge, (float Out, float Height, Vector3 Colour)[] a_Rows)
    {
        // Builds one ring of points for each profile row, from the lowest to the highest, joins
        // each ring to the one before, and closes the last with a flat top.
        int count = a_Edge.Count;
        a_Batch.Reserve(count * a_Rows.Length);
        Vector2[] outwards = Enumerable.Range(0, count).Select(i => Outline.Outwards(a_Edge, i)).ToArray();
        int last = -1;
        for (int row = 0; row < a_Rows.Length; row++)
        {
            (float away, float height, Vector3 colour) = a_Rows[row];
            // A change of colour at the same height is an edge, not a slope.
            (float Out, float Height, Vector3 Colour) below =
                row > 0 && a_Rows[row - 1].Colour == colour ? a_Rows[row - 1] : a_Rows[row];
            (float Out, float Height, Vector3 Colour) above =
                row + 1 < a_Rows.Length && (a_Rows[row + 1].Colour == colour || a_Rows[row + 1].Height != height)
                    ? a_Rows[row + 1]
                    : a_Rows[row];
            // The normal is the profile's direction from below to above, turned by a quarter: a
            // vertical wall has up = 0 and faces straight outwards, while a profile that moves
            // inwards as it rises tilts the normal up. Each row under the last therefore needs a
            // neighbour that counts and lies elsewhere, or Normalize gets a zero vector and
            // returns NaN.
            float up = below.Out - above.Out,
                side = above.Height - below.Height,
                length = MathF.Sqrt(up * up + side * side) + 1e-6f;
            int first = -1;
            for (int i = 0; i < count; i++)
            {
                Vector2 place = a_Edge[i] + outwards[i] * away;
                // The offset uses the outward vector at its own length; the normal needs only its
                // direction.
                Vector2 flat = Vector2.Normalize(outwards[i]);
                Vector3 normal =
                    row == a_Rows.Length - 1
                        ? Vector3.UnitY
                        : Vector3.Normalize(new(flat.X * side / length, up / length, flat.Y * side / length));
                // Z is flipped for the shading alone; the point stores the normal as it is.
                int point = a_Batch.Point(
                    new(place.X, height, place.Y),
                    Shading.Slope(colour, normal with { Z = -normal.Z }),
                    1,
                    normal
                );
                if (first < 0)
                    first = point;
            }
            // While last is -1 there is no ring below, so the first row adds no triangles.
            for (int i = 0; last >= 0 && i < count; i++)
            {
                int next = (i + 1) % count;
                a_Batch.Triangle(last + i, first + i, last + next);
                a_Batch.Triangle(last + next, first + i, first + next);
            }
            last = first;
        }
        // The rim repeats the places of the last ring in the same order, so Fill's indices also
        // fit the points from last onwards and the top needs no new ones. That is why the last
        // row's normal points straight up. Swapping b and c reverses Fill's winding.
        List<Vector2> rim = a_Edge.Select((p, i) => p + outwards[i] * a_Rows[^1].Out).ToList();
        foreach ((int a, int b, int c) in Outline.Fill(rim))
            a_Batch.Triangle(last + a, last + c, last + b);
    }

    /// <summary>A strip along an outline. Its outer edge fades out, which looks smooth without multisampling.</summary>
    static void Strip(
        Batch a_Batch,
        List<Vector2> a_Edge,
        float a_In,
        float a_Out,
        float a_Height,
        Vector3 a_Colour,
        float a_Alpha,
        float a_Soft
    )
    {
        int count = a_Edge.Count,
            first = -1;
        a_Batch.Reserve(count * 3);
        for (int i = 0; i < count; i++)
        {
            Vector2 outwards = Outline.Outwards(a_Edge, i);
            // Three points across: inner edge, start of the fade, outer edge. With a_In -.2, a_Out
            // .06 and a_Soft .06 they lie at -.2, 0 and .06, with only the last transparent.
            foreach (
                (float away, float alpha) in (ReadOnlySpan<(float, float)>)
                    [(a_In, a_Alpha), (a_Out - a_Soft, a_Alpha), (a_Out, 0)]
            )
            {
                Vector2 place = a_Edge[i] + outwards * away;
                int point = a_Batch.Point(new(place.X, a_Height, place.Y), a_Colour, alpha);
                if (first < 0)
                    first = point;
            }
        }
        for (int i = 0; i < count; i++)
        {
            int here = first + i * 3,
                next = first + (i + 1) % count * 3;
            for (int k = 0; k < 2; k++)
            {
                a_Batch.Triangle(here + k, next + k, here + k + 1);
                a_Batch.Triangle(here + k + 1, next + k, next + k + 1);
            }
        }
    }

    static void Ribbon(Batch a_Batch, List<Vector2> a_Line, float a_HalfWidth, float a_Height, Vector3 a_Colour)
    {
        const float SOFT = .06f;
        int count = a_Line.Count,
            first = -1;
        // The extra 400 leaves room for both end discs, which take at most 64 * 2 + 1 = 129 points
        // each.
        a_Batch.Reserve(count * 4 + 400);
        for (int i = 0; i < count; i++)
        {
            // The direction runs from the previous point to the next, which evens out bends; at
            // the ends the point itself stands in for the missing neighbour. The line needs at
            // least two points, and those two must differ, or the direction is NaN.
            Vector2 along = Vector2.Normalize(a_Line[Math.Min(i + 1, count - 1)] - a_Line[Math.Max(i - 1, 0)]);
            Vector2 side = new(-along.Y, along.X);
            foreach (
                (float away, float alpha) in (ReadOnlySpan<(float, float)>)
                    [(-a_HalfWidth, 0), (SOFT - a_HalfWidth, 1), (a_HalfWidth - SOFT, 1), (a_HalfWidth, 0)]
            )
            {
                Vector2 place = a_Line[i] + side * away;
                int point = a_Batch.Point(new(place.X, a_Height, place.Y), a_Colour, alpha);
                if (first < 0)
                    first = point;
            }
        }
        for (int i = 0; i + 1 < count; i++)
        {
            for (int k = 0; k < 3; k++)
            {
                int here = first + i * 4 + k,
                    next = here + 4;
                a_Batch.Triangle(here, here + 1, next);
                a_Batch.Triangle(next, here + 1, next + 1);
            }
        }
        // Discs round off both ends. Their fade is as wide as the ribbon's: with a half width of
        // .5 they are solid up to a share of .88. The half width must exceed SOFT, or the shares
        // and the ribbon's rows fall out of order.
        Rings(
            a_Batch,
            new(a_Line[0].X, a_Height, a_Line[0].Y),
            a_HalfWidth,
            1,
            a_Colour,
            1,
            [(1 - SOFT / a_HalfWidth, 1), (1, 0)]
        );
        Rings(
            a_Batch,
            new(a_Line[^1].X, a_Height, a_Line[^1].Y),
            a_HalfWidth,
            1,
            a_Colour,
            1,
            [(1 - SOFT / a_HalfWidth, 1), (1, 0)]
        );
    }

    /// <summary>An ellipse that fades out from its centre.</summary>
    static void Disc(Batch a_Batch, Vector3 a_Place, float a_Radius, float a_DepthRatio, Vector3 a_Colour, float a_Strength) =>
        Rings(
            a_Batch,
            a_Place,
            a_Radius,
            a_DepthRatio,
            a_Colour,
            .42f * a_Strength,
            [(.55f, .36f * a_Strength), (.75f, .22f * a_Strength), (.9f, .07f * a_Strength), (1, 0)]
        );

    /// <summary>
    /// Draws a centre point and rings around it, each with its own alpha. The shares must rise from
    /// the inside out, since each ring is joined to the next. The depth ratio squeezes only z, and
    /// a_MinSegments may not exceed 64, or Clamp throws.
    /// </summary>
    static void Rings(
        Batch a_Batch,
        Vector3 a_Place,
        float a_Radius,
        float a_DepthRatio,
        Vector3 a_Colour,
        float a_Alpha,
        ReadOnlySpan<(float Share, float Alpha)> a_Rings,
        int a_MinSegments = 24
    )
    {
        // Ten segments for each unit of radius: 3 gives 30, while 1 is raised to the default
        // minimum of 24.
        int count = Math.Clamp((int)(a_Radius * 10), a_MinSegments, 64),
            rings = a_Rings.Length;
        a_Batch.Reserve(count * rings + 1);
        int middle = a_Batch.Point(a_Place, a_Colour, a_Alpha);
        for (int i = 0; i < count; i++)
        {
            float angle = i * MathF.Tau / count;
            foreach ((float share, float alpha) in a_Rings)
            {
                a_Batch.Point(
                    a_Place + new Vector3(MathF.Cos(angle), 0, MathF.Sin(angle) * a_DepthRatio) * (a_Radius * share),
                    a_Colour,
                    alpha
                );
            }
        }
        // Points are stored spoke by spoke after the centre, so ring k of spoke i is at middle + 1
        // + i * rings + k. The modulo joins the last spoke to the first.
        for (int i = 0; i < count; i++)
        {
            int here = middle + 1 + i * rings,
                next = middle + 1 + (i + 1) % count * rings;
            a_Batch.Triangle(middle, next, here);
            for (int k = 0; k + 1 < rings; k++)
            {
                a_Batch.Triangle(here + k, next + k, here + k + 1);
                a_Batch.Triangle(here + k + 1, next + k, next + k + 1);
            }
        }
    }

    /// <summary>Dashes of foam that move in and out along the coast, and small waves that drift on the open sea.</summary>
    void Surf(Batch a_Batch, List<Vector2> a_Coast)
    {
        // The fixed seed repeats the same waves for the same coast and scale. Adding or moving a
        // draw changes all the waves after it.
        Random random = new(4);
        int count = a_Coast.Count;
        float[] along = new float[count + 1];
        // Running length of the closed coast: along[i] is the distance to point i, and
        // along[count] is the whole way round.
        for (int i = 0; i < count; i++)
            along[i + 1] = along[i] + (a_Coast[(i + 1) % count] - a_Coast[i]).Length();
        (Vector2 Place, Vector2 Outwards) At(float a_Distance)
        {
            // Wraps the distance, so a dash that starts near the end of the coast continues past
            // its first point.
            a_Distance = (a_Distance % along[count] + along[count]) % along[count];
            int i = Array.BinarySearch(along, a_Distance);
            // For a distance between two points, BinarySearch returns the complement of the next
            // larger entry. With along = 0, 2, 5 and a distance of 3 that is ~2, so i = 1 and t =
            // 1/3. The Min keeps a distance equal to the full length on the last segment.
            i = Math.Min(i < 0 ? ~i - 1 : i, count - 1);
            int next = (i + 1) % count;
            float t = (a_Distance - along[i]) / MathF.Max(along[i + 1] - along[i], 1e-5f);
            return (
                Vector2.Lerp(a_Coast[i], a_Coast[next], t),
                Vector2.Normalize(Vector2.Lerp(Outline.Outwards(a_Coast, i), Outline.Outwards(a_Coast, next), t))
            );
        }
        for (float distance = 0; distance < along[count]; )
        {
            const int STEPS = 7;
            float length = 1.2f + 2.6f * random.NextSingle(),
                phase = distance * .35f,
                far = .72f + .12f * random.NextSingle();
            a_Batch.Reserve(STEPS * 4 + 4);
            int first = -1;
            for (int k = 0; k <= STEPS; k++)
            {
                // The fourth power keeps the dash at nearly full width along most of its length
                // and closes it at both ends. Max stops a rounding error from reaching Sqrt as a
                // negative number.
                float share = k / (float)STEPS,
                    half = .075f * MathF.Sqrt(MathF.Max(0, 1 - MathF.Pow(2 * share - 1, 4)));
                (Vector2 place, Vector2 outwards) = At(distance + share * length);
                foreach (
                    (float away, float alpha) in (ReadOnlySpan<(float, float)>)
                        [(-half - .05f, 0), (-half, .95f), (half, .95f), (half + .05f, 0)]
                )
                {
                    Vector2 there = place + outwards * (far + away);
                    // The last argument, a normal in Plate, holds motion here: the outward
                    // direction scaled by .13, with the phase as Y. The phase is the same for the
                    // whole dash, so its points stay in step.
                    int point = a_Batch.Point(
                        new(there.X, .005f, there.Y),
                        Vector3.One,
                        alpha,
                        new(outwards.X * .13f, phase, outwards.Y * .13f)
                    );
                    if (first < 0)
                        first = point;
                }
            }
            JoinRows(a_Batch, first, STEPS, 4);
            distance += length + .8f + 1.6f * random.NextSingle();
        }
        Contour coast = new([.. a_Coast]);
        // This counts attempts, not waves: a centre on the island or within 4 of its coast is
        // dropped. Attempts grow with the scale but the area with its square, so a larger sea is
        // sparser.
        for (int i = 0; i < 260 * m_SeaScale; i++)
        {
            const int STEPS = 5;
            Vector2 centre = new Vector2((random.NextSingle() - .5f) * 130, -70 + 110 * random.NextSingle()) * m_SeaScale;
            if (coast.Covers(centre, 4))
                continue;
            float wide = .6f + .6f * random.NextSingle(),
                phase = random.NextSingle() * MathF.Tau;
            a_Batch.Reserve(STEPS * 3 + 3);
            int first = -1;
            for (int k = 0; k <= STEPS; k++)
            {
                // Runs from -1 to 1, so the wave is widest in the middle and its tips, at share *
                // share = 1, bend .32 towards positive z.
                float share = k / (float)STEPS * 2 - 1,
                    half = .13f * (1 - share * share);
                foreach (
                    (float away, float alpha) in (ReadOnlySpan<(float, float)>)[(-half - .05f, 0), (0, .8f), (half + .05f, 0)]
                )
                {
                    int point = a_Batch.Point(
                        new(centre.X + share * wide, .005f, centre.Y + share * share * .32f + away),
                        new(.86f, .98f, 1),
                        alpha,
                        new(.5f, phase, 0)
                    );
                    if (first < 0)
                        first = point;
                }
            }
            JoinRows(a_Batch, first, STEPS, 3);
        }
    }

    /// <summary>
    /// Expects a_Steps + 1 groups of a_Rows consecutive points. Seven steps of four rows use 32
    /// points and make 7 * 3 * 2 = 42 triangles.
    /// </summary>
    static void JoinRows(Batch a_Batch, int a_First, int a_Steps, int a_Rows)
    {
        for (int k = 0; k < a_Steps; k++)
        {
            for (int row = 0; row + 1 < a_Rows; row++)
            {
                int here = a_First + k * a_Rows + row,
                    next = here + a_Rows;
                a_Batch.Triangle(here, next, here + 1);
                a_Batch.Triangle(here + 1, next, next + 1);
            }
        }
    }
}
