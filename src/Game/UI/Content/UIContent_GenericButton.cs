namespace Pobbles.Game;

public enum ButtonColor
{
    Blue,
    Green,
    Red,
}

/// <summary>A key that is told once what it says and does: those of the generic popup.</summary>
public sealed class UIContent_GenericButton : UIContent
{
    Button Button => Get<Button>()!;
    bool m_Initialised;

    public event Action? m_OnClickedCallback;

    /// <summary>False, and unchanged, when it was told already, or when the text or the callback is missing.</summary>
    public bool Initialise(string? a_ButtonText, Action? a_Callback, ButtonColor a_ButtonColor)
    {
        if (m_Initialised || string.IsNullOrEmpty(a_ButtonText) || a_Callback == null)
            return false;
        m_Initialised = true;
        m_OnClickedCallback = a_Callback;
        Button.Text = a_ButtonText;
        SetDefaultButtonColour(a_ButtonColor);
        return true;
    }

    /// <summary>Before it was told what it says, it keeps the colour of its file.</summary>
    public void SetDefaultButtonColour(ButtonColor a_ButtonColor)
    {
        if (m_Initialised && Enum.IsDefined(a_ButtonColor))
            Button.Colour = a_ButtonColor.ToString();
    }

    void OnButtonPressed() => m_OnClickedCallback.Raise();
}
