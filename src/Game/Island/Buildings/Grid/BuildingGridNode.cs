using System.Numerics;

namespace Pobbles.Game;

/// <summary>One cell of the <see cref="BuildingGrid"/>. It holds at most one footprint.</summary>
public sealed class BuildingGridNode(Coordinate_Int a_Coordinates, Vector3 a_Position)
{
    BuildingFootprint? m_OccupantFootprint;

    public Coordinate_Int Coordinates { get; } = a_Coordinates;

    /// <summary>The centre of the cell, on the ground.</summary>
    public Vector3 Position { get; } = a_Position;

    public BuildingFootprint? OccupantFootprint => m_OccupantFootprint.OrNone();
    public bool Occupied => m_OccupantFootprint.IsAlive();

    /// <summary>Returns false if another footprint stands here.</summary>
    public bool OccupyNode(BuildingFootprint a_Footprint)
    {
        if (Occupied && m_OccupantFootprint != a_Footprint)
            return false;
        m_OccupantFootprint = a_Footprint;
        return true;
    }

    /// <summary>Returns false if the footprint is not the occupant.</summary>
    public bool VacateNode(BuildingFootprint a_Footprint)
    {
        if (m_OccupantFootprint != a_Footprint)
            return false;
        m_OccupantFootprint = null;
        return true;
    }
}
