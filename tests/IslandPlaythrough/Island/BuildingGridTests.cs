/*
 * Checks the footprint arithmetic of the building grid: which cells an even-sided footprint takes,
 * how its surrounding region is counted, and how occupancy is refused, released and restored. The
 * single test places one footprint, then tries a second against it, so each step relies on the
 * occupancy left by the one before.
 */
using System.Numerics;

namespace Pobbles.IslandPlaythrough;

public sealed class BuildingGridTests : Computer
{
    static BuildingGrid Grid => BuildingGrid.Instance!;

    static BuildingFootprint Footprint(int a_Side)
    {
        BuildingFootprint footprint = new SceneObject("Footprint").Add<BuildingFootprint>();
        footprint.Dimensions = new(a_Side, a_Side);
        return footprint;
    }

    [Fact]
    public void AnEvenFootprintExtendsTowardsLowerCellsAndKeepsOthersOut()
    {
        StartOnIsland();
        // Reserving room for 7x7 guarantees free cells around the 2x2 footprint tested here.
        BuildingGridNode main = Grid.FindFreeNode(Footprint(7), default)!;
        (int x, int y) = main.Coordinates;
        BuildingFootprint first = Footprint(2);
        Assert.True(Grid.PositionFootprint(first, main, true));
        Assert.Equal(main.Position - new Vector3(.5f, 0, .5f), first.Owner.Position);
        Assert.Equal<Coordinate_Int>([new(x - 1, y - 1), new(x, y - 1), new(x - 1, y), new(x, y)], CellsOf(first));

        Grid.GetNodesListInRegion(first, main, out List<BuildingGridNode> ring, 1);
        Grid.GetNodesListInRegion(first, main, out List<BuildingGridNode> cross, 1, a_ExcludeCorners: true);
        // A margin of 1 around 2x2 gives 4x4 = 16 nodes, the footprint's own included; without
        // four corners, 12.
        Assert.Equal((16, 12), (ring.Count, cross.Count));

        BuildingFootprint second = Footprint(2);
        // Shares cell (x, y) with the first footprint.
        Assert.False(Grid.PositionFootprint(second, x + 1, y + 1, true));
        Assert.False(Grid.PositionFootprint(second, x + IslandGrid.COLUMNS, y - 3, true));
        Assert.False(main.VacateNode(second));
        Assert.Empty(CellsOf(second));

        first.DetachFromGrid();
        Assert.True(Grid.canPlaceHere(second, main));
        Assert.True(first.ReattachAtPreviousPosition());
        Assert.Equal(4, CellsOf(first).Count());
    }

    static IEnumerable<Coordinate_Int> CellsOf(BuildingFootprint a_Footprint) =>
        Grid.Nodes.Where(a_Node => a_Node.OccupantFootprint == a_Footprint).Select(a_Node => a_Node.Coordinates);
}
