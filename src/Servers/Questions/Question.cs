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
sealed record Question(string Ask, string Write, string[] Answers, (string Choice, string Hint)[] Wrong, string Because, string Picture)
{
    public bool IsChoice => Wrong.Length > 0;

    /// <summary>Two questions with the same face are the same to a child.</summary>
    public string Face => $"{Ask}|{Write}|{Picture}|{(IsChoice ? string.Join('|', Wrong.Select(a_Wrong => a_Wrong.Choice).Append(Answers[0]).Order()) : "")}";
}
