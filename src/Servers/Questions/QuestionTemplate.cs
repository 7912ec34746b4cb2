/*
 * Holds the lines of one question pattern and makes concrete questions from them. Add collects the
 * lines; Make then draws random values, runs the pick, let and where steps on them and has Compose
 * fill in the texts. Values travel in a dictionary from name to decimal or string, which the
 * formulas read. Unlucky numbers lead to another try, while a mistake in the table itself throws
 * an error that names its place.
 */
using System.Text.RegularExpressions;

namespace Pobbles.Servers;

/// <summary>One pattern of the tables: a question's text, and the numbers that go into it at each difficulty.</summary>
/// <param name="a_Place">File and line, for error messages.</param>
sealed partial class QuestionTemplate(string a_Place)
{
    /// <summary>
    /// Limits the redraws, so that conditions which can't be met end in an error rather than an
    /// endless loop.
    /// </summary>
    const int MOST_TRIES = 2000;
    const int LEAST_WRONG = 2;
    const int MOST_WRONG = 3;

    /// <summary>
    /// Lines that may occur once in a question, by keyword.
    /// </summary>
    readonly Dictionary<string, string> m_Lines = [];
    /// <summary>
    /// Kept in table order, because a step can use names that earlier steps have set.
    /// </summary>
    readonly List<(string Keyword, string Text)> m_Steps = [];
    /// <summary>
    /// Wrong choices as written in the table, with formulas not yet filled in. If it stays empty,
    /// the answer is typed.
    /// </summary>
    readonly List<string> m_Wrong = [];

    public string Place => a_Place;

    /// <summary>
    /// A difficulty without a line of ranges isn't offered. Check this before calling Make, which
    /// can't split an empty line into names and ranges.
    /// </summary>
    public bool IsFor(Difficulty a_Difficulty) => RangesOf(a_Difficulty) != "";

    /// <summary>Adds one line of the table.</summary>
    public void Add(string a_Keyword, string a_Text)
    {
        switch (a_Keyword)
        {
            case "ask" or "write" or "answer" or "check" or "because" or "picture" or "easy" or "medium" or "hard":
                if (!m_Lines.TryAdd(a_Keyword, a_Text))
                    throw Error($"has two '{a_Keyword}' lines");
                break;
            case "wrong":
                m_Wrong.Add(a_Text);
                break;
            case "options":
                // The list may include the right answer, since WrongChoices leaves out whatever
                // passes the check.
                m_Wrong.AddRange(a_Text.Split(" | "));
                break;
            case "pick" or "let" or "where":
                m_Steps.Add((a_Keyword, a_Text));
                break;
            default:
                throw Error($"has the unknown keyword '{a_Keyword}'");
        }
    }

    /// <summary>Draws numbers until they meet the pattern's conditions, and checks the answer.</summary>
    public Question Make(Difficulty a_Difficulty, Random a_Random)
    {
        for (int tries = 0; tries < MOST_TRIES; tries++)
        {
            Dictionary<string, object> values = DrawValues(a_Difficulty, a_Random);
            // Both a failed condition and a null from Compose lead to a fresh draw of all the
            // values.
            if (RunSteps(values, a_Random) && Compose(values, a_Random) is { } question)
                return question with { Pattern = Place };
        }
        throw Error($"finds no numbers for '{a_Difficulty}'");
    }

    string Line(string a_Keyword, string a_Default = "") => m_Lines.GetValueOrDefault(a_Keyword, a_Default);

    string RangesOf(Difficulty a_Difficulty) => Line(a_Difficulty.ToString().ToLowerInvariant());

    Dictionary<string, object> DrawValues(Difficulty a_Difficulty, Random a_Random)
    {
        // A copy, because Shuffle works in place and would reorder the shared list of names.
        string[] pobbles = [.. Question.Pobbles];
        a_Random.Shuffle(pobbles);
        // These names are available to formulas in each pattern. "level" is 1 for Easy, 2 for
        // Medium and 3 for Hard.
        Dictionary<string, object> values = new()
        {
            ["who"] = pobbles[0],
            ["friend"] = pobbles[1],
            ["level"] = 1m + (int)a_Difficulty,
        };
        foreach (string range in RangesOf(a_Difficulty).Split(", "))
        {
            (string name, string choices) = Cut(range, range.IndexOf(' '));
            // One alternative is picked first and a number from it second, so "2..5|8" gives 8
            // half of the time, not one time in five.
            values[name] = Draw(OneOf(choices.Split('|'), a_Random), a_Random);
        }
        return values;
    }

    /// <summary>Draws from "2..9" or "10..90/10". A single number or word stands for itself.</summary>
    static object Draw(string a_Range, Random a_Random)
    {
        if (char.IsLetter(a_Range[0]))
            return a_Range;
        decimal[] numbers = [.. a_Range.Split(["..", "/"], StringSplitOptions.None).Select(Numbers.Read)];
        if (numbers.Length == 1)
            return numbers[0];
        decimal step = numbers.Length > 2 ? numbers[2] : 1;
        // Both ends are included: "10..90/10" has 80 / 10 + 1 = 9 values. If the step doesn't
        // reach the end exactly, the last value lies below it: "1..10/4" gives 1, 5 or 9.
        return numbers[0] + step * a_Random.Next((int)((numbers[1] - numbers[0]) / step) + 1);
    }

    /// <summary>Runs the pick, let and where lines in order. Returns false if a condition fails.</summary>
    bool RunSteps(Dictionary<string, object> a_Values, Random a_Random)
    {
        foreach ((string keyword, string text) in m_Steps)
        {
            if (keyword == "where")
            {
                if (!Formula.Holds(text, a_Values))
                    return false;
                continue;
            }
            (string name, string value) = Cut(text, text.IndexOf(keyword == "let" ? '=' : ' '));
            // "let" stores the result of a formula, "pick" one of the listed texts as it stands.
            // Either replaces an earlier value of the same name.
            a_Values[name] = keyword == "let" ? Formula.Value(value, a_Values) : OneOf(value.Split(", "), a_Random);
        }
        return true;
    }

    /// <summary>Returns null if these numbers leave too few different wrong choices.</summary>
    Question? Compose(Dictionary<string, object> a_Values, Random a_Random)
    {
        string ask = Fill(Line("ask"), a_Values);
        string right = Fill(Line("answer"), a_Values);
        // Throws instead of trying other numbers, because an answer that fails its own check is a
        // mistake in the table.
        if (!IsRight(right, a_Values))
            throw Error($"has a wrong answer: '{ask}' gives '{right}'");
        Dictionary<string, object> values = WithAnswer(right, a_Values);
        string because = Fill(Line("because"), values);
        string picture = Fill(Line("picture"), values);
        if (m_Wrong.Count == 0)
        {
            // Tests the check itself: if 12 is right, 13 and 11 must fail. A check that accepts
            // one of them is too loose to prove the answer.
            if (Neighbours(right).FirstOrDefault(a_Other => IsRight(a_Other, a_Values)) is { } other)
                throw Error($"has a check that takes '{other}' for '{right}'");
            return new(ask, Fill(Line("write", Question.BLANK), values), right.Split(" | "), [], because, picture);
        }

        Choice[] wrong = WrongChoices(values, because, a_AllowNegative: HasNegative($"{ask} {right} {picture}"));
        // Counts table entries that differ from the right answer. With the options "yes" and "no"
        // and the answer "yes" it is 1, so a single wrong choice is enough below.
        int offered = m_Wrong.Count(a_Wrong => a_Wrong != right);
        if (wrong.Length < Math.Min(LEAST_WRONG, offered))
            return null;
        // DrawAround takes choices from the front, so this order also decides which of them are
        // used.
        a_Random.Shuffle(wrong);
        // Three entries or fewer are all kept; a longer list is cut to two around the right
        // number.
        if (offered > MOST_WRONG)
            wrong = DrawAround(Numbers.Read(Numbers.Pattern().Match(right).Value), wrong, a_Random);
        Choice[] choices = [new(right, because), .. wrong];
        a_Random.Shuffle(choices);
        return new(ask, "", [right], choices, because, picture);
    }

    /// <summary>Leaves out mistakes that happen to give the right answer with these numbers.</summary>
    Choice[] WrongChoices(Dictionary<string, object> a_Values, string a_DefaultHint, bool a_AllowNegative)
    {
        List<Choice> choices = [];
        foreach (string line in m_Wrong)
        {
            // A choice may contain " : " (a ratio); a hint never does.
            int separator = line.LastIndexOf(" : ", StringComparison.Ordinal);
            // The last separator is the one before the hint, so "2 : 3 : You swapped them." gives
            // the choice "2 : 3". A ratio needs a hint for this to work.
            string text = Fill(separator < 0 ? line : line[..separator], a_Values);
            if (IsRight(text, a_Values) || (HasNegative(text) && !a_AllowNegative))
                continue;
            choices.Add(new(text, separator < 0 ? a_DefaultHint : Fill(line[(separator + 3)..], a_Values)));
        }
        // When two mistakes give the same text, the first in the table keeps its place and its
        // hint.
        return [.. choices.DistinctBy(a_Choice => a_Choice.Text)];
    }

    /// <summary>
    /// Draws two numbers of a long list, so that the right one is the smallest, the middle and the greatest of the three
    /// equally often.
    /// </summary>
    static Choice[] DrawAround(decimal a_Right, Choice[] a_Wrong, Random a_Random)
    {
        ILookup<bool, Choice> isSmaller = a_Wrong.ToLookup(a_Choice =>
            Numbers.Read(Numbers.Pattern().Match(a_Choice.Text).Value) < a_Right
        );
        // Draws how many of the two are smaller than the right number: 0, 1 or 2, limited by what
        // each side has. With 5 right and 3, 6, 7 and 8 wrong, a draw of 2 becomes 1. Compose has
        // made sure of at least two wrong choices, so the lower limit can't exceed the upper one.
        int smaller = Math.Clamp(a_Random.Next(3), LEAST_WRONG - isSmaller[false].Count(), isSmaller[true].Count());
        return [.. isSmaller[true].Take(smaller), .. isSmaller[false].Take(LEAST_WRONG - smaller)];
    }

    /// <summary>
    /// Looks for the true minus sign, which is a different character from the hyphen on a keyboard.
    /// </summary>
    static bool HasNegative(string a_Text) => Numbers.Pattern().Matches(a_Text).Any(a_Number => a_Number.Value[0] == '−');

    bool IsRight(string a_Answer, Dictionary<string, object> a_Values) =>
        Formula.Holds(Line("check"), WithAnswer(a_Answer, a_Values));

    /// <summary>Adds the names by which a check refers to an answer: answer, answer2, ..., value, words and text.</summary>
    static Dictionary<string, object> WithAnswer(string a_Answer, Dictionary<string, object> a_Values)
    {
        // Works on a copy, so that testing one candidate answer leaves nothing behind for the
        // next.
        Dictionary<string, object> values = new(a_Values)
        {
            ["answer"] = a_Answer,
            ["text"] = a_Answer,
            ["words"] = Numbers.Pattern().Replace(a_Answer, "").Trim(),
        };
        decimal[] numbers = [.. Numbers.Pattern().Matches(a_Answer).Select(a_Number => Numbers.Read(a_Number.Value))];
        // The first number replaces the text under "answer". For "12 cm" that is 12, with "cm" as
        // words; an answer without numbers keeps its text there.
        foreach ((int index, decimal number) in numbers.Index())
            values[index == 0 ? "answer" : $"answer{index + 1}"] = number;
        bool isFraction = numbers.Length == 2 && numbers[1] != 0 && a_Answer.Contains('/');
        // For "3/4" this is 0.75, otherwise the first number, or 0 if there is none.
        values["value"] = isFraction ? numbers[0] / numbers[1] : numbers.FirstOrDefault();
        return values;
    }

    /// <summary>The answer with one of its numbers raised or lowered by 1.</summary>
    static IEnumerable<string> Neighbours(string a_Answer) =>
        from number in Numbers.Pattern().Matches(a_Answer)
        from other in new[] { Numbers.Read(number.Value) + 1, Numbers.Read(number.Value) - 1 }
        where other > 0
        select a_Answer.Remove(number.Index, number.Length).Insert(number.Index, Numbers.Write(other));

    /// <summary>Evaluates the formulas in braces, which may have a format: {minutes:00}. "day(s)" becomes "day" after a 1.</summary>
    static string Fill(string a_Text, Dictionary<string, object> a_Values)
    {
        string Evaluate(Match a_Match)
        {
            object value = Formula.Value(a_Match.Groups["formula"].Value, a_Values);
            Group format = a_Match.Groups["format"];
            return value is decimal number ? Numbers.Write(number, format.Success ? format.Value : null) : $"{value}";
        }

        string text = Braces().Replace(a_Text, Evaluate);
        // Singular forms go first, since the next step turns each remaining "(s)" into a plural:
        // "1 shell(s)" becomes "1 shell" and "4 shell(s)" becomes "4 shells".
        return Singular().Replace(text, "$1").Replace("(s)", "s").Replace("  ", " ").Trim();
    }

    static string OneOf(string[] a_Words, Random a_Random) => a_Words[a_Random.Next(a_Words.Length)];

    /// <summary>
    /// Drops the character at the index and trims both sides. The separator must exist, as an index
    /// of -1 throws.
    /// </summary>
    static (string Left, string Right) Cut(string a_Text, int a_Index) =>
        (a_Text[..a_Index].Trim(), a_Text[(a_Index + 1)..].Trim());

    FormatException Error(string a_What) => new($"{a_Place}: this question {a_What}.");

    /// <summary>
    /// The characters ruled out before the 1 keep numbers that merely end in 1 plural, such as 21
    /// or 0.1.
    /// </summary>
    [GeneratedRegex(@"(?<![\d.,/=])(1 (more )?\w+)\(s\)")]
    private static partial Regex Singular();

    /// <summary>
    /// A colon begins the format unless it stands inside single quotes, so a quoted text in a
    /// formula may contain one.
    /// </summary>
    [GeneratedRegex(@"\{(?<formula>('[^']*'|[^{}:'])+)(:(?<format>[^{}]+))?\}")]
    private static partial Regex Braces();
}
