/*
 * Answers whether a quest may start or is done, switches its task tracking on and off, and pays it
 * out. Tasks judge their own progress and the quest only combines them, while quest states, coins
 * and events go through the local player's managers. A completed quest is passed to
 * OnAnyQuestCompleted, which starts a quest that names it as prerequisite.
 */
namespace Pobbles.Game;

// What a quest does in play. All of it concerns the local player, also during a visit.
public sealed partial class DBData_Quest
{
    public bool ArePrerequisitesMet() =>
        m_AcceptPrerequisites.All(a_First => QuestManager.LocalPlayerInstance!.IsQuestCompleted(a_First.m_PrerequisiteQuestID));

    public void Activate() => m_QuestTasks.ForEach(a_Task => a_Task.StartTracking());

    public void Deactivate() => m_QuestTasks.ForEach(a_Task => a_Task.StopTracking());

    public bool AreAllTasksComplete() => m_QuestTasks.All(a_Task => a_Task.IsComplete());

    public bool GetProgressForTaskAtIndex(int a_Index, out int a_Current, out int a_Required)
    {
        a_Current = 0;
        a_Required = 0;
        // An index past the end returns false and leaves both numbers at zero, because GetProgress
        // is then skipped. A negative index throws.
        return a_Index < m_QuestTasks.Count && m_QuestTasks[a_Index].GetProgress(out a_Current, out a_Required);
    }

    public void ApplyQuestRewards()
    {
        CurrencyManager purse = CurrencyManager.LocalPlayerInstance!;
        foreach (CurrencyReward reward in m_CurrencyRewards.Where(a_Reward => a_Reward.m_ResourceType != ""))
            purse.AddCurrency(reward.m_ResourceType, reward.m_ResourceAmount, a_AllowOvercap: true);
        foreach (WorldEventAward award in m_WorldEventAwards)
            GameEventManager.LocalPlayerInstance!.RecordGameEvent(award.m_WorldEventID, true);
    }

    /// <summary>Starts this quest if the completed one was its last open prerequisite.</summary>
    public void OnAnyQuestCompleted(string a_QuestID)
    {
        // Exists is false for an empty list, so a quest without prerequisites never starts from
        // here.
        if (m_AcceptPrerequisites.Exists(a_First => a_First.m_PrerequisiteQuestID == a_QuestID))
            QuestManager.LocalPlayerInstance!.StartQuest(m_ID, true);
    }
}
