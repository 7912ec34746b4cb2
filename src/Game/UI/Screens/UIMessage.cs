namespace Pobbles.Game;

/// <summary>A box with a heading and a message, hidden if either is empty. Each sentence starts on a new line.</summary>
public sealed class UIMessage : Component
{
    SceneObject m_Root;
    Text? m_HeaderText,
        m_MessageText;

    public bool Active => m_Root.ActiveSelf;

    public void SetText(string? a_HeaderText, string? a_MessageText)
    {
        m_Root.SetActive(!string.IsNullOrEmpty(a_HeaderText) && !string.IsNullOrEmpty(a_MessageText));
        if (!Active)
            return;
        if (m_HeaderText != null)
            m_HeaderText.Value = a_HeaderText!;
        if (m_MessageText != null)
            m_MessageText.Value = a_MessageText!.Replace(". ", ".").Replace(".", ".\n");
    }

    public void ClearText() => SetText(null, null);
}
