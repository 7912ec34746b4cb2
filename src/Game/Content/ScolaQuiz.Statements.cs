/*
 * Turns answered questions into learning statements, one for the whole quiz or one for a single
 * question, by taking the response JSON from each question and passing it to
 * LearningStatement.Compose in single quotes.
 */
using System.Text.Json.Nodes;

namespace Pobbles.Game;

public sealed partial class ScolaQuiz
{
    /// <summary>Builds the learning statement for all answered questions.</summary>
    public string CreateTinCanJsonString(string a_UserId) =>
        LearningStatement.Compose(
            ScolaServerManager.LRS_HOME_PAGE,
            a_UserId,
            id,
            m_AnsweredQuestions.Sum(a_Question => Math.Max(0, a_Question.score)),
            m_AnsweredQuestions.Count,
            InSingleQuotes(string.Join(',', m_AnsweredQuestions.Select(a_Question => a_Question.GetResponseJsonString()))),
            m_AnsweredQuestions.Sum(a_Question => a_Question.time)
        );

    /// <summary>Builds the learning statement for one question of an assessment, including its position in the quiz.</summary>
    public string CreateTinCanVALOQuestionJsonString(string a_UserId, ScolaQuestion a_Question)
    {
        JsonNode response = JsonNode.Parse(a_Question.GetResponseJsonString())!;
        // Skipped questions count on both sides: with 3 skipped, 2 answered and 7 to answer this
        // gives 5 of 10. ConfirmAnswer must run first if the position is to include this question.
        response["count"] = $"{numQuestionsAnswered + numQuestionsSkipped}";
        response["total"] = $"{numQuestionsToAnswer + numQuestionsSkipped}";
        return LearningStatement.Compose(
            ScolaServerManager.LRS_VALO_HOME_PAGE,
            a_UserId,
            id,
            1,
            1,
            InSingleQuotes(response.ToJsonString(LearningStatement.READABLE)),
            a_Question.time
        );
    }

    static string InSingleQuotes(string a_Json) => a_Json.Replace('"', '\'');
}
