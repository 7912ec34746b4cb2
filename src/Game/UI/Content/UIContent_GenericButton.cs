namespace Pobbles.Game;

public enum ButtonColor { Blue, Green, Red }

/// <summary>A key that is told once what it says and does: those of the generic popup.</summary>
public sealed class UIContent_GenericButton : UIContent
{
    Action? m_OnClickedCallback;

    /// <summary>False, and unchanged, when it was told already, or when the text or the callback is missing.</summary>
    public bool Initialise(string? a_ButtonText, Action? a_Callback, ButtonColor a_ButtonColor)
    {
        if (m_OnClickedCallback != null || string.IsNullOrEmpty(a_ButtonText) || a_Callback == null) return false;
        var button = Get<Button>()!;
        button.Text = a_ButtonText;
        button.Colour = a_ButtonColor.ToString();
        m_OnClickedCallback = a_Callback;
        return true;
    }

    void OnButtonPressed() => m_OnClickedCallback?.Invoke();
}
