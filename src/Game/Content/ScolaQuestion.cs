using System.Text.Json;
using System.Xml.Linq;

namespace Pobbles.Game;

public enum ScolaQuestionDifficulty
{
    Easy,
    Medium,
    Hard,
    Unknown,
}

/// <summary>A question, the child's answer to it, and the feedback shown afterwards.</summary>
public abstract class ScolaQuestion
{
    readonly ScolaSolutionMaterial[] m_SolutionMaterials;
    protected readonly ScolaQuestionResponseCondition[] m_ResponseConditions;
    protected ScolaQuestionResponseCondition? m_ChosenResponseCondition;

    protected ScolaQuestion(XElement a_Item, ScolaQuestionDifficulty a_Difficulty)
    {
        title = (string?)a_Item.Attribute("title");
        identifier = a_Item.Value("ident");
        difficulty = a_Difficulty;
        m_SolutionMaterials =
        [
            .. a_Item
                .Elements("itemfeedback")
                .Select(a_Feedback => new ScolaSolutionMaterial(
                    a_Feedback.Value("ident"),
                    QuestionXml.CreateMaterialListFromNode(
                        a_Feedback.Element("solution")?.Element("solutionmaterial")?.Element("material")
                    )
                )),
        ];
        m_ResponseConditions =
        [
            .. a_Item
                .Elements("resprocessing")
                .Elements("respcondition")
                .Select(a_Condition => new ScolaQuestionResponseCondition(a_Condition)),
        ];
    }

    public string? title { get; }

    /// <summary>Identifies the question in learning statements, reports and stored attempts.</summary>
    public string identifier { get; }
    public ScolaQuestionDifficulty difficulty { get; }
    public bool hasConfirmedAnswers { get; private set; }
    public bool areAnswersCorrect { get; private set; }
    public int score { get; private set; }

    /// <summary>Seconds that the child took to answer.</summary>
    public float time { get; private set; }

    public static ScolaQuestion CreateFromXML(XElement a_Item, ScolaQuestionDifficulty a_Difficulty)
    {
        XElement? presentation = a_Item.Element("presentation");
        if (presentation?.Element("response_lid") != null)
            return new ScolaQuestionMC(a_Item, a_Difficulty);
        if (presentation?.Element("response_str") != null)
            return new ScolaQuestionFIB(a_Item, a_Difficulty);
        throw new InvalidDataException("ScolaQuestion::CreateFromXML - unable to determine question type from XML data.");
    }

    public abstract bool CanConfirmAnswer();

    /// <summary>Returns the answer as JSON for a learning statement.</summary>
    public abstract string GetResponseJsonString();

    public abstract ScolaQuestionMaterial[]? GetExplanationMaterial();

    /// <summary>Loads the answer of a stored attempt for a review.</summary>
    public abstract void InjectQuestionResponseData(ScolaQuestionResponseCondition a_Stored);

    protected abstract bool DoesPass(ScolaQuestionResponseCondition a_Condition);

    public void ConfirmAnswers(float a_Seconds)
    {
        if (hasConfirmedAnswers)
        {
            Log.Error("Trying to confirm answers to a question that has already had it's answers confirmed!");
            return;
        }
        time = a_Seconds;
        hasConfirmedAnswers = true;
        CalculateScoreAndResponse();
        areAnswersCorrect = score > 0;
        Log.Info(areAnswersCorrect ? "You answered question correctly!" : "Answer to question was incorrect :(");
    }

    /// <summary>Chooses the first condition that passes. If none does, chooses the last one, with a score of 0.</summary>
    public void CalculateScoreAndResponse()
    {
        ScolaQuestionResponseCondition? passed = m_ResponseConditions.FirstOrDefault(DoesPass);
        m_ChosenResponseCondition = passed ?? m_ResponseConditions.LastOrDefault();
        score = passed?.score ?? 0;
    }

    public virtual ScolaQuestionMaterial[]? GetSolutionMaterials() =>
        m_SolutionMaterials
            .FirstOrDefault(a_Solution => a_Solution.id == m_ChosenResponseCondition?.solutionId)
            ?.solutionMaterials;

    /// <summary>Returns the chosen condition's title, in green for a correct answer and red for a wrong one.</summary>
    public ScolaQuestionMaterial? GetResponseMaterial() =>
        m_ChosenResponseCondition == null
            ? null
            : new ScolaQuestionTextMaterial(
                $"<color={Look.Colour(score > 0 ? "Green" : "Red").Hex}>{m_ChosenResponseCondition.title}</color>",
                true
            );

    public KeyValuePair<string, string>[]? ChosenResponseConditionData => m_ChosenResponseCondition?.CloneValuesToEqual();

    /// <summary>The answers that score, by the id of the blank or of the choice list.</summary>
    public ILookup<string, string> ExpectedAnswers =>
        m_ResponseConditions
            .Where(a_Condition => a_Condition.score > 0)
            .SelectMany(a_Condition => a_Condition.valuesToEqual)
            .ToLookup(a_Pair => a_Pair.Key, a_Pair => a_Pair.Value, StringComparer.OrdinalIgnoreCase);

    public static bool HasVideoSolution => false;

    /// <summary>
    /// Builds the answer's JSON. Double quotes in values become single quotes, because learning statements replace all double
    /// quotes anyway.
    /// </summary>
    protected string ResponseJson(string a_Text, string a_ResponseId)
    {
        (string Name, string Value)[] members =
        [
            ("item", identifier),
            ("text", a_Text),
            ("score", $"{score}"),
            ("response", a_ResponseId),
            ("seconds", LearningStatement.NumberOf(time)),
        ];
        IEnumerable<string> pairs = members.Select(a_Member => $"\"{a_Member.Name}\":{Quote(a_Member.Value)}");
        return "{" + string.Join(", ", pairs) + "}";

        static string Quote(string a_Value) => JsonSerializer.Serialize(a_Value.Replace('"', '\''), LearningStatement.READABLE);
    }
}
