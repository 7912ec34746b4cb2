using System.Globalization;

namespace Pobbles.Engine;

/// <summary>Tokenises one line of a text asset into words. A comma is a word of its own and separates points.</summary>
public sealed class Words
{
    readonly string[] m_Words;
    int m_Next;

    public Words(string a_File, int a_Line, string a_Text)
    {
        File = a_File;
        Line = a_Line;
        Text = a_Text.Trim();
        m_Words = a_Text.Replace(",", " , ").Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
    }

    Words(Words a_Same)
    {
        File = a_Same.File;
        Line = a_Same.Line;
        Text = a_Same.Text;
        m_Words = a_Same.m_Words;
    }

    /// <summary>Returns a new reader positioned at the start of the same line.</summary>
    public Words Again() => new(this);

    public string File { get; }
    public int Line { get; }
    public string Text { get; }
    public bool End => m_Next >= m_Words.Length;
    public string? Ahead => End ? null : m_Words[m_Next];

    /// <summary>The unread words, without consuming them.</summary>
    public string Rest => string.Join(' ', m_Words[m_Next..]);

    public AssetException Error(string a_Message) => new(File, Line, $"{a_Message} (in \"{Text}\")");

    /// <summary>
    /// Consumes the next word. At the end of the line, throws an error that names <paramref name="a_Expected"/>.
    /// </summary>
    public string Next(string a_Expected) => End ? throw Error($"expected {a_Expected} at the end") : m_Words[m_Next++];

    /// <summary>Consumes the next word if it equals the given one, and returns whether it did.</summary>
    public bool Take(string a_Word)
    {
        if (Ahead != a_Word)
            return false;
        m_Next++;
        return true;
    }

    public bool NumberAhead => !End && Parse(m_Words[m_Next], out _);

    public float Number(string a_Expected)
    {
        string word = Next(a_Expected);
        return Parse(word, out float number) ? number : throw Error($"expected {a_Expected}, found '{word}'");
    }

    public int Integer(string a_Expected) => (int)Number(a_Expected);

    /// <summary>Consumes all consecutive numbers. Throws if their count is outside the given range.</summary>
    public float[] Numbers(int a_Least, int a_Most, string a_Expected)
    {
        List<float> found = [];
        while (!End && Parse(m_Words[m_Next], out float number))
        {
            found.Add(number);
            m_Next++;
        }
        if (found.Count < a_Least || found.Count > a_Most)
        {
            string actual = found.Count == 0 ? $"'{Ahead ?? "the end"}'" : $"{found.Count} numbers";
            throw Error($"expected {a_Expected}, found {actual}");
        }

        return [.. found];
    }

    /// <summary>Consumes comma-separated points of <paramref name="a_Numbers"/> coordinates each.</summary>
    public List<float[]> Points(int a_Numbers, string a_Expected)
    {
        List<float[]> points = [];
        do points.Add(Numbers(a_Numbers, a_Numbers, a_Expected));
        while (Take(","));
        return points;
    }

    static bool Parse(string a_Word, out float a_Number) =>
        float.TryParse(a_Word, NumberStyles.Float, CultureInfo.InvariantCulture, out a_Number) && float.IsFinite(a_Number);
}
