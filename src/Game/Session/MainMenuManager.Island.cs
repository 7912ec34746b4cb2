/*
 * Takes a player whose save has loaded into the island scene. LoadIntoGame sets the loading text,
 * then asks GameManager for the scene change and hands it two callbacks: one starts the gift pass,
 * the other closes the loading screen. If the change does not start, GameManager is told of a
 * login error instead.
 */
namespace Pobbles.Game;

// Loading the island from the main menu.
public sealed partial class MainMenuManager
{
    static readonly string[] s_Names =
    [
        "Zippy",
        "Treeny",
        "Braver",
        "Dreamy",
        "Breezy",
        "Blossom",
        "Glamy",
        "Jolly",
        "Smarty",
        "Specky",
    ];

    /// <summary>Not for a child who comes for the first time.</summary>
    const string RETURN_GREETING = "We missed you, Great One!";
    static readonly string[] s_Greetings =
    [
        "The Great One is nearly here! Quick, everyone, tidy up!",
        "Look, everyone, the Great One is here!",
        "What's that? Oh, it's the Great One!",
        "Hello, Great One!",
        "Yay!",
        RETURN_GREETING,
    ];

    static void CloseLoadingScreen() => UIPopup_LoadingScreen.Instance?.Close();

    /// <summary>Loads the island's scene. Called once the save has loaded.</summary>
    void LoadIntoGame()
    {
        // Removing the handler before adding it leaves one subscription however often this runs,
        // so one event causes one restart.
        ServerManager.OnExcessiveTimeDifferenceDetectedE -= GameResetter.RestartGame;
        ServerManager.OnExcessiveTimeDifferenceDetectedE += GameResetter.RestartGame;
        UIPopup_KQCreditsShop.ReclaimUndelivered();
        ProgressionPointData story = ServerSaveDataManager.LocalPlayerInstance!.ProgressionPointData;
        bool isReturning = story.IsProgressionPointCompleted(EProgressionPoint.Tutorial_StartingTutorial);
        // A child who has not completed the starting tutorial draws from five greetings, one who
        // has from all six.
        string[] greetings = [.. s_Greetings.Where(a_Greeting => isReturning || a_Greeting != RETURN_GREETING)];
        UIPopup_LoadingScreen.Instance?.SetText(
            ScolaServerManager.GetCurrentUser()?.userType == ScolaUserType.child
                ? $"{Chance.Of(s_Names)}: '{Chance.Of(greetings)}'"
                : "Loading the Island"
        );
        bool? isLoading = GameManager.Instance?.LoadIntoEraScene(
            Era.None,
            PlayerProgressManager.LocalPlayerInstance,
            true,
            ProcessAllGifts,
            CloseLoadingScreen
        );
        // A missing GameManager gives null, which counts as a failure just like false.
        if (isLoading == true)
            return;

        Log.Error($"[{Owner.Name}] Failed to load into age scene!");
        GameManager.Instance?.OnLoginErrorOccured();
    }
}
