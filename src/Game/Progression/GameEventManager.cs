namespace Pobbles.Game;

/// <summary>
/// Counts a player's game events and notifies subscribers such as the story, quests and badges. Events are ignored until the
/// save has loaded.
/// </summary>
public sealed class GameEventManager : PlayerManager<GameEventManager>
{
    GameEventData? m_GameEventData;

    /// <summary>Raised synchronously with the event's id.</summary>
    public event Action<string>? m_OnAnyGameEventOccured;

    protected override void DoLoadData() => m_GameEventData = m_SSDM!.GameEventsData;

    /// <summary>Notifies subscribers. Also counts and saves the event if <paramref name="a_Persist"/> is set.</summary>
    public void RecordGameEvent(string a_ID, bool a_Persist)
    {
        if (a_ID == "" || m_GameEventData is not { } log)
            return;
        if (a_Persist)
        {
            log.m_GameEventsDict[a_ID] = log.m_GameEventsDict.GetValueOrDefault(a_ID) + 1;
            SaveData();
        }
        Notify(a_ID);
    }

    public void SetGameEventValue(string a_ID, int a_Value)
    {
        if (a_ID == "" || m_GameEventData is not { } log)
            return;
        log.m_GameEventsDict[a_ID] = a_Value;
        SaveData();
        Notify(a_ID);
    }

    public void DeleteGameEvent(string a_ID)
    {
        if (m_GameEventData?.m_GameEventsDict.Remove(a_ID) == true)
            SaveData();
    }

    public bool IsEventRecorded(string a_ID) => IsEventRecorded(a_ID, out _);

    public bool IsEventRecorded(string a_ID, out int a_Count)
    {
        a_Count = 0;
        return m_GameEventData?.m_GameEventsDict.TryGetValue(a_ID, out a_Count) == true;
    }

    void SaveData() => m_SSDM!.GameEventsData = m_GameEventData!;

    void Notify(string a_ID)
    {
        Log.Info($"[{Owner.Name}] Game event with ID [{a_ID}] occurred! Informing subscribers...", this);
        m_OnAnyGameEventOccured.Raise(a_ID);
    }
}
