/*
 * Draws shapes, lines and text on a canvas that the caller owns, with colours given as hex
 * strings. Block, Ball and Slice build SVG path data and hand it to Solid, which paints shadow,
 * lip and face, while Line, Curve, Text and Panel paint flat. Moved shifts and scales whatever is
 * drawn inside its callback, so drawings can be written around their own origin.
 */
using System.Reflection;
using SkiaSharp;

namespace Pobbles.Servers;

/// <summary>Draws in the island's look: matte shapes with a darker lower lip and a soft shadow, round lines, no outlines.</summary>
sealed class Clay(SKCanvas a_Canvas)
{
    public const string INK = "#2A2350",
        WHITE = "#FFFFFF",
        PAPER = "#FFF9EC",
        GRID = "#9DBDBA";
    public const string BLUE = "#69C8F5",
        DARK_BLUE = "#2868D8",
        GREEN = "#7DC442",
        RED = "#EE5A52",
        SUNNY = "#FFC62E",
        VIOLET = "#9A93F2",
        WOOD = "#C98A4E";

    /// <summary>
    /// Loaded once and shared by Text and WidthOf, so measured widths match the drawn text.
    /// </summary>
    static readonly SKTypeface s_Typeface = SKTypeface.FromStream(
        Assembly.GetExecutingAssembly().GetManifestResourceStream("Letters.ttf")!
    );

    /// <param name="a_Path">SVG path data.</param>
    public void Solid(FormattableString a_Path, string a_Colour, float a_Lip = 4)
    {
        using SKPath path = SKPath.ParseSvgPathData(FormattableString.Invariant(a_Path));
        Solid(path, a_Colour, a_Lip);
    }

    /// <summary>
    /// Paints from back to front: blurred shadow, darker lip, then a face that fades from a lighter
    /// top to the plain colour. The extra 1 in the gradient keeps its two ends apart even for a
    /// path without height.
    /// </summary>
    void Solid(SKPath a_Path, string a_Colour, float a_Lip)
    {
        SKColor face = SKColor.Parse(a_Colour);
        using SKPaint shadow = new()
        {
            IsAntialias = true,
            Color = SKColor.Parse(INK).WithAlpha(46),
            MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 3),
        };
        using SKPaint lip = new() { IsAntialias = true, Color = Mixed(face, SKColor.Parse(INK), .25f) };
        using SKPaint paint = new()
        {
            IsAntialias = true,
            Shader = SKShader.CreateLinearGradient(
                new(0, a_Path.Bounds.Top),
                new(0, a_Path.Bounds.Bottom + 1),
                [Mixed(face, SKColors.White, .22f), face],
                SKShaderTileMode.Clamp
            ),
        };
        a_Canvas.Save();
        // With a lip of 4 the shadow lies 6 units down and the lip 4. With a lip of 0 the face
        // hides the lip, and the shadow still lies 2 down.
        a_Canvas.Translate(0, a_Lip + 2);
        a_Canvas.DrawPath(a_Path, shadow);
        a_Canvas.Translate(0, -2);
        a_Canvas.DrawPath(a_Path, lip);
        a_Canvas.Restore();
        a_Canvas.DrawPath(a_Path, paint);
    }

    /// <summary>
    /// The corner radius is cut to half the shorter side, so a block of 40 by 20 with a radius of
    /// 14 gets 10. The path runs clockwise from the end of the top left corner, hence the negative
    /// lengths on the way back.
    /// </summary>
    public void Block(float a_X, float a_Y, float a_Width, float a_Height, string a_Colour, float a_Round = 6, float a_Lip = 4)
    {
        float round = Math.Min(a_Round, Math.Min(a_Width, a_Height) / 2);
        Solid(
            $"M{a_X + round} {a_Y}h{a_Width - 2 * round}a{round} {round} 0 0 1 {round} {round}v{a_Height - 2 * round}a{round} {round} 0 0 1 {-round} {round}h{2 * round - a_Width}a{round} {round} 0 0 1 {-round} {-round}v{2 * round - a_Height}a{round} {round} 0 0 1 {round} {-round}Z",
            a_Colour,
            a_Lip
        );
    }

    /// <summary>
    /// Made of two half circles, because an SVG arc that ends where it starts draws nothing.
    /// </summary>
    public void Ball(float a_X, float a_Y, float a_Radius, string a_Colour, float a_Lip = 4) =>
        Solid(
            $"M{a_X - a_Radius} {a_Y}a{a_Radius} {a_Radius} 0 1 0 {2 * a_Radius} 0a{a_Radius} {a_Radius} 0 1 0 {-2 * a_Radius} 0Z",
            a_Colour,
            a_Lip
        );

    /// <summary>A sector of a circle. Start and size are fractions of a full turn, clockwise from the top.</summary>
    public void Slice(float a_X, float a_Y, float a_Radius, float a_From, float a_Size, string a_Colour, float a_Lip = 0)
    {
        // A full turn would make both ends of the arc meet and vanish, so it becomes a ball.
        if (a_Size >= 1)
        {
            Ball(a_X, a_Y, a_Radius, a_Colour, a_Lip);
            return;
        }
        SKPoint from = At(a_X, a_Y, a_Radius, a_From * 360);
        // A slice from 0 of size .75 runs from the top clockwise to the left. Being over half a
        // turn, it needs the large arc flag, or the path would take a different arc between the
        // same points.
        SKPoint to = At(a_X, a_Y, a_Radius, (a_From + a_Size) * 360);
        Solid(
            $"M{a_X} {a_Y}L{from.X} {from.Y}A{a_Radius} {a_Radius} 0 {(a_Size > .5f ? 1 : 0)} 1 {to.X} {to.Y}Z",
            a_Colour,
            a_Lip
        );
    }

    /// <summary>
    /// Keeps the alpha of its colour, unlike Solid. The round caps reach half the width beyond both
    /// ends.
    /// </summary>
    public void Line(float a_X1, float a_Y1, float a_X2, float a_Y2, string a_Colour = INK, float a_Width = 4)
    {
        using SKPaint paint = new()
        {
            IsAntialias = true,
            Color = SKColor.Parse(a_Colour),
            StrokeWidth = a_Width,
            StrokeCap = SKStrokeCap.Round,
            Style = SKPaintStyle.Stroke,
        };
        a_Canvas.DrawLine(a_X1, a_Y1, a_X2, a_Y2, paint);
    }

    /// <summary>
    /// Like Solid, takes a FormattableString so that numbers are written with a decimal point in
    /// every culture; "1,5" would be read as two numbers. Callers therefore need the $ even on a
    /// path without values.
    /// </summary>
    public void Curve(FormattableString a_Path, string a_Colour, float a_Width)
    {
        using SKPath path = SKPath.ParseSvgPathData(FormattableString.Invariant(a_Path));
        using SKPaint paint = new()
        {
            IsAntialias = true,
            Color = SKColor.Parse(a_Colour),
            StrokeWidth = a_Width,
            Style = SKPaintStyle.Stroke,
            StrokeCap = SKStrokeCap.Round,
            StrokeJoin = SKStrokeJoin.Round,
        };
        a_Canvas.DrawPath(path, paint);
    }

    /// <summary>Draws text centred on the point.</summary>
    public void Text(string a_Text, float a_X, float a_Y, float a_Size = 24, string a_Colour = INK)
    {
        using SKFont font = new(s_Typeface, a_Size) { Subpixel = true };
        using SKPaint paint = new() { IsAntialias = true, Color = SKColor.Parse(a_Colour) };
        // DrawText puts the baseline at the given height, so it is lowered by about a third of the
        // size to centre the letters: 7.4 units at size 24.
        a_Canvas.DrawText(a_Text, a_X, a_Y + a_Size * .31f, SKTextAlign.Center, font, paint);
    }

    /// <summary>Draws centred text, shrunk if it would be wider than <paramref name="a_Width"/>.</summary>
    public void FittedText(string a_Text, float a_X, float a_Y, float a_Size, float a_Width, string a_Colour = INK) =>
        Text(a_Text, a_X, a_Y, a_Size * Math.Min(1, a_Width / WidthOf(a_Text, a_Size)), a_Colour);

    /// <summary>A flat rounded background at the origin.</summary>
    public void Panel(float a_Width, float a_Height, string a_Colour)
    {
        using SKPaint paint = new() { IsAntialias = true, Color = SKColor.Parse(a_Colour) };
        a_Canvas.DrawRoundRect(0, 0, a_Width, a_Height, 20, 20, paint);
    }

    /// <summary>
    /// FittedText relies on this: a text 600 wide in a room of 570 is drawn at 95% of its size.
    /// </summary>
    public static float WidthOf(string a_Text, float a_Size)
    {
        using SKFont font = new(s_Typeface, a_Size) { Subpixel = true };
        return font.MeasureText(a_Text);
    }

    /// <summary>Runs the drawing with its origin moved and its size scaled.</summary>
    public void Moved(float a_X, float a_Y, float a_Scale, Action a_Draw)
    {
        a_Canvas.Save();
        // Moving before scaling keeps the offset in the units of the surrounding drawing. Calls
        // can be nested.
        a_Canvas.Translate(a_X, a_Y);
        a_Canvas.Scale(a_Scale);
        a_Draw();
        a_Canvas.Restore();
    }

    /// <summary>A point on a circle; the angle goes clockwise from the top.</summary>
    public static SKPoint At(float a_X, float a_Y, float a_Radius, float a_Degrees)
    {
        (float sine, float cosine) = MathF.SinCos(a_Degrees * MathF.PI / 180);
        // The cosine is subtracted because y grows downwards. With radius 26, 72 degrees gives
        // about 24.7 to the right and 8 up.
        return new(a_X + a_Radius * sine, a_Y - a_Radius * cosine);
    }

    /// <summary>
    /// A share of 0 gives the first colour and 1 the other; 200 mixed with 255 at .22 becomes 212.
    /// Alpha is dropped, so the result is opaque.
    /// </summary>
    static SKColor Mixed(SKColor a_Colour, SKColor a_Other, float a_Share)
    {
        byte Mix(byte a_Left, byte a_Right) => (byte)(a_Left + (a_Right - a_Left) * a_Share);
        return new(Mix(a_Colour.Red, a_Other.Red), Mix(a_Colour.Green, a_Other.Green), Mix(a_Colour.Blue, a_Other.Blue));
    }
}
