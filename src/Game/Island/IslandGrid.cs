using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// Where the nodes lie on which buildings stand: the same on every island, so that saved columns and rows mean the same place
/// for ever. Columns run to the right, rows away from the viewer, and the middle node lies in the middle of the island.
/// </summary>
public static class IslandGrid
{
    /// <summary>Width and depth of a node. A creature is two wide, a hut five by four.</summary>
    public const float NODE = 1;

    public const int COLUMNS = 49,
        ROWS = 35;

    /// <summary>How much free ground the middle of a node needs around it. What stands on the outer nodes may touch a path, but not hide it.</summary>
    const float REACH = .1f;

    public static Vector2 PlaceOf(Coordinate_Int a_Node) => new Vector2(a_Node.x - COLUMNS / 2, a_Node.y - ROWS / 2) * NODE;

    /// <summary>The node nearest to a place, or where it would be.</summary>
    public static Coordinate_Int NodeAt(Vector2 a_Place) =>
        new((int)MathF.Round(a_Place.X / NODE) + COLUMNS / 2, (int)MathF.Round(a_Place.Y / NODE) + ROWS / 2);

    /// <summary>Whether there is a node: not in the sea or on the beach, not on a path, a slope or something that belongs to the island.</summary>
    public static bool HasNode(Ground a_Ground, Coordinate_Int a_Node)
    {
        Vector2 place = PlaceOf(a_Node);
        return a_Node is { x: >= 0 and < COLUMNS, y: >= 0 and < ROWS } && a_Ground.Buildable(place.X, place.Y, REACH);
    }

    /// <summary>The cells of something so large; an even size reaches one cell further towards lower columns and rows.</summary>
    public static IEnumerable<Coordinate_Int> CellsUnder(Coordinate_Int a_Size, Coordinate_Int a_MainNode) =>
        from row in Enumerable.Range(a_MainNode.y - a_Size.y / 2, a_Size.y)
        from column in Enumerable.Range(a_MainNode.x - a_Size.x / 2, a_Size.x)
        select new Coordinate_Int(column, row);

    /// <summary>The ground that it covers, from the low corner to the high one.</summary>
    public static (Vector2 Low, Vector2 High) GroundUnder(Coordinate_Int a_Size, Coordinate_Int a_MainNode)
    {
        Vector2 middle = MiddleOf(a_Size, a_MainNode),
            half = new Vector2(a_Size.x, a_Size.y) * (NODE / 2);
        return (middle - half, middle + half);
    }

    /// <summary>Where it stands: in the middle of its cells.</summary>
    public static Vector2 MiddleOf(Coordinate_Int a_Size, Coordinate_Int a_MainNode) =>
        PlaceOf(a_MainNode) - new Vector2(a_Size.x % 2 == 0 ? NODE / 2 : 0, a_Size.y % 2 == 0 ? NODE / 2 : 0);
}
