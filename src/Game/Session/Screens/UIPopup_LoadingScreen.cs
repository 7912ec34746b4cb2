namespace Pobbles.Game;

/// <summary>One line of text for everything that takes a moment.</summary>
public sealed class UIPopup_LoadingScreen : UIPopup<UIPopup_LoadingScreen>
{
    Text? m_LoadingScreen_ContentText;

    public override void Open() => m_UIGroup.Open();
    public override void Close() => m_UIGroup.Close();

    /// <summary>Also while the screen is closed: it then shows with the next opening.</summary>
    public void SetText(string? a_Message)
    {
        if (m_LoadingScreen_ContentText != null) m_LoadingScreen_ContentText.Value = a_Message ?? "";
    }
}
