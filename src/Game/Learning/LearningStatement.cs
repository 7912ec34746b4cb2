/*
 * Composes an "Attempted" statement as a JSON string from a user, a content ID, a score, the
 * answers and the time taken. Compose builds the whole object in one expression and uses NumberOf
 * for the seconds in its duration; nothing is kept between calls.
 */
using System.Globalization;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Pobbles.Game;

/// <summary>Builds the JSON statement that reports a child's attempt at some content to the learning record store.</summary>
static class LearningStatement
{
    public static readonly JsonSerializerOptions READABLE = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <param name="a_ContentId">Including its surrounding braces.</param>
    /// <param name="a_Response">The answers, as comma-separated objects with single-quoted strings.</param>
    public static string Compose(
        string a_HomePage,
        string a_UserId,
        string a_ContentId,
        int a_Score,
        int a_HighestScore,
        string a_Response,
        float a_Seconds
    )
    {
        // Drops the first and last character without checking that they are braces: "{ab}" becomes
        // "ab". The length test is needed because the range would throw for a one-character ID.
        string activity = $"{a_HomePage}/expapi/activities/{(a_ContentId.Length < 2 ? "" : a_ContentId[1..^1])}";
        // The activity address serves as both the object's ID and the extension key, while the
        // name and the extension value keep the braces. Success and completion are true whatever
        // the score. The casts bind before the division, so hours and minutes use whole seconds
        // and only the last part keeps the fraction: 3725.5 seconds gives 1 hour, 2 minutes and
        // 5.5 seconds, written PT1H2M5.5S.
        return new JsonObject
        {
            ["actor"] = new JsonObject
            {
                ["objectType"] = "Agent",
                ["account"] = new JsonObject { ["homePage"] = a_HomePage, ["name"] = a_UserId },
            },
            ["verb"] = new JsonObject
            {
                ["id"] = $"{a_HomePage}/expapi/verbs/Attempted",
                ["display"] = new JsonObject { ["en-US"] = "Attempted" },
            },
            ["object"] = new JsonObject
            {
                ["id"] = activity,
                ["objectType"] = "Activity",
                ["definition"] = new JsonObject
                {
                    ["name"] = new JsonObject { ["en-US"] = a_ContentId },
                    ["extensions"] = new JsonObject { [activity] = a_ContentId },
                },
            },
            ["result"] = new JsonObject
            {
                ["score"] = new JsonObject
                {
                    ["raw"] = a_Score,
                    ["min"] = 0,
                    ["max"] = a_HighestScore,
                },
                ["success"] = true,
                ["completion"] = true,
                ["response"] = $"[{a_Response}]",
                ["duration"] = $"PT{(int)a_Seconds / 3600}H{(int)a_Seconds % 3600 / 60}M{NumberOf(a_Seconds % 60)}S",
            },
        }.ToJsonString(READABLE);
    }

    /// <summary>Formats seconds without an exponent, which durations do not allow.</summary>
    public static string NumberOf(float a_Seconds) => a_Seconds.ToString("0.#######", CultureInfo.InvariantCulture);
}
