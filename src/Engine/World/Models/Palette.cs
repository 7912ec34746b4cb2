using System.Globalization;
using System.Numerics;

namespace Pobbles.Engine;

/// <summary>
/// Named colours, so that one model can have several looks. <c>Wood-20</c> is a darker <c>Wood</c>, <c>Wood+20</c> a lighter one,
/// and <c>Leaf/Sand</c> an even mix.
/// </summary>
public sealed class Palette
{
    readonly Dictionary<string, Vector3> m_Colours;
    readonly Palette? m_Base;

    Palette(string a_Name, Palette? a_Base, Dictionary<string, Vector3> a_Colours)
    {
        Name = a_Name;
        m_Base = a_Base;
        m_Colours = a_Colours;
    }

    public string Name { get; }

    /// <summary>Creates an empty palette that overrides this one. Within it, the first definition of a name wins.</summary>
    internal Palette Over() => new(Name, this, []);

    internal void Add(string a_Name, Vector3 a_Colour) => m_Colours.TryAdd(a_Name, a_Colour);

    bool Find(string a_Name, out Vector3 a_Colour) =>
        m_Colours.TryGetValue(a_Name, out a_Colour) || m_Base != null && m_Base.Find(a_Name, out a_Colour);

    /// <summary>Evaluates a colour expression. Throws a FormatException if it is invalid.</summary>
    public Vector3 Colour(string a_Word)
    {
        int slash = a_Word.IndexOf('/');
        if (slash > 0)
            return Vector3.Lerp(Colour(a_Word[..slash]), Colour(a_Word[(slash + 1)..]), .5f);
        int cut = a_Word.AsSpan().LastIndexOfAny('+', '-');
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
        if (a_Word.Length != 7)
            return false;
        if (!uint.TryParse(a_Word.AsSpan(1), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint value))
            return false;

        a_Colour = new Vector3(value >> 16 & 255, value >> 8 & 255, value & 255) / 255;
        return true;
    }

    /// <summary>Parses palettes. Each has a name and an optional ": Base", followed by pairs of name and colour.</summary>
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
