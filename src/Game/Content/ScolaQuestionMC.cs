/*
 * Reads a multiple-choice item into its prompt and choices, and keeps the id of the chosen one.
 * SetAnswer records the choice until ConfirmAnswers in the base class locks it and scores it
 * through DoesPass. A review calls InjectQuestionResponseData instead, which restores the choice
 * and scores it without confirming. Explanations are found by comparing choice ids.
 */
using System.Net;
using System.Xml.Linq;

namespace Pobbles.Game;

/// <summary>A multiple-choice question.</summary>
public sealed class ScolaQuestionMC : ScolaQuestion
{
    public ScolaQuestionMC(XElement a_Item, ScolaQuestionDifficulty a_Difficulty)
        : base(a_Item, a_Difficulty)
    {
        XElement presentation = a_Item.Child("presentation");
        XElement response = presentation.Child("response_lid");
        questionMaterials = QuestionXml.CreateMaterialListFromNode(presentation.Element("material"));
        typeId = response.Value("ident");
        mcAnswerData =
        [
            .. response
                .Child("render_choice")
                .Elements("response_label")
                .Select(a_Label => new ScolaQuestionMCAnswerData(
                    a_Label.Value("ident"),
                    QuestionXml.CreateMaterialListFromNode(a_Label.Element("material")),
                    QuestionXml.CreateMaterialListFromNode(a_Label.Element("explanation"))
                )),
        ];
    }

    /// <summary>The id by which the response conditions refer to this question's answer.</summary>
    public string typeId { get; }
    /// <summary>
    /// Null until a choice is made or a stored one is loaded.
    /// </summary>
    public string? choiceId { get; private set; }
    public ScolaQuestionMaterial[]? questionMaterials { get; }
    public ScolaQuestionMCAnswerData[] mcAnswerData { get; }

    public void SetAnswer(string a_AnswerId)
    {
        // Later calls are ignored, so the choice cannot drift away from the score already given.
        if (!hasConfirmedAnswers)
            choiceId = a_AnswerId;
    }

    public string? GetAnswer() => choiceId;

    public override bool CanConfirmAnswer() => !string.IsNullOrEmpty(choiceId);

    /// <summary>
    /// The id is URL-encoded here and decoded again in InjectQuestionResponseData, so the two must
    /// change together. No choice gives an empty text.
    /// </summary>
    public override string GetResponseJsonString() => ResponseJson(WebUtility.UrlEncode(choiceId) ?? "", typeId);

    public override ScolaQuestionMaterial[]? GetExplanationMaterial() => areAnswersCorrect ? null : ExplanationOf(choiceId);

    /// <summary>
    /// Returns the explanation of the correct choice, or the worked solution if the conditions name no existing choice.
    /// </summary>
    public override ScolaQuestionMaterial[]? GetSolutionMaterials()
    {
        // Takes the first matching value of each condition and keeps the last of them: conditions
        // for A and then C give C. If none matches, the default pair has a null Value, which leads
        // to the worked solution below.
        string right = m_ResponseConditions
            .SelectMany(a_Condition => a_Condition.valuesToEqual.Where(MatchesTypeId).Take(1))
            .LastOrDefault()
            .Value;
        return mcAnswerData.Any(a_Answer => a_Answer.id == right) ? ExplanationOf(right) : base.GetSolutionMaterials();
    }

    public override void InjectQuestionResponseData(ScolaQuestionResponseCondition a_Stored)
    {
        // A missing stored answer decodes to null, which leaves the current choice in place.
        choiceId = WebUtility.UrlDecode(a_Stored.AnswersDict?.Values.FirstOrDefault()) ?? choiceId;
        CalculateScoreAndResponse();
        // With a stored answer, the condition just calculated stands. Without one, the stored
        // solution id picks it.
        if (a_Stored.AnswersDict is { Count: > 0 })
            return;
        // Must run after CalculateScoreAndResponse, which would overwrite the condition set here.
        // The score stays as calculated.
        ScolaQuestionResponseCondition? stored = m_ResponseConditions.FirstOrDefault(a_Condition =>
            a_Condition.solutionId == a_Stored.solutionId
        );
        if (stored == null)
            Log.Error($"NO RESPONSE CONDITION SELECTED! ID: [{a_Stored.solutionId}]");
        else
            m_ChosenResponseCondition = stored;
    }

    protected override bool DoesPass(ScolaQuestionResponseCondition a_Condition) =>
        a_Condition.DoesConditionPass(typeId, choiceId);

    /// <summary>
    /// Ignores case, as the scoring does when it compares ids.
    /// </summary>
    bool MatchesTypeId(KeyValuePair<string, string> a_Pair) => a_Pair.Key.Equals(typeId, StringComparison.OrdinalIgnoreCase);

    /// <summary>
    /// Null if no choice has this id or the choice has no explanation.
    /// </summary>
    ScolaQuestionMaterial[]? ExplanationOf(string? a_ChoiceId) =>
        mcAnswerData.FirstOrDefault(a_Answer => a_Answer.id == a_ChoiceId)?.explanationMaterials;
}
