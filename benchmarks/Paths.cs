/*
 * Times route searches and the reading of a ground. A figure is measured only when its delegate in
 * Figures is called. Ask gives Navigation a ground, places the obstacles, times the searches and
 * then takes both away again, so the ground has to stay set until Timing.Fastest returns.
 */
using System.Numerics;

namespace Pobbles.Benchmarks;

/// <summary>Measures pathfinding on an island with 60 buildings.</summary>
static class Paths
{
    const int SIZE = 56;

    /// <summary>
    /// The last figure turns a time into a rate: 1000 searches that take 50 ms give 1000 * 1000 /
    /// 50 = 20000 a second.
    /// </summary>
    public static IEnumerable<(string Name, Measure Measure)> Figures =>
        [
            ("Paths: read the ground of an island", () => $"{ReadGround(), 8:0.00} ms"),
            ("Paths: 60 creatures ask in one frame", () => $"{Ask(60, 1), 8:0.00} ms"),
            ("Paths: 20 enemies ask for 60 buildings each", () => $"{Ask(20, 60), 8:0.00} ms"),
            ("Paths: from new places, a second", () => $"{1000 * 1000 / Ask(1000, 1), 8:0}"),
        ];

    static double ReadGround()
    {
        Ground ground = new SceneObject("Ground").Add<Ground>();
        ground.Name = "StoneAge";
        double milliseconds = Timing.Fastest(5, () => WalkGrid.Of(ground, ground.Island!));
        ground.Owner.DestroyNow();
        return milliseconds;
    }

    static double Ask(int a_Starts, int a_Targets)
    {
        Navigation.SetGround(() =>
            new(default, new(SIZE), p => (Vector2.Distance(p, new(SIZE / 2)) < SIZE / 2 ? WalkAreas.Walkable : WalkAreas.None, 0))
        );
        SceneObject town = new("Town");
        // Ten columns by six rows. The integer division i / 10 comes before the factor, so
        // building 23 stands at x 12.8 and z 14.4.
        for (int i = 0; i < 60; i++)
        {
            new SceneObject("Building", town)
            {
                Position = new(5 + i % 10 * 2.6f, 0, 8 + i / 10 * 3.2f),
            }.Add<NavigationObstacle>();
        }
        // The fixed seed gives every call of Ask the same sequence, but its five runs continue
        // that sequence and so search between different places.
        Random random = new(1);
        Vector3 Somewhere() => new(4 + random.NextSingle() * (SIZE - 8), 0, 4 + random.NextSingle() * (SIZE - 8));
        double milliseconds = Timing.Fastest(
            5,
            () =>
            {
                for (int i = 0; i < a_Starts; i++)
                {
                    Vector3 from = Somewhere();
                    for (int k = 0; k < a_Targets; k++)
                        Navigation.FindPath(from, Somewhere());
                }
            }
        );
        town.DestroyNow();
        Navigation.SetGround(null);
        return milliseconds;
    }
}
