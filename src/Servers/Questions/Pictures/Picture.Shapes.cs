using SkiaSharp;

namespace Pobbles.Servers;

// Fractions, flat shapes, boxes and angles.
static partial class Picture
{
    /// <summary>A bar for each pair of numbers: so many parts are coloured, of so many.</summary>
    static void FractionBars(Clay a_Clay, string[] a_Words)
    {
        int bars = a_Words.Length / 2;
        const float LENGTH = 560;
        int height = bars == 1 ? 76 : 56;
        for (int bar = 0; bar < bars; bar++)
        {
            (float coloured, float parts) = (Number(a_Words[2 * bar]), Number(a_Words[2 * bar + 1]));
            float top = CENTRE + (bar - (bars - 1) / 2f) * 82 - height / 2f - 3;
            for (int part = 0; part < parts; part++)
            {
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

    static void Pie(Clay a_Clay, string[] a_Words)
    {
        (float coloured, float parts) = (Number(a_Words[0]), Number(a_Words[1]));
        a_Clay.Ball(MIDDLE, CENTRE - 3, 84, "#D9912A", 6);
        for (int part = 0; part < parts; part++)
            a_Clay.Slice(MIDDLE, CENTRE - 3, 78, part / parts, 1 / parts, part < coloured ? Clay.SUNNY : Clay.WHITE);
        for (int part = 0; part < parts; part++)
        {
            SKPoint edge = Clay.At(MIDDLE, CENTRE - 3, 78, part * 360 / parts);
            a_Clay.Line(MIDDLE, CENTRE - 3, edge.X, edge.Y, "#D9912A", 4);
        }
    }

    /// <summary>A square of a hundred parts, so many of them coloured.</summary>
    static void Hundred(Clay a_Clay, string[] a_Words)
    {
        const float SIZE = 17;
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

    static void Shape(Clay a_Clay, string[] a_Words)
    {
        switch (a_Words[0])
        {
            case "circle":
                a_Clay.Ball(MIDDLE, CENTRE - 3, 74, Clay.RED, 6);
                break;
            case "square":
                a_Clay.Block(MIDDLE - 68, CENTRE - 71, 136, 136, Clay.BLUE, 2, 6);
                break;
            case "rectangle":
                a_Clay.Block(MIDDLE - 120, CENTRE - 63, 240, 120, Clay.GREEN, 2, 6);
                break;
            case var name:
                int corners = name switch
                {
                    "triangle" => 3,
                    "pentagon" => 5,
                    _ => 6,
                };
                IEnumerable<SKPoint> points = Enumerable
                    .Range(0, corners)
                    .Select(a_Corner =>
                        Clay.At(MIDDLE, CENTRE + (corners == 3 ? 18 : 0), corners == 3 ? 94 : 80, a_Corner * 360f / corners)
                    );
                a_Clay.Solid(
                    $"M{string.Join('L', points.Select(a_Point => FormattableString.Invariant($"{a_Point.X} {a_Point.Y}")))}Z",
                    s_Colours[corners - 2],
                    6
                );
                break;
        }
    }

    /// <summary>Its sides have the right proportion, as far as the picture allows.</summary>
    static void Rectangle(Clay a_Clay, string[] a_Words)
    {
        (float width, float height) = (Number(a_Words[0]), a_Words[1] == "?" ? Number(a_Words[0]) * .6f : Number(a_Words[1]));
        float scale = Math.Min(360 / width, 116 / height);
        (width, height) = (Math.Max(width * scale, 60), Math.Max(height * scale, 40));
        a_Clay.Block(MIDDLE - width / 2, 20, width, height, Clay.GREEN, 2, 5);
        a_Clay.Text($"{a_Words[0]} {a_Words[2]}", MIDDLE, 20 + height + 26);
        a_Clay.Text(a_Words[1] == "?" ? "?" : $"{a_Words[1]} {a_Words[2]}", MIDDLE + width / 2 + 50, 20 + height / 2);
    }

    static void Tiles(Clay a_Clay, string[] a_Words)
    {
        (int columns, int rows) = ((int)Number(a_Words[0]), (int)Number(a_Words[1]));
        float size = Math.Min(600f / columns, 160f / rows);
        for (int tile = 0; tile < columns * rows; tile++)
        {
            (int column, int row) = (tile % columns, tile / columns);
            a_Clay.Block(
                MIDDLE + (column - columns / 2f) * size + 1,
                CENTRE - 2 + (row - rows / 2f) * size + 1,
                size - 2,
                size - 2,
                (column + row) % 2 == 0 ? Clay.SUNNY : Clay.SAND,
                4,
                2
            );
        }
    }

    /// <summary>Two rectangles, the second on the right end of the first.</summary>
    static void Corner(Clay a_Clay, string[] a_Words)
    {
        (float width, float height, float upperWidth, float upperHeight) = (
            Number(a_Words[0]),
            Number(a_Words[1]),
            Number(a_Words[2]),
            Number(a_Words[3])
        );
        float scale = Math.Min(300 / width, 128 / (height + upperHeight));
        (float left, float floor) = (MIDDLE - width * scale / 2, 150f);
        (float right, float step) = (left + width * scale, floor - height * scale);
        (float top, float inner) = (step - upperHeight * scale, right - upperWidth * scale);
        a_Clay.Solid($"M{left} {floor}L{left} {step}L{inner} {step}L{inner} {top}L{right} {top}L{right} {floor}Z", Clay.GREEN, 5);
        a_Clay.Line(inner, step, right, step, Clay.WHITE, 3);
        a_Clay.Text($"{a_Words[0]} {a_Words[4]}", MIDDLE, floor + 24, 21);
        a_Clay.Text($"{a_Words[1]} {a_Words[4]}", left - 40, (floor + step) / 2, 21);
        a_Clay.Text($"{a_Words[2]} {a_Words[4]}", (inner + right) / 2, top - 12, 19);
        a_Clay.Text($"{a_Words[3]} {a_Words[4]}", right + 40, (step + top) / 2, 21);
    }

    static void Triangle(Clay a_Clay, string[] a_Words)
    {
        const float LEFT = MIDDLE - 150,
            RIGHT = MIDDLE + 150,
            FLOOR = 146,
            TOP = 20,
            FOOT = MIDDLE - 50;
        a_Clay.Solid($"M{LEFT} {FLOOR}L{FOOT} {TOP}L{RIGHT} {FLOOR}Z", Clay.VIOLET, 5);
        a_Clay.Line(FOOT, TOP + 6, FOOT, FLOOR - 2, Clay.WHITE, 4);
        a_Clay.Text($"{a_Words[1]} {a_Words[2]}", FOOT + 44, 104);
        a_Clay.Text($"{a_Words[0]} {a_Words[2]}", MIDDLE, FLOOR + 26);
    }

    /// <summary>Length, width and height, in the right proportion as far as the picture allows.</summary>
    static void Cuboid(Clay a_Clay, string[] a_Words)
    {
        (float length, float width, float height) = (Number(a_Words[0]), Number(a_Words[1]), Number(a_Words[2]));
        float scale = Math.Min(240 / length, 126 / (height + width * .3f));
        (float deep, float rise) = (Math.Max(width * scale * .5f, 26), Math.Max(width * scale * .3f, 16));
        (float left, float floor) = (MIDDLE - (length * scale + deep) / 2, 150f);
        (float right, float top) = (left + length * scale, floor - Math.Max(height * scale, 30));
        a_Clay.Solid($"M{right} {top}L{right + deep} {top - rise}L{right + deep} {floor - rise}L{right} {floor}Z", "#3D9FD0", 0);
        a_Clay.Solid($"M{left} {top}L{left + deep} {top - rise}L{right + deep} {top - rise}L{right} {top}Z", "#A9E2FB", 0);
        a_Clay.Solid($"M{left} {top}L{right} {top}L{right} {floor}L{left} {floor}Z", Clay.BLUE, 0);
        a_Clay.Text($"{a_Words[0]} {a_Words[3]}", (left + right) / 2, floor + 22, 22);
        a_Clay.Text($"{a_Words[1]} {a_Words[3]}", right + deep / 2 + 52, floor - rise / 2 + 4, 22);
        a_Clay.Text($"{a_Words[2]} {a_Words[3]}", left - 44, (top + floor) / 2, 22);
    }

    static void Circle(Clay a_Clay, string[] a_Words)
    {
        a_Clay.Ball(MIDDLE, CENTRE - 3, 82, Clay.SUNNY, 6);
        a_Clay.Line(MIDDLE, CENTRE - 3, MIDDLE + 80, CENTRE - 3, Clay.INK, 4);
        a_Clay.Ball(MIDDLE, CENTRE - 3, 6, Clay.INK, 0);
        a_Clay.Text($"{a_Words[0]} {a_Words[1]}", MIDDLE + 42, CENTRE - 20, 22);
    }

    /// <summary>Two arms with the space between them coloured.</summary>
    static void Arms(Clay a_Clay, float a_X, float a_Y, float a_Size, float a_Turn, float a_Length, string a_Colour)
    {
        a_Clay.Slice(a_X, a_Y, a_Length * .4f, a_Turn / 360, a_Size / 360, a_Colour);
        foreach (float degrees in (ReadOnlySpan<float>)[a_Turn, a_Turn + a_Size])
        {
            SKPoint end = Clay.At(a_X, a_Y, a_Length, degrees);
            a_Clay.Line(a_X, a_Y, end.X, end.Y, Clay.INK, 6);
        }
    }

    /// <summary>Degrees, and how far it is turned.</summary>
    static void Angle(Clay a_Clay, string[] a_Words)
    {
        (float size, float turn) = (Number(a_Words[0]), Number(a_Words[1]));
        // The arms reach to one side: the corner moves to the other.
        const float LENGTH = 84;
        SKPoint corner = Clay.At(MIDDLE, CENTRE, -LENGTH / 2 * MathF.Cos(size * MathF.PI / 360), turn + size / 2);
        Arms(a_Clay, corner.X, corner.Y, size, turn, LENGTH, Clay.SUNNY);
    }

    static void LineAngle(Clay a_Clay, string[] a_Words)
    {
        float size = Number(a_Words[0]);
        const float Y = 142;
        a_Clay.Slice(MIDDLE, Y, 52, .75f, size / 360, Clay.SUNNY);
        a_Clay.Slice(MIDDLE, Y, 52, .75f + size / 360, .5f - size / 360, Clay.BLUE);
        SKPoint end = Clay.At(MIDDLE, Y, 118, size - 90);
        a_Clay.Line(MIDDLE - 230, Y, MIDDLE + 230, Y, Clay.INK, 6);
        a_Clay.Line(MIDDLE, Y, end.X, end.Y, Clay.INK, 6);
        (SKPoint known, SKPoint asked) = (Clay.At(MIDDLE, Y, 84, size / 2 - 90), Clay.At(MIDDLE, Y, 84, size / 2));
        a_Clay.Text($"{a_Words[0]}°", known.X - 10, known.Y, 22);
        a_Clay.Text("?", asked.X + 6, asked.Y, 26);
    }

    /// <summary>A triangle with two known angles at its foot, drawn true.</summary>
    static void TriangleAngles(Clay a_Clay, string[] a_Words)
    {
        (float left, float right) = (Number(a_Words[0]) * MathF.PI / 180, Number(a_Words[1]) * MathF.PI / 180);
        (float steepLeft, float steepRight) = (MathF.Cos(left) / MathF.Sin(left), MathF.Cos(right) / MathF.Sin(right));
        float height = Math.Min(126, 420 / (steepLeft + steepRight));
        (float span, float floor) = (height * (steepLeft + steepRight), 158f);
        float start = MIDDLE - span / 2;
        a_Clay.Solid($"M{start} {floor}L{start + height * steepLeft} {floor - height}L{start + span} {floor}Z", Clay.GREEN, 5);
        a_Clay.Text($"{a_Words[0]}°", start - 34, floor - 10, 22);
        a_Clay.Text($"{a_Words[1]}°", start + span + 34, floor - 10, 22);
        a_Clay.Text("?", start + height * steepLeft, floor - height - 14, 26);
    }
}
