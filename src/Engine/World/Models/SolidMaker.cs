/*
 * Builds the meshes of simple shapes, at a level of detail that a_Gap and a_IsFar fix for the
 * whole instance. Each shape is worked out as a stack of rings with equal point counts, which
 * Solid.Skin joins in order; Drum, Box and Hoop only prepare a profile, outline or curve and pass
 * it to Lathe, Slab or Tube. Where a distance function is set, it is a separate formula over the
 * same parameters, so a change of shape has to be made in both. No state is kept between calls.
 * Winding, normals and bounds are not settled here: Solid.Orient and then Solid.Finish derive them
 * from the result.
 */
using System.Numerics;

namespace Pobbles.Engine;

/// <summary>Generates the primitives that models are built from.</summary>
/// <param name="a_Gap">The level of detail: the largest gap between a curve and its mesh.</param>
/// <param name="a_IsFar">Also saves on what normally has a fixed number of steps, such as rounded edges.</param>
sealed class SolidMaker(float a_Gap, bool a_IsFar)
{
    bool Coarse => a_Gap > .01f;

    /// <summary>
    /// a_IsFar is tested first, so a far model gets a_Far whatever its gap is.
    /// </summary>
    int Steps(int a_Far, int a_Usual, int a_Close) =>
        a_IsFar ? a_Far
        : Coarse ? a_Usual
        : a_Close;

    /// <summary>The number of segments for a circle of that radius.</summary>
    public int Around(float a_Radius) => Around(a_Radius, a_Gap);

    /// <summary>
    /// A chord of an n-sided circle strays from the arc by about r * pi² / (2 * n²); solving for n
    /// gives pi * sqrt(r / (2 * gap)). Halving before rounding and doubling after keeps the count
    /// even. Radius .5 with gap .01 gives 7.85, rounded to 8, so 16 segments.
    /// </summary>
    int Around(float a_Radius, float a_LargestGap) =>
        Math.Clamp(2 * (int)MathF.Round(MathF.PI * MathF.Sqrt(a_Radius / (2 * a_LargestGap)) / 2), FewestAround(a_Radius), 72);

    int FewestAround(float a_Radius)
    {
        // Tiny circles keep at least 6 sides and others 8, however large the gap is, so that they
        // still read as round.
        if (!a_IsFar)
            return a_Radius < .1f ? 6 : 8;
        return a_Radius < 2 * a_Gap ? 4 : 6;
    }

    /// <summary>Whether an edge that is rounded with this radius may be left sharp.</summary>
    bool IsSharp(float a_Soft) => a_IsFar && a_Soft < 2.5f * a_Gap;

    /// <summary>An ellipsoid. A dome is only its front half, for decals.</summary>
    /// <param name="a_IsSmooth">Builds it as for a close view, unless the model is far away.</param>
    public Solid Ball(Vector3 a_Radii, bool a_Dome, bool a_IsSmooth)
    {
        Solid solid = new();
        // Taking the smaller gap means that a_IsSmooth can only refine the ball, never coarsen it.
        float gap = a_IsSmooth && !a_IsFar ? MathF.Min(a_Gap, ModelLibrary.CLOSE) : a_Gap;
        // The largest radius sets the count, so the flatter directions get more segments than they
        // need. With 16 around, a full ball has 8 steps from pole to pole and a dome has 3 from
        // rim to tip.
        int around = Around(MathF.Max(a_Radii.X, MathF.Max(a_Radii.Y, a_Radii.Z)), gap),
            along = a_Dome ? Math.Max(2, around / 5) : Math.Max(a_IsFar ? 3 : 4, around / 2);
        solid.Skin(
            around,
            along,
            (u, v) =>
            {
                // A dome runs from its rim at z = 0 (b = 0) to its tip on +z (b = 90 degrees) and
                // stays open at the back. A full ball runs from -90 to 90 degrees along y. The
                // points of a pole ring practically coincide; Solid.Finish drops the triangles
                // without area that this leaves.
                float a = u * MathF.Tau / around,
                    b = a_Dome ? v * MathF.PI / 2 / along : (v / (float)along - .5f) * MathF.PI;
                float round = MathF.Cos(b);
                float up = MathF.Sin(b);
                return a_Dome
                    ? new Vector3(MathF.Cos(a) * round, MathF.Sin(a) * round, up) * a_Radii
                    : new Vector3(MathF.Cos(a) * round, up, MathF.Sin(a) * round) * a_Radii;
            }
        );
        solid.Distance = p =>
        {
            float near = (p / a_Radii).Length(),
                slope = (p / (a_Radii * a_Radii)).Length();
            // This estimates the distance by dividing by the gradient, and is exact for a sphere:
            // with radius 2 and a point 3 from the centre, near is 1.5 and slope .75, which gives
            // 1. At the centre slope is 0, so the smallest radius is returned as the depth instead
            // of dividing. A dome uses the whole ellipsoid too.
            return slope < 1e-6f ? -MathF.Min(a_Radii.X, MathF.Min(a_Radii.Y, a_Radii.Z)) : near * (near - 1) / slope;
        };
        return solid;
    }

    /// <summary>Revolves a profile of (radius, height) points around the y axis. Waves add grooves and a scalloped rim.</summary>
    /// <param name="a_Lift">If set, makes the cross-section square, as for a roof, and raises its corners by this much.</param>
    public Solid Lathe(List<float[]> a_Profile, int a_Waves = 0, float a_Depth = 0, bool a_Straight = false, float? a_Lift = null)
    {
        Solid solid = new();
        List<float[]> line = a_Straight ? a_Profile : Curve.Smooth(a_Profile, false, a_Waves > 0 ? a_Gap * 2.5f : a_Gap);
        float widest = line.Max(p => p[0]);
        int around;
        // The count is a multiple of a_Waves so that each wave is sampled alike; 6 waves at close
        // detail give 30 segments.
        if (a_Waves > 0)
            around = a_Waves * Steps(a_Waves < 8 ? 4 : 2, 4, 5);
        else if (a_Lift != null)
            around = Steps(16, 32, 48); // Multiples of 8 put a vertex on each corner.
        else
            around = Around(widest);
        solid.Skin(
            around,
            line.Count - 1,
            (u, v) =>
            {
                float angle = u * MathF.Tau / around,
                    radius = line[v][0],
                    height = line[v][1];
                if (a_Waves > 0)
                {
                    // The absolute sine makes a_Waves humps per turn. Subtracting .6 lets them cut
                    // in as well as stick out: at the rim, a depth of .1 scales the radius between
                    // .94 and 1.04. The share fades the waves towards the axis, where the surface
                    // has to close.
                    float wave = MathF.Abs(MathF.Sin(angle * a_Waves / 2)) - .6f,
                        share = radius / widest;
                    radius *= 1 + a_Depth * wave * share;
                    // Humps hang lower and grooves rise, which scallops the rim. The squared share
                    // makes this fade faster towards the axis than the change in radius.
                    height -= a_Depth * widest * 1.1f * wave * share * share;
                }
                Vector2 direction = new(MathF.Cos(angle), MathF.Sin(angle));
                if (a_Lift is { } lift)
                {
                    // This is 0 on the x and z axes and about .31 on the diagonals, where the norm
                    // of a unit direction is .764.
                    float corner = 1 / RoundedSquareNorm(direction) - 1;
                    // Uses the radius before the next line widens it. On a diagonal of the widest
                    // ring, corner² * 6 is about .57, so the vertex rises by .57 of the lift.
                    height += lift * corner * corner * 6 * radius / widest;
                    radius *= 1 + corner;
                }
                return new(radius * direction.X, height, radius * direction.Y);
            }
        );
        Vector2[] flat = line.Select(p => new Vector2(p[0], p[1])).ToArray();
        // Reduces the point to (radius, height) and measures against the profile in 2D. The mesh
        // divides its radius by the rounded square norm, so taking that norm here gives back the
        // profile radius. Waves and raised corners are not accounted for.
        solid.Distance = p =>
            Outline.Distance(
                flat,
                new(a_Lift != null ? RoundedSquareNorm(new(p.X, p.Z)) : MathF.Sqrt(p.X * p.X + p.Z * p.Z), p.Y),
                true
            );
        return solid;
    }

    /// <summary>The 9-norm of a vector; points of equal norm form a rounded square.</summary>
    static float RoundedSquareNorm(Vector2 a_Place)
    {
        float x = MathF.Pow(MathF.Abs(a_Place.X), 9),
            y = MathF.Pow(MathF.Abs(a_Place.Y), 9);
        return MathF.Pow(x + y, 1 / 9f);
    }

    /// <summary>An upright cylinder or truncated cone with rounded rims.</summary>
    public Solid Drum(float a_Radius, float a_Height, float a_Top, float? a_Soft)
    {
        // The default is a quarter of the tightest dimension. The .01 keeps it above zero for a
        // cone that ends in a point. A given a_Soft is used unchanged.
        float soft = a_Soft ?? MathF.Min(MathF.Min(a_Radius, MathF.Max(a_Top, .01f)), a_Height / 2) * .25f;
        if (IsSharp(soft))
        {
            return Lathe(
                [
                    [0, 0],
                    [a_Radius, 0],
                    [a_Top, a_Height],
                    [0, a_Height],
                ],
                a_Straight: true
            );
        }
        // One step turns each rim into a single bevel; three steps place points 30 degrees apart.
        int steps = Coarse ? 1 : 3;
        List<float[]> line = new() { new[] { 0f, 0f } };
        for (int i = 0; i <= steps; i++)
        {
            float a = i * MathF.PI / 2 / steps;
            // A quarter circle from (a_Radius - soft, 0) on the base to (a_Radius, soft) on the
            // side. The straight side follows from joining its end to the start of the next arc.
            line.Add([a_Radius - soft + soft * MathF.Sin(a), soft - soft * MathF.Cos(a)]);
        }
        for (int i = 0; i <= steps; i++)
        {
            float a = i * MathF.PI / 2 / steps;
            // The clamp keeps the arc from crossing the axis when a_Top is smaller than soft; the
            // rim is then soft wide instead of a_Top.
            line.Add([MathF.Max(0, a_Top - soft) + soft * MathF.Cos(a), a_Height - soft + soft * MathF.Sin(a)]);
        }
        line.Add([0, a_Height]);
        return Lathe(line, a_Straight: true);
    }

    /// <summary>
    /// A tube along a curve of (x, y, z, radius) points. a_Flat and a_Edge scale the two axes of its cross-section.
    /// </summary>
    public Solid Tube(List<float[]> a_Points, float a_Flat, float a_Edge)
    {
        Solid solid = new();
        float thickest = a_Points.Max(p => p[3]);
        // Thin tubes get a finer tolerance in proportion to their thickness: with a gap of .02 and
        // a radius of .05 it is .008 instead of .03.
        float tolerance = a_IsFar ? a_Gap : MathF.Min(a_Gap * 1.5f, thickest * (Coarse ? .16f : .06f));
        List<float[]> line = Curve.Smooth(a_Points, false, tolerance);
        int count = line.Count,
            around = Around(thickest),
            caps = Steps(thickest < 5 * a_Gap ? 1 : 2, 2, thickest < .12f ? 2 : 3);
        Vector3[] centres = line.Select(p => new Vector3(p[0], p[1], p[2])).ToArray();
        float[] radii = line.Select(p => p[3]).ToArray();
        List<(Vector3 Centre, Vector3 Side, Vector3 Up, float Radius)> rings = new();
        Vector3 side = Vector3.Zero;
        for (int i = 0; i < count; i++)
        {
            // The direction spans both neighbours, or one at the ends. The curve needs at least
            // two points, and these neighbours must not coincide, or normalising yields NaN.
            Vector3 along = Vector3.Normalize(centres[Math.Min(i + 1, count - 1)] - centres[Math.Max(i - 1, 0)]);
            // The start vector must not be parallel to the curve, or the projection below would
            // leave nothing to normalise.
            if (i == 0)
                side = MathF.Abs(along.Z) < .9f ? Vector3.UnitZ : Vector3.UnitX;
            // Carries the previous side over and removes its part along the curve, so the
            // cross-section turns with the curve without sudden twists.
            side = Vector3.Normalize(side - along * Vector3.Dot(side, along));
            Vector3 up = Vector3.Cross(along, side);
            void Cap(int a_Step, int a_Sign)
            {
                // Step 0 is the tip, with radius 0 and .8 radii beyond the end, so caps are
                // slightly flattened. Step caps would equal the end ring itself, so the loops
                // leave it out. The loops run in opposite directions because Skin needs the rings
                // in order from tip to tip.
                float b = a_Step * MathF.PI / 2 / caps;
                rings.Add((centres[i] + along * (a_Sign * radii[i] * MathF.Cos(b) * .8f), side, up, radii[i] * MathF.Sin(b)));
            }
            if (i == 0)
            {
                for (int k = 0; k < caps; k++)
                    Cap(k, -1);
            }

            rings.Add((centres[i], side, up, radii[i]));
            if (i == count - 1)
            {
                for (int k = caps - 1; k >= 0; k--)
                    Cap(k, 1);
            }
        }
        solid.Skin(
            around,
            rings.Count - 1,
            (u, v) =>
            {
                float a = u * MathF.Tau / around;
                (Vector3 Centre, Vector3 Side, Vector3 Up, float Radius) ring = rings[v];
                return ring.Centre + (ring.Side * (MathF.Cos(a) * a_Edge) + ring.Up * (MathF.Sin(a) * a_Flat)) * ring.Radius;
            }
        );
        // The distance treats the cross-section as round, so a flattened tube gets a reduced
        // radius as a compromise between its two axes.
        float fat = a_Flat * a_Edge < 1 ? .6f : 1;
        solid.Distance = p =>
        {
            float best = float.MaxValue;
            for (int i = 0; i + 1 < count; i++)
            {
                Vector3 along = centres[i + 1] - centres[i];
                float t = Math.Clamp(Vector3.Dot(p - centres[i], along) / along.LengthSquared(), 0, 1);
                // Distance to the nearest point of the segment, less the radius interpolated
                // there: radii .1 and .2 at t = .5 give .15, before fat is applied.
                best = MathF.Min(best, (p - centres[i] - along * t).Length() - (radii[i] + (radii[i + 1] - radii[i]) * t) * fat);
            }
            return best;
        };
        return solid;
    }

    /// <summary>
    /// Extrudes an outline in x and y along z, with rounded rims. a_Puff makes both faces bulge like a cushion.
    /// </summary>
    public Solid Slab(List<float[]> a_Outline, float a_Thick, float a_Soft, bool a_Puff, bool a_Dome, bool a_Straight)
    {
        Solid solid = new();
        List<Vector2> line = a_Straight ? Outline.Tidy(a_Outline) : Outline.Smooth(a_Outline, a_Gap);
        int count = line.Count;
        float half = a_Thick / 2;
        if (a_Puff)
        {
            Vector2 middle = Outline.Centre(line);
            int steps = Steps(2, 5, 5);
            solid.Skin(
                count,
                a_Dome ? steps : steps * 2,
                (u, v) =>
                {
                    // Rings shrink to the centre as they near a face, which closes it without
                    // Outline.Fill. With 5 steps and no dome, v = 5 is the full outline at z = 0;
                    // a dome starts there and leaves its back open.
                    float b = (v / (float)steps - (a_Dome ? 0 : 1)) * MathF.PI / 2;
                    Vector2 point = middle + (line[u] - middle) * MathF.Cos(b);
                    return new(point.X, point.Y, half * MathF.Sin(b));
                }
            );
        }
        else
        {
            // More than half the thickness would make the front and back rims cross.
            float soft = MathF.Min(a_Soft, half);
            // Skin reads each ring with the same index u, so the insets must keep one point for
            // each point of the line. The .29 is 1 - cos 45°, the middle of a quarter-circle rim.
            List<Vector2> inner = Outline.Inset(line, soft),
                between = Outline.Inset(line, soft * .29f);
            List<(List<Vector2> Line, float Depth)> rings = new()
            {
                (inner, half),
                (between, half - soft * .29f),
                (line, half - soft),
            };
            if (a_Dome)
                rings.Add((line, 0));
            else
                rings.AddRange([(line, soft - half), (between, soft * .29f - half), (inner, -half)]);
            // A sharp edge needs only the two end rings. Other far models lose the middle ring of
            // each rim, which leaves one bevel; the comparison is by reference, so it removes both
            // uses of that list.
            if (IsSharp(soft))
                rings = [(line, half), (line, a_Dome ? 0 : -half)];
            else if (a_IsFar)
                rings.RemoveAll(a_Ring => a_Ring.Line == between);
            solid.Skin(count, rings.Count - 1, (u, v) => new(rings[v].Line[u].X, rings[v].Line[u].Y, rings[v].Depth));
            // Index of the last ring's first point, for example 40 with 8 points and 6 rings. This
            // and the indices from Fill hold only because the solid was empty before Skin.
            int back = (rings.Count - 1) * count;
            foreach ((int a, int b, int c) in Outline.Fill(rings[0].Line))
            {
                solid.Triangle(a, b, c);
                // The back reuses the front's triangles with two corners swapped, so that it faces
                // the other way.
                if (!a_Dome)
                    solid.Triangle(back + a, back + c, back + b);
            }
        }
        Vector2[] edge = line.ToArray();
        solid.Distance = p =>
        {
            float across = Outline.Distance(edge, new(p.X, p.Y)),
                deep = MathF.Abs(p.Z) - half * (a_Puff ? .7f : 1);
            // Inside, the nearer of side and face counts; outside, both excesses combine, so .3
            // across and .4 deep give .5. Rounded rims are ignored.
            return MathF.Min(MathF.Max(across, deep), 0) + new Vector2(MathF.Max(across, 0), MathF.Max(deep, 0)).Length();
        };
        return solid;
    }

    /// <summary>A rounded box with its base at y = 0.</summary>
    public Solid Box(float a_Width, float a_Height, float a_Depth, float? a_Soft)
    {
        // Limited to half the width and height so that opposite corners do not overlap; Slab
        // limits it by the depth.
        float x = a_Width / 2,
            soft = MathF.Min(a_Soft ?? MathF.Min(a_Width, MathF.Min(a_Height, a_Depth)) * .2f, MathF.Min(x, a_Height / 2));
        if (IsSharp(soft))
        {
            return Slab(
                [
                    [x, a_Height],
                    [-x, a_Height],
                    [-x, 0],
                    [x, 0],
                ],
                a_Depth,
                0,
                false,
                false,
                true
            );
        }
        int steps = Steps(1, 3, 3);
        List<float[]> line = new();
        for (int corner = 0; corner < 4; corner++)
        {
            float cx = corner is 0 or 3 ? x - soft : soft - x,
                cy = corner is 0 or 1 ? a_Height - soft : soft;
            for (int i = 0; i <= steps; i++)
            {
                // Corners go counterclockwise from the upper right, each arc covering 90 degrees,
                // so the straight sides arise between one arc's end and the next one's start.
                float a = (corner + i / (float)steps) * MathF.PI / 2;
                line.Add([cx + soft * MathF.Cos(a), cy + soft * MathF.Sin(a)]);
            }
        }
        return Slab(line, a_Depth, soft, false, false, true);
    }

    /// <summary>A torus in the xy plane; a_Tall is its vertical radius.</summary>
    public Solid Hoop(float a_Radius, float a_Thick, float a_Tall) =>
        Tube(
            [
                .. Enumerable
                    .Range(0, 13)
                    .Select(i =>
                        new[] { a_Radius * MathF.Cos(i * MathF.PI / 6), a_Tall * MathF.Sin(i * MathF.PI / 6), 0, a_Thick }
                    ),
            ],
            1,
            1
        );

    /// <summary>A belt around the model at a height. a_Reach returns the surface's radius at an angle and height.</summary>
    public Solid Band(float a_Height, float a_Tall, float a_Protrusion, float a_Tilt, Func<float, float, float> a_Reach)
    {
        Solid solid = new();
        int around = Around(1),
            along = Coarse ? 3 : 6;
        float tilt = MathF.Tan(a_Tilt * MathF.PI / 180);
        solid.Skin(
            around,
            along,
            (u, v) =>
            {
                float a = u * MathF.Tau / around,
                    b = (v / (float)along - .5f) * MathF.PI;
                bool face = v is 1 or 2;
                // Coarse bands have four rings, at -1, -.85, .85 and 1 of the half height, with
                // the middle two fully raised, which gives a flat face with bevelled edges.
                float across = Coarse && face ? (v - 1.5f) * 1.7f : MathF.Sin(b);
                float coarseBulge = face ? 1 : 0;
                // The cosine can come out slightly negative at the edges, and a fractional power
                // of that would be NaN.
                float bulge = Coarse ? coarseBulge : MathF.Pow(MathF.Max(MathF.Cos(b), 0), .6f);
                float height = a_Height + tilt * MathF.Cos(a) + across * a_Tall / 2;
                // The edges sink .03 below the surface, which hides that the band has no inner
                // side. The face ends up a_Protrusion + a_Gap above it.
                float radius = a_Reach(a, height) - .03f + (a_Protrusion + .03f + a_Gap) * bulge;
                return new(radius * MathF.Cos(a), height, radius * MathF.Sin(a));
            }
        );
        // Distance keeps its default of float.MaxValue, so the band is never near any point by
        // that measure.
        return solid;
    }
}
