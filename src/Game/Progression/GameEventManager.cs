namespace Pobbles.Game;

/// <summary>
/// The log of a player's island: what has happened, how often, and the bell that rings each time. The story, quests and
/// badges follow it. As long as the island has not arrived, nothing is recorded and nobody is told.
/// </summary>
public sealed class GameEventManager : PlayerManager<GameEventManager>
{
    GameEventData? m_GameEventData;

    /// <summary>Told the event's id, before the call that recorded it returns.</summary>
    public event Action<string>? m_OnAnyGameEventOccured;

    protected override void DoLoadData() => m_GameEventData = m_SSDM!.GameEventsData;

    /// <summary>Counts the event when it is to be kept; tells everybody in any case.</summary>
    public void RecordGameEvent(string a_ID, bool a_Persist)
    {
        if (a_ID == "" || m_GameEventData is not { } log)
            return;
        if (a_Persist)
        {
            log.m_GameEventsDict[a_ID] = log.m_GameEventsDict.GetValueOrDefault(a_ID) + 1;
            SaveData();
        }
        Tell(a_ID);
    }

    public void SetGameEventValue(string a_ID, int a_Value)
    {
        if (a_ID == "" || m_GameEventData is not { } log)
            return;
        log.m_GameEventsDict[a_ID] = a_Value;
        SaveData();
        Tell(a_ID);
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

    void Tell(string a_ID)
    {
        Log.Info($"[{Owner.Name}] Game event with ID [{a_ID}] occured! Informing subscribers...", this);
        m_OnAnyGameEventOccured.Raise(a_ID);
    }
}
