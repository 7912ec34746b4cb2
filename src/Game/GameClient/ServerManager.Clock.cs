namespace Pobbles.Game;

/// <summary>The game server's clock, by which everything in the game runs, estimated from its last good answer.</summary>
public sealed partial class ServerManager
{
    static readonly DateTime s_JavaStartingDate = DateTime.UnixEpoch;
    static DateTime s_LastReceivedServerTime = DateTime.MinValue;
    static TimeSpan s_LastTimeSpanFromServerToLocal;

    /// <summary>The clock of the server and that of the device moved against each other: somebody set one of them.</summary>
    public static event Action? OnExcessiveTimeDifferenceDetectedE;

    public static DateTime GetEstimatedServerTimeNow() => ConvertDateTimeToServerTime(Clock.LocalTime);

    public static DateTime ConvertDateTimeToServerTime(DateTime a_Local)
    {
        if (s_LastReceivedServerTime == DateTime.MinValue)
            Log.Error("Requesting local -> server time but Server is not ready yet!!!");
        return Plain(a_Local) + s_LastTimeSpanFromServerToLocal;
    }

    /// <summary>Milliseconds since 1970 as a date; 0 stands for no time.</summary>
    public static DateTime GetDateTimeFromServerTime(ulong a_Milliseconds) =>
        a_Milliseconds == 0
            ? DateTime.MinValue
            : Plain(
                s_JavaStartingDate.AddMilliseconds(
                    Math.Min(a_Milliseconds, (DateTime.MaxValue - s_JavaStartingDate).TotalMilliseconds - 1)
                )
            );

    public static long GetServerTimeFromDateTime(DateTime a_Time) =>
        a_Time == DateTime.MinValue ? 0 : (a_Time.Ticks - s_JavaStartingDate.Ticks) / TimeSpan.TicksPerMillisecond;

    public static void UpdateServerTime(DateTime a_ServerTime)
    {
        if (a_ServerTime == DateTime.MinValue)
            return;
        TimeSpan offset = a_ServerTime - Plain(Clock.LocalTime);
        double minutes = (offset - s_LastTimeSpanFromServerToLocal).TotalMinutes;
        bool jumped =
            s_LastReceivedServerTime != DateTime.MinValue
            && Math.Abs(minutes) > Constants.RELOAD_GAME_IF_MINUTES_CHANGED_EXCEEDED;
        (s_LastReceivedServerTime, s_LastTimeSpanFromServerToLocal) = (a_ServerTime, offset);
        if (!jumped)
            return;
        Log.Error(
            $"Minutes have changed by {Constants.RELOAD_GAME_IF_MINUTES_CHANGED_EXCEEDED} or more! This is naughty! CHEATER! Total difference = [{minutes}]."
        );
        OnExcessiveTimeDifferenceDetectedE.Raise();
    }

    public static void ResetStaticData() =>
        (s_LastReceivedServerTime, s_LastTimeSpanFromServerToLocal) = (DateTime.MinValue, TimeSpan.Zero);

    // Times of the server have no zone.
    static DateTime Plain(DateTime a_Time) => DateTime.SpecifyKind(a_Time, DateTimeKind.Unspecified);
}
