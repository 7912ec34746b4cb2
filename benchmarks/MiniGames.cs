using Pobbles.Desktop;
using Pobbles.Gallery;
using Pobbles.Game;
using Pobbles.Support;

namespace Pobbles.Benchmarks;

/// <summary>
/// Each mini-game in the real window at 1280 x 720, played by a simulated player from the moment that the fee is paid. The aim is
/// 40 frames a second and no frame over 50 ms.
/// </summary>
sealed class MiniGames : GameExhibit
{
    /// <summary>The argument that makes this program play the mini-games and print their figures.</summary>
    public const string ARGUMENT = "--mini-games";
    const string SLOWEST = ", slowest frame";
    const int MENU_FRAMES = 120,
        PLAY_FRAMES = 1200;
    static readonly string[] s_Tabs = ["Whack", "Runner", "Gallery", "Statues"];
    static readonly Lazy<Dictionary<string, string>> s_Figures = new(() => Playing.Start(ARGUMENT));

    public static IEnumerable<(string Name, Measure Measure)> Figures =>
        s_Tabs
            .SelectMany(a_Tab => new[] { a_Tab, a_Tab + SLOWEST })
            .Select(a_What =>
                ($"Mini-game: {a_What}", (Measure)(() => s_Figures.Value.GetValueOrDefault(a_What, "not reached")))
            );

    protected override Era StartEra => Era.DynastyAge;

    public static void Play()
    {
        using Viewer viewer = new(new Options([]));
        viewer.Window.Uncapped = true;
        Model.BuildsInBackground = true;
        new MiniGames().Open(nameof(MiniGames));
    }

    protected override void Run()
    {
        Window window = Viewer.Current.Window;
        Give(100, Constants.CURRENCY_TYPE_ENERGY);
        foreach (string tab in s_Tabs)
        {
            UIPopup_MiniGame.Instance!.Open();
            Click(tab);
            Click("Play");
            Until(() => MiniGameManager.Instance != null && TransitionOverlay.Instance is { Active: false });
            _ = new FrameMeter(window, MENU_FRAMES, _ => { });
            UIPopup_MiniGameMenuBase.Instance!.OnUserSelectedPayFeeAndStartMinigame();

            SimulatedPlayer player = new(.3f, .3f);
            FrameMeter meter = new(window, PLAY_FRAMES, _ => player.Act(MiniGameManager.Instance!));
            Console.WriteLine($"{tab}={meter.Average}");
            Console.WriteLine($"{tab}{SLOWEST}={meter.Slowest}");
            Input.Cancel();
            GameManager.Instance!.LoadIntoEraScene();
            Until(() => HelperFunctions.IsInAgeScene() && TransitionOverlay.Instance is { Active: false });
        }
    }
}
