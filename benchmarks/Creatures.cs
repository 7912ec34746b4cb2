/*
 * Times the game's logic, without drawing, for creatures that walk about an island crowded with
 * obstacles. Three figures share one Lazy array that holds a time for each frame, taken from
 * several identical runs; the fourth builds an island of its own and times a search for free
 * ground that must fail. Each run seeds Chance, builds its scene, times its frames and destroys
 * what it made, so that the next one starts from the same state.
 */
using System.Diagnostics;
using System.Numerics;
using Pobbles.Game;

namespace Pobbles.Benchmarks;

/// <summary>40 creatures with their agents and animations on the Stone Age island, among 60 boxes that stand for buildings.</summary>
static class Creatures
{
    const int COUNT = 40;
    const int BUILDINGS = 60;
    const int RUNS = 4;
    const int FRAMES = 7200;

    /// <summary>The worst case for paths: in this frame every creature is sent to a random place on the island.</summary>
    const int RUSH_FRAME = FRAMES / 2;

    static readonly Lazy<double[]> s_Frames = new(FastestOfRuns);

    public static IEnumerable<(string Name, Measure Measure)> Figures =>
        [
            ("Creatures: 40 on a full island, a frame", () => $"{s_Frames.Value.Average(), 8:0.00} ms without drawing"),
            ("Creatures: slowest frame, with paths", () => $"{s_Frames.Value.Max(), 8:0.00} ms"),
            ("Creatures: all 40 set out in one frame", () => $"{s_Frames.Value[RUSH_FRAME], 8:0.00} ms (paths may take 8)"),
            ("Creatures: search a way out where there is none", () => $"{SearchWayOut(), 8:0.00} ms"),
        ];

    /// <summary>The runs are identical, so each frame's fastest time is the one least disturbed by other processes.</summary>
    static double[] FastestOfRuns()
    {
        // If frame 10 takes 1.2, 1.0, 1.5 and 1.1 ms in the four runs, 1.0 is kept. This holds
        // only while frame 10 does the same work in each run, so Run must stay repeatable. The
        // slowest frame reported is thus one that was slow in all the runs.
        double[][] runs = [.. Enumerable.Range(0, RUNS).Select(_ => Run())];
        return [.. Enumerable.Range(0, FRAMES).Select(a_Frame => runs.Min(a_Run => a_Run[a_Frame]))];
    }

    /// <summary>The milliseconds of each frame.</summary>
    static double[] Run()
    {
        Chance.Seed(1);
        SceneObject island = Templates.Make("EraWorld");
        island.Add<AIActivityManager>();
        FrameLoop.Step();
        for (int i = 0; i < BUILDINGS; i++)
        {
            SceneObject building = new("Building", island) { Position = Somewhere() };
            building.Add<NavigationObstacle>().Size = new(4);
            Templates.Make("ExamineActivity", building).Get<AIActivityTarget>()!.SetOffered(true);
        }
        // The buildings are children of the island, so only the island and the creatures are
        // listed for destruction.
        List<SceneObject> made = [island];
        for (int i = 0; i < COUNT; i++)
        {
            GameEntity_Flimbo flimbo = Templates.Make<GameEntity_Flimbo>();
            flimbo.InstantiateModel(new("Zippy"));
            flimbo.AtttachToNavmesh(Somewhere());
            made.Add(flimbo.Owner);
        }
        double[] frames = new double[FRAMES];
        for (int frame = 0; frame < FRAMES; frame++)
        {
            // The orders are given before the clock starts. The random places are therefore not
            // part of the time, but what the frame does with the new orders is.
            if (frame == RUSH_FRAME)
                SendEveryoneAway();
            frames[frame] = TimeFrame();
        }
        made.ForEach(a_Object => a_Object.DestroyNow());
        return frames;
    }

    /// <summary>The worst case: walls cut all the ground near the creature into small yards, so that no place is free.</summary>
    static double SearchWayOut()
    {
        const float YARD = 5,
            REACH = 25;
        SceneObject island = Templates.Make("EraWorld");
        FrameLoop.Step();
        Vector3 middle = Ground.Current!.Mark("Start").Position;
        // Offsets from -25 to 25 in steps of 5 give 11 walls each way. They are 1 thick and 50
        // long, which leaves yards 4 wide between them.
        for (float offset = -REACH; offset <= REACH; offset += YARD)
        {
            AddWall(new(offset, 0, 0), new(1, 1, 2 * REACH));
            AddWall(new(0, 0, offset), new(2 * REACH, 1, 1));
        }
        GameEntity_Flimbo flimbo = Templates.Make<GameEntity_Flimbo>();
        // Half a yard along both axes is the centre of a yard; the middle itself lies under two
        // crossing walls.
        flimbo.AtttachToNavmesh(middle + new Vector3(YARD / 2, 0, YARD / 2));
        double milliseconds = Timing.Fastest(5, () => flimbo.AIManager.FindFreeGround(flimbo.Owner.Position, 20));
        flimbo.Owner.DestroyNow();
        island.DestroyNow();
        return milliseconds;

        void AddWall(Vector3 a_Offset, Vector3 a_Size) =>
            new SceneObject("Wall", island) { Position = middle + a_Offset }
                .Add<NavigationObstacle>()
                .Size = a_Size;
    }

    static void SendEveryoneAway()
    {
        foreach (AIManager_MovingAgent agent in AIManager_MovingAgent.All)
        {
            // The current action is dropped first, so that the new walk at the front of the stack
            // is not left waiting behind it.
            agent.CurrentAction_Clear();
            agent.ActionStack_PushFront(new AgentAction_MoveToTarget(agent, Somewhere()));
        }
    }

    static double TimeFrame()
    {
        long start = Stopwatch.GetTimestamp();
        FrameLoop.Step();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    /// <summary>
    /// The random point may miss the walkable ground, so the nearest walkable place is taken; if
    /// none is found, Value throws. The points come from the seeded Chance, so an added or moved
    /// call changes the places that follow.
    /// </summary>
    static Vector3 Somewhere() =>
        Navigation.Nearest(new(Chance.Between(-38, 38), 0, Chance.Between(-24, 28)), 40, WalkAreas.Walkable)!.Value;
}
