namespace Pobbles.Game;

/// <summary>Makes an account for a new child and signs it in.</summary>
public sealed class UIPopup_NewUser : UIPopup<UIPopup_NewUser>
{
    public override void Open() => m_UIGroup.Open();
    public override void Close() => m_UIGroup.Close();
}
