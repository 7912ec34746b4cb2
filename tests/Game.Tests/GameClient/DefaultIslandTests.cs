/*
 * Loads the two built-in islands through the same save manager as a player's island and compares
 * them with the design tables and the ground. The test walks through the eras of an island and
 * lets FaultsOf examine the buildings, then checks creatures and obstacles itself. Faults are
 * gathered as sentences and asserted once at the end, so one run reports the whole list.
 */
namespace Pobbles.Game.Tests;

/// <summary>The authored islands obey the same rules as a player's own.</summary>
[Collection("Engine")]
public sealed class DefaultIslandTests : EngineTest
{
    [Fact]
    public void WhateverStandsThereIsInTheTablesAndOnFreeGround()
    {
        using DesignTables tables = new();
        Ground ground = new SceneObject("Ground").Add<Ground>();
        List<string> faults = [];
        foreach (byte[] blob in new[] { DefaultIslands.OfFriend(), DefaultIslands.OfNobody() })
        {
            ServerSaveDataManager island = new SceneObject("Save").Add<ServerSaveDataManager>();
            Assert.True(island.LoadFromGameContent(blob));
            // Without this, an island that loaded with no buildings would pass unexamined.
            Assert.NotEmpty(island.BuildingsData.m_BuildingsDataDict);
            foreach (Era era in island.BuildingsData.m_BuildingsDataDict.Keys)
            {
                // The ground is looked up under the era's name, so it must be set before the cells
                // are checked. FaultsOf runs lazily, but AddRange drains it here, before the name
                // changes again.
                ground.Name = era.ToString();
                faults.AddRange(
                    FaultsOf(
                        [.. island.BuildingsData.m_BuildingsDataDict.OfEra(era).Values],
                        tables,
                        ground,
                        island.PlayerProgressData.GetPlayerProgressDataForAge(era)!.PlayerLevel
                    )
                );
            }
            // A creature's id must lead to the name stored beside it, and its type must have data
            // for its current level.
            faults.AddRange(
                island
                    .FlimboData.m_FlimboDataDict.Values.SelectMany(a_Creatures => a_Creatures)
                    .Where(a_Creature =>
                        tables.FlimboInfo.GetData(a_Creature.FlimboUniqueID)?.m_FlimboName != a_Creature.FlimboName
                        || tables.Flimbos.GetData(a_Creature.FlimboTypeID)!.GetUpgradeData(a_Creature.CurrentLevel) == null
                    )
                    .Select(a_Creature =>
                        $"{a_Creature.FlimboUniqueID} is not {a_Creature.FlimboName}, or has no level {a_Creature.CurrentLevel}."
                    )
            );
            faults.AddRange(
                island
                    .ObstaclesData.m_ObstacleDataDict.Where(a_Obstacle => tables.Obstacles.GetData(a_Obstacle) == null)
                    .Select(a_Obstacle => $"There is no {a_Obstacle}.")
            );
        }
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    /// <summary>
    /// Yields a sentence for each fault among the buildings of one era, judged at the player level
    /// reached in that era.
    /// </summary>
    static IEnumerable<string> FaultsOf(
        SingleBuildingData[] a_Buildings,
        DesignTables a_Tables,
        Ground a_Ground,
        int a_PlayerLevel
    )
    {
        // Starts empty for each era, so buildings of different eras may use the same coordinates.
        HashSet<Coordinate_Int> taken = [];
        foreach (SingleBuildingData building in a_Buildings)
        {
            if (
                a_Tables.Buildings.GetData(building.BuildingTypeID) is not { } row
                || row.GetUpgradeData(building.CurrentLevel) == null
            )
            {
                yield return $"There is no {building.BuildingTypeID} of level {building.CurrentLevel}.";
                // The cap and the size come from the table row, so nothing more can be checked
                // without it.
                continue;
            }
            // The cap is taken from the row of level 1, whatever level the building has; a
            // negative one means no limit. The building's number is compared, not a count: with a
            // cap of 3, number 4 is a fault even if it stands alone.
            int cap = row.m_IsUnique ? 1 : row.GetUpgradeData(1)!.CapPerLevel.getCap(a_PlayerLevel);
            if (cap >= 0 && building.UniqueID > cap)
                yield return $"{building.EntityUniqueID} is one too many at player level {a_PlayerLevel}.";
            // The Great Wall stands at its own mark, not on the grid.
            if (row.m_Type == BuildingType.DynastyAge_Wonder_GreatWall)
                continue;
            foreach (Coordinate_Int cell in IslandGrid.CellsUnder(row.m_GridDimensions, building.GridCoordinate))
            {
                // Ground is checked first, so a cell without ground is reported for that alone and
                // is never marked as taken.
                if (!IslandGrid.HasNode(a_Ground, cell))
                    yield return $"{building.EntityUniqueID} has no ground at {IslandGrid.PlaceOf(cell)}.";
                else if (!taken.Add(cell))
                    yield return $"{building.EntityUniqueID} stands on something else at {IslandGrid.PlaceOf(cell)}.";
            }
        }
    }
}
