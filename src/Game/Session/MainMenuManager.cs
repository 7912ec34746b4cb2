using System.Collections;

namespace Pobbles.Game;

/// <summary>
/// Runs the start-up sequence: maintenance notice, configuration, design tables and splash screens. It then logs in the last
/// user, asks which of the remembered users is playing or greets a new player.
/// </summary>
public sealed partial class MainMenuManager : BehaviourSingleton<MainMenuManager>
{
    /// <summary>
    /// Idle frames before the main menu opens by itself: with no popup open, and with only the loading screen open.
    /// </summary>
    const int IDLE_FRAMES = 5,
        IDLE_FRAMES_LOADING = 600;

    // Static because these routines run on StaticBehaviourEvents and outlive this manager's scene.
    static Routine? s_SessionInitialisation;
    static Routine? s_ExtendedDataLoad;

    /// <summary>The invalid configuration that caused the last restart. If it is received again, it is ignored.</summary>
    static string? s_UnreadableConfiguration;

    /// <summary>True once somebody has logged in since the program started.</summary>
    static bool s_HasAnyoneLoggedIn;

    bool m_HasLoadedDatabases;
    int m_IdleFrames;

    static StaticBehaviourEvents? RoutineHost => StaticBehaviourEvents.Instance;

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
            s_LastUserLoginObject = null;
    }

    /// <summary>Starts or restarts the start-up sequence.</summary>
    public void Initialise()
    {
        s_SessionInitialisation?.Stop();
        s_SessionInitialisation = RoutineHost?.StartRoutine(InitialiseSession());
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
        Log.Info($"check for maintenance msg error: {notice.Error}");

        WebRequest config = WebRequest.Get(Constants.SYSTEM_CONFIG_URL);
        yield return config;
        if (config.Succeeded)
            ApplyConfiguration(config.Text);
        else
            Log.Warning($"getConfigFile error: {config.Error}");

        yield return LoadDatabases();

        LoadGradesList();
        bool isSwitchingUser = GameManager.isSwitchingUser;
        GameManager.isSwitchingUser = false;
        SplashScreenManager_TovrinPobbles.FireOnSplashScreensFinishedOrNow(() => SignIn(isSwitchingUser));
    }

    static void ShowMaintenanceNotice(string a_Text)
    {
        Log.Info($"maintenance msg: {a_Text}");
        CloseLoadingScreen();
        string title = "Server Under Maintenance";
        string body = a_Text;
        Dictionary<string, object?> notice = MiniJSON.jsonDecode(a_Text) as Dictionary<string, object?> ?? [];
        if (notice.TryGetValue("title", out object? heading) && notice.TryGetValue("body", out object? text))
        {
            title = $"{heading}";
            body = $"{text}";
        }
        UIPopup_GenericPopup.Instance?.Show1ButtonPopup(title, body, "Okay", GameResetter.RestartGame, GameResetter.RestartGame);
    }

    /// <summary>Reads which of the later eras are enabled. Values read before a parse error stay applied.</summary>
    static void ApplyConfiguration(string a_Text)
    {
        Log.Info($"getConfigFile msg: {a_Text}");
        object? config = MiniJSON.jsonDecode(a_Text);
        if (ReadDynastyAge() && ReadRenaissanceAge())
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
            "Okay",
            GameResetter.RestartGame,
            GameResetter.RestartGame
        );

        bool ReadDynastyAge() =>
            ReadEra(
                "dynastyAge",
                a_Open => Constants.DYNASTY_AGE_ENABLED = a_Open,
                a_Date => Constants.DYNASTY_AGE_RELEASE_DATE = a_Date
            );

        bool ReadRenaissanceAge() =>
            ReadEra(
                "renaissanceAge",
                a_Open => Constants.RENAISSANCE_AGE_ENABLED = a_Open,
                a_Date => Constants.RENAISSANCE_AGE_RELEASE_DATE = a_Date
            );

        bool ReadEra(string a_Name, Action<bool> a_Open, Action<string> a_Date)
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
        double limit = Clock.Real + Constants.GAME_INITIALISATION_STEP_TIMEOUT_IN_SECONDS;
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
            if (Clock.Real > limit)
            {
                UIPopup_LoadingScreen.Instance?.SetText("Loading remote databases timed out, using local instead.");
                Log.Warning("Loading game remote databases timed out, using local instead.");
                DatabaseManager.Instance?.ImportFromLocalResource();
                m_HasLoadedDatabases = true;
            }
            yield return null;
        }
    }

    /// <summary>Loads the grades in the background. Start-up does not wait for them.</summary>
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
                    "Okay",
                    "Retry",
                    ScolaGradesList.setDefaultGradeList,
                    LoadGradesList
                );
            }
        );

    /// <summary>Set when a login ended in a restart, because retrying it automatically could loop forever.</summary>
    internal static bool SkipNextAutoLogin { get; set; }

    /// <summary>
    /// Whether to log the current user in without asking who is playing. When the program starts, that could be any of the players
    /// of this computer, or a new one while the only player is in the tutorial, which has no way to log out. A parent's password is
    /// always asked for, except in a switch of users.
    /// </summary>
    static bool MayContinue(bool a_IsSwitchingUser)
    {
        if (a_IsSwitchingUser || ScolaServerManager.GetCurrentUser() is not { } user)
            return true;
        if (user.userType == ScolaUserType.parent)
            return false;
        bool isOnlyPlayer = UIPopup_UserLogin.RememberedUsers.All(a_Player => a_Player.id == user.id);
        return s_HasAnyoneLoggedIn || isOnlyPlayer && !StartingTutorial.IsInterrupted(user);
    }

    static bool IsCurrentUserRemembered =>
        ScolaServerManager.GetCurrentUser() is { } user && ScolaServerManager.IsRemembered(user);

    void SignIn(bool a_IsSwitchingUser)
    {
        // Wait for an open message to close. The next screen would hide it, and it would block later messages.
        if (UIPopup_GenericPopup.Instance is { Active: true })
        {
            // The queue waits until no screen is open, and the loading screen is one.
            CloseLoadingScreen();
            UIManager.Instance?.QueueOnStackEmptiedEvent(() => SignIn(a_IsSwitchingUser));
            return;
        }
        bool skipAutoLogin = SkipNextAutoLogin;
        SkipNextAutoLogin = false;
        UIPopup_LoadingScreen.Instance?.Open();
        if (!skipAutoLogin && MayContinue(a_IsSwitchingUser) && AttemptScolaUserLogin(IsCurrentUserRemembered, true))
            return;
        CloseLoadingScreen();
        if (ScolaServerManager.GetAllLocalUsersFromValueStore().Length > 0)
            UIPopup_MainMenu.Instance?.Open();
        else
            DialogueManager.Instance?.PlayDialogue_Intro_Prelogin(() => { });
    }

    /// <summary>Logs in the stored current user. Returns false if no login was started.</summary>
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

    /// <summary>Opens the main menu when nothing is running and nothing is shown, so the player is never stuck.</summary>
    protected override void OnFrame()
    {
        bool isLoading = UIPopup_LoadingScreen.Instance is { Active: true };
        bool hasNoOtherPopup = UIManager.Instance?.StackMemberCount == (isLoading ? 1 : 0);
        m_IdleFrames = IsIdle && hasNoOtherPopup ? m_IdleFrames + 1 : 0;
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

    static MainMenuManager() =>
        Statics.OnReset(() =>
        {
            s_LastUserLoginObject = null;
            s_AttemptInProgress = null;
            s_GiftBeingProcessed = null;
            s_GiftPass = null;
            s_SessionInitialisation = null;
            s_ExtendedDataLoad = null;
            s_UnreadableConfiguration = null;
            s_HasAnyoneLoggedIn = false;
            SkipNextAutoLogin = false;
        });
}
