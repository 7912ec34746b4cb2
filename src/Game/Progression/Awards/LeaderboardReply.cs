namespace Pobbles.Game;

/// <summary>A leaderboard as the learning server sends it.</summary>
/// <param name="Own">The child's entry, which may lie beyond the listed ones.</param>
/// <param name="End">The end of the period, in UTC.</param>
public sealed record LeaderboardReply(List<ScolaLeaderboardData> Entries, ScolaLeaderboardData? Own, DateTime? End)
{
    /// <summary>Null if the reply has no list. Entries that cannot be read are left out.</summary>
    public static LeaderboardReply? From(ReplyObject? a_Reply)
    {
        if (a_Reply?.GetValueOrDefault("leaderboard") is not List<object?> rows)
            return null;
        return new(
            [.. rows.Select(Entry).OfType<ScolaLeaderboardData>()],
            Entry(a_Reply.GetValueOrDefault("user")),
            TimeOf(a_Reply, "lastDay")
        );
    }

    /// <summary>Reads milliseconds since 1970. Null if the value is missing, 0 or no date.</summary>
    public static DateTime? TimeOf(ReplyObject a_Reply, string a_Key)
    {
        bool isNumber = long.TryParse(a_Reply.Text(a_Key), out long milliseconds);
        bool isDate = isNumber && milliseconds > 0 && milliseconds < DateTimeOffset.MaxValue.ToUnixTimeMilliseconds();
        return isDate ? DateTime.UnixEpoch.AddMilliseconds(milliseconds) : null;
    }

    static ScolaLeaderboardData? Entry(object? a_Row) => a_Row is ReplyObject row ? ScolaLeaderboardData.fromJSONDict(row) : null;
}
