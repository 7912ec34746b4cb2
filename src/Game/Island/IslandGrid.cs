using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// The geometry of the building grid. Columns run to the right, rows away from the viewer, and the centre node is at the origin.
/// Saves store columns and rows, so changing these constants moves every saved building.
/// </summary>
public static class IslandGrid
{
    /// <summary>Width and depth of a node. A creature is two units wide, a hut five by four.</summary>
    public const float NODE = 1;

    public const int COLUMNS = 101,
        ROWS = 81;

    /// <summary>The free radius that a node's centre needs. It is small, so that a building may touch a path.</summary>
    const float CLEARANCE = .1f;

    public static Vector2 PlaceOf(Coordinate_Int a_Node) => new Vector2(a_Node.x - COLUMNS / 2, a_Node.y - ROWS / 2) * NODE;

    /// <summary>The cell nearest to a place, whether or not it has a node.</summary>
    public static Coordinate_Int NodeAt(Vector2 a_Place) =>
        new((int)MathF.Round(a_Place.X / NODE) + COLUMNS / 2, (int)MathF.Round(a_Place.Y / NODE) + ROWS / 2);

    /// <summary>Whether the cell is inside the grid and on buildable ground. Cells under obstacles do have nodes.</summary>
    public static bool HasNode(Ground a_Ground, Coordinate_Int a_Node)
    {
        Vector2 place = PlaceOf(a_Node);
        return a_Node is { x: >= 0 and < COLUMNS, y: >= 0 and < ROWS } && a_Ground.Buildable(place.X, place.Y, CLEARANCE);
    }

    /// <summary>All cells that have a node, row by row.</summary>
    public static IEnumerable<Coordinate_Int> Nodes(Ground a_Ground) => AllCells.Where(a_Cell => HasNode(a_Ground, a_Cell));

    /// <summary>The cells that have no node because a landmark reserves them.</summary>
    public static IEnumerable<Coordinate_Int> ReservedCells(Ground a_Ground) =>
        AllCells.Where(a_Cell => a_Ground.IsReserved(PlaceOf(a_Cell)));

    static IEnumerable<Coordinate_Int> AllCells => CellsUnder(new(COLUMNS, ROWS), NodeAt(Vector2.Zero));

    /// <summary>The cells of a footprint. An even size extends one cell further towards lower columns or rows.</summary>
    public static IEnumerable<Coordinate_Int> CellsUnder(Coordinate_Int a_Size, Coordinate_Int a_MainNode) =>
        from row in Enumerable.Range(a_MainNode.y - a_Size.y / 2, a_Size.y)
        from column in Enumerable.Range(a_MainNode.x - a_Size.x / 2, a_Size.x)
        select new Coordinate_Int(column, row);

    /// <summary>The corners of the ground that a footprint covers.</summary>
    public static (Vector2 Low, Vector2 High) GroundUnder(Coordinate_Int a_Size, Coordinate_Int a_MainNode)
    {
        Vector2 middle = MiddleOf(a_Size, a_MainNode);
        Vector2 half = new Vector2(a_Size.x, a_Size.y) * (NODE / 2);
        return (middle - half, middle + half);
    }

    /// <summary>The centre of a footprint, where its object stands.</summary>
    public static Vector2 MiddleOf(Coordinate_Int a_Size, Coordinate_Int a_MainNode) =>
        PlaceOf(a_MainNode) - MainNodeOffset(a_Size);

    public static Coordinate_Int SizeOf(ObstacleSite a_Site) => new(a_Site.Columns, a_Site.Rows);

    public static Coordinate_Int MainNodeOf(ObstacleSite a_Site) => NodeAt(a_Site.Place + MainNodeOffset(SizeOf(a_Site)));

    static Vector2 MainNodeOffset(Coordinate_Int a_Size) =>
        new(a_Size.x % 2 == 0 ? NODE / 2 : 0, a_Size.y % 2 == 0 ? NODE / 2 : 0);
}
