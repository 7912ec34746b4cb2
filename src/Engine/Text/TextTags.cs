using System.Globalization;

namespace Pobbles.Engine;

/// <summary>The style of a run of text.</summary>
struct TextRun
{
    public int Weight;
    public float Size,
        Rise;
    public Colour? Colour;
    public bool Slanted;
}

/// <summary>Parses the rich text tags b, i, sup, sub, color and size. Anything else is literal text.</summary>
sealed class TextTags
{
    const int MAX_TAG_LENGTH = 60;
    readonly Stack<(string Name, TextRun Before)> m_Open = [];

    /// <summary>
    /// Parses the tag at a_Start, applies it to the run and outputs its length. Returns false if it is not a valid tag.
    /// </summary>
    public bool Read(string a_Text, int a_Start, ref TextRun a_Run, out int a_Length)
    {
        int end = a_Text.IndexOf('>', a_Start, Math.Min(MAX_TAG_LENGTH, a_Text.Length - a_Start));
        a_Length = end - a_Start + 1;
        if (end < 0)
            return false;
        string tag = a_Text[(a_Start + 1)..end];
        if (tag.StartsWith('/'))
        {
            if (m_Open.Count == 0 || m_Open.Peek().Name != tag[1..])
                return false;
            a_Run = m_Open.Pop().Before;
            return true;
        }
        int equals = tag.IndexOf('=');
        string name = equals < 0 ? tag : tag[..equals].Split(' ')[0];
        if (Apply(name, equals < 0 ? "" : tag[(equals + 1)..].Trim('"', '\''), a_Run) is not { } run)
            return false;
        m_Open.Push((name, a_Run));
        a_Run = run;
        return true;
    }

    static TextRun? Apply(string a_Name, string a_Value, TextRun a_Run)
    {
        switch (a_Name)
        {
            case "b":
                return a_Run with { Weight = 800 };
            case "i":
                return a_Run with { Slanted = true };
            case "sup":
                return a_Run with { Rise = a_Run.Rise + .36f, Size = a_Run.Size * .62f };
            case "sub":
                return a_Run with { Rise = a_Run.Rise - .14f, Size = a_Run.Size * .62f };
            case "size" when float.TryParse(a_Value, NumberStyles.Float, CultureInfo.InvariantCulture, out float size):
                return a_Run with { Size = Math.Clamp(size, 4, 200) };
            case "color" when Look.Find(a_Value) is { } colour:
                return a_Run with { Colour = colour };
            default:
                return null;
        }
    }
}
