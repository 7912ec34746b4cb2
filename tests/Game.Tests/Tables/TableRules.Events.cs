/*
 * Checks that the events for which buildings, quests and the story wait can occur. AwardedEvents
 * gathers the ids that table rows record, and EventsOfTheGame matches those accepted without such
 * a row; CanHappen accepts either source. The story's own list is held against the rows alone. A
 * further rule uses AnnouncedEvents to refuse quests that count events which are not kept.
 */
using System.Text.RegularExpressions;

namespace Pobbles.Game.Tests;

public static partial class TableRules
{
    public static IEnumerable<string> WhateverABuildingWaitsForCanHappen(DesignTables a_Tables)
    {
        // Gathered once, outside the query, so that the tables are not searched again for each
        // requirement.
        HashSet<string> awarded = AwardedEvents(a_Tables);
        return from item in Levels(a_Tables)
            from requirement in item.Level.WorldEventRequirements
            where !CanHappen(awarded, requirement.m_WorldEventID)
            select $"[{item.Building.m_ID}] level {item.Level.m_Level} waits for [{requirement.m_WorldEventID}], which nothing records.";
    }

    public static IEnumerable<string> WhateverAQuestWaitsForCanHappen(DesignTables a_Tables)
    {
        HashSet<string> awarded = AwardedEvents(a_Tables);
        return from quest in a_Tables.Quests.Data.Values
            from task in quest.QuestTasks
            from id in EventsOf(task)
            where !CanHappen(awarded, id)
            select $"[{quest.m_ID}] waits for [{id}], which nothing records.";
    }

    /// <summary>Only logged events persist across launches; events that are merely announced are counted from 0 each time.</summary>
    public static IEnumerable<string> OnlyKeptEventsAreCounted(DesignTables a_Tables) =>
        from quest in a_Tables.Quests.Data.Values
        from task in quest.QuestTasks.OfType<QuestTask_TrackSingleWorldEventID>()
        where task.m_WorldEventCount > 1 && (task.m_CheckPrefixOnly || AnnouncedEvents().IsMatch(task.m_WorldEventID))
        select $"[{quest.m_ID}] counts [{task.m_WorldEventID}], which is not kept in the save.";

    /// <summary>
    /// Except returns distinct values, so an id that s_StoryEvents holds twice, such as the one for
    /// the Workshop, is reported once. CanHappen is not asked: a match with the pattern alone does
    /// not satisfy this rule.
    /// </summary>
    public static IEnumerable<string> TheStoryFindsItsEvents(DesignTables a_Tables) =>
        s_StoryEvents
            .Except(AwardedEvents(a_Tables))
            .Select(a_Event => $"No row records [{a_Event}], for which the story waits.");

    /// <summary>
    /// A task of any other type yields no ids and passes. A new type of task that waits for events
    /// needs an arm here, or its events go unchecked.
    /// </summary>
    static IEnumerable<string> EventsOf(QuestTask a_Task) =>
        a_Task switch
        {
            QuestTask_TrackSingleWorldEventID single => [single.m_WorldEventID],
            QuestTask_TrackMultipleWorldEventIDs several => several.m_TrackedWorldEventIDs,
            _ => [],
        };

    /// <summary>
    /// Four sources are merged: awards of building levels, awards of quests, tomes and obstacles. A
    /// table that starts to record events must be added here, or the rules will report its events
    /// as impossible.
    /// </summary>
    static HashSet<string> AwardedEvents(DesignTables a_Tables) =>
        [
            .. Levels(a_Tables).SelectMany(a_Item => a_Item.Level.WorldEventAwards).Select(a_Award => a_Award.m_WorldEventID),
            .. a_Tables
                .Quests.Data.Values.SelectMany(a_Quest => a_Quest.WorldEventAwards)
                .Select(a_Award => a_Award.m_WorldEventID),
            .. a_Tables.Tomes.Data.Values.Select(a_Tome => a_Tome.m_WorldEventTriggeredID),
            .. a_Tables.Obstacles.Data.Values.Select(a_Obstacle => a_Obstacle.m_WorldEventID),
        ];

    static bool CanHappen(HashSet<string> a_Awarded, string a_Event) =>
        a_Awarded.Contains(a_Event) || EventsOfTheGame().IsMatch(a_Event);

    /// <summary>
    /// Anchored at both ends, so the whole id must match. FlimboLevelUp accepts levels 2 to 5 only.
    /// BuildingPayoutCollected matches just with its final dot and nothing after it, the form of a
    /// prefix. An event added here counts as possible without any row to award it.
    /// </summary>
    [GeneratedRegex(
        @"^EventID\.(ObstacleCleared\.\w+Age|FlimboLevelUp\.\w+Age\.[2-5]|ExploreEventCompleted(\.\w+Age)?|ConstructionCompleted|QuizCompleted(\.(Bronze|Dynasty|Renaissance)Age)?|BuildingPayoutCollected\.|\w+Age\.UnlockBuilding\.Tower\w+|StoneAge\.CompletedProfessorZuvQuiz|BronzeAge\.CompletedSphynxQuiz|DynastyAge\.(CompletedGuanYuQuiz|NumTowersCaptured))$"
    )]
    private static partial Regex EventsOfTheGame();

    /// <summary>
    /// Has no end anchor, so it matches any id that begins this way, whatever follows. It matters
    /// only for tasks that count above 1; waiting for a single occurrence is allowed.
    /// </summary>
    [GeneratedRegex(
        @"^EventID\.(BuildingPayoutCollected|BuildingMoved|FlimboMoved|NewBuildingPlaced|StartedClearingObstacle|TomeFound|TomeDeciphered|ExploreEventStarted|MiniGameCompleted|LikeOtherPlayerWorld|PlayerLevelAdvanced|DailyRewardCollected|QuizResultPercent)"
    )]
    private static partial Regex AnnouncedEvents();

    /// <summary>
    /// The towers run from 2 to 15, which is 14 events; the first has none here. The last part is
    /// derived from s_StoryBuildings, which must therefore be filled before this initialiser runs.
    /// </summary>
    static readonly string[] s_StoryEvents =
    [
        "EventID.StoneAge.BuildingConstructed.Workshop.1",
        "EventID.BronzeAge.BuildingConstructed.Library.1",
        "EventID.StoneAge.UnlockedProfessorZuv",
        "EventID.BronzeAge.UnlockedSphynx",
        .. Enumerable.Range(2, DYNASTY_TOWERS - 1).Select(a_Tower => Constants.EVENT_STR_DYNASTY_TOWER_EXPOSED_PREFIX + a_Tower),
        .. s_StoryBuildings
            .Select(a_Building => a_Building.Split('.'))
            .Select(a_Parts => $"EventID.{a_Parts[1]}.BuildingConstructed.{a_Parts[2]}.1"),
    ];
}
