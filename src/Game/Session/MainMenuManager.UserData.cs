using System.Collections;

namespace Pobbles.Game;

// What follows a login: profile, settings, presents and parent of the user, and then the way on for children and parents.
public sealed partial class MainMenuManager
{
    const string CHECK_CONNECTION = "\n\nPlease check your internet connection and try again.";

    /// <summary>Each object that came from a login is let in once.</summary>
    readonly HashSet<ScolaUser> m_UsersLoggingIn = [];

    /// <summary>Where every login ends: the user goes on into the game, or hears what is wrong.</summary>
    public void OnLoginDefaultBehaviour(ScolaUser? a_ScolaUser, bool a_RememberUser, bool a_IsAutoLogin, string? a_ErrorMessage)
    {
        if (a_ScolaUser != null)
            ScolaServerManager.SetCurrentUser(a_ScolaUser);
        string? trouble =
            !string.IsNullOrEmpty(a_ErrorMessage) ? "Unable to login for the following reason:\n\n" + a_ErrorMessage
            : a_ScolaUser == null ? "Unable to load Quenta Connect user data"
            : !m_UsersLoggingIn.Add(a_ScolaUser) ? "The supplied information does not match Quenta Connect user data"
            : null;
        if (trouble == null)
        {
            if (a_RememberUser)
                ScolaServerManager.SaveUserToValueStore(a_ScolaUser);
            else
                ScolaServerManager.RemoveUserFromValueStore(a_ScolaUser!.id);
            if (!a_IsAutoLogin)
                GameManager.ForgetPrevUser();
            if (GameManager.Instance is { IsSpoilt: true })
            {
                // An earlier login failed half-way; this one begins with nothing of it left.
                GameManager.RestartAsCurrentUser();
                return;
            }
            ServerCaching.WWWClearCache();
            AnalyticsManager.Login(a_ScolaUser!, a_IsAutoLogin);
            if (LoadScolaUserExtendedData(new ScolaUserLoginState(a_ScolaUser!), OnScolaUserExtendedDataLoadingComplete))
                return;
            trouble = "Unable to load extended user data";
        }
        CloseLoadingScreen();
        UIPopup_GenericPopup.Instance?.Show2ButtonPopup("Login Error", trouble, "Okay", "Retry", ForgetUser, Retry, ForgetUser);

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
            if (!RetryLastAuthenticateScolaUserAttempt(OnLoginDefaultBehaviour))
                CloseLoadingScreen();
        }
    }

    /// <summary>Loads everything at once. The callback gets the user, or nothing when the time is over; a failure tells the child itself.</summary>
    public bool LoadScolaUserExtendedData(ScolaUserLoginState? a_LoginStateObject, Action<ScolaUser?>? a_OnAttemptCompleteE)
    {
        if (a_LoginStateObject is not { ScolaUser.userName: not "" } || a_OnAttemptCompleteE == null)
            return false;
        s_ExtendedDataLoad?.Stop();
        s_ExtendedDataLoad = Hub?.StartRoutine(LoadExtendedData(a_LoginStateObject, a_OnAttemptCompleteE));
        return true;
    }

    IEnumerator LoadExtendedData(ScolaUserLoginState a_State, Action<ScolaUser?> a_OnComplete)
    {
        ScolaUser user = a_State.ScolaUser;
        bool isChild = user.userType == ScolaUserType.child;

        void Fail(string a_What)
        {
            // A second failure may come long after the child has tried again.
            if (a_State.m_ErrorOccured)
                return;
            a_State.m_ErrorOccured = true;
            ShowLoadErrorPopup("Load failure", $"Attempt to load {a_What} failed.{CHECK_CONNECTION}");
        }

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
        // Whoever cannot have presents today can play all the same.
        ScolaServerManager.GiftsShow(user, SetGifts, _ => SetGifts([]));
        UIPopup_LoadingScreen.Instance?.Open();
        UIPopup_LoadingScreen.Instance?.SetText("Getting User Profile & Settings");

        DateTime limit = Clock.LocalTime.AddSeconds(Constants.GAME_INITIALISATION_STEP_TIMEOUT_IN_SECONDS);
        bool IsComplete() =>
            a_State is { m_UserProfileLoadComplete: true, m_UserSettingsLoadComplete: true, m_GiftsShowComplete: true }
            && (!isChild || a_State.m_UserParentLoadComplete);
        while (!IsComplete() && !a_State.m_ErrorOccured && Clock.LocalTime <= limit)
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
        a_State.m_ErrorOccured = true;
        ShowLoadErrorPopup("Timed out", "Attempt to load user profile & settings timed out." + CHECK_CONNECTION);
        a_OnComplete(null);
    }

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

    static void ResetUserAndReturnToLoginScreen()
    {
        ScolaServerManager.SetCurrentUser(null);
        GameManager.ForgetPrevUser();
        GameResetter.RestartGame();
    }

    void OnScolaUserExtendedDataLoadingComplete(ScolaUser? a_ScolaUser)
    {
        if (!this.IsAlive() || a_ScolaUser == null)
        {
            Log.Error($"[{Owner.Name}] Failed to load extended user data");
            return;
        }
        // Now its picture is known.
        ScolaServerManager.UpdateUserInValueStore(a_ScolaUser);
        switch (a_ScolaUser.userType)
        {
            case ScolaUserType.child:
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

    /// <summary>Parents have no island: they look after their children's.</summary>
    void OnLoginSuccess_ParentUser()
    {
        UIParentalMenu.Instance?.Open();
        ServerSaveDataManager.LocalPlayerInstance?.DisableSavingPermanently();
        ServerSaveDataManager.LocalPlayerInstance?.LoadNewGame();
        ProcessAllGifts();
        LoginToGameServerAsParent(ScolaServerManager.GetCurrentUser()!.id);
    }

    static void LoginToGameServerAsParent(string a_UserID) =>
        GameManager.Instance?.LoginUser(a_UserID, ServerManager.DEFAULT_PASSWORD);

    void OnLoginSuccess_ChildUser() => LogInToGameServer(ScolaServerManager.GetCurrentUser()!.id);

    void LogInToGameServer(string a_UserID)
    {
        Log.Info($"LogInToGameServer({a_UserID})");
        UIPopup_LoadingScreen.Instance?.Open();
        UIPopup_LoadingScreen.Instance?.SetText("Waking up Pobbles");
        GameManager.Instance?.LoginUser(a_UserID, ServerManager.DEFAULT_PASSWORD);
        ServerSaveDataManager.LocalPlayerInstance?.FireOnDataLoadedOrNow(LoadIntoGame);
    }
}
