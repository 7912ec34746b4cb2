/*
 * Turns the quests that Eyes reads into plans, which NextPlan picks from and Attempt carries out.
 * QuestRewards covers quests whose state has to move on, while NewQuests and QuestHints share
 * LookUps for the active ones. Each plan's Try goes through PressInRowOf, which works the quest's
 * button in the popup. m_HintDays ties the two kinds of look-up together: once the press in
 * AskForTheWay works, today's date is entered, which takes the quest out of NewQuests for good and
 * out of QuestHints for the day.
 */
namespace Pobbles.SimulatedChild;

// Reading the quests, asking them for the way, and claiming their rewards.
sealed partial class Child
{
    public const string HINT_SHOWED_NOTHING = "\"Show me!\" showed nothing";

    /// <summary>How long the child stays for its open quests once it could move on.</summary>
    const int MAX_EXTRA_DAYS = 3;

    /// <summary>The day on which each quest was last asked for the way.</summary>
    readonly Dictionary<string, DateTime> m_HintDays = [];

    static IEnumerable<DBData_Quest> OpenQuests => Eyes.Quests.Where(a_Quest => UIQuestTab.StateOf(a_Quest) == QuestState.Active);

    /// <summary>What the open quests' texts ask for.</summary>
    static IEnumerable<string> WantedEvents =>
        OpenQuests
            .SelectMany(a_Quest => a_Quest.QuestTasks)
            .OfType<QuestTask_TrackSingleWorldEventID>()
            .Where(a_Task => !a_Task.IsComplete())
            .Select(a_Task => a_Task.m_WorldEventID);

    /// <summary>
    /// Null days count as 0. From day 3 on this is false, even if rewards are still unclaimed.
    /// </summary>
    bool WantsToStay =>
        HelperFunctions.IsInAgeScene()
        && (a_Diary.DaysSinceWonder ?? 0) < MAX_EXTRA_DAYS
        && Eyes.Quests.Any(a_Quest => UIQuestTab.StateOf(a_Quest) != QuestState.RewardClaimed);

    /// <summary>Once the wonder stands, the guide only asks whether to move on.</summary>
    bool WantsToTalk => a_Diary.DaysSinceWonder == null || !WantsToStay;

    IEnumerable<Plan> QuestRewards()
    {
        foreach (DBData_Quest quest in Eyes.Quests)
        {
            QuestState state = UIQuestTab.StateOf(quest);
            if (state == QuestState.CompleteRewardNotClaimed)
                yield return new("claim", quest.m_ID, () => PressInRowOf(quest));
            else if (state == QuestState.AvailableNotStarted || (state == QuestState.Active && quest.AreAllTasksComplete()))
                yield return new("advance", quest.m_ID, () => PressInRowOf(quest));
        }
    }

    IEnumerable<Plan> NewQuests() => LookUps(a_Quest => !m_HintDays.ContainsKey(a_Quest.m_ID));

    /// <summary>
    /// A quest never asked yields the default date, which is never today, so it is due here too.
    /// One asked on 7 April is due again from midnight.
    /// </summary>
    IEnumerable<Plan> QuestHints() => LookUps(a_Quest => m_HintDays.GetValueOrDefault(a_Quest.m_ID) != a_Computer.Now.Date);

    IEnumerable<Plan> LookUps(Func<DBData_Quest, bool> a_IsDue) =>
        from quest in OpenQuests.Where(a_IsDue)
        select new Plan("look up", quest.m_ID, () => AskForTheWay(quest), false);

    bool AskForTheWay(DBData_Quest a_Quest)
    {
        if (!PressInRowOf(a_Quest))
            return false;
        // Entered before the outcome is known, so a hint that shows nothing is not asked for again
        // today. A failed press returns earlier and leaves the quest due.
        m_HintDays[a_Quest.m_ID] = a_Computer.Now.Date;
        m_Hands.WaitFor(() => !UIPopup_Quests.Instance!.Active);
        if (m_Hands.WaitFor(() => HintTarget.ActiveHintTarget is { TargetWorldTransform.Active: true }) || Eyes.IsInDialogue)
            return true;
        bool isExplained = UIPopup_GenericPopup.Instance!.Active;
        a_Diary.Note(isExplained ? $"Told to wait: {a_Quest.m_ID}" : $"{HINT_SHOWED_NOTHING}: {a_Quest.m_ID}. {Eyes.Describe()}");
        return true;
    }

    bool PressInRowOf(DBData_Quest a_Quest)
    {
        UIPopup_Quests popup = UIPopup_Quests.Instance!;
        if (!m_Hands.Press("Quests") || !m_Hands.WaitFor(() => popup.UIGroup is { Active: true, Interactable: true }))
            return false;
        Button? button = popup.Owner.AllBelow<UIQuestTab>().First(a_Row => a_Row.DBData == a_Quest).Owner.Below<Button>();
        // Press only taps what a tap would reach, so a row outside the visible part of the list
        // has to be scrolled in first.
        return button != null && m_Hands.ScrollTo(button) && m_Hands.Press(button);
    }
}
