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
sealed record LessonWord(string Text, WordKind Kind = WordKind.Plain)
{
    /// <summary>Whether no line breaks after this word.</summary>
    public bool StaysWithNext { get; init; }
}

/// <summary>Turns the texts of a question into words for a lesson page.</summary>
static partial class LessonText
{
    public static LessonWord[] Plain(string a_Text) =>
        [
            .. from part in LineBreak().Split(a_Text)
            let words = part.Split(' ', StringSplitOptions.RemoveEmptyEntries)
            from indexed in words.Index()
            select new LessonWord(indexed.Item) { StaysWithNext = indexed.Index < words.Length - 1 },
        ];

    /// <summary>A page is only a picture with input boxes, so the choices are lettered and the child types a letter.</summary>
    public static LessonWord[] Choices(Question a_Question) =>
        [
            .. a_Question.Choices.Select(
                (a_Choice, a_Index) =>
                    new LessonWord(
                        $"{Question.LetterOf(a_Index)})  {a_Choice.Text}",
                        a_Index == a_Question.RightChoice ? WordKind.RightChoice : WordKind.WrongChoice
                    )
            ),
        ];

    /// <summary>The words as they stand on a page that does not ask for the answer yet.</summary>
    public static LessonWord[] Unanswered(LessonWord[] a_Words) =>
        [
            .. a_Words.Select(a_Word =>
                a_Word.Kind switch
                {
                    WordKind.Blank => new("?"),
                    WordKind.RightChoice => a_Word with { Kind = WordKind.WrongChoice },
                    _ => a_Word,
                }
            ),
        ];

    /// <summary>The line to complete.</summary>
    public static LessonWord[] AnswerLine(Question a_Question)
    {
        if (a_Question.IsChoice)
            return [new("Letter:"), new(Question.LetterOf(a_Question.RightChoice), WordKind.Blank)];
        List<LessonWord> words = [new("Answer:")];
        foreach ((int index, string text) in a_Question.Write.Split(Question.BLANK).Index())
        {
            if (index > 0)
                words.Add(new(a_Question.Answers[index - 1], WordKind.Blank));
            words.AddRange(Plain(text));
        }
        return [.. words];
    }

    /// <summary>A step with a blank in place of what it works out. A step that works out nothing stays as it is.</summary>
    public static LessonWord[] WithBlank(string a_Step, Question a_Question)
    {
        Match result = FindResult(a_Step, a_Question);
        if (!result.Success)
            return Plain(a_Step);
        string after = a_Step[(result.Index + result.Length)..].TrimStart(',').TrimEnd('.');
        // The digit to write would give away the sum of a column.
        LessonWord[] rest = Plain(after);
        if (rest is [{ Text: "write" }, LessonWord digit, ..])
            rest[1] = digit with { Kind = WordKind.Blank };
        return [.. Plain(a_Step[..result.Index]), new(result.Value, WordKind.Blank), .. rest];
    }

    /// <summary>
    /// The indices of the steps that the child fills in, a page for each, so that no later step shows a result too early.
    /// They end with the last step that works out the answer: an earlier one may give the same number by chance.
    /// </summary>
    public static List<int> StepsToFillIn(Question a_Question)
    {
        string[] steps = Question.Sentences(a_Question.Because);
        string[] results = [.. steps.Select(a_Step => FindResult(a_Step, a_Question).Value)];
        string answer = BareAnswer(a_Question);
        int last = Array.LastIndexOf(results, answer);
        while (last > 0 && results[last - 1] == answer && OnlyRepeatsTheAnswer(steps[last]))
            last--;

        List<int> indices =
        [
            .. Enumerable
                .Range(0, last < 0 ? steps.Length : last + 1)
                .Where(a_Index => a_Index == last || FindCalculation(steps[a_Index], a_Question).Success),
        ];
        return indices.Count > 0 ? indices : [steps.Length - 2];
    }

    /// <summary>True for conclusions such as "So 2 + 5 = 7." and "There are 7."</summary>
    static bool OnlyRepeatsTheAnswer(string a_Step) => a_Step.StartsWith("So ") || !Result().IsMatch(a_Step);

    static Match FindResult(string a_Step, Question a_Question)
    {
        Match calculation = FindCalculation(a_Step, a_Question);
        string answer = Regex.Escape(BareAnswer(a_Question));
        return calculation.Success
            ? calculation
            : Regex.Match(a_Step, $@"(?<= )(?<!(and|,) ){answer}(?=°?( [\p{{L}}°]+){{0,2}}\.$)");
    }

    static Match FindCalculation(string a_Step, Question a_Question)
    {
        // A division is solved by its times fact, whose product the question already names.
        Match factor = UnknownFactor().Match(a_Step);
        if (factor.Success)
            return factor;
        // "So 7 = 7" is the answer to a comparison, not a calculation.
        return a_Question.Answers is ["="] ? Match.Empty : Result().Match(a_Step);
    }

    /// <summary>The last answer, without its unit if it is a quantity.</summary>
    static string BareAnswer(Question a_Question)
    {
        string answer = a_Question.Answers[^1];
        return Quantity().Match(answer) is { Success: true } quantity ? quantity.Groups["number"].Value : answer;
    }

    // A calculation breaks only before its equals sign, and a number keeps its unit.
    [GeneratedRegex(@"(?<! [+−×÷:<>=]) (?![+−×÷:<>] |(?<=\d )(?:[ckm]?m|k?g|ml|L|°C|hundreds?|tens?|ones?)\b)")]
    private static partial Regex LineBreak();

    // The number after the last "=", a quotient before its remainder, or the end of a count.
    [GeneratedRegex(
        @"(?<== )\d+(,\d{3})*([./]\d+)?(?![^=]*=)(?![\w/]| [+−×÷:])|(?<= is )\d+(?=, remainder)|(?<=[Cc]ount[^:]*: (\d+, )*)\d+(?=\.$)"
    )]
    private static partial Regex Result();

    [GeneratedRegex(@"(?<=times table: )\d+(?= × )")]
    private static partial Regex UnknownFactor();

    [GeneratedRegex(@"^\$?(?<number>−?[\d,.]+)(°| [a-z°C/ ]+)?$")]
    private static partial Regex Quantity();
}
