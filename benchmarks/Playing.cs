using System.Collections;
using System.Diagnostics;
using System.Globalization;
using Pobbles.Desktop;
using Pobbles.Game;

namespace Pobbles.Benchmarks;

/// <summary>Runs the whole program in a separate process, with its servers and a new player.</summary>
static class Playing
{
    /// <summary>The command-line argument that makes this program run the game instead of the benchmarks.</summary>
    public const string PLAY = "--play";
    const int LONGEST_SECONDS = 120;

    static readonly Lazy<Dictionary<string, string>> s_Told = new(() => Start(PLAY));

    public static IEnumerable<(string Name, Measure Measure)> Figures =>
        new[]
        {
            "start to first picture",
            "start to main menu",
            "frames at the main menu",
            "main menu to a new island",
            "frames on the island",
            "memory on the island",
            "first opening of the island's menu",
            "first opening of the exchange",
            "first opening of the level popup",
            "first opening of the tomes",
            "first opening of the obstacle popup",
        }.Select(a_What => ($"Program: {a_What}", (Measure)(() => s_Told.Value.GetValueOrDefault(a_What, "not reached"))));

    /// <summary>Runs this program with an argument, and gathers the "name=figure" lines that it prints.</summary>
    public static Dictionary<string, string> Start(string a_Argument)
    {
        ProcessStartInfo how = new(Environment.ProcessPath!, [a_Argument]) { RedirectStandardOutput = true };
        using Process game = Process.Start(how)!;
        Dictionary<string, string> told = [];
        while (game.StandardOutput.ReadLine() is { } line)
        {
            if (line.Split('=') is [var what, var figure])
                told[what] = figure;
        }

        game.WaitForExit();
        return told;
    }

    public static void Play()
    {
        SceneObject player = new("Player") { KeepAcrossScenes = true };
        player.Add<Player>();
        string data = Directory.CreateTempSubdirectory("pobbles").FullName;
        typeof(Window).Assembly.EntryPoint!.Invoke(
            null,
            [new[] { "--data", data, "--seconds", LONGEST_SECONDS.ToString(CultureInfo.InvariantCulture) }]
        );
        Directory.Delete(data, true);
    }

    sealed class Player : Component
    {
        const string NAME = "Benchmark1",
            PASSWORD = "secret99";
        const float SECONDS = 4;

        protected internal override void OnCreated() => StartRoutine(Road());

        static double SinceStart => (DateTime.Now - Process.GetCurrentProcess().StartTime).TotalMilliseconds;

        static bool InputWorks =>
            !Scenes.IsLoading
            && UIManager.Instance is { DisableInput: false }
            && TransitionOverlay.Instance is not { Active: true };

        static void Tell(string a_What, string a_Figure) => Console.WriteLine($"{a_What}={a_Figure}");

        static IEnumerator Road()
        {
            // A frame begins when the previous frame has been shown.
            yield return Wait.Until(() => Clock.Frame > 1);
            Tell("start to first picture", $"{SinceStart, 8:0} ms");
            yield return Wait.Until(() => HelperFunctions.IsInMainMenuScene() && InputWorks);
            double menu = SinceStart;
            Tell("start to main menu", $"{menu, 8:0} ms");
            yield return Frames("frames at the main menu");

            // The opening film and the tutorial would keep the input off.
            ServerSaveDataManager.LocalPlayerInstance!.FireOnDataLoadedOrNow(StartingTutorial.Skip);
            // Today's challenges would open their popup over the island.
            ServerSaveDataManager.LocalPlayerInstance.FireOnDataLoadedOrNow(() =>
                DailyChallengeManager.LocalPlayerInstance!.DailyChallengeData.ResetTimeStamp()
            );
            Scenes.Loaded += (_, _, _) => ProgressionPointManager.Instance?.StopStartingProgressionPoints();
            ScolaServerResponse? answer = null;
            menu = SinceStart;
            ScolaServerManager.RegisterChildUserViaQuentaConnect(
                NAME,
                ScolaServerManager.Encrypt(PASSWORD),
                "1",
                null,
                (_, a_Answer) => answer = a_Answer
            );
            yield return Wait.Until(() => answer != null);
            MainMenuManager.AuthenticateScolaUser(
                NAME,
                ScolaServerManager.Encrypt(PASSWORD),
                null,
                null,
                null,
                ScolaUserLoginMethod.Default,
                MainMenuManager.Instance!.OnLoginDefaultBehaviour,
                true,
                false
            );
            yield return Wait.Until(() => HelperFunctions.IsInAgeScene() && InputWorks);
            Tell("main menu to a new island", $"{SinceStart - menu, 8:0} ms");
            yield return Frames("frames on the island");
            using Process self = Process.GetCurrentProcess();
            Tell("memory on the island", $"{self.WorkingSet64 >> 20, 8} MB, {GC.GetTotalMemory(false) >> 20} of them objects");
            yield return Opening("the island's menu", UIPopup_IslandMenu.Instance!.UIGroup, UIPopup_IslandMenu.Instance.Open);
            yield return Opening(
                "the exchange",
                UIPopup_KQCreditsShop.Instance!.UIGroup,
                UIPopup_KQCreditsShop.Instance.openAtBuyEnergy
            );
            yield return Opening(
                "the level popup",
                UIPopup_PlayerLevelUp.Instance!.UIGroup,
                UIPopup_PlayerLevelUp.Instance.OpenNextLevelUpInfo
            );
            yield return Opening("the tomes", UIPopup_TomeInfo.Instance!.UIGroup, UIPopup_TomeInfo.Instance.Open);
            GameEntity_Obstacle obstacle = ObstaclesManager.Instance!.GetAllObstacles()[0];
            UIPopup_ObstacleInfo obstacleInfo = UIPopup_ObstacleInfo.Instance!;
            yield return Opening("the obstacle popup", obstacleInfo.UIGroup, () => obstacleInfo.Open(obstacle));
            Application.Quit();
        }

        static IEnumerator Opening(string a_Popup, UIGroup a_Group, Action a_Open)
        {
            Tell($"first opening of {a_Popup}", $"{Timing.Fastest(1, a_Open), 8:0.0} ms, without drawing");
            yield return Wait.RealSeconds(1);
            a_Group.CloseNow();
        }

        static IEnumerator Frames(string a_What)
        {
            yield return Wait.RealSeconds(SECONDS);
            long first = Clock.Frame;
            long bytes = GC.GetAllocatedBytesForCurrentThread();
            Stopwatch watch = Stopwatch.StartNew();
            yield return Wait.RealSeconds(SECONDS);
            long frames = Clock.Frame - first;
            Tell(
                a_What,
                $"{frames / watch.Elapsed.TotalSeconds, 8:0} a second, {(GC.GetAllocatedBytesForCurrentThread() - bytes) / frames} bytes each"
            );
        }
    }
}
