/*
 * Fights a large battle and reports its logic time, its average drawing cost and its slowest
 * frame. The first figure that is read starts the program again with ARGUMENT, and the shared Lazy
 * keeps the answers for the others. In that process Play opens a viewer, and Run builds a village,
 * steps the battle without drawing and then draws it. Run prints lines of the form name=figure,
 * and Figures looks them up by the same constants.
 */
using System.Diagnostics;
using Pobbles.Gallery;
using Pobbles.Game;
using Pobbles.Support;

namespace Pobbles.Benchmarks;

/// <summary>A large battle in the window, measured in a process of its own.</summary>
sealed class Battles : GameExhibit
{
    /// <summary>The argument that makes this program fight the battle and print its figures.</summary>
    public const string ARGUMENT = "--battle";
    const int HOUSES = 50;
    const int ENEMIES = 25;
    const int FRAMES = 600;
    const int WARM_UP_FRAMES = 120;
    /// <summary>
    /// The text of DRAWING repeats HOUSES and ENEMIES as plain words, so a change to either
    /// constant must be made here too.
    /// </summary>
    const string LOGIC = "logic, a frame",
        DRAWING = "50 houses, 10 towers, 25 enemies",
        SLOWEST = "slowest frame";

    static readonly Lazy<Dictionary<string, string>> s_Figures = new(() => Playing.Start(ARGUMENT));

    public static IEnumerable<(string Name, Measure Measure)> Figures =>
        new[] { LOGIC, DRAWING, SLOWEST }.Select(a_What =>
            ($"Battle: {a_What}", (Measure)(() => s_Figures.Value.GetValueOrDefault(a_What, "not reached")))
        );

    public static void Play()
    {
        using Viewer viewer = new(new Options([]));
        viewer.Window.Uncapped = true;
        Model.BuildsInBackground = true;
        new Battles().Open(nameof(Battles));
    }

    protected override void Run()
    {
        Chance.Seed(1);
        Battlefield.BuildVillage(HOUSES, 3, Battlefield.Creatures);
        int worth = BuildingManager
            .Instance!.GetAllInstantiatedBuildings()
            .Sum(a_Building => a_Building.UpgradeComponent.GetCurrentUpgrade()!.InvasionData?.invasionPoints ?? 0);
        DBData_InvasionEnemy monster = InvasionDatabase.Instance!.GetEnemy("Biped1_boss")!;
        // Solved from (1 + difficulty) * worth = 25.5 monsters' points. With a village worth 1000
        // and a monster of 100 points, 25.5 * 100 / 1000 - 1 = 1.55, and 2.55 * 1000 covers 25
        // monsters with half of one to spare for rounding.
        float difficulty = (ENEMIES + .5f) * monster.invasionPoints / worth - 1;
        string id = Constants.Invasion.INVASION_CHEAT_ID;
        InvasionGameplayManager battle = InvasionGameplayManager.Instance!;
        battle.BeginInvasion(new(id, id, false, difficulty, [monster.enemyID], default, default, []), () => { });
        Until(Battlefield.SkipToFight);

        double processor = FrameMeter.ThreadMilliseconds();
        Stopwatch logic = Stopwatch.StartNew();
        for (int frame = 0; frame < FRAMES; frame++)
            FrameLoop.Step();
        processor = (FrameMeter.ThreadMilliseconds() - processor) / FRAMES;
        Console.WriteLine($"{LOGIC}={logic.Elapsed.TotalMilliseconds / FRAMES, 8:0.00} ms; CPU {processor:0.00} ms main thread");
        // The first drawn frames compile the code and upload the meshes.
        _ = new FrameMeter(Viewer.Current.Window, WARM_UP_FRAMES, _ => { });
        // The constructor itself draws and measures the frames, so the enemies printed below are
        // those left after the last measured frame.
        FrameMeter meter = new(Viewer.Current.Window, FRAMES, _ => { });
        Console.WriteLine($"{DRAWING}={meter.Average}; {battle.NumEnemiesRemaining} enemies left");
        Console.WriteLine($"{SLOWEST}={meter.Slowest}");
    }
}
