/*
 * Follows a new child from the program's start to the first island. Play waits for a usable main
 * menu, measures its frames, turns off the introductions, then registers and signs in a child and
 * measures the island that appears. Each step waits for a state of the game, because scene changes
 * and registration finish in later frames.
 */
using System.Collections;
using Pobbles.Game;

namespace Pobbles.Benchmarks;

/// <summary>The first start: the main menu, and the empty island of a new child.</summary>
sealed class NewChildProbe : Probe
{
    const string NAME = "Benchmark1",
        PASSWORD = "secret99";
    const int FRAMES = 240;
    const string MENU = "start to main menu",
        MENU_FRAMES = "frames at the main menu",
        ISLAND = "main menu to a new island",
        ISLAND_FRAMES = "frames on the new island",
        MEMORY = "memory on the new island";

    public static string[] Names => [MENU, MENU_FRAMES, ISLAND, ISLAND_FRAMES, MEMORY];

    /// <summary>
    /// A missing UIManager counts as input that does not work, so waiting on this is possible while
    /// the scene is still being set up.
    /// </summary>
    static bool InputWorks => IsSceneShown && UIManager.Instance is { DisableInput: false };

    protected override IEnumerator Play()
    {
        yield return Wait.Until(() => HelperFunctions.IsInMainMenuScene() && InputWorks);
        Tell(MENU, $"{MillisecondsSinceStart, 8:0} ms");
        yield return MeasureFrames(MENU_FRAMES);

        // The opening film and the tutorial would keep the input off.
        ServerSaveDataManager.LocalPlayerInstance!.FireOnDataLoadedOrNow(StartingTutorial.Skip);
        // This must be subscribed before the sign-in, which leads to the island's scene. It runs
        // after each scene load and does nothing where there is no manager.
        Scenes.Loaded += (_, _, _) => ProgressionPointManager.Instance?.StopStartingProgressionPoints();
        // The time includes registration and sign-in as well as the loading and its fade.
        double start = MillisecondsSinceStart;
        yield return SignInNewChild();
        yield return Wait.Until(() => HelperFunctions.IsInAgeScene() && IsSceneShown);
        Tell(ISLAND, $"{MillisecondsSinceStart - start, 8:0} ms");
        yield return ClosePopups();
        yield return MeasureFrames(ISLAND_FRAMES);
        Tell(MEMORY, Memory);
    }

    static IEnumerator SignInNewChild()
    {
        // Registration and sign-in get the same encrypted text, so it is made once.
        string password = ScolaServerManager.Encrypt(PASSWORD);
        bool isRegistered = false;
        ScolaServerManager.RegisterChildUserViaQuentaConnect(NAME, password, "1", null, (_, _) => isRegistered = true);
        // Signing in waits for the callback, since the account is needed first.
        yield return Wait.Until(() => isRegistered);
        MainMenuManager.AuthenticateScolaUser(
            NAME,
            password,
            null,
            null,
            null,
            ScolaUserLoginMethod.Default,
            MainMenuManager.Instance!.OnLoginDefaultBehaviour,
            true,
            false
        );
    }

    static IEnumerator MeasureFrames(string a_Name)
    {
        // Four seconds of real time let the work that follows a scene change settle before the
        // average begins.
        yield return Wait.RealSeconds(4);
        FrameMeter meter = new();
        yield return meter.Watch(FRAMES);
        Tell(a_Name, meter.Average);
    }
}
