/*
 * Carries a login from its result to the player's first screen. OnLoginDefaultBehaviour checks the
 * result, makes the user current and starts LoadExtendedData, which sends its requests together
 * and waits until their callbacks have set the flags in the shared ScolaUserLoginState.
 * OnScolaUserExtendedDataLoadingComplete then branches on the account type: a child logs in to the
 * game server and goes on to LoadIntoGame, a parent gets the parents' menu. Failed requests and
 * timeouts end in a popup that offers to reset the user or try again.
 */
using System.Collections;

namespace Pobbles.Game;

// After a login: loads the user's profile, settings, gifts and parent, then opens the island or the parents' menu.
public sealed partial class MainMenuManager
{
    const string CHECK_CONNECTION = "\n\nPlease check your internet connection and try again.";

    /// <summary>Prevents the same user object from being logged in twice.</summary>
    readonly HashSet<ScolaUser> m_UsersLoggingIn = [];

    /// <summary>The default login callback: continues into the game, or shows the error with a "Retry" button.</summary>
    public void OnLoginDefaultBehaviour(ScolaUser? a_ScolaUser, bool a_RememberUser, bool a_IsAutoLogin, string? a_ErrorMessage)
    {
        // The order matters: an error text wins even if a user came with it, and the null check
        // must precede Add. Add returns false for a user already in the set, and nothing here
        // removes entries.
        string? error = null;
        if (!string.IsNullOrEmpty(a_ErrorMessage))
            error = "Unable to log in for the following reason:\n\n" + a_ErrorMessage;
        else if (a_ScolaUser == null)
            error = "Unable to load Quenta Connect user data";
        else if (!m_UsersLoggingIn.Add(a_ScolaUser))
            error = "The supplied information does not match Quenta Connect user data";

        if (error == null)
        {
            s_HasAnyoneLoggedIn = true;
            ScolaServerManager.SetRemembered(a_ScolaUser!, a_RememberUser);
            ScolaServerManager.SetCurrentUser(a_ScolaUser);
            if (!a_IsAutoLogin)
                GameManager.ForgetPrevUser();
            if (GameManager.Instance is { NeedsRestart: true })
            {
                // An earlier login failed partway. Restart to clear its state.
                GameManager.RestartAsCurrentUser();
                return;
            }
            ServerCaching.WWWClearCache();
            AnalyticsManager.Login(a_ScolaUser!, a_IsAutoLogin);
            // True means that the routine has taken over and will report later. False means that
            // nothing was started, so the error popup below is needed.
            if (LoadScolaUserExtendedData(new ScolaUserLoginState(a_ScolaUser!), OnScolaUserExtendedDataLoadingComplete))
                return;
            error = "Unable to load extended user data";
        }
        CloseLoadingScreen();
        UIPopup_GenericPopup.Instance?.Show2ButtonPopup("Login Error", error, "Okay", "Retry", ForgetUser, Retry, ForgetUser);

        void ForgetUser()
        {
            ScolaServerManager.SetCurrentUser(null);
            GameManager.ForgetPrevUser();
            UIPopup_MainMenu.Instance?.Open();
        }

        void Retry()
        {
            UIPopup_LoadingScreen.Instance?.Open();
            UIPopup_LoadingScreen.Instance?.SetText("Retrying login");
            // There may be no last attempt left, for example after a scene load. With the loading
            // screen closed again, OnFrame can count idle frames and open the main menu.
            if (!RetryLastAuthenticateScolaUserAttempt(OnLoginDefaultBehaviour))
                CloseLoadingScreen();
        }
    }

    /// <summary>
    /// Loads the user's data in parallel. The callback receives the user, or null on a timeout. If a request fails, an error
    /// popup is shown and the callback is not called.
    /// </summary>
    public bool LoadScolaUserExtendedData(ScolaUserLoginState? a_LoginStateObject, Action<ScolaUser?>? a_OnAttemptCompleteE)
    {
        // Rejects a null state, a state without a user, an empty user name and a missing callback
        // before it touches a load that is running.
        if (a_LoginStateObject is not { ScolaUser.userName: not "" } || a_OnAttemptCompleteE == null)
            return false;
        // One load routine runs at a time. The stopped one can no longer time out or call its
        // callback.
        s_ExtendedDataLoad?.Stop();
        s_ExtendedDataLoad = RoutineHost?.StartRoutine(LoadExtendedData(a_LoginStateObject, a_OnAttemptCompleteE));
        return true;
    }

    IEnumerator LoadExtendedData(ScolaUserLoginState a_State, Action<ScolaUser?> a_OnComplete)
    {
        ScolaUser user = a_State.ScolaUser;
        bool isChild = user.userType == ScolaUserType.child;

        void Fail(string a_What)
        {
            // Report only the first failure. Another may arrive after the player has retried.
            if (a_State.m_ErrorOccured)
                return;
            // The flag also ends the wait loop below, after which the routine stops without
            // calling a_OnComplete.
            a_State.m_ErrorOccured = true;
            ShowLoadErrorPopup("Load failure", $"Attempt to load {a_What} failed.{CHECK_CONNECTION}");
        }

        // Serves success and failure alike: a failed request passes an empty array, so the flag is
        // set and the wait can end.
        void SetGifts(ScolaGift[] a_Gifts)
        {
            Log.Info($"found [{a_Gifts.Length}] gifts!");
            user.SetGifts(a_Gifts);
            a_State.m_GiftsShowComplete = true;
        }

        if (isChild)
        {
            ScolaServerManager.GetParentOfChild(
                user,
                a_Parent =>
                {
                    user.SetParentScolaUser(a_Parent);
                    a_State.m_UserParentLoadComplete = true;
                },
                _ => Fail("linked parent")
            );
        }
        ScolaServerManager.GetUserProfile(
            user,
            user.id,
            (_, a_Response) =>
            {
                // This flag means answered, not succeeded. For a bad answer Fail sets
                // m_ErrorOccured in the same call, and that is checked before IsComplete once the
                // loop ends.
                a_State.m_UserProfileLoadComplete = true;
                if (a_Response is not ScolaServerResponse_GetUserProfile || user.profile == null)
                    Fail("user profile");
            }
        );
        ScolaServerManager.GetUserSettings(
            user.id,
            a_Settings =>
            {
                user.SetUserSettings(a_Settings);
                a_State.m_UserSettingsLoadComplete = true;
            },
            _ => Fail("user settings")
        );
        // A failure to load gifts does not block the login.
        ScolaServerManager.GiftsShow(user, SetGifts, _ => SetGifts([]));
        UIPopup_LoadingScreen.Instance?.Open();
        UIPopup_LoadingScreen.Instance?.SetText("Getting User Profile & Settings");

        double limit = Clock.Real + Constants.GAME_INITIALISATION_STEP_TIMEOUT_IN_SECONDS;
        // For a parent the first three flags are enough. A child with the same three waits on
        // until m_UserParentLoadComplete is set too.
        bool IsComplete() =>
            a_State is { m_UserProfileLoadComplete: true, m_UserSettingsLoadComplete: true, m_GiftsShowComplete: true }
            && (!isChild || a_State.m_UserParentLoadComplete);
        // Completion is tested before the clock, so data that arrives in the last frame still
        // counts.
        while (!IsComplete() && !a_State.m_ErrorOccured && Clock.Real <= limit)
            yield return null;

        if (a_State.m_ErrorOccured)
            yield break;
        if (IsComplete() && user is { profile: not null, settings: not null })
        {
            CloseLoadingScreen();
            AnalyticsManager.setFutureEventsUserDataTo(user);
            AnalyticsManager.SetUserProperty();
            a_OnComplete(user);
            yield break;
        }
        // Set before the popup, so that a request failing after the timeout finds it and Fail
        // shows no second popup.
        a_State.m_ErrorOccured = true;
        ShowLoadErrorPopup("Timed out", "Attempt to load user profile & settings timed out." + CHECK_CONNECTION);
        a_OnComplete(null);
    }

    /// <summary>
    /// The first button forgets the user and restarts the game. The second runs Initialise, which
    /// repeats the start-up sequence with the current user still set, so a child can be logged in
    /// again without choosing.
    /// </summary>
    void ShowLoadErrorPopup(
        string a_TitleText,
        string a_MessageText,
        string a_ButtonYesText = "Okay",
        string a_ButtonNoText = "Try Again!"
    )
    {
        CloseLoadingScreen();
        UIPopup_GenericPopup.Instance?.Show2ButtonPopup(
            a_TitleText,
            a_MessageText,
            a_ButtonYesText,
            a_ButtonNoText,
            ResetUserAndReturnToLoginScreen,
            Initialise,
            ResetUserAndReturnToLoginScreen
        );
    }

    /// <summary>
    /// The current user is cleared before the restart, because SignIn would otherwise find it and
    /// could log the same user in again.
    /// </summary>
    static void ResetUserAndReturnToLoginScreen()
    {
        ScolaServerManager.SetCurrentUser(null);
        GameManager.ForgetPrevUser();
        GameResetter.RestartGame();
    }

    void OnScolaUserExtendedDataLoadingComplete(ScolaUser? a_ScolaUser)
    {
        // The load routine can outlive this manager, so the manager may be gone by now. A null
        // user means that LoadExtendedData has already shown its timeout popup.
        if (!this.IsAlive() || a_ScolaUser == null)
        {
            Log.Error($"[{Owner.Name}] Failed to load extended user data");
            return;
        }
        // The profile has loaded, so the stored user can get its avatar.
        ScolaServerManager.UpdateUserInValueStore(a_ScolaUser);
        switch (a_ScolaUser.userType)
        {
            case ScolaUserType.child:
                // Must come before OnLoginSuccess_ChildUser, which reads the id from
                // GetCurrentUser without a null check.
                ScolaServerManager.SetCurrentUser(a_ScolaUser);
                OnLoginSuccess_ChildUser();
                break;
            case ScolaUserType.parent:
                ScolaServerManager.SetCurrentUser(a_ScolaUser);
                OnLoginSuccess_ParentUser();
                break;
            default:
                ShowLoadErrorPopup("Load failure", "Unknown account type." + CHECK_CONNECTION);
                break;
        }
    }

    /// <summary>Opens the parents' menu. Parents have no island, so saving is disabled.</summary>
    void OnLoginSuccess_ParentUser()
    {
        UIParentalMenu.Instance?.Open();
        ServerSaveDataManager.LocalPlayerInstance?.DisableSavingPermanently();
        ServerSaveDataManager.LocalPlayerInstance?.LoadNewGame();
        // A child's gifts start through LoadIntoGame. A parent does not get there, so they start
        // here.
        ProcessAllGifts();
        LoginToGameServerAsParent(ScolaServerManager.GetCurrentUser()!.id);
        if (UIPopup_GameNotifications.Instance is { } inbox)
            inbox.StartListeningForPushNotifications();
    }

    /// <summary>
    /// Unlike LogInToGameServer, this does not register LoadIntoGame, so no island opens after the
    /// login.
    /// </summary>
    static void LoginToGameServerAsParent(string a_UserID) =>
        GameManager.Instance?.LoginUser(a_UserID, ServerManager.DEFAULT_PASSWORD);

    void OnLoginSuccess_ChildUser() => LogInToGameServer(ScolaServerManager.GetCurrentUser()!.id);

    void LogInToGameServer(string a_UserID)
    {
        Log.Info($"LogInToGameServer({a_UserID})");
        UIPopup_LoadingScreen.Instance?.Open();
        UIPopup_LoadingScreen.Instance?.SetText("Waking up Pobbles");
        GameManager.Instance?.LoginUser(a_UserID, ServerManager.DEFAULT_PASSWORD);
        // LoadIntoGame reads progression points from the save to choose its greeting, so it has to
        // wait for the data.
        ServerSaveDataManager.LocalPlayerInstance?.FireOnDataLoadedOrNow(LoadIntoGame);
    }
}
