/*
 * Checks that every tome unlocks a building, can be found exactly once, and can be paid for and
 * read by the creatures there are. A tome comes either from an obstacle that hides it or from the
 * story, whose tomes are listed in s_GivenTomes. LevelOfFinding joins these two sources into the
 * player level that limits the price. The ids carry meaning: era and building name are cut out of
 * them to find the matching building and event.
 */
namespace Pobbles.Game.Tests;

public static partial class TableRules
{
    public static IEnumerable<string> EveryTomeUnlocksItsBuilding(DesignTables a_Tables)
    {
        foreach (DBData_Tome tome in a_Tables.Tomes.Data.Values)
        {
            // The id must have exactly three parts. StoneAge.Tome.StrawHut leads to
            // Building.StoneAge.StrawHut and, below, to EventID.StoneAge.UnlockBuilding.StrawHut.
            // The second branch can use era, name and building only because both tests passed.
            if (
                tome.m_ID.Split('.') is not [var era, "Tome", var name]
                || a_Tables.Buildings.GetData($"Building.{era}.{name}") is not { } building
            )
            {
                yield return $"[{tome.m_ID}] must be named <era>.Tome.<building>, after a building that exists.";
            }
            else if (
                tome.m_WorldEventTriggeredID != $"EventID.{era}.UnlockBuilding.{name}"
                || !building
                    .GetUpgradeData(1)!
                    .WorldEventRequirements.Any(a_Event => a_Event.m_WorldEventID == tome.m_WorldEventTriggeredID)
            )
            {
                yield return $"[{tome.m_ID}] must record EventID.{era}.UnlockBuilding.{name}, and its building must wait for that.";
            }
        }
    }

    public static IEnumerable<string> TheStoryFindsItsTomes(DesignTables a_Tables) =>
        s_GivenTomes
            .Keys.Where(a_Tome => a_Tables.Tomes.GetData(a_Tome) == null)
            .Select(a_Tome => $"The story gives [{a_Tome}], which does not exist.");

    public static IEnumerable<string> EveryTomeCanBeFoundOnce(DesignTables a_Tables)
    {
        // A list and not a set, because duplicates must survive to be counted.
        List<string> places =
        [
            .. s_GivenTomes.Keys,
            .. a_Tables.Obstacles.Data.Values.Select(a_Obstacle => a_Obstacle.m_HiddenTomeID).Where(a_Tome => a_Tome != ""),
        ];
        // A count of 0 means that the tome can never be found, 2 that it is found twice. The
        // second half looks the other way, from the places to the table, and catches ids that no
        // tome has.
        return a_Tables
            .Tomes.Data.Keys.Where(a_Tome => places.Count(a_Place => a_Place == a_Tome) != 1)
            .Select(a_Tome => $"[{a_Tome}] must lie under one obstacle, or be given by the story.")
            .Concat(
                places
                    .Where(a_Place => a_Tables.Tomes.GetData(a_Place) == null)
                    .Select(a_Place => $"An obstacle hides [{a_Place}], which does not exist.")
            );
    }

    /// <summary>
    /// The cap is that of the level at which the tome is found, so a player need not rise further
    /// to afford it. The list pattern demands exactly one price, in wisdom and above 0; a price
    /// equal to the cap passes.
    /// </summary>
    public static IEnumerable<string> ATomeCostsWisdomThatThePurseCanHold(DesignTables a_Tables) =>
        from tome in a_Tables.Tomes.Data.Values
        let cap = a_Tables.Level(EraOf(tome.m_ID), LevelOfFinding(a_Tables, tome.m_ID))!.m_WisdomCap
        where
            tome.DecipherCosts is not [{ m_CurrencyType: Constants.CURRENCY_TYPE_WISDOM, m_CurrencyAmount: > 0 } cost]
            || cost.m_CurrencyAmount > cap
        select $"[{tome.m_ID}] must cost 1 to {cap} wisdom, and nothing else: only the first price is shown.";

    /// <summary>The first sections of the tutorial let the child do nothing else.</summary>
    public static IEnumerable<string> TutorialTomesAreReadAtOnce(DesignTables a_Tables) =>
        from id in new[] { "StoneAge.Tome.StrawHut", "StoneAge.Tome.Workshop" }
        where a_Tables.Tomes.GetData(id) is not { m_DecipherTime: 0, HasRequirements: false, HasCosts: true }
        select $"[{id}] must take no time and no creatures, but cost wisdom.";

    public static IEnumerable<string> ATomeAsksForCreaturesThatCanLiveThere(DesignTables a_Tables)
    {
        foreach (DBData_Tome tome in a_Tables.Tomes.Data.Values)
        {
            foreach (FlimboRequirement requirement in tome.FlimboRequirements)
            {
                // The highest level among the creatures whose id begins with the required type,
                // taken from the number of their upgrades. Max throws on an empty sequence of
                // numbers, so DefaultIfEmpty supplies 0 when nothing matches, and every level
                // asked for is then too high.
                int top = a_Tables
                    .Flimbos.Data.Values.Where(a_Kind =>
                        a_Kind.m_ID.StartsWith(requirement.m_FlimboType, StringComparison.Ordinal)
                    )
                    .Select(a_Kind => a_Kind.Upgrades.Count)
                    .DefaultIfEmpty(0)
                    .Max();
                int living = a_Tables.FlimboInfo.GetTotalFlimboCountWithMatchingID(requirement.m_FlimboType, true);
                if (
                    requirement.m_FlimboLevel < 1
                    || requirement.m_FlimboLevel > top
                    || requirement.m_FlimboCount < 1
                    || requirement.m_FlimboCount > living
                )
                {
                    yield return $"[{tome.m_ID}] asks for {requirement.m_FlimboCount} of [{requirement.m_FlimboType}] at level {requirement.m_FlimboLevel}; there are {living}, up to level {top}.";
                }
            }
            // The sort is stable, so requirements of equal level keep their order and pass: levels
            // 3, 2, 2 are accepted, 2, 3 are reported. A tome without requirements passes as well.
            if (
                !tome.FlimboRequirements.SequenceEqual(
                    tome.FlimboRequirements.OrderByDescending(a_Requirement => a_Requirement.m_FlimboLevel)
                )
            )
            {
                yield return $"[{tome.m_ID}] must name its strictest requirement first: creatures are counted in that order.";
            }
        }
    }

    /// <summary>The player level at which a tome becomes available; the highest level for an id that is not a tome.</summary>
    static int LevelOfFinding(DesignTables a_Tables, string a_Tome) =>
        a_Tables.Obstacles.Data.Values.FirstOrDefault(a_Obstacle => a_Obstacle.m_HiddenTomeID == a_Tome)?.m_LevelUnlock
        ?? s_GivenTomes.GetValueOrDefault(a_Tome, Constants.PLAYER_LEVEL_MAXIMUM_PER_AGE);

    // Includes the level of the obstacle that blocks the tome's giver or the giver's last requirement.
    static readonly Dictionary<string, int> s_GivenTomes = new()
    {
        ["StoneAge.Tome.StrawHut"] = 1,
        ["StoneAge.Tome.Workshop"] = 1,
        ["StoneAge.Tome.Stonehenge"] = 8,
        ["BronzeAge.Tome.Library"] = 1,
        ["BronzeAge.Tome.Pyramid"] = 8,
        ["DynastyAge.Tome.BarracksSky"] = 1,
        ["DynastyAge.Tome.GreatWall"] = 8,
        ["RenaissanceAge.Tome.InventorsWorkshop"] = 1,
        ["RenaissanceAge.Tome.Conservatory"] = 7,
    };
}
