using System.Globalization;
using System.Text.RegularExpressions;

namespace Pobbles.Servers;

enum Difficulty
{
    Easy,
    Medium,
    Hard,
}

/// <summary>A question as a child meets it, with all of its numbers.</summary>
/// <param name="Ask">The last sentence is the question, what stands before it the story.</param>
/// <param name="Write">What is to be completed, with "___" for each blank; empty for a choice.</param>
/// <param name="Answers">One for each blank, or the right choice.</param>
/// <param name="Wrong">The other choices, each with a hint for whoever takes it.</param>
/// <param name="Because">How to find the answer.</param>
/// <param name="Picture">What is drawn, or empty.</param>
sealed partial record Question(
    string Ask,
    string Write,
    string[] Answers,
    (string Choice, string Hint)[] Wrong,
    string Because,
    string Picture
)
{
    const int MOST_TIMES = 6;

    public bool IsChoice => Wrong.Length > 0;

    /// <summary>All choices with their explanations: numbers in order, other answers wherever their letters put them.</summary>
    public (string Choice, string Hint)[] Choices =>
        [
            .. Wrong
                .Append((Answers[0], Because))
                .OrderBy(a_Choice => NumberIn(a_Choice.Item1))
                .ThenBy(a_Choice => a_Choice.Item1, StringComparer.Ordinal),
        ];

    /// <summary>Two questions with the same face are the same to a child.</summary>
    public string Face =>
        $"{Ask}|{Write}|{Picture}|{(IsChoice ? string.Join('|', Choices.Select(a_Choice => a_Choice.Choice)) : "")}";

    /// <summary>
    /// All that a child may write for an answer: 4.60 is as right as 4.6, and 4/6 as 2/3. A question about whole numbers
    /// has only one way, so that the keypad needs no point.
    /// </summary>
    public IEnumerable<string> WaysToWrite(string a_Answer)
    {
        string answer = a_Answer.Replace(",", "");
        if (answer.Split('/') is [var above, var below])
        {
            return Enumerable
                .Range(1, MOST_TIMES)
                .Select(a_Times =>
                    $"{int.Parse(above, CultureInfo.InvariantCulture) * a_Times}/{int.Parse(below, CultureInfo.InvariantCulture) * a_Times}"
                );
        }

        if (
            !Point().IsMatch(Ask + Write + answer)
            || !decimal.TryParse(answer, NumberStyles.Number, CultureInfo.InvariantCulture, out decimal number)
        )
        {
            return [answer];
        }

        string[] formats = ["0.0", "0.00", "0.000", "#.###"];
        return formats
            .Select(a_Format => number.ToString(a_Format, CultureInfo.InvariantCulture))
            .Where(a_Text => decimal.TryParse(a_Text, CultureInfo.InvariantCulture, out decimal same) && same == number)
            .Prepend(answer)
            .Distinct();
    }

    static decimal NumberIn(string a_Choice) =>
        decimal.TryParse(Digits().Match(a_Choice).Value, NumberStyles.Number, CultureInfo.InvariantCulture, out decimal number)
            ? number
            : 0;

    [GeneratedRegex(@"\d[\d,]*(\.\d+)?")]
    public static partial Regex Digits();

    [GeneratedRegex(@"\d\.\d")]
    private static partial Regex Point();
}
