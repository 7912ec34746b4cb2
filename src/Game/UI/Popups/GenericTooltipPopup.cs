namespace Pobbles.Game;

/// <summary>Shows a help text in the generic popup. Bind a control's click to <see cref="DisplayTooltip"/>.</summary>
public sealed class GenericTooltipPopup : Component
{
    [Authored]
    string m_PopupHeaderText = "",
        m_PopupMessageText = "",
        m_PopupButtonText = "";

    /// <summary>In the message, __NEWLINE__ and a literal \n both become line breaks.</summary>
    public void DisplayTooltip()
    {
        string message = m_PopupMessageText.Replace("__NEWLINE__", "\n").Replace("\\n", "\n");
        UIPopup_GenericPopup.Instance?.Show1ButtonPopup(m_PopupHeaderText, message, m_PopupButtonText);
    }
}
