/*
 * Feeds small tables to the loaders and checks which rows they keep, which defaults they fill in
 * and what they log. Read writes the rows to the CSV file that the loader looks for, imports it
 * and returns the table. Most tests mix good rows with faulty ones, so that a fault must be
 * reported by line and cell while its neighbours survive. Lines holds the logged messages. The
 * last test does the same for the JSON document of prices.
 */
namespace Pobbles.Game.Tests;

/// <summary>Tests how the loaders read table rows.</summary>
[Collection("Engine")]
public sealed class LoaderTests : GameTest
{
    T Read<T>(string a_Rows)
        where T : Component, IDesignTable, new()
    {
        T table = new SceneObject("Table").Add<T>();
        // The file is named after the type without its ending: BuildingsDatabase reads
        // Buildings.csv.
        string name = typeof(T).Name.Replace("Database", "");
        Directory.CreateDirectory(Folders.Shipped + "/Databases");
        File.WriteAllText($"{Folders.Shipped}/Databases/{name}.csv", "header\n" + a_Rows);
        table.ImportCSVFromLocalResource();
        return table;
    }

    [Fact]
    public void ARowThatSpeaksOfTheEraStandsForFour()
    {
        BuildingsDatabase table = Read<BuildingsDatabase>(
            """
            BUILDING_DATA,Building.[Era].Shipyard,,Shipyard,[Era],Standard,[Era]_Shipyard
            SINGLE_LEVEL,Building.[Era].Shipyard,1,Shipyard
            UPGRADE_COST,Building.[Era].Shipyard,1,[EraCurrency],100
            """
        );
        Assert.Equal(
            [
                "Building.StoneAge.Shipyard",
                "Building.BronzeAge.Shipyard",
                "Building.RenaissanceAge.Shipyard",
                "Building.DynastyAge.Shipyard",
            ],
            table.Data.Keys
        );
        // [EraCurrency] is replaced as well as [Era], so the RenaissanceAge copy has its price in
        // florin.
        Assert.Equal(100, table.GetData("Building.RenaissanceAge.Shipyard")!.GetUpgradeData(1)!.GetUpgradeCost("florin"));
        Assert.Equal(["Building.BronzeAge.Shipyard"], table.GetBuildingTypeList(Era.BronzeAge, BuildingCategory.Standard));
        // The StoneAge copy is in Data but not in the list of its category, and a list without
        // entries is null here, not empty.
        Assert.Null(table.GetBuildingTypeList(Era.StoneAge, BuildingCategory.Standard));
    }

    /// <summary>
    /// A row that adds to a building or level needs that one to exist already. The first
    /// SINGLE_LEVEL row and the first INVASION row come too early and have no effect, and the row
    /// named Again repeats a level, so the first one stays.
    /// </summary>
    [Fact]
    public void AFaultyBuildingRowCostsNothingElse()
    {
        BuildingsDatabase table = Read<BuildingsDatabase>(
            """
            SINGLE_LEVEL,Building.StoneAge.Hut,1,Too early
            BUILDING_DATA,Building.StoneAge.Hut,,Hut,StoneAge,Standard,StoneAge_StrawHut,,TRUE
            INVASION,Building.StoneAge.Hut,1,50,2
            SINGLE_LEVEL,Building.StoneAge.Hut,1,Hut
            SINGLE_LEVEL,Building.StoneAge.Hut,1,Again
            INVASION,Building.StoneAge.Hut,1,much,2
            WORLD_EVENT_REQUIREMENT,Building.StoneAge.Hut,1,EventID.Some
            BUILDING_CAP_PER_LEVEL,Building.StoneAge.Hut,1,1+1+2
            """
        );
        DBData_Building hut = table.GetData("Building.StoneAge.Hut")!;
        SingleUpgrade level = hut.GetUpgradeData(1)!;
        Assert.True(hut.m_IsUnique);
        // The level row gives no times, and a missing time is float.MaxValue, not 0, which would
        // mean finished at once.
        Assert.Equal(("Hut", float.MaxValue, float.MaxValue), (level.m_BuildingName, level.m_BuildTime, level.m_ResourceTimer));
        // Neither INVASION row counts: one precedes its level, the other has "much" for a number.
        Assert.Null(level.InvasionData);
        // The row names an event without a count, which then is 1.
        Assert.Equal(1, level.WorldEventRequirements.Single().m_WorldEventCount);
        // The cap adds up the parts of 1+1+2: 1 at level 1, 2 at level 2, 4 at level 3. Level 0
        // gets the first value and level 9 keeps the last.
        Assert.Equal([1, 1, 2, 4, 4], new[] { 0, 1, 2, 3, 9 }.Select(level.CapPerLevel.getCap));
        Assert.Contains(Lines, a_Line => a_Line.Contains("[Buildings] Line 6, cell 3: Unable to add upgrade!"));
        Assert.Contains(Lines, a_Line => a_Line.Contains("[Buildings] Line 7, cell 4: \"much\" is not a number."));
    }

    /// <summary>
    /// Hours become seconds, so 24 gives 86400. Empty, unreadable and zero hours fall back to 48
    /// hours, because a meter that empties in no time would be useless.
    /// </summary>
    [Theory]
    [InlineData("48", 172800)]
    [InlineData("", 172800)]
    [InlineData("long", 172800)]
    [InlineData("0", 172800)]
    [InlineData("24", 86400)]
    public void AMeterAlwaysHasATimeInWhichItEmpties(string a_Hours, int a_Seconds)
    {
        FlimboInfoDatabase table = Read<FlimboInfoDatabase>(
            $"FLIMBO_DATA,StoneAge.Flimbo.Vodorav:1,Zippy,Fast.,Boy,{a_Hours}\nFLIMBO_DATA,StoneAge.Flimbo.Vodorav:1,Twin\nFLIMBO_DATA,BronzeAge.Flimbo.Vodorav:1,Dreamy\n"
        );
        Assert.Equal(a_Seconds, table.GetData("StoneAge.Flimbo.Vodorav:1")!.m_SkillDecaySecs);
        // The Twin row repeats the ID and is ignored, so the first name remains and the era's list
        // holds the ID once.
        Assert.Equal("Zippy", table.GetData("StoneAge.Flimbo.Vodorav:1")!.m_FlimboName);
        Assert.Equal(["StoneAge.Flimbo.Vodorav:1"], table.GetAllFlimboIDsForEra(Era.StoneAge));
        // The ID is given without its ":1". With true it matches the row that begins with it; with
        // false it finds nothing, as no row has exactly that ID.
        Assert.Equal(
            (1, 0),
            (
                table.GetTotalFlimboCountWithMatchingID("StoneAge.Flimbo.Vodorav", true),
                table.GetTotalFlimboCountWithMatchingID("StoneAge.Flimbo.Vodorav", false)
            )
        );
    }

    [Fact]
    public void AQuestKeepsItsGoodRows()
    {
        QuestsDatabase table = Read<QuestsDatabase>(
            """
            REWARD_CURRENCY,Quest.StoneAge.A,pebble,9
            QUEST_DATA,Quest.StoneAge.A,StoneAge,A,Do it.,10
            QUEST_DATA,Quest.StoneAge.A,BronzeAge,Other,Do that.,20
            QUEST_TASK,Quest.StoneAge.A,TrackSingleWorldEventID,,TRUE,EventID.X
            QUEST_TASK,Quest.StoneAge.A,TrackMultipleWorldEventIDs,3,,true,EventID.X,EventID.Y,,EventID.Z
            QUEST_TASK,Quest.StoneAge.A,Juggle
            QUEST_DATA,Quest.StoneAge.B,StoneAge,B,Do more.,many
            QUEST_DATA,,StoneAge,Nameless,Do nothing.,5
            QUEST_DATE,Quest.StoneAge.C,StoneAge,C,Do less.,5
            QUEST_DATA,Quest.StoneAge.D,StoneAge,"D,Do little.,5
            """
        );
        DBData_Quest quest = table.GetData("Quest.StoneAge.A")!;
        // The reward row comes before its quest and is lost, hence 0 rewards. The second row for A
        // would change era and experience, but the first one stands.
        Assert.Equal((Era.StoneAge, 10, 0), (quest.m_Age, quest.m_ExpReward, quest.CurrencyRewards.Count));
        QuestTask_TrackSingleWorldEventID single = Assert.IsType<QuestTask_TrackSingleWorldEventID>(quest.QuestTasks[0]);
        QuestTask_TrackMultipleWorldEventIDs several = Assert.IsType<QuestTask_TrackMultipleWorldEventIDs>(quest.QuestTasks[1]);
        // Juggle is no known task, so two tasks remain. The single task leaves its count empty,
        // which gives 1.
        Assert.Equal((2, 1, true), (quest.QuestTasks.Count, single.m_WorldEventCount, single.m_CheckPrefixOnly));
        // The list of events ends at the first empty cell, so EventID.Z is not tracked.
        Assert.Equal(["EventID.X", "EventID.Y"], several.m_TrackedWorldEventIDs);
        // The repeated A row takes no sort index, so B follows A directly. B also shows that an
        // unreadable experience value does not cost the quest.
        Assert.Equal(1, table.GetData("Quest.StoneAge.B")!.SortIndex);
        // The row without an ID and the one with the misspelt key QUEST_DATE add no quest. D is
        // kept although its quotation mark is not closed; that is merely logged.
        Assert.Equal(["Quest.StoneAge.A", "Quest.StoneAge.B", "Quest.StoneAge.D"], table.Data.Keys);
        Assert.Contains(
            Lines,
            a_Line => a_Line.Contains("[Quests] Line 7, cell 3: Unable to add quest task for quest [Quest.StoneAge.A]!")
        );
        Assert.Contains(Lines, a_Line => a_Line.Contains("[Quests] Line 8, cell 6: \"many\""));
        Assert.Contains(Lines, a_Line => a_Line.Contains("[Quests] Line 10, cell 1: Unable to interpret key [QUEST_DATE]"));
        Assert.Contains(Lines, a_Line => a_Line.Contains("[Quests] Line 11, cell 4: There is a quotation mark"));
    }

    /// <summary>
    /// The rows are, in turn, a wrong version, a version without a number, constants with too few
    /// cells and no constants at all. With five cells given of seven, the message points to cell 6,
    /// the first that is missing.
    /// </summary>
    [Theory]
    [InlineData("VERSION,3\n#\nINVASION_CONSTANTS,90,1,2,3,.1,.1\n#\n", "INVASION DATABASE: Invalid version detected [ 3 ]")]
    [InlineData("VERSION\n#\nINVASION_CONSTANTS,90,1,2,3,.1,.1\n#\n", "INVASION DATABASE: Cannot read database version header")]
    [InlineData("VERSION,2\n#\nINVASION_CONSTANTS,90,1,2,3\n#\n", "Line 4, cell 6: INVASION_CONSTANTS needs 7 cells.")]
    [InlineData("VERSION,2\n#\n#\n#\n", "Missing 'INVASION_CONSTANTS' row")]
    public void AnInvasionTableOfAnotherKindIsRefused(string a_Rows, string a_Message)
    {
        InvasionDatabase table = Read<InvasionDatabase>(a_Rows);
        // After a refusal the constants are null, while the list of towers is empty and can still
        // be enumerated.
        Assert.Null(table.GetInvasionContants());
        Assert.Empty(table.GetAllTowers());
        Assert.Contains(Lines, a_Line => a_Line.Contains(a_Message));
    }

    [Fact]
    public void ATowerIsFoundByItsBuildingAndItsPobble()
    {
        InvasionDatabase table = Read<InvasionDatabase>(
            """
            VERSION,2
            #
            INVASION_CONSTANTS,90.5,50,70,90,0.25,0.5
            #
            INVASION_TOWER,TowerTreeny,Treeny,Roots.,10,6,1.5
            INVASION_TOWER_ATTRIBUTE,TowerTreeny,rootChance,Chance,%,25
            INVASION_TOWER_ATTRIBUTE,TowerNobody,rootChance,Chance,%,25
            INVASION_ENEMY,Quad1_basic,quad1,10.9,5,1.5,2,4.9
            INVASION_ENEMY,Quad1_boss,quad1,100,5,1.5,2
            """
        );
        // The tower is found by the last part of the building's ID, and upper and lower case
        // matter, as the lookup of "towertreeny" shows.
        DBData_InvasionTower tower = table.GetTower("Building.StoneAge.TowerTreeny")!;
        Assert.Same(tower, table.GetTowerForFlimbo("Treeny"));
        Assert.Null(table.GetTower("towertreeny"));
        // Damage, range and attackInterval come from the tower's own row and stand before the
        // attributes added by later rows.
        Assert.Equal(
            ["damage", "range", "attackInterval", "rootChance"],
            tower.allAttributes.Select(a_Attribute => a_Attribute.attributeID)
        );
        // Whole numbers drop their fraction: a health of 10.9 becomes 10 and 4.9 points become 4,
        // while the speed keeps its 1.5.
        Assert.Equal(
            (10, 4, 1.5f),
            (
                table.GetEnemy("Quad1_basic")!.health,
                table.GetEnemy("Quad1_basic")!.invasionPoints,
                table.GetEnemy("Quad1_basic")!.moveSpeed
            )
        );
        Assert.Empty(table.GetAllEnemiesOfGroup("nobody"));
        // The boss row has seven cells of eight, so the enemy is left out altogether and not
        // filled with defaults.
        Assert.Null(table.GetEnemy("Quad1_boss"));
        Assert.Contains(Lines, a_Line => a_Line.Contains("[Invasion] Line 8, cell 2: There is no tower [TowerNobody]"));
        Assert.Contains(Lines, a_Line => a_Line.Contains("[Invasion] Line 10, cell 8: INVASION_ENEMY needs 8 cells."));
    }

    [Fact]
    public void PricesHaveUsableValuesWithAndWithoutTheDocument()
    {
        // The folder exists but holds no document yet. The defaults must be checked before the
        // load below, because CurrencyManager keeps what it has read in static state.
        Directory.CreateDirectory(Folders.Shipped + "/Databases");
        Assert.False(CurrencyManager.LoadExchangeTable());
        // Without the document a timer costs 2 credits with the label "?", a tower upgrade costs 0
        // tickets and the happiness reward is 1 to 1. An exchange has no default and gives null.
        Assert.Equal(
            (2, "?", 0, (1f, 1f)),
            (
                CurrencyManager.timerCompleteKQCreditsCost("building"),
                CurrencyManager.timerCompleteKQCreditsLabel("building"),
                CurrencyManager.towerAtkLvUpPobbleTicketCost(1),
                CurrencyManager.minMaxPobbleTicketHappinessReward()
            )
        );
        Assert.Null(CurrencyManager.getKQCreditToTypeExchange("energy"));

        File.WriteAllText(
            Folders.Shipped + "/Databases/CurrencyExchange.json",
            """
            { "KQCredit": { "exchange": { "energy": [{ "cost": "5", "amount": 10, "label": "more" }] }, "completeTimer": { "building": { "credit": "3", "label": "soon" } } },
              "PobbleTicket": { "happinessAward": "5-10", "towerUpgrade": { "attack": [{ "level": 1, "cost": 2 }, { "level": "1", "cost": 4 }] } } }
            """
        );
        Assert.True(CurrencyManager.LoadExchangeTable());
        // Numbers may be written as text: "3" is read as 3. The award "5-10" is split into its two
        // ends, and of the two entries for level 1 the later one applies, so the cost is 4.
        Assert.Equal(
            (3, "soon", 4, (5f, 10f)),
            (
                CurrencyManager.timerCompleteKQCreditsCost("building"),
                CurrencyManager.timerCompleteKQCreditsLabel("building"),
                CurrencyManager.towerAtkLvUpPobbleTicketCost(1),
                CurrencyManager.minMaxPobbleTicketHappinessReward()
            )
        );
        Assert.Equal([new ExchangeRate(5, 10, "more")], CurrencyManager.getKQCreditToTypeExchange("energy")!);
    }
}
