namespace Pobbles.Game;

/// <summary>The game server's time, which the game's timers use. Estimated from the last successful response.</summary>
public sealed partial class ServerManager
{
    static readonly DateTime s_JavaStartingDate = DateTime.UnixEpoch;
    static TimeSpan s_ServerToDevice;

    /// <summary>Raised when the offset between server and device time jumps, which means that a clock was changed.</summary>
    public static event Action? OnExcessiveTimeDifferenceDetectedE;

    /// <summary><see cref="DateTime.MinValue"/> before the first response.</summary>
    public static DateTime LastReceivedServerTime { get; private set; }

    public static DateTime GetEstimatedServerTimeNow() => ConvertDateTimeToServerTime(Clock.Utc);

    /// <param name="a_Device">A time on the device's clock, in its time zone unless it is marked as UTC.</param>
    public static DateTime ConvertDateTimeToServerTime(DateTime a_Device)
    {
        if (LastReceivedServerTime == DateTime.MinValue)
            Log.Error("Requesting local -> server time but Server is not ready yet!!!");
        return WithoutTimeZone(a_Device.ToUniversalTime()) + s_ServerToDevice;
    }

    /// <summary>Converts a server time, which is in UTC, to the time zone of the device, where the player's days begin and end.</summary>
    public static DateTime ToPlayersTime(DateTime a_ServerTime) =>
        DateTime.SpecifyKind(a_ServerTime, DateTimeKind.Utc).ToLocalTime();

    /// <summary>The opposite of <see cref="ToPlayersTime"/>.</summary>
    public static DateTime FromPlayersTime(DateTime a_Local) =>
        WithoutTimeZone(DateTime.SpecifyKind(a_Local, DateTimeKind.Local).ToUniversalTime());

    /// <summary>Converts milliseconds since 1970 to a date. 0 becomes <see cref="DateTime.MinValue"/>.</summary>
    public static DateTime GetDateTimeFromServerTime(ulong a_Milliseconds)
    {
        if (a_Milliseconds == 0)
            return DateTime.MinValue;
        double maxMilliseconds = (DateTime.MaxValue - s_JavaStartingDate).TotalMilliseconds - 1;
        return WithoutTimeZone(s_JavaStartingDate.AddMilliseconds(Math.Min(a_Milliseconds, maxMilliseconds)));
    }

    public static long GetServerTimeFromDateTime(DateTime a_Time) =>
        a_Time == DateTime.MinValue ? 0 : (a_Time.Ticks - s_JavaStartingDate.Ticks) / TimeSpan.TicksPerMillisecond;

    public static void UpdateServerTime(DateTime a_ServerTime)
    {
        if (a_ServerTime == DateTime.MinValue)
            return;
        TimeSpan offset = a_ServerTime - WithoutTimeZone(Clock.Utc);
        double minutes = (offset - s_ServerToDevice).TotalMinutes;
        bool jumped =
            LastReceivedServerTime != DateTime.MinValue && Math.Abs(minutes) > Constants.RELOAD_GAME_IF_MINUTES_CHANGED_EXCEEDED;
        LastReceivedServerTime = a_ServerTime;
        s_ServerToDevice = offset;
        if (!jumped)
            return;
        Log.Error(
            $"Minutes have changed by {Constants.RELOAD_GAME_IF_MINUTES_CHANGED_EXCEEDED} or more! This is naughty! CHEATER! Total difference = [{minutes}]."
        );
        OnExcessiveTimeDifferenceDetectedE.Raise();
    }

    public static void ResetStaticData()
    {
        LastReceivedServerTime = DateTime.MinValue;
        s_ServerToDevice = TimeSpan.Zero;
    }

    // Server times have no time zone.
    static DateTime WithoutTimeZone(DateTime a_Time) => DateTime.SpecifyKind(a_Time, DateTimeKind.Unspecified);
}
