namespace Pobbles.Game;

/// <summary>For a child who is not signed in: play as somebody whom the device knows, or as somebody new.</summary>
public sealed class UIPopup_MainMenu : UIPopup<UIPopup_MainMenu>
{
    public override void Open() => m_UIGroup.Open();
    public override void Close() => m_UIGroup.Close();

    public void MainScreen_OnLoginExistingUserClicked()
    {
        Close();
        UIPopup_UserLogin.Instance?.Open(MainScreen_OnLoginResult);
    }

    /// <summary>Goes on with the user, or comes back.</summary>
    public void MainScreen_OnLoginResult(ScolaUser? a_ScolaUser, bool a_RememberUser, bool a_IsAutoLogin, string? a_Error)
    {
        if (a_ScolaUser != null && string.IsNullOrEmpty(a_Error)) MainMenuManager.Instance?.OnLoginDefaultBehaviour(a_ScolaUser, a_RememberUser, a_IsAutoLogin, a_Error);
        else Open();
    }
}
