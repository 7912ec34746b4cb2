namespace Pobbles.Game;

/// <summary>Explains something in the generic popup; a control of the same screen calls it.</summary>
public sealed class GenericTooltipPopup : Component
{
    [Authored]
    string m_PopupHeaderText = "",
        m_PopupMessageText = "",
        m_PopupButtonText = "";

    /// <summary>Two signs stand for a new line in the message: __NEWLINE__ and \n as it is typed.</summary>
    public void DisplayTooltip()
    {
        string message = m_PopupMessageText.Replace("__NEWLINE__", "\n").Replace("\\n", "\n");
        UIPopup_GenericPopup.Instance?.Show1ButtonPopup(m_PopupHeaderText, message, m_PopupButtonText);
    }
}
