using System.Globalization;

namespace Pobbles.Engine;

/// <summary>Reads one line of a sound file word by word.</summary>
internal sealed class WordReader(string a_Text)
{
    readonly string[] m_Words = a_Text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
    int m_Next;

    bool AtEnd => m_Next == m_Words.Length;

    public string Take(string a_Expected) => AtEnd ? throw new FormatException($"expected {a_Expected}") : m_Words[m_Next++];

    public bool TakeIf(string a_Word)
    {
        if (AtEnd || m_Words[m_Next] != a_Word) return false;
        m_Next++;
        return true;
    }

    /// <summary>What has not been taken yet; it stays there.</summary>
    public string Rest() => string.Join(' ', m_Words[m_Next..]);

    public float TakePositive(string a_Expected)
    {
        string word = Take(a_Expected);
        return Number(word) is float number and > 0 ? number : throw new FormatException($"expected {a_Expected}, found '{word}'");
    }

    /// <summary>Takes words with their numbers up to the first that is not in the vocabulary.</summary>
    public ScoreWords TakeWords(Vocabulary a_Vocabulary)
    {
        var words = new ScoreWords();
        while (!AtEnd && a_Vocabulary.Has(m_Words[m_Next]))
        {
            string word = m_Words[m_Next++];
            int most = a_Vocabulary.MostNumbers(word);
            var numbers = new List<float>();
            while (!AtEnd && numbers.Count < most && Number(m_Words[m_Next]) is float number)
            {
                numbers.Add(number);
                m_Next++;
            }
            if (numbers.Count == 0 && most > 0) throw new FormatException($"'{word}' needs a number");
            words[word] = [.. numbers];
        }
        return words;
    }

    /// <summary>Takes words with their numbers up to the end of the line.</summary>
    public ScoreWords TakeRest(Vocabulary a_Vocabulary)
    {
        ScoreWords words = TakeWords(a_Vocabulary);
        if (!AtEnd) throw new FormatException($"'{m_Words[m_Next]}' is no word of {a_Vocabulary.Line}, or a number too many; expected {a_Vocabulary.List}");
        return words;
    }

    static float? Number(string a_Word) =>
        float.TryParse(a_Word, NumberStyles.Float, CultureInfo.InvariantCulture, out float number) && float.IsFinite(number) ? number : Pitch.Read(a_Word);
}
