/*
 * Parses the XML of a scene or template into a tree of nodes that TemplateBuilder expands. Read
 * loads the document, lets Convert copy it element by element, and then works out which attributes
 * of the root are parameters. Inline text and lower-case markup end up in the "text" attribute of
 * the element around them.
 */
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;

namespace Pobbles.Engine;

/// <summary>
/// An element of a scene or template file. Child elements with an upper-case name are objects; all other content is text.
/// </summary>
sealed partial record TemplateNode(
    string Tag,
    Dictionary<string, string> Attributes,
    List<TemplateNode> Children,
    string File,
    int Line
)
{
    /// <summary>For a root element: the attributes that the file uses as {parameters}.</summary>
    public HashSet<string> Parameters { get; } = [];

    /// <summary>The element's original tag before template expansion, for error messages.</summary>
    public string? OriginalTag { get; init; }
    /// <summary>
    /// Computed on each call, so a copy made with another File and Line reports its new position,
    /// for example "Menu.xml(12)".
    /// </summary>
    public string Place => $"{File}({Line})";

    public static TemplateNode Read(string a_File, string a_Text)
    {
        string file = Path.GetFileName(a_File);
        try
        {
            using XmlReader reader = XmlReader.Create(new StringReader(a_Text), new() { DtdProcessing = DtdProcessing.Prohibit });
            // SetLineInfo is needed for the line numbers that Convert stores. PreserveWhitespace
            // keeps a space that stands alone between two inline tags.
            TemplateNode root = Convert(
                XDocument.Load(reader, LoadOptions.SetLineInfo | LoadOptions.PreserveWhitespace).Root!,
                file
            );
            // An attribute of the root counts as a parameter if its name occurs in braces in any
            // attribute or text of the file. "parameters" can list further names, separated by
            // spaces, and is removed so that it isn't taken for an ordinary attribute.
            root.Parameters.UnionWith(root.Attributes.Keys.Where(root.Uses));
            if (root.Attributes.Remove("parameters", out string? declared))
                root.Parameters.UnionWith(declared.Split(' '));
            return root;
        }
        catch (XmlException e)
        {
            throw new AssetException(file, e.LineNumber, e.Message);
        }
    }

    /// <summary>
    /// Searches this node's values and then all descendants, so one use at any depth is enough.
    /// </summary>
    bool Uses(string a_Parameter) =>
        Attributes.Values.Any(v => v.Contains($"{{{a_Parameter}}}")) || Children.Any(c => c.Uses(a_Parameter));

    static TemplateNode Convert(XElement a_Element, string a_File)
    {
        TemplateNode node = new(
            a_Element.Name.LocalName,
            a_Element.Attributes().ToDictionary(a => a.Name.LocalName, a => a.Value),
            [],
            a_File,
            ((IXmlLineInfo)a_Element).LineNumber
        );
        string text = "";
        foreach (XNode inner in a_Element.Nodes())
        {
            // Lower-case elements such as <b> are put back into the text as markup. XML comments
            // match none of the branches and are dropped.
            if (inner is XElement element && char.IsUpper(element.Name.LocalName[0]))
                node.Children.Add(Convert(element, a_File));
            else if (inner is XText plain)
                text += plain.Value;
            else if (inner is XElement tag)
                text += tag.ToString(SaveOptions.DisableFormatting);
        }
        // Line breaks in the file, with the indentation around them, become one space. <br /> must
        // be replaced after that, or its line break would be lost too: "One", a line break and
        // "two<br />three" give "One two", a line break and "three".
        text = Breaks().Replace(text.Trim(), " ").Replace("<br />", "\n");
        // Written content overrides a "text" attribute; if there is only whitespace, the attribute
        // is kept.
        if (text != "")
            node.Attributes["text"] = text;
        return node;
    }

    /// <summary>
    /// Matches a run of whitespace only if it contains a line break, so several spaces within a
    /// line are kept.
    /// </summary>
    [GeneratedRegex(@"\s*\n\s*")]
    private static partial Regex Breaks();
}
