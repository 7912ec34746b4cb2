/*
 * Checks the building tables: names, levels, times, prices, unlocking, friends' help and defence.
 * Each public rule takes the loaded tables and returns one message per fault, so an empty sequence
 * means that the rule holds. The rules are lazy queries or iterators and do their work only when
 * enumerated. Many walk Levels, which pairs a building with each of its levels. WaitsForAnEvent
 * and MostOf hold the shared readings of unlocking and caps, and s_StoryBuildings also feeds the
 * event rules.
 */
namespace Pobbles.Game.Tests;

public static partial class TableRules
{
    /// <summary>
    /// The one event that the free home of an era may wait for. Any other requirement disqualifies
    /// a building in EveryEraHasAFreeHomeThatEarns.
    /// </summary>
    const string READ_IN_THE_TUTORIAL = "EventID.StoneAge.UnlockBuilding.StrawHut";
    /// <summary>
    /// Used in two places: the camps must train exactly this many generals, and s_StoryEvents
    /// expects an exposing event for each tower from 2 up to this number.
    /// </summary>
    const int DYNASTY_TOWERS = 15;

    /// <summary>
    /// Tries each era with each category except None. Only a null list is a fault here.
    /// </summary>
    public static IEnumerable<string> EveryBuildMenuHasBuildings(DesignTables a_Tables) =>
        from era in s_Eras
        from category in Enum.GetValues<BuildingCategory>()
        where category != BuildingCategory.None && a_Tables.Buildings.GetBuildingTypeList(era, category) == null
        select $"There is no building of the category {category} in the {era}: its menu would wait for ever.";

    public static IEnumerable<string> BuildingsHaveProperNames(DesignTables a_Tables)
    {
        foreach (DBData_Building building in a_Tables.Buildings.Data.Values)
        {
            // The pattern demands exactly three parts: "Building.StoneAge.School" passes, while a
            // further dot makes four parts and fails. The era is compared only after the pattern
            // has matched.
            if (building.m_ID.Split('.') is not ["Building", var era, not ""] || era != building.m_Era.ToString())
            {
                yield return $"[{building.m_ID}] must be named Building.<era>.<name>, with its own era and no further dot.";
            }
            if (building.m_Type == BuildingType.None || building.m_Category == BuildingCategory.None || building.m_Prefab == "")
            {
                yield return $"[{building.m_ID}] lacks its type, category or model.";
            }
        }
        // The key includes the era, so the same type may occur once in each era.
        foreach (
            IGrouping<(Era m_Era, BuildingType m_Type), DBData_Building>? twins in a_Tables
                .Buildings.Data.Values.GroupBy(a_Building => (a_Building.m_Era, a_Building.m_Type))
                .Where(a_Twins => a_Twins.Count() > 1)
        )
        {
            yield return $"{string.Join(" and ", twins.Select(a_Twin => a_Twin.m_ID))} have the same type.";
        }
    }

    /// <summary>
    /// Comparing the highest level with the number of levels finds gaps: 1, 2, 4 has the highest
    /// level 4 but only three entries.
    /// </summary>
    public static IEnumerable<string> BuildingLevelsFollowEachOther(DesignTables a_Tables) =>
        from building in a_Tables.Buildings.Data.Values
        where
            building.Upgrades.Count == 0
            || building.GetMaxLevel() != building.Upgrades.Count
            || building.GetMaxLevel() > Constants.MAX_BUILDING_LEVEL
        select $"[{building.m_ID}] must have the levels 1, 2 … without a gap, up to {Constants.MAX_BUILDING_LEVEL}.";

    /// <summary>
    /// Times are in seconds, and both 0 and 86400 are allowed. A level that pays out needs an
    /// interval of at least 30, so there 29 is a fault.
    /// </summary>
    public static IEnumerable<string> EveryLevelHasItsTimes(DesignTables a_Tables) =>
        from item in Levels(a_Tables)
        where
            item.Level.m_BuildTime is < 0 or > 24 * 3600
            || item.Level.m_ResourceTimer is < 0 or > 24 * 3600
            || (item.Level.UpgradePayouts.Count > 0 && item.Level.m_ResourceTimer < 30)
        select $"[{item.Building.m_ID}] level {item.Level.m_Level} needs a build time and a payout interval of a day at most.";

    public static IEnumerable<string> ALevelPaysInOneCurrency(DesignTables a_Tables) =>
        from item in Levels(a_Tables)
        where item.Level.UpgradePayouts.Count > 1
        select $"[{item.Building.m_ID}] level {item.Level.m_Level} has several payouts: the child would be asked about the first and answer for the last.";

    /// <summary>
    /// Costs, payouts and production bonuses are joined into one sequence, so a currency that is
    /// wrong in two of them is reported twice. Wisdom and energy are accepted in every era.
    /// </summary>
    public static IEnumerable<string> BuildingsCostAndPayWhatTheEraKnows(DesignTables a_Tables) =>
        from item in Levels(a_Tables)
        from currency in item
            .Level.UpgradeCosts.Select(a_Cost => a_Cost.m_CurrencyType)
            .Concat(item.Level.UpgradePayouts.Select(a_Payout => a_Payout.m_ResourceType))
            .Concat(item.Level.ProductionBonuses.Select(a_Bonus => a_Bonus.m_ResourceType))
        where
            currency != item.Building.m_Era.Currency()
            && currency is not (Constants.CURRENCY_TYPE_WISDOM or Constants.CURRENCY_TYPE_ENERGY)
        select $"[{item.Building.m_ID}] level {item.Level.m_Level} deals in \"{currency}\", which is no currency of the {item.Building.m_Era}.";

    /// <summary>A building's price fits under the currency cap at the level where it unlocks. Upgrades fit under the highest cap.</summary>
    public static IEnumerable<string> EveryPriceFitsThePurse(DesignTables a_Tables)
    {
        foreach ((DBData_Building building, SingleUpgrade level) in Levels(a_Tables))
        {
            // Finds the player level at which the price must be affordable. An upgrade is measured
            // at the highest player level. A building locked by an event is measured where its
            // tome is found: Building.StoneAge.YetiCave leads to StoneAge.Tome.YetiCave. Any other
            // is measured at the first player level whose cap is not 0; a negative cap counts as
            // allowed, since it means no limit. If no level allows the building, the highest is
            // used.
            int first =
                level.m_Level > 1 ? Constants.PLAYER_LEVEL_MAXIMUM_PER_AGE
                : building.WaitsForAnEvent() ? LevelOfFinding(a_Tables, $"{building.m_Era}.Tome.{building.m_ID.Split('.')[^1]}")
                : Enumerable
                    .Range(1, Constants.PLAYER_LEVEL_MAXIMUM_PER_AGE)
                    .FirstOrDefault(a_Level => level.CapPerLevel.getCap(a_Level) != 0, Constants.PLAYER_LEVEL_MAXIMUM_PER_AGE);
            // Only the price in the era's own currency is compared, and a price equal to the cap
            // still fits.
            int price = level.GetUpgradeCost(building.m_Era.Currency()),
                cap = a_Tables.Level(building.m_Era, first)!.m_AgeCurrencyCap;
            if (price > cap)
            {
                yield return $"[{building.m_ID}] level {level.m_Level} costs {price}, but at player level {first} the purse holds {cap}.";
            }
        }
    }

    /// <summary>Whatever the child sells or spends, some income remains.</summary>
    public static IEnumerable<string> EveryEraHasAFreeHomeThatEarns(DesignTables a_Tables) =>
        from era in s_Eras
        where
            !a_Tables.Buildings.Data.Values.Any(a_Building =>
                a_Building.m_Era == era
                && a_Building.GetUpgradeData(1) is { } first
                && first.WorldEventRequirements.All(a_Event => a_Event.m_WorldEventID == READ_IN_THE_TUTORIAL)
                && first.UpgradeCosts.All(a_Cost => a_Cost.m_CurrencyAmount == 0)
                && first.CapPerLevel.getCap(1) != 0
                && first.UpgradePayouts.Any(a_Payout => a_Payout.m_ResourceType == era.Currency())
            )
        select $"The {era} needs a building that costs nothing, can be built at player level 1 and earns coins.";

    /// <summary>
    /// The negated pattern also matches null, so a missing building is reported as well as one that
    /// is not unique.
    /// </summary>
    public static IEnumerable<string> BuildingsOfTheStoryAreUnique(DesignTables a_Tables) =>
        from id in s_StoryBuildings
        where a_Tables.Buildings.GetData(id) is not { m_IsUnique: true }
        select $"[{id}] is named by the story. It must exist, and be unique: sold and built anew it would have another number.";

    /// <summary>The build menu allows one unique building regardless of its cap, but refuses it while the cap is 0.</summary>
    public static IEnumerable<string> UniqueBuildingsHaveNoCap(DesignTables a_Tables) =>
        from building in a_Tables.Buildings.Data.Values
        where building.m_IsUnique && building.GetUpgradeData(1) is { CapPerLevel.cap.Length: > 0 }
        select $"[{building.m_ID}] is unique and needs no cap. Let an event unlock it.";

    /// <summary>
    /// Only a requirement on the first level counts as locked, as WaitsForAnEvent defines it. Later
    /// levels may wait for events without a message.
    /// </summary>
    public static IEnumerable<string> LockedBuildingsSayHowToUnlockThem(DesignTables a_Tables) =>
        from building in a_Tables.Buildings.Data.Values
        where building.WaitsForAnEvent() && building.m_UnlockMessage == ""
        select $"[{building.m_ID}] is locked without a message.";

    /// <summary>A player level lists what it adds to the caps, and the child then looks for it in the build menu.</summary>
    public static IEnumerable<string> NoPlayerLevelPromisesALockedBuilding(DesignTables a_Tables) =>
        from building in a_Tables.Buildings.Data.Values
        where building.WaitsForAnEvent() && building.GetUpgradeData(1)!.CapPerLevel.getCap(1) == 0
        select $"[{building.m_ID}] is unlocked by an event, so its cap must allow one from the first player level.";

    /// <summary>
    /// Levels without a help requirement are skipped. A requirement passes only on level 1 and with
    /// exactly one assister.
    /// </summary>
    public static IEnumerable<string> FriendsHelpWithOneFirstLevelOnly(DesignTables a_Tables) =>
        from item in Levels(a_Tables)
        where item.Level.UpgradeCollaborationRequirement is { } help && (item.Level.m_Level != 1 || help.m_AssistersRequired != 1)
        select $"[{item.Building.m_ID}] level {item.Level.m_Level}: only a first level may need help, and of one friend, who is always there.";

    /// <summary>
    /// Unique buildings do not count, so the School cannot satisfy this rule for its era. Any level
    /// of an ordinary building will do.
    /// </summary>
    public static IEnumerable<string> FriendsCanHelpInEveryEra(DesignTables a_Tables) =>
        from era in s_Eras
        where
            !Levels(a_Tables)
                .Any(a_Item =>
                    a_Item.Building is { m_IsUnique: false } type && type.m_Era == era && a_Item.Level.HasCollaborationRequirement
                )
        select $"The {era} needs an ordinary building that needs a friend: after the School, nothing else lets friends help.";

    /// <summary>The story uses this building to teach collaboration.</summary>
    public static IEnumerable<string> TheSchoolNeedsAFriend(DesignTables a_Tables)
    {
        // A missing School, a missing first level and a first level without the requirement all
        // end up here, because the chain yields null and null fails the pattern.
        if (
            a_Tables.Buildings.GetData("Building.StoneAge.School")?.GetUpgradeData(1) is not { HasCollaborationRequirement: true }
        )
        {
            yield return "The first level of the School must need help.";
        }
    }

    /// <summary>Each level of a camp trains one general, and each general captures one tower.</summary>
    public static IEnumerable<string> TheCampsTrainAGeneralForEveryTower(DesignTables a_Tables)
    {
        // Levels gives one item per level, so a camp with 3 levels that may stand twice adds 3 x 2
        // = 6. Camps are recognised by the name of their type, not by their id, so renaming the
        // enum members would change the sum.
        int generals = Levels(a_Tables)
            .Where(a_Item => a_Item.Building.m_Type.ToString().Contains("_Barracks_"))
            .Sum(a_Item => MostOf(a_Item.Building));
        if (generals != DYNASTY_TOWERS)
            yield return $"The camps train {generals} generals for {DYNASTY_TOWERS} towers.";
    }

    /// <summary>
    /// Decorations are exempt. For the others, absent invasion data fails just as a health or point
    /// value of 0 does.
    /// </summary>
    public static IEnumerable<string> BuildingsCanBeDefended(DesignTables a_Tables) =>
        from item in Levels(a_Tables)
        where
            item.Building.m_Category != BuildingCategory.Decoration
            && item.Level.InvasionData is not { health: > 0, invasionPoints: > 0 }
        select $"[{item.Building.m_ID}] level {item.Level.m_Level} needs health and points for battles.";

    /// <summary>
    /// How many of a building can stand at the highest player level. Unique comes first, since such
    /// a building counts once whatever its cap. A negative cap means no limit and becomes 2147483:
    /// far above any sensible total, yet small enough that adding several does not overflow the int
    /// sum, which would throw.
    /// </summary>
    static int MostOf(DBData_Building a_Building) =>
        a_Building.m_IsUnique ? 1
        : a_Building.GetUpgradeData(1)!.CapPerLevel.getCap(Constants.PLAYER_LEVEL_MAXIMUM_PER_AGE) is >= 0 and var cap ? cap
        : int.MaxValue / 1000;

    /// <summary>
    /// False when there is no first level. A true result therefore guarantees that
    /// GetUpgradeData(1) is not null, which callers rely on.
    /// </summary>
    static bool WaitsForAnEvent(this DBData_Building a_Building) =>
        a_Building.GetUpgradeData(1) is { WorldEventRequirements.Count: > 0 };

    /// <summary>
    /// Each entry needs exactly the form Building.&lt;era&gt;.&lt;name&gt;, because s_StoryEvents
    /// splits it to derive an event: Building.StoneAge.School becomes
    /// EventID.StoneAge.BuildingConstructed.School.1. Adding an id thus demands a unique building
    /// in the tables and a row that awards this event.
    /// </summary>
    static readonly string[] s_StoryBuildings =
    [
        "Building.StoneAge.Workshop",
        "Building.StoneAge.VillageEldersHut",
        "Building.StoneAge.School",
        "Building.StoneAge.YetiCave",
        "Building.StoneAge.Stonehenge",
        "Building.BronzeAge.Library",
        "Building.BronzeAge.Shipyard",
        "Building.BronzeAge.Palace",
        "Building.BronzeAge.Pyramid",
        "Building.DynastyAge.BarracksSky",
        "Building.DynastyAge.Shipyard",
        "Building.DynastyAge.GreatWall",
        "Building.RenaissanceAge.InventorsWorkshop",
        "Building.RenaissanceAge.Shipyard",
        "Building.RenaissanceAge.DavidStatue",
        "Building.RenaissanceAge.Column",
        "Building.RenaissanceAge.Painting",
        "Building.RenaissanceAge.Conservatory",
    ];
}
