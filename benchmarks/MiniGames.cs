using System.Diagnostics;
using Pobbles.Gallery;
using Pobbles.Game;
using Pobbles.Playthrough;

namespace Pobbles.Benchmarks;

/// <summary>
/// Each mini-game in the real window at 1280 x 720, played by a simulated player from the moment that the fee is paid. The aim is
/// 40 frames a second and no frame over 50 ms.
/// </summary>
sealed class MiniGames : GameExhibit
{
    /// <summary>The argument that makes this program play the mini-games and print their figures.</summary>
    public const string ARGUMENT = "--mini-games";
    const double MENU_SECONDS = 2,
        PLAY_SECONDS = 20,
        SLOW_FRAME_MS = 50;
    static readonly string[] s_Tabs = ["Whack", "Runner", "Gallery", "Statues"];
    static readonly Lazy<Dictionary<string, string>> s_Figures = new(() => Playing.Start(ARGUMENT));

    public static IEnumerable<(string Name, Measure Measure)> Figures =>
        s_Tabs.Select(a_Tab => ($"Mini-game: {a_Tab}", (Measure)(() => s_Figures.Value.GetValueOrDefault(a_Tab, "not reached"))));

    protected override Era StartEra => Era.DynastyAge;

    public static void Play()
    {
        using Viewer viewer = new(new Options([]));
        new MiniGames().Open(nameof(MiniGames));
    }

    protected override void Run()
    {
        Give(100, Constants.CURRENCY_TYPE_ENERGY);
        foreach (string tab in s_Tabs)
        {
            UIPopup_MiniGame.Instance!.Open();
            Click(tab);
            Click("Play");
            Until(() => MiniGameManager.Instance != null && TransitionOverlay.Instance is { Active: false });
            DrawFrames(MENU_SECONDS, null);
            UIPopup_MiniGameMenuBase.Instance!.OnUserSelectedPayFeeAndStartMinigame();

            TimeSpan processorTime = Environment.CpuUsage.TotalTime;
            List<double> frames = DrawFrames(PLAY_SECONDS, new(.3f, .3f));
            processorTime = Environment.CpuUsage.TotalTime - processorTime;
            Console.WriteLine(
                $"{tab}={1000 / frames.Average(), 8:0} frames a second, the worst {frames.Max():0} ms, "
                    + $"{frames.Count(a_Frame => a_Frame > SLOW_FRAME_MS)} of {frames.Count} over {SLOW_FRAME_MS} ms, "
                    + $"{processorTime.TotalMilliseconds / frames.Count:0} ms of all cores each"
            );
            Input.Cancel();
            GameManager.Instance!.LoadIntoEraScene();
            Until(() => HelperFunctions.IsInAgeScene() && TransitionOverlay.Instance is { Active: false });
        }
    }

    /// <summary>Returns the milliseconds of each frame.</summary>
    static List<double> DrawFrames(double a_Seconds, SimulatedPlayer? a_Player)
    {
        List<double> frames = [];
        for (Stopwatch watch = Stopwatch.StartNew(); watch.Elapsed.TotalSeconds < a_Seconds; )
        {
            a_Player?.Act(MiniGameManager.Instance!);
            frames.Add(Timing.Fastest(1, Viewer.Current.Frame));
        }
        return frames;
    }
}
