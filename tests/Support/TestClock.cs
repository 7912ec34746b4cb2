using System.Diagnostics;
using Pobbles.Servers;

namespace Pobbles.Support;

/// <summary>Replaces the system's clock, so that tests give the same result at any time of day and year.</summary>
public static class TestClock
{
    /// <summary>Sets the servers' clock to noon of a day far from the end of a week, a month and summer time.</summary>
    public static void Reset() => Set(new DateTime(2026, 6, 10, 12, 0, 0));

    /// <summary>Sets the servers' clock, which goes on from there.</summary>
    public static void Set(DateTime a_Local)
    {
        DateTime utc = a_Local.ToUniversalTime();
        long start = Stopwatch.GetTimestamp();
        ServerClock.Device = () => utc + Stopwatch.GetElapsedTime(start);
        ServerClock.Offset = TimeSpan.Zero;
    }
}
