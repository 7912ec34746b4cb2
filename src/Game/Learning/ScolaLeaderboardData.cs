namespace Pobbles.Game;

/// <summary>A row of a leaderboard.</summary>
/// <param name="userName">The user's id, as <see cref="userId"/>.</param>
/// <param name="name">What the board shows.</param>
public sealed record ScolaLeaderboardData(string userName, string name, int ranking, int time, int score, DateTime date)
{
    public string userId => userName;

    /// <summary>Whether the three figures of a defended island are there.</summary>
    public bool hasMultiplayerData { get; private init; }
    public int enemiesDefeated { get; private init; }
    public int buildingsDestroyed { get; private init; }
    public int friendsTowers { get; private init; }

    /// <summary>None for a row that cannot be read.</summary>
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
                // Boards of points call it so.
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
