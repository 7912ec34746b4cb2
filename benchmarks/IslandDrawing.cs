using System.Numerics;
using Pobbles.Desktop;
using Pobbles.Gallery;
using Pobbles.Game;

namespace Pobbles.Benchmarks;

/// <summary>The real game in its window, on a full island with 40 creatures and the HUD, measured in a process of its own.</summary>
sealed class IslandDrawing : GameExhibit
{
    /// <summary>The argument that makes this program draw the island and print its figures. The gallery's options may follow.</summary>
    public const string ARGUMENT = "--island-drawing";
    const int CREATURES = 40,
        FRAMES = 180,
        SCENE_CHANGES = 20;
    const float FIRST_ZOOM = 77,
        WIDEST_ZOOM = 124;
    const string ISLAND = "the island",
        RESTS = "camera at rest",
        MOVES = "camera moving",
        RESTS_WIDE = "camera at rest, zoomed out",
        MOVES_WIDE = "camera moving, zoomed out",
        STOPS = "the camera stops",
        FLASHES = "buildings flash",
        DRAGGED = "a building moves",
        UPGRADED = "buildings are upgraded",
        MEMORY = "memory",
        GROWTH = "memory over 20 scene changes";

    static readonly Lazy<Dictionary<string, string>> s_Figures = new(() => Playing.Start(ARGUMENT));

    public static IEnumerable<(string Name, Measure Measure)> Figures =>
        new[] { ISLAND, RESTS, MOVES, RESTS_WIDE, MOVES_WIDE, STOPS, FLASHES, DRAGGED, UPGRADED, MEMORY, GROWTH }.Select(a_What =>
            ($"Drawing: {a_What}", (Measure)(() => s_Figures.Value.GetValueOrDefault(a_What, "not reached")))
        );

    static Window Window => Viewer.Current.Window;
    static long Megabytes => Environment.WorkingSet >> 20;

    public static void Play(string[] a_Options)
    {
        using Viewer viewer = new(new Options(a_Options));
        viewer.Window.Uncapped = true;
        Model.BuildsInBackground = true;
        new IslandDrawing().Open(nameof(IslandDrawing));
    }

    protected override void Run()
    {
        FullIsland.Fill();
        for (int i = 0; i < CREATURES; i++)
            FlimboManager.Instance!.SpawnNewFlimbo(SceneEraHelper.CurrentEra);
        Wait(20);
        List<GameEntity_Building> buildings = [.. BuildingManager.Instance!.GetAllInstantiatedBuildings()];
        int creatures = FlimboManager.Instance!.ActiveFlimbos.Count;
        Tell(ISLAND, $"{buildings.Count, 8} buildings, {creatures} creatures, {Model.Shown.Count} models");

        MeasureView(FIRST_ZOOM, RESTS, MOVES);
        MeasureView(WIDEST_ZOOM, RESTS_WIDE, MOVES_WIDE);
        MeasureChanges(buildings);
        string parts =
            $"{LibraryMegabytes()} library code, {GC.GetTotalMemory(false) >> 20} objects, {DrawCost.MeshBytes >> 20} meshes";
        Tell(MEMORY, $"{Megabytes, 8} MB, of them {parts}");
        MeasureSceneChanges();
    }

    /// <summary>The part of the working set that is mapped from files, which the system can share and drop. Known on Linux only.</summary>
    static string LibraryMegabytes()
    {
        if (!OperatingSystem.IsLinux())
            return "?";
        string line = File.ReadLines("/proc/self/status").First(a_Line => a_Line.StartsWith("RssFile:"));
        return $"{long.Parse(line["RssFile:".Length..^"kB".Length]) >> 10}";
    }

    /// <summary>With --picture, also saves the last frame as it was drawn.</summary>
    static void Tell(string a_What, string a_Figure)
    {
        Console.WriteLine($"{a_What}={a_Figure}");
        if (Viewer.Current.Options.Picture is { } file)
            Window.Save(Path.ChangeExtension(file, $"{a_What.Replace(",", "").Replace(' ', '-')}.png"));
    }

    /// <summary>Frame 0 looks at the middle of the village; later frames pan and turn about it.</summary>
    static void Aim(CameraController a_Camera, float a_Zoom, int a_Frame)
    {
        float angle = a_Frame * MathF.Tau / FRAMES;
        Vector3 pivot = new(MathF.Sin(angle) * 14, 0, MathF.Sin(angle * 2) * 5 - 6);
        a_Camera.SetCurrentState(new(pivot, 25 + 10 * MathF.Sin(angle), 35, a_Zoom));
    }

    static FrameMeter Draw(int a_Frames, Action<int>? a_BeforeFrame = null) => new(Window, a_Frames, a_BeforeFrame ?? (_ => { }));

    static void MeasureView(float a_Zoom, string a_Rests, string a_Moves)
    {
        CameraController camera = Scenes.Find<CameraController>()!;
        // The first pass compiles the code and builds the meshes.
        Draw(FRAMES, a_Frame => Aim(camera, a_Zoom, a_Frame));
        Tell(a_Moves, Draw(FRAMES, a_Frame => Aim(camera, a_Zoom, a_Frame)).Average);
        Aim(camera, a_Zoom, 0);
        Draw(FRAMES / 2);
        Tell(a_Rests, Draw(FRAMES).Average);
    }

    static void MeasureChanges(List<GameEntity_Building> a_Buildings)
    {
        const int INTERVAL = 20;
        CameraController camera = Scenes.Find<CameraController>()!;
        Tell(STOPS, Draw(FRAMES, a_Frame => Aim(camera, WIDEST_ZOOM, 3 - a_Frame / 45)).Slowest);

        void EachInTurn(int a_Frame, int a_First, Action<GameEntity_Building> a_Change)
        {
            if (a_Frame % INTERVAL == 0)
                a_Change(a_Buildings[(a_First + a_Frame / INTERVAL * 5) % a_Buildings.Count]);
        }
        Tell(
            FLASHES,
            Draw(FRAMES, a_Frame => EachInTurn(a_Frame, 0, a_Building => a_Building.Model!.Flash(Colour.White))).Slowest
        );
        SceneObject dragged = a_Buildings[0].Model!.Owner;
        Tell(DRAGGED, Draw(FRAMES, a_Frame => dragged.LocalPosition = new(Math.Min(a_Frame, FRAMES / 2) * .05f, 0, 0)).Slowest);
        Tell(UPGRADED, Draw(FRAMES, a_Frame => EachInTurn(a_Frame, 1, ShowAnotherLevel)).Slowest);
    }

    /// <summary>Level 2 has not been shown before, so its model must be built first.</summary>
    static void ShowAnotherLevel(GameEntity_Building a_Building)
    {
        a_Building.InstantiateModel(a_Building.GetModelForLevel(2), false);
        a_Building.Bounce();
    }

    /// <summary>Travels round the four eras. The first round loads what is loaded only once.</summary>
    static void MeasureSceneChanges()
    {
        Era[] eras = [.. EraCurrency.Eras];
        foreach (Era era in eras)
            PlayerProgressManager.LocalPlayerInstance!.UnlockAge(era);
        List<long> megabytes = [];
        for (int change = 1; change <= SCENE_CHANGES + eras.Length; change++)
        {
            Era era = eras[change % eras.Length];
            GameManager.Instance!.LoadIntoEraScene(era);
            Wait(.1f);
            Until(() => SceneEraHelper.CurrentEra == era && TransitionOverlay.Instance is { Active: false });
            Draw(40);
            if (change % eras.Length == 0)
                megabytes.Add(Megabytes);
        }
        Tell(
            GROWTH,
            $"{megabytes[^1] - megabytes[0], 8} MB more; after each round of the eras {string.Join(", ", megabytes)} MB"
        );
    }
}
