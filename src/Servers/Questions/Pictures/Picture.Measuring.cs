using System.Globalization;
using SkiaSharp;

namespace Pobbles.Servers;

// Scales, clocks and graphs.
static partial class Picture
{
    /// <summary>From, to, step, and perhaps a number to mark.</summary>
    static void NumberLine(Clay a_Clay, string[] a_Words)
    {
        (float from, float to, float step) = (Number(a_Words[0]), Number(a_Words[1]), Number(a_Words[2]));
        float At(float a_Number) => 70 + (a_Number - from) / (to - from) * (WIDTH - 140);
        float y = CENTRE + 14;
        a_Clay.Line(44, y, WIDTH - 44, y, Clay.INK, 5);
        int marks = (int)Math.Round((to - from) / step);
        for (int mark = 0; mark <= marks; mark++)
        {
            float number = from + mark * step;
            bool named = marks <= 10 && to < 1000 || mark == 0 || mark == marks || mark * 2 == marks;
            a_Clay.Line(At(number), y - (named ? 14 : 8), At(number), y + (named ? 14 : 8));
            if (named)
            {
                a_Clay.Text(
                    number.ToString(number >= 10_000 ? "#,0" : "0.##", CultureInfo.InvariantCulture),
                    At(number),
                    y + 38,
                    26
                );
            }
        }
        if (a_Words.Length > 3)
        {
            float x = At(Number(a_Words[3]));
            a_Clay.Solid($"M{x} {y - 12}L{x - 16} {y - 42}A16 16 0 1 1 {x + 16} {y - 42}Z", Clay.RED);
        }
    }

    /// <summary>A stick above a row of blocks or a ruler.</summary>
    static void Ruler(Clay a_Clay, string[] a_Words)
    {
        int length = (int)Number(a_Words[0]);
        int marks = a_Words[1] == "blocks" ? length : Math.Max(length + 1, 10);
        float step = Math.Min((WIDTH - 80f) / marks, 62);
        float left = MIDDLE - marks * step / 2;
        a_Clay.Block(left, 44, length * step, 26, Clay.WOOD, 13);
        if (a_Words[1] == "blocks")
        {
            for (int block = 0; block < length; block++)
                a_Clay.Block(left + block * step + 1, 90, step - 2, 44, block % 2 == 0 ? Clay.BLUE : Clay.SUNNY, 8);
            return;
        }
        a_Clay.Block(left - 18, 88, marks * step + 36, 62, Clay.PAPER, 10);
        for (int mark = 0; mark <= marks; mark++)
        {
            a_Clay.Line(left + mark * step, 90, left + mark * step, 108, Clay.INK, 3);
            a_Clay.Text($"{mark}", left + mark * step, 126, 22);
        }
    }

    static void Clock(Clay a_Clay, string[] a_Words)
    {
        (float hour, float minute) = (Number(a_Words[0]), Number(a_Words[1]));
        float y = CENTRE - 3;
        a_Clay.Ball(MIDDLE, y, 86, "#2868D8", 6);
        a_Clay.Ball(MIDDLE, y, 76, Clay.WHITE, 0);
        for (int mark = 0; mark < 60; mark++)
        {
            (SKPoint outer, SKPoint inner) = (
                Clay.At(MIDDLE, y, 73, mark * 6),
                Clay.At(MIDDLE, y, mark % 5 == 0 ? 68 : 71, mark * 6)
            );
            a_Clay.Line(outer.X, outer.Y, inner.X, inner.Y, Clay.INK, mark % 5 == 0 ? 3 : 1.2f);
        }
        for (int number = 1; number <= 12; number++)
        {
            SKPoint at = Clay.At(MIDDLE, y, 56, number * 30);
            a_Clay.Text($"{number}", at.X, at.Y, 19);
        }
        (SKPoint shortHand, SKPoint longHand) = (
            Clay.At(MIDDLE, y, 32, hour * 30 + minute / 2),
            Clay.At(MIDDLE, y, 54, minute * 6)
        );
        a_Clay.Line(MIDDLE, y, longHand.X, longHand.Y, "#2868D8", 5);
        a_Clay.Line(MIDDLE, y, shortHand.X, shortHand.Y, Clay.RED, 8);
        a_Clay.Ball(MIDDLE, y, 6, Clay.INK, 0);
    }

    static readonly string[] s_Colours = [Clay.BLUE, Clay.SUNNY, Clay.GREEN, Clay.RED, Clay.VIOLET];

    /// <summary>What a line stands for, then the bars by name.</summary>
    static void Bars(Clay a_Clay, string[] a_Words)
    {
        float step = Number(a_Words[0]);
        (string Name, string Value)[] bars = Pairs(a_Words[1..]);
        int lines = (int)Math.Ceiling(bars.Max(a_Bar => Number(a_Bar.Value)) / step) + 1;
        (float left, float floor, float line) = (200f, 156f, 140f / lines);
        for (int index = 0; index <= lines; index++)
        {
            a_Clay.Line(
                left,
                floor - index * line,
                WIDTH - 150,
                floor - index * line,
                index == 0 ? Clay.INK : "#B9CFCB",
                index == 0 ? 4 : 2
            );
            if (index % (lines > 7 ? 2 : 1) == 0)
                a_Clay.Text(((int)(index * step)).ToString(CultureInfo.InvariantCulture), left - 26, floor - index * line, 17);
        }
        foreach ((int index, (string name, string value)) in bars.Index())
        {
            float x = left + 30 + index * 130;
            float height = Number(value) / step * line;
            a_Clay.Block(x, floor - height, 80, Math.Max(height - 2, 1), s_Colours[index], 6, 0);
            a_Clay.Text(name, x + 40, floor + 18, 19);
        }
    }

    /// <summary>Names above, numbers below.</summary>
    static void Table(Clay a_Clay, string[] a_Words)
    {
        const float COLUMN = 190,
            ROW = 62;
        (string Name, string Value)[] columns = Pairs(a_Words);
        foreach ((int index, (string name, string value)) in columns.Index())
        {
            float left = MIDDLE + (index - columns.Length / 2f) * COLUMN;
            a_Clay.Block(left + 3, CENTRE - ROW, COLUMN - 6, ROW - 4, "#15798A", 8, 0);
            a_Clay.Text(name, left + COLUMN / 2, CENTRE - ROW / 2 - 2, 26, Clay.WHITE);
            a_Clay.Block(left + 3, CENTRE + 2, COLUMN - 6, ROW - 4, Clay.WHITE, 8, 0);
            a_Clay.Text(value, left + COLUMN / 2, CENTRE + ROW / 2, 30);
        }
    }

    /// <summary>Temperatures by the hour.</summary>
    static void Graph(Clay a_Clay, string[] a_Words)
    {
        const float HIGHEST = 30;
        const float LEFT = 190,
            RIGHT = WIDTH - 150,
            FLOOR = 156,
            ROOM = 138;
        (string Name, string Value)[] points = Pairs(a_Words);
        float X(int a_Index) => LEFT + 30 + a_Index * (RIGHT - LEFT - 60) / (points.Length - 1);
        float Y(float a_Value) => FLOOR - a_Value / HIGHEST * ROOM;
        for (int degrees = 0; degrees <= HIGHEST; degrees += 2)
        {
            a_Clay.Line(
                LEFT,
                Y(degrees),
                RIGHT,
                Y(degrees),
                degrees == 0 ? Clay.INK
                    : degrees % 10 == 0 ? "#8FB3AE"
                    : "#D3E2DA",
                degrees == 0 ? 4 : 1.6f
            );
            if (degrees % 10 == 0)
                a_Clay.Text($"{degrees}", LEFT - 22, Y(degrees), 17);
        }
        for (int index = 0; index < points.Length; index++)
        {
            a_Clay.Line(X(index), FLOOR, X(index), Y(Number(points[index].Value)), "#B9CFCB", 2);
            if (index > 0)
            {
                a_Clay.Line(
                    X(index - 1),
                    Y(Number(points[index - 1].Value)),
                    X(index),
                    Y(Number(points[index].Value)),
                    Clay.RED,
                    5
                );
            }

            a_Clay.Text(points[index].Name, X(index), FLOOR + 18, 19);
        }
        foreach ((int index, (string Name, string Value) point) in points.Index())
            a_Clay.Ball(X(index), Y(Number(point.Value)), 8, Clay.RED, 2);
    }

    /// <summary>Percentages by name; a "?" takes the rest.</summary>
    static void Chart(Clay a_Clay, string[] a_Words)
    {
        (string Name, string Value)[] parts = Pairs(a_Words);
        float rest = 100 - parts.Where(a_Part => a_Part.Value != "?").Sum(a_Part => Number(a_Part.Value));
        float from = 0f;
        a_Clay.Ball(MIDDLE - 120, CENTRE - 3, 82, Clay.WHITE, 6);
        foreach ((int index, (string name, string value)) in parts.Index())
        {
            float size = (value == "?" ? rest : Number(value)) / 100;
            a_Clay.Slice(MIDDLE - 120, CENTRE - 3, 80, from, size, s_Colours[index]);
            from += size;
            a_Clay.Block(MIDDLE + 20, 34 + index * 46, 28, 28, s_Colours[index], 7, 2);
            string label = value == "?" ? $"{name} ?" : $"{name} {value}%";
            a_Clay.Text(label, MIDDLE + 64 + Clay.WidthOf(label, 24) / 2, 48 + index * 46);
        }
    }
}
