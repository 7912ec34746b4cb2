/*
 * Checks the models in ModelLibrary against the shipped tables and the islands. Rows reads a
 * table's CSV directly and the tests pick cells by position, so moving a column breaks them. The
 * two size tests build shapes, gather faults in a list and assert at the end that it is empty, so
 * one run reports them together.
 */
namespace Pobbles.Game.Tests;

/// <summary>Every model that the tables name exists.</summary>
public sealed class ModelTests
{
    /// <summary>
    /// Splits at plain commas and knows no quotes, so a quoted comma would shift the later cells.
    /// The query is lazy: the file is read when the rows are enumerated.
    /// </summary>
    static IEnumerable<string[]> Rows(string a_Table, string a_Kind) =>
        File.ReadLines($"{Folders.Shipped}/Databases/{a_Table}.csv").Select(l => l.Split(',')).Where(r => r[0] == a_Kind);

    [Fact]
    public void EveryBuildingAndObstacleHasAModel()
    {
        ModelLibrary models = ModelLibrary.Current;
        IEnumerable<(string Era, string Model)> buildings = Rows("Buildings", "BUILDING_DATA")
            .Select(r => (Era: r[4], Model: r[3].Split('/')[^1]));
        IEnumerable<(string Era, string Model)> obstacles = Rows("Obstacles", "GROUP_DATA")
            .Select(r => (Era: "", Model: r[2].Replace(" ", "")));
        // && binds tighter than ||. A name without a model is missing whatever its era; a known
        // name is also missing when its era ends in "Age" and has no kinds. Obstacles carry an
        // empty era, so Has alone decides for them.
        IEnumerable<(string Era, string Model)> missing = buildings
            .Concat(obstacles)
            .Distinct()
            .Where(m => !models.Has(m.Model) || m.Era.EndsWith("Age") && models.Kinds(m.Model, m.Era).Count == 0);
        Assert.Empty(missing);
    }

    [Theory]
    [InlineData("StoneAge")]
    [InlineData("BronzeAge")]
    public void EachLevelOfABuildingIsTallerAndStandsWithinItsFootprint(string a_Era)
    {
        const float MARGIN = .35f;
        ILookup<string, string[]> levels = Rows("Buildings", "SINGLE_LEVEL").ToLookup(a_Row => a_Row[1]);
        List<string> faults = [];
        foreach (string[] row in Rows("Buildings", "BUILDING_DATA").Where(a_Row => a_Row[4] == a_Era && a_Row[5] != "Defence"))
        {
            // Foot is compared as half a side, so "5x4" allows half of 5 nodes along X and half of
            // 4 along Y, each plus the margin.
            float[] reach = [.. row[2].Split('x').Select(a_Nodes => int.Parse(a_Nodes) * IslandGrid.NODE / 2 + MARGIN)];
            float height = 0;
            for (int level = 1; level <= levels[row[1]].Count(); level++)
            {
                Shape shape = ModelLibrary.Current.Build(row[3], a_Era, level);
                if (shape.Foot.X > reach[0] || shape.Foot.Y > reach[1])
                    faults.Add($"{row[3]}:{level} covers {shape.Foot * 2} on {row[2]}");
                // The first level is compared with 0. After a level 2 high, the next must reach
                // 2.2. The comparison is with the level just before, even if that one was faulty.
                if (shape.High.Y < height * 1.1f)
                    faults.Add($"{row[3]}:{level} is hardly taller than the level before");
                height = shape.High.Y;
            }
        }
        Assert.Empty(faults);
    }

    [Fact]
    public void EveryObstacleFillsItsSiteAndStaysWithinIt()
    {
        const float MARGIN = .35f;
        List<string> faults = [];
        foreach ((string era, Island island) in Island.All)
        {
            foreach (ObstacleSite site in island.Obstacles.DistinctBy(a_Site => a_Site.Model))
            {
                Shape shape = ModelLibrary.Current.Build(site.Model, era);
                Coordinate_Int nodes = IslandGrid.SizeOf(site);
                // Positive when the model is smaller than its site, negative when it sticks out.
                // The check below takes the absolute value and so bounds both.
                float spareX = nodes.x * IslandGrid.NODE / 2 - shape.Foot.X;
                float spareZ = nodes.y * IslandGrid.NODE / 2 - shape.Foot.Y;
                if (MathF.Abs(spareX) > MARGIN || MathF.Abs(spareZ) > MARGIN)
                    faults.Add($"{era}.{site.Model} covers {shape.Foot * 2} on {nodes.x}x{nodes.y}");
            }
        }
        Assert.Empty(faults);
    }

    /// <summary>
    /// The number is the index of the cell that names the model, counted from 0.
    /// </summary>
    [Theory]
    [InlineData("Flimbos", "GROUP_DATA", 3)]
    [InlineData("Tomes", "GROUP_DATA", 5)]
    [InlineData("Invasion", "INVASION_ENEMY", 1)]
    public void EveryCreatureTomeAndMonsterHasAModel(string a_Table, string a_Kind, int a_Cell) =>
        Assert.All(
            Rows(a_Table, a_Kind),
            a_Row => Assert.True(ModelLibrary.Current.Has(a_Row[a_Cell]), $"There is no model [{a_Row[a_Cell]}].")
        );
}
