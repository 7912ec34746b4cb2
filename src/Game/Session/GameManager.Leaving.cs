using System.Collections;

namespace Pobbles.Game;

// Every way out of a session: the island is saved first, as the player who owns it, and then the game begins anew.
public sealed partial class GameManager
{
    public const string SWITCHING_USER_KEY = "isSwitchingUser";
    const string PREV_USER_KEY = "prevUser";
    const float LONGEST_WAIT_FOR_SAVING = 10;

    bool m_IsLeaving;

    /// <summary>On the way in or out, which leads somewhere by itself.</summary>
    public bool IsBusy => IsLoggingIn || m_IsLeaving;

    public static bool isSwitchingUser => LocalValueStore.HasKey(SWITCHING_USER_KEY);

    public void RestartGame() => GameResetter.RestartGame();

    /// <summary>Saves, does what ends this player's session, and restarts. Once it has begun there is no other way out.</summary>
    internal void Leave(Action? a_EndSession)
    {
        if (m_IsLeaving)
            return;
        m_IsLeaving = true;
        // A notice may come while a login is under way, or with the answer that ends it.
        MainMenuManager.WaitsForPlayer = IsLoggingIn || (IsSpoilt && m_Notice != null);
        m_Notice = null;
        StartRoutine(SaveAndLeave(a_EndSession));
    }

    IEnumerator SaveAndLeave(Action? a_EndSession)
    {
        if (ServerSaveDataManager.LocalPlayerInstance is { HasReceivedServerData: true } island)
        {
            if (!island.IsSavingDisabled)
                island.SaveImmediately(false);
            if (island.IsSaving)
            {
                UIPopup_LoadingScreen.Instance?.Open();
                UIPopup_LoadingScreen.Instance?.SetText("Saving your island");
                for (double end = Clock.Real + LONGEST_WAIT_FOR_SAVING; island.IsSaving && Clock.Real < end; )
                    yield return null;
            }
            // From here on somebody else may be the current user, who must not get this island.
            island.DisableSavingPermanently();
        }
        if (a_EndSession != null)
            Guard.Run(a_EndSession, this);
        GameResetter.Reset();
    }

    /// <summary>Tells everybody that the player has left. The learning platform's user stays current.</summary>
    public void LogOut()
    {
        m_PlaySessionSuspendedTrack?.Stop();
        InvasionScheduler.ClearInvasions();
        ScolaServerManager.UpdateUserInValueStore(ScolaServerManager.GetCurrentUser());
        ServerSaveDataManager.m_LocalPlayerOverrideBytes = null;
        if (ServerManager.m_CurrentUserID != "")
            ServerManager.UserLogout(null);
        (ServerManager.m_CurrentUserID, ServerManager.m_CurrentPassword) = ("", "");
        Action? left = m_OnUserLoggedOut;
        m_OnUserLoggedOut = null;
        left.Raise();
        AnalyticsManager.LogOut();
    }

    /// <summary>Goes on as another user, and back to this one at the next log-out, if that is wanted.</summary>
    public void switchToUser(ScolaUser a_User, bool a_ReturnAfterwards)
    {
        Log.Info($"switchToUser({a_User.userName},{a_ReturnAfterwards})");
        UIPopup_LoadingScreen.Instance?.Open();
        UIPopup_LoadingScreen.Instance?.SetText("Loading...");
        Leave(() =>
        {
            if (a_ReturnAfterwards && ScolaServerManager.GetCurrentUser() is { } user)
                RememberPrevUser(user);
            ScolaServerManager.SetCurrentUser(a_User);
            MarkSwitch();
        });
    }

    /// <summary>Begins anew and signs the current user in at once.</summary>
    internal static void RestartAsCurrentUser()
    {
        MarkSwitch();
        GameResetter.RestartGame();
    }

    static void MarkSwitch()
    {
        LocalValueStore.SetInt(SWITCHING_USER_KEY, 1);
        LocalValueStore.Save();
    }

    static void RememberPrevUser(ScolaUser a_User) =>
        SecureValueStore.SetString(
            PREV_USER_KEY,
            MiniJSON.jsonEncode(
                new Dictionary<string, object?>
                {
                    ["id"] = a_User.id,
                    ["name"] = a_User.userName,
                    ["email"] = a_User.email,
                    ["password"] = a_User.password,
                    ["userType"] = $"{(int)a_User.userType}",
                    ["login_method"] = $"{(int)a_User.LoginMethod}",
                }
            )!
        );

    public static ScolaUser? getPrevUser() =>
        MiniJSON.jsonDecode(SecureValueStore.GetString(PREV_USER_KEY)) is Dictionary<string, object?> user
            ? ScolaUser.FromJSON(user)
            : null;

    /// <summary>Whoever signs in or fails to do so comes back to nobody.</summary>
    internal static void ForgetPrevUser() => SecureValueStore.DeleteKey(PREV_USER_KEY);

    /// <summary>Goes back to the user from whom somebody switched to this one; false when there is none.</summary>
    public bool logoutToPreviousUser()
    {
        if (getPrevUser() is not { } user)
            return false;
        ForgetPrevUser();
        switchToUser(user, false);
        return true;
    }
}
