using System.Collections;

namespace Pobbles.Game;

/// <summary>
/// The way from the first picture to a login: notices of the content host, the design tables, the splash screens, and then
/// the user of last time, the list of those whom the device knows, or the greeting for somebody new.
/// </summary>
public sealed partial class MainMenuManager : BehaviourSingleton<MainMenuManager>
{
    /// <summary>Frames without anything under way and without a screen, or with nothing but the loading screen, after which the main menu comes by itself.</summary>
    const int IDLE_FRAMES = 5,
        IDLE_FRAMES_LOADING = 600;

    // The tasks run on the hub, where they outlive the scene, so their handles outlive this manager.
    static Routine? s_SessionInitialisation;
    static Routine? s_ExtendedDataLoad;

    /// <summary>The configuration that the game was begun anew for. If it is still the same, the child plays without it.</summary>
    static string? s_UnreadableConfiguration;

    bool m_HasLoadedDatabases;
    int m_IdleFrames;

    static StaticBehaviourEvents? Hub => StaticBehaviourEvents.Instance;

    protected override void OnFirstFrame()
    {
        AudioManager.Instance?.PlayMenuMusic();
        Initialise();
    }

    protected override void OnEnabled() => Scenes.Loaded += OnSceneLoaded;

    protected override void OnDisabled() => Scenes.Loaded -= OnSceneLoaded;

    void OnSceneLoaded(string a_Name, int a_Number, bool a_Added)
    {
        if (!a_Added)
            m_LastUserLoginObject = null;
    }

    /// <summary>Begins, or begins again, with everything that comes before a login.</summary>
    public void Initialise()
    {
        s_SessionInitialisation?.Stop();
        s_SessionInitialisation = Hub?.StartRoutine(InitialiseSession());
    }

    IEnumerator InitialiseSession()
    {
        UIPopup_LoadingScreen.Instance?.Open();
        WebRequest notice = WebRequest.Get(Constants.SYSTEM_MAINTAINENCE_NOTICE_URL);
        yield return notice;
        if (notice.Succeeded)
        {
            ShowMaintenanceNotice(notice.Text);
            yield break;
        }
        Log.Info($"check for maintainence msg error: {notice.Error}");

        WebRequest config = WebRequest.Get(Constants.SYSTEM_CONFIG_URL);
        yield return config;
        if (config.Succeeded)
            ApplyConfiguration(config.Text);
        else
            Log.Warning($"getConfigFile error: {config.Error}");

        yield return LoadDatabases();

        LoadGradesList();
        SplashScreenManager_TovrinPobbles.FireOnSplashScreensFinishedOrNow(SignIn);
        LocalValueStore.DeleteKey(GameManager.SWITCHING_USER_KEY);
        LocalValueStore.Save();
    }

    static void ShowMaintenanceNotice(string a_Text)
    {
        Log.Info($"maintainence msg: {a_Text}");
        CloseLoadingScreen();
        (string title, string body) =
            MiniJSON.jsonDecode(a_Text) is Dictionary<string, object?> notice
            && notice.TryGetValue("title", out object? heading)
            && notice.TryGetValue("body", out object? text)
                ? ($"{heading}", $"{text}")
                : ("Server Under Maintainence", a_Text);
        UIPopup_GenericPopup.Instance?.Show1ButtonPopup(title, body, "Ok", GameResetter.RestartGame, GameResetter.RestartGame);
    }

    /// <summary>Which of the later eras are open. What was read before a fault counts.</summary>
    static void ApplyConfiguration(string a_Text)
    {
        Log.Info($"getConfigFile msg: {a_Text}");
        object? config = MiniJSON.jsonDecode(a_Text);
        if (
            Era(
                "dynastyAge",
                a_Open => Constants.DYNASTY_AGE_ENABLED = a_Open,
                a_Date => Constants.DYNASTY_AGE_RELEASE_DATE = a_Date
            )
            && Era(
                "renaissanceAge",
                a_Open => Constants.RENAISSANCE_AGE_ENABLED = a_Open,
                a_Date => Constants.RENAISSANCE_AGE_RELEASE_DATE = a_Date
            )
        )
        {
            s_UnreadableConfiguration = null;
            return;
        }
        Log.Warning("Unable to parse config.json");
        if (a_Text == s_UnreadableConfiguration)
            return;
        s_UnreadableConfiguration = a_Text;
        CloseLoadingScreen();
        UIPopup_GenericPopup.Instance?.Show1ButtonPopup(
            "Unable to parse config.json",
            a_Text,
            "Ok",
            GameResetter.RestartGame,
            GameResetter.RestartGame
        );

        bool Era(string a_Name, Action<bool> a_Open, Action<string> a_Date)
        {
            if ((config as Dictionary<string, object?>)?.GetValueOrDefault(a_Name) is not Dictionary<string, object?> era)
                return false;
            if (!bool.TryParse($"{era.GetValueOrDefault("enabled")}", out bool open))
                return false;
            a_Open(open);
            if (!era.TryGetValue("releaseDate", out object? date))
                return false;
            a_Date($"{date}");
            return true;
        }
    }

    IEnumerator LoadDatabases()
    {
        DateTime limit = Clock.LocalTime.AddSeconds(Constants.GAME_INITIALISATION_STEP_TIMEOUT_IN_SECONDS);
        UIPopup_LoadingScreen.Instance?.SetText("Loading game databases");
        m_HasLoadedDatabases = false;
        DatabaseManager.Instance?.ReloadAllDatabases();
        DatabaseManager.Instance?.FireNowOrWhenComplete(() =>
        {
            Log.Info("Databases finished loading!");
            m_HasLoadedDatabases = true;
        });
        while (!m_HasLoadedDatabases)
        {
            if (Clock.LocalTime > limit)
            {
                UIPopup_LoadingScreen.Instance?.SetText("Loading remote databases timed out, using local instead.");
                Log.Warning("Loading game remote databases timed out, using local instead.");
                DatabaseManager.Instance?.ImportFromLocalResource();
                m_HasLoadedDatabases = true;
            }
            yield return null;
        }
    }

    /// <summary>Nothing waits for the grades.</summary>
    public void LoadGradesList() =>
        ScolaGradesList.LoadGradesList(
            (a_Success, _) =>
            {
                if (a_Success || !this.IsAlive())
                    return;
                CloseLoadingScreen();
                UIPopup_GenericPopup.Instance?.Show2ButtonPopup(
                    "Error Getting Grades",
                    "Use default grades and continue?",
                    "OK",
                    "Retry",
                    ScolaGradesList.setDefaultGradeList,
                    LoadGradesList
                );
            }
        );

    /// <summary>A login has just ended in a restart: trying it again by itself could go on for ever.</summary>
    internal static bool WaitsForPlayer { get; set; }

    void SignIn()
    {
        // Under the next screen a message would not be seen, and would keep later ones from being said.
        if (UIPopup_GenericPopup.Instance is { Active: true })
        {
            UIManager.Instance?.QueueOnStackEmptiedEvent(SignIn);
            return;
        }
        bool waits = WaitsForPlayer;
        WaitsForPlayer = false;
        UIPopup_LoadingScreen.Instance?.Open();
        if (!waits && AttemptScolaUserLogin(true, true))
            return;
        CloseLoadingScreen();
        if (ScolaServerManager.GetAllLocalUsersFromValueStore().Length > 0)
            UIPopup_MainMenu.Instance?.Open();
        else
            DialogueManager.Instance?.PlayDialogue_Intro_Prelogin(() => { });
    }

    /// <summary>Signs in who was signed in when the last run ended. False when there is nobody.</summary>
    public bool AttemptScolaUserLogin(bool a_RememberUser, bool a_IsAutoLogin)
    {
        if (ScolaServerManager.GetCurrentUser() is not { id: not "", userName: not "" } user)
            return false;
        Log.Info($"AttemptScolaUserLogin _CurrentUser : {user.id} {user.userName}");
        UIPopup_LoadingScreen.Instance?.SetText("Logging in to Quenta Connect");
        if (user.LoginMethod == ScolaUserLoginMethod.Facebook)
            return false;
        return AuthenticateScolaUser(
            user.userName,
            user.password,
            user.email,
            "",
            "",
            user.LoginMethod,
            OnLoginDefaultBehaviour,
            a_RememberUser,
            a_IsAutoLogin
        );
    }

    /// <summary>Whatever was closed, refused or left without an answer: the child is never left without a screen.</summary>
    protected override void OnFrame()
    {
        bool isLoading = UIPopup_LoadingScreen.Instance is { Active: true };
        m_IdleFrames = IsIdle && UIManager.Instance?.StackMemberCount == (isLoading ? 1 : 0) ? m_IdleFrames + 1 : 0;
        if (m_IdleFrames < (isLoading ? IDLE_FRAMES_LOADING : IDLE_FRAMES))
            return;
        CloseLoadingScreen();
        UIPopup_MainMenu.Instance?.Open();
    }

    static bool IsIdle =>
        !IsLoginInProgress
        && s_SessionInitialisation is not { Running: true }
        && s_ExtendedDataLoad is not { Running: true }
        && SplashScreenManager_TovrinPobbles.AreFinished
        && DialogueManager.Instance is not { IsAnyDialogueActive: true }
        && TransitionOverlay.Instance is not { Active: true }
        && GameManager.Instance is not { IsBusy: true };
}
