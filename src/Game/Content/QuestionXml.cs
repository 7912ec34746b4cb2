using System.Globalization;
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;

namespace Pobbles.Game;

/// <summary>Reads the XML of question packages, which come from outside: whatever is missing or broken ends the read with <see cref="InvalidDataException"/>.</summary>
static partial class QuestionXml
{
    const int MOST_CHARACTERS = 20_000_000;
    const int DEEPEST = 100;

    public static XDocument Parse(string a_Text)
    {
        XmlReaderSettings settings = new()
        {
            DtdProcessing = DtdProcessing.Ignore,
            XmlResolver = null,
            MaxCharactersInDocument = MOST_CHARACTERS,
            IgnoreWhitespace = true,
        };
        XmlReader Open() => XmlReader.Create(new StringReader(a_Text.TrimStart('\uFEFF')), settings);
        try
        {
            // Whoever reads nested elements calls itself, and an overflowing stack ends the program.
            using XmlReader scout = Open();
            while (scout.Read())
            {
                if (scout.Depth > DEEPEST)
                    throw new InvalidDataException($"Elements lie at most {DEEPEST} deep.");
            }
            using XmlReader reader = Open();
            return XDocument.Load(reader);
        }
        catch (XmlException error)
        {
            throw new InvalidDataException("This is not XML: " + error.Message, error);
        }
    }

    public static XElement Child(this XElement a_Element, string a_Name) =>
        a_Element.Element(a_Name) ?? throw new InvalidDataException($"[{a_Element.Name}] has no element [{a_Name}].");

    public static string Value(this XElement a_Element, string a_Attribute) =>
        a_Element.Attribute(a_Attribute)?.Value
        ?? throw new InvalidDataException($"[{a_Element.Name}] has no attribute [{a_Attribute}].");

    public static int WholeNumber(this XElement a_Element) =>
        int.TryParse(a_Element.Value, NumberStyles.Integer, CultureInfo.InvariantCulture, out int number)
            ? number
            : throw new InvalidDataException($"[{a_Element.Name}] holds no whole number but [{a_Element.Value}].");

    /// <summary>The materials of a list in order, or none.</summary>
    public static ScolaQuestionMaterial[]? CreateMaterialListFromNode(XElement? a_List)
    {
        List<ScolaQuestionMaterial> materials = [];
        foreach (XElement element in a_List?.Elements() ?? [])
        {
            string name = element.Name.LocalName;
            if (name.ToLowerInvariant() is "mattext" or "matemtext")
                AddText(element, name.Equals("matemtext", StringComparison.OrdinalIgnoreCase), materials);
            else if (name == "matimage")
                AddImage(element, materials);
            else if (name.Equals("matvideo", StringComparison.OrdinalIgnoreCase))
                materials.Add(new ScolaQuestionMaterial_Video(element.Value("vdosrc")));
            else
                Log.Error("Trying to create question material but encountered unknown material type: " + name);
        }
        return materials.Count == 0 ? null : [.. materials];
    }

    static void AddText(XElement a_Element, bool a_Emphasis, List<ScolaQuestionMaterial> a_Materials)
    {
        string html = (a_Element.FirstNode as XText)?.Value ?? throw new InvalidDataException($"[{a_Element.Name}] has no text.");
        (bool bold, bool italic, bool subscript, bool superscript, string colour) = (false, false, false, false, "");
        foreach (
            string word in HelperFunctions
                .StripTagsFromString(html)
                .Replace('\u00A0', ' ')
                .Split(' ', StringSplitOptions.RemoveEmptyEntries)
        )
        {
            // Odd pieces are the tags, which a split by a group keeps.
            foreach ((int index, string piece) in StyleTag().Split(word).Index())
            {
                if (index % 2 == 0)
                {
                    a_Materials.Add(
                        new ScolaQuestionTextMaterial(
                            InColour(piece, ref colour),
                            bold || a_Emphasis,
                            italic,
                            subscript,
                            superscript
                        )
                    );
                    continue;
                }
                bool on = piece[1] != '/';
                switch (piece.Trim('<', '/', '>'))
                {
                    case "b":
                        bold = on;
                        break;
                    case "i":
                        italic = on;
                        break;
                    case "sub":
                        subscript = on;
                        break;
                    case "sup":
                        superscript = on;
                        break;
                }
            }
        }
    }

    /// <summary>A colour goes on from word to word, but each word is drawn by itself and needs tags of its own.</summary>
    static string InColour(string a_Piece, ref string a_Colour)
    {
        string text = a_Piece == "" ? a_Piece : a_Colour + a_Piece;
        foreach (string tag in ColourTag().Matches(a_Piece).Select(a_Match => a_Match.Value))
            a_Colour = tag == "</color>" ? "" : tag;
        return a_Colour == "" || text == "" ? text : text + "</color>";
    }

    static void AddImage(XElement a_Element, List<ScolaQuestionMaterial> a_Materials)
    {
        (string uri, int width, int height) = (
            a_Element.Value("uri"),
            Size(a_Element.Value("width")),
            Size(a_Element.Value("height"))
        );
        if (a_Element.Value("fractionxml") != "" || a_Element.Value("ans_fracxml") == "")
            a_Materials.Add(new ScolaQuestionImageMaterial(uri, width * 2, height * 2));
    }

    const int LARGEST_SIZE = 4096;

    static int Size(string a_Text) =>
        int.TryParse(a_Text.Replace("px", ""), NumberStyles.Integer, CultureInfo.InvariantCulture, out int size)
            ? Math.Clamp(size, 0, LARGEST_SIZE)
            : 1;

    /// <summary>The template of a blank that is answered with a fraction, or empty text.</summary>
    public static string getAnsFracRepString(XElement? a_Material)
    {
        string? source = a_Material
            ?.Elements("matimage")
            .Select(a_Image => a_Image.Value("ans_fracxml"))
            .LastOrDefault(a_Source => a_Source != "");
        return source == null ? "" : parseMathML(Parse(Uri.UnescapeDataString(source)).FirstNode!);
    }

    static string parseMathML(XNode a_Node)
    {
        if (a_Node is not XElement element)
            return (a_Node as XText)?.Value ?? "";
        XNode[] children = [.. element.Nodes()];
        switch (element.Name.LocalName)
        {
            case "mfenced":
                return string.Join(",", children.Select(parseMathML));
            case "mfrac":
                return children.Length >= 2
                    ? $"{parseMathML(children[0])}/{parseMathML(children[1])}"
                    : throw new InvalidDataException("A fraction needs two parts.");
            case "mrow" when element.Value("is_answer") == "true":
                return "?";
            case "mrow" or "math":
                return string.Concat(
                    children.Select(
                        (a_Child, a_Index) =>
                            (a_Index > 0 && a_Child is XElement { Name.LocalName: "mfrac" } ? "/" : "") + parseMathML(a_Child)
                    )
                );
            case "mn":
                return (element.FirstNode as XText)?.Value ?? "";
            default:
                return "";
        }
    }

    [GeneratedRegex("(</?(?:sub|sup|b|i)>)")]
    private static partial Regex StyleTag();

    [GeneratedRegex("</?color[^>]*>")]
    private static partial Regex ColourTag();
}
