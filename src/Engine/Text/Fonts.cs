using HarfBuzzSharp;
using SkiaSharp;
using Buffer = HarfBuzzSharp.Buffer;
using Font = HarfBuzzSharp.Font;

namespace Pobbles.Engine;

/// <summary>A word as the typeface sets it: its letters with their distances, for a size of 1.</summary>
sealed record Word(ushort[] Ids, float[] Advances, float[] X, float[] Y, int[] Index, float Width);

/// <summary>The typeface in its weights. HarfBuzz shapes the words: without its kerning large letters look cheap.</summary>
public static class Fonts
{
    sealed record Face(int Weight, SKTypeface Letters, Font Shaper, Dictionary<string, Word> Words);

    static readonly List<Face> s_Faces = [];
    const int MOST_WORDS = 5000;

    static Fonts()
    {
        foreach (string file in Directory.GetFiles(Folders.BuiltIn + "/Fonts", "*.ttf").Order(StringComparer.Ordinal))
            Guard.Run(() => Load(file), file);
        if (s_Faces.Count == 0)
            throw new InvalidDataException($"No typeface can be read in {Folders.BuiltIn}/Fonts.");
    }

    /// <summary>The file's name ends in its weight: Baloo2_700Bold.</summary>
    static void Load(string a_File)
    {
        int weight = int.Parse(Path.GetFileNameWithoutExtension(a_File).Split('_')[^1].AsSpan(0, 3));
        SKTypeface letters = SKTypeface.FromFile(a_File) ?? throw new AssetException("This is no typeface.");
        Font shaper = new(new HarfBuzzSharp.Face(Blob.FromFile(a_File), 0));
        shaper.SetFunctionsOpenType();
        shaper.SetScale(1000, 1000);
        s_Faces.Add(new(weight, letters, shaper, []));
    }

    /// <summary>The face whose weight is nearest.</summary>
    internal static byte Nearest(int a_Weight)
    {
        int best = 0;
        for (int i = 1; i < s_Faces.Count; i++)
        {
            if (Math.Abs(s_Faces[i].Weight - a_Weight) < Math.Abs(s_Faces[best].Weight - a_Weight))
                best = i;
        }

        return (byte)best;
    }

    internal static Word Shape(byte a_Face, string a_Word)
    {
        Face face = s_Faces[a_Face];
        if (face.Words.TryGetValue(a_Word, out Word? known))
            return known;
        if (face.Words.Count > MOST_WORDS)
            face.Words.Clear();
        using Buffer buffer = new();
        buffer.AddUtf16(a_Word);
        buffer.GuessSegmentProperties();
        face.Shaper.Shape(buffer);
        GlyphInfo[] letters = buffer.GlyphInfos;
        GlyphPosition[] places = buffer.GlyphPositions;
        return face.Words[a_Word] = new(
            [.. letters.Select(g => (ushort)g.Codepoint)],
            [.. places.Select(p => p.XAdvance / 1000f)],
            [.. places.Select(p => p.XOffset / 1000f)],
            [.. places.Select(p => p.YOffset / 1000f)],
            [.. letters.Select(g => (int)g.Cluster)],
            places.Sum(p => p.XAdvance) / 1000f
        );
    }

    /// <summary>
    /// A letter as a white shape of so many pixels, a quarter of a pixel further right with each phase.
    /// Fat above 0 widens it by so many pixels for an outline; below 0 it blurs it for a shadow.
    /// </summary>
    public static Raster? Letter(in Glyph a_Glyph, float a_Pixels, int a_Phase, float a_Fat)
    {
        using SKFont font = new(s_Faces[a_Glyph.Face].Letters, a_Pixels)
        {
            Subpixel = true,
            Hinting = SKFontHinting.None,
            LinearMetrics = true,
            SkewX = a_Glyph.Slanted ? -.2f : 0,
        };
        SKPath path = font.GetGlyphPath(a_Glyph.Id);
        if (path == null || path.IsEmpty)
            return null;
        SKRect bounds = path.Bounds;
        float margin = MathF.Abs(a_Fat) * (a_Fat < 0 ? 3 : 1) + 1;
        int left = (int)MathF.Floor(bounds.Left - margin),
            top = (int)MathF.Floor(bounds.Top - margin);
        int width = (int)MathF.Ceiling(bounds.Right + margin) + 1 - left,
            height = (int)MathF.Ceiling(bounds.Bottom + margin) - top;
        return new(
            width,
            height,
            left,
            top,
            a_Canvas =>
            {
                using SKPaint paint = new() { Color = SKColors.White, IsAntialias = true };
                if (a_Fat > 0)
                {
                    (paint.Style, paint.StrokeWidth, paint.StrokeJoin) = (
                        SKPaintStyle.StrokeAndFill,
                        a_Fat * 2,
                        SKStrokeJoin.Round
                    );
                }

                if (a_Fat < 0)
                    paint.MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, -a_Fat);
                a_Canvas.Translate(-left + a_Phase / 4f, -top);
                a_Canvas.DrawPath(path, paint);
                path.Dispose();
            }
        );
    }
}
