using System.Globalization;
using System.Numerics;

namespace Pobbles.Engine;

/// <summary>
/// A rectangle's placement in its parent: anchors, pivot, offset and size. 0,0 is the bottom left and y is up.
/// Templates write it as "[corner] x y width height", with x and y measured inwards from that corner or edge.
/// A size of * stretches to the opposite edge, and *-20 ends 20 units before it.
/// </summary>
public record struct Place
{
    public Vector2 AnchorMin,
        AnchorMax,
        Pivot,
        Offset,
        Size;

    /// <summary>Its weight when the free space of a row or column is divided; 0 takes none.</summary>
    public float ShareX,
        ShareY;

    /// <summary>Whether the size on this axis is the content's preferred size.</summary>
    public bool AutoX,
        AutoY;

    public static readonly Place Whole = new()
    {
        AnchorMax = Vector2.One,
        Pivot = new(.5f),
        ShareX = 1,
        ShareY = 1,
    };

    internal static readonly Dictionary<string, Vector2> Corners = new()
    {
        ["top-left"] = new(0, 1),
        ["top"] = new(.5f, 1),
        ["top-right"] = new(1, 1),
        ["left"] = new(0, .5f),
        ["centre"] = new(.5f, .5f),
        ["right"] = new(1, .5f),
        ["bottom-left"] = new(0, 0),
        ["bottom"] = new(.5f, 0),
        ["bottom-right"] = new(1, 0),
    };

    const string EXPECTED =
        "expected \"[corner] x y [width height]\" or \"fill [all | sides top-and-bottom | left top right bottom]\"";

    /// <summary>Parses a template's place and size attributes. Throws a FormatException if they are invalid.</summary>
    public static Place Parse(string a_Place, string a_Size = "")
    {
        if (s_Cache.TryGetValue((a_Place, a_Size), out Place known))
            return known;
        if (s_Cache.Count > MAX_CACHED)
            s_Cache.Clear();
        return s_Cache[(a_Place, a_Size)] = Read(a_Place, a_Size);
    }

    /// <summary>Caches parsed values, because every row of a list repeats the same ones.</summary>
    static readonly Dictionary<(string, string), Place> s_Cache = [];
    const int MAX_CACHED = 3000;

    static Place Read(string a_Place, string a_Size)
    {
        List<string> words = Words(a_Place);
        if (words.Count > 0 && words[0] == "fill")
            return Fill(words);
        Vector2 corner = new(0, 1);
        if (words.Count > 0 && Corners.TryGetValue(words[0], out Vector2 named))
        {
            corner = named;
            words.RemoveAt(0);
        }
        if (words.Count is not (0 or 2 or 4))
            throw new FormatException(EXPECTED);
        Vector2 offset = words.Count > 0 ? new Vector2(Number(words[0]), Number(words[1])) : default;
        List<string> size = words.Count == 4 ? words[2..] : Words(a_Size);
        if (size.Count is not (0 or 2))
            throw new FormatException("expected size \"width height\", each a number, * or auto");
        Axis across = new(size.Count > 0 ? size[0] : "auto", offset.X, corner.X, corner.X == 1);
        Axis up = new(size.Count > 0 ? size[1] : "auto", offset.Y, corner.Y, corner.Y != 0);
        return new()
        {
            AnchorMin = new(across.Min, up.Min),
            AnchorMax = new(across.Max, up.Max),
            Pivot = new(across.Pivot, up.Pivot),
            Offset = new(across.Offset, up.Offset),
            Size = new(across.Size, up.Size),
            ShareX = across.Share,
            ShareY = up.Share,
            AutoX = across.Auto,
            AutoY = up.Auto,
        };
    }

    static Place Fill(List<string> a_Words)
    {
        float[] n = a_Words.Skip(1).Select(Number).ToArray();
        (float left, float top, float right, float bottom) = n.Length switch
        {
            0 => (0, 0, 0, 0),
            1 => (n[0], n[0], n[0], n[0]),
            2 => (n[0], n[1], n[0], n[1]),
            4 => (n[0], n[1], n[2], n[3]),
            _ => throw new FormatException(EXPECTED),
        };
        return Whole with { Size = new(-left - right, -top - bottom), Offset = new((left - right) / 2, (bottom - top) / 2) };
    }

    /// <summary>The placement along one axis.</summary>
    readonly struct Axis
    {
        public readonly float Min,
            Max,
            Pivot,
            Offset,
            Size,
            Share;
        public readonly bool Auto;

        /// <summary>
        /// <paramref name="a_Backwards"/> is true if the offset is measured in the negative direction of the axis.
        /// </summary>
        public Axis(string a_Size, float a_Near, float a_Corner, bool a_Backwards)
        {
            int sign = a_Backwards ? -1 : 1;
            Min = a_Corner;
            Max = a_Corner;
            Pivot = a_Corner;
            Offset = a_Near * sign;
            int star = a_Size.IndexOf('*');
            if (a_Size == "auto")
            {
                Auto = true;
            }
            else if (star < 0)
            {
                Size = Number(a_Size);
            }
            else
            {
                float far = star + 1 < a_Size.Length ? -Number(a_Size[(star + 1)..]) : 0;
                Min = 0;
                Max = 1;
                Pivot = .5f;
                Share = star == 0 ? 1 : Number(a_Size[..star]);
                Size = -a_Near - far;
                Offset = (a_Near - far) / 2 * sign;
            }
        }
    }

    static List<string> Words(string a_Text) => [.. a_Text.Split(' ', StringSplitOptions.RemoveEmptyEntries)];

    static float Number(string a_Word) =>
        float.TryParse(a_Word, NumberStyles.Float, CultureInfo.InvariantCulture, out float f)
            ? f
            : throw new FormatException($"'{a_Word}' is not a number; {EXPECTED}");

    /// <summary>Computes the area within the parent's area. <paramref name="a_Want"/> is the size for auto axes.</summary>
    internal readonly Area In(in Area a_Parent, Vector2 a_Want)
    {
        Vector2 span = AnchorMax - AnchorMin;
        float width = AutoX ? a_Want.X : span.X * a_Parent.Width + Size.X,
            height = AutoY ? a_Want.Y : span.Y * a_Parent.Height + Size.Y;
        float x = (AnchorMin.X + span.X * Pivot.X) * a_Parent.Width + Offset.X - Pivot.X * width,
            y = (AnchorMin.Y + span.Y * Pivot.Y) * a_Parent.Height + Offset.Y - Pivot.Y * height;
        return new(a_Parent.X + x, a_Parent.Bottom - y - height, width, height);
    }
}
