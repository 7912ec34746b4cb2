/*
 * Checks the player levels of each era, and the quests and obstacles that depend on them.
 * EveryEraHasItsLevels demands a row for each era and level; the rules that compare levels or sum
 * up experience read those rows without a test for null, so a gap in the table makes them throw
 * instead of report. Limits come from the rows themselves: their caps bound what an obstacle may
 * cost, and the experience they require bounds what the quests must give.
 */
namespace Pobbles.Game.Tests;

public static partial class TableRules
{
    /// <summary>
    /// The row is compared with the era and level it was asked for, so one that is found in the
    /// wrong place is reported as well. The test for a missing row comes first, because the others
    /// read from it.
    /// </summary>
    public static IEnumerable<string> EveryEraHasItsLevels(DesignTables a_Tables) =>
        from era in s_Eras
        from level in Enumerable.Range(1, Constants.PLAYER_LEVEL_MAXIMUM_PER_AGE)
        where
            a_Tables.Level(era, level) is not { } row
            || row.m_Level != level
            || row.m_AvailableFromEra != era
            || row.m_AgeCurrencyCap < 1
            || row.m_WisdomCap < 1
            || row.m_EnergyCap < 1
        select $"Level {level} of the {era} is missing, or lacks a cap.";

    /// <summary>
    /// The second argument of Range is a count, not an end: with a maximum of 10, Range(2, 9) gives
    /// 2 to 10, and level 1 serves only as the lower neighbour. Experience must grow with every
    /// level, while caps may stay equal.
    /// </summary>
    public static IEnumerable<string> EachLevelAsksAndAllowsMore(DesignTables a_Tables) =>
        from era in s_Eras
        from level in Enumerable.Range(2, Constants.PLAYER_LEVEL_MAXIMUM_PER_AGE - 1)
        let lower = a_Tables.Level(era, level - 1)
        let higher = a_Tables.Level(era, level)
        where
            higher.m_TotalExpRequired <= lower.m_TotalExpRequired
            || higher.m_AgeCurrencyCap < lower.m_AgeCurrencyCap
            || higher.m_WisdomCap < lower.m_WisdomCap
            || higher.m_EnergyCap < lower.m_EnergyCap
        select $"Level {level} of the {era} must ask for more experience than the one before, and hold no less.";

    /// <summary>Otherwise a child at the cap would get no reward for quizzes in the new era.</summary>
    public static IEnumerable<string> CapsDoNotFallInANewEra(DesignTables a_Tables) =>
        from step in s_NextEras
        where
            a_Tables.Level(step.To, 1)!.m_WisdomCap < Top(a_Tables, step.From).m_WisdomCap
            || a_Tables.Level(step.To, 1)!.m_EnergyCap < Top(a_Tables, step.From).m_EnergyCap
        select $"The {step.To} begins with less room for wisdom or energy than the {step.From} ends with.";

    /// <summary>Completed quests are the only source of experience.</summary>
    public static IEnumerable<string> QuestsLeadToTheLastLevel(DesignTables a_Tables) =>
        from era in s_Eras
        let experience = QuestsOf(a_Tables, era).Sum(a_Quest => a_Quest.m_ExpReward)
        where (ulong)experience < Top(a_Tables, era).m_TotalExpRequired
        select $"The quests of the {era} give {experience} experience, its last level asks for {Top(a_Tables, era).m_TotalExpRequired}.";

    public static IEnumerable<string> ObstaclesCanBeCleared(DesignTables a_Tables)
    {
        foreach (DBData_Obstacle obstacle in a_Tables.Obstacles.Data.Values)
        {
            // The era is tested first, then the level is looked up in it. Only an obstacle that
            // passes both has a level whose caps can be compared below, so each one gives at most
            // one message. A cost equal to the cap and a time of exactly 24 * 3600 = 86400 seconds
            // still pass.
            if (EraOf(obstacle.m_ID) == Era.None || a_Tables.Level(EraOf(obstacle.m_ID), obstacle.m_LevelUnlock) is not { } level)
            {
                yield return $"[{obstacle.m_ID}] needs an era in its id and a player level from 1 to {Constants.PLAYER_LEVEL_MAXIMUM_PER_AGE}.";
            }
            else if (
                obstacle.m_GoldCost > level.m_AgeCurrencyCap
                || obstacle.m_EnergyCost > level.m_EnergyCap
                || obstacle.m_ClearTime > 24 * 3600
            )
            {
                yield return $"[{obstacle.m_ID}] costs more than a player of level {obstacle.m_LevelUnlock} can hold, or takes more than a day.";
            }
        }
    }

    /// <summary>The story points at these, and waits until they are cleared.</summary>
    public static IEnumerable<string> TheStoryFindsItsObstacles(DesignTables a_Tables) =>
        from id in new[] { "StoneAge.Obstacle.1", "Dynasty.Obstacle.33", "RenaissanceAge.Obstacle.24" }
        where a_Tables.Obstacles.GetData(id) is not { m_LevelUnlock: 1 }
        select $"[{id}] must exist and be open to everybody.";
}
