namespace Pobbles.Game;

/// <summary>The invasions that the learning server has scheduled, earliest first.</summary>
public static class InvasionScheduler
{
    static List<ScheduledInvasionData>? s_ScheduledInvasions;

    /// <summary>Fetches the schedule, then calls back. If the request fails, the previous schedule is kept.</summary>
    public static void CheckForInvasions(Action a_Callback) =>
        ScolaServerManager.GetNextInvasion(
            a_Invasions =>
            {
                foreach (ScheduledInvasionData invasion in a_Invasions)
                    KeepMarks(invasion);
                s_ScheduledInvasions = a_Invasions;
                a_Callback();
            },
            a_Error =>
            {
                Log.Warning($"Error getting invasion data {a_Error}");
                a_Callback();
            }
        );

    /// <summary>
    /// An invasion that the player has put off is not announced again. One that cannot be skipped is, because its announcement may
    /// have been closed by a change of scene.
    /// </summary>
    static void KeepMarks(ScheduledInvasionData a_Invasion)
    {
        if (s_ScheduledInvasions?.Find(a_Known => a_Known.code == a_Invasion.code) is not { } known)
            return;
        a_Invasion.hasViewed = known.hasViewed;
        a_Invasion.hasViewedForStart = known.hasViewedForStart && a_Invasion.skippable;
    }

    /// <summary>Returns the current or next invasion, after removing those that have ended.</summary>
    public static ScheduledInvasionData? GetNextInvasion()
    {
        DateTime now = Now;
        while (s_ScheduledInvasions is [{ } first, ..] && first.endDate < now)
            s_ScheduledInvasions.RemoveAt(0);
        return s_ScheduledInvasions?.FirstOrDefault();
    }

    public static bool IsInvasionActive(ScheduledInvasionData? a_Invasion) =>
        a_Invasion != null && a_Invasion.startDate <= Now && a_Invasion.endDate >= Now;

    public static ScheduledInvasionData[]? GetAllUpcomingInvasions() => s_ScheduledInvasions?.ToArray();

    public static bool HasAnyScheduledInvasions() => s_ScheduledInvasions is { Count: > 0 };

    public static void ClearInvasions() => s_ScheduledInvasions = null;

    public static void RemoveInvasion(string a_Code)
    {
        int index = s_ScheduledInvasions?.FindIndex(a_Invasion => a_Invasion.code == a_Code) ?? -1;
        if (a_Code != "" && index >= 0)
            s_ScheduledInvasions!.RemoveAt(index);
    }

    /// <summary>The estimated server time, in UTC.</summary>
    internal static DateTime Now => DateTime.SpecifyKind(ServerManager.GetEstimatedServerTimeNow(), DateTimeKind.Utc);

    static InvasionScheduler() => Statics.OnReset(() => s_ScheduledInvasions = null);
}
