/*
 * Subscribes the local player's manager to world loads, logouts and game events, and turns them
 * into quest starts and completions. DoLoadData sets up the subscriptions, InitialiseQuests runs
 * at each load into the world, and from then on a game event leads to UpdateQuestData one frame
 * later. A non-null m_EventLog means that this manager is tracking, which OnDestroyed and
 * UpdateQuestData rely on.
 */
namespace Pobbles.Game;

// Starts and completes the local player's quests as the game goes on.
public sealed partial class QuestManager
{
    GameEventManager? m_EventLog;
    bool m_QuestDataUpdateIsQueued;

    /// <summary>
    /// Built anew at each read, so a loop over it may start or complete quests meanwhile. Records
    /// without a design in the database are left out.
    /// </summary>
    public IReadOnlyList<DBData_Quest> QuestsInProgress =>
        [
            .. QuestsData
                .Values.Where(a_Record => a_Record.IsInProgress)
                .Select(a_Record => Design(a_Record.m_QuestID))
                .OfType<DBData_Quest>(),
        ];

    protected override void DoLoadData()
    {
        m_QuestData = m_SSDM!.QuestsData;
        if (m_SSDM != ServerSaveDataManager.LocalPlayerInstance)
            return;
        // A repeated load would otherwise subscribe the handlers twice.
        Unsubscribe();
        GameManager.Instance?.m_OnLoadedIntoWorldE += InitialiseQuests;
        GameManager.Instance?.m_OnUserLoggedOut += StopTracking;
        m_EventLog = m_SSDM.Manager<GameEventManager>();
        m_EventLog?.m_OnAnyGameEventOccured += OnAnyGameEventOccuredE;
    }

    protected override void OnDestroyed()
    {
        // A manager that is not tracking must not deactivate quests, because the designs are
        // shared with the local player's manager.
        if (m_EventLog != null)
            StopTracking();
    }

    void StopTracking()
    {
        Unsubscribe();
        foreach (DBData_Quest quest in QuestsInProgress)
            quest.Deactivate();
    }

    void Unsubscribe()
    {
        GameManager.Instance?.m_OnLoadedIntoWorldE -= InitialiseQuests;
        GameManager.Instance?.m_OnUserLoggedOut -= StopTracking;
        m_EventLog?.m_OnAnyGameEventOccured -= OnAnyGameEventOccuredE;
        m_EventLog = null;
    }

    void InitialiseQuests()
    {
        // The event drops its subscribers each time, and the next island may be of another era.
        GameManager.Instance!.m_OnLoadedIntoWorldE += InitialiseQuests;
        if (!ServerSaveDataManager.IsInLocalPlayerInstance)
            return;
        LinkNotYetStartedQuestEvents();
        foreach (DBData_Quest quest in QuestsInProgress)
            quest.Activate();
        UpdateQuestData();
    }

    void LinkNotYetStartedQuestEvents()
    {
        foreach (string id in QuestsDatabase.Instance!.GetQuestList(SceneEraHelper.CurrentEra) ?? [])
        {
            DBData_Quest quest = Design(id)!;
            // Removed first, so that repeated world loads leave one handler per quest.
            m_OnAnyQuestCompletedE -= quest.OnAnyQuestCompleted;
            if (!IsQuestStarted(id) && !StartQuest(id, true))
                m_OnAnyQuestCompletedE += quest.OnAnyQuestCompleted;
        }
    }

    /// <summary>
    /// Several events in one frame cause a single update in the next.
    /// </summary>
    void OnAnyGameEventOccuredE(string a_EventID)
    {
        if (m_QuestDataUpdateIsQueued)
            return;
        m_QuestDataUpdateIsQueued = true;
        Delay.Frames(1, UpdateQuestData, this);
    }

    void UpdateQuestData()
    {
        // Cleared before the early return. Left set, it would make OnAnyGameEventOccuredE ignore
        // all later events.
        m_QuestDataUpdateIsQueued = false;
        if (m_EventLog == null || !ServerSaveDataManager.IsInLocalPlayerInstance)
            return;
        // Completing a quest can start others whose tasks are done already.
        while (QuestsInProgress.FirstOrDefault(a_Quest => a_Quest.AreAllTasksComplete()) is { } finished)
            CompleteQuest(finished.m_ID);
        Log.Info($"[{Owner.Name}] Quest data updated! Informing subscribers...");
        m_OnQuestDataUpdatedE.Raise();
    }
}
