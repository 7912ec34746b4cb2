/*
 * Logs in as a chain of callbacks. LoginUser stores the credentials and sends the request, and
 * OnUserLogin then fetches the profile of a child, while any other user is finished at that point.
 * An unknown account is created first, and OnUserCreated leads back to the login, so both paths
 * share one attempt counter. OnProfile makes the profile current, brings its name and email up to
 * date, raises the login event and hands over to ResolveSaveItem. A failure that is not retried
 * ends in OnLoginErrorOccured, which logs out and marks the manager as needing a restart.
 */
using Pobbles.GameNet;

namespace Pobbles.Game;

// Logs the learning platform's user in to the game server and fetches their profile.
public sealed partial class GameManager
{
    /// <summary>Limits the retries when the server keeps rejecting the login.</summary>
    const int MAX_LOGIN_ATTEMPTS = 10;

    /// <summary>
    /// Counts the logins sent since LoginUser, including those after a timeout or after creating an
    /// account.
    /// </summary>
    int m_LoginAttempts;

    /// <summary>True from the start of a login until the island has loaded or the login has failed.</summary>
    public bool IsLoggingIn { get; private set; }

    /// <summary>True if a login failed partway. Only a restart clears the state it left behind.</summary>
    public bool NeedsRestart { get; private set; }

    /// <summary>
    /// Starts a fresh series of attempts. The credentials must be set before SendLogin, which
    /// passes neither the ID nor the password itself.
    /// </summary>
    public void LoginUser(string a_UserID, string a_Password)
    {
        SetCredentials(a_UserID, a_Password);
        IsLoggingIn = true;
        m_LoginAttempts = 0;
        SendLogin();
    }

    /// <summary>
    /// Creates the account and, through OnUserCreated, goes on to log in with the same credentials.
    /// </summary>
    public void CreateUser(string a_UserID, string a_Email, string a_ScreenName, string a_Password)
    {
        SetCredentials(a_UserID, a_Password);
        ServerManager.UserCreate(a_ScreenName, a_Email, WhileAlive(OnUserCreated));
    }

    /// <summary>
    /// Holds the credentials for the whole chain: retries reuse them, RememberCredentials copies
    /// them to the device and LogOut clears them.
    /// </summary>
    static void SetCredentials(string a_UserID, string a_Password)
    {
        ServerManager.m_CurrentUserID = a_UserID;
        ServerManager.m_CurrentPassword = a_Password;
    }

    /// <summary>Wraps a callback so that it is skipped if a restart has destroyed this manager.</summary>
    Action<bool, ServerResponse> WhileAlive(Action<bool, ServerResponse> a_Callback) =>
        (a_Success, a_Response) =>
        {
            // Checked when the answer arrives, not when the request is sent, because the restart
            // can happen in between.
            if (this.IsAlive())
                a_Callback(a_Success, a_Response);
        };

    void SendLogin()
    {
        // The counter rises even when nothing is sent. Calls one to ten see 0 to 9 and send a
        // login; the eleventh sees 10 and gives up. This also ends a loop in which creating the
        // account and logging in keep failing in turn.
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
            // Saved before the profile arrives, so a user whose profile is not fetched is
            // remembered too.
            RememberCredentials();
            DeviceIDRegister.RequestDeviceToken(a_Token => ServerManager.DeviceRegister(a_Token, null));
            // Only a child goes on to fetch a profile. For anyone else the login ends here, and
            // since IsLoggedIn depends on the profile, this path does not make it true.
            if (ScolaServerManager.GetCurrentUser()?.userType == ScolaUserType.child)
                ServerManager.UserGetProfile(MyMaskedUserID, true, WhileAlive(OnProfile));
            else
                IsLoggingIn = false;
            return;
        }
        Log.Info($"Error trying to login to the server - Response was [{a_Response}].");
        switch (a_Response.ErrorCode)
        {
            // Retries at once, without a pause. Only the attempt limit in SendLogin stops it.
            case ServerManager.SERVER_ERROR_CODE_TIMEOUT:
                Log.Error("Server is offline or timed out, retrying...");
                SendLogin();
                break;
            case ServerManager.SERVER_ERROR_CODE_USER_NOT_FOUND:
                // The new account gets the full name alone. After the login that follows,
                // SyncProfile finds the difference and adds the user name.
                ServerManager.UserCreate(
                    ScolaServerManager.GetCurrentUser()?.profile?.fullName ?? "Guest User",
                    "",
                    WhileAlive(OnUserCreated)
                );
                break;
            default:
                Log.Error($"Some other error occurred. Error code [{a_Response.ErrorCode}]. Giving up logging in.");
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
        // Any failure but a timeout still tries to log in, and that answer decides what happens
        // next. If the account is still not found, OnUserLogin tries to create it again, within
        // the attempt limit.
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
        // A successful answer without a profile in its list counts as a failure too.
        if (!a_Success || a_Response.m_Response.payloadUserProfileResp?.userName.FirstOrDefault() is not { } profile)
        {
            Log.Warning($"Failed to get my user profile! Response was [{a_Response}]. Giving up...");
            OnLoginErrorOccured();
            return;
        }
        RememberCredentials();
        SavedEmailAddress = profile.email;
        Log.Info($"User [{profile.screenName}] logged in successfully! Saving details for next time.");
        // From here on IsLoggedIn is true. It has to precede the login event, so that handlers see
        // the new profile and not the one stored on the device.
        CurrentUserProfile = profile;
        SyncProfile(profile);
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
        // IsLoggingIn stays true here, because the login only counts as finished once the island
        // has loaded.
        ResolveSaveItem();
    }

    static void RememberCredentials()
    {
        SavedUserID = ServerManager.m_CurrentUserID;
        SavedPassword = ServerManager.m_CurrentPassword;
    }

    /// <summary>
    /// Updates the game server's profile to match the learning platform's. The screen name holds both the full name and the
    /// user name.
    /// </summary>
    void SyncProfile(UserProfile a_Profile)
    {
        // Without a user, or without that user's profile, there is no name to compare. The login
        // goes on with the server's profile as it is.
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
        a_Profile.screenName = name;
        a_Profile.email = user.email;
        // The object is the one OnProfile has already made current, but assigning it again runs
        // the setter, which writes the changed name and email to the device.
        CurrentUserProfile = a_Profile;
        ServerManager.UserUpdate(name, user.email, ServerManager.DEFAULT_PASSWORD, null);
    }

    /// <summary>Abandons the login, shows an error and returns to the main menu.</summary>
    public void OnLoginErrorOccured()
    {
        IsLoggingIn = false;
        // If a notice is also waiting for an answer, Leave uses this to skip the next automatic
        // login.
        NeedsRestart = true;
        m_GameContentDownload?.Stop();
        UIPopup_LoadingScreen.Instance?.Close();
        // A fatal notice already explains the failure, and its buttons restart the game.
        if (m_Notice == null)
        {
            UIPopup_GenericPopup.Instance?.Show1ButtonPopup(
                "Error",
                "An error occurred logging in. Please try again",
                "Okay",
                OpenMainMenu,
                OpenMainMenu
            );
        }

        // Clears the credentials held by ServerManager, so another attempt has to begin with
        // LoginUser. LogOut itself does not touch the details saved on the device.
        LogOut();

        static void OpenMainMenu() => UIPopup_MainMenu.Instance?.Open();
    }
}
