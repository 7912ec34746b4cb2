/*
 * Checks badges, invasion towers and enemies, repair costs, star limits, exchange prices and
 * display texts against the loaded design tables. A rule returns a lazy sequence of messages, so
 * nothing is tested until the caller enumerates it, and an empty sequence means that the rule
 * holds. The rules work independently of each other and share the list of eras and the helpers
 * Levels and MostOf with the rest of the class. The exchange rule differs in that it reads the
 * static CurrencyManager, which it has to load first.
 */
namespace Pobbles.Game.Tests;

public static partial class TableRules
{
    /// <summary>
    /// A badge that is missing becomes an empty list and is reported like one without levels.
    /// Levels are judged in their stored order: the level at index 0 must be 1, and its progress
    /// must exceed 0. Progress of 5, 10, 10 fails at the third level, because 10 is not more than
    /// 10.
    /// </summary>
    public static IEnumerable<string> AllSixBadgesHaveLevels(DesignTables a_Tables) =>
        from id in new[]
        {
            "Badge.EarnBadges",
            "Badge.QuizMastery",
            "Badge.HelpFriends",
            "Badge.WinConsecutiveMiniGames",
            "Badge.FriendsLikeYourVirtualWorld",
            "Badge.LoginConsecutiveDays",
        }
        let levels = a_Tables.Badges.GetData(id)?.Levels.ToList() ?? []
        where
            levels.Count == 0
            || !levels
                .Select(
                    (a_Level, a_Index) =>
                        a_Level.m_Level == a_Index + 1
                        && a_Level.m_ProgressRequired > (a_Index == 0 ? 0 : levels[a_Index - 1].m_ProgressRequired)
                )
                .All(a_Good => a_Good)
        select $"[{id}] needs the levels 1, 2 … without a gap, each asking for more.";

    /// <summary>
    /// Tests every pair of tower and era, so one tower can give two messages for each era: one for
    /// its building, one for its name.
    /// </summary>
    public static IEnumerable<string> EveryPobbleHasItsTower(DesignTables a_Tables)
    {
        foreach (DBData_InvasionTower tower in a_Tables.Invasion.GetAllTowers())
        {
            foreach (Era era in s_Eras)
            {
                // The pattern also fails on null, so a missing building is reported here too.
                // Level 1 must wait for the unlocking event alone: without a requirement the
                // comparison is with null and fails, and with two of them SingleOrDefault throws.
                if (
                    a_Tables.Buildings.GetData($"Building.{era}.{tower.towerID}")
                        is not { m_Category: BuildingCategory.Defence, m_IsUnique: true } building
                    || building.GetUpgradeData(1)?.WorldEventRequirements.SingleOrDefault()?.m_WorldEventID
                        != $"EventID.{era}.UnlockBuilding.{tower.towerID}"
                )
                {
                    yield return $"[{tower.towerID}] needs a unique defence building in the {era} that waits for EventID.{era}.UnlockBuilding.{tower.towerID}.";
                }
                // The link is by name only, exact to the letter: a creature named Zippy belongs to
                // TowerZippy. Renaming either one alone breaks it.
                if (
                    !a_Tables
                        .FlimboInfo.GetAllFlimboIDsForEra(era)
                        .Any(a_ID => "Tower" + a_Tables.FlimboInfo.GetData(a_ID)!.m_FlimboName == tower.towerID)
                )
                {
                    yield return $"[{tower.towerID}] is named after nobody who lives in the {era}.";
                }
            }
        }
        // The null-conditional calls make a missing TowerTreeny look like a missing attribute, so
        // the tower needs no test of its own.
        if (
            a_Tables.Invasion.GetTower("TowerZippy") == null
            || a_Tables.Invasion.GetTower("TowerTreeny")?.GetAttribute("rootChance") == null
            || a_Tables.Invasion.GetTower("TowerTreeny")?.GetAttribute("rootDuration") == null
        )
        {
            yield return "The first battle needs TowerZippy; TowerTreeny needs rootChance and rootDuration.";
        }
    }

    public static IEnumerable<string> MonstersCanBeBought(DesignTables a_Tables)
    {
        foreach (DBData_InvasionEnemy enemy in a_Tables.Invasion.GetAllEnemies())
        {
            // Speed and interval must be above zero, while points and health must be at least 1.
            // The group is looked up by id, so a mistyped groupID is reported here.
            if (
                enemy.invasionPoints < 1
                || enemy.health < 1
                || enemy.moveSpeed <= 0
                || enemy.attackInterval <= 0
                || a_Tables.Invasion.GetEnemyGroup(enemy.groupID) == null
            )
            {
                yield return $"[{enemy.enemyID}] needs points, health, speed, an interval and a group that exists.";
            }
            // Only the part after the last underscore counts: Quad1_basic gives "basic".
            if (enemy.enemyID.Split('_')[^1] is not ("basic" or "special" or "boss"))
            {
                yield return $"[{enemy.enemyID}] must end in _basic, _special or _boss, or it has no place among its group.";
            }
        }
        if (a_Tables.Invasion.GetEnemy("Quad1_basic") == null)
        {
            yield return "The first battle is fought against Quad1_basic.";
        }
    }

    /// <summary>Even if the costliest buildings of the largest village fall, and as many as a victory allows.</summary>
    public static IEnumerable<string> EveryVictoryPaysForItsRepairs(DesignTables a_Tables)
    {
        // Takes the row of constants for granted; StarsAreEarnedInOrder is the rule that reports
        // its absence.
        DBData_InvasionConstants rules = a_Tables.Invasion.GetInvasionContants()!;
        foreach (Era era in s_Eras)
        {
            // One entry for each copy that a player may own, priced at the building's most
            // expensive upgrade. Buildings without invasion data at level 1 are left out. The
            // descending order matters, because the sum below takes its entries from the front to
            // get the worst case.
            int[] repairs =
            [
                .. from building in a_Tables.Buildings.Data.Values
                where building.m_Era == era && building.GetUpgradeData(1)?.InvasionData != null
                from repair in Enumerable.Repeat(building.Upgrades.Max(rules.RepairCost), MostOf(building))
                orderby repair descending
                select repair,
            ];
            // A victory with one star still allows the rest of the buildings to fall. The division
            // rounds down: with 37 buildings and a limit of 50, 37 * 50 / 100 gives 18.
            int lost = repairs.Length * (100 - rules.winScore1Star) / 100;
            int cost = repairs.Take(lost).Sum();
            // A cost equal to the reward is reported too, so something must be left over after the
            // repairs.
            if (cost >= Servers.RestApi.COINS_PER_STAR)
                yield return $"After a battle in the {era}, repairs can cost {cost}, and a victory with one star pays less.";
        }
    }

    public static IEnumerable<string> StarsAreEarnedInOrder(DesignTables a_Tables)
    {
        // The first test also catches missing constants and ends the condition there, so the later
        // ones can use rules. Limits of 50, 75 and 100 pass; 50, 50 and 100 fail, because equal
        // limits would give two stars at once.
        if (
            a_Tables.Invasion.GetInvasionContants() is not { attackDuration: > 0 } rules
            || rules.winScore1Star is < 0 or > 100
            || rules.winScore2Star <= rules.winScore1Star
            || rules.winScore3Star <= rules.winScore2Star
            || rules.winScore3Star > 100
        )
        {
            yield return "A battle needs a duration and three limits from 0 to 100, each above the one before.";
        }
    }

    public static IEnumerable<string> TheExchangeHasAllPrices(DesignTables a_Tables)
    {
        // The getters below read static state, so the table must be loaded before the first of
        // them is called.
        CurrencyManager.LoadExchangeTable();
        foreach (string what in new[] { "currency", "energy" })
        {
            // The pattern rejects null as well as an empty set of rates.
            if (
                CurrencyManager.getKQCreditToTypeExchange(what) is not { Count: > 0 }
                || CurrencyManager.getPobbleTicketToTypeExchange(what) is not { Count: > 0 }
            )
            {
                yield return $"Neither credits nor tickets may lack a rate for {what}.";
            }
        }
        foreach (string kind in new[] { "building", "obstacle", "harvest", "decoration", "repair", "exploration" })
        {
            // The label "?" is what counts as a missing price here, so this test depends on that
            // exact text.
            if (CurrencyManager.timerCompleteKQCreditsLabel(kind) == "?")
            {
                yield return $"There is no price for finishing the timer of a {kind}.";
            }
        }
        // Nine combinations of kind and level are tried, but the first without a price ends the
        // search, and one message stands for them all.
        if (
            new[] { "attack", "defense", "health" }.Any(a_Kind =>
                Enumerable.Range(1, 3).Any(a_Level => CurrencyManager.towerLvUpPobbleTicketCost(a_Kind, a_Level) < 1)
            )
        )
        {
            yield return "Each of the three tower upgrades needs a price for the levels 1 to 3.";
        }
    }

    /// <summary>Children read these, on cards and bubbles of a fixed size.</summary>
    public static IEnumerable<string> TextsAreShortSentences(DesignTables a_Tables)
    {
        const int NAME = 30,
            LINE = 125;
        // Five sources are brought into one shape, so that a single query can judge them. Where
        // holds the id for the message; for buildings it includes the level, since each level has
        // its own name and description.
        IEnumerable<(string Where, string Name, string Line)> texts =
        [
            .. Levels(a_Tables)
                .Select(a_Item =>
                    ($"{a_Item.Building.m_ID} {a_Item.Level.m_Level}", a_Item.Level.m_BuildingName, a_Item.Level.m_Description)
                ),
            .. a_Tables.Quests.Data.Values.Select(a_Quest => (a_Quest.m_ID, a_Quest.m_Name, a_Quest.m_CompletionHint)),
            .. a_Tables.FlimboInfo.Data.Values.Select(a_Creature =>
                (a_Creature.m_ID, a_Creature.m_FlimboName, a_Creature.m_PersonalityDescription)
            ),
            .. a_Tables.Invasion.GetAllEnemyGroups().Select(a_Group => (a_Group.groupID, a_Group.name, a_Group.description)),
            .. a_Tables.Invasion.GetAllTowers().Select(a_Tower => (a_Tower.towerID, a_Tower.name, a_Tower.description)),
        ];
        // The test for an empty line must stay before the look at its last character, which would
        // throw on an empty text. A line of exactly 125 characters passes, one of 126 does not.
        // Two spaces in a row are also refused.
        return from text in texts
            where
                text.Name.Length is 0 or > NAME
                || text.Line.Length is 0 or > LINE
                || !".!?".Contains(text.Line[^1])
                || text.Line.Contains("  ")
            select $"[{text.Where}]: \"{text.Name}\" ({text.Name.Length} of {NAME} letters), \"{text.Line}\" ({text.Line.Length} of {LINE}) must be a name and a short sentence.";
    }
}
