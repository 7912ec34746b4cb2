/*
 * Keeps one player's quest records and moves them through their states. StartQuest adds a record
 * to m_QuestData, CompleteQuest marks it once the tasks are done, and ClaimQuestRewards pays out;
 * each returns false when the quest is not in the state it needs. Records hold the player's
 * progress, while the designs in QuestsDatabase hold tasks, prerequisites and rewards and are
 * looked up by the same id. Each of these steps saves before it informs the subscribers.
 */
namespace Pobbles.Game;

/// <summary>A player's quests. Each is started, completed and claimed, in that order and only once.</summary>
public sealed partial class QuestManager : PlayerManager<QuestManager>
{
    QuestData? m_QuestData;

    public event Action<string>? m_OnAnyQuestStartedE;
    public event Action<string>? m_OnAnyQuestCompletedE;
    public event Action? m_OnQuestDataUpdatedE;

    /// <summary>
    /// Empty while no data is loaded, so queries built on it find no quest instead of failing.
    /// </summary>
    public IReadOnlyDictionary<string, SingleQuestData> QuestsData => m_QuestData?.m_QuestDataDict ?? [];
    public bool IsAnyQuestRewardUnclaimed => QuestsData.Values.Any(a_Record => a_Record.IsRewardWaiting);
    public bool AnyQuestContainsActiveAlert => AnyQuestInEraContainsActiveAlert(SceneEraHelper.CurrentEra);

    public bool AnyQuestInEraContainsActiveAlert(Era a_Era) =>
        m_QuestData?.OfEra(a_Era).Any(a_Record => a_Record.m_AlertUser) == true;

    public bool IsQuestStarted(string a_QuestID) => Record(a_QuestID) is { m_QuestStarted: true };

    public bool IsQuestCompleted(string a_QuestID) => Record(a_QuestID) is { m_QuestStarted: true, m_QuestCompleted: true };

    public bool IsQuestRewardClaimed(string a_QuestID) =>
        IsQuestCompleted(a_QuestID) && QuestsData[a_QuestID].m_QuestRewardReceived;

    /// <summary>Whether a finished quest will record this game event once its reward is claimed.</summary>
    public bool IsEventWaitingToBeClaimed(string a_EventID) =>
        QuestsData
            .Values.Where(a_Record => a_Record.IsRewardWaiting)
            .SelectMany(a_Record => Design(a_Record.m_QuestID)?.WorldEventAwards ?? [])
            .Any(a_Award => a_Award.m_WorldEventID == a_EventID);

    public List<string> GetCompletedQuestList() => [.. QuestsData.Keys.Where(a_ID => QuestsData[a_ID].m_QuestCompleted)];

    public List<string>? GetCompletedQuestListForAge(Era a_Era) => a_Era == Era.None ? null : m_QuestData?.CompletedIn(a_Era);

    /// <summary>
    /// Unlike the quest queries, settings have no fallback: the data must be loaded first.
    /// </summary>
    public bool GetSetting(QuestDataSettings a_Setting) => m_QuestData!.Settings[(int)a_Setting];

    public void SetSetting(QuestDataSettings a_Setting, bool a_State)
    {
        m_QuestData!.Settings[(int)a_Setting] = a_State;
        SaveData();
    }

    /// <summary>
    /// Returns false for a quest that has a record already, whatever its state, so a completed
    /// quest cannot start again. Without a_CheckPrerequisites, loaded data and a known design are
    /// enough for a new one.
    /// </summary>
    public bool StartQuest(string a_QuestID, bool a_CheckPrerequisites)
    {
        Log.Info($"[{Owner.Name}] Starting quest with ID [{a_QuestID}]");
        if (m_QuestData == null || QuestsData.ContainsKey(a_QuestID) || Design(a_QuestID) is not { } quest)
            return false;
        if (a_CheckPrerequisites && !quest.ArePrerequisitesMet())
            return false;
        // A quest whose tasks are done already starts with its alert set.
        m_QuestData.m_QuestDataDict[a_QuestID] = new(a_QuestID) { m_AlertUser = quest.AreAllTasksComplete() };
        SaveData();
        // LinkNotYetStartedQuestEvents may have left the quest listening for the completion of
        // others. Once started, it no longer needs to.
        m_OnAnyQuestCompletedE -= quest.OnAnyQuestCompleted;
        quest.Activate();
        Log.Info($"[{Owner.Name}] Quest with ID [{a_QuestID}] has been started! Informing subscribers...");
        m_OnAnyQuestStartedE.Raise(a_QuestID);
        m_OnQuestDataUpdatedE.Raise();
        return true;
    }

    public bool CompleteQuest(string a_QuestID)
    {
        Log.Info($"[{Owner.Name}] Completing quest with ID [{a_QuestID}]");
        if (Record(a_QuestID) is not { IsInProgress: true } record || !Design(a_QuestID)!.AreAllTasksComplete())
            return false;
        Design(a_QuestID)!.Deactivate();
        record.MarkCompleted();
        AnalyticsManager.Quest_Complete(a_QuestID);
        SaveData();
        QuestHints.ClearPointer();
        AudioManager.Instance?.PlayUISound(ESFX.GameEvent_Alert);
        m_SSDM!.Manager<PlayerProgressManager>()!.RecalculateCurrentPlayerExp();
        Log.Info($"[{Owner.Name}] Quest with ID [{a_QuestID}] has been completed! Informing subscribers...");
        // The record is changed and saved by now, so handlers that ask about this quest see it
        // completed.
        m_OnAnyQuestCompletedE.Raise(a_QuestID);
        m_OnQuestDataUpdatedE.Raise();
        return true;
    }

    /// <summary>Refused during a visit, where the quest's event awards would unlock nothing.</summary>
    public bool ClaimQuestRewards(string a_QuestID)
    {
        Log.Info($"[{Owner.Name}] Claiming quest rewards for quest with ID [{a_QuestID}]");
        if (Record(a_QuestID) is not { IsRewardWaiting: true } record || !ServerSaveDataManager.IsInLocalPlayerInstance)
            return false;
        AnalyticsManager.Quest_Claim(a_QuestID);
        m_SSDM!.SaveTogether(() =>
        {
            // Marked before the rewards are applied, within one SaveTogether call that covers
            // both.
            record.MarkRewardReceived();
            SaveData();
            Design(a_QuestID)!.ApplyQuestRewards();
        });
        m_OnQuestDataUpdatedE.Raise();
        return true;
    }

    static DBData_Quest? Design(string a_QuestID) => QuestsDatabase.Instance?.GetData(a_QuestID);

    /// <summary>
    /// A saved record whose quest is not in the database counts as missing. Callers that get a
    /// record can therefore use its design without a null check.
    /// </summary>
    SingleQuestData? Record(string a_QuestID) => Design(a_QuestID) == null ? null : QuestsData.GetValueOrDefault(a_QuestID);

    /// <summary>
    /// Hands m_SSDM the same object that DoLoadData took from it. Call it after changing a record
    /// or a setting.
    /// </summary>
    void SaveData() => m_SSDM!.QuestsData = m_QuestData!;
}
