using System.Numerics;

namespace Pobbles.Engine;

// Builds the grid for an island: water and solid scenery are closed, and terrace edges are slopes except at steps.
public sealed partial class WalkGrid
{
    const string STEPS = "Steps";

    /// <summary>The distance that agents keep from the water.</summary>
    const float SHORE_MARGIN = .6f;

    /// <summary>How far a slope extends on both sides of a terrace's edge.</summary>
    const float SLOPE_HALF_WIDTH = .4f;

    /// <summary>The share of a solid's radius that blocks agents, who may step a little under a tree.</summary>
    const float BLOCKING_RADIUS_SCALE = .7f;

    /// <summary>How far agents may step into the radius of a large solid, such as the volcano.</summary>
    const float MAX_OVERLAP = .5f;

    public static WalkGrid Of(Ground a_Ground, Island a_Island)
    {
        SolidScenery[] steps = [.. a_Ground.Solids.Where(a_Solid => a_Solid.Name == STEPS)];
        SolidScenery[] blockers = [.. a_Ground.Solids.Where(a_Solid => a_Solid.Name != STEPS)];
        return new(
            a_Island.Coast.Min,
            a_Island.Coast.Max,
            a_Place =>
            {
                (WalkAreas area, float height) = LevelAt(a_Island, a_Place);
                if (area != WalkAreas.None && Touches(blockers, a_Place))
                    area = WalkAreas.None;
                if (area == WalkAreas.Slope && Touches(steps, a_Place))
                    area = WalkAreas.Walkable;
                float? top = steps.Max(a_Steps => TopOf(a_Steps, a_Place));
                return (area, MathF.Max(height, top ?? height));
            }
        );
    }

    static bool Touches(SolidScenery[] a_Solids, Vector2 a_Place)
    {
        foreach (SolidScenery solid in a_Solids)
        {
            float radius = MathF.Max(solid.Radius * BLOCKING_RADIUS_SCALE, solid.Radius - MAX_OVERLAP);
            if (Vector2.DistanceSquared(solid.Place, a_Place) < radius * radius)
                return true;
        }
        return false;
    }

    /// <summary>The height of the scenery's upper side at a place; null beside it.</summary>
    static float? TopOf(SolidScenery a_Solid, Vector2 a_Place)
    {
        if (Vector2.Distance(a_Solid.Place, a_Place) > a_Solid.Radius * MathF.Sqrt(2))
            return null;
        Vector3 above = new(a_Place.X, a_Solid.Model.Bounds.High.Y + 1, a_Place.Y);
        return above.Y - a_Solid.Model.Hit(new(above, -Vector3.UnitY));
    }

    static (WalkAreas Area, float Height) LevelAt(Island a_Island, Vector2 a_Place)
    {
        if (a_Island.At(a_Place) is not { } terrace)
            return (WalkAreas.None, 0);
        if (a_Island.Coast.PassesNear(a_Place, SHORE_MARGIN) || a_Island.IsInLake(a_Place, SHORE_MARGIN))
            return (WalkAreas.None, terrace.Height);
        for (int i = 1; i < a_Island.Terraces.Count; i++)
        {
            if (a_Island.Terraces[i].Edge.PassesNear(a_Place, SLOPE_HALF_WIDTH))
                return (WalkAreas.Slope, terrace.Height);
        }
        return (WalkAreas.Walkable, terrace.Height);
    }
}
