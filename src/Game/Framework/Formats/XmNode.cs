using System.Text;

namespace Pobbles.Game;

/// <summary>An element or text node of simple markup. The parser never fails and does not decode entities.</summary>
public sealed class XmNode
{
    // The tree is walked recursively, so tags beyond this depth become siblings to avoid a stack overflow.
    const int MAX_DEPTH = 256;

    public string? name;
    public string? text;
    public Dictionary<string, string>? attributes;
    public List<XmNode>? children;

    /// <summary>Returns the top-level nodes, or null if there are none.</summary>
    public static List<XmNode>? parseXML(string a_Markup)
    {
        XmNode root = new();
        Stack<XmNode> open = new([root]);
        StringBuilder pending = new();
        StringBuilder tag = new();
        bool isInTag = false;
        foreach (char character in a_Markup)
        {
            switch (character)
            {
                case '<':
                    AddText(open.Peek(), pending);
                    isInTag = true;
                    break;
                case '>':
                    EndTag(open, pending, tag.ToString());
                    tag.Clear();
                    isInTag = false;
                    break;
                default:
                    (isInTag ? tag : pending).Append(character);
                    break;
            }
        }
        AddText(open.Peek(), pending);
        // Not the innermost open element's children, or an unclosed tag such as <br> would drop everything before it.
        return root.children;
    }

    /// <summary>Returns a tag's quoted attributes by name, or null if there are none.</summary>
    public static Dictionary<string, string>? parseAttributes(string a_Text)
    {
        Log.Info($"parseAttributes({a_Text})");
        string[] words = a_Text.Replace('\'', '"').Split(' ', StringSplitOptions.RemoveEmptyEntries);
        Dictionary<string, string> found = [];
        StringBuilder key = new();
        StringBuilder value = new();
        bool isInValue = false;
        foreach (char character in string.Join(' ', words))
        {
            if (character == '"')
            {
                if (isInValue)
                {
                    if (key.Length > 0 && value.Length > 0)
                        found[key.ToString()] = value.ToString();
                    key.Clear();
                    value.Clear();
                }
                isInValue = !isInValue;
            }
            else if (isInValue)
            {
                value.Append(character);
            }
            else if (character is not ('=' or ' '))
            {
                key.Append(character);
            }
        }
        return found.Count == 0 ? null : found;
    }

    public override string ToString()
    {
        StringBuilder markup = new();
        Write(markup);
        return markup.ToString();
    }

    static void AddText(XmNode a_Parent, StringBuilder a_Pending)
    {
        if (a_Pending.Length > 0)
        {
            (a_Parent.children ??= []).Add(new XmNode { text = a_Pending.ToString() });
            a_Pending.Clear();
        }
    }

    static void EndTag(Stack<XmNode> a_Open, StringBuilder a_Pending, string a_Tag)
    {
        if (a_Tag.StartsWith('/'))
        {
            AddText(a_Open.Peek(), a_Pending);
            // An unmatched closing tag must not pop the root.
            if (a_Open.Count > 1)
                a_Open.Pop();
            return;
        }

        string name = a_Tag.Split(' ')[0].Replace("/", "");
        XmNode element = new() { name = name, attributes = parseAttributes(a_Tag[name.Length..]) };
        (a_Open.Peek().children ??= []).Add(element);
        if (!a_Tag.EndsWith('/') && a_Open.Count <= MAX_DEPTH)
            a_Open.Push(element);
    }

    void Write(StringBuilder a_Markup)
    {
        if (name != null)
        {
            a_Markup.Append('<').Append(name);
            foreach ((string key, string value) in attributes ?? [])
                a_Markup.Append($" {key}=\"{value}\"");
            a_Markup.Append('>');
        }
        a_Markup.Append(text);
        children?.ForEach(a_Child => a_Child.Write(a_Markup));
        if (name != null)
            a_Markup.Append("</").Append(name).Append('>');
    }
}
