using SkiaSharp;

namespace Pobbles.Servers;

// Things to count, groups of them, blocks of ten and coins.
static partial class Picture
{
    const int LONGEST_ROW = 10;

    /// <summary>One thing, about 100 units large, around the middle.</summary>
    static void Thing(Clay a_Clay, string a_Thing)
    {
        switch (a_Thing.TrimEnd('s'))
        {
            case "shell":
                a_Clay.Solid(
                    $"M0 42C-18 42 -24 34 -21 26C-46 14 -50 -26 -30 -36C-22 -52 22 -52 30 -36C50 -26 46 14 21 26C24 34 18 42 0 42Z",
                    "#FF93A0"
                );
                a_Clay.Curve($"M0 22L0 -32M-10 20L-21 -24M10 20L21 -24", "#B8475A", 5);
                break;
            case "star":
                a_Clay.Solid($"M0 -48L14 -18L47 -14L23 9L29 42L0 26L-29 42L-23 9L-47 -14L-14 -18Z", Clay.SUNNY);
                break;
            case "fish":
                a_Clay.Solid($"M28 0L48 -24L48 24Z", "#2BA6DA");
                a_Clay.Solid($"M-46 0C-34 -36 14 -38 36 0C14 38 -34 36 -46 0Z", Clay.BLUE);
                a_Clay.Ball(-24, -6, 6, Clay.INK, 0);
                break;
            case "flower":
                for (int petal = 0; petal < 5; petal++)
                {
                    SKPoint at = Clay.At(0, 0, 26, petal * 72);
                    a_Clay.Ball(at.X, at.Y, 19, "#FF93BC");
                }
                a_Clay.Ball(0, 0, 15, Clay.SUNNY);
                break;
            case "pebble":
                a_Clay.Solid($"M-44 12C-44 -24 -14 -36 12 -32C42 -28 50 2 40 22C30 38 -44 40 -44 12Z", "#B9BACF");
                break;
            default:
                a_Clay.Solid($"M0 -26C14 -42 48 -34 44 4C42 30 18 46 0 38C-18 46 -42 30 -44 4C-48 -34 -14 -42 0 -26Z", Clay.RED);
                a_Clay.Curve($"M0 -26C0 -38 4 -44 10 -48", "#8F5E3E", 6);
                a_Clay.Solid($"M10 -40C20 -54 36 -50 40 -42C30 -32 16 -32 10 -40Z", Clay.GREEN, 2);
                break;
        }
    }

    static (int Rows, int Columns, float Step) Spread(float a_Width, int a_Count)
    {
        int longest = a_Width < WIDTH / 2f ? LONGEST_ROW / 2 : LONGEST_ROW;
        int rows = (a_Count + longest - 1) / longest;
        int columns = (a_Count + rows - 1) / Math.Max(1, rows);
        return (rows, columns, Math.Min((HEIGHT - 20f) / rows, Math.Min((a_Width - 30) / columns, 100)));
    }

    /// <summary>Things in rows, the last ones crossed out; as large as so many others would be.</summary>
    static void Rows(Clay a_Clay, float a_Left, float a_Width, int a_Count, string a_Thing, int a_Crossed = 0, int a_Others = 1)
    {
        (int rows, int columns, float step) = Spread(a_Width, a_Count);
        step = Math.Min(step, Spread(a_Width, a_Others).Step);
        for (int index = 0; index < a_Count; index++)
        {
            float x = a_Left + a_Width / 2 + (index % columns - (columns - 1) / 2f) * step;
            float y = CENTRE + (index / columns - (rows - 1) / 2f) * Math.Min(step, (HEIGHT - 20f) / rows);
            a_Clay.Moved(x, y, step / 118, () => Thing(a_Clay, a_Thing));
            if (index >= a_Count - a_Crossed)
                a_Clay.Line(x - step * .36f, y + step * .36f, x + step * .36f, y - step * .36f, Clay.INK, 5);
        }
    }

    static void Row(Clay a_Clay, string[] a_Words) => Rows(a_Clay, 0, WIDTH, (int)Number(a_Words[0]), a_Words[1]);

    static void Away(Clay a_Clay, string[] a_Words) =>
        Rows(a_Clay, 0, WIDTH, (int)Number(a_Words[0]), a_Words[2], (int)Number(a_Words[1]));

    static void Add(Clay a_Clay, string[] a_Words)
    {
        (int left, int right) = ((int)Number(a_Words[0]), (int)Number(a_Words[1]));
        Rows(a_Clay, 0, MIDDLE - 20, left, a_Words[2], a_Others: right);
        a_Clay.Text("+", MIDDLE, CENTRE, 56);
        Rows(a_Clay, MIDDLE + 20, MIDDLE - 20, right, a_Words[2], a_Others: left);
    }

    static void Two(Clay a_Clay, string[] a_Words)
    {
        (int left, int right) = ((int)Number(a_Words[0]), (int)Number(a_Words[2]));
        Rows(a_Clay, 0, MIDDLE - 10, left, a_Words[1], a_Others: right);
        a_Clay.Line(MIDDLE, 20, MIDDLE, HEIGHT - 20, "#C9D9D2", 3);
        Rows(a_Clay, MIDDLE + 10, MIDDLE - 10, right, a_Words[3], a_Others: left);
    }

    /// <summary>The things of a group share a plate.</summary>
    static void Groups(Clay a_Clay, string[] a_Words)
    {
        (int groups, int things) = ((int)Number(a_Words[0]), (int)Number(a_Words[1]));
        float step = Math.Min(WIDTH / (float)groups, 210);
        for (int group = 0; group < groups; group++)
        {
            float x = MIDDLE + (group - (groups - 1) / 2f) * step;
            a_Clay.Block(x - step / 2 + 8, 22, step - 16, HEIGHT - 44, Clay.PAPER, 30);
            int columns = things > 4 ? 3 : 2;
            int rows = (things + columns - 1) / columns;
            float size = Math.Min((step - 30) / columns, (HEIGHT - 60f) / rows);
            for (int index = 0; index < things; index++)
            {
                int inRow = Math.Min(columns, things - index / columns * columns);
                a_Clay.Moved(
                    x + (index % columns - (inRow - 1) / 2f) * size,
                    CENTRE + (index / columns - (rows - 1) / 2f) * size,
                    size / 115,
                    () => Thing(a_Clay, a_Words[2])
                );
            }
        }
    }

    static void Pattern(Clay a_Clay, string[] a_Words)
    {
        int length = (int)Number(a_Words[0]);
        float step = Math.Min((WIDTH - 30f) / (length + 1), 100);
        for (int index = 0; index <= length; index++)
        {
            float x = MIDDLE + (index - length / 2f) * step;
            if (index == length)
                a_Clay.Text("?", x, CENTRE, 64);
            else
                a_Clay.Moved(x, CENTRE, step / 118, () => Thing(a_Clay, a_Words[1 + index % 2]));
        }
    }

    /// <summary>Plates of a hundred, bars of ten and single cubes.</summary>
    static void Blocks(Clay a_Clay, string[] a_Words)
    {
        (int hundreds, int tens, int ones) = ((int)Number(a_Words[0]), (int)Number(a_Words[1]), (int)Number(a_Words[2]));
        const float CUBE = 13;
        float plates = (hundreds + 1) / 2 * 76f;
        float width = plates + tens * 20 + (ones > 0 ? 60 : 0) + (hundreds > 0 ? 24 : 0) + 24;
        float left = MIDDLE - width / 2;
        for (int index = 0; index < hundreds; index++)
        {
            (float x, int y) = (left + index / 2 * 76, 18 + index % 2 * 80);
            a_Clay.Block(x, y, 68, 68, Clay.SUNNY, 5);
            for (int line = 1; line < 10; line++)
            {
                a_Clay.Line(x + line * 6.8f, y + 2, x + line * 6.8f, y + 66, "#E5A51F", 1);
                a_Clay.Line(x + 2, y + line * 6.8f, x + 66, y + line * 6.8f, "#E5A51F", 1);
            }
        }
        left += plates + (hundreds > 0 ? 24 : 0);
        for (int bar = 0; bar < tens; bar++)
        {
            a_Clay.Block(left + bar * 20, CENTRE - 5 * CUBE, CUBE, 10 * CUBE, Clay.BLUE, 3);
            for (int line = 1; line < 10; line++)
            {
                a_Clay.Line(
                    left + bar * 20 + 1,
                    CENTRE + (line - 5) * CUBE,
                    left + bar * 20 + CUBE - 1,
                    CENTRE + (line - 5) * CUBE,
                    "#3DA3D6",
                    1.5f
                );
            }
        }
        left += tens * 20 + 24;
        for (int cube = 0; cube < ones; cube++)
            a_Clay.Block(left + cube % 3 * 21, CENTRE + 5 * CUBE - CUBE - cube / 3 * 24, CUBE + 2, CUBE + 2, Clay.RED, 3);
    }

    static void Coins(Clay a_Clay, string[] a_Words)
    {
        int[] worths = [10, 5, 1];
        int[] coins = [.. worths.SelectMany((a_Worth, a_Index) => Enumerable.Repeat(a_Worth, (int)Number(a_Words[a_Index])))];
        int rows = coins.Length > 8 ? 2 : 1;
        int columns = (coins.Length + rows - 1) / rows;
        foreach ((int index, int worth) in coins.Index())
        {
            float x = MIDDLE + (index % columns - (columns - 1) / 2f) * 88;
            float y = CENTRE + (index / columns - (rows - 1) / 2f) * 84;
            (int radius, string? colour) = worth switch
            {
                10 => (38, Clay.SUNNY),
                5 => (33, "#D5D6E4"),
                _ => (27, "#E0915A"),
            };
            a_Clay.Ball(x, y - 2, radius, colour, 6);
            a_Clay.Text($"{worth}", x, y - 2, radius);
        }
    }
}
