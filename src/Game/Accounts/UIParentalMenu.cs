namespace Pobbles.Game;

/// <summary>The menu in which parents manage their children's accounts.</summary>
public sealed class UIParentalMenu : UIPopup<UIParentalMenu>
{
    public override void Open() => m_UIGroup.Open();

    public override void Close() => m_UIGroup.Close();

    void OnLogOutClicked() => LogoutButton.LogOut();
}
