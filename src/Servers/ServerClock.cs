namespace Pobbles.Servers;

/// <summary>The clock of all local servers.</summary>
public static class ServerClock
{
    /// <summary>How far the servers are ahead of the system's clock. Only tests set it.</summary>
    public static TimeSpan Offset { get; set; }

    /// <summary>Returns the system time in UTC. Only tests replace it.</summary>
    public static Func<DateTime> Device { get; set; } = () => DateTime.UtcNow;

    public static DateTime UtcNow => Device() + Offset;
}
