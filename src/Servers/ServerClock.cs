namespace Pobbles.Servers;

/// <summary>The clock of all local servers.</summary>
public static class ServerClock
{
    /// <summary>How far the servers are ahead of the system's clock. Only tests set it.</summary>
    public static TimeSpan Offset { get; set; }

    public static DateTime UtcNow => DateTime.UtcNow + Offset;
}
