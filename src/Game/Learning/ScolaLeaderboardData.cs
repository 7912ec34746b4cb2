namespace Pobbles.Game;

/// <summary>A row of a leaderboard.</summary>
/// <param name="userName">The user's ID, the same as <see cref="userId"/>.</param>
/// <param name="name">The display name.</param>
public sealed record ScolaLeaderboardData(string userName, string name, int ranking, int time, int score, DateTime date)
{
    public string userId => userName;

    /// <summary>True if the row has the three invasion statistics below.</summary>
    public bool hasMultiplayerData { get; private init; }
    public int enemiesDefeated { get; private init; }
    public int buildingsDestroyed { get; private init; }
    public int friendsTowers { get; private init; }

    /// <summary>Returns null if the row cannot be parsed.</summary>
    public static ScolaLeaderboardData? fromJSONDict(ReplyObject a_Row)
    {
        try
        {
            bool isDefence =
                a_Row.ContainsKey("enemiesKilled")
                && a_Row.ContainsKey("buildingsDestroyed")
                && a_Row.ContainsKey("friendsTowers");
            return new(
                a_Row.Text("userName"),
                a_Row.Text("name"),
                a_Row.Needed<int>("rank"),
                a_Row.Optional("time", 0),
                // Point leaderboards call the score "point".
                a_Row.Needed<int>(a_Row.ContainsKey("score") ? "score" : "point"),
                DateTime.UnixEpoch.AddMilliseconds(a_Row.Needed<long>("createDate"))
            )
            {
                hasMultiplayerData = isDefence,
                enemiesDefeated = isDefence ? a_Row.Needed<int>("enemiesKilled") : 0,
                buildingsDestroyed = isDefence ? a_Row.Needed<int>("buildingsDestroyed") : 0,
                friendsTowers = isDefence ? a_Row.Needed<int>("friendsTowers") : 0,
            };
        }
        catch (Exception reason) when (reason is UnreadableReply or ArgumentOutOfRangeException)
        {
            Log.Warning($"A row of a leaderboard cannot be read: {reason.Message}");
            return null;
        }
    }
}
