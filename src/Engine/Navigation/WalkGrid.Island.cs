using System.Numerics;

namespace Pobbles.Engine;

// Builds the grid for an island. The sea and solid landmarks block; terrace edges are slopes, except where there are steps.
public sealed partial class WalkGrid
{
    const string STEPS = "Steps";
    const float SHORE_MARGIN = .6f; // distance that agents keep from the water
    const float SLOPE_HALF_WIDTH = .4f; // width of the slope on each side of a terrace edge
    const float BLOCKING_RADIUS_SCALE = .7f; // fraction of a landmark's radius that blocks, so that agents can step under a tree

    public static WalkGrid Of(Ground a_Ground, Island a_Island)
    {
        Vector2[] coast = a_Island.Terraces[0].Edge;
        ILookup<bool, (Vector2 Place, float Radius)> solids = a_Ground.Solids.ToLookup(
            s => s.Name == STEPS,
            s => (s.Place, Radius: s.Radius * BLOCKING_RADIUS_SCALE)
        );
        bool IsNear(Vector2 a_Place, bool a_Steps)
        {
            foreach ((Vector2 place, float radius) in solids[a_Steps])
            {
                if (Vector2.DistanceSquared(place, a_Place) < radius * radius)
                    return true;
            }

            return false;
        }
        return new(
            coast.Aggregate(Vector2.Min),
            coast.Aggregate(Vector2.Max),
            a_Place =>
            {
                (WalkAreas area, float height) = LevelAt(a_Island, a_Place);
                if (area != WalkAreas.None && IsNear(a_Place, false))
                    area = WalkAreas.None;
                return (area == WalkAreas.Slope && IsNear(a_Place, true) ? WalkAreas.Walkable : area, height);
            }
        );
    }

    static (WalkAreas Area, float Height) LevelAt(Island a_Island, Vector2 a_Place)
    {
        float height = 0;
        bool isSlope = false;
        for (int i = 0; i < a_Island.Terraces.Count; i++)
        {
            Terrace terrace = a_Island.Terraces[i];
            float inside = terrace.Inside(a_Place);
            if (inside > 0)
            {
                height = terrace.Height;
                isSlope = false;
            }
            if (i == 0 && inside < SHORE_MARGIN)
                return (WalkAreas.None, height);
            isSlope |= i > 0 && MathF.Abs(inside) < SLOPE_HALF_WIDTH;
        }
        return (isSlope ? WalkAreas.Slope : WalkAreas.Walkable, height);
    }
}
