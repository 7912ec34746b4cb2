namespace Pobbles.Game;

/// <summary>Asks for confirmation and logs out. A child without a linked parent is asked to link one first.</summary>
public sealed class LogoutButton : Component
{
    /// <summary>Shown over the button of a child without a linked parent.</summary>
    SceneObject m_Lock;

    static bool HasParent => ScolaServerManager.GetCurrentUser()?.Parent != null;

    protected override void OnEnabled() => updateLockedStatus();

    public void updateLockedStatus() => m_Lock.SetActive(!HasParent);

    public void OnClicked()
    {
        ScolaUser? user = ScolaServerManager.GetCurrentUser();
        Log.Info($"Current User : {user?.userName}");
        if (HasParent || string.IsNullOrEmpty(user?.password))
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
            UIPopup_AccountManagement.Instance!.ViewProfile_OnClickedLinkParent
        );
    }

    /// <summary>Logs out, returning to the previous user after a user switch and to the main menu otherwise.</summary>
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
