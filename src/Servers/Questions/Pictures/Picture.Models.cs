using SkiaSharp;

namespace Pobbles.Servers;

// Models of numbers and calculations: ten frames, number bonds, bar models, columns.
static partial class Picture
{
    /// <summary>"frames 8 5": ten frames with 8 red and 5 blue counters. A negative second number crosses counters out.</summary>
    static void TenFrames(Clay a_Clay, string[] a_Words)
    {
        const float CELL = 62;
        int first = Whole(a_Words[0]);
        int second = Whole(a_Words[1]);
        int total = first + Math.Max(second, 0);
        int frames = total > 10 ? 2 : 1;
        for (int index = 0; index < frames * 10; index++)
        {
            float x = MIDDLE + (index / 10 - (frames - 1) / 2f) * (5 * CELL + 40) + (index % 5 - 2) * CELL;
            float y = CENTRE + (index % 10 / 5 - .5f) * CELL;
            a_Clay.Block(x - CELL / 2 + 2, y - CELL / 2 + 2, CELL - 4, CELL - 4, Clay.WHITE, 8, 2);
            if (index < total)
                a_Clay.Ball(x, y - 1, 21, index < first ? Clay.RED : Clay.DARK_BLUE, 3);
            if (index < first && index >= first + second)
                a_Clay.Line(x - 22, y + 22, x + 22, y - 22, Clay.INK, 5);
        }
    }

    /// <summary>"bond 7 3 ?": a whole above its two parts.</summary>
    static void Bond(Clay a_Clay, string[] a_Words)
    {
        SKPoint[] places = [new(MIDDLE, 48), new(MIDDLE - 110, 136), new(MIDDLE + 110, 136)];
        foreach (SKPoint part in places[1..])
            a_Clay.Line(places[0].X, places[0].Y, part.X, part.Y, Clay.INK, 5);
        foreach ((int index, SKPoint place) in places.Index())
        {
            string colour = index == 0 ? Clay.SUNNY : Clay.BLUE;
            a_Clay.Ball(place.X, place.Y, 40, a_Words[index] == "?" ? Clay.WHITE : colour);
            a_Clay.FittedText(a_Words[index], place.X, place.Y, 38, 68);
        }
    }

    /// <summary>"cards 4 5 ? 7": a row of cards.</summary>
    static void Cards(Clay a_Clay, string[] a_Words)
    {
        float longest = a_Words.Max(a_Word => Clay.WidthOf(a_Word, 40));
        float step = Math.Min((WIDTH - 30f) / a_Words.Length, Math.Max(110, longest + 44));
        foreach ((int index, string word) in a_Words.Index())
        {
            float x = MIDDLE + (index - (a_Words.Length - 1) / 2f) * step;
            a_Clay.Block(x - step / 2 + 5, CENTRE - 48, step - 10, 92, word == "?" ? Clay.WHITE : Clay.SUNNY, 14);
            a_Clay.Text(word, x, CENTRE - 2, Math.Min(40, 40 * (step - 22) / longest));
        }
    }

    /// <summary>"tape 40 Zippy=2 Jolly=3": a bar of equal parts for each name, and a label for all of them together.</summary>
    static void Tape(Clay a_Clay, string[] a_Words)
    {
        const float LEFT = 170;
        (string Name, string Value)[] bars = Pairs(a_Words[1..]);
        float longest = bars.Max(a_Bar => Number(a_Bar.Value));
        float part = Math.Min(80, 440 / longest);
        float top = CENTRE - bars.Length * 27;
        foreach ((int row, (string name, string parts)) in bars.Index())
        {
            a_Clay.FittedText(name, LEFT - 76, top + row * 54 + 25, 28, 130);
            for (int index = 0; index < Number(parts); index++)
                a_Clay.Block(LEFT + index * part, top + row * 54 + 4, part - 4, 42, s_Colours[row], 6, 3);
        }
        float right = LEFT + longest * part + 8;
        a_Clay.Curve($"M{right} {top + 2}h12v{bars.Length * 54 - 4}h-12", Clay.INK, 4);
        a_Clay.FittedText(a_Words[0], right + 78, CENTRE, 32, 116);
    }

    /// <summary>
    /// "column 47 + 25": a written calculation with the places lined up, and room for the result. A fourth word is the
    /// result. A product is worked out in parts, so it gets no room.
    /// </summary>
    static void Column(Clay a_Clay, string[] a_Words)
    {
        const float CELL = 36;
        string[] numbers = [.. a_Words.Where((_, a_Index) => a_Index != 1).Select(a_Word => a_Word.Replace(",", ""))];
        (int before, int after) = PlacesOf(a_Words);
        float left = MIDDLE - (before + after - 1) * CELL / 2;
        float height = a_Words[1] == "×" ? 102 : HEIGHT - 30;
        for (int column = 0; column < before + after; column++)
            a_Clay.Block(left + column * CELL - CELL / 2 + 1, 14, CELL - 2, height, Clay.WHITE, 8, 0);
        foreach ((int row, string number) in numbers.Index())
        {
            int start = before - number.Split('.')[0].Length;
            foreach ((int index, char digit) in number.Index())
                a_Clay.Text($"{digit}", left + (start + index) * CELL, 44 + row * 50, 44);
        }
        a_Clay.Text(a_Words[1], left - CELL - 4, 94, 44);
        a_Clay.Line(left - 1.5f * CELL, 119, left + (before + after - .5f) * CELL, 119);
    }

    /// <summary>How many characters a written calculation needs before the decimal point, and from the point on.</summary>
    public static (int Before, int After) PlacesOf(string[] a_Calculation)
    {
        decimal[] numbers = [Numbers.Read(a_Calculation[0]), Numbers.Read(a_Calculation[2])];
        if (a_Calculation[1] == "+")
            numbers = [.. numbers, numbers.Sum()];
        string[][] parts = [.. numbers.Select(a_Number => Numbers.Write(a_Number, "0.######").Split('.'))];
        int decimals = parts.Max(a_Parts => a_Parts.ElementAtOrDefault(1)?.Length ?? 0);
        return (parts.Max(a_Parts => a_Parts[0].Length), decimals == 0 ? 0 : decimals + 1);
    }

    /// <summary>"places 3.25": a place value chart.</summary>
    static void Places(Clay a_Clay, string[] a_Words)
    {
        decimal number = Numbers.Read(a_Words[0]);
        List<string> columns = [];
        for (decimal place = Numbers.HighestPlace(number); place >= Math.Min(1, Numbers.LowestPlace(number)); place /= 10)
        {
            string point = place == 1 && number % 1 != 0 ? " ." : "";
            columns.Add($"{Numbers.PlaceName(place)}s={Numbers.Write(Numbers.Digit(number, place))}{point}");
        }
        Table(a_Clay, [.. columns]);
    }

    /// <summary>"area 34 6": a product as a rectangle, with the first factor split by place value. Not to scale.</summary>
    static void AreaModel(Clay a_Clay, string[] a_Words)
    {
        decimal[] parts = Numbers.Expand(Numbers.Read(a_Words[0]));
        float[] widths = [.. parts.Select((_, a_Index) => 250f - 60 * a_Index)];
        float left = MIDDLE - widths.Sum() / 2 + 20;
        a_Clay.Text(a_Words[1], left - 36, 110, 32);
        foreach ((int index, decimal part) in parts.Index())
        {
            float width = widths[index];
            a_Clay.Block(left, 54, width - 4, 112, s_Colours[index], 4);
            a_Clay.Text(Numbers.Write(part), left + width / 2, 30, 32);
            a_Clay.FittedText($"{Numbers.Write(part)} × {a_Words[1]}", left + width / 2, 110, 30, width - 20);
            left += width;
        }
    }

    /// <summary>"balance 2x+3 11": level scales. A third word, "left" or "right", names the heavier side.</summary>
    static void Balance(Clay a_Clay, string[] a_Words)
    {
        float tilt = a_Words.ElementAtOrDefault(2) switch
        {
            "left" => -24,
            "right" => 24,
            _ => 0,
        };
        a_Clay.Solid($"M{MIDDLE} 124l34 48h-68Z", Clay.VIOLET);
        a_Clay.Line(MIDDLE - 180, 122 - tilt, MIDDLE + 180, 122 + tilt, Clay.WOOD, 10);
        for (int pan = 0; pan < 2; pan++)
        {
            int side = 2 * pan - 1;
            float x = MIDDLE + side * 180;
            float y = 122 + side * tilt;
            a_Clay.Line(x, y, x, y - 14, Clay.WOOD, 10);
            a_Clay.Line(x - 100, y - 14, x + 100, y - 14, Clay.WOOD, 8);
            a_Clay.Block(x - 90, y - 84, 180, 62, s_Colours[pan], 12);
            a_Clay.FittedText(a_Words[pan], x, y - 53, 36, 164);
        }
    }

    /// <summary>"pairs 7": counters in two rows, so that an odd one stands out.</summary>
    static void CounterPairs(Clay a_Clay, string[] a_Words)
    {
        int count = Whole(a_Words[0]);
        int columns = (count + 1) / 2;
        float step = Math.Min(66, (WIDTH - 40f) / columns);
        for (int index = 0; index < count; index++)
        {
            float x = MIDDLE + (index / 2 - (columns - 1) / 2f) * step;
            a_Clay.Ball(x, CENTRE + (index % 2 - .5f) * step * .85f, step * .36f, Clay.DARK_BLUE);
        }
    }

    /// <summary>"sticks Zippy=5 Jolly=3": sticks of unit blocks that start at the same line.</summary>
    static void Sticks(Clay a_Clay, string[] a_Words)
    {
        (string Name, string Value)[] sticks = Pairs(a_Words);
        float step = Math.Min(46, 570 / sticks.Max(a_Stick => Number(a_Stick.Value)));
        foreach ((int row, (string name, string length)) in sticks.Index())
        {
            float y = CENTRE + (row - (sticks.Length - 1) / 2f) * 56;
            a_Clay.FittedText(name, 90, y, 28, 140);
            for (int block = 0; block < Number(length); block++)
                a_Clay.Block(170 + block * step, y - 21, step - 2, 40, s_Colours[row], 6, 3);
        }
    }
}
