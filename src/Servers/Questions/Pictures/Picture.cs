using System.Globalization;
using SkiaSharp;

namespace Pobbles.Servers;

/// <summary>The pictures that questions show, each asked for by a line of a few words: "row 5 shells".</summary>
static partial class Picture
{
    /// <summary>As large as the band above the answers.</summary>
    public const int WIDTH = 772,
        HEIGHT = 190;

    const float SHARPNESS = 1.5f;

    // Flat colours pack well without much trying.
    public static readonly SKPngEncoderOptions Quick = new(SKPngEncoderFilterFlags.Sub, 3);
    const float MIDDLE = WIDTH / 2f,
        CENTRE = HEIGHT / 2f;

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
    };

    /// <summary>A PNG file.</summary>
    public static byte[] Draw(string a_Description)
    {
        using SKSurface surface = SKSurface.Create(
            new SKImageInfo((int)(WIDTH * SHARPNESS), (int)(HEIGHT * SHARPNESS), SKColorType.Rgba8888, SKAlphaType.Premul)
        );
        surface.Canvas.Scale(SHARPNESS);
        using SKPaint ground = new()
        {
            IsAntialias = true,
            Shader = SKShader.CreateLinearGradient(
                new(0, 0),
                new(0, HEIGHT),
                [SKColor.Parse("#DDF3F7"), SKColor.Parse("#F6EFD6")],
                SKShaderTileMode.Clamp
            ),
        };
        surface.Canvas.DrawRoundRect(0, 0, WIDTH, HEIGHT, 20, 20, ground);
        DrawOn(surface.Canvas, a_Description);
        using SKPixmap pixels = surface.PeekPixels();
        return pixels.Encode(Quick)!.ToArray();
    }

    public static void DrawOn(SKCanvas a_Canvas, string a_Description)
    {
        string[] words = a_Description.Split(' ');
        if (!s_Pictures.TryGetValue(words[0], out Action<Clay, string[]>? draw))
            throw new FormatException($"Nobody can draw '{a_Description}'.");
        draw(new(a_Canvas), words[1..]);
    }

    static float Number(string a_Word) => float.Parse(a_Word, NumberStyles.Number, CultureInfo.InvariantCulture);

    static (string Name, string Value)[] Pairs(IEnumerable<string> a_Words) =>
        [.. a_Words.Select(a_Word => a_Word.Split('=')).Select(a_Pair => (a_Pair[0], a_Pair[1]))];
}
