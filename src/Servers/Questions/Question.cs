using System.Text.RegularExpressions;

namespace Pobbles.Servers;

enum Difficulty
{
    Easy,
    Medium,
    Hard,
}

/// <param name="Hint">Shown to a child who picks this choice.</param>
sealed record Choice(string Text, string Hint);

/// <summary>A question with its numbers filled in.</summary>
/// <param name="Ask">The story, if any, followed by the question.</param>
/// <param name="Write">The line to complete, with "___" for each blank; empty for multiple choice.</param>
/// <param name="Answers">One for each blank, or the right choice.</param>
/// <param name="Choices">All choices in the order shown; empty if the answer is typed.</param>
/// <param name="Because">The worked solution, one step a sentence.</param>
/// <param name="Picture">A description for <see cref="Servers.Picture"/>, or empty.</param>
sealed partial record Question(string Ask, string Write, string[] Answers, Choice[] Choices, string Because, string Picture)
{
    public const string BLANK = "___";

    /// <summary>The place of its pattern in the tables.</summary>
    public string Pattern { get; init; } = "";

    // The game compares typed answers as text, so equivalent fractions have to be listed.
    const int LARGEST_DENOMINATOR = 200;
    const int LEAST_MULTIPLES = 12;

    public static readonly string[] Pobbles =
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

    public bool IsChoice => Choices.Length > 0;

    public int RightChoice => Array.FindIndex(Choices, a_Choice => a_Choice.Text == Answers[0]);

    /// <summary>Equal for two questions that differ only in the Pobbles' names or in their wrong choices.</summary>
    public string Key =>
        Pobbles.Aggregate($"{Ask}|{Write}|{Picture}|{string.Join('|', Answers)}", (a_Key, a_Name) => a_Key.Replace(a_Name, ""));

    public static string LetterOf(int a_Choice) => $"{(char)('A' + a_Choice)}";

    public static string[] Sentences(string a_Text) => SentenceEnd().Split(a_Text);

    /// <summary>
    /// Every accepted spelling of an answer: 4.60 for 4.6, and 4/6 for 2/3 unless the simplest form is asked for.
    /// A question without decimals has one spelling, so that its keypad needs no decimal point.
    /// </summary>
    public IEnumerable<string> WaysToWrite(string a_Answer)
    {
        string answer = a_Answer.Replace(",", "");
        if (answer.Split('/') is [string numerator, string denominator])
            return Ask.Contains("simplest") ? [answer] : EquivalentFractions(Numbers.Read(numerator), Numbers.Read(denominator));
        if (!DecimalPoint().IsMatch(Ask + Write + Picture + answer))
            return [answer];

        decimal number = Numbers.Read(answer);
        string[] formats = ["0.0", "0.00", "0.000", "#.###"];
        return formats
            .Select(a_Format => Numbers.Write(number, a_Format))
            .Where(a_Text => a_Text != "" && Numbers.Read(a_Text) == number)
            .Prepend(answer)
            .Distinct();
    }

    static IEnumerable<string> EquivalentFractions(decimal a_Numerator, decimal a_Denominator)
    {
        decimal divisor = Numbers.Gcd(a_Numerator, a_Denominator);
        int numerator = (int)(a_Numerator / divisor);
        int denominator = (int)(a_Denominator / divisor);
        int multiples = Math.Max(Math.Max(LEAST_MULTIPLES, (int)divisor), LARGEST_DENOMINATOR / denominator);
        return Enumerable.Range(1, multiples).Select(a_Times => $"{numerator * a_Times}/{denominator * a_Times}");
    }

    [GeneratedRegex(@"\d\.\d")]
    private static partial Regex DecimalPoint();

    [GeneratedRegex(@"(?<=[.!?]) +")]
    private static partial Regex SentenceEnd();
}
