using HarfBuzzSharp;
using SkiaSharp;
using Buffer = HarfBuzzSharp.Buffer;
using Font = HarfBuzzSharp.Font;

namespace Pobbles.Engine;

/// <summary>A shaped word: its glyphs with their advances and offsets, at font size 1.</summary>
sealed record Word(ushort[] Ids, float[] Advances, float[] X, float[] Y, int[] Index, float Width);

/// <summary>The game's typeface in all its weights. Words are shaped by HarfBuzz, because large text needs kerning.</summary>
public static class Fonts
{
    sealed record Face(int Weight, SKTypeface Typeface, Font Shaper, Dictionary<string, Word> Words);

    static readonly List<Face> s_Faces = [];
    const int MAX_CACHED_WORDS = 5000;

    static Fonts()
    {
        foreach (string file in Directory.GetFiles(Folders.BuiltIn + "/Fonts", "*.ttf").Order(StringComparer.Ordinal))
            Guard.Run(() => Load(file), file);
        if (s_Faces.Count == 0)
            throw new InvalidDataException($"No typeface can be read in {Folders.BuiltIn}/Fonts.");
    }

    /// <summary>Loads a font file. Its name must end in the weight, as in Baloo2_700Bold.</summary>
    static void Load(string a_File)
    {
        int weight = int.Parse(Path.GetFileNameWithoutExtension(a_File).Split('_')[^1].AsSpan(0, 3));
        SKTypeface letters = SKTypeface.FromFile(a_File) ?? throw new AssetException("Not a valid font file.");
        Font shaper = new(new HarfBuzzSharp.Face(DataOf(letters, a_File), 0));
        shaper.SetFunctionsOpenType();
        shaper.SetScale(1000, 1000);
        s_Faces.Add(new(weight, letters, shaper, []));
    }

    /// <summary>The font's file in memory, shared with Skia where it allows that.</summary>
    static Blob DataOf(SKTypeface a_Letters, string a_File)
    {
        SKStreamAsset stream = a_Letters.OpenStream();
        nint data = stream.GetMemoryBase();
        return data == 0 ? Blob.FromFile(a_File) : new(data, stream.Length, MemoryMode.ReadOnly, stream.Dispose);
    }

    /// <summary>The index of the face with the nearest weight.</summary>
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
        if (face.Words.Count > MAX_CACHED_WORDS)
            face.Words.Clear();
        using Buffer buffer = new();
        buffer.AddUtf16(a_Word);
        buffer.GuessSegmentProperties();
        face.Shaper.Shape(buffer);
        GlyphInfo[] letters = buffer.GlyphInfos;
        GlyphPosition[] positions = buffer.GlyphPositions;
        return face.Words[a_Word] = new(
            [.. letters.Select(g => (ushort)g.Codepoint)],
            [.. positions.Select(p => p.XAdvance / 1000f)],
            [.. positions.Select(p => p.XOffset / 1000f)],
            [.. positions.Select(p => p.YOffset / 1000f)],
            [.. letters.Select(g => (int)g.Cluster)],
            positions.Sum(p => p.XAdvance) / 1000f
        );
    }

    /// <summary>
    /// Returns a white glyph at a font size in pixels, shifted right by a_Phase quarter pixels; null for a blank glyph. A
    /// positive a_Fat widens it by that many pixels, for an outline. A negative one blurs it, for a shadow.
    /// </summary>
    public static Raster? Letter(in Glyph a_Glyph, float a_Pixels, int a_Phase, float a_Fat)
    {
        using SKFont font = new(s_Faces[a_Glyph.Face].Typeface, a_Pixels)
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
                    paint.Style = SKPaintStyle.StrokeAndFill;
                    paint.StrokeWidth = a_Fat * 2;
                    paint.StrokeJoin = SKStrokeJoin.Round;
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
