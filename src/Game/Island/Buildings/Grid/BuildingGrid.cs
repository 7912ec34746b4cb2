using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Pobbles.Game;

/// <summary>Knows which of the island's nodes are occupied, and places footprints on them. Its geometry is in <see cref="IslandGrid"/>.</summary>
public sealed class BuildingGrid : BehaviourSingleton<BuildingGrid>
{
    /// <summary>A tile's share of its node's width. The rest shows as grid lines.</summary>
    const float TILE_SHARE = .88f;
    static readonly Colour s_VacantColour = new(255, 255, 255, 80);
    static readonly Colour s_OccupiedColour = new(207, 53, 64, 130);

    BuildingGridNode?[]? m_GridNodes;

    /// <summary>Row by row, with null where the island has no node. Created on first use, when the ground exists.</summary>
    BuildingGridNode?[] GridNodes => m_GridNodes ??= CreateNodes(Ground.Current!);

    public IEnumerable<BuildingGridNode> Nodes => GridNodes.OfType<BuildingGridNode>();

    List<Coordinate_Int> ReservedCells => field ??= [.. IslandGrid.ReservedCells(Ground.Current!)];

    /// <summary>Whether the nodes are drawn. They show the occupancy at the time when this is set.</summary>
    public bool Visible
    {
        get => Get<Tiles>() is { Enabled: true };
        set
        {
            Tiles tiles = Owner.GetOrAdd<Tiles>();
            tiles.Enabled = value;
            if (!value)
                return;
            Vector2 size = new(IslandGrid.NODE * TILE_SHARE);
            foreach (BuildingGridNode node in Nodes)
                tiles.Set(IndexOf(node.Coordinates), node.Position, size, node.Occupied ? s_OccupiedColour : s_VacantColour);
            // Reserved areas have no nodes. Without a tile, they would look like free ground.
            foreach (Coordinate_Int cell in ReservedCells)
            {
                Vector2 place = IslandGrid.PlaceOf(cell);
                tiles.Set(IndexOf(cell), Ground.Current!.On(place.X, place.Y), size, s_OccupiedColour);
            }
        }
    }

    /// <summary>Null outside the grid, and where nothing can be built.</summary>
    public BuildingGridNode? GetNode(Coordinate_Int a_Cell) =>
        a_Cell is { x: >= 0 and < IslandGrid.COLUMNS, y: >= 0 and < IslandGrid.ROWS } ? GridNodes[IndexOf(a_Cell)] : null;

    public BuildingGridNode? GetNodeAt(Vector3 a_Position) => GetNode(IslandGrid.NodeAt(new(a_Position.X, a_Position.Z)));

    /// <summary>Gathers the nodes that a footprint would cover at a main node, row by row.</summary>
    /// <param name="a_RangeToExtendBeyondFootprintDimensions">How many nodes to add on every side.</param>
    /// <param name="a_RequireAllNodesBeValid">Return false at the first missing node.</param>
    /// <param name="a_RequireAllNodesBeAvailable">Treat occupied nodes as missing.</param>
    /// <param name="a_ExcludeCorners">Leave out the corner blocks of the added ring.</param>
    public bool GetNodesListInRegion(
        BuildingFootprint a_Footprint,
        [NotNullWhen(true)] BuildingGridNode? a_MainNode,
        out List<BuildingGridNode> a_Nodes,
        int a_RangeToExtendBeyondFootprintDimensions = 0,
        bool a_RequireAllNodesBeValid = false,
        bool a_RequireAllNodesBeAvailable = false,
        bool a_ExcludeCorners = false
    )
    {
        a_Nodes = [];
        if (a_MainNode == null)
            return false;
        int range = Math.Max(0, a_RangeToExtendBeyondFootprintDimensions);
        (int columns, int rows) = a_Footprint.Dimensions;
        int firstColumn = a_MainNode.Coordinates.x - columns / 2;
        int firstRow = a_MainNode.Coordinates.y - rows / 2;
        for (int row = -range; row < rows + range; row++)
        {
            for (int column = -range; column < columns + range; column++)
            {
                bool isCorner = (row < 0 || row >= rows) && (column < 0 || column >= columns);
                if (isCorner && a_ExcludeCorners)
                    continue;
                BuildingGridNode? node = GetNode(new(firstColumn + column, firstRow + row));
                if (node != null && !(a_RequireAllNodesBeAvailable && node.Occupied))
                    a_Nodes.Add(node);
                else if (a_RequireAllNodesBeValid)
                    return false;
            }
        }
        return true;
    }

    /// <summary>Whether all nodes exist and are free. An attached footprint's own nodes count as occupied.</summary>
    public bool canPlaceHere(BuildingFootprint a_Footprint, BuildingGridNode? a_MainNode) =>
        GetNodesListInRegion(a_Footprint, a_MainNode, out _, 0, true, true);

    /// <summary>
    /// Whether a new building jumps to free ground even from taken ground. True if the child was shown how to drag it, because the
    /// hand does not show exactly where there is room.
    /// </summary>
    public bool SnapsFromTakenGround { get; set; }

    /// <summary>The main node nearest to a place at which the footprint fits; null if there is none within the distance.</summary>
    public BuildingGridNode? FindFreeNode(
        BuildingFootprint a_Footprint,
        Vector2 a_Near,
        float a_Within = float.PositiveInfinity
    ) =>
        Nodes
            .Where(a_Node => Vector2.Distance(IslandGrid.PlaceOf(a_Node.Coordinates), a_Near) <= a_Within)
            .OrderBy(a_Node => Vector2.DistanceSquared(IslandGrid.PlaceOf(a_Node.Coordinates), a_Near))
            .FirstOrDefault(a_Node => canPlaceHere(a_Footprint, a_Node));

    /// <summary>The same for a building of this size that does not exist yet.</summary>
    public BuildingGridNode? FindFreeNode(Coordinate_Int a_Dimensions, Vector2 a_Near)
    {
        BuildingFootprint probe = new SceneObject("Probe").Add<BuildingFootprint>();
        probe.Dimensions = a_Dimensions;
        BuildingGridNode? node = FindFreeNode(probe, a_Near);
        probe.Owner.DestroyNow();
        return node;
    }

    /// <summary>Moves the footprint's object onto the grid. Returns false, and changes nothing, if it does not fit.</summary>
    /// <param name="a_Attach">Whether to occupy the nodes. Without it, occupied nodes are accepted too.</param>
    public bool PositionFootprint(BuildingFootprint a_Footprint, BuildingGridNode? a_MainNode, bool a_Attach)
    {
        if (!GetNodesListInRegion(a_Footprint, a_MainNode, out List<BuildingGridNode> nodes, 0, true, a_Attach))
            return false;
        if (a_Attach)
            a_Footprint.Occupy(a_MainNode, nodes);
        Vector2 middle = IslandGrid.MiddleOf(a_Footprint.Dimensions, a_MainNode.Coordinates);
        a_Footprint.Owner.Position = new(middle.X, a_MainNode.Position.Y, middle.Y);
        a_Footprint.Owner.Rotation = Quaternion.Identity;
        a_Footprint.Owner.LocalScale = Vector3.One;
        return true;
    }

    public bool PositionFootprint(BuildingFootprint a_Footprint, int a_Column, int a_Row, bool a_Attach) =>
        PositionFootprint(a_Footprint, GetNode(new(a_Column, a_Row)), a_Attach);

    static int IndexOf(Coordinate_Int a_Cell) => a_Cell.x + a_Cell.y * IslandGrid.COLUMNS;

    static BuildingGridNode?[] CreateNodes(Ground a_Ground)
    {
        BuildingGridNode?[] nodes = new BuildingGridNode?[IslandGrid.COLUMNS * IslandGrid.ROWS];
        foreach (Coordinate_Int cell in IslandGrid.Nodes(a_Ground))
        {
            Vector2 place = IslandGrid.PlaceOf(cell);
            nodes[IndexOf(cell)] = new(cell, a_Ground.On(place.X, place.Y));
        }
        return nodes;
    }
}
