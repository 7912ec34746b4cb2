using System.Text.RegularExpressions;

namespace Pobbles.Servers;

enum WordKind
{
    Plain,

    /// <summary>An input box that shows its text once it is answered.</summary>
    Blank,
    RightChoice,
    WrongChoice,
}

/// <summary>The unit of a lesson page's layout: lines break between words.</summary>
sealed record LessonWord(string Text, WordKind Kind = WordKind.Plain);

/// <summary>Turns the texts of a question into words for a lesson page.</summary>
static partial class LessonText
{
    public static LessonWord[] Plain(string a_Text) =>
        [.. a_Text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(a_Word => new LessonWord(a_Word))];

    /// <summary>The choices, or the line to complete.</summary>
    public static LessonWord[] AnswerLine(Question a_Question)
    {
        List<LessonWord> words = [];
        foreach ((int index, Choice choice) in a_Question.Choices.Index())
            words.Add(new(choice.Text, index == a_Question.RightChoice ? WordKind.RightChoice : WordKind.WrongChoice));
        foreach ((int index, string text) in a_Question.Write.Split(Question.BLANK).Index())
        {
            if (index > 0)
                words.Add(new(a_Question.Answers[index - 1], WordKind.Blank));
            words.AddRange(Plain(text));
        }
        return [.. words];
    }

    /// <summary>A step with a blank in place of its result: the number after its last "=", or else the answer.</summary>
    public static LessonWord[] WithBlank(string a_Step, string a_Answer)
    {
        Match result = Result().Match(a_Step);
        if (!result.Success)
            result = Regex.Match(a_Step, $@"(?<= ){Regex.Escape(a_Answer)}(?=( [\p{{L}}°]+){{0,2}}\.$)");
        if (!result.Success)
            return Plain(a_Step);
        string after = a_Step[(result.Index + result.Length)..].TrimStart(',').TrimEnd('.');
        return [.. Plain(a_Step[..result.Index]), new(result.Value, WordKind.Blank), .. Plain(after)];
    }

    [GeneratedRegex(@"(?<== )\d+(,\d{3})*([./]\d+)?(?![^=]*=)(?![\w/]| [+−×÷:])")]
    private static partial Regex Result();
}
