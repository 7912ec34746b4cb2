namespace Pobbles.Game;

/// <summary>
/// Keeps an extra text on a button in the same colour as the button's label, including when the button is disabled.
/// </summary>
[Requires(typeof(Text))]
public sealed class UIButtonTextHelper : Component
{
    const float MIN_FONT_SIZE = 11;

    /// <summary>Shrinks the text if it does not fit.</summary>
    [Authored]
    bool m_BestFitText;
    (string Colour, bool Interactable)? m_AppliedState;

    protected override void OnEnabled() => UpdateLayout();

    protected override void OnFrame() => UpdateLayout();

    public void UpdateLayout()
    {
        if (Owner.Above<Button>() is not { } button || m_AppliedState == (button.Colour, button.Interactable))
            return;
        m_AppliedState = (button.Colour, button.Interactable);
        Text text = Get<Text>()!;
        text.Colour = (button.Interactable ? button.Colour : "Disabled") + ".text";
        if (m_BestFitText)
            text.Least = MIN_FONT_SIZE;
    }
}
