using System.Collections.Concurrent;
using System.Globalization;
using System.Xml.Linq;

namespace Pobbles.Engine;

/// <summary>
/// The palette and text styles from Look.xml. A colour family has a face colour and, for buttons, also colours for the lip
/// (bottom edge), the highlight and the text.
/// </summary>
public static class Look
{
    static readonly Dictionary<string, Dictionary<string, string>> s_Families = new(StringComparer.OrdinalIgnoreCase);
    static readonly Dictionary<string, TextStyle> s_Styles = [];

    /// <summary>Concurrent because sprites are rasterised on several threads.</summary>
    static readonly ConcurrentDictionary<string, Colour?> s_Colours = [];

    static Look()
    {
        string file = Folders.BuiltIn + "/Look.xml";
        Guard.Run(() => Read(XDocument.Load(file).Root!), file);
    }

    public static IEnumerable<string> Families => s_Families.Keys;
    public static IReadOnlyDictionary<string, TextStyle> Styles => s_Styles;

    /// <summary>Returns the named style. An unknown name logs an error and returns the default style.</summary>
    public static TextStyle Style(string a_Name)
    {
        if (s_Styles.TryGetValue(a_Name, out TextStyle? style))
            return style;
        Log.Error($"no text style '{a_Name}'{Guess.For(a_Name, s_Styles.Keys)}");
        return s_Styles[a_Name] = new();
    }

    /// <summary>Resolves "Ink", "Blue.text" or "#2868D8". An unknown name logs an error and returns white.</summary>
    public static Colour Colour(string a_Name)
    {
        if (Find(a_Name) is { } colour)
            return colour;
        Log.Error($"no colour '{a_Name}'{Guess.For(a_Name, s_Families.Keys)}");
        s_Colours[a_Name] = Engine.Colour.White;
        return Engine.Colour.White;
    }

    /// <summary>Resolves a palette name, a hex value or an HTML colour name. Returns null if it is unknown.</summary>
    public static Colour? Find(string a_Name)
    {
        if (s_Colours.TryGetValue(a_Name, out Colour? known))
            return known;
        // Bound the cache: external text can contain any number of unknown colour names.
        if (s_Colours.Count > 2000)
            s_Colours.Clear();
        return s_Colours[a_Name] = Search(a_Name);
    }

    static Colour? Search(string a_Name)
    {
        if (Engine.Colour.TryParse(a_Name, out Colour colour))
            return colour;
        int dot = a_Name.IndexOf('.');
        string role = dot < 0 ? "face" : a_Name[(dot + 1)..];
        if (s_Families.TryGetValue(dot < 0 ? a_Name : a_Name[..dot], out Dictionary<string, string>? family))
        {
            if (family.TryGetValue(role, out string? value))
                return value == "none" ? default(Colour) : Find(value);
            return role == "text" ? Find("Ink") : null;
        }
        System.Drawing.Color web = System.Drawing.Color.FromName(a_Name);
        return web.IsKnownColor && !web.IsSystemColor ? new Colour(web.R, web.G, web.B) : null;
    }

    /// <summary>The colour of a sprite's shape with the given role in a family. Falls back to the shape's own colour.</summary>
    internal static string Paint(string a_Family, string a_Role, string a_Own)
    {
        if (a_Family == "" || a_Own == "none")
            return a_Own;
        if (s_Families.TryGetValue(a_Family, out Dictionary<string, string>? family))
            return family.GetValueOrDefault(a_Role, a_Own);
        return a_Role == "face" ? a_Family : a_Own;
    }

    static void Read(XElement a_Root)
    {
        foreach (XElement e in a_Root.Elements("Colour"))
            s_Families[(string)e.Attribute("name")!] = e.Attributes().ToDictionary(a => a.Name.LocalName, a => a.Value);
        foreach (XElement e in a_Root.Elements("Style"))
        {
            float Number(string a_Word, float a_Else) =>
                e.Attribute(a_Word) is { } given ? float.Parse(given.Value, CultureInfo.InvariantCulture) : a_Else;
            Colour Named(string a_Word) => Colour((string?)e.Attribute(a_Word) ?? "Ink");
            s_Styles[(string)e.Attribute("name")!] = new()
            {
                Size = Number("size", 21),
                Weight = (int)Number("weight", 700),
                Line = Number("line", 1.2f),
                Colour = Named("colour"),
                Outline = Number("outline", 0),
                OutlineColour = Named("outlineColour"),
                Shadow = Number("shadow", 0),
            };
        }
    }
}
