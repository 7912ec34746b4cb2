/*
 * Checks that quests belong to one era, can be begun and finished, give a reward, and carry hints
 * that lead somewhere. QuestsCanBegin follows the prerequisites through the whole table, while the
 * other rules look at quests one by one. Two helpers hold the knowledge about other tables:
 * IsThere decides whether the target of a hint exists, and MostOf how often an event can happen in
 * an era. A new type of hint or a new countable event has to be added there.
 */
namespace Pobbles.Game.Tests;

public static partial class TableRules
{
    /// <summary>Lists, alerts and experience derive a quest's era from its id.</summary>
    public static IEnumerable<string> QuestsNameTheirEra(DesignTables a_Tables) =>
        from quest in a_Tables.Quests.Data.Values
        where
            quest.m_Age == Era.None
            || s_Eras.Count(a_Era => quest.m_ID.Contains(a_Era.ToString())) != 1
            || !quest.m_ID.Contains(quest.m_Age.ToString())
        select $"[{quest.m_ID}] must name its own era and no other.";

    /// <summary>
    /// Collects quests in rounds: first those without prerequisites, then those whose prerequisites
    /// were all collected before. If B waits for A, and C and D wait for each other, the rounds
    /// find A, then B, then nothing, and C and D are reported.
    /// </summary>
    public static IEnumerable<string> QuestsCanBegin(DesignTables a_Tables)
    {
        HashSet<string> reachable = [];
        // ToList has to finish the query before the loop body changes reachable, which the query
        // reads. Each round adds at least one new id, so the loop ends at the latest when the
        // table is used up.
        while (
            a_Tables
                .Quests.Data.Values.Where(a_Quest =>
                    !reachable.Contains(a_Quest.m_ID)
                    && a_Quest.AcceptPrerequisites.All(a_First => reachable.Contains(a_First.m_PrerequisiteQuestID))
                )
                .ToList()
                is { Count: > 0 } next
        )
        {
            reachable.UnionWith(next.Select(a_Quest => a_Quest.m_ID));
        }
        return a_Tables
            .Quests.Data.Keys.Except(reachable)
            .Select(a_ID => $"[{a_ID}] waits for a quest that does not exist, or in a circle.");
    }

    /// <summary>
    /// The test for an empty list of rewards is needed, because Any is false for it. Otherwise a
    /// single reward below 1, or in the currency of another era, is enough for a message.
    /// </summary>
    public static IEnumerable<string> QuestsAskAndGiveSomething(DesignTables a_Tables) =>
        from quest in a_Tables.Quests.Data.Values
        where
            quest.QuestTasks.Count == 0
            || quest.m_ExpReward < 1
            || quest.CurrencyRewards.Count == 0
            || quest.CurrencyRewards.Any(a_Reward =>
                a_Reward.m_ResourceAmount < 1
                || (
                    a_Reward.m_ResourceType != quest.m_Age.Currency() && a_Reward.m_ResourceType != Constants.CURRENCY_TYPE_WISDOM
                )
            )
        select $"[{quest.m_ID}] needs a task, experience and a reward in coins of its era or in wisdom.";

    /// <summary>No quest requires a count that the era cannot reach.</summary>
    public static IEnumerable<string> QuestsAskForNoMoreThanThereIs(DesignTables a_Tables)
    {
        foreach (DBData_Quest quest in a_Tables.Quests.Data.Values)
        {
            // Other types of task carry no event count to compare and are passed over.
            foreach (QuestTask_TrackSingleWorldEventID task in quest.QuestTasks.OfType<QuestTask_TrackSingleWorldEventID>())
            {
                // The pattern with var matches whatever comes; it only gives the result a name for
                // the comparison and the message. Asking for exactly the possible number is
                // allowed.
                if (MostOf(a_Tables, quest.m_Age, task.m_WorldEventID) is var most && task.m_WorldEventCount > most)
                {
                    yield return $"[{quest.m_ID}] asks for {task.m_WorldEventCount} times [{task.m_WorldEventID}], which can happen {most} times.";
                }
            }
        }
    }

    /// <summary>The tutorial leads to the quests, where a reward must be waiting.</summary>
    public static IEnumerable<string> ARewardWaitsAtTheEndOfTheTutorial(DesignTables a_Tables)
    {
        // The list pattern demands exactly one task, so a quest that asks for anything besides
        // this event does not count.
        if (
            !QuestsOf(a_Tables, Era.StoneAge)
                .Any(a_Quest =>
                    a_Quest.AcceptPrerequisites.Count == 0
                    && a_Quest.QuestTasks
                        is [
                            QuestTask_TrackSingleWorldEventID
                            {
                                m_WorldEventID: "EventID.FlimboLevelUp.StoneAge.2",
                                m_WorldEventCount: 1
                            },
                        ]
                )
        )
        {
            yield return "A quest of the Stone Age without prerequisites must end when a Pobble reaches level 2.";
        }
    }

    public static IEnumerable<string> HintsPointAtSomething(DesignTables a_Tables) =>
        from quest in a_Tables.Quests.Data.Values
        from hint in quest.HintTargetDatas
        where !IsThere(a_Tables, hint)
        select $"[{quest.m_ID}] points at [{hint.m_HintTargetType}, {hint.m_HintTargetID}, {hint.m_ParamString}], which is not there.";

    /// <summary>"Show me!" stops at the first hint that finds its target, and the build menu is always there.</summary>
    public static IEnumerable<string> AHintThatOpensAMenuComesLast(DesignTables a_Tables) =>
        from quest in a_Tables.Quests.Data.Values
        where quest.HintTargetDatas.SkipLast(1).Any(a_Hint => a_Hint.m_HintTargetType is "ShowTabInBuildMenu" or "ShowBuildMenu")
        select $"[{quest.m_ID}] has a hint after one that opens a menu: it would never be shown.";

    /// <summary>
    /// A type that is not listed counts as missing, so a typo in it is reported. The prefix is
    /// tested before it is cut off: "UIBuildingTab.X" looks for the building X. Depending on the
    /// type, the target is in m_HintTargetID or in m_ParamString, and some types accept the
    /// beginning of an id. The range of levels must have two parts around one colon, such as "1:3".
    /// The types that choose their own target need no lookup.
    /// </summary>
    static bool IsThere(DesignTables a_Tables, HintTargetData a_Hint) =>
        a_Hint.m_HintTargetType switch
        {
            "ShowTabInBuildMenu" => a_Hint.m_HintTargetID.StartsWith("UIBuildingTab.")
                && a_Tables.Buildings.GetData(a_Hint.m_HintTargetID["UIBuildingTab.".Length..]) != null,
            "PointAtRandomBuilding" => a_Tables.Buildings.GetData(a_Hint.m_ParamString) != null,
            "PointAtObstacle" => a_Tables.Obstacles.GetData(a_Hint.m_HintTargetID) != null,
            "PointAtRandomFlimbo" => a_Tables.Flimbos.GetData(a_Hint.m_HintTargetID) != null,
            "PointAtRandomFlimboBetweenLevels" => a_Tables.Flimbos.Data.Keys.Any(a_ID =>
                a_ID.StartsWith(a_Hint.m_HintTargetID, StringComparison.Ordinal)
            )
                && a_Hint.m_ParamString.Split(':').Length == 2,
            "GenericShowHintTarget" => a_Hint.m_HintTargetID != "",
            "PointAtTomesMenuButton" => a_Tables.Tomes.GetData(a_Hint.m_HintTargetID.Replace("UIElement.", "")) != null,
            "PointAtImprovableBuilding" => a_Tables.Buildings.Data.Keys.Any(a_ID =>
                a_ID.StartsWith(a_Hint.m_ParamString, StringComparison.Ordinal)
            ),
            "CollectGoldFromRandomBuilding" or "PointAtAnyObstacle" or "PointAtNextTower" or "PointAtNextVoyage" => true,
            _ => false,
        };

    /// <summary>
    /// Gives the highest count that a quest may ask of an event in one era. An event that no case
    /// knows gets int.MaxValue and so is never reported as too much.
    /// </summary>
    static int MostOf(DesignTables a_Tables, Era a_Era, string a_Event)
    {
        // Each building level that awards the event adds the number of copies a player may own: a
        // building allowed three times that awards it at one level adds 3, at two levels 6.
        int buildings = Levels(a_Tables)
            .Where(a_Item =>
                a_Item.Building.m_Era == a_Era && a_Item.Level.WorldEventAwards.Any(a_Award => a_Award.m_WorldEventID == a_Event)
            )
            .Sum(a_Item => MostOf(a_Item.Building));
        // Awards from buildings take precedence. The ids are matched by their beginning for
        // obstacles and creatures, but as a whole for captured towers.
        return buildings > 0 ? buildings
            : a_Event.StartsWith(Constants.EVENT_STR_ANY_OBSTACLE_CLEARED, StringComparison.Ordinal)
                ? a_Tables.Obstacles.Data.Keys.Count(a_ID => EraOf(a_ID) == a_Era)
            : a_Event.StartsWith(Constants.EVENT_STR_ANY_FLIMBO_ADVANCED_TO_LEVEL, StringComparison.Ordinal)
                ? a_Tables.FlimboInfo.GetAllFlimboIDsForEra(a_Era).Count
            : a_Event == Constants.EVENT_STR_DYNASTY_NUM_TOWERS_CAPTURED ? DYNASTY_TOWERS
            : int.MaxValue;
    }
}
