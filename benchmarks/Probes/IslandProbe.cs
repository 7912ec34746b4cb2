/*
 * Plays a fixed sequence on a full island and prints a figure for each step. Play first times the
 * loading, then views the island from two zooms, provokes single slow frames, and at last repeats
 * the near view with more creatures. MeasureView drives the camera through Aim and takes its
 * averages from a FrameMeter. The order matters: loading can be observed only once, and the added
 * creatures would distort the earlier figures.
 */
using System.Collections;
using System.Numerics;
using Pobbles.Game;

namespace Pobbles.Benchmarks;

/// <summary>The full island of a signed-in child, from the program's start on.</summary>
sealed partial class IslandProbe : Probe
{
    /// <summary>
    /// FRAMES is both the length of a measurement and one full turn of the camera in Aim.
    /// </summary>
    const int FRAMES = 180,
        CROWD = 40;
    const float FIRST_ZOOM = 77,
        WIDEST_ZOOM = 124;
    const string CONTENTS = "contents",
        LOADED = "loaded",
        LOGIC = "logic and layout, a frame",
        RESTS = "camera at rest",
        MOVES = "camera moving",
        RESTS_WIDE = "at rest, zoomed out",
        MOVES_WIDE = "moving, zoomed out",
        MEMORY = "memory",
        RESTS_CROWDED = "at rest, 40 creatures",
        MOVES_CROWDED = "moving, 40 creatures",
        LOGIC_CROWDED = "logic, 40 creatures";

    public static string[] Names =>
        [
            CONTENTS,
            LOADED,
            RESTS,
            MOVES,
            RESTS_WIDE,
            MOVES_WIDE,
            LOGIC,
            MEMORY,
            STOPS,
            FLASHES,
            DRAGGED,
            UPGRADED,
            POPUPS,
            SAVES,
            RESTS_CROWDED,
            MOVES_CROWDED,
            LOGIC_CROWDED,
        ];

    static IReadOnlyList<GameEntity_Building> Buildings => BuildingManager.Instance!.GetAllInstantiatedBuildings();
    static int CreatureCount => FlimboManager.Instance!.ActiveFlimbos.Count;

    protected override IEnumerator Play()
    {
        yield return MeasureLoading();
        yield return ClosePopups();
        Tell(CONTENTS, $"{Buildings.Count, 8} buildings, {CreatureCount} creatures, {Model.Shown.Count} models");
        yield return MeasureView(FIRST_ZOOM, RESTS, MOVES, LOGIC);
        // Without a name for the logic figure, MeasureView leaves it out.
        yield return MeasureView(WIDEST_ZOOM, RESTS_WIDE, MOVES_WIDE, null);
        Tell(MEMORY, Memory);
        yield return MeasureChanges();
        yield return MeasurePopups();
        yield return MeasureSaves();

        // A child has fewer creatures than the game is meant to cope with.
        for (int count = CreatureCount; count < CROWD; count++)
            FlimboManager.Instance!.SpawnNewFlimbo(SceneEraHelper.CurrentEra);
        yield return Wait.Seconds(8);
        yield return ClosePopups();
        yield return MeasureView(FIRST_ZOOM, RESTS_CROWDED, MOVES_CROWDED, LOGIC_CROWDED);
    }

    /// <summary>From the last frame of the scene before until the island has faded in.</summary>
    static IEnumerator MeasureLoading()
    {
        // The loop renews both readings before each frame until the island's scene is current, so
        // the last pair marks the frame in which the scene changed. Afterwards processor holds the
        // difference and no longer a reading.
        double start = MillisecondsSinceStart;
        double processor = 0;
        while (!HelperFunctions.IsInAgeScene())
        {
            start = MillisecondsSinceStart;
            processor = FrameMeter.ThreadMilliseconds();
            yield return null;
        }
        yield return Wait.Until(() => IsSceneShown);
        double end = MillisecondsSinceStart;
        processor = FrameMeter.ThreadMilliseconds() - processor;
        Tell(
            LOADED,
            $"{end - start, 8:0} ms with its fade; CPU {processor:0} ms main thread; {end:0} ms after the program's start"
        );
    }

    /// <summary>Frame 0 looks at the middle of the village; later frames pan and turn about it.</summary>
    static void Aim(float a_Zoom, int a_Frame)
    {
        // One turn takes 180 frames, so frame 180 would equal frame 0 and the path closes. Frame
        // 45 is a quarter turn: the pivot is at x 14, z -6, and the second camera value is 35
        // instead of 25. The doubled angle in z makes the pivot's path a figure of eight.
        float angle = a_Frame * MathF.Tau / FRAMES;
        Vector3 pivot = new(MathF.Sin(angle) * 14, 0, MathF.Sin(angle * 2) * 5 - 6);
        SceneInputManager.Instance!.CameraController!.SetCurrentState(new(pivot, 25 + 10 * MathF.Sin(angle), 35, a_Zoom));
    }

    static IEnumerator MeasureView(float a_Zoom, string a_Rests, string a_Moves, string? a_Logic)
    {
        // One meter serves all passes, and each Watch starts its totals afresh. Each figure must
        // therefore be told before the next Watch; the moving average covers the second pass only.
        FrameMeter meter = new();
        // The first pass compiles the code and builds the meshes.
        for (int pass = 0; pass < 2; pass++)
            yield return meter.Watch(FRAMES, a_Frame => Aim(a_Zoom, a_Frame));
        Tell(a_Moves, meter.Average);
        // These 90 frames hold the camera at its start and are not reported, so that work left
        // over from the movement stays out of the resting figure. The next Watch leaves the camera
        // alone, and the logic figure comes from it too.
        yield return meter.Watch(FRAMES / 2, _ => Aim(a_Zoom, 0));
        yield return meter.Watch(FRAMES);
        Tell(a_Rests, meter.Average);
        if (a_Logic != null)
            Tell(a_Logic, meter.Logic);
    }
}
