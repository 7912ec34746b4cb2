namespace Pobbles.Game;

/// <summary>Asks before it logs out; a child whose account no parent looks after is told to find one first.</summary>
public sealed class LogoutButton : Component
{
    SceneObject? m_Lock;

    static bool HasParent => ScolaServerManager.GetCurrentUser()?.Parent != null;

    protected override void OnEnabled() => updateLockedStatus();

    public void updateLockedStatus() => m_Lock.OrNone()?.SetActive(!HasParent);

    public void OnClicked()
    {
        ScolaUser? user = ScolaServerManager.GetCurrentUser();
        Log.Info($"Current User : {user?.userName}");
        if (HasParent || LinkParent == null || string.IsNullOrEmpty(user?.password))
        {
            UIPopup_GenericPopup.Instance?.Show2ButtonPopup(
                "Log Out?",
                "Are you sure you want to log out of this account?",
                "No",
                "Yes",
                null,
                LogOut
            );
            return;
        }
        UIPopup_GenericPopup.Instance?.Show2ButtonPopup(
            "Log Out Disabled",
            "You need to link to a parent account before this option is enabled.\n\nDo you wish to do it now?",
            "Yes",
            "No",
            LinkParent
        );
    }

    /// <summary>Opens the account screen where a parent is linked; that screen sets it.</summary>
    public static Action? LinkParent { get; set; }

    /// <summary>Back to the user who switched to this one, or to the main menu.</summary>
    public static void LogOut()
    {
        if (GameManager.Instance is not { } session)
        {
            ScolaServerManager.SetCurrentUser(null);
            GameResetter.RestartGame();
            return;
        }
        if (session.logoutToPreviousUser())
            return;
        session.Leave(() =>
        {
            session.LogOut();
            ScolaServerManager.SetCurrentUser(null);
        });
    }
}
