using Pobbles.GameNet;

namespace Pobbles.Game;

// From the learning platform's user to its profile on the game server. The island is fetched next.
public sealed partial class GameManager
{
    /// <summary>A server that refuses everything is not asked for ever.</summary>
    const int MAX_LOGIN_ATTEMPTS = 10;

    int m_LoginAttempts;

    /// <summary>From the login until the player is on an island or hears why not.</summary>
    public bool IsLoggingIn { get; private set; }

    /// <summary>A login failed half-way. What it has left behind is gone only after a restart.</summary>
    public bool IsSpoilt { get; private set; }

    public void LoginUser(string a_UserID, string a_Password)
    {
        (ServerManager.m_CurrentUserID, ServerManager.m_CurrentPassword) = (a_UserID, a_Password);
        (IsLoggingIn, m_LoginAttempts) = (true, 0);
        SendLogin();
    }

    public void CreateUser(string a_UserID, string a_Email, string a_ScreenName, string a_Password)
    {
        (ServerManager.m_CurrentUserID, ServerManager.m_CurrentPassword) = (a_UserID, a_Password);
        ServerManager.UserCreate(a_ScreenName, a_Email, WhileAlive(OnUserCreated));
    }

    /// <summary>An answer that arrives after a restart belongs to nobody.</summary>
    Action<bool, ServerResponse> WhileAlive(Action<bool, ServerResponse> a_Callback) =>
        (a_Success, a_Response) =>
        {
            if (this.IsAlive())
                a_Callback(a_Success, a_Response);
        };

    void SendLogin()
    {
        if (m_LoginAttempts++ < MAX_LOGIN_ATTEMPTS)
            ServerManager.UserLogin(false, false, false, false, false, UserLoginType.Realtime, "", WhileAlive(OnUserLogin));
        else
            OnLoginErrorOccured();
    }

    void OnUserLogin(bool a_Success, ServerResponse a_Response)
    {
        if (a_Success)
        {
            Log.Info($"User logged in successfully! Going to get my profile now. Response: [{a_Response}].");
            MyMaskedUserID = a_Response.m_Response.payloadUserLoginResp?.maskedUserId ?? "";
            RememberCredentials();
            if (ScolaServerManager.GetCurrentUser()?.userType == ScolaUserType.child)
                ServerManager.UserGetProfile(MyMaskedUserID, true, WhileAlive(OnProfile));
            else
                IsLoggingIn = false;
            return;
        }
        Log.Info($"Error trying to login to the server - Response was [{a_Response}].");
        switch (a_Response.ErrorCode)
        {
            case ServerManager.SERVER_ERROR_CODE_TIMEOUT:
                Log.Error("Server is offline or timed out, retrying...");
                SendLogin();
                break;
            case ServerManager.SERVER_ERROR_CODE_USER_NOT_FOUND:
                ServerManager.UserCreate(
                    ScolaServerManager.GetCurrentUser()?.profile?.fullName ?? "Guest User",
                    "",
                    WhileAlive(OnUserCreated)
                );
                break;
            default:
                Log.Error($"Some other error occured. Error code [{a_Response.ErrorCode}]. Giving up logging in.");
                OnLoginErrorOccured();
                break;
        }
    }

    void OnUserCreated(bool a_Success, ServerResponse a_Response)
    {
        if (a_Success)
            Log.Info("Created a new user successfully! Now trying to log-in...");
        else
            Log.Warning($"Failed to create a new user! Response was [{a_Response}].");
        if (a_Success || a_Response.ErrorCode != ServerManager.SERVER_ERROR_CODE_TIMEOUT)
        {
            SendLogin();
            return;
        }
        Log.Error("Failed to create a new user - giving up.");
        OnLoginErrorOccured();
    }

    void OnProfile(bool a_Success, ServerResponse a_Response)
    {
        if (!a_Success || a_Response.m_Response.payloadUserProfileResp?.userName.FirstOrDefault() is not { } profile)
        {
            Log.Warning($"Failed to get my user profile! Response was [{a_Response}]. Giving up...");
            OnLoginErrorOccured();
            return;
        }
        RememberCredentials();
        SavedEmailAddress = profile.email;
        Log.Info($"User [{profile.screenName}] logged in successfully! Saving details for next time.");
        CurrentUserProfile = profile;
        AlignProfile(profile);
        m_LastActiveDateTime = ServerManager.GetEstimatedServerTimeNow();
        if (ScolaServerManager.GetCurrentUser() is { } user)
        {
            ServerManager.UserPlatformSubmit(
                new UserPlatform
                {
                    platform = Constants.SERVER_PLATFORM_KQ_LMS,
                    nativePlatformId = user.id,
                    metadata = "",
                },
                false,
                null
            );
        }
        OnUserLoggedIn.Raise();
        ResolveSaveItem();
    }

    static void RememberCredentials() =>
        (SavedUserID, SavedPassword) = (ServerManager.m_CurrentUserID, ServerManager.m_CurrentPassword);

    /// <summary>The game server knows a player as the learning platform does: by full name and user name, in one text.</summary>
    void AlignProfile(UserProfile a_Profile)
    {
        if (ScolaServerManager.GetCurrentUser() is not { profile: { } person } user)
        {
            Log.Error("Scola Server Manager -> Current User is null!");
            return;
        }
        string name = person.fullName;
        HelperFunctions.SetSplitValue(ref name, user.userName, 1);
        if (a_Profile.screenName == name && (a_Profile.email ?? "") == user.email)
            return;
        Log.Info("Your screen name and/or Email doesn't match your SCOLA Server Full name! Updating your PLX profile now.");
        (a_Profile.screenName, a_Profile.email) = (name, user.email);
        CurrentUserProfile = a_Profile;
        ServerManager.UserUpdate(name, user.email, ServerManager.DEFAULT_PASSWORD, null);
    }

    /// <summary>The player hears of it and can begin again from the main menu.</summary>
    public void OnLoginErrorOccured()
    {
        (IsLoggingIn, IsSpoilt) = (false, true);
        m_GameContentDownload?.Stop();
        UIPopup_LoadingScreen.Instance?.Close();
        // A notice has said why already, and its keys begin the game anew.
        if (m_Notice == null)
        {
            UIPopup_GenericPopup.Instance?.Show1ButtonPopup(
                "Error",
                "An error occured logging in. Please try again",
                "OK",
                OpenMainMenu,
                OpenMainMenu
            );
        }

        LogOut();

        static void OpenMainMenu() => UIPopup_MainMenu.Instance?.Open();
    }
}
