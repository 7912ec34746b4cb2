using System.Globalization;
using System.Text.RegularExpressions;

namespace Pobbles.Servers;

/// <summary>One question of the tables: its words, and the numbers that go into them at each difficulty.</summary>
sealed partial class QuestionTemplate(string a_Place)
{
    const int MOST_TRIES = 500;
    const int LEAST_WRONG = 2;
    const int MOST_WRONG = 3;

    static readonly string[] s_Pobbles =
    [
        "Zippy",
        "Treeny",
        "Braver",
        "Blossom",
        "Dreamy",
        "Jolly",
        "Breezy",
        "Specky",
        "Smarty",
        "Glamy",
    ];

    readonly string[] m_Ranges = ["", "", ""];
    readonly List<(string Word, string Text)> m_Steps = [];
    readonly List<string> m_Wrong = [];
    string m_Ask = "",
        m_Write = "",
        m_Answer = "",
        m_Check = "",
        m_Because = "",
        m_Picture = "";

    public bool IsFor(Difficulty a_Difficulty) => m_Ranges[(int)a_Difficulty] != "";

    /// <summary>Takes in one line of the table.</summary>
    public void Add(string a_Word, string a_Rest)
    {
        switch (a_Word)
        {
            case "ask":
                m_Ask = a_Rest;
                break;
            case "write":
                m_Write = a_Rest;
                break;
            case "answer":
                m_Answer = a_Rest;
                break;
            case "check":
                m_Check = a_Rest;
                break;
            case "because":
                m_Because = a_Rest;
                break;
            case "picture":
                m_Picture = a_Rest;
                break;
            case "wrong":
                m_Wrong.Add(a_Rest);
                break;
            case "easy":
                m_Ranges[0] = a_Rest;
                break;
            case "medium":
                m_Ranges[1] = a_Rest;
                break;
            case "hard":
                m_Ranges[2] = a_Rest;
                break;
            case "pick" or "let" or "where":
                m_Steps.Add((a_Word, a_Rest));
                break;
            default:
                throw Error($"does not know the word '{a_Word}'");
        }
    }

    /// <summary>Puts numbers into the words; again, until they suit the question.</summary>
    public Question Make(Difficulty a_Difficulty, Random a_Random)
    {
        for (int tries = 0; tries < MOST_TRIES; tries++)
        {
            Dictionary<string, object> values = [];
            if (Choose(a_Difficulty, a_Random, values) && Compose(values, a_Random) is { } question)
                return question;
        }
        throw Error($"finds no numbers for '{a_Difficulty}'");
    }

    bool Choose(Difficulty a_Difficulty, Random a_Random, Dictionary<string, object> a_Values)
    {
        string[] pobbles = s_Pobbles.ToArray();
        a_Random.Shuffle(pobbles);
        (a_Values["who"], a_Values["friend"]) = (pobbles[0], pobbles[1]);
        foreach (Match range in Range().Matches(m_Ranges[(int)a_Difficulty]))
        {
            if (range.Groups["words"] is { Success: true } words)
            {
                a_Values[range.Groups["name"].Value] = OneOf(words.Value.Split('|'), a_Random);
                continue;
            }
            (decimal first, decimal last) = (Number(range.Groups["first"].Value), Number(range.Groups["last"].Value));
            decimal step = range.Groups["step"].Success ? Number(range.Groups["step"].Value) : 1;
            a_Values[range.Groups["name"].Value] = first + step * a_Random.Next((int)((last - first) / step) + 1);
        }
        foreach ((string word, string rest) in m_Steps)
        {
            if (word == "where")
            {
                if (!Formula.Holds(rest, a_Values))
                    return false;
                continue;
            }
            (string? name, string? value) = Cut(rest, rest.IndexOf(word == "let" ? '=' : ' '));
            a_Values[name] =
                word == "let"
                    ? Formula.Value(value, a_Values)
                    : OneOf(value.Split(',', StringSplitOptions.TrimEntries), a_Random);
        }
        return true;
    }

    Question? Compose(Dictionary<string, object> a_Values, Random a_Random)
    {
        string[] answers = [.. m_Answer.Split(" | ").Select(a_Answer => Fill(a_Answer, a_Values))];
        string right = string.Join(" | ", answers);
        if (!IsRight(right, a_Values))
            throw Error($"has a wrong answer: '{Fill(m_Ask, a_Values)}' gives '{right}'");
        if (m_Wrong.Count == 0 && Neighbours(right).FirstOrDefault(a_Other => IsRight(a_Other, a_Values)) is { } other)
            throw Error($"has a check that takes '{other}' for '{right}'");
        a_Values = WithAnswer(right, a_Values);
        string because = Fill(m_Because, a_Values);
        // With some numbers, a mistake leads to the right answer.
        (string Choice, string Hint)[] wrong =
        [
            .. m_Wrong
                .Select(CutHint)
                .Select(a_Wrong =>
                    (Choice: Fill(a_Wrong.Left, a_Values), Hint: a_Wrong.Right == "" ? because : Fill(a_Wrong.Right, a_Values))
                )
                .Where(a_Wrong => !a_Wrong.Choice.StartsWith('-') && !IsRight(a_Wrong.Choice, a_Values))
                .DistinctBy(a_Wrong => a_Wrong.Choice),
        ];
        if (m_Wrong.Count > 0 && wrong.Length < Math.Min(LEAST_WRONG, m_Wrong.Count))
            return null;
        a_Random.Shuffle(wrong);
        string write = m_Wrong.Count > 0 ? "" : Fill(m_Write == "" ? "___" : m_Write, a_Values);
        return new(Fill(m_Ask, a_Values), write, answers, [.. wrong.Take(MOST_WRONG)], because, Fill(m_Picture, a_Values));
    }

    bool IsRight(string a_Answer, Dictionary<string, object> a_Values) => Formula.Holds(m_Check, WithAnswer(a_Answer, a_Values));

    static Dictionary<string, object> WithAnswer(string a_Answer, Dictionary<string, object> a_Values)
    {
        Dictionary<string, object> values = new(a_Values)
        {
            ["answer"] = a_Answer,
            ["words"] = Question.Digits().Replace(a_Answer, "").Trim(),
        };
        foreach ((int index, Match number) in Question.Digits().Matches(a_Answer).Index())
            values[index == 0 ? "answer" : $"answer{index + 1}"] = Number(number.Value);
        return values;
    }

    /// <summary>The answer with one of its numbers one too great, or one too small.</summary>
    static IEnumerable<string> Neighbours(string a_Answer) =>
        from number in Question.Digits().Matches(a_Answer)
        from other in new[] { Number(number.Value) + 1, Number(number.Value) - 1 }
        where other > 0
        select a_Answer.Remove(number.Index, number.Length).Insert(number.Index, other.ToString(CultureInfo.InvariantCulture));

    /// <summary>Works out the formulas between braces; a format may follow: {minutes:00}. "day(s)" loses its s after a 1.</summary>
    static string Fill(string a_Text, Dictionary<string, object> a_Values) =>
        Plural()
            .Replace(
                Braces()
                    .Replace(
                        a_Text,
                        a_Match =>
                        {
                            string? format = a_Match.Groups["format"] is { Success: true } given ? given.Value : null;
                            return Formula.Value(a_Match.Groups["formula"].Value, a_Values) switch
                            {
                                decimal number => number.ToString(
                                    format ?? (Math.Abs(number) >= 10_000 ? "#,0.######" : "0.######"),
                                    CultureInfo.InvariantCulture
                                ),
                                var text => text.ToString()!,
                            };
                        }
                    ),
                a_Match =>
                    a_Match.Groups["one"].Success
                        ? a_Match.Groups["one"].Value + a_Match.Groups["word"].Value
                        : a_Match.Groups["word"].Value + "s"
            );

    static string OneOf(string[] a_Words, Random a_Random) => a_Words[a_Random.Next(a_Words.Length)];

    static decimal Number(string a_Text) => decimal.Parse(a_Text, CultureInfo.InvariantCulture);

    /// <summary>A choice may itself hold a " : ", the hint never does.</summary>
    static (string Left, string Right) CutHint(string a_Wrong) =>
        a_Wrong.LastIndexOf(" : ", StringComparison.Ordinal) is >= 0 and var place ? Cut(a_Wrong, place + 1) : (a_Wrong, "");

    static (string Left, string Right) Cut(string a_Text, int a_Place) =>
        (a_Text[..a_Place].Trim(), a_Text[(a_Place + 1)..].Trim());

    FormatException Error(string a_What) => new($"{a_Place}: this question {a_What}.");

    [GeneratedRegex(
        @"(?<name>\w+) ((?<words>[a-z]\w*(\|\w+)*)|(?<first>\d+(\.\d+)?)\.\.(?<last>\d+(\.\d+)?)(/(?<step>\d+(\.\d+)?))?)"
    )]
    private static partial Regex Range();

    [GeneratedRegex(@"(?<one>(?<![\d.,])1 )?(?<word>\w+)\(s\)")]
    private static partial Regex Plural();

    [GeneratedRegex(@"\{(?<formula>('[^']*'|[^{}:'])+)(:(?<format>[^{}]+))?\}")]
    private static partial Regex Braces();
}
