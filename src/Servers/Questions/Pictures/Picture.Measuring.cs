/*
 * Turns the words of a picture command, without the command's own name, into scales, a clock face
 * and graphs on a Clay. A method first reads its numbers, then derives one scale from the largest
 * value or the count, and finally draws from back to front, because later shapes cover earlier
 * ones. Nothing is kept between calls; the only shared data is the colour list, which other
 * pictures of this class use too. Graphs split their "name=value" words with Pairs and place the
 * entries by their index.
 */
using System.Globalization;
using SkiaSharp;

namespace Pobbles.Servers;

// Scales, clocks and graphs.
static partial class Picture
{
    /// <summary>"ruler 5 cm" or "ruler 5 blocks": a stick above a ruler or blocks. A third word is the mark where it starts.</summary>
    static void Ruler(Clay a_Clay, string[] a_Words)
    {
        int length = Whole(a_Words[0]);
        int start = a_Words.Length > 2 ? Whole(a_Words[2]) : 0;
        // Blocks end exactly where the stick ends. A ruler runs at least to 10 and at least one
        // mark past the stick: length 5 from mark 7 gives 13.
        int marks = a_Words[1] == "blocks" ? length : Math.Max(start + length + 1, 10);
        // Few marks stay at 62 apart; many shrink to fit the width with a margin of 80.
        float step = Math.Min((WIDTH - 80f) / marks, 62);
        float left = MIDDLE - marks * step / 2;
        a_Clay.Block(left + start * step, 54, length * step, 26, Clay.WOOD, 4);
        if (a_Words[1] == "blocks")
        {
            for (int block = 0; block < length; block++)
                a_Clay.Block(left + block * step + 1, 90, step - 2, 44, block % 2 == 0 ? Clay.BLUE : Clay.SUNNY, 8);
            return;
        }
        a_Clay.Block(left - 18, 88, marks * step + 36, 62, Clay.PAPER, 10);
        // The end is included, since a ruler of 10 steps has 11 marks, from 0 to 10.
        for (int mark = 0; mark <= marks; mark++)
        {
            a_Clay.Line(left + mark * step, 90, left + mark * step, 108, Clay.INK, 3);
            a_Clay.Text($"{mark}", left + mark * step, 126, 22);
        }
    }

    /// <summary>
    /// Takes the hour and the minute as two words. Clay.At measures degrees clockwise from the top,
    /// so 12 at 360 degrees stands upright.
    /// </summary>
    static void Clock(Clay a_Clay, string[] a_Words)
    {
        float hour = Number(a_Words[0]);
        float minute = Number(a_Words[1]);
        float y = CENTRE - 3;
        // The white ball on top is 10 smaller in radius, which leaves this one visible as the rim.
        a_Clay.Ball(MIDDLE, y, 86, Clay.DARK_BLUE, 6);
        a_Clay.Ball(MIDDLE, y, 76, Clay.WHITE, 0);
        for (int mark = 0; mark < 60; mark++)
        {
            SKPoint outer = Clay.At(MIDDLE, y, 73, mark * 6);
            SKPoint inner = Clay.At(MIDDLE, y, mark % 5 == 0 ? 68 : 71, mark * 6);
            a_Clay.Line(outer.X, outer.Y, inner.X, inner.Y, Clay.INK, mark % 5 == 0 ? 3 : 1.2f);
        }
        for (int number = 1; number <= 12; number++)
        {
            SKPoint at = Clay.At(MIDDLE, y, 56, number * 30);
            a_Clay.Text($"{number}", at.X, at.Y, 19);
        }
        // The short hand moves on half a degree a minute: 3 and 30 give 90 + 15 = 105 degrees,
        // midway between the 3 and the 4.
        SKPoint shortHand = Clay.At(MIDDLE, y, 38, hour * 30 + minute / 2);
        SKPoint longHand = Clay.At(MIDDLE, y, 64, minute * 6);
        a_Clay.Line(MIDDLE, y, longHand.X, longHand.Y, Clay.DARK_BLUE, 3.5f);
        a_Clay.Line(MIDDLE, y, shortHand.X, shortHand.Y, Clay.RED, 8);
        a_Clay.Ball(MIDDLE, y, 6, Clay.INK, 0);
    }

    /// <summary>
    /// Bars and Chart pick by index without wrapping round, so they take at most five entries.
    /// </summary>
    static readonly string[] s_Colours = [Clay.BLUE, Clay.SUNNY, Clay.GREEN, Clay.RED, Clay.VIOLET];

    /// <summary>"bars 5 Mon=10 Tue=15": the step between grid lines, then the bars.</summary>
    static void Bars(Clay a_Clay, string[] a_Words)
    {
        float step = Number(a_Words[0]);
        (string Name, string Value)[] bars = Pairs(a_Words[1..]);
        // Rounding up keeps the tallest bar below the top line: 12 in steps of 5 needs 3 lines. At
        // least one bar is required, as Max throws on an empty array.
        int lines = (int)Math.Ceiling(bars.Max(a_Bar => Number(a_Bar.Value)) / step);
        float left = 200f;
        float floor = 156f;
        float line = 140f / lines;
        for (int index = 0; index <= lines; index++)
        {
            a_Clay.Line(
                left,
                floor - index * line,
                WIDTH - 150,
                floor - index * line,
                index == 0 ? Clay.INK : Clay.GRID,
                index == 0 ? 4 : 2
            );
            // With more than eight lines only every second one gets a number, so the numbers don't
            // run into each other.
            if (index % (lines > 8 ? 2 : 1) == 0)
                a_Clay.Text(((int)(index * step)).ToString(CultureInfo.InvariantCulture), left - 26, floor - index * line, 19);
        }
        foreach ((int index, (string name, string value)) in bars.Index())
        {
            float x = left + 30 + index * 130;
            // Value / step counts grid intervals, so 15 in steps of 5 reaches exactly the third
            // line.
            float height = Number(value) / step * line;
            // A value of 0 still gets a block of height 1.
            a_Clay.Block(x, floor - height, 80, Math.Max(height - 2, 1), s_Colours[index], 6, 0);
            a_Clay.Text(name, x + 40, floor + 18, 19);
        }
    }

    /// <summary>"table Mon=3 Tue=5": headings above values.</summary>
    static void Table(Clay a_Clay, string[] a_Words)
    {
        const float ROW = 62;
        float width = Math.Min(190, (WIDTH - 24f) / a_Words.Length);
        (string Name, string Value)[] columns = Pairs(a_Words);
        foreach ((int index, (string name, string value)) in columns.Index())
        {
            // Half the column count is taken off to centre the row: two columns start one width
            // left of the middle and at the middle.
            float left = MIDDLE + (index - columns.Length / 2f) * width;
            a_Clay.Block(left + 3, CENTRE - ROW, width - 6, ROW - 4, "#15798A", 8, 0);
            // A heading too wide for its column breaks at its first space. Without a space it
            // stays on one line, and FittedText gets the width limit.
            string[] lines = Clay.WidthOf(name, 24) > width - 16 ? name.Split(' ', 2) : [name];
            foreach ((int line, string text) in lines.Index())
            {
                // One line sits in the centre of the cell; two lie 11 above and 11 below it.
                float y = CENTRE - ROW / 2 - 2 + (line - (lines.Length - 1) / 2f) * 22;
                a_Clay.FittedText(text, left + width / 2, y, 24, width - 16, Clay.WHITE);
            }
            a_Clay.Block(left + 3, CENTRE + 2, width - 6, ROW - 4, Clay.WHITE, 8, 0);
            a_Clay.FittedText(value, left + width / 2, CENTRE + ROW / 2, 32, width - 16);
        }
    }

    /// <summary>"chart apples=40 pears=?": a pie chart in percent; "?" is the rest.</summary>
    static void Chart(Clay a_Clay, string[] a_Words)
    {
        (string Name, string Value)[] parts = Pairs(a_Words);
        // With apples=40 the rest is 60. A second "?" would get the same 60 again, so only one may
        // appear.
        float rest = 100 - parts.Where(a_Part => a_Part.Value != "?").Sum(a_Part => Number(a_Part.Value));
        float from = 0f;
        a_Clay.Ball(MIDDLE - 120, CENTRE - 3, 82, Clay.WHITE, 6);
        foreach ((int index, (string name, string value)) in parts.Index())
        {
            float size = (value == "?" ? rest : Number(value)) / 100;
            a_Clay.Slice(MIDDLE - 120, CENTRE - 3, 80, from, size, s_Colours[index]);
            // Each slice starts where the last one ended, counted in shares of a full turn.
            from += size;
            a_Clay.Block(MIDDLE + 20, 34 + index * 46, 28, 28, s_Colours[index], 7, 2);
            string label = value == "?" ? $"{name} ?" : $"{name} {value}%";
            // Text is centred on its x, so adding half the label's width lines the labels up on
            // the left.
            a_Clay.Text(label, MIDDLE + 64 + Clay.WidthOf(label, 24) / 2, 48 + index * 46);
        }
    }
}
