namespace Pobbles.Servers;

/// <summary>
/// Days, weeks and months begin at midnight in the computer's time zone, because the servers run in the children's home. Stored
/// times are in UTC.
/// </summary>
static class HomeTime
{
    public static DateTime Now => FromUtc(ServerClock.UtcNow);

    public static DateTime FromUtc(DateTime a_Time) => DateTime.SpecifyKind(a_Time, DateTimeKind.Utc).ToLocalTime();

    public static DateTime ToUtc(DateTime a_Time) => DateTime.SpecifyKind(a_Time, DateTimeKind.Local).ToUniversalTime();
}

/// <summary>A week starting on Monday: the period of leaderboards, challenges and gifts.</summary>
readonly record struct Week(int Number)
{
    // A Monday.
    static readonly DateTime s_First = new(2024, 1, 1);

    public static Week Now => Of(ServerClock.UtcNow);

    /// <param name="a_Time">In UTC.</param>
    public static Week Of(DateTime a_Time) => new((int)Math.Floor((HomeTime.FromUtc(a_Time) - s_First).TotalDays / 7));

    /// <summary>In UTC, like <see cref="End"/>.</summary>
    public DateTime Start => HomeTime.ToUtc(s_First.AddDays(Number * 7));

    public DateTime End => Next.Start;

    public Week Next => new(Number + 1);

    public Week Previous => new(Number - 1);
}
