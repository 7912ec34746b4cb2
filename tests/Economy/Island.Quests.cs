/*
 * Moves quests from waiting to active to completed, and then into a queue of rewards to claim.
 * Record passes events to NoticeForQuests, which keeps prefix counts for active quests, while
 * UpdateQuests, run by the constructor and by Advance, accepts and completes quests and then calls
 * RaiseLevel. Quest rewards are paid when ClaimQuest is called, but experience counts as soon as a
 * quest completes.
 */
namespace Pobbles.Economy;

public sealed partial class Island
{
    /// <summary>
    /// The inner dictionary counts, for tasks that match by prefix, the events seen since the quest
    /// was accepted. It is dropped when the quest completes.
    /// </summary>
    readonly Dictionary<DBData_Quest, Dictionary<QuestTask, int>> m_ActiveQuests = [];
    readonly List<DBData_Quest> m_CompletedQuests = [];
    readonly Queue<DBData_Quest> m_UnclaimedQuests = [];

    public IEnumerable<DBData_Quest> ActiveQuests => m_ActiveQuests.Keys;
    public int CompletedQuestCount => m_CompletedQuests.Count;

    /// <summary>The events that quests are still waiting for.</summary>
    public IEnumerable<string> WantedEvents =>
        m_ActiveQuests
            .SelectMany(a_Quest => a_Quest.Key.QuestTasks.Where(a_Task => !IsDone(a_Quest.Key, a_Task)))
            .OfType<QuestTask_TrackSingleWorldEventID>()
            .Select(a_Task => a_Task.m_WorldEventID);

    /// <summary>The building types at which the "Show me!" buttons of unfinished quests point.</summary>
    public IEnumerable<string> HintedBuildings =>
        m_ActiveQuests
            .Keys.SelectMany(a_Quest => a_Quest.HintTargetDatas)
            .Select(a_Hint =>
                a_Hint.m_HintTargetType == "PointAtRandomBuilding"
                    ? a_Hint.m_ParamString
                    : a_Hint.m_HintTargetID.Replace("UIBuildingTab.", "")
            );

    /// <summary>
    /// Takes the oldest completed quest first and returns false when none is waiting. Amounts go
    /// through the purse and so are cut at its caps.
    /// </summary>
    public bool ClaimQuest()
    {
        if (!m_UnclaimedQuests.TryDequeue(out DBData_Quest? quest))
        {
            return false;
        }
        foreach (CurrencyReward reward in quest.CurrencyRewards)
        {
            m_Purse.Add(reward.m_ResourceType, reward.m_ResourceAmount);
        }
        // Record can advance the story, but a quest whose last task is met by this event stays
        // active until the next UpdateQuests.
        foreach (WorldEventAward award in quest.WorldEventAwards)
        {
            Record(award.m_WorldEventID);
        }
        return true;
    }

    void UpdateQuests()
    {
        // A completed quest can meet the prerequisite of one earlier in the list, so passes repeat
        // until one completes nothing. With B listed before A and B requiring A, the first pass
        // completes A and the second accepts B.
        bool again = true;
        while (again)
        {
            again = false;
            foreach (string id in m_Tables.Quests.GetQuestList(Era) ?? [])
            {
                DBData_Quest quest = m_Tables.Quests.GetData(id)!;
                if (
                    !m_ActiveQuests.ContainsKey(quest)
                    && !m_CompletedQuests.Contains(quest)
                    && quest.AcceptPrerequisites.All(a_First =>
                        m_CompletedQuests.Exists(a_Done => a_Done.m_ID == a_First.m_PrerequisiteQuestID)
                    )
                )
                {
                    m_ActiveQuests.Add(quest, []);
                }
                // ContainsKey must come first, because IsDone looks the quest up in
                // m_ActiveQuests. A quest without tasks completes at once, as All is true for an
                // empty list.
                if (m_ActiveQuests.ContainsKey(quest) && quest.QuestTasks.All(a_Task => IsDone(quest, a_Task)))
                {
                    m_ActiveQuests.Remove(quest);
                    m_CompletedQuests.Add(quest);
                    m_UnclaimedQuests.Enqueue(quest);
                    again = true;
                }
            }
        }
        RaiseLevel();
    }

    /// <summary>
    /// A single-event task takes the larger of two counts: exact events since the island began,
    /// even before acceptance, and prefix matches since acceptance. A required event count of 0 is
    /// read as 1. Task types not listed here are never done and keep their quest active.
    /// </summary>
    bool IsDone(DBData_Quest a_Quest, QuestTask a_Task) =>
        a_Task switch
        {
            QuestTask_TrackSingleWorldEventID single => Math.Max(
                Count(single.m_WorldEventID),
                m_ActiveQuests[a_Quest].GetValueOrDefault(single)
            ) >= Math.Max(1, single.m_WorldEventCount),
            QuestTask_TrackMultipleWorldEventIDs several => several.m_TrackedWorldEventIDs.Sum(Count)
                >= Math.Max(1, several.m_WorldEventCount),
            QuestTask_CheckDecorationBonusCount buildings => m_Standing.Count(a_Building =>
                a_Building.Type.m_Category == BuildingCategory.Standard
            ) >= buildings.m_RequiredCount,
            _ => false,
        };

    void NoticeForQuests(string a_Event)
    {
        foreach ((DBData_Quest quest, Dictionary<QuestTask, int> seen) in m_ActiveQuests)
        {
            foreach (
                QuestTask_TrackSingleWorldEventID task in quest
                    .QuestTasks.OfType<QuestTask_TrackSingleWorldEventID>()
                    .Where(a_Task =>
                        a_Task.m_CheckPrefixOnly && a_Event.StartsWith(a_Task.m_WorldEventID, StringComparison.Ordinal)
                    )
            )
            {
                // Changing the inner dictionary leaves the enumeration of m_ActiveQuests valid.
                seen[task] = seen.GetValueOrDefault(task) + 1;
            }
        }
    }

    void RaiseLevel()
    {
        // The sum is taken afresh, so one call can pass several levels: with thresholds 10 and 30,
        // a total of 35 raises level 1 to 3.
        ulong experience = (ulong)m_CompletedQuests.Sum(a_Quest => a_Quest.m_ExpReward);
        while (m_Tables.Level(Era, Level + 1) is { } next && experience >= next.m_TotalExpRequired)
        {
            Level++;
            // Caps are set first, since the additions below are cut at them.
            m_Purse.SetCaps(next);
            m_Purse.AddWisdom(next.m_WisdomReward);
            m_Purse.AddEnergy(next.m_EnergyReward);
            m_Purse.AddCoins(next.m_AgeCurrencyReward);
        }
    }
}
