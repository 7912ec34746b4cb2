namespace Pobbles.Desktop;

/// <summary>Caches rasterised sprites and glyphs, each at the exact size at which it is shown.</summary>
sealed class SpriteStore(Atlas a_Atlas)
{
    /// <summary>A sprite with a larger area, in canvas units, gets its own texture instead of space in the atlas.</summary>
    const int MAX_ATLAS_AREA = 160 * 160;

    readonly record struct PartKey(Drawing Drawing, string Family, float Radius, float Scale);

    readonly record struct WholeKey(Drawing Drawing, string Family, int Width, int Height, float Round, bool Extended);

    readonly record struct LetterKey(ushort Id, byte Face, bool Slanted, int Pixels, int Fat);

    readonly Dictionary<PartKey, Sprite> m_Parts = [];
    readonly Dictionary<WholeKey, Sprite> m_Wholes = [];
    readonly Dictionary<LetterKey, Sprite> m_Letters = [];
    readonly Dictionary<(Drawing, string, int, int), LargePicture> m_Large = [];
    int m_Generation;

    /// <summary>A small white square for drawing solid rectangles.</summary>
    public Sprite White { get; private set; } = Sprite.Nothing;

    public void Begin()
    {
        if (m_Generation == a_Atlas.Generation && White != Sprite.Nothing)
            return;
        m_Generation = a_Atlas.Generation;
        m_Parts.Clear();
        m_Wholes.Clear();
        m_Letters.Clear();
        White = a_Atlas.Add(new(2, 2, 0, 0, static c => c.Clear(SkiaSharp.SKColors.White)));
    }

    public Sprite Part(Drawing a_Drawing, string a_Family, float a_Radius, float a_Scale)
    {
        PartKey key = new(a_Drawing, a_Family, a_Radius, a_Scale);
        if (m_Parts.TryGetValue(key, out Sprite? known))
            return known;
        Sprite sprite = a_Atlas.Add(a_Drawing.Corners(a_Family, a_Radius, a_Scale, out PartSize size));
        if (sprite != Sprite.Nothing)
        {
            sprite.Part = size;
            sprite.Hollow = a_Drawing.Hollow;
        }
        return m_Parts[key] = sprite;
    }

    /// <summary>
    /// Returns the drawing at a size in pixels. Null if the size is empty or a large sprite is still being rasterised.
    /// </summary>
    public Sprite? Whole(Drawing a_Drawing, string a_Family, int a_Width, int a_Height, float a_Round, bool a_Extended)
    {
        if (a_Width <= 0 || a_Height <= 0)
            return null;
        int width = (int)(a_Width / Interface.Scale + .5f),
            height = (int)(a_Height / Interface.Scale + .5f);
        // The size is part of the key, because one drawing may be shown at two large sizes.
        if (width * height > MAX_ATLAS_AREA || !Atlas.Fits(a_Width, a_Height))
            return Large(a_Drawing, a_Family, width, height).At(a_Width, a_Height, a_Round, a_Extended);
        WholeKey key = new(a_Drawing, a_Family, a_Width, a_Height, a_Round, a_Extended);
        return m_Wholes.TryGetValue(key, out Sprite? known)
            ? known
            : m_Wholes[key] = a_Atlas.Add(a_Drawing.Whole(a_Family, a_Width, a_Height, a_Round, a_Extended));
    }

    LargePicture Large(Drawing a_Drawing, string a_Family, int a_Width, int a_Height)
    {
        (Drawing a_Drawing, string a_Family, int a_Width, int a_Height) key = (a_Drawing, a_Family, a_Width, a_Height);
        return m_Large.TryGetValue(key, out LargePicture? known) ? known : m_Large[key] = new(a_Drawing, a_Family);
    }

    public Sprite Letter(in Glyph a_Glyph, float a_Pixels, int a_Phase, float a_Fat)
    {
        LetterKey key = new(
            a_Glyph.Id,
            a_Glyph.Face,
            a_Glyph.Slanted,
            (int)MathF.Round(a_Pixels * 8) << 2 | a_Phase,
            (int)MathF.Round(a_Fat * 8)
        );
        if (m_Letters.TryGetValue(key, out Sprite? known))
            return known;
        return m_Letters[key] = Fonts.Letter(a_Glyph, a_Pixels, a_Phase, a_Fat) is { } raster
            ? a_Atlas.Add(raster)
            : Sprite.Nothing;
    }

    /// <summary>True when no large sprite is still being rasterised.</summary>
    public bool Ready => m_Large.Values.All(p => p.Ready);
    public long LargeBytes => m_Large.Values.Sum(p => p.Bytes);

    /// <summary>Frees the large sprites that have not been drawn for a while.</summary>
    public void Sweep()
    {
        foreach (((Drawing, string, int, int) key, LargePicture? picture) in m_Large)
        {
            if (picture.Unneeded)
            {
                picture.Free();
                m_Large.Remove(key);
            }
        }
    }
}
