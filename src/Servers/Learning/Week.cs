namespace Pobbles.Servers;

/// <summary>A week starting on Monday at 00:00 UTC: the period of leaderboards, challenges and gifts.</summary>
readonly record struct Week(int Number)
{
    // A Monday.
    static readonly DateTime s_First = new(2024, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    public static Week Of(DateTime a_Time) => new((int)Math.Floor((a_Time - s_First).TotalDays / 7));

    public static Week Now => Of(ServerClock.UtcNow);

    public DateTime Start => s_First.AddDays(Number * 7);

    public DateTime End => Start.AddDays(7);

    public Week Previous => new(Number - 1);
}
