using System.Collections;

namespace Pobbles.Game;

// Logging out, switching users and restarting. Each saves the island while its owner is still the current user.
public sealed partial class GameManager
{
    const float SAVE_TIMEOUT_SECONDS = 10;

    /// <summary>
    /// For a server that has not answered yet. While another program locks the saved games, the local server refuses each request
    /// only after half a minute, one after the other.
    /// </summary>
    const float SILENT_SERVER_TIMEOUT_SECONDS = 90;

    /// <summary>The user to return to at the next log-out, set by <see cref="switchToUser"/>.</summary>
    static ScolaUser? s_PrevUser;

    bool m_IsLeaving;

    /// <summary>True while logging in or leaving. Both end by opening a scene or popup themselves.</summary>
    public bool IsBusy => IsLoggingIn || m_IsLeaving;

    /// <summary>True during a restart that logs the current user in without asking for anything.</summary>
    public static bool isSwitchingUser { get; internal set; }

    void IGameSession.ReturnToParentsMenu() => RestartAsCurrentUser();

    /// <summary>Saves, runs <paramref name="a_EndSession"/> and restarts the game. Calls after the first are ignored.</summary>
    internal void Leave(Action? a_EndSession)
    {
        if (m_IsLeaving)
            return;
        m_IsLeaving = true;
        // If the restart is caused by a failed or interrupted login, an automatic login could fail the same way forever.
        MainMenuManager.SkipNextAutoLogin = IsLoggingIn || (NeedsRestart && m_Notice != null);
        m_Notice = null;
        StartRoutine(SaveAndLeave(a_EndSession));
    }

    IEnumerator SaveAndLeave(Action? a_EndSession)
    {
        MessageOutbox? outbox = IsLoggedIn ? MessageOutbox.Instance : null;
        outbox?.Send();
        if (ServerSaveDataManager.LocalPlayerInstance is { HasReceivedServerData: true } island)
        {
            if (!island.IsSavingDisabled)
                island.SaveImmediately(false);
            for (double start = Clock.Real; island.IsSaving; )
            {
                string? fault = island.DiskFault;
                // Opens the loading screen again if a notice or a new scene has closed it.
                UIPopup_LoadingScreen.Wait(fault == null ? "Saving your island" : $"{fault}\n{KEEP_OPEN}");
                // Leaving while the disk refuses the save would lose what was played since then.
                if (fault != null)
                    start = Clock.Real;
                double timeout = island.IsUploading ? SILENT_SERVER_TIMEOUT_SECONDS : SAVE_TIMEOUT_SECONDS;
                if (Clock.Real >= start + timeout)
                    break;
                yield return null;
            }
            // The current user may change after this, and this island must not be saved to their account.
            island.DisableSavingPermanently();
        }
        // Logging out would overtake the records, because each request has its own connection.
        for (double end = Clock.Real + SAVE_TIMEOUT_SECONDS; outbox is { IsSending: true } && Clock.Real < end; )
            yield return null;
        if (a_EndSession != null)
            Guard.Run(a_EndSession, this);
        GameResetter.Reset();
    }

    /// <summary>
    /// Logs out of the game server and raises the log-out event. The learning platform's current user is unchanged.
    /// </summary>
    public void LogOut()
    {
        InvasionScheduler.ClearInvasions();
        MessagingManager.Instance?.SuspendMessaging = true;
        ScolaServerManager.UpdateUserInValueStore(ScolaServerManager.GetCurrentUser());
        ServerSaveDataManager.m_LocalPlayerOverrideBytes = null;
        if (ServerManager.m_CurrentUserID != "")
            ServerManager.UserLogout(null);
        ServerManager.m_CurrentUserID = "";
        ServerManager.m_CurrentPassword = "";
        Guard.RaiseOnce(ref m_OnUserLoggedOut);
        AnalyticsManager.LogOut();
    }

    /// <summary>
    /// Restarts as another user. With <paramref name="a_ReturnAfterwards"/>, the next log-out returns to the current user.
    /// </summary>
    public void switchToUser(ScolaUser a_User, bool a_ReturnAfterwards)
    {
        Log.Info($"switchToUser({a_User.userName},{a_ReturnAfterwards})");
        UIPopup_LoadingScreen.Instance?.Open();
        UIPopup_LoadingScreen.Instance?.SetText("Loading...");
        Leave(() =>
        {
            if (a_ReturnAfterwards && ScolaServerManager.GetCurrentUser() is { } user)
                s_PrevUser = user;
            ScolaServerManager.SetCurrentUser(a_User);
            isSwitchingUser = true;
        });
    }

    /// <summary>Restarts the game and logs the current user in, skipping the splash screens.</summary>
    internal static void RestartAsCurrentUser()
    {
        isSwitchingUser = true;
        GameResetter.RestartGame();
    }

    /// <summary>The user to whom the next log-out returns, if any.</summary>
    public static ScolaUser? getPrevUser() => s_PrevUser;

    /// <summary>Clears the user to return to. Called after a manual or failed login.</summary>
    internal static void ForgetPrevUser() => s_PrevUser = null;

    /// <summary>A parent may have changed the password of the child to return to.</summary>
    internal static void OnPasswordChanged(ScolaUser a_User)
    {
        if (s_PrevUser?.id == a_User.id)
            s_PrevUser.SetPassword(a_User.password);
    }

    /// <summary>Switches back to the user stored by <see cref="switchToUser"/>. Returns false if there is none.</summary>
    public bool logoutToPreviousUser()
    {
        if (s_PrevUser is not { } user)
            return false;
        ForgetPrevUser();
        switchToUser(user, false);
        return true;
    }
}
