namespace Pobbles.Engine;

/// <summary>Named numeric parameters from a line of a sound file: "ring 1.2 soft 3000".</summary>
internal sealed class ScoreWords
{
    readonly Dictionary<string, float[]> m_Numbers = [];

    public bool Has(string a_Word) => m_Numbers.ContainsKey(a_Word);

    public float[] this[string a_Word]
    {
        get => m_Numbers[a_Word];
        set => m_Numbers[a_Word] = value;
    }

    public float Get(string a_Word, float a_Default, int a_Index = 0) =>
        m_Numbers.TryGetValue(a_Word, out float[]? numbers) && a_Index < numbers.Length ? numbers[a_Index] : a_Default;

    /// <summary>
    /// Reads parameters up to the first word that is not in the vocabulary. A note name counts as its pitch number.
    /// </summary>
    public static ScoreWords Read(Words a_Line, Vocabulary a_Vocabulary)
    {
        ScoreWords words = new();
        while (a_Line.Ahead is string word && a_Vocabulary.Has(word))
        {
            a_Line.Next(word);
            int most = a_Vocabulary.MostNumbers(word);
            List<float> numbers = [];
            while (numbers.Count < most && (a_Line.NumberAhead || Pitch.Read(a_Line.Ahead ?? "") != null))
            {
                numbers.Add(a_Line.NumberAhead ? a_Line.Number(word) : Pitch.Read(a_Line.Next(word))!.Value);
            }
            if (numbers.Count == 0 && most > 0)
                throw a_Line.Error($"'{word}' needs a number");
            words[word] = [.. numbers];
        }
        return words;
    }

    /// <summary>Reads parameters to the end of the line. Throws on an unknown word.</summary>
    public static ScoreWords ReadRest(Words a_Line, Vocabulary a_Vocabulary)
    {
        ScoreWords words = Read(a_Line, a_Vocabulary);
        return a_Line.End
            ? words
            : throw a_Line.Error(
                $"'{a_Line.Ahead}' is not a parameter of {a_Vocabulary.Line}, or is one number too many; expected {a_Vocabulary.List}"
            );
    }

    /// <summary>Returns a copy with the given parameters added or overridden.</summary>
    public ScoreWords With(ScoreWords a_Changes)
    {
        ScoreWords all = new();
        foreach ((string word, float[] numbers) in m_Numbers.Concat(a_Changes.m_Numbers))
            all[word] = numbers;
        return all;
    }
}

/// <summary>
/// The parameters allowed in one kind of line, each with its maximum count of numbers. Only flags (0) need no number.
/// </summary>
internal sealed class Vocabulary(string a_Line, Dictionary<string, int> a_Words)
{
    public static readonly Vocabulary NONE = new("the chords", []);
    public static readonly Vocabulary VOICE = new(
        "a voice",
        new()
        {
            ["tone"] = 16,
            ["bar"] = 16,
            ["string"] = 2,
            ["noise"] = 1,
            ["mouth"] = 1,
            ["dull"] = 1,
            ["soft"] = 1,
            ["thin"] = 1,
            ["tap"] = 2,
            ["breath"] = 1,
            ["rise"] = 1,
            ["ring"] = 1,
            ["end"] = 1,
            ["shake"] = 3,
            ["bend"] = 2,
            ["tremble"] = 2,
            ["at"] = 1,
            ["from"] = 1,
            ["level"] = 1,
            ["pan"] = 1,
            ["room"] = 1,
            ["echo"] = 2,
            ["strum"] = 1,
            ["pitch"] = 1,
            ["speed"] = 1,
        }
    );
    public static readonly Vocabulary SOUND = new(
        "a sound",
        new()
        {
            ["loud"] = 1,
            ["level"] = 1,
            ["space"] = 2,
            ["loop"] = 0,
            ["vary"] = 1,
            ["duck"] = 1,
        }
    );
    public static readonly Vocabulary SECTION = new(
        "a section",
        new()
        {
            ["tempo"] = 1,
            ["beats"] = 1,
            ["swing"] = 1,
            ["loose"] = 1,
        }
    );
    public static readonly Vocabulary MUSIC = new(
        "a piece",
        new()
        {
            ["tempo"] = 1,
            ["beats"] = 1,
            ["swing"] = 1,
            ["loose"] = 1,
            ["loud"] = 1,
            ["space"] = 2,
            ["rotate"] = 0,
        }
    );

    public string Line => a_Line;
    public string List => a_Words.Count == 0 ? "nothing more" : string.Join(", ", a_Words.Keys);

    public bool Has(string a_Word) => a_Words.ContainsKey(a_Word);

    public int MostNumbers(string a_Word) => a_Words[a_Word];
}
