using System.Numerics;

namespace Pobbles.Game;

/// <summary>The grid nodes that a building or an obstacle stands on.</summary>
public sealed class BuildingFootprint : Component
{
    /// <summary>Lifts the outline above the grid's own tiles.</summary>
    const float OUTLINE_HEIGHT = .04f;
    const float OUTLINE_BORDER = .2f;
    static readonly Colour s_BorderColour = new(255, 255, 255);
    static readonly Colour s_FillColour = new(24, 170, 84);

    readonly List<BuildingGridNode> m_OccupiedNodesList = [];
    Tiles? m_Outline;

    /// <summary>In columns and rows. Set it before the footprint is attached.</summary>
    public Coordinate_Int Dimensions { get; set; } = new(1, 1);

    /// <summary>The node at which it was last attached. Detaching keeps it.</summary>
    public BuildingGridNode? MainGridNode { get; private set; }

    public GameEntity? GameEntity => Get<GameEntity>();

    /// <summary>Width and depth in world units.</summary>
    public Vector2 Size => new Vector2(Dimensions.x, Dimensions.y) * IslandGrid.NODE;

    /// <summary>Whether the flat outline under the object is drawn.</summary>
    public bool Visible
    {
        get => m_Outline is { Enabled: true };
        set
        {
            if (value)
                m_Outline ??= CreateOutline();
            m_Outline?.Enabled = value;
        }
    }

    public void DetachFromGrid()
    {
        foreach (BuildingGridNode node in m_OccupiedNodesList)
            node.VacateNode(this);
        m_OccupiedNodesList.Clear();
    }

    /// <summary>Returns false if it was never attached, or its place has been taken.</summary>
    public bool ReattachAtPreviousPosition() => BuildingGrid.Instance!.PositionFootprint(this, MainGridNode, true);

    internal void Occupy(BuildingGridNode a_MainNode, List<BuildingGridNode> a_Nodes)
    {
        DetachFromGrid();
        MainGridNode = a_MainNode;
        m_OccupiedNodesList.AddRange(a_Nodes);
        foreach (BuildingGridNode node in a_Nodes)
            node.OccupyNode(this);
    }

    Tiles CreateOutline()
    {
        Tiles outline = Owner.Add<Tiles>();
        outline.Set(0, new(0, OUTLINE_HEIGHT, 0), Size + new Vector2(OUTLINE_BORDER), s_BorderColour);
        outline.Set(1, new(0, 2 * OUTLINE_HEIGHT, 0), Size - new Vector2(OUTLINE_BORDER), s_FillColour);
        return outline;
    }
}
