/*
 * Turns the XML of questions into materials to display and into input formats for fraction blanks.
 * Parse bounds size and depth before it builds a tree, and Child, Value and WholeNumber read
 * required parts of that tree. CreateMaterialListFromNode hands each element to AddText or
 * AddImage, or makes a video material itself. getAnsFracRepString takes markup embedded in an
 * image's attribute, runs it through Parse as well, and flattens it with parseMathML.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;

namespace Pobbles.Game;

/// <summary>
/// Reads the XML of question packages. The input is untrusted: anything missing or malformed throws <see
/// cref="InvalidDataException"/>.
/// </summary>
static partial class QuestionXml
{
    /// <summary>
    /// The reader throws an XmlException beyond this many characters, which Parse converts.
    /// </summary>
    const int MAX_CHARACTERS = 20_000_000;
    const int MAX_DEPTH = 100;

    public static XDocument Parse(string a_Text)
    {
        // Dropping whitespace between elements matters to parseMathML, which takes the first two
        // child nodes of a fraction as its parts. Without a resolver, no external resources are
        // fetched.
        XmlReaderSettings settings = new()
        {
            DtdProcessing = DtdProcessing.Ignore,
            XmlResolver = null,
            MaxCharactersInDocument = MAX_CHARACTERS,
            IgnoreWhitespace = true,
        };
        // A reader only moves forward, so each of the two passes opens its own. A byte order mark
        // left in the string would count as text before the root element and make the XML invalid.
        XmlReader Open() => XmlReader.Create(new StringReader(a_Text.TrimStart('\uFEFF')), settings);
        try
        {
            // Check the depth first: nested elements are read recursively, and a stack overflow cannot be caught.
            using XmlReader depthReader = Open();
            while (depthReader.Read())
            {
                // The root has depth 0, so depth 100 still passes and 101 throws. This exception
                // is not an XmlException and leaves the method unchanged by the catch below.
                if (depthReader.Depth > MAX_DEPTH)
                    throw new InvalidDataException($"Elements are nested more than {MAX_DEPTH} deep.");
            }
            using XmlReader reader = Open();
            return XDocument.Load(reader);
        }
        catch (XmlException error)
        {
            throw new InvalidDataException("This is not XML: " + error.Message, error);
        }
    }

    /// <summary>
    /// Looks at direct children only and takes the first of that name.
    /// </summary>
    public static XElement Child(this XElement a_Element, string a_Name) =>
        a_Element.Element(a_Name) ?? throw new InvalidDataException($"[{a_Element.Name}] has no element [{a_Name}].");

    public static string Value(this XElement a_Element, string a_Attribute) =>
        a_Element.Attribute(a_Attribute)?.Value
        ?? throw new InvalidDataException($"[{a_Element.Name}] has no attribute [{a_Attribute}].");

    /// <summary>
    /// Surrounding whitespace and a leading sign are accepted, so " -3 " gives -3. "3.5", an empty
    /// element or a number too large for an int throws.
    /// </summary>
    public static int WholeNumber(this XElement a_Element) =>
        int.TryParse(a_Element.Value, NumberStyles.Integer, CultureInfo.InvariantCulture, out int number)
            ? number
            : throw new InvalidDataException($"[{a_Element.Name}] must be an integer, but is [{a_Element.Value}].");

    /// <summary>Returns the list's materials in document order, or null if there are none.</summary>
    public static ScolaQuestionMaterial[]? CreateMaterialListFromNode(XElement? a_List)
    {
        List<ScolaQuestionMaterial> materials = [];
        foreach (XElement element in a_List?.Elements() ?? [])
        {
            // An element of unknown name is logged and skipped, so the rest of the list still
            // loads.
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

    /// <summary>
    /// Adds one material per piece of a word between style tags. Styles carry over from word to
    /// word but start afresh in each element. The word "big" inside its own b tags splits into
    /// empty, tag, big, tag, empty, and so adds three materials, of which only the middle one is
    /// bold. With a_Emphasis they are all bold, whatever the tags say.
    /// </summary>
    static void AddText(XElement a_Element, bool a_Emphasis, List<ScolaQuestionMaterial> a_Materials)
    {
        // Only a leading text or CDATA node counts. An element that is empty or starts with a
        // child element throws.
        string html = (a_Element.FirstNode as XText)?.Value ?? throw new InvalidDataException($"[{a_Element.Name}] has no text.");
        bool bold = false;
        bool italic = false;
        bool subscript = false;
        bool superscript = false;
        string colour = "";
        // Non-breaking spaces become ordinary ones so that they separate words too.
        string text = HelperFunctions.StripTagsFromString(html).Replace('\u00A0', ' ');
        foreach (string word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            // The pattern has a capture group, so Split keeps the tags: they are at the odd indices.
            foreach ((int index, string piece) in StyleTag().Split(word).Index())
            {
                if (index % 2 == 0)
                {
                    a_Materials.Add(
                        new ScolaQuestionTextMaterial(
                            WrapInColourTags(piece, ref colour),
                            bold || a_Emphasis,
                            italic,
                            subscript,
                            superscript
                        )
                    );
                    continue;
                }
                // StyleTag matched this piece, so it has at least three characters, and a slash in
                // second place marks a closing tag.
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

    /// <summary>
    /// Wraps a word in its own colour tags, because a colour can span several words but each word is drawn separately.
    /// <paramref name="a_Colour"/> carries the open tag from one word to the next.
    /// </summary>
    static string WrapInColourTags(string a_Piece, ref string a_Colour)
    {
        // Uses the colour open before this piece; the loop below then works out the one open after
        // it. If a colour opens at the first of three words and closes after the third, the first
        // word gains a closing tag, the second both tags and the third an opening tag.
        string text = a_Piece == "" ? a_Piece : a_Colour + a_Piece;
        foreach (string tag in ColourTag().Matches(a_Piece).Select(a_Match => a_Match.Value))
            a_Colour = tag == "</color>" ? "" : tag;
        return a_Colour == "" || text == "" ? text : text + "</color>";
    }

    /// <summary>
    /// An image with an answer fraction but no fraction of its own is not added as a picture;
    /// getAnsFracRepString reads its format instead. The attributes read here must be present,
    /// though the two for fractions may be empty.
    /// </summary>
    static void AddImage(XElement a_Element, List<ScolaQuestionMaterial> a_Materials)
    {
        string uri = a_Element.Value("uri");
        int width = Size(a_Element.Value("width"));
        int height = Size(a_Element.Value("height"));
        if (a_Element.Value("fractionxml") != "" || a_Element.Value("ans_fracxml") == "")
            a_Materials.Add(new ScolaQuestionImageMaterial(uri, width * 2, height * 2));
    }

    /// <summary>
    /// Applies before AddImage doubles the size, so a material measures at most 8192 each way.
    /// </summary>
    const int MAX_IMAGE_SIZE = 4096;

    /// <summary>
    /// Unlike WholeNumber this does not throw: "120px" gives 120, "-5" gives 0, and "12.5" or an
    /// empty text gives 1.
    /// </summary>
    static int Size(string a_Text) =>
        int.TryParse(a_Text.Replace("px", ""), NumberStyles.Integer, CultureInfo.InvariantCulture, out int size)
            ? Math.Clamp(size, 0, MAX_IMAGE_SIZE)
            : 1;

    /// <summary>Returns the input format of a fraction blank, such as "?/?", or "" if the material has none.</summary>
    public static string getAnsFracRepString(XElement? a_Material)
    {
        // When several images carry an answer fraction, the last one counts.
        string? source = a_Material
            ?.Elements("matimage")
            .Select(a_Image => a_Image.Value("ans_fracxml"))
            .LastOrDefault(a_Source => a_Source != "");
        // The attribute holds percent-escaped XML. Parse applies its limits to it again, which
        // also bounds the recursion of parseMathML. A parsed document has at least a root, so
        // FirstNode is not null.
        return source == null ? "" : parseMathML(Parse(Uri.UnescapeDataString(source)).FirstNode!);
    }

    /// <summary>
    /// Flattens a node to text. A fraction of an answer row over the number 4 gives "?/4". Elements
    /// without a case of their own give an empty string, and their content is dropped.
    /// </summary>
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
                // Children after the second are ignored.
                return children.Length >= 2
                    ? $"{parseMathML(children[0])}/{parseMathML(children[1])}"
                    : throw new InvalidDataException("A fraction needs two parts.");
            // An answer row becomes one question mark whatever it contains. A row without the
            // is_answer attribute throws, and one with another value is read as a plain group
            // below.
            case "mrow" when element.Value("is_answer") == "true":
                return "?";
            case "mrow" or "math":
                // A slash separates a fraction from what precedes it, so the number 2 followed by
                // a fraction of two blanks gives "2/?/?".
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
