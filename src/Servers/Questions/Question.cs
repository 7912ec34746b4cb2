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
sealed partial record Question(string Ask, string Write, string[] Answers, (string Choice, string Hint)[] Wrong, string Because, string Picture)
{
    public bool IsChoice => Wrong.Length > 0;

    /// <summary>All choices with their explanations: numbers in order, other answers wherever their letters put them.</summary>
    public (string Choice, string Hint)[] Choices =>
        [.. Wrong.Append((Answers[0], Because)).OrderBy(a_Choice => NumberIn(a_Choice.Item1)).ThenBy(a_Choice => a_Choice.Item1, StringComparer.Ordinal)];

    /// <summary>Two questions with the same face are the same to a child.</summary>
    public string Face => $"{Ask}|{Write}|{Picture}|{(IsChoice ? string.Join('|', Choices.Select(a_Choice => a_Choice.Choice)) : "")}";

    static decimal NumberIn(string a_Choice) => decimal.TryParse(Digits().Match(a_Choice).Value, NumberStyles.Number, CultureInfo.InvariantCulture, out var number) ? number : 0;

    [GeneratedRegex(@"\d[\d,]*(\.\d+)?")]
    private static partial Regex Digits();
}
