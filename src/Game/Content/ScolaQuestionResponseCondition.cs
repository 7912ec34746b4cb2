/*
 * Compares a child's answers with the values that one outcome expects, and carries the score and
 * solution id that go with it. Instances are built from a question's XML, to be matched against,
 * or from a stored attempt, to bring back the answers given. ScolaQuestion takes the first
 * condition that passes, using DoesConditionPass for a choice and DoesConditionsPass for blanks.
 * Matching ignores case throughout, and for blanks it can also ignore spaces and commas.
 */
using System.Xml.Linq;

namespace Pobbles.Game;

/// <summary>One outcome of a question: the answers that lead to it, its score and the feedback title.</summary>
public sealed class ScolaQuestionResponseCondition
{
    /// <summary>
    /// Null for a condition read from XML; only a stored attempt can have answers.
    /// </summary>
    readonly Dictionary<string, string>? m_AnswersDict;

    public ScolaQuestionResponseCondition(XElement a_Condition)
    {
        title = a_Condition.Value("title");
        // Stays null without feedback of the type "solution".
        solutionId = a_Condition
            .Elements("displayfeedback")
            .FirstOrDefault(a_Feedback => a_Feedback.Value("feedbacktype").Equals("solution", StringComparison.OrdinalIgnoreCase))
            ?.Value("linkrefid");
        XElement[] expected = [.. a_Condition.Child("conditionvar").Elements("varequal")];
        // An array of pairs rather than a dictionary, because one blank may accept several values
        // under the same id.
        valuesToEqual =
        [
            .. expected.Select(a_Pair =>
                KeyValuePair.Create(a_Pair.Value("respident"), HelperFunctions.StripTagsFromString(a_Pair.Value))
            ),
        ];
        // A single id containing "FIB_ME", in capitals, switches the whole condition to matching
        // in any order.
        isMutuallyExclusive = valuesToEqual.Any(a_Pair => a_Pair.Key.Contains("FIB_ME"));
        // One element with spacecommas="yes" is enough to apply this to all values of the
        // condition.
        ignoreSpaceCommas = expected.Any(a_Pair =>
            "yes".Equals((string?)a_Pair.Attribute("spacecommas"), StringComparison.OrdinalIgnoreCase)
        );
        // Without a score element the outcome is worth 0, which ConfirmAnswers treats as wrong.
        score = a_Condition.Element("setvar")?.WholeNumber() ?? 0;
    }

    /// <summary>The stored outcome of an earlier attempt, with the answers that the child gave.</summary>
    public ScolaQuestionResponseCondition(
        string a_Title,
        string? a_SolutionId,
        KeyValuePair<string, string>[]? a_ValuesToEqual,
        int a_Score,
        Dictionary<string, string>? a_Answers
    )
    {
        title = a_Title;
        solutionId = a_SolutionId;
        valuesToEqual = a_ValuesToEqual ?? [];
        score = a_Score;
        m_AnswersDict = a_Answers;
    }

    public string title { get; }
    public string? solutionId { get; }
    public KeyValuePair<string, string>[] valuesToEqual { get; }
    public int score { get; }

    /// <summary>Whether the blanks may be answered in any order.</summary>
    public bool isMutuallyExclusive { get; }
    public bool ignoreSpaceCommas { get; }

    public KeyValuePair<string, string>[] CloneValuesToEqual() => [.. valuesToEqual];

    /// <summary>
    /// Gives a new copy on each call, so callers can change it without touching the stored answers.
    /// </summary>
    public Dictionary<string, string>? AnswersDict => m_AnswersDict == null ? null : new(m_AnswersDict);

    /// <summary>
    /// With the flag, "1, 000 KG" becomes "1000kg"; without it, "1, 000 kg".
    /// </summary>
    public static string cleanStrVal(string a_Text, bool a_RemoveSpacesAndCommas)
    {
        string text = a_Text.ToLowerInvariant();
        return a_RemoveSpacesAndCommas ? text.Replace(" ", "").Replace(",", "") : text;
    }

    /// <summary>Checks a multiple-choice answer.</summary>
    public bool DoesConditionPass(string? a_ResponseId, string? a_Answer) =>
        !string.IsNullOrEmpty(a_ResponseId)
        && !string.IsNullOrEmpty(a_Answer)
        && valuesToEqual.Any(a_Pair => IsSame(a_Pair.Key, a_ResponseId) && IsSame(a_Pair.Value, a_Answer));

    /// <summary>Checks fill-in-the-blanks answers. Each blank must match a different expected value.</summary>
    public bool DoesConditionsPass(IReadOnlyDictionary<string, string> a_Answers)
    {
        // All is true for an empty collection, so without this check a question with no answers
        // would pass.
        if (a_Answers.Count == 0)
            return false;
        if (!isMutuallyExclusive)
        {
            // Each answer needs one pair with its own id. With a=1, a=one and b=2 expected, the
            // answers a=One and b=2 pass.
            return a_Answers.All(a_Answer =>
                valuesToEqual.Any(a_Pair => IsSame(a_Pair.Key, a_Answer.Key) && Clean(a_Pair.Value) == Clean(a_Answer.Value))
            );
        }

        // Ids play no part here. The list keeps duplicates: if 2, 2 and 3 are expected, then 2, 3,
        // 2 passes.
        List<string> pool = valuesToEqual.Select(a_Pair => Clean(a_Pair.Value)).ToList();
        // Remove takes out one entry and returns false if there is none, so each expected value is
        // used up once: 2, 2, 2 fails at the third.
        return a_Answers.Values.All(a_Answer => pool.Remove(Clean(a_Answer)));
    }

    string Clean(string a_Text) => cleanStrVal(a_Text, ignoreSpaceCommas);

    static bool IsSame(string a_Left, string a_Right) => a_Left.ToLowerInvariant() == a_Right.ToLowerInvariant();

    public override string ToString() => $"{title} ({score})";
}
