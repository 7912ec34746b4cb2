/*
 * Turns a one-line text description into a PNG. Draw makes a bitmap surface, DrawCard paints the
 * background, and DrawOn uses the first word of the description to find a drawing method in
 * s_Pictures and passes it the remaining words. Encode turns the finished surface into file bytes.
 * DrawCard and DrawOn take a Clay, so they can also draw on a canvas that Draw did not create.
 */
using SkiaSharp;

namespace Pobbles.Servers;

/// <summary>Draws a picture from a description such as "row 5 shells". An underscore in a label is a space.</summary>
static partial class Picture
{
    /// <summary>The size of the area above the answers, in UI units.</summary>
    public const int WIDTH = 772,
        HEIGHT = 190;

    /// <summary>
    /// Multiplies both sides of the bitmap: 772 by 190 units become 1158 by 285 pixels.
    /// </summary>
    const float PIXELS_PER_UNIT = 1.5f;

    // Flat colours compress well even at a fast setting.
    static readonly SKPngEncoderOptions s_FastPng = new(SKPngEncoderFilterFlags.Sub, 3);
    const float MIDDLE = WIDTH / 2f,
        CENTRE = HEIGHT / 2f;

    /// <summary>
    /// The key is the first word of a description. A new kind of picture needs an entry here, or
    /// DrawOn throws a FormatException for it.
    /// </summary>
    static readonly Dictionary<string, Action<Clay, string[]>> s_Pictures = new()
    {
        ["row"] = Row,
        ["add"] = Add,
        ["away"] = Away,
        ["two"] = Two,
        ["groups"] = Groups,
        ["pattern"] = Pattern,
        ["blocks"] = Blocks,
        ["coins"] = Coins,
        ["line"] = NumberLine,
        ["ruler"] = Ruler,
        ["clock"] = Clock,
        ["bars"] = Bars,
        ["graph"] = Graph,
        ["chart"] = Chart,
        ["table"] = Table,
        ["fraction"] = FractionBars,
        ["pie"] = Pie,
        ["hundred"] = Hundred,
        ["shape"] = Shape,
        ["rectangle"] = Rectangle,
        ["tiles"] = Tiles,
        ["corner"] = Corner,
        ["triangle"] = Triangle,
        ["cuboid"] = Cuboid,
        ["circle"] = Circle,
        ["angle"] = Angle,
        ["line-angle"] = LineAngle,
        ["angles"] = TriangleAngles,
        ["cross"] = CrossingLines,
        ["turn"] = FullTurn,
        ["frames"] = TenFrames,
        ["bond"] = Bond,
        ["cards"] = Cards,
        ["tape"] = Tape,
        ["column"] = Column,
        ["places"] = Places,
        ["area"] = AreaModel,
        ["balance"] = Balance,
        ["pairs"] = CounterPairs,
        ["sticks"] = Sticks,
        ["hops"] = Hops,
        ["point"] = PointOnLine,
        ["dots"] = LinePlot,
        ["pictograph"] = PictureGraph,
        ["grid"] = Grid,
        ["overlap"] = Overlap,
        ["sector"] = Sector,
    };

    /// <summary>Returns a PNG file.</summary>
    public static byte[] Draw(string a_Description)
    {
        using SKSurface surface = SKSurface.Create(
            new SKImageInfo(
                (int)(WIDTH * PIXELS_PER_UNIT),
                (int)(HEIGHT * PIXELS_PER_UNIT),
                SKColorType.Rgba8888,
                SKAlphaType.Premul
            )
        );
        // Set before anything is drawn, so that drawing methods can work in UI units without
        // knowing the pixel size.
        surface.Canvas.Scale(PIXELS_PER_UNIT);
        DrawCard(new(surface.Canvas), a_Description);
        return Encode(surface);
    }

    public static byte[] Encode(SKSurface a_Surface)
    {
        using SKPixmap pixels = a_Surface.PeekPixels();
        using SKData file = pixels.Encode(s_FastPng)!;
        // Copies the bytes into an array of their own, because the encoded data and the pixmap are
        // disposed on return.
        return file.ToArray();
    }

    /// <summary>Draws the picture on its rounded background.</summary>
    public static void DrawCard(Clay a_Clay, string a_Description)
    {
        a_Clay.Panel(WIDTH, HEIGHT, "#DDF3F7");
        DrawOn(a_Clay, a_Description);
    }

    public static void DrawOn(Clay a_Clay, string a_Description)
    {
        // Underscores are replaced after the split, so a label with a space stays one argument:
        // "row 5 red_shells" gives "row", "5" and "red shells".
        string[] words = [.. a_Description.Split(' ').Select(a_Word => a_Word.Replace('_', ' '))];
        if (!s_Pictures.TryGetValue(words[0], out Action<Clay, string[]>? draw))
            throw new FormatException($"Unknown kind of picture: '{a_Description}'.");
        draw(a_Clay, words[1..]);
    }

    static float Number(string a_Word) => (float)Numbers.Read(a_Word);

    /// <summary>
    /// The cast cuts off a fraction rather than rounding it, so 2.7 becomes 2.
    /// </summary>
    static int Whole(string a_Word) => (int)Numbers.Read(a_Word);

    /// <summary>Splits words of the form "name=value".</summary>
    static (string Name, string Value)[] Pairs(IEnumerable<string> a_Words) =>
        [.. a_Words.Select(a_Word => a_Word.Split('=')).Select(a_Pair => (a_Pair[0], a_Pair[1]))];
}
