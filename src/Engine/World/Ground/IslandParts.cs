using System.Numerics;

namespace Pobbles.Engine;

/// <summary>A flat level of the ground. <paramref name="Top"/> and <paramref name="Side"/> override the palette's colours.</summary>
public sealed record Terrace(string Kind, float Height, Contour Edge, Vector3? Top = null, Vector3? Side = null);

/// <summary>Inland water on the terrace of that height. Nothing walks or is built on it.</summary>
public sealed record Lake(float Height, Contour Edge);

/// <summary>A footpath on the terrace of that height.</summary>
public sealed record Trail(float Height, float HalfWidth, Vector2[] Line)
{
    /// <summary>Whether the place is on the path, or beside it by less than the margin.</summary>
    public bool Covers(Vector2 a_Place, float a_Margin = 0)
    {
        for (int i = 0; i + 1 < Line.Length; i++)
        {
            if (Contour.IsNearSegment(a_Place, Line[i], Line[i + 1], HalfWidth + a_Margin))
                return true;
        }
        return false;
    }
}

/// <summary>A soft ellipse of colour on the ground. Its radius along z is <paramref name="DepthRatio"/> times that along x.</summary>
public sealed record Patch(Vector2 Place, float Radius, float DepthRatio, Vector3 Colour, float Strength);

/// <summary>A piece of scenery or, without a model, a named place. Without a height it stands on the ground.</summary>
/// <remarks><paramref name="Turn"/> is in degrees about the vertical axis.</remarks>
public sealed record Landmark(string Name, string? Model, Vector2 Place, float? Height, float Size, float Turn)
{
    /// <summary>Solid scenery blocks walking and building. The rest, such as flowers, is hidden under buildings.</summary>
    public bool Solid { get; init; }

    /// <summary>Width and depth of the area around it in which nothing can be built; zero for none.</summary>
    public Vector2 Reserved { get; init; }
}

/// <summary>The site of an obstacle that the player can clear. The game creates the obstacle, the island only says where.</summary>
/// <param name="ID">The obstacle's id in the design table.</param>
/// <param name="Model">A model that fills the footprint.</param>
/// <param name="Place">The centre of the footprint.</param>
/// <param name="Columns">The footprint's width in grid nodes.</param>
/// <param name="Rows">The footprint's depth in grid nodes.</param>
/// <param name="Blockers">The ids of the obstacles that must be cleared first.</param>
public sealed record ObstacleSite(string ID, string Model, Vector2 Place, int Columns, int Rows, IReadOnlyList<string> Blockers);
