/*
 * Draws a sprite into a blank texture, shares the result among all raw images on the page, and
 * hands the chart a method that paints a ring. The two clicks wait for the first frame, after
 * creation is done.
 */
using SkiaSharp;

namespace Pobbles.Gallery;

/// <summary>Run-time pictures in every fit, shape and look, a chart drawn by code, fading and overlays.</summary>
sealed class PicturesPage : Component
{
    Sketch m_Chart;
    DropDown m_Open;
    Button m_Off;

    protected override void OnCreated()
    {
        Texture picture = Texture.Blank(480, 320);
        picture.Draw(c => Sprites.Get("Pictures/Meadow").Whole("", 480, 320, 0, false).Draw(c));
        // Encoding and decoding again means that the images show a picture that has been through
        // both steps.
        picture = Texture.Decode(picture.Encode())!;
        foreach (RawImage image in Owner.AllBelow<RawImage>())
            image.Texture = picture;
        m_Chart.Paint = Ring;
    }

    protected override void OnFirstFrame()
    {
        m_Open.Click();
        m_Off.Click();
    }

    static void Ring(SKCanvas a_Canvas)
    {
        float[] shares = [.45f, .3f, .15f, .1f];
        string[] colours = ["Green", "Skill", "Food", "Love"];
        // Skia measures angles clockwise from the right, so -90 starts the ring at the top.
        float from = -90;
        for (int i = 0; i < shares.Length; i++)
        {
            Colour colour = Look.Colour(colours[i]);
            using SKPaint paint = new()
            {
                Color = new(colour.R, colour.G, colour.B),
                IsAntialias = true,
                Style = SKPaintStyle.Stroke,
                StrokeWidth = 36,
            };
            // Each arc stops 3 degrees short to leave a gap. The first share, .45, sweeps 162 - 3
            // = 159 degrees, and the next starts at 72.
            a_Canvas.DrawArc(new(24, 24, 176, 176), from, shares[i] * 360 - 3, false, paint);
            from += shares[i] * 360;
        }
    }
}
