namespace Pobbles.Game;

/// <summary>
/// Stores a player's timers and raises an event once when one ends while the player's own island is shown. No event is raised
/// for a timer that ended while the game was closed: its owner must check for that. A timer stays until its owner removes it.
/// </summary>
public sealed class WaitTimeManager : PlayerManager<WaitTimeManager>
{
    WaitTimeData? m_WaitTimeData;
    readonly HashSet<WaitTimer> m_WaitTimersCompletedThisRun = [];

    public event Action<WaitTimer>? OnWaitTimerFinishedE;

    /// <summary>Raised once, when this manager is destroyed with the island.</summary>
    public event Action? m_OnWaitTimerPreDestroyE;

    public IReadOnlyList<WaitTimer> WaitTimers => m_WaitTimeData?.m_WaitTimers ?? [];

    protected override void DoLoadData()
    {
        m_WaitTimeData = m_SSDM!.WaitTimeData;
        m_WaitTimersCompletedThisRun.Clear();
        m_WaitTimersCompletedThisRun.UnionWith(WaitTimers.Where(a_Timer => !a_Timer.HasTimeRemaining));
    }

    protected override void OnDestroyed()
    {
        Log.Info($"[{Owner.Name}] Wait timer on pre-destroy event");
        m_OnWaitTimerPreDestroyE.Raise();
    }

    protected override void OnFrame()
    {
        if (GameManager.Instance is not { IsInWorldMap: true } || !ServerSaveDataManager.IsInLocalPlayerInstance)
            return;
        // Loop by index, because event handlers may add and remove timers.
        for (int i = 0; i < WaitTimers.Count; i++)
        {
            WaitTimer timer = WaitTimers[i];
            if (!timer.HasTimeRemaining && m_WaitTimersCompletedThisRun.Add(timer))
                RaiseFinished(timer);
        }
    }

    public WaitTimer? GetWaitTimer(string a_Name) => WaitTimers.FirstOrDefault(a_Timer => a_Timer.Name == a_Name);

    /// <summary>Adds a timer that starts now.</summary>
    public WaitTimer AddNewWaitTimer(string a_Name, DateTime a_End, bool a_ResetEndTimeOnRemove)
    {
        WaitTimer timer = new(a_Name, ServerManager.GetEstimatedServerTimeNow(), a_End, a_ResetEndTimeOnRemove);
        AddNewWaitTimer(timer);
        return timer;
    }

    public void AddNewWaitTimer(WaitTimer a_Timer)
    {
        if (m_WaitTimeData == null)
            return;
        m_WaitTimeData.m_WaitTimers.Add(a_Timer);
        SaveWaitTimers();
    }

    /// <summary>Replaces the timer with one that starts now, and raises the finished event for the old one.</summary>
    public WaitTimer UpdateWaitTimer(string a_Name, DateTime a_End) =>
        UpdateWaitTimer(new WaitTimer(a_Name, ServerManager.GetEstimatedServerTimeNow(), a_End));

    public WaitTimer UpdateWaitTimer(WaitTimer a_Timer)
    {
        RemoveWaitTimer(a_Timer.Name, true);
        AddNewWaitTimer(a_Timer);
        return a_Timer;
    }

    public void RemoveWaitTimer(WaitTimer a_Timer, bool a_FireFinishedEvent) =>
        RemoveWaitTimer(a_Timer.Name, a_FireFinishedEvent);

    public void RemoveWaitTimer(string a_Name, bool a_FireFinishedEvent)
    {
        if (GetWaitTimer(a_Name) is not { } timer)
        {
            Log.Warning($"Could not find wait timer with name [{a_Name}] to be removed!");
            return;
        }
        m_WaitTimersCompletedThisRun.Remove(timer);
        if (timer.ResetEndTimeOnRemove)
            timer.EndTime = ServerManager.GetEstimatedServerTimeNow();
        m_WaitTimeData!.m_WaitTimers.Remove(timer);
        if (a_FireFinishedEvent)
            RaiseFinished(timer);
        SaveWaitTimers();
    }

    void RaiseFinished(WaitTimer a_Timer)
    {
        Log.Info($"[{Owner.Name}] Waittimer [{a_Timer.Name}] finished");
        OnWaitTimerFinishedE.Raise(a_Timer);
    }

    public void SaveWaitTimers() => m_SSDM!.WaitTimeData = m_WaitTimeData!;
}
