namespace Pobbles.Game;

/// <summary>The game server's time, which the game's timers use. Estimated from the last successful response.</summary>
public sealed partial class ServerManager
{
    static readonly DateTime s_JavaStartingDate = DateTime.UnixEpoch;
    static DateTime s_LastReceivedServerTime = DateTime.MinValue;
    static TimeSpan s_LastTimeSpanFromServerToLocal;

    /// <summary>Raised when the offset between server and device time jumps, which means that a clock was changed.</summary>
    public static event Action? OnExcessiveTimeDifferenceDetectedE;

    public static DateTime GetEstimatedServerTimeNow() => ConvertDateTimeToServerTime(Clock.LocalTime);

    public static DateTime ConvertDateTimeToServerTime(DateTime a_Local)
    {
        if (s_LastReceivedServerTime == DateTime.MinValue)
            Log.Error("Requesting local -> server time but Server is not ready yet!!!");
        return WithoutTimeZone(a_Local) + s_LastTimeSpanFromServerToLocal;
    }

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
        TimeSpan offset = a_ServerTime - WithoutTimeZone(Clock.LocalTime);
        double minutes = (offset - s_LastTimeSpanFromServerToLocal).TotalMinutes;
        bool jumped =
            s_LastReceivedServerTime != DateTime.MinValue
            && Math.Abs(minutes) > Constants.RELOAD_GAME_IF_MINUTES_CHANGED_EXCEEDED;
        s_LastReceivedServerTime = a_ServerTime;
        s_LastTimeSpanFromServerToLocal = offset;
        if (!jumped)
            return;
        Log.Error(
            $"Minutes have changed by {Constants.RELOAD_GAME_IF_MINUTES_CHANGED_EXCEEDED} or more! This is naughty! CHEATER! Total difference = [{minutes}]."
        );
        OnExcessiveTimeDifferenceDetectedE.Raise();
    }

    public static void ResetStaticData()
    {
        s_LastReceivedServerTime = DateTime.MinValue;
        s_LastTimeSpanFromServerToLocal = TimeSpan.Zero;
    }

    // Server times have no time zone.
    static DateTime WithoutTimeZone(DateTime a_Time) => DateTime.SpecifyKind(a_Time, DateTimeKind.Unspecified);
}
