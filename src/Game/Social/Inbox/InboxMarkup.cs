using System.Globalization;
using System.Text;

namespace Pobbles.Game;

public abstract record InboxBlock;

/// <param name="Link">The web address that a click opens, or null for plain text.</param>
public sealed record InboxText(string RichText, string? Link = null) : InboxBlock;

/// <summary>The size is in the message's pixels, of which a full line has <see cref="InboxMarkup.MAX_IMAGE_WIDTH"/>.</summary>
public sealed record InboxImage(string? Address, int Width, int Height) : InboxBlock;

/// <summary>
/// Converts a message body (strong, em, span with a colour, a, br, img) into a column of blocks. Styles continue across blocks.
/// Other tags are ignored, and so are addresses that are not http or https.
/// </summary>
public sealed class InboxMarkup
{
    public const int MAX_IMAGE_WIDTH = 1400;
    const int DEFAULT_WIDTH = 800,
        DEFAULT_HEIGHT = 600;

    readonly List<InboxBlock> m_Blocks = [];
    readonly Stack<(string Open, string Close)> m_Styles = [];
    readonly StringBuilder m_Text = new();
    bool m_HasWords;
    string? m_Link;

    public static List<InboxBlock> Parse(string a_Body)
    {
        InboxMarkup markup = new();
        markup.Interpret(XmNode.parseXML(a_Body.Replace("&nbsp;", " ").Replace("<p>", "").Replace("</p>", "")));
        markup.EndTextBlock();
        return markup.m_Blocks;
    }

    void Interpret(List<XmNode>? a_Nodes)
    {
        foreach (XmNode node in a_Nodes ?? [])
        {
            switch (node.name)
            {
                case null:
                    m_Text.Append(node.text);
                    m_HasWords |= !string.IsNullOrWhiteSpace(node.text);
                    break;
                case "strong":
                    AddStyled(node, "<b>", "</b>");
                    break;
                case "em":
                    AddStyled(node, "<i>", "</i>");
                    break;
                case "span" when ColourOf(node) is { } colour:
                    AddStyled(node, $"<color='{colour}'>", "</color>");
                    break;
                case "a" when WebAddress(Attribute(node, "href")) is { } address:
                    AddLink(node, address);
                    break;
                case "br":
                    m_Text.Append('\n');
                    Interpret(node.children);
                    break;
                case "img":
                    EndTextBlock();
                    m_Blocks.Add(ReadImage(node));
                    Interpret(node.children);
                    break;
                default:
                    Interpret(node.children);
                    break;
            }
        }
    }

    void AddStyled(XmNode a_Node, string a_Open, string a_Close)
    {
        m_Text.Append(a_Open);
        m_Styles.Push((a_Open, a_Close));
        Interpret(a_Node.children);
        m_Text.Append(m_Styles.Pop().Close);
    }

    void AddLink(XmNode a_Node, string a_Address)
    {
        string? outerLink = m_Link;
        EndTextBlock();
        m_Link = a_Address;
        Interpret(a_Node.children);
        EndTextBlock();
        m_Link = outerLink;
    }

    /// <summary>Closes the open styles and reopens them for the next block. A block without words is left out.</summary>
    void EndTextBlock()
    {
        m_Text.AppendJoin("", m_Styles.Select(a_Style => a_Style.Close));
        if (m_HasWords)
            m_Blocks.Add(new InboxText(m_Text.ToString(), m_Link));
        m_HasWords = false;
        m_Text.Clear().AppendJoin("", m_Styles.Reverse().Select(a_Style => a_Style.Open));
    }

    static string Attribute(XmNode a_Node, string a_Name) => a_Node.attributes?.GetValueOrDefault(a_Name) ?? "";

    static string? WebAddress(string a_Text) =>
        Uri.TryCreate(a_Text, UriKind.Absolute, out Uri? address) && address.Scheme is "http" or "https"
            ? address.AbsoluteUri
            : null;

    /// <summary>Null for a colour that texts cannot show, whose tag would be printed literally.</summary>
    static string? ColourOf(XmNode a_Node)
    {
        string[] parts = Attribute(a_Node, "style").Split("color:");
        string colour = parts.Length > 1 ? parts[1].Split(';')[0].Trim() : "";
        return colour != "" && Look.Find(colour) != null ? colour : null;
    }

    static InboxImage ReadImage(XmNode a_Node)
    {
        int width = DEFAULT_WIDTH;
        int height = DEFAULT_HEIGHT;
        if (Attribute(a_Node, "style") is { Length: > 0 } style)
        {
            width = 2 * (StyleSize(style, "width:") ?? width);
            height = 2 * (StyleSize(style, "height:") ?? height);
            if (width > MAX_IMAGE_WIDTH)
            {
                height = height * MAX_IMAGE_WIDTH / width;
                width = MAX_IMAGE_WIDTH;
            }
        }
        width = Pixels(Attribute(a_Node, "w")) ?? Pixels(Attribute(a_Node, "width")) ?? width;
        height = Pixels(Attribute(a_Node, "h")) ?? Pixels(Attribute(a_Node, "height")) ?? height;
        return new(WebAddress(Attribute(a_Node, "src")), width, height);
    }

    static int? StyleSize(string a_Style, string a_Prefix)
    {
        string? piece = a_Style.Split(' ').LastOrDefault(a_Piece => a_Piece.StartsWith(a_Prefix, StringComparison.Ordinal));
        return piece == null ? null : Pixels(piece[a_Prefix.Length..].Replace(";", ""));
    }

    /// <summary>Null unless the text is a number from 0 to 65535.</summary>
    static int? Pixels(string a_Text) =>
        ushort.TryParse(a_Text.Replace("px", ""), CultureInfo.InvariantCulture, out ushort pixels) ? pixels : null;
}
