/*
 * Keeps the island's creatures and lets them learn, rise in level and sail. Train adds the
 * experience that makes a creature ready, and LevelUp then charges the wisdom for its next level.
 * Sail allows one voyage at a time, which ends in coins or in a call of Welcome, and Welcome adds
 * a creature only while its kind has a place left.
 */
namespace Pobbles.Economy;

public sealed class Creature(DBData_Flimbo a_Kind)
{
    public readonly DBData_Flimbo Kind = a_Kind;

    public int Level { get; set; } = 1;
    public int Experience { get; set; }
    public DBData_Flimbo.SingleUpgrade? Next => Kind.GetUpgradeData(Level + 1);
    /// <summary>
    /// Experience is a running total that levelling up does not reduce. At the highest level Next
    /// is null, so the creature is never ready.
    /// </summary>
    public bool IsReady => Next is { } next && Experience >= next.m_TotalExpRequired;

    /// <summary>
    /// Matches by prefix, so a requirement of "StoneAge.Flimbo" accepts "StoneAge.Flimbo.Vodorav"
    /// as well.
    /// </summary>
    public bool Fits(FlimboRequirement a_Requirement) =>
        Kind.m_ID.StartsWith(a_Requirement.m_FlimboType, StringComparison.Ordinal);
}

public sealed partial class Island
{
    // The average reward of a voyage.
    const int VOYAGE_COINS = 50,
        VOYAGES_FOR_A_FRIEND = 4;

    readonly List<Creature> m_Creatures = [];
    bool m_IsAtSea;

    public IReadOnlyList<Creature> Creatures => m_Creatures;

    public bool CanSail => !m_IsAtSea && m_Creatures.Count > 0 && Count(Story.Of(Era).Craft) > 0;

    public void Welcome(string a_Kind)
    {
        int places = m_Tables.FlimboInfo.GetTotalFlimboCountWithMatchingID(a_Kind + ":", true);
        if (m_Creatures.Count(a_Creature => a_Creature.Kind.m_ID == a_Kind) < places)
        {
            m_Creatures.Add(
                new Creature(
                    m_Tables.Flimbos.GetData(a_Kind) ?? throw new InvalidDataException($"There is no creature [{a_Kind}].")
                )
            );
        }
    }

    public void Train(Creature a_Creature, int a_Right, int a_Wrong)
    {
        // One wisdom for each right answer, plus 1 for taking part or 2 for no mistakes: 4 right
        // and 1 wrong give 5, 5 right give 7, none right gives 0.
        m_Purse.AddWisdom(a_Right == 0 ? 0 : a_Right + (a_Wrong == 0 ? 2 : 1));
        a_Creature.Experience += a_Right * Constants.QUIZ_XP_REWARD_PER_CORRECT_ANSWER;
        Record($"{Constants.EVENT_STR_QUIZ_COMPLETED}.{Era}");
    }

    public bool LevelUp(Creature a_Creature)
    {
        if (!a_Creature.IsReady || !m_Purse.Pay(0, a_Creature.Next!.m_WisdomCost))
        {
            return false;
        }
        a_Creature.Level++;
        Record($"{Constants.EVENT_STR_ANY_FLIMBO_ADVANCED_TO_LEVEL}.{Era}.{a_Creature.Level}");
        return true;
    }

    public bool Sail()
    {
        if (!CanSail || !m_Purse.Pay(0, 0, Constants.EXPLORE_ENERGY_COST_PER_ATTEMPT))
        {
            return false;
        }
        m_IsAtSea = true;
        StartTimer(
            Constants.EXPLORE_DURATION_IN_MINUTES * 60,
            () =>
            {
                m_IsAtSea = false;
                // Counted before this voyage is recorded, so with 0, 4 or 8 earlier voyages a
                // creature comes instead of coins. If its kind has no place left, the voyage
                // brings nothing.
                if (Count($"{Constants.EVENT_STR_ANY_EXPLORE_EVENT_COMPLETED}.{Era}") % VOYAGES_FOR_A_FRIEND == 0)
                {
                    Welcome(Vodorav);
                }
                else
                {
                    m_Purse.AddCoins(VOYAGE_COINS);
                }
                Record($"{Constants.EVENT_STR_ANY_EXPLORE_EVENT_COMPLETED}.{Era}");
            }
        );
        return true;
    }

    string Vodorav => $"{Era}.Flimbo.Vodorav";
}
