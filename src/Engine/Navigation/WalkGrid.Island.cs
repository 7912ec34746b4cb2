using System.Numerics;

namespace Pobbles.Engine;

// How one walks on an island: not into the sea, round what stands there, and up a slope rather where there are steps.
public sealed partial class WalkGrid
{
    const string STEPS = "Steps";
    const float SHORE = .6f; // from the water
    const float BANK = .4f; // from an edge between two levels, on both sides
    const float UNDER = .7f; // one can step a little under a tree or over the rim of a rock

    public static WalkGrid Of(Ground a_Ground, Island a_Island)
    {
        Vector2[] coast = a_Island.Terraces[0].Edge;
        ILookup<bool, (Vector2 Place, float Radius)> solids = a_Ground.Solids.ToLookup(
            s => s.Name == STEPS,
            s => (s.Place, Radius: s.Radius * UNDER)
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
        bool bank = false;
        for (int i = 0; i < a_Island.Terraces.Count; i++)
        {
            Terrace terrace = a_Island.Terraces[i];
            float inside = terrace.Inside(a_Place);
            if (inside > 0)
                (height, bank) = (terrace.Height, false);
            if (i == 0 && inside < SHORE)
                return (WalkAreas.None, height);
            bank |= i > 0 && MathF.Abs(inside) < BANK;
        }
        return (bank ? WalkAreas.Slope : WalkAreas.Walkable, height);
    }
}
