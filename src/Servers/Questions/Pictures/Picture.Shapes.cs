/*
 * Draws fractions, flat shapes, a box and angles from the words of a picture command. Figures with
 * lengths compute one scale from the space available, then derive their corners from it; y grows
 * downwards, so heights are subtracted from a floor. Shape draws round the origin and lets the
 * Clay move and shrink the result. The angle pictures count degrees clockwise from the top, while
 * Slice wants shares of a full turn, so they divide by 360. Coloured areas come before the lines
 * that border them, or they would cover those lines.
 */
using SkiaSharp;

namespace Pobbles.Servers;

// Fractions, flat shapes, boxes and angles.
static partial class Picture
{
    /// <summary>"fraction 1 2 3 4": one bar for each pair of numerator and denominator.</summary>
    static void FractionBars(Clay a_Clay, string[] a_Words)
    {
        // Two words make a bar, so a last word without a partner is ignored.
        int bars = a_Words.Length / 2;
        const float LENGTH = 560;
        // One bar is 76 high; two are 56 each and three are 37, cut to a whole number.
        int height = bars == 1 ? 76 : 112 / bars;
        float distance = 164f / bars;
        for (int bar = 0; bar < bars; bar++)
        {
            float coloured = Number(a_Words[2 * bar]);
            float parts = Number(a_Words[2 * bar + 1]);
            float top = CENTRE + (bar - (bars - 1) / 2f) * distance - height / 2f - 3;
            for (int part = 0; part < parts; part++)
            {
                // Each part is 4 narrower than its share and starts 2 in, which leaves a gap
                // between neighbours. The first bar is yellow and later ones are blue.
                a_Clay.Block(
                    MIDDLE - LENGTH / 2 + part * LENGTH / parts + 2,
                    top,
                    LENGTH / parts - 4,
                    height,
                    part < coloured ? s_Colours[bar == 0 ? 1 : 0] : Clay.WHITE,
                    8
                );
            }
        }
    }

    /// <summary>
    /// Takes the number of coloured parts, then the number of parts. Both are read as floats, so
    /// the shares below are not cut to whole numbers.
    /// </summary>
    static void Pie(Clay a_Clay, string[] a_Words)
    {
        float coloured = Number(a_Words[0]);
        float parts = Number(a_Words[1]);
        a_Clay.Ball(MIDDLE, CENTRE - 3, 84, "#D9912A", 6);
        for (int part = 0; part < parts; part++)
            a_Clay.Slice(MIDDLE, CENTRE - 3, 78, part / parts, 1 / parts, part < coloured ? Clay.SUNNY : Clay.WHITE);
        // A second loop draws the borders, because a slice drawn later would cover half of a
        // border drawn with the one before it.
        for (int part = 0; part < parts; part++)
        {
            SKPoint edge = Clay.At(MIDDLE, CENTRE - 3, 78, part * 360 / parts);
            a_Clay.Line(MIDDLE, CENTRE - 3, edge.X, edge.Y, "#D9912A", 4);
        }
    }

    /// <summary>"hundred 35": a square of 100 parts with 35 coloured.</summary>
    static void Hundred(Clay a_Clay, string[] a_Words)
    {
        const float SIZE = 17;
        // Fills row by row from the top left: 35 colours three full rows and five squares of the
        // fourth.
        for (int part = 0; part < 100; part++)
        {
            a_Clay.Block(
                MIDDLE + (part % 10 - 5) * SIZE + 1,
                CENTRE + (part / 10 - 5) * SIZE + 1,
                SIZE - 2,
                SIZE - 2,
                part < Number(a_Words[0]) ? Clay.SUNNY : Clay.WHITE,
                3,
                0
            );
        }
    }

    /// <summary>
    /// Corners are given round the origin, as OneShape turns them about that point. The circle is
    /// handled there and has no entry; any other name missing here throws.
    /// </summary>
    static readonly Dictionary<string, SKPoint[]> s_Polygons = new()
    {
        ["triangle"] = RegularPolygon(3, 88),
        ["pentagon"] = RegularPolygon(5, 82),
        ["hexagon"] = RegularPolygon(6, 82),
        ["octagon"] = RegularPolygon(8, 82),
        ["square"] = [new(-58, -58), new(58, -58), new(58, 58), new(-58, 58)],
        ["rectangle"] = [new(-90, -44), new(90, -44), new(90, 44), new(-90, 44)],
        ["rhombus"] = [new(-90, 0), new(0, -54), new(90, 0), new(0, 54)],
        ["parallelogram"] = [new(-52, -42), new(96, -42), new(52, 42), new(-96, 42)],
        ["trapezium"] = [new(-42, -46), new(42, -46), new(90, 46), new(-90, 46)],
    };

    /// <summary>
    /// The first corner points straight up and the rest follow clockwise. Four corners would stand
    /// on a tip, whereas the square in the table lies flat.
    /// </summary>
    static SKPoint[] RegularPolygon(int a_Corners, float a_Radius) =>
        [.. Enumerable.Range(0, a_Corners).Select(a_Corner => Clay.At(0, 0, a_Radius, a_Corner * 360f / a_Corners))];

    /// <summary>"shape square circle": shapes side by side. "square@30" is turned by 30 degrees.</summary>
    static void Shape(Clay a_Clay, string[] a_Words)
    {
        float step = Math.Min(240, (WIDTH - 20f) / a_Words.Length);
        foreach ((int index, string word) in a_Words.Index())
        {
            string[] parts = word.Split('@');
            int degrees = parts.Length > 1 ? Whole(parts[1]) : 0;
            // The colour follows the position and the angle, so that it never tells which shape it is.
            string colour = s_Colours[(index + degrees / 10) % s_Colours.Length];
            float x = MIDDLE + (index - (a_Words.Length - 1) / 2f) * step;
            // At full size the longest diagonal in the table is about 210, so a scale of step /
            // 215 keeps neighbours apart at any angle. A step of 129 gives a scale of .6.
            a_Clay.Moved(x, CENTRE - 3, Math.Min(.92f, step / 215), () => OneShape(a_Clay, parts[0], degrees, colour));
        }
    }

    static void OneShape(Clay a_Clay, string a_Name, float a_Degrees, string a_Colour)
    {
        // A circle looks the same at any angle, so the degrees are not used.
        if (a_Name == "circle")
        {
            a_Clay.Ball(0, 0, 74, a_Colour);
            return;
        }
        // MapPoints returns a new array, so the shared corners stay as they are for the next call.
        SKPoint[] points = SKMatrix.CreateRotationDegrees(a_Degrees).MapPoints(s_Polygons[a_Name]);
        // Path data needs a point as the decimal sign, and a comma from the current culture would
        // break it.
        IEnumerable<string> corners = points.Select(a_Point => FormattableString.Invariant($"{a_Point.X} {a_Point.Y}"));
        a_Clay.Solid($"M{string.Join('L', corners)}Z", a_Colour);
    }

    /// <summary>"overlap 1 2 3 4": a rectangle with 3/4 of its columns yellow, and 1/2 of those green.</summary>
    static void Overlap(Clay a_Clay, string[] a_Words)
    {
        int rows = Whole(a_Words[1]);
        int columns = Whole(a_Words[3]);
        SKSize cell = new(340f / columns, 160f / rows);
        for (int index = 0; index < rows * columns; index++)
        {
            int row = index / columns;
            int column = index % columns;
            // The row picks green or yellow first, then columns past the coloured ones turn white
            // in any row. For "1 2 3 4" that leaves 3 of 8 cells green, which is 1/2 of 3/4.
            string colour = row < Whole(a_Words[0]) ? Clay.GREEN : Clay.SUNNY;
            if (column >= Whole(a_Words[2]))
                colour = Clay.WHITE;
            a_Clay.Block(
                MIDDLE - 170 + column * cell.Width,
                15 + row * cell.Height,
                cell.Width - 3,
                cell.Height - 3,
                colour,
                4,
                0
            );
        }
    }

    /// <summary>"rectangle 6 4 cm": drawn to scale where it fits. The second side may be "?".</summary>
    static void Rectangle(Clay a_Clay, string[] a_Words)
    {
        float width = Number(a_Words[0]);
        // An unknown side is drawn at .6 of the known one, so its length says nothing about the
        // answer.
        float height = a_Words[1] == "?" ? Number(a_Words[0]) * .6f : Number(a_Words[1]);
        float scale = Math.Min(360 / width, 116 / height);
        // The lower limits keep a thin shape visible at the cost of true scale: 100 by 1 has a
        // scale of 3.6, and its height goes up from 3.6 to 40. A 6 by 4 one stays true at 174 by
        // 116.
        width = Math.Max(width * scale, 60);
        height = Math.Max(height * scale, 40);
        a_Clay.Block(MIDDLE - width / 2, 20, width, height, Clay.GREEN, 2, 5);
        a_Clay.Text($"{a_Words[0]} {a_Words[2]}", MIDDLE, 20 + height + 26);
        a_Clay.Text(a_Words[1] == "?" ? "?" : $"{a_Words[1]} {a_Words[2]}", MIDDLE + width / 2 + 50, 20 + height / 2);
    }

    /// <summary>
    /// Takes columns, then rows. The tighter direction sets the size, so tiles stay square: 6 by 4
    /// gives the smaller of 100 and 40.
    /// </summary>
    static void Tiles(Clay a_Clay, string[] a_Words)
    {
        int columns = Whole(a_Words[0]);
        int rows = Whole(a_Words[1]);
        float size = Math.Min(600f / columns, 160f / rows);
        for (int tile = 0; tile < columns * rows; tile++)
        {
            int column = tile % columns;
            int row = tile / columns;
            // Adding column and row makes the colours alternate in both directions, like a
            // chessboard.
            a_Clay.Block(
                MIDDLE + (column - columns / 2f) * size + 1,
                CENTRE - 2 + (row - rows / 2f) * size + 1,
                size - 2,
                size - 2,
                (column + row) % 2 == 0 ? Clay.SUNNY : "#F29A2E",
                4,
                2
            );
        }
    }

    /// <summary>"corner 6 3 2 2 cm": an L shape, with the second rectangle on the right end of the first.</summary>
    static void Corner(Clay a_Clay, string[] a_Words)
    {
        float width = Number(a_Words[0]);
        float height = Number(a_Words[1]);
        float upperWidth = Number(a_Words[2]);
        float upperHeight = Number(a_Words[3]);
        // Both heights are stacked, so their sum has to fit: "6 3 2 2" gives the smaller of 50 and
        // 128 / 5 = 25.6.
        float scale = Math.Min(300 / width, 128 / (height + upperHeight));
        float left = MIDDLE - width * scale / 2;
        float floor = 150f;
        float right = left + width * scale;
        // This is the y of the ledge where the second rectangle stands on the first. The upper
        // width must not exceed the lower one, or the inner edge would pass the left side.
        float step = floor - height * scale;
        float top = step - upperHeight * scale;
        float inner = right - upperWidth * scale;
        a_Clay.Solid($"M{left} {floor}L{left} {step}L{inner} {step}L{inner} {top}L{right} {top}L{right} {floor}Z", Clay.GREEN, 5);
        // Marks the seam between the two rectangles, and has to follow the solid that would hide
        // it.
        a_Clay.Line(inner, step, right, step, Clay.WHITE, 3);
        a_Clay.Text($"{a_Words[0]} {a_Words[4]}", MIDDLE, floor + 24, 21);
        a_Clay.Text($"{a_Words[1]} {a_Words[4]}", left - 40, (floor + step) / 2, 21);
        a_Clay.Text($"{a_Words[2]} {a_Words[4]}", (inner + right) / 2, top - 12, 19);
        a_Clay.Text($"{a_Words[3]} {a_Words[4]}", right + 40, (step + top) / 2, 21);
    }

    /// <summary>"triangle 8 5 cm": base and height, drawn to scale. The height may be followed by its label, such as "?".</summary>
    static void Triangle(Clay a_Clay, string[] a_Words)
    {
        const float FLOOR = 148;
        // One scale for both measures keeps the proportions: 8 by 5 gives the smaller of 55 and
        // 26, so 208 by 130.
        float scale = Math.Min(440 / Number(a_Words[0]), 130 / Number(a_Words[1]));
        float width = Number(a_Words[0]) * scale;
        float left = MIDDLE - width / 2;
        float top = FLOOR - Number(a_Words[1]) * scale;
        // The top lies off centre, at 65% of the base, so neither side is upright and the height
        // differs from both.
        float apex = left + width * .65f;
        float measure = left + width + 22;
        a_Clay.Solid($"M{left} {FLOOR}L{apex} {top}L{left + width} {FLOOR}Z", Clay.VIOLET, 3);
        // Carries the level of the top over to the measuring line, which stands 22 to the right of
        // the base.
        a_Clay.Line(apex, top, measure, top, Clay.GRID, 2);
        a_Clay.Curve($"M{measure - 7} {top}h14m-7 0V{FLOOR}m-7 0h14", Clay.INK, 3);
        // A fourth word replaces only the label. The height must still be a number, since the
        // drawing uses it.
        a_Clay.Text(a_Words.ElementAtOrDefault(3) ?? $"{a_Words[1]} {a_Words[2]}", measure + 46, (top + FLOOR) / 2);
        a_Clay.Text($"{a_Words[0]} {a_Words[2]}", MIDDLE, FLOOR + 24);
    }

    /// <summary>"cuboid 5 3 2 cm": length, width and height, drawn to scale where they fit.</summary>
    static void Cuboid(Clay a_Clay, string[] a_Words)
    {
        float length = Number(a_Words[0]);
        float width = Number(a_Words[1]);
        float height = Number(a_Words[2]);
        // The depth slants upwards by .3 of the width, so it counts towards the height: 5, 3 and 2
        // give 126 / 2.9, about 43.
        float scale = Math.Min(240 / length, 126 / (height + width * .3f));
        // The lower limits keep the side and top faces visible on a very thin box, where the depth
        // is no longer to scale.
        float deep = Math.Max(width * scale * .5f, 26);
        float rise = Math.Max(width * scale * .3f, 16);
        float left = MIDDLE - (length * scale + deep) / 2;
        float floor = 150f;
        float right = left + length * scale;
        float top = floor - Math.Max(height * scale, 30);
        a_Clay.Solid($"M{right} {top}L{right + deep} {top - rise}L{right + deep} {floor - rise}L{right} {floor}Z", "#3D9FD0", 0);
        a_Clay.Solid($"M{left} {top}L{left + deep} {top - rise}L{right + deep} {top - rise}L{right} {top}Z", "#A9E2FB", 0);
        a_Clay.Solid($"M{left} {top}L{right} {top}L{right} {floor}L{left} {floor}Z", Clay.BLUE, 0);
        a_Clay.Text($"{a_Words[0]} {a_Words[3]}", (left + right) / 2, floor + 22, 22);
        a_Clay.Text($"{a_Words[1]} {a_Words[3]}", right + deep / 2 + 52, floor - rise / 2 + 4, 22);
        a_Clay.Text($"{a_Words[2]} {a_Words[3]}", left - 44, (top + floor) / 2, 22);
    }

    /// <summary>
    /// Takes the radius and its unit. The size drawn is fixed, so only the label tells the radius.
    /// </summary>
    static void Circle(Clay a_Clay, string[] a_Words)
    {
        a_Clay.Ball(MIDDLE, CENTRE - 3, 82, Clay.SUNNY, 6);
        a_Clay.Line(MIDDLE, CENTRE - 3, MIDDLE + 80, CENTRE - 3, Clay.INK, 4);
        a_Clay.Ball(MIDDLE, CENTRE - 3, 6, Clay.INK, 0);
        a_Clay.Text($"{a_Words[0]} {a_Words[1]}", MIDDLE + 42, CENTRE - 20, 22);
    }

    /// <summary>"sector 2 6 cm": a half (2) or quarter (4) circle with its radius.</summary>
    static void Sector(Clay a_Clay, string[] a_Words)
    {
        const float Y = 146;
        int parts = Whole(a_Words[0]);
        // A quarter fills only the right side of its centre, so it moves left by half its radius
        // of 128 to look centred.
        float x = parts == 2 ? MIDDLE : MIDDLE - 64;
        // A half starts at the left and passes over the top; a quarter starts at the top. Both end
        // at the right, where the radius is drawn.
        a_Clay.Slice(x, Y, 128, parts == 2 ? .75f : 0, 1f / parts, Clay.SUNNY, 3);
        a_Clay.Line(x, Y, x + 128, Y);
        a_Clay.Ball(x, Y, 6, Clay.INK, 0);
        a_Clay.Text($"{a_Words[1]} {a_Words[2]}", x + 64, Y + 24);
    }

    /// <summary>"cross 50 next" or "cross 50 opposite": two crossing lines, one known angle and one to find.</summary>
    static void CrossingLines(Clay a_Clay, string[] a_Words)
    {
        float size = Number(a_Words[0]);
        // Centres the known angle on the left side: 50 degrees run from 245 to 295.
        float start = 270 - size / 2;
        LabelledAngle(a_Clay, start, size, $"{a_Words[0]}°", Clay.SUNNY);
        // The opposite angle is half a turn on and equally large. The neighbour starts where the
        // known one ends and fills up a straight line: 130 degrees for 50.
        if (a_Words[1] == "opposite")
            LabelledAngle(a_Clay, start + 180, size, "?", Clay.BLUE);
        else
            LabelledAngle(a_Clay, start + size, 180 - size, "?", Clay.BLUE);
        // Rays half a turn apart join into one straight line, so four of them make the two
        // crossing lines.
        foreach (float degrees in (float[])[start, start + size, start + 180, start + size + 180])
            Ray(a_Clay, degrees);
    }

    /// <summary>"turn 120 90": the given angles round a point; the rest of the turn is marked "?".</summary>
    static void FullTurn(Clay a_Clay, string[] a_Words)
    {
        // For "120 90" the angles start at 0 and 120, and the unknown one covers 210 to 360. The
        // given angles must add up to less than 360 to leave it room.
        float start = 0;
        foreach ((int index, string size) in a_Words.Index())
        {
            LabelledAngle(a_Clay, start, Number(size), $"{size}°", s_Colours[index]);
            start += Number(size);
        }
        LabelledAngle(a_Clay, start, 360 - start, "?", Clay.WHITE);
        // Counts from no angles to all of them, which gives a ray at every border: 0, 120 and 210.
        // The last border, at 360, is the first ray again.
        for (int count = 0; count <= a_Words.Length; count++)
            Ray(a_Clay, a_Words[..count].Sum(Number));
    }

    static void LabelledAngle(Clay a_Clay, float a_Start, float a_Size, string a_Label, string a_Colour)
    {
        a_Clay.Slice(MIDDLE, CENTRE, 36, a_Start / 360, a_Size / 360, a_Colour);
        // The label sits in the middle of its angle, outside the coloured slice. Below 50 degrees
        // it moves out from 66 to 80, where the rays are further apart.
        SKPoint at = Clay.At(MIDDLE, CENTRE, a_Size < 50 ? 80 : 66, a_Start + a_Size / 2);
        a_Clay.Text(a_Label, at.X, at.Y, 23);
    }

    static void Ray(Clay a_Clay, float a_Degrees)
    {
        SKPoint end = Clay.At(MIDDLE, CENTRE, 88, a_Degrees);
        a_Clay.Line(MIDDLE, CENTRE, end.X, end.Y);
    }

    /// <summary>Two arms with the angle between them coloured.</summary>
    static void Arms(Clay a_Clay, float a_X, float a_Y, float a_Size, float a_Turn, float a_Length, string a_Colour)
    {
        a_Clay.Slice(a_X, a_Y, a_Length * .4f, a_Turn / 360, a_Size / 360, a_Colour);
        foreach (float degrees in (ReadOnlySpan<float>)[a_Turn, a_Turn + a_Size])
        {
            SKPoint end = Clay.At(a_X, a_Y, a_Length, degrees);
            a_Clay.Line(a_X, a_Y, end.X, end.Y, Clay.INK, 6);
        }
    }

    /// <summary>"angle 60 30": an angle of 60 degrees, turned by 30.</summary>
    static void Angle(Clay a_Clay, string[] a_Words)
    {
        float size = Number(a_Words[0]);
        float turn = Number(a_Words[1]);
        // The arms are as long as the picture's height allows, and the figure is centred.
        const float LONGEST_ARM = 170;
        // Measures the figure with arms of length 1: the corner, both arm ends and the middle of
        // the coloured slice. The slice matters when the arms lie flat: 180 degrees turned by 90
        // gets its height of .4 from it alone.
        SKPoint[] points = [default, Clay.At(0, 0, 1, turn), Clay.At(0, 0, 1, turn + size), Clay.At(0, 0, .4f, turn + size / 2)];
        SKRect bounds = new(
            points.Min(a_Point => a_Point.X),
            points.Min(a_Point => a_Point.Y),
            points.Max(a_Point => a_Point.X),
            points.Max(a_Point => a_Point.Y)
        );
        float length = Math.Min(LONGEST_ARM, (HEIGHT - 30) / bounds.Height);
        // The corner is shifted against the middle of the bounds, so the whole figure is centred
        // and not its corner.
        Arms(a_Clay, MIDDLE - bounds.MidX * length, CENTRE - bounds.MidY * length, size, turn, length, Clay.SUNNY);
    }

    /// <summary>
    /// Takes one angle on a straight line, measured from the left end, and marks the other with
    /// "?". The two slices add up to half a turn.
    /// </summary>
    static void LineAngle(Clay a_Clay, string[] a_Words)
    {
        float size = Number(a_Words[0]);
        const float Y = 142;
        a_Clay.Slice(MIDDLE, Y, 52, .75f, size / 360, Clay.SUNNY);
        a_Clay.Slice(MIDDLE, Y, 52, .75f + size / 360, .5f - size / 360, Clay.BLUE);
        // The left end of the line is at -90 degrees, so 60 puts the ray at -30.
        SKPoint end = Clay.At(MIDDLE, Y, 118, size - 90);
        a_Clay.Line(MIDDLE - 230, Y, MIDDLE + 230, Y, Clay.INK, 6);
        a_Clay.Line(MIDDLE, Y, end.X, end.Y, Clay.INK, 6);
        SKPoint known = Clay.At(MIDDLE, Y, 84, size / 2 - 90);
        // The unknown angle runs from size - 90 to 90, so its middle is at size / 2.
        SKPoint asked = Clay.At(MIDDLE, Y, 84, size / 2);
        a_Clay.Text($"{a_Words[0]}°", known.X - 10, known.Y, 22);
        a_Clay.Text("?", asked.X + 6, asked.Y, 26);
    }

    /// <summary>"angles 50 60": a triangle drawn with these base angles.</summary>
    static void TriangleAngles(Clay a_Clay, string[] a_Words)
    {
        float left = Number(a_Words[0]) * MathF.PI / 180;
        float right = Number(a_Words[1]) * MathF.PI / 180;
        // This is how far a side runs sideways for each unit of height: .84 for 50 degrees, .58
        // for 60. It is negative above 90 degrees, which puts the top outside the base.
        float steepLeft = MathF.Cos(left) / MathF.Sin(left);
        float steepRight = MathF.Cos(right) / MathF.Sin(right);
        // The sum is positive only if both angles together stay below 180 degrees, as in a real
        // triangle. For 50 and 60 the limit of 126 applies, and the base becomes about 178 wide.
        float height = Math.Min(126, 420 / (steepLeft + steepRight));
        float span = height * (steepLeft + steepRight);
        float floor = 158f;
        float start = MIDDLE - span / 2;
        a_Clay.Solid($"M{start} {floor}L{start + height * steepLeft} {floor - height}L{start + span} {floor}Z", Clay.GREEN, 5);
        a_Clay.Text($"{a_Words[0]}°", start - 34, floor - 10, 22);
        a_Clay.Text($"{a_Words[1]}°", start + span + 34, floor - 10, 22);
        a_Clay.Text("?", start + height * steepLeft, floor - height - 14, 26);
    }
}
