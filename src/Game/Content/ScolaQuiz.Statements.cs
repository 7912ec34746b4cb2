using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Pobbles.Game;

public sealed partial class ScolaQuiz
{
    static readonly JsonSerializerOptions s_Readable = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>The learning statement of all answered questions.</summary>
    public string CreateTinCanJsonString(string a_UserId)
    {
        var responses = string.Join(',', m_AnsweredQuestions.Select(a_Question => a_Question.GetResponseJsonString()));
        return Statement(ScolaServerManager.LRS_HOME_PAGE, a_UserId, m_AnsweredQuestions.Sum(a_Question => Math.Max(0, a_Question.score)),
            m_AnsweredQuestions.Count, responses, m_AnsweredQuestions.Sum(a_Question => a_Question.time));
    }

    /// <summary>The learning statement of one question of an assessment, with its number there.</summary>
    public string CreateTinCanVALOQuestionJsonString(string a_UserId, ScolaQuestion a_Question)
    {
        var response = JsonNode.Parse(a_Question.GetResponseJsonString())!;
        response["count"] = $"{numQuestionsAnswered + numQuestionsSkipped}";
        response["total"] = $"{numQuestionsToAnswer + numQuestionsSkipped}";
        return Statement(ScolaServerManager.LRS_VALO_HOME_PAGE, a_UserId, 1, 1, response.ToJsonString(s_Readable), a_Question.time);
    }

    string Statement(string a_HomePage, string a_UserId, int a_Score, int a_HighestScore, string a_Responses, float a_Seconds)
    {
        var activity = $"{a_HomePage}/expapi/activities/{(id.Length < 2 ? "" : id[1..^1])}";
        return new JsonObject
        {
            ["actor"] = new JsonObject { ["objectType"] = "Agent", ["account"] = new JsonObject { ["homePage"] = a_HomePage, ["name"] = a_UserId } },
            ["verb"] = new JsonObject { ["id"] = a_HomePage + "/expapi/verbs/Attempted", ["display"] = new JsonObject { ["en-US"] = "Attempted" } },
            ["object"] = new JsonObject
            {
                ["id"] = activity,
                ["objectType"] = "Activity",
                ["definition"] = new JsonObject { ["name"] = new JsonObject { ["en-US"] = id }, ["extensions"] = new JsonObject { [activity] = id } },
            },
            ["result"] = new JsonObject
            {
                ["score"] = new JsonObject { ["raw"] = a_Score, ["min"] = 0, ["max"] = a_HighestScore },
                ["success"] = true,
                ["completion"] = true,
                ["response"] = $"[{a_Responses.Replace('"', '\'')}]",
                ["duration"] = $"PT{(int)a_Seconds / 3600}H{(int)a_Seconds % 3600 / 60}M{a_Seconds % 60}S",
            },
        }.ToJsonString(s_Readable);
    }
}
