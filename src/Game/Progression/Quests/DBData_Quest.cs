/*
 * Builds a quest out of several table rows. The constructor takes the quest's own row, and Add
 * then sorts each further row by its kind into one of the private lists, which other classes see
 * as read-only. The small classes at the end each hold the values of one such row. Task and
 * prerequisite rows that cannot be used are logged and left out, so the rest of the quest still
 * loads.
 */
namespace Pobbles.Game;

/// <summary>One quest: its tasks, prerequisites and rewards.</summary>
public sealed partial class DBData_Quest(TableRow a_Row) : BaseDatabaseData(a_Row.ID)
{
    /// <summary>
    /// What a column holds depends on the kind of row: column 3 is the name here, but the amount in
    /// a REWARD_CURRENCY row and the target's ID in a HINT_TARGET row.
    /// </summary>
    public readonly Era m_Age = a_Row.Name(2, EnumValidationHelper.ValidEras);
    public readonly string m_Name = a_Row.Text(3);

    /// <summary>The instruction shown to the child.</summary>
    public readonly string m_CompletionHint = a_Row.Text(4);
    public readonly int m_ExpReward = a_Row.Integer(5);

    readonly List<AcceptPrerequisite> m_AcceptPrerequisites = [];
    readonly List<CurrencyReward> m_CurrencyRewards = [];
    readonly List<WorldEventAward> m_WorldEventAwards = [];
    readonly List<QuestTask> m_QuestTasks = [];
    readonly List<HintTargetData> m_HintTargetDatas = [];

    public IReadOnlyList<AcceptPrerequisite> AcceptPrerequisites => m_AcceptPrerequisites;
    public IReadOnlyList<CurrencyReward> CurrencyRewards => m_CurrencyRewards;
    public IReadOnlyList<WorldEventAward> WorldEventAwards => m_WorldEventAwards;
    public IReadOnlyList<QuestTask> QuestTasks => m_QuestTasks;
    public IReadOnlyList<HintTargetData> HintTargetDatas => m_HintTargetDatas;
    public int HintTargetDataCount => m_HintTargetDatas.Count;

    /// <summary>The quest's index among those of its era; -1 if it has no era.</summary>
    public int SortIndex { get; internal set; } = -1;

    /// <summary>Returns null if the index is out of range.</summary>
    public HintTargetData? GetHintTargetAtIndex(int a_Index) => m_HintTargetDatas.ElementAtOrDefault(a_Index);

    /// <summary>Adds a table row that belongs to this quest.</summary>
    internal void Add(TableRow a_Row)
    {
        // The order of the cases matters: a guarded case must stand before the plain one of the
        // same kind, which catches what the guard turned down. A QUEST_TASK row that Read answers
        // with null therefore ends in the error, not in the default case.
        switch (a_Row.Kind)
        {
            case "QUEST_TASK" when QuestTask.Read(a_Row) is { } task:
                m_QuestTasks.Add(task);
                break;
            case "QUEST_TASK":
                a_Row.LogError(2, $"Unable to add quest task for quest [{a_Row.ID}]!");
                break;
            // An empty ID would name no quest, and ArePrerequisitesMet needs every entry
            // completed, so it is refused here.
            case "ACCEPT_PREREQUISITE" when a_Row.Text(2) != "":
                m_AcceptPrerequisites.Add(new AcceptPrerequisite(a_Row.Text(2)));
                break;
            case "ACCEPT_PREREQUISITE":
                a_Row.LogError(2, $"Unable to add accept prerequisite for quest [{a_Row.ID}]!");
                break;
            case "REWARD_CURRENCY":
                // A row without a currency type is still added; ApplyQuestRewards skips it when it
                // pays.
                m_CurrencyRewards.Add(new CurrencyReward(a_Row));
                break;
            case "WORLD_EVENT_AWARD":
                m_WorldEventAwards.Add(new WorldEventAward(a_Row.Text(2)));
                break;
            case "HINT_TARGET":
                m_HintTargetDatas.Add(new HintTargetData(a_Row));
                break;
            // A row without a kind adds nothing and is no error.
            case "":
                break;
            default:
                a_Row.LogError(0, $"Unable to interpret key [{a_Row.Kind}] in Line: [{a_Row.ID}], index [0]!");
                break;
        }
    }
}

/// <summary>A quest that must be completed before another can start.</summary>
public sealed class AcceptPrerequisite(string a_QuestID)
{
    public readonly string m_PrerequisiteQuestID = a_QuestID;
}

/// <summary>
/// The amount is paid even above the purse's cap, since ApplyQuestRewards allows that.
/// </summary>
public sealed class CurrencyReward(TableRow a_Row)
{
    public readonly string m_ResourceType = a_Row.Text(2);
    public readonly int m_ResourceAmount = a_Row.Integer(3);
}

/// <summary>Something that the quest's "Show me!" button may point at.</summary>
public sealed class HintTargetData(TableRow a_Row)
{
    public readonly string m_HintTargetType = a_Row.Text(2);
    public readonly string m_HintTargetID = a_Row.Text(3);
    public readonly string m_ParamString = a_Row.Text(4);
}
