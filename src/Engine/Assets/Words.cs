using System.Globalization;

namespace Pobbles.Engine;

/// <summary>One line of an asset's text, read word by word. Commas stand between points.</summary>
public sealed class Words
{
    readonly string[] m_Words;
    int m_Next;

    public Words(string a_File, int a_Line, string a_Text)
    {
        (File, Line, Text) = (a_File, a_Line, a_Text.Trim());
        m_Words = a_Text.Replace(",", " , ").Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
    }

    Words(Words a_Same) => (File, Line, Text, m_Words) = (a_Same.File, a_Same.Line, a_Same.Text, a_Same.m_Words);

    /// <summary>The same line from its beginning, for another reader.</summary>
    public Words Again() => new(this);

    public string File { get; }
    public int Line { get; }
    public string Text { get; }
    public bool End => m_Next >= m_Words.Length;
    public string? Ahead => End ? null : m_Words[m_Next];

    /// <summary>What has not been read yet; it stays there.</summary>
    public string Rest => string.Join(' ', m_Words[m_Next..]);

    public AssetException Error(string a_Message) => new(File, Line, $"{a_Message} (in \"{Text}\")");

    /// <summary>The next word; the text says what it should be when there is none.</summary>
    public string Next(string a_Expected) => End ? throw Error($"expected {a_Expected} at the end") : m_Words[m_Next++];

    /// <summary>Takes the word when it comes next.</summary>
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

    /// <summary>As many numbers as follow, at least and at most so many.</summary>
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
            throw Error(
                $"expected {a_Expected}, found {(found.Count == 0 ? $"'{Ahead ?? "the end"}'" : $"{found.Count} numbers")}"
            );
        }

        return [.. found];
    }

    /// <summary>Points with commas between them, each of so many numbers.</summary>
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
