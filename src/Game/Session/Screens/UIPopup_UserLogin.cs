namespace Pobbles.Game;

/// <summary>Signs in somebody who has an account.</summary>
public sealed class UIPopup_UserLogin : UIPopup<UIPopup_UserLogin>
{
    public override void Open() => m_UIGroup.Open();
    public override void Close() => m_UIGroup.Close();

    public void Open(LoginResult a_OnLoginResultE) => Open();
    public void OpenAtSyncQuentaConnectPasswordScreen(string a_UserName, LoginResult a_OnLoginResultE) => Open();
}
