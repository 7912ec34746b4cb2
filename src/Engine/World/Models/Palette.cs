using System.Globalization;
using System.Numerics;

namespace Pobbles.Engine;

/// <summary>Colours by name, so that one model serves several looks: <c>Wood</c>, <c>Wood-20</c> darker, <c>Wood+20</c> lighter, <c>Leaf/Sand</c> half and half.</summary>
public sealed class Palette
{
    readonly Dictionary<string, Vector3> m_Colours;
    readonly Palette? m_Base;

    Palette(string a_Name, Palette? a_Base, Dictionary<string, Vector3> a_Colours) =>
        (Name, m_Base, m_Colours) = (a_Name, a_Base, a_Colours);

    public string Name { get; }

    /// <summary>A palette of one's own on top of this one; what it names first wins.</summary>
    internal Palette Over() => new(Name, this, []);

    internal void Add(string a_Name, Vector3 a_Colour) => m_Colours.TryAdd(a_Name, a_Colour);

    bool Find(string a_Name, out Vector3 a_Colour) =>
        m_Colours.TryGetValue(a_Name, out a_Colour) || m_Base != null && m_Base.Find(a_Name, out a_Colour);

    /// <summary>The colour that a word stands for.</summary>
    public Vector3 Colour(string a_Word)
    {
        if (a_Word.IndexOf('/') is > 0 and int half)
            return Vector3.Lerp(Colour(a_Word[..half]), Colour(a_Word[(half + 1)..]), .5f);
        int cut = a_Word.LastIndexOfAny(['+', '-']);
        float change = 0;
        string name = a_Word;
        if (cut > 0)
        {
            if (!float.TryParse(a_Word[cut..], NumberStyles.Float, CultureInfo.InvariantCulture, out change))
                throw new FormatException($"expected a number after the sign in '{a_Word}'");
            name = a_Word[..cut];
        }
        if (!(name.StartsWith('#') ? Hex(name, out Vector3 colour) : Find(name, out colour)))
        {
            throw new FormatException(
                $"no colour '{name}' in {Name}; expected #RRGGBB or one of {string.Join(", ", Names.Order())}"
            );
        }

        return change >= 0 ? Shading.Lighter(colour, change / 100) : Shading.Darker(colour, -change / 100);
    }

    public IEnumerable<string> Names => m_Base == null ? m_Colours.Keys : m_Colours.Keys.Union(m_Base.Names);

    static bool Hex(string a_Word, out Vector3 a_Colour)
    {
        a_Colour = default;
        if (
            a_Word.Length != 7
            || !uint.TryParse(a_Word.AsSpan(1), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint value)
        )
        {
            return false;
        }

        a_Colour = new Vector3(value >> 16 & 255, value >> 8 & 255, value & 255) / 255;
        return true;
    }

    /// <summary>Reads palettes: a name and perhaps ": Base", then names and colours in turn.</summary>
    public static Dictionary<string, Palette> Read(string a_File, string a_Text)
    {
        Dictionary<string, Palette> palettes = new();
        foreach (TextEntry entry in TextEntry.Read(a_File, a_Text))
        {
            Palette? basis = null;
            if (entry.Head.Take(":") && !palettes.TryGetValue(entry.Head.Next("a palette"), out basis))
                throw entry.Head.Error("expected a palette that stands above");
            Palette palette = palettes[entry.Name] = new(entry.Name, basis, []);
            foreach (Words line in entry.Lines)
            {
                while (!line.End)
                {
                    string name = line.Next("a name"),
                        colour = line.Next("a colour");
                    try
                    {
                        palette.Add(name, palette.Colour(colour));
                    }
                    catch (FormatException e)
                    {
                        throw line.Error(e.Message);
                    }
                }
            }
        }
        return palettes;
    }
}
