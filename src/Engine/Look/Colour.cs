using System.Globalization;

namespace Pobbles.Engine;

/// <summary>An RGBA colour with 8 bits per channel.</summary>
public readonly record struct Colour(byte R, byte G, byte B, byte A = 255)
{
    public static readonly Colour White = new(255, 255, 255);

    /// <summary>Parses "#RRGGBB" or "#RRGGBBAA".</summary>
    public static bool TryParse(string a_Text, out Colour a_Colour)
    {
        a_Colour = default;
        if (a_Text.Length is not (7 or 9) || a_Text[0] != '#')
            return false;
        if (!uint.TryParse(a_Text.AsSpan(1), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint value))
            return false;

        if (a_Text.Length == 7)
            value = value << 8 | 255;
        a_Colour = new((byte)(value >> 24), (byte)(value >> 16), (byte)(value >> 8), (byte)value);
        return true;
    }

    /// <summary>Interpolates linearly. A share outside 0 to 1 extrapolates, with each channel clamped.</summary>
    public static Colour Mix(Colour a_From, Colour a_To, float a_Share)
    {
        byte One(byte a_Start, byte a_End) => (byte)Math.Clamp(a_Start + (a_End - a_Start) * a_Share + .5f, 0, 255);
        return new(One(a_From.R, a_To.R), One(a_From.G, a_To.G), One(a_From.B, a_To.B), One(a_From.A, a_To.A));
    }

    public Colour WithAlpha(float a_Alpha) => this with { A = (byte)(Math.Clamp(a_Alpha, 0, 1) * 255 + .5f) };

    /// <summary>"#RRGGBB", without alpha.</summary>
    public string Hex => $"#{R:X2}{G:X2}{B:X2}";
}

/// <summary>How an image is coloured: unchanged, in greyscale, or as a flat silhouette.</summary>
public enum Shade
{
    Normal,
    Grey,
    Silhouette,
}
