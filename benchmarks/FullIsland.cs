/*
 * Fills an island with buildings and measures how many saves, how much logic time and how long a
 * wait for menus that this causes. Figures starts the program again with ARGUMENT once and reads
 * each printed name=figure line by its constant. In that process Play opens the exhibit, and Run
 * calls Fill, ends the payout timers, times plain frames and then opens each menu for the first
 * time. Fill is public because the drawing benchmark needs the same island.
 */
using System.Diagnostics;
using System.Numerics;
using Pobbles.Gallery;
using Pobbles.Game;

namespace Pobbles.Benchmarks;

/// <summary>An island with every Stone Age building up to its highest quota, measured in a process of its own.</summary>
sealed class FullIsland : GameExhibit
{
    /// <summary>The argument that makes this program fill an island and print its figures.</summary>
    public const string ARGUMENT = "--full-island";
    const int FRAMES = 600;
    const string FRAME = "logic and layout, a frame",
        SAVES = "saves when all timers end at once",
        BUILD_MENU = "build menu opens",
        INFO = "building popup opens",
        UNLOCKED = "unlocked popup opens",
        MACHINE = "happiness machine opens";

    static readonly Lazy<Dictionary<string, string>> s_Figures = new(() => Playing.Start(ARGUMENT));

    public static IEnumerable<(string Name, Measure Measure)> Figures =>
        new[] { FRAME, SAVES, BUILD_MENU, INFO, UNLOCKED, MACHINE }.Select(a_What =>
            ($"Full island: {a_What}", (Measure)(() => s_Figures.Value.GetValueOrDefault(a_What, "not reached")))
        );

    public static void Play()
    {
        using Viewer viewer = new(new Options([]));
        new FullIsland().Open(nameof(FullIsland));
    }

    /// <summary>Builds every building of the island's era up to its highest quota and level.</summary>
    public static void Fill()
    {
        foreach (BuildingCategory category in Enum.GetValues<BuildingCategory>())
        {
            foreach (string typeID in BuildingsDatabase.Instance!.GetBuildingTypeList(SceneEraHelper.CurrentEra, category) ?? [])
                BuildAll(BuildingsDatabase.Instance.GetData(typeID)!);
        }
        // Told once after the last building, instead of after each of them.
        BuildingManager.Instance!.AnyBuildingConditionChanged();
    }

    protected override void Run()
    {
        BuildingManager registry = BuildingManager.Instance!;
        Fill();
        Wait(1);

        // Read after the wait, so that saves caused by filling the island are not counted below.
        int saves = registry.SaveCount;
        // OfType leaves out the buildings whose timer is null. The list is complete before any
        // timer changes, so the count printed below is the number that was ended.
        List<WaitTimer> timers =
        [
            .. registry.GetAllInstantiatedBuildings().Select(a_Building => a_Building.PayoutWaitTimer).OfType<WaitTimer>(),
        ];
        // A timer that runs from 10:00 to 10:05 now ends at 10:00, which has already passed, so
        // all of them are due together in the next frame.
        foreach (WaitTimer timer in timers)
            timer.EndTime = timer.StartTime;
        Wait(1);
        Console.WriteLine($"{SAVES}={registry.SaveCount - saves, 8} for {timers.Count} timers");

        Stopwatch watch = Stopwatch.StartNew();
        for (int frame = 0; frame < FRAMES; frame++)
            FrameLoop.Step();
        int count = registry.GetAllInstantiatedBuildings().Count;
        Console.WriteLine($"{FRAME}={watch.Elapsed.TotalMilliseconds / FRAMES, 8:0.00} ms with {count} buildings");

        UIBuildMenu menu = BuildMenuManager.Instance!.GetBuildMenu(BuildingCategory.Standard)!;
        UIPopup_BuildingInfo info = UIPopup_BuildingInfo.Instance!;
        UIPopup_BuildingUnlocked unlocked = UIPopup_BuildingUnlocked.Instance!;
        TimeOpening(BUILD_MENU, menu.Open, menu.Close);
        TimeOpening(INFO, () => info.Open(registry.GetAllInstantiatedBuildings()[0]), info.Close);
        TimeOpening(UNLOCKED, () => unlocked.Open("Building.StoneAge.School"), unlocked.Close);

        // Spawned only now, so that these creatures add nothing to the figures above.
        FlimboManager.Instance!.SpawnStartingFlimbos(1);
        Wait(1);
        // Relies on Fill having found room for at least one such machine; with an empty list the
        // index throws.
        GameEntity_Building building = registry.GetAllBuildingsOfType("Building.StoneAge.HappinessMachine")[0];
        UIPopup_HappinessMachine machine = UIPopup_HappinessMachine.Instance!;
        TimeOpening(MACHINE, () => machine.Open(building), machine.Close);
    }

    static void BuildAll(DBData_Building a_Type)
    {
        // A type that is not unique is built up to its cap at the highest possible level. A cap of
        // 3 gives the buildings numbers 1, 2 and 3.
        int count = a_Type.m_IsUnique ? 1 : a_Type.GetUpgradeData(1)!.CapPerLevel.getCap(int.MaxValue);
        for (int number = 1; number <= count; number++)
        {
            GameEntity_Building building = a_Type.GetInstance()!;
            // The footprint is known only from an instance, so the building is made before a place
            // is sought. When none is free, the spare instance is destroyed and this type ends
            // below its cap; Fill goes on with the next type, which may be smaller and still fit.
            if (BuildingGrid.Instance!.FindFreeNode(building.BuildingFootprint, Vector2.Zero) is not { } node)
            {
                building.Owner.Destroy();
                return;
            }
            building.AttachAt(node.Coordinates);
            building.InitializeFromSerializedBuildingData(
                new(SceneEraHelper.CurrentEra, a_Type.m_ID, number) { CurrentLevel = a_Type.GetMaxLevel() }
            );
            // Registered last, when the building already has its place, number and level.
            BuildingManager.Instance!.RegisterBuilding(building);
        }
    }

    /// <summary>The first opening: the call and the frame after it, with any thumbnails but without drawing the interface.</summary>
    static void TimeOpening(string a_What, Action a_Open, Action a_Close)
    {
        // The clock covers the call and one frame, because a menu may finish its layout only in
        // the frame after it opens. Closing comes after the figure is printed, with a wait on
        // either side, so that it does not burden the next opening.
        Stopwatch watch = Stopwatch.StartNew();
        a_Open();
        FrameLoop.Step();
        Console.WriteLine($"{a_What}={watch.Elapsed.TotalMilliseconds, 8:0.0} ms");
        Wait();
        a_Close();
        Wait();
    }
}
