namespace Pobbles.Game;

public enum ButtonColor
{
    Blue,
    Green,
    Red,
}

/// <summary>A button of the generic popup. Its text and callback can be set only once.</summary>
public sealed class UIContent_GenericButton : UIContent
{
    Button Button => Get<Button>()!;
    bool m_Initialised;

    public event Action? m_OnClickedCallback;

    /// <summary>Returns false and changes nothing if already initialised, or if the text or the callback is missing.</summary>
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

    /// <summary>Has no effect before <see cref="Initialise"/>.</summary>
    public void SetDefaultButtonColour(ButtonColor a_ButtonColor)
    {
        if (m_Initialised && Enum.IsDefined(a_ButtonColor))
            Button.Colour = a_ButtonColor.ToString();
    }

    void OnButtonPressed() => m_OnClickedCallback.Raise();
}
