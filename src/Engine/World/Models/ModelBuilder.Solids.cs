/*
 * Turns one definition line into solids, or into the solids of a nested model. Add reads the
 * optional part and the kind, lets Read take the dimensions and ReadModifiers the rest, and builds
 * one solid, whose placed copies Place adds to m_Solids. Solids marked 'on' are projected by
 * StickOn, and bands take their radius from SurfaceRadius. Both measure the solids already in
 * m_Solids, so a line must come after the lines whose surface it lies on. Use fills a second
 * ModelBuilder and takes over its solids.
 */
using System.Numerics;

namespace Pobbles.Engine;

sealed partial class ModelBuilder
{
    /// <summary>The optional modifiers that follow a solid's dimensions on its line.</summary>
    sealed class Modifiers
    {
        public Vector3 At,
            Turn,
            Step;
        public Vector2 On;
        public float Lift,
            Start,
            Spin = 360,
            Depth,
            Flat = 1,
            Edge = 1,
            Lean,
            Bend,
            Flare;
        /// <summary>
        /// Null means that the word was absent, which differs from 0: a bare 'square' gives 0, and
        /// a slab without 'soft' derives its own radius.
        /// </summary>
        public float? Soft,
            Square;
        /// <summary>
        /// Around and Row start at 1, so that the loops in Place make one copy when neither word is
        /// given.
        /// </summary>
        public int Around = 1,
            Row = 1,
            Waves;
        public bool IsOn,
            Mirror,
            Pair,
            Puff,
            Corners,
            Glow;
        public string? Fade;
        /// <summary>
        /// Both ends are inclusive, and the defaults admit every level from 1 up.
        /// </summary>
        public int From = 1,
            Until = int.MaxValue;
    }

    void Add(Words a_Line, Palette a_Colours)
    {
        string kind = a_Line.Next("a solid");
        int part = BODY;
        if (kind.EndsWith(':'))
        {
            // The part is registered before any level test, so the header's faces may name it even
            // at levels where its solids are left out.
            part = Part(kind[..^1]);
            kind = a_Line.Next("a solid");
        }
        if (kind == "use")
        {
            Use(a_Line, a_Colours, part);
            return;
        }
        if (kind == "smoke")
        {
            AddChimney(a_Line);
            return;
        }
        if (IsMovement(kind))
        {
            AddMovement(kind, a_Line, part);
            return;
        }
        Vector3 colour = Colour(a_Line, a_Line.Next("a colour"), a_Colours);
        // The dimensions come before the modifiers on the line, but making the solid needs both.
        // Read therefore takes the numbers now and returns a function to call once the modifiers
        // are known.
        Func<Modifiers, Solid> make = Read(kind, a_Line, part);
        Modifiers modifiers = ReadModifiers(a_Line);
        // Tested only after the whole line is read, so a misspelt word is reported at every level.
        if (a_Level < modifiers.From || a_Level > modifiers.Until)
            return;
        Solid made = make(modifiers).Orient();
        made.Colour = colour;
        // Equal colours tell the shading in Part(int) that there is nothing to blend.
        made.TopColour = modifiers.Fade == null ? colour : Colour(a_Line, modifiers.Fade, a_Colours);
        made.Part = part;
        made.Glows = modifiers.Glow;
        if (modifiers.Bend != 0)
            made.Bend(modifiers.Bend, modifiers.Flare);
        if (modifiers.Lean != 0)
            made.Lean(modifiers.Lean);
        // With this distance DistanceToSolids keeps whatever minimum it has, so the solid occludes
        // nothing, and later bands and stuck-on solids ignore it.
        if (kind == "band" || modifiers.Bend != 0)
            made.Distance = _ => float.MaxValue;
        // With 'pair', the mirrored copies go to a twin part of the same name, which can move on
        // its own. With 'mirror' alone they stay in the same part.
        Place(made, modifiers, modifiers.Pair ? Part(m_Parts[part], true) : part);
    }

    Func<Modifiers, Solid> Read(string a_Kind, Words a_Line, int a_Part)
    {
        switch (a_Kind)
        {
            case "ball":
                float[] radii = a_Line.Numbers(1, 3, "one to three radii");
                // One radius makes a sphere, and with two the depth repeats the width: 'ball' with
                // .5 .8 becomes (.5, .8, .5).
                Vector3 size =
                    radii.Length == 1 ? new Vector3(radii[0]) : new(radii[0], radii[1], radii.Length > 2 ? radii[2] : radii[0]);
                // A decal that is a part of its own is an eye, where corners are most noticeable.
                return w => Maker.Ball(size, w.IsOn, w.IsOn && a_Part != BODY);
            case "drum":
                float[] drum = a_Line.Numbers(2, 3, "radius, height and perhaps the upper radius");
                return w => Maker.Drum(drum[0], drum[1], drum.Length > 2 ? drum[2] : drum[0], w.Soft);
            case "lathe":
                List<float[]> profile = a_Line.Points(2, "points of radius and height");
                return w => Maker.Lathe(profile, w.Waves, w.Depth, a_Lift: w.Square);
            case "tube":
                List<float[]> line = a_Line.Points(4, "points of x, y, z and radius");
                return line.Count < 2 ? throw a_Line.Error("expected two points or more") : w => Maker.Tube(line, w.Flat, w.Edge);
            case "slab":
                float thick = a_Line.Number("a thickness");
                List<float[]> outline = a_Line.Points(2, "points of x and y");
                // Without 'soft', the radius follows the thickness: a slab .2 thick gets .07.
                return outline.Count < 3
                    ? throw a_Line.Error("expected three points or more")
                    : w => Maker.Slab(outline, thick, w.Soft ?? thick * .35f, w.Puff, w.IsOn, w.Corners);
            case "box":
                float[] box = a_Line.Numbers(3, 3, "width, height and depth");
                return w => Maker.Box(box[0], box[1], box[2], w.Soft);
            case "hoop":
                float[] hoop = a_Line.Numbers(2, 3, "radius, thickness and perhaps the upright radius");
                return _ => Maker.Hoop(hoop[0], hoop[1], hoop.Length > 2 ? hoop[2] : hoop[0]);
            case "band":
                float[] band = a_Line.Numbers(3, 4, "height, how tall, how proud and perhaps the tilt");
                // The function reads m_Solids when it is called, so the band fits the body and its
                // own part as they are at that moment.
                return _ =>
                    Maker.Band(band[0], band[1], band[2], band.Length > 3 ? band[3] : 0, (a, y) => SurfaceRadius(a, y, a_Part));
            default:
                throw a_Line.Error($"expected ball, drum, lathe, tube, slab, box, hoop, band or use, found '{a_Kind}'");
        }
    }

    static Modifiers ReadModifiers(Words a_Line)
    {
        Modifiers modifiers = new();
        Vector3 Three(string a_What)
        {
            float[] numbers = a_Line.Numbers(3, 3, a_What);
            return new(numbers[0], numbers[1], numbers[2]);
        }
        // The modifiers may come in any order, and a repeated one replaces the earlier values. An
        // unknown word throws instead of being skipped, because the numbers after it could not be
        // interpreted.
        while (!a_Line.End)
        {
            string word = a_Line.Next("a word");
            switch (word)
            {
                case "at":
                    modifiers.At = Three("x, y and z");
                    break;
                case "turn":
                    modifiers.Turn = Three("three angles");
                    break;
                case "on":
                    float[] on = a_Line.Numbers(2, 3, "x, y and perhaps the lift");
                    modifiers.IsOn = true;
                    modifiers.On = new(on[0], on[1]);
                    modifiers.Lift = on.Length > 2 ? on[2] : 0;
                    break;
                case "around":
                    float[] around = a_Line.Numbers(1, 3, "how many, perhaps the first angle and the whole angle");
                    // The cast drops any fraction, and a count below 1 makes Place add nothing.
                    modifiers.Around = (int)around[0];
                    modifiers.Start = around.Length > 1 ? around[1] : 0;
                    modifiers.Spin = around.Length > 2 ? around[2] : 360;
                    break;
                case "row":
                    float[] row = a_Line.Numbers(2, 4, "how many and the step");
                    modifiers.Row = (int)row[0];
                    modifiers.Step = new(row[1], row.Length > 2 ? row[2] : 0, row.Length > 3 ? row[3] : 0);
                    break;
                case "mirror":
                    modifiers.Mirror = true;
                    break;
                case "pair":
                    // Place makes a second side only for Mirror, so a pair has to set both.
                    modifiers.Pair = modifiers.Mirror = true;
                    break;
                case "puff":
                    modifiers.Puff = true;
                    break;
                case "corners":
                    modifiers.Corners = true;
                    break;
                case "glow":
                    modifiers.Glow = true;
                    break;
                case "soft":
                    modifiers.Soft = a_Line.Number("a radius");
                    break;
                case "flat":
                    modifiers.Flat = a_Line.Number("a share");
                    break;
                case "edge":
                    modifiers.Edge = a_Line.Number("a share");
                    break;
                case "lean":
                    modifiers.Lean = a_Line.Number("how far");
                    break;
                case "bend":
                    float[] bend = a_Line.Numbers(1, 2, "radius and perhaps how it widens");
                    modifiers.Bend = bend[0];
                    modifiers.Flare = bend.Length > 1 ? bend[1] : 0;
                    break;
                case "waves":
                    modifiers.Waves = a_Line.Integer("how many");
                    modifiers.Depth = a_Line.Number("how deep");
                    break;
                case "square":
                    // The number is optional, so look ahead before reading; the next word may
                    // already be another modifier.
                    modifiers.Square = a_Line.NumberAhead ? a_Line.Number("how far the corners rise") : 0;
                    break;
                case "fade":
                    modifiers.Fade = a_Line.Next("a colour");
                    break;
                case "from":
                    modifiers.From = a_Line.Integer("a level");
                    break;
                case "until":
                    modifiers.Until = a_Line.Integer("a level");
                    break;
                default:
                    throw a_Line.Error(
                        $"expected at, turn, on, around, row, mirror, pair, puff, corners, glow, soft, flat, edge, lean, bend, waves, square, fade, from or until, found '{word}'"
                    );
            }
        }
        return modifiers;
    }

    /// <summary>Adds the solid, with all the copies that its row, around and mirror modifiers ask for.</summary>
    void Place(Solid a_Made, Modifiers a_Modifiers, int a_Twin)
    {
        Matrix4x4 turn = Rotation(a_Modifiers.Turn);
        for (int row = 0; row < a_Modifiers.Row; row++)
        {
            for (int around = 0; around < a_Modifiers.Around; around++)
            {
                // The copies multiply: a row of 3, around 4 and mirrored, gives 24 solids.
                for (int side = 0; side < (a_Modifiers.Mirror ? 2 : 1); side++)
                {
                    Solid solid = a_Made.Copy();
                    Vector3 step = a_Modifiers.Step * row;
                    if (a_Modifiers.IsOn)
                    {
                        // A stuck-on copy is placed by On and the x and y of its step. At and the
                        // around angle apply to free solids only.
                        StickOn(solid, a_Modifiers, turn, new(step.X, step.Y));
                    }
                    else
                    {
                        // The whole angle is divided by the count, so the end is left out and a
                        // full circle does not double its first copy: 4 copies stand at 0, 90, 180
                        // and 270 degrees, and 3 over 90 at 0, 30 and 60.
                        float angle = (a_Modifiers.Start + around * a_Modifiers.Spin / a_Modifiers.Around) * MathF.PI / 180;
                        // Applied from left to right: the solid turns about its own origin, moves
                        // out, then swings around the model's y axis. In another order, the copies
                        // would not be spread around the model.
                        solid.Move(turn * Matrix4x4.CreateTranslation(a_Modifiers.At + step) * Matrix4x4.CreateRotationY(angle));
                    }
                    if (side == 1)
                    {
                        // Mirroring comes after placement, so the copy lands on the other side of
                        // the model. The twin's index is also set only now, because StickOn had to
                        // measure the surface of the original part.
                        solid.Mirror();
                        solid.Part = a_Twin;
                    }
                    solid.Finish();
                    m_Solids.Add(solid);
                }
            }
        }
    }

    /// <summary>Includes the solids of another model in this one.</summary>
    void Use(Words a_Line, Palette a_Colours, int a_Part)
    {
        string name = a_Line.Next("a model");
        // The palette's own variant of a model wins over the general one, as in Build.
        TextEntry entry =
            a_Library.Entry($"{a_Colours.Name}.{name}")
            ?? a_Library.Entry(name)
            ?? throw a_Line.Error($"expected a model, '{name}' is none");
        Palette colours = a_Colours.Over();
        Vector3 at = default,
            turn = default;
        float size = 1;
        int from = 1,
            until = int.MaxValue;
        while (!a_Line.End)
        {
            string word = a_Line.Next("a word");
            if (word is "at" or "turn")
            {
                float[] numbers = a_Line.Numbers(3, 3, "three numbers");
                Vector3 three = new(numbers[0], numbers[1], numbers[2]);
                if (word == "at")
                    at = three;
                else
                    turn = three;
            }
            else if (word == "size")
            {
                size = a_Line.Number("a size");
            }
            else if (word == "from")
            {
                from = a_Line.Integer("a level");
            }
            else if (word == "until")
            {
                until = a_Line.Integer("a level");
            }
            else if (word.Split('=') is [var key, var value])
            {
                // The value is looked up in this model's colours but set for the nested one:
                // Leaf=Roof gives its Leaf the Roof colour used here.
                colours.Add(key, Colour(a_Line, value, a_Colours));
            }
            else
            {
                throw a_Line.Error($"expected at, turn, size, from, until or a colour as in Leaf=#6CC04A, found '{word}'");
            }
        }
        if (a_Level < from || a_Level > until)
            return;
        // A cycle is recognised by depth alone, so a chain of uses nested just as deeply fails
        // too. The test follows the level test, so a use that is left out cannot trigger it.
        if (a_Depth > 8)
            throw a_Line.Error($"'{name}' would use itself");
        // The nested model is built in its own units and scaled later, so its gap is divided by
        // the size: at size 2, a gap of .02 becomes .01 and is .02 again after scaling.
        ModelBuilder other = new(a_Library, a_Level, a_Gap / size, a_IsFar, a_Depth + 1);
        other.Fill(entry, colours);
        // The nested header's size must be applied before its pivots and solids are placed in this
        // model.
        other.Resize();
        Matrix4x4 by = Matrix4x4.CreateScale(size) * Rotation(turn) * Matrix4x4.CreateTranslation(at);
        // Must run before the solids move: a pivot that is not authored comes from their bounds,
        // and AdoptLife transforms it itself.
        int[] parts = AdoptLife(other, by, size, a_Part);
        foreach (Solid solid in other.m_Solids)
        {
            // The nested model's faces are not taken over, so nothing could switch to its hidden
            // alternatives later.
            if (!other.AtRest(solid.Part))
                continue;
            solid.Move(by, size);
            // Part indices differ between the two builders, so each is translated.
            solid.Part = parts[solid.Part];
            m_Solids.Add(solid);
        }
    }

    /// <summary>
    /// Takes degrees and turns about x, then z, then y. A turn of 0 90 0 makes a front that faced
    /// +z face +x.
    /// </summary>
    static Matrix4x4 Rotation(Vector3 a_Degrees)
    {
        Vector3 angles = a_Degrees * (MathF.PI / 180);
        return Matrix4x4.CreateRotationX(angles.X) * Matrix4x4.CreateRotationZ(angles.Z) * Matrix4x4.CreateRotationY(angles.Y);
    }

    /// <summary>Projects a solid onto the front surface of the model, like a decal.</summary>
    void StickOn(Solid a_Solid, Modifiers a_Modifiers, Matrix4x4 a_Turn, Vector2 a_Step)
    {
        // Keeps the solid out of DistanceToSolids, so stuck-on solids neither pile up on each
        // other nor darken what they cover.
        a_Solid.StuckOn = true;
        a_Solid.Distance = _ => float.MaxValue;
        for (int i = 0; i < a_Solid.Points.Count; i++)
        {
            // Each point is projected separately, so the solid drapes over a curved surface. Its x
            // and y choose the spot, and its z becomes height along the normal: z .05 with a lift
            // of .01 ends .06 above the surface.
            Vector3 point = Vector3.Transform(a_Solid.Points[i], a_Turn);
            (Vector3 place, Vector3 outwards) = FrontSurface(
                a_Modifiers.On.X + a_Step.X + point.X,
                a_Modifiers.On.Y + a_Step.Y + point.Y,
                a_Solid.Part
            );
            a_Solid.Points[i] = place + outwards * (point.Z + a_Modifiers.Lift);
        }
    }

    /// <summary>The radius of the model's surface at an angle and height, found by ray marching towards the y axis.</summary>
    float SurfaceRadius(float a_Angle, float a_Height, int a_Part)
    {
        Vector3 outwards = new(MathF.Cos(a_Angle), 0, MathF.Sin(a_Angle));
        // The march starts outside and goes inwards, so the surface must lie within this radius.
        float radius = 12;
        for (int i = 0; i < 120 && radius > 0; i++)
        {
            float distance = DistanceToSolids(outwards * radius + new Vector3(0, a_Height, 0), a_Part);
            if (distance < .0005f)
                break;
            // Going only nine tenths of the distance lowers the risk of stepping through the
            // surface. Towards a ball of radius 1 at its centre's height, the radius goes 12, 2.1,
            // 1.11, 1.011.
            radius -= distance * .9f;
        }
        // A ray that meets nothing passes the axis and gives 0.
        return MathF.Max(radius, 0);
    }

    /// <summary>Ray marches along -Z and returns the surface point at (x, y) and its normal.</summary>
    (Vector3, Vector3) FrontSurface(float a_X, float a_Y, int a_Part)
    {
        Vector3 point = new(a_X, a_Y, 12);
        float distance = 0;
        for (int i = 0; i < 120; i++)
        {
            distance = DistanceToSolids(point, a_Part);
            if (distance < .0005f || point.Z < -1)
                break;
            point.Z -= distance * .9f;
        }
        // Counts as a miss if the ray went past the middle to the back, or ran out of steps while
        // still away from a surface.
        if (point.Z < -.2f || distance > .05f)
        {
            // The ray missed, so use the nearest surface point.
            point.Z = 0;
            // The distance is signed, so a point outside moves in and one inside moves out. The
            // steps repeat because the normal changes along the way.
            for (int i = 0; i < 30; i++)
                point -= SurfaceNormal(point, a_Part) * DistanceToSolids(point, a_Part);
        }
        return (point, SurfaceNormal(point, a_Part));
    }

    Vector3 SurfaceNormal(Vector3 a_Point, int a_Part)
    {
        const float STEP = .01f;
        // The difference across the point on each axis gives the slope of the distance.
        // Normalizing makes dividing by the step unnecessary: just above a flat top, y gives .02
        // and the others 0, hence (0, 1, 0).
        float Along(Vector3 a_Step) => DistanceToSolids(a_Point + a_Step, a_Part) - DistanceToSolids(a_Point - a_Step, a_Part);
        return Vector3.Normalize(new(Along(new(STEP, 0, 0)), Along(new(0, STEP, 0)), Along(new(0, 0, STEP))));
    }
}
