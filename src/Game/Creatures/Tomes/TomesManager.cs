namespace Pobbles.Game;

/// <summary>Keeps the tomes that the player has found, and deciphers them. A deciphered tome unlocks its building.</summary>
public sealed class TomesManager() : IslandManager<TomesManager>("Tomes")
{
    const string TIMER_PREFIX = "TomeManager.Decipher.";

    TomeData? m_TomeData;
    WaitTimeManager? m_Timers;

    /// <summary>Raised with the tome's id.</summary>
    public event Action<string>? m_OnAnyTomeFound,
        m_OnAnyTomeDeciphered;

    /// <summary>The found tomes by id. Empty until the save has loaded.</summary>
    public OrderedDictionary<string, SingleTomeData> TomesData => m_TomeData?.m_TomeDataDict ?? [];

    /// <summary>The decipher timers by name.</summary>
    public OrderedDictionary<string, WaitTimer?> WaitTimersData => m_TomeData?.m_ActiveWaitTimersDict ?? [];

    IEnumerable<SingleTomeData> TomesOfSceneEra
    {
        get
        {
            string era = SceneEraHelper.CurrentEra.ToString();
            return TomesData.Values.Where(a_Tome => a_Tome.TomeID.Contains(era) && RowOf(a_Tome.TomeID) != null);
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        m_Timers = m_SSDM?.Manager<WaitTimeManager>();
        m_Timers?.OnWaitTimerFinishedE += OnWaitTimerFinished;
    }

    // Waits a frame, so that the scene's other components have subscribed to the game events.
    protected override void OnFirstFrame() => WhenLoaded(() => Delay.Frames(1, FinishElapsedDeciphering, this));

    protected override void OnDestroyed() => m_Timers?.OnWaitTimerFinishedE -= OnWaitTimerFinished;

    protected override void DoLoadData(ServerSaveDataManager a_Save) => m_TomeData = a_Save.TomesData;

    public void SaveData()
    {
        if (m_TomeData != null)
            m_SSDM!.TomesData = m_TomeData;
    }

    /// <summary>Returns false if the tome has been found before or is not in the table.</summary>
    public bool AddNewTome(string a_TomeID)
    {
        if (m_TomeData == null || IsTomeFound(a_TomeID) || RowOf(a_TomeID) is not { } row)
            return false;
        bool isFree = !row.HasCosts && !row.HasRequirements;
        TomesData[a_TomeID] = new(a_TomeID) { IsDeciphered = isFree, AlertUser = true };
        SaveData();
        OnEvent_TomeFound(a_TomeID);
        if (isFree)
            OnEvent_TomeDeciphered(a_TomeID);
        return true;
    }

    /// <summary>Pays for a found tome and starts its timer. Returns false, and takes nothing, if that is not possible.</summary>
    public bool InitiateTomeDecipherEvent(string a_TomeID)
    {
        if (!ServerSaveDataManager.IsInLocalPlayerInstance || IsDecipherInProgress(a_TomeID) || IsTomeDeciphered(a_TomeID))
            return false;
        if (!CanAffordDecipherCost(a_TomeID))
            return false;
        DBData_Tome row = RowOf(a_TomeID)!;
        row.ConsumeDeciperCosts();
        string name = TIMER_PREFIX + a_TomeID;
        WaitTimersData[name] = m_Timers!.AddNewWaitTimer(name, WaitTimer.EndAfter(row.m_DecipherTime), false);
        SaveData();
        return true;
    }

    public bool IsTomeFound(string a_TomeID) => TomesData.ContainsKey(a_TomeID);

    public bool IsTomeDeciphered(string a_TomeID) => TomesData.GetValueOrDefault(a_TomeID) is { IsDeciphered: true };

    /// <summary>How to draw a tome's cover: as a silhouette until it is found, and grey until it is deciphered.</summary>
    public Shade CoverShade(string a_TomeID)
    {
        if (!IsTomeFound(a_TomeID))
            return Shade.Silhouette;
        return IsTomeDeciphered(a_TomeID) ? Shade.Normal : Shade.Grey;
    }

    public bool IsDecipherInProgress(string a_TomeID) => WaitTimersData.ContainsKey(TIMER_PREFIX + a_TomeID);

    /// <summary>Returns false, with zeros, unless the tome's timer is running.</summary>
    public bool GetDecipherProgressData(string a_TomeID, out float a_Progress, out TimeSpan a_TimeRemaining) =>
        WaitTimer.GetProgress(WaitTimersData.GetValueOrDefault(TIMER_PREFIX + a_TomeID), out a_Progress, out a_TimeRemaining);

    /// <summary>Whether the tome has been found, and its costs and creature requirements are met.</summary>
    public bool CanAffordDecipherCost(string a_TomeID) =>
        IsTomeFound(a_TomeID) && RowOf(a_TomeID) is { } row && row.AreDecipherCostsMet() && row.AreFlimboRequirementsMet(out _);

    /// <summary>Whether deciphering the tome could be started now.</summary>
    public bool IsReadyToDecipher(string a_TomeID) =>
        !IsTomeDeciphered(a_TomeID) && !IsDecipherInProgress(a_TomeID) && CanAffordDecipherCost(a_TomeID);

    public bool AnyTomeContainsActiveAlert() => TomesOfSceneEra.Any(a_Tome => a_Tome.AlertUser);

    public bool CanAffordDecipherCostForAnyUndecipheredTome() => TomesOfSceneEra.Any(a_Tome => IsReadyToDecipher(a_Tome.TomeID));

    public void DisableAlertForTome(string a_TomeID)
    {
        if (!TomesData.TryGetValue(a_TomeID, out SingleTomeData? tome))
            return;
        tome.AlertUser = false;
        SaveData();
    }

    public void OnEvent_TomeFound(string a_TomeID)
    {
        Log.Info($"[{Owner.Name}] Tome with ID [{a_TomeID}] has been found! Informing subscribers...");
        m_OnAnyTomeFound.Raise(a_TomeID);
        GameEventManager.CurrentPlayerInstance!.RecordGameEvent(Constants.EVENT_STR_ANY_TOME_FOUND, false);
    }

    public void OnEvent_TomeDeciphered(string a_TomeID)
    {
        Log.Info($"[{Owner.Name}] Tome with ID [{a_TomeID}] has been deciphered! Informing subscribers...");
        if (!TomesData.TryGetValue(a_TomeID, out SingleTomeData? tome) || RowOf(a_TomeID) is not { } row)
            return;
        tome.IsDeciphered = true;
        DisableAlertForTome(a_TomeID);
        GameEventManager events = GameEventManager.CurrentPlayerInstance!;
        events.RecordGameEvent(row.m_WorldEventTriggeredID, true);
        events.RecordGameEvent(Constants.EVENT_STR_ANY_TOME_DECIPHERED, false);
        m_OnAnyTomeDeciphered.Raise(a_TomeID);
    }

    static DBData_Tome? RowOf(string a_TomeID) => TomesDatabase.Instance!.GetData(a_TomeID);

    void OnWaitTimerFinished(WaitTimer a_Timer) => FinishDeciphering(a_Timer.Name);

    /// <summary>No finished event is raised for a timer that ended while the game was closed, or that is missing.</summary>
    void FinishElapsedDeciphering()
    {
        if (!ServerSaveDataManager.IsInLocalPlayerInstance)
            return;
        foreach ((string name, WaitTimer? timer) in WaitTimersData.ToArray())
        {
            if (timer is not { HasTimeRemaining: true })
                FinishDeciphering(name);
        }
    }

    void FinishDeciphering(string a_TimerName)
    {
        if (!a_TimerName.StartsWith(TIMER_PREFIX, StringComparison.Ordinal))
            return;
        string tomeID = a_TimerName[TIMER_PREFIX.Length..];
        // A tome that the table does not know keeps its timer, so that it is deciphered if the row comes back.
        if (RowOf(tomeID) == null)
            return;
        Log.Info($"tomes manager: wait timer with ID [{a_TimerName}] finished");
        if (m_Timers!.GetWaitTimer(a_TimerName) != null)
            m_Timers.RemoveWaitTimer(a_TimerName, false);
        WaitTimersData.Remove(a_TimerName);
        SaveData();
        if (!IsTomeDeciphered(tomeID))
            OnEvent_TomeDeciphered(tomeID);
    }
}
