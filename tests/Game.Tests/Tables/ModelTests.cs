namespace Pobbles.Game.Tests;

/// <summary>Every model that the tables name exists.</summary>
public sealed class ModelTests
{
    static IEnumerable<string[]> Rows(string a_Table, string a_Kind) =>
        File.ReadLines($"{Folders.Shipped}/Databases/{a_Table}.csv").Select(l => l.Split(',')).Where(r => r[0] == a_Kind);

    [Fact]
    public void Every_building_and_obstacle_has_a_model()
    {
        ModelLibrary models = ModelLibrary.Current;
        IEnumerable<(string Era, string Model)> buildings = Rows("Buildings", "BUILDING_DATA")
            .Select(r => (Era: r[4], Model: r[3].Split('/')[^1]));
        IEnumerable<(string Era, string Model)> obstacles = Rows("Obstacles", "GROUP_DATA")
            .Select(r => (Era: "", Model: r[2].Replace(" ", "")));
        IEnumerable<(string Era, string Model)> missing = buildings
            .Concat(obstacles)
            .Distinct()
            .Where(m => !models.Has(m.Model) || m.Era.EndsWith("Age") && models.Kinds(m.Model, m.Era).Count == 0);
        Assert.Empty(missing);
    }

    [Theory]
    [InlineData("Flimbos", "GROUP_DATA", 3)]
    [InlineData("Tomes", "GROUP_DATA", 5)]
    [InlineData("Invasion", "INVASION_ENEMY", 1)]
    public void Every_creature_tome_and_monster_has_a_model(string a_Table, string a_Kind, int a_Cell) =>
        Assert.All(
            Rows(a_Table, a_Kind),
            a_Row => Assert.True(ModelLibrary.Current.Has(a_Row[a_Cell]), $"There is no model [{a_Row[a_Cell]}].")
        );
}
