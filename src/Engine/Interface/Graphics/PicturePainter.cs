/*
 * Renders interface graphics on the CPU through a SkiaSharp canvas that the caller supplies. The
 * drawing methods enter the pose with Enter, convert areas to sharpness-scaled coordinates with
 * At, and paint through a colour filter from Ink; disposing the result of Enter puts the canvas
 * state back. Whole sprites and glyphs arrive as rasters and share DrawRaster, while nine-slice
 * sprites are first rendered to an image that can be stretched. BeginLayer leaves a saved state
 * open on the canvas, so each call needs a matching EndLayer after the drawing in between.
 */
using System.Numerics;
using SkiaSharp;

namespace Pobbles.Engine;

/// <summary>Draws interface elements into a bitmap on the CPU. Textures that exist only on the GPU are skipped.</summary>
sealed class PicturePainter(SKCanvas a_Canvas) : IPainter
{
    /// <summary>
    /// Applies the pose's clip and transform until the result is disposed. Multiply coordinates by the pose's sharpness.
    /// </summary>
    SKAutoCanvasRestore Enter(in Pose a_Pose)
    {
        SKAutoCanvasRestore restore = new(a_Canvas, true);
        // The clip is in window pixels, so it must be set under the identity matrix, before the
        // pose's transform.
        a_Canvas.ResetMatrix();
        a_Canvas.ClipRect(SKRect.Create(a_Pose.Clip.X, a_Pose.Clip.Y, a_Pose.Clip.Width, a_Pose.Clip.Height));
        // Undoes the sharpness in the incoming coordinates: at sharpness 2, a point at 100 is
        // scaled to 50 before ToPixels applies. Rasters made at pixel resolution can thus be drawn
        // without resizing.
        Matrix3x2 to = Matrix3x2.CreateScale(1 / a_Pose.Sharpness) * a_Pose.ToPixels;
        // SKMatrix takes its values row by row for column vectors, Matrix3x2 is meant for row
        // vectors, hence the transposed order.
        a_Canvas.SetMatrix(new(to.M11, to.M21, to.M31, to.M12, to.M22, to.M32, 0, 0, 1));
        return restore;
    }

    static SKRect At(in Pose a_Pose, in Area a_Area) =>
        SKRect.Create(
            a_Area.X * a_Pose.Sharpness,
            a_Area.Y * a_Pose.Sharpness,
            a_Area.Width * a_Pose.Sharpness,
            a_Area.Height * a_Pose.Sharpness
        );

    /// <summary>Creates a paint that applies the tint, the pose's alpha and the shade.</summary>
    static SKPaint Ink(in Pose a_Pose, Colour a_Tint, Shade a_Shade = Shade.Normal)
    {
        // With a pose shade of 1, a tint channel of 255 becomes the factor 1 and 0 becomes 0.
        float shade = a_Pose.Shade / 255,
            r = a_Tint.R * shade,
            g = a_Tint.G * shade,
            b = a_Tint.B * shade,
            a = a_Tint.A / 255f * a_Pose.Alpha;
        // Each row yields one output channel from red, green, blue, alpha and a constant. Grey
        // turns black into .08 and white into .98 (.1 and 1 for blue) before tinting; Silhouette
        // ignores the source colours and keeps only the alpha.
        float[] matrix = a_Shade switch
        {
            Shade.Grey =>
            [
                .2f * r,
                .5f * r,
                .2f * r,
                0,
                .08f * r,
                .2f * g,
                .5f * g,
                .2f * g,
                0,
                .08f * g,
                .2f * b,
                .5f * b,
                .2f * b,
                0,
                .1f * b,
                0,
                0,
                0,
                a,
                0,
            ],
            Shade.Silhouette => [0, 0, 0, 0, .663f * r, 0, 0, 0, 0, .639f * g, 0, 0, 0, 0, .769f * b, 0, 0, 0, a, 0],
            _ => [r, 0, 0, 0, 0, 0, g, 0, 0, 0, 0, 0, b, 0, 0, 0, 0, 0, a, 0],
        };
        return new() { IsAntialias = true, ColorFilter = SKColorFilter.CreateColorMatrix(matrix) };
    }

    public void Fill(in Pose a_Pose, in Area a_Area, Colour a_Colour)
    {
        using SKAutoCanvasRestore inside = Enter(a_Pose);
        using SKPaint ink = Ink(a_Pose, a_Colour);
        // The filter multiplies the paint's colour, and the default black would stay black under
        // any tint.
        ink.Color = SKColors.White;
        a_Canvas.DrawRect(At(a_Pose, a_Area), ink);
    }

    public void Part(
        in Pose a_Pose,
        in Area a_Area,
        Drawing a_Drawing,
        string a_Family,
        float a_Radius,
        Shade a_Shade,
        Colour a_Tint
    )
    {
        Raster raster = a_Drawing.Corners(a_Family, a_Radius, a_Pose.Sharpness, out PartSize part);
        using SKSurface surface = SKSurface.Create(
            new SKImageInfo(raster.Width, raster.Height, SKColorType.Rgba8888, SKAlphaType.Premul)
        );
        raster.Draw(surface.Canvas);
        using SKImage corners = surface.Snapshot();
        using SKAutoCanvasRestore inside = Enter(a_Pose);
        using SKPaint ink = Ink(a_Pose, a_Tint, a_Shade);
        SKRect at = At(a_Pose, a_Area);
        // The single pixel at this position is the stretchable centre. With Left 4 and Cut 10,
        // column 14 stretches and the columns on both sides keep their size.
        int x = part.Left + part.Cut,
            y = part.Top + part.Cut;
        // The target grows by the part's margins, so that the sprite's body, not its margin, lines
        // up with the area.
        a_Canvas.DrawImageNinePatch(
            corners,
            new(x, y, x + 1, y + 1),
            new(at.Left - part.Left, at.Top - part.Top, at.Right + part.Right, at.Bottom + part.Bottom),
            SKFilterMode.Linear,
            ink
        );
    }

    public void Whole(
        in Pose a_Pose,
        in Area a_Area,
        Drawing a_Drawing,
        string a_Family,
        float a_Round,
        Shade a_Shade,
        bool a_Extended,
        Colour a_Tint
    )
    {
        SKRect at = At(a_Pose, a_Area);
        int width = (int)MathF.Round(at.Width),
            height = (int)MathF.Round(at.Height);
        // An area that rounds to zero pixels, such as .4 wide, has nothing to rasterise.
        if (width < 1 || height < 1)
            return;
        using SKAutoCanvasRestore inside = Enter(a_Pose);
        DrawRaster(
            a_Drawing.Whole(a_Family, width, height, a_Round * a_Pose.Sharpness, a_Extended),
            at.Left,
            at.Top,
            Ink(a_Pose, a_Tint, a_Shade)
        );
    }

    /// <summary>
    /// Needs an active Enter, and takes ownership of the ink, which callers create inline and must
    /// not reuse.
    /// </summary>
    void DrawRaster(in Raster a_Raster, float a_X, float a_Y, SKPaint a_Ink)
    {
        using SKPaint ink = a_Ink;
        using SKAutoCanvasRestore restore = new(a_Canvas, true);
        a_Canvas.Translate(a_X + a_Raster.Left, a_Y + a_Raster.Top);
        // The raster draws with its own paints into a layer, and the ink applies once when the
        // layer is restored. Overlapping shapes in it therefore do not show through each other at
        // partial opacity.
        a_Canvas.SaveLayer(new SKRect(0, 0, a_Raster.Width, a_Raster.Height), ink);
        a_Raster.Draw(a_Canvas);
    }

    public void Texture(
        in Pose a_Pose,
        in Area a_Area,
        Texture a_Texture,
        Vector2 a_From,
        Vector2 a_To,
        float a_Round,
        Shade a_Shade,
        Colour a_Tint
    )
    {
        if (a_Texture.Pixels == null)
            return;
        using SKImage image = SKImage.FromPixelCopy(
            new SKImageInfo(a_Texture.Width, a_Texture.Height, SKColorType.Rgba8888, SKAlphaType.Premul),
            a_Texture.Pixels
        );
        using SKAutoCanvasRestore inside = Enter(a_Pose);
        using SKPaint ink = Ink(a_Pose, a_Tint, a_Shade);
        SKRect at = At(a_Pose, a_Area);
        // This clip narrows the one set by Enter and ends with it.
        if (a_Round > 0)
            a_Canvas.ClipRoundRect(new(at, a_Round * a_Pose.Sharpness), antialias: true);
        // Texture coordinates become source pixels: .25 of a 200 pixel wide image is 50.
        SKRect from = new(a_From.X * image.Width, a_From.Y * image.Height, a_To.X * image.Width, a_To.Y * image.Height);
        a_Canvas.DrawImage(image, from, at, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), ink);
    }

    public void Letters(in Pose a_Pose, Vector2 a_At, TextBlock a_Text, Colour a_Colour, float a_Fat = 0, Colour? a_Only = null)
    {
        float scale = a_Pose.Sharpness;
        using SKAutoCanvasRestore inside = Enter(a_Pose);
        foreach (ref readonly Glyph glyph in a_Text.Glyphs)
        {
            // Size and thickness are scaled too, so glyphs are rasterised at their final
            // resolution. A glyph without a raster is skipped.
            if (Fonts.Letter(glyph, glyph.Size * scale, 0, a_Fat * scale) is { } raster)
            {
                DrawRaster(
                    raster,
                    (a_At.X + glyph.X) * scale,
                    (a_At.Y + glyph.Y) * scale,
                    Ink(a_Pose, a_Only ?? glyph.Colour ?? a_Colour)
                );
            }
        }
    }

    public bool BeginLayer()
    {
        a_Canvas.SaveLayer();
        return true;
    }

    public void EndLayer(float a_Alpha)
    {
        // DstIn multiplies the layer's content by this alpha, so it must come before Restore
        // merges the layer into what lies below. The alpha is expected within 0 to 1; .5 rounds to
        // 128.
        a_Canvas.DrawColor(SKColors.White.WithAlpha((byte)(a_Alpha * 255 + .5f)), SKBlendMode.DstIn);
        a_Canvas.Restore();
    }
}
