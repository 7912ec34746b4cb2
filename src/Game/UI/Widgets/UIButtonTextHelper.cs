namespace Pobbles.Game;

/// <summary>Further words on a key: they have the colour of its label, and grow pale with it when the key is switched off.</summary>
[Requires(typeof(Text))]
public sealed class UIButtonTextHelper : Component
{
    const float SMALLEST = 11;

    /// <summary>Shrinks what is too long for its place.</summary>
    [Authored]
    bool m_BestFitText;
    (string Colour, bool Interactable)? m_Dressed;

    protected override void OnEnabled() => UpdateLayout();

    protected override void OnFrame() => UpdateLayout();

    public void UpdateLayout()
    {
        if (Owner.Above<Button>() is not { } key || m_Dressed == (key.Colour, key.Interactable))
            return;
        m_Dressed = (key.Colour, key.Interactable);
        Text text = Get<Text>()!;
        text.Colour = (key.Interactable ? key.Colour : "Disabled") + ".text";
        if (m_BestFitText)
            text.Least = SMALLEST;
    }
}
