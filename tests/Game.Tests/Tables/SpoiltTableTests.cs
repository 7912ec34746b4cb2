/*
 * Proves that rules in TableRules can fail. For each case the test copies the original tables into
 * the redirected folder, replaces one text in one table, runs the named rule and expects a fault
 * that mentions the culprit. The originals are only read. Folders.Shipped is static, and the
 * shared collection keeps these tests from running in parallel with others of the same collection.
 */
namespace Pobbles.Game.Tests;

/// <summary>The rules detect a mistake planted in a copy of the shipped tables, and report where it is.</summary>
[Collection("Engine")]
public sealed class SpoiltTableTests : GameTest
{
    // Read before the test redirects the shipped folder.
    readonly string m_Originals = Folders.Shipped + "/Databases";

    /// <summary>
    /// The arguments are the table, the text to replace, its replacement, the rule and a text that
    /// its fault must contain. The text to replace must match the shipped table exactly, or the
    /// copy stays intact. Where it ends in a comma, the added digits go in front of the next cell:
    /// a price of 50 would become 1050.
    /// </summary>
    [Theory]
    [InlineData(
        "Buildings",
        "UPGRADE_COST,Building.StoneAge.School,1",
        "UPGRADE_COST,Building.StoneAge.Schol,1",
        nameof(TableRules.NoRowIsPassedOver),
        "Schol"
    )]
    [InlineData(
        "Buildings",
        "UPGRADE_COST,Building.StoneAge.School,1",
        "UPGRADE_COST,Building.StoneAge.School,4",
        nameof(TableRules.NoRowIsPassedOver),
        "School level 4"
    )]
    [InlineData(
        "Buildings",
        "Stonehenge,7x7",
        "Stonehenge,13x13",
        nameof(TableRules.TheWonderFitsHoweverThePlayerBuilds),
        "StoneAge"
    )]
    [InlineData("Buildings", "StrawHut,5x4", "StrawHut,20x20", nameof(TableRules.EveryLevelHasRoomToSpare), "StoneAge")]
    [InlineData(
        "Obstacles",
        "Dynasty.Obstacle.32",
        "Dynasty.Obstacle.34",
        nameof(TableRules.EveryObstacleHasItsOwnSite),
        "Obstacle.34"
    )]
    [InlineData("Tomes", "DECIPHER_COST", "DECYPHER_COST", nameof(TableRules.NoRowIsPassedOver), "DECYPHER_COST")]
    [InlineData("Buildings", "Workshop,1,pebble,", "Workshop,1,pebble,10", nameof(TableRules.EveryPriceFitsThePurse), "Workshop")]
    [InlineData(
        "Tomes",
        "Workshop,wisdom,",
        "Workshop,wisdom,5",
        nameof(TableRules.ATomeCostsWisdomThatThePurseCanHold),
        "Workshop"
    )]
    [InlineData(
        "Buildings",
        "Building.StoneAge.YetiCave",
        "Building.StoneAge.Cave",
        nameof(TableRules.EveryTomeUnlocksItsBuilding),
        "YetiCave"
    )]
    [InlineData("PlayerLevels", "10,BronzeAge,", "10,BronzeAge,9", nameof(TableRules.QuestsLeadToTheLastLevel), "BronzeAge")]
    [InlineData("Quests", "Granary.1", "Granary.4", nameof(TableRules.WhateverAQuestWaitsForCanHappen), "Granary.4")]
    [InlineData(
        "Quests",
        "Workshop,Quest.StoneAge.StrawHut",
        "Workshop,Quest.StoneAge.MakeRoom",
        nameof(TableRules.QuestsCanBegin),
        "MakeRoom"
    )]
    public void ASlipIsNamed(string a_Table, string a_Right, string a_Wrong, string a_Rule, string a_Named)
    {
        string copies = Directory.CreateDirectory(Folders.Shipped + "/Databases").FullName;
        // Every table is copied, not only the spoilt one, because rules compare tables with each
        // other.
        foreach (string file in Directory.GetFiles(m_Originals))
        {
            string text = File.ReadAllText(file);
            // Replace changes every occurrence in the table, so a short search text can plant more
            // than one mistake.
            File.WriteAllText(
                $"{copies}/{Path.GetFileName(file)}",
                Path.GetFileNameWithoutExtension(file) == a_Table ? text.Replace(a_Right, a_Wrong) : text
            );
        }
        // One matching fault is enough. A slip may cause further faults, and these do not fail the
        // test.
        Assert.Contains(TableTests.FaultsBy(a_Rule), a_Fault => a_Fault.Contains(a_Named));
    }
}
