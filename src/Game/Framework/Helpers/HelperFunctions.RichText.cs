/*
 * Converts HTML to rich text in three passes: replace the tags to keep with entities, strip the
 * remaining tags character by character, then turn the entities back into tags. During the middle
 * pass EndTag writes colour tags straight to the output, and a stack of counts pairs them with
 * their closing tags.
 */
using System.Text;

namespace Pobbles.Game;

public static partial class HelperFunctions
{
    // Tags to keep are escaped as entities first, so that they survive the stripping.
    static readonly (string Find, string Replacement)[] s_BeforeStripping =
    [
        ("‘", "'"),
        ("’", "'"),
        ("<!--", "<"),
        ("-->", ">"),
        ("–", "-"),
        ("<i>", "&lt;i&gt;"),
        ("</i>", "&lt;/i&gt;"),
        ("<em>", "&lt;i&gt;"),
        ("</em>", "&lt;/i&gt;"),
        ("<b>", "&lt;b&gt;"),
        ("</b>", "&lt;/b&gt;"),
        ("<strong>", "&lt;b&gt;"),
        ("</strong>", "&lt;/b&gt;"),
        ("<br>", "\n"),
        ("<br/>", "\n"),
        ("<br />", "\n"),
        ("<sup>", "&lt;sup&gt;"),
        ("</sup>", "&lt;/sup&gt;"),
        ("<sub>", "&lt;sub&gt;"),
        ("</sub>", "&lt;/sub&gt;"),
    ];

    /// <summary>
    /// Must run only after the stripping, or the restored tags would be removed with the others.
    /// </summary>
    static readonly (string Find, string Replacement)[] s_AfterStripping =
    [
        ("&nbsp;", " "),
        ("&lt;", "<"),
        ("&gt;", ">"),
        ("??", ""),
    ];

    /// <summary>
    /// Converts a question's HTML to the game's rich text. Keeps italic, bold, superscript, subscript, colours and line breaks,
    /// and strips all other tags.
    /// </summary>
    public static string StripTagsFromString(string a_Html)
    {
        StringBuilder output = new();
        StringBuilder tag = new();
        // For each open tag, the number of color tags that it opened.
        Stack<int> open = new();
        bool isInTag = false;
        bool hasClosedParagraph = false;
        foreach (char character in ReplaceAll(a_Html, s_BeforeStripping))
        {
            switch (character)
            {
                case '<' or '[':
                    isInTag = true;
                    break;
                case ']':
                    isInTag = false;
                    break;
                case '>':
                    string name = tag.ToString();
                    // The flag stays set after the first closed paragraph, so each later opening
                    // one starts a new line and the first adds none at the top: <p>a</p><p>b</p>
                    // gives a, a line break, then b.
                    hasClosedParagraph |= name == "/p";
                    if (hasClosedParagraph && (name == "p" || name.StartsWith("p ")))
                        output.Append('\n');
                    EndTag(name, open, output);
                    tag.Clear();
                    isInTag = false;
                    break;
                default:
                    (isInTag ? tag : output).Append(character);
                    break;
            }
        }
        return ReplaceAll(output.ToString(), s_AfterStripping);
    }

    /// <summary>
    /// For &lt;span style="color: red"&gt; this writes &lt;color=red&gt; and pushes 1; the matching
    /// &lt;/span&gt; pops 1 and writes one &lt;/color&gt;.
    /// </summary>
    static void EndTag(string a_Tag, Stack<int> a_Open, StringBuilder a_Output)
    {
        if (a_Tag.StartsWith('/'))
        {
            // Tag names are not compared, so the closing tag is taken to belong to the innermost
            // open one. A closing tag with nothing open writes nothing.
            for (int colours = a_Open.TryPop(out int begun) ? begun : 0; colours > 0; colours--)
            {
                a_Output.Append("</color>");
            }
            return;
        }
        // Do not push a self-closing tag: it would consume the closing tag of its parent.
        if (a_Tag.EndsWith('/'))
            return;

        int opened = 0;
        foreach (string declaration in StyleDeclarations(a_Tag))
        {
            // The prefix test leaves out declarations such as background-color.
            if (declaration.StartsWith("color:"))
            {
                a_Output.Append($"<color={declaration.Split(':')[1]}>");
                opened++;
            }
        }
        // Push even a zero, or this tag's closing tag would take the count of its parent and end
        // the parent's colour too early.
        a_Open.Push(opened);
    }

    /// <summary>
    /// Returns declarations such as color:red without spaces or quotes, or an empty array if the
    /// tag has no style.
    /// </summary>
    static string[] StyleDeclarations(string a_Tag)
    {
        string[] parts = a_Tag.Split("style");
        return parts.Length < 2 ? [] : parts[1].Replace(" ", "").Replace("=", "").Replace("\"", "").Split(';');
    }

    /// <summary>
    /// Each pair works on the result of the one before, so the order of a table can change the
    /// outcome.
    /// </summary>
    static string ReplaceAll(string a_Text, (string Find, string Replacement)[] a_Replacements) =>
        a_Replacements.Aggregate(a_Text, (a_Result, a_Pair) => a_Result.Replace(a_Pair.Find, a_Pair.Replacement));
}
