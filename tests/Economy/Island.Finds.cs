/*
 * Covers clearing obstacles and reading the tomes they hide. Clear pays, removes the obstacle and
 * leaves the reward to the end of the work, when FindTome may add a tome to m_FoundTomes. Read
 * then needs the right creatures and enough wisdom, and records the tome's event once deciphering
 * ends. A tome is unread while it is in m_FoundTomes but not in m_ReadTomes.
 */
namespace Pobbles.Economy;

/// <summary>Obstacles and the tomes found under them.</summary>
public sealed partial class Island
{
    const int LOOT_CHANCE_PERCENT = 15,
        LOOT = 17;

    readonly List<DBData_Obstacle> m_Obstacles;
    readonly HashSet<string> m_FoundTomes = [],
        m_ReadTomes = [];

    public IEnumerable<DBData_Obstacle> ObstaclesInReach =>
        !IsClearingUnlocked ? [] : m_Obstacles.Where(a_Obstacle => a_Obstacle.m_LevelUnlock <= Level);

    public IEnumerable<DBData_Tome> UnreadTomes => m_FoundTomes.Except(m_ReadTomes).Select(a_ID => m_Tables.Tomes.GetData(a_ID)!);

    bool IsClearingUnlocked =>
        Era switch
        {
            Era.StoneAge => Count("EventID.StoneAge.BuildingConstructed.Workshop.1") > 0,
            Era.BronzeAge => Count("EventID.BronzeAge.BuildingConstructed.Library.1") > 0,
            _ => true,
        };

    public bool Clear(DBData_Obstacle a_Obstacle)
    {
        if (!m_Purse.Pay(a_Obstacle.m_GoldCost, 0, a_Obstacle.m_EnergyCost))
        {
            return false;
        }
        // Removed at the start of the work, so that the same obstacle can't be paid for twice
        // while it is being cleared.
        m_Obstacles.Remove(a_Obstacle);
        StartWork(
            a_Obstacle.m_ClearTime,
            () =>
            {
                Record($"{Constants.EVENT_STR_ANY_OBSTACLE_CLEARED}.{Era}");
                Record(a_Obstacle.m_WorldEventID);
                if (a_Obstacle.m_HiddenTomeID != "")
                {
                    FindTome(a_Obstacle.m_HiddenTomeID);
                }
                else if (Chance.Below(100) < LOOT_CHANCE_PERCENT)
                {
                    m_Purse.AddCoins(LOOT);
                }
            }
        );
        return true;
    }

    /// <summary>
    /// Rejects unknown ids here, because UnreadTomes relies on a table entry for each found tome.
    /// Finding a tome again changes nothing, since the ids form a set.
    /// </summary>
    public void FindTome(string a_ID)
    {
        if (m_Tables.Tomes.GetData(a_ID) == null)
        {
            throw new InvalidDataException($"There is no tome [{a_ID}].");
        }
        m_FoundTomes.Add(a_ID);
    }

    public bool Read(DBData_Tome a_Tome)
    {
        if (MissingFor(a_Tome) != null || !m_Purse.Pay(0, a_Tome.DecipherCosts.Sum(a_Cost => a_Cost.m_CurrencyAmount)))
        {
            return false;
        }
        // Marked as read before the work ends, so that it is not offered again meanwhile. The
        // event follows only when the work is done.
        m_ReadTomes.Add(a_Tome.m_ID);
        StartWork(a_Tome.m_DecipherTime, () => Record(a_Tome.m_WorldEventTriggeredID));
        return true;
    }

    /// <summary>The first requirement for which the island lacks a creature; null if the tome can be read.</summary>
    public FlimboRequirement? MissingFor(DBData_Tome a_Tome)
    {
        // A copy from which each chosen creature is removed, so that none fills two places. If two
        // of level 3 are required and the island has levels 3 and 2, the second place stays empty
        // and the requirement is returned.
        List<Creature> free = [.. m_Creatures];
        foreach (FlimboRequirement requirement in a_Tome.FlimboRequirements)
        {
            for (int i = 0; i < requirement.m_FlimboCount; i++)
            {
                if (
                    free.Find(a_Creature => a_Creature.Fits(requirement) && a_Creature.Level >= requirement.m_FlimboLevel)
                    is not { } fitting
                )
                {
                    return requirement;
                }
                free.Remove(fitting);
            }
        }
        return null;
    }
}
