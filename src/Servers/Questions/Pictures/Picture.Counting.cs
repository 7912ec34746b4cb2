/*
 * Draws the pictures that show amounts: objects in rows or on plates, patterns, blocks of ten and
 * coins. Each picture method receives the words of a description, reads its counts with Whole and
 * centres the result on MIDDLE and CENTRE. Objects go through Thing, which draws around the origin
 * at a fixed size, and Clay.Moved puts them in place. Row, Away, Add and Two differ only in how
 * they call Rows, which gets its grid from Spread.
 */
using SkiaSharp;

namespace Pobbles.Servers;

// Things to count, groups of them, blocks of ten and coins.
static partial class Picture
{
    const int LONGEST_ROW = 10;

    /// <summary>Draws one object, about 100 units wide, centred on the origin.</summary>
    static void Thing(Clay a_Clay, string a_Thing)
    {
        // Trimming makes "shell" and "shells" the same, so the case labels must be written without
        // a final s. An unknown name ends in a FormatException.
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
                // The tail comes first, so that the body, which reaches to 36, covers its tip at
                // 28.
                a_Clay.Solid($"M28 0L48 -24L48 24Z", "#2BA6DA");
                a_Clay.Solid($"M-46 0C-34 -36 14 -38 36 0C14 38 -34 36 -46 0Z", Clay.BLUE);
                a_Clay.Ball(-24, -6, 6, Clay.INK, 0);
                break;
            case "flower":
                // Five petals stand 72 degrees apart, and the centre is drawn last to cover their
                // inner edges.
                for (int petal = 0; petal < 5; petal++)
                {
                    SKPoint at = Clay.At(0, 0, 26, petal * 72);
                    a_Clay.Ball(at.X, at.Y, 19, "#FF93BC");
                }
                a_Clay.Ball(0, 0, 15, Clay.SUNNY);
                break;
            case "pebble" or "stone":
                a_Clay.Solid($"M-44 12C-44 -24 -14 -36 12 -32C42 -28 50 2 40 22C30 38 -44 40 -44 12Z", "#9C9EBA");
                break;
            case "brick":
                a_Clay.Block(-46, -28, 92, 56, "#E0A050", 8);
                break;
            case "lantern":
                a_Clay.Block(-16, -48, 32, 94, Clay.SUNNY, 5, 2);
                a_Clay.Block(-42, -36, 84, 68, Clay.RED, 32);
                a_Clay.Curve($"M-10 -32Q-26 -2 -10 28M10 -32Q26 -2 10 28", "#B8342E", 4);
                break;
            case "pot":
                a_Clay.Block(-34, -30, 68, 72, Clay.WHITE, 10);
                a_Clay.Solid($"M-38 -40H38V-14Q28 -4 20 -14V6Q10 20 0 6V-14H-38Z", Clay.VIOLET, 2);
                break;
            case "apple":
                a_Clay.Solid($"M0 -26C14 -42 48 -34 44 4C42 30 18 46 0 38C-18 46 -42 30 -44 4C-48 -34 -14 -42 0 -26Z", Clay.RED);
                a_Clay.Curve($"M0 -26C0 -38 4 -44 10 -48", "#8F5E3E", 6);
                a_Clay.Solid($"M10 -40C20 -54 36 -50 40 -42C30 -32 16 -32 10 -40Z", Clay.GREEN, 2);
                break;
            default:
                throw new FormatException($"There is no drawing of '{a_Thing}'.");
        }
    }

    /// <summary>
    /// Finds the grid for a number of objects and the distance between them, at most 100. An area
    /// narrower than half the picture holds 5 in a row instead of 10, so 7 objects there take 2
    /// rows and 5 columns. A count of 0 gives no rows and a step of 100, as the divisions are in
    /// floating point.
    /// </summary>
    static (int Rows, int Columns, float Step) Spread(float a_Width, int a_Count)
    {
        int longest = a_Width < WIDTH / 2f ? LONGEST_ROW / 2 : LONGEST_ROW;
        int rows = (a_Count + longest - 1) / longest;
        int columns = Math.Min(a_Count, longest);
        return (rows, columns, Math.Min((HEIGHT - 20f) / rows, Math.Min((a_Width - 30) / columns, 100)));
    }

    /// <summary>Draws objects in rows and crosses out the last ones. They shrink to match a group of <paramref name="a_Others"/>.</summary>
    static void Rows(Clay a_Clay, float a_Left, float a_Width, int a_Count, string a_Thing, int a_Crossed = 0, int a_Others = 1)
    {
        (int rows, int columns, float step) = Spread(a_Width, a_Count);
        // Both groups take the smaller step, so their objects have the same size and amounts can
        // be compared. The default of 1 changes nothing, since a single object gets the largest
        // step.
        step = Math.Min(step, Spread(a_Width, a_Others).Step);
        for (int index = 0; index < a_Count; index++)
        {
            // A last row that is not full starts at the left like the others, so its objects stand
            // under those above.
            float x = a_Left + a_Width / 2 + (index % columns - (columns - 1) / 2f) * step;
            float y = CENTRE + (index / columns - (rows - 1) / 2f) * Math.Min(step, (HEIGHT - 20f) / rows);
            // An object about 100 wide fills some 85% of its step, which leaves a gap to the next.
            a_Clay.Moved(x, y, step / 118, () => Thing(a_Clay, a_Thing));
            // With 8 objects and 3 crossed out, these are the indices 5, 6 and 7.
            if (index >= a_Count - a_Crossed)
                a_Clay.Line(x - step * .36f, y + step * .36f, x + step * .36f, y - step * .36f, Clay.INK, 5);
        }
    }

    static void Row(Clay a_Clay, string[] a_Words) => Rows(a_Clay, 0, WIDTH, Whole(a_Words[0]), a_Words[1]);

    /// <summary>
    /// The words are the total, the number crossed out and the object: "8 3 shells" leaves 5
    /// uncrossed.
    /// </summary>
    static void Away(Clay a_Clay, string[] a_Words) => Rows(a_Clay, 0, WIDTH, Whole(a_Words[0]), a_Words[2], Whole(a_Words[1]));

    /// <summary>
    /// Each side is told the count of the other, so 3 shells are drawn as small as the 8 beside
    /// them.
    /// </summary>
    static void Add(Clay a_Clay, string[] a_Words)
    {
        int left = Whole(a_Words[0]);
        int right = Whole(a_Words[1]);
        Rows(a_Clay, 0, MIDDLE - 20, left, a_Words[2], a_Others: right);
        a_Clay.Text("+", MIDDLE, CENTRE, 56);
        Rows(a_Clay, MIDDLE + 20, MIDDLE - 20, right, a_Words[2], a_Others: left);
    }

    /// <summary>
    /// Unlike Add, each count has its own object, as in "3 shells 5 stars", and a line parts the
    /// groups.
    /// </summary>
    static void Two(Clay a_Clay, string[] a_Words)
    {
        int left = Whole(a_Words[0]);
        int right = Whole(a_Words[2]);
        Rows(a_Clay, 0, MIDDLE - 10, left, a_Words[1], a_Others: right);
        a_Clay.Line(MIDDLE, 20, MIDDLE, HEIGHT - 20, "#C9D9D2", 3);
        Rows(a_Clay, MIDDLE + 10, MIDDLE - 10, right, a_Words[3], a_Others: left);
    }

    /// <summary>"groups 3 4 shells": 3 plates with 4 shells each.</summary>
    static void Groups(Clay a_Clay, string[] a_Words)
    {
        int groups = Whole(a_Words[0]);
        int things = Whole(a_Words[1]);
        float step = Math.Min(WIDTH / (float)groups, 210);
        for (int group = 0; group < groups; group++)
        {
            float x = MIDDLE + (group - (groups - 1) / 2f) * step;
            a_Clay.Block(x - step / 2 + 8, 22, step - 16, HEIGHT - 44, Clay.PAPER, 30);
            int columns = things > 4 ? 3 : 2;
            int rows = (things + columns - 1) / columns;
            // The tighter of width and height decides, so the objects stay on the plate. With no
            // things, the plate stays empty.
            float size = Math.Min((step - 30) / columns, (HEIGHT - 60f) / rows);
            for (int index = 0; index < things; index++)
            {
                // Each row is centred by its own length: 5 things stand as 3 and 2, with the 2 in
                // the middle.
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

    /// <summary>"pattern 5 star fish": 5 objects that repeat the listed ones, then a question mark.</summary>
    static void Pattern(Clay a_Clay, string[] a_Words)
    {
        int length = Whole(a_Words[0]);
        // One place more than the length, for the question mark.
        float step = Math.Min((WIDTH - 30f) / (length + 1), 100);
        for (int index = 0; index <= length; index++)
        {
            float x = MIDDLE + (index - length / 2f) * step;
            // For "5 star fish" the index modulo 2 gives star, fish, star, fish, star, and the
            // mark stands for a fish. At least one object must be listed, since the remainder
            // divides by their number.
            if (index == length)
                a_Clay.Text("?", x, CENTRE, 64);
            else
                a_Clay.Moved(x, CENTRE, step / 118, () => Thing(a_Clay, a_Words[1 + index % (a_Words.Length - 1)]));
        }
    }

    /// <summary>"blocks 2 3 4": hundreds, tens and ones, all made of cubes of the same size.</summary>
    static void Blocks(Clay a_Clay, string[] a_Words)
    {
        int hundreds = Whole(a_Words[0]);
        int tens = Whole(a_Words[1]);
        int ones = Whole(a_Words[2]);
        int rows = hundreds > 3 ? 2 : 1;
        // Widths are in cubes.
        float plates = (hundreds + rows - 1) / rows * 11;
        // A plate takes 10 cubes and a gap of 1, a ten 1.7. The last 6 hold a gap of 1.5 and the
        // ones, which need 3 for two columns. So "2 3 4" is 22 + 5.1 + 6 = 33.1 cubes wide.
        float width = plates + tens * 1.7f + 6;
        // Two rows of plates are 21 cubes high, so their cubes may be only about half as large.
        float cube = Math.Min(rows == 1 ? 15 : 7.8f, (WIDTH - 40) / width);
        float left = MIDDLE - width * cube / 2;
        float top = CENTRE - 5 * cube;
        for (int index = 0; index < hundreds; index++)
        {
            // Two rows lie 5.5 cubes above and below the middle, and plates fill each column
            // downwards before the next: 5 hundreds take 3 columns.
            float y = top + (index % rows - (rows - 1) / 2f) * 11 * cube;
            Cubes(a_Clay, new(left + index / rows * 11 * cube, y), 10, 10, cube, Clay.SUNNY);
        }
        left += plates * cube;
        for (int index = 0; index < tens; index++)
            Cubes(a_Clay, new(left + index * 1.7f * cube, top), 1, 10, cube, Clay.BLUE);
        left += (tens * 1.7f + 1.5f) * cube;
        // Ones are stacked from the bottom, level with the foot of the tens, with a gap of one
        // cube between them. The sixth starts a second column.
        for (int index = 0; index < ones; index++)
            Cubes(a_Clay, new(left + index / 5 * 2 * cube, top + (9 - index % 5 * 2) * cube), 1, 1, cube, Clay.RED);
    }

    /// <summary>
    /// Draws one block with seams across it, so the cubes share a single lip and shadow. Seams run
    /// only between cubes, 9 for 10 rows, and a single cube has none.
    /// </summary>
    static void Cubes(Clay a_Clay, SKPoint a_Corner, int a_Columns, int a_Rows, float a_Size, string a_Colour)
    {
        const string SEAM = "#552A2350";
        SKRect box = SKRect.Create(a_Corner.X, a_Corner.Y, a_Columns * a_Size, a_Rows * a_Size);
        a_Clay.Block(box.Left, box.Top, box.Width, box.Height, a_Colour, 2, 2);
        for (int column = 1; column < a_Columns; column++)
            a_Clay.Line(box.Left + column * a_Size, box.Top, box.Left + column * a_Size, box.Bottom, SEAM, 1);
        for (int row = 1; row < a_Rows; row++)
            a_Clay.Line(box.Left, box.Top + row * a_Size, box.Right, box.Top + row * a_Size, SEAM, 1);
    }

    /// <summary>"coins 2 1 3": the numbers of 10, 5 and 1 cent coins.</summary>
    static void Coins(Clay a_Clay, string[] a_Words)
    {
        int[] worths = [10, 5, 1];
        // Lists each coin by its worth, largest first: "2 1 3" becomes 10, 10, 5, 1, 1, 1.
        int[] coins = [.. worths.SelectMany((a_Worth, a_Index) => Enumerable.Repeat(a_Worth, Whole(a_Words[a_Index])))];
        int rows = coins.Length > 8 ? 2 : 1;
        // Rounds up, so 9 coins stand as 5 and 4.
        int columns = (coins.Length + rows - 1) / rows;
        foreach ((int index, int worth) in coins.Index())
        {
            float x = MIDDLE + (index % columns - (columns - 1) / 2f) * 88;
            float y = CENTRE + (index / columns - (rows - 1) / 2f) * 84;
            (int radius, string colour) = worth switch
            {
                10 => (38, Clay.SUNNY),
                5 => (33, "#D5D6E4"),
                _ => (27, "#E0915A"),
            };
            // Coin and label are raised together, which keeps the number in the middle of the face
            // above the thick lip.
            a_Clay.Ball(x, y - 2, radius, colour, 6);
            a_Clay.Text($"{worth}¢", x, y - 2, radius * .9f);
        }
    }
}
