namespace Pobbles.Game;

/// <summary>A row of a leaderboard.</summary>
/// <param name="userName">The user's ID, the same as <see cref="userId"/>.</param>
/// <param name="name">The display name.</param>
public sealed record ScolaLeaderboardData(string userName, string name, int ranking, int time, int score, DateTime date)
{
    public string userId => userName;

    /// <summary>True if the row has the three invasion statistics below.</summary>
    public bool hasMultiplayerData { get; private set; }
    public int enemiesDefeated { get; private set; }
    public int buildingsDestroyed { get; private set; }
    public int friendsTowers { get; private set; }

    public void setMultiplayerData(int a_Enemies, int a_Buildings, int a_Towers)
    {
        hasMultiplayerData = true;
        enemiesDefeated = a_Enemies;
        buildingsDestroyed = a_Buildings;
        friendsTowers = a_Towers;
    }

    /// <summary>Returns null if the row cannot be parsed.</summary>
    public static ScolaLeaderboardData? fromJSONDict(ReplyObject a_Row)
    {
        try
        {
            bool isDefence =
                a_Row.ContainsKey("enemiesKilled")
                && a_Row.ContainsKey("buildingsDestroyed")
                && a_Row.ContainsKey("friendsTowers");
            ScolaLeaderboardData row = new(
                a_Row.Text("userName"),
                a_Row.Text("name"),
                a_Row.Needed<int>("rank"),
                a_Row.Optional("time", 0),
                // Point leaderboards call the score "point".
                a_Row.Needed<int>(a_Row.ContainsKey("score") ? "score" : "point"),
                DateTime.UnixEpoch.AddMilliseconds(a_Row.Needed<long>("createDate"))
            );
            if (isDefence)
            {
                row.setMultiplayerData(
                    a_Row.Needed<int>("enemiesKilled"),
                    a_Row.Needed<int>("buildingsDestroyed"),
                    a_Row.Needed<int>("friendsTowers")
                );
            }
            return row;
        }
        catch (Exception reason) when (reason is UnreadableReply or ArgumentOutOfRangeException)
        {
            Log.Warning($"A row of a leaderboard cannot be read: {reason.Message}");
            return null;
        }
    }
}
