/*
 * Measures how far a quest task has come. Tasks about game events combine the lasting counts of
 * the player's event log with m_TrackedEventCount, which grows between StartTracking and
 * StopTracking; the building task counts what stands on the island. Each task type supplies
 * GetProgress and Concerns, and the base class builds IsComplete and the event handling on them.
 * When an event finds the task complete, the hint pointer is removed.
 */
namespace Pobbles.Game;

public abstract partial class QuestTask
{
    /// <summary>
    /// Kept so that StopTracking unsubscribes from the same log after LocalPlayerInstance has
    /// changed.
    /// </summary>
    GameEventManager? m_TrackedLog;

    /// <summary>The matching events seen since tracking began. It is not saved: the event log has the lasting counts.</summary>
    protected int m_TrackedEventCount;

    public abstract bool GetProgress(out int a_Current, out int a_Required);

    public bool IsComplete() => GetProgress(out int current, out int required) && current >= required;

    /// <summary>Does nothing if the task is tracking already.</summary>
    public void StartTracking()
    {
        if (m_TrackedLog == GameEventManager.LocalPlayerInstance)
            return;
        StopTracking();
        m_TrackedLog = GameEventManager.LocalPlayerInstance;
        m_TrackedLog?.m_OnAnyGameEventOccured += OnAnyGameEventOccurred;
    }

    /// <summary>Also forgets the count, because the next player on this computer uses the same task.</summary>
    public void StopTracking()
    {
        m_TrackedLog?.m_OnAnyGameEventOccured -= OnAnyGameEventOccurred;
        m_TrackedLog = null;
        m_TrackedEventCount = 0;
    }

    /// <summary>Whether an event may bring the task nearer to its end.</summary>
    public abstract bool Concerns(string a_EventID);

    protected static bool Matches(string a_EventID, string a_Wanted, bool a_PrefixOnly) =>
        a_PrefixOnly ? a_EventID.StartsWith(a_Wanted, StringComparison.Ordinal) : a_EventID == a_Wanted;

    /// <summary>
    /// Zero if there is no local player's log or the event is not recorded in it.
    /// </summary>
    protected static int LoggedCount(string a_EventID) =>
        GameEventManager.LocalPlayerInstance?.IsEventRecorded(a_EventID, out int count) == true ? count : 0;

    void OnAnyGameEventOccurred(string a_EventID)
    {
        if (!Concerns(a_EventID))
            return;
        // Counted before IsComplete is asked, since GetProgress reads the count.
        m_TrackedEventCount++;
        if (IsComplete())
            QuestHints.ClearPointer();
    }
}

public sealed partial class QuestTask_TrackSingleWorldEventID
{
    public override bool GetProgress(out int a_Current, out int a_Required)
    {
        a_Required = Math.Max(1, m_WorldEventCount);
        // The larger count is used, not the sum, because an event seen while tracking may be in
        // the log too. With 5 required, 3 logged and 2 tracked, the progress is 3.
        a_Current = Math.Min(a_Required, Math.Max(m_TrackedEventCount, LoggedCount(m_WorldEventID)));
        return true;
    }

    public override bool Concerns(string a_EventID) => Matches(a_EventID, m_WorldEventID, m_CheckPrefixOnly);
}

public sealed partial class QuestTask_TrackMultipleWorldEventIDs
{
    public override bool GetProgress(out int a_Current, out int a_Required)
    {
        a_Required = Math.Max(1, m_WorldEventCount);
        int logged = 0;
        foreach (int count in m_TrackedWorldEventIDs.Select(LoggedCount))
        {
            // With 3 required and counts of 2 and 2, the cumulative sum is 4, capped to 3 below.
            // Otherwise neither count reaches 3 and logged stays 0.
            if (m_CountCumulatively || count >= a_Required)
                logged += count;
        }
        a_Current = Math.Min(a_Required, Math.Max(m_TrackedEventCount, logged));
        return true;
    }

    public override bool Concerns(string a_EventID) =>
        m_TrackedWorldEventIDs.Any(a_Wanted => Matches(a_EventID, a_Wanted, m_CheckPrefixOnly));
}

public sealed partial class QuestTask_CheckDecorationBonusCount
{
    public override bool GetProgress(out int a_Current, out int a_Required)
    {
        IReadOnlyList<GameEntity_Building> buildings = BuildingManager.Instance?.GetAllInstantiatedBuildings() ?? [];
        a_Required = m_RequiredCount;
        a_Current = Math.Min(a_Required, buildings.Count(a_Building => a_Building.BuildingCategory == BuildingCategory.Standard));
        return true;
    }

    /// <summary>
    /// Progress depends on the buildings and not on event ids, so any event prompts a new check.
    /// </summary>
    public override bool Concerns(string a_EventID) => true;
}
