using System.Diagnostics;
using Pobbles.Gallery;
using Pobbles.Game;

namespace Pobbles.Benchmarks;

/// <summary>A large battle in the window, measured in a process of its own.</summary>
sealed class Battles : GameExhibit
{
    /// <summary>The argument that makes this program fight the battle and print its figures.</summary>
    public const string ARGUMENT = "--battle";
    const int HOUSES = 50;
    const int ENEMIES = 25;
    const int FRAMES = 900;
    const float FRAME = 1 / 60f;
    const string FIGURE = "50 buildings, 10 towers, 25 enemies";

    public static IEnumerable<(string Name, Measure Measure)> Figures =>
        [($"Battle: {FIGURE}", () => Playing.Start(ARGUMENT).GetValueOrDefault(FIGURE, "not reached"))];

    public static void Play()
    {
        using Viewer viewer = new(new Options([]));
        new Battles().Open(nameof(Battles));
    }

    protected override void Run()
    {
        Chance.Seed(1);
        Battlefield.BuildVillage(HOUSES, 3, Battlefield.Creatures);
        int worth = BuildingManager
            .Instance!.GetAllInstantiatedBuildings()
            .Sum(a_Building => a_Building.UpgradeComponent.GetCurrentUpgrade()!.InvasionData?.invasionPoints ?? 0);
        DBData_InvasionEnemy monster = InvasionDatabase.Instance!.GetEnemy("Biped1_special")!;
        float difficulty = (ENEMIES + .5f) * monster.invasionPoints / worth - 1;
        string id = Constants.Invasion.INVASION_CHEAT_ID;
        InvasionGameplayManager battle = InvasionGameplayManager.Instance!;
        battle.BeginInvasion(new(id, id, false, difficulty, [monster.enemyID], default, default, []), () => { });
        Until(Battlefield.SkipToFight);

        // Drawn and undrawn frames alternate, so that both figures cover the same stretch of the battle.
        Stopwatch logic = new();
        Stopwatch drawn = new();
        int frames = 0;
        for (; frames < FRAMES && battle.Results == null; frames++)
        {
            logic.Start();
            FrameLoop.Step(FRAME);
            logic.Stop();
            drawn.Start();
            Viewer.Current.DrawFrame(FRAME);
            drawn.Stop();
        }
        double perSecond = frames / drawn.Elapsed.TotalSeconds;
        Console.WriteLine(
            $"{FIGURE}={perSecond, 8:0} frames a second, logic {logic.Elapsed.TotalMilliseconds / frames:0.00} ms each"
        );
    }
}
