namespace Pobbles.Game;

/// <summary>Gives all keys of a scene their sounds: down, up, and another one when the finger left the key before.</summary>
public sealed class GenericButtonSound : Component
{
    Control? m_Pressed;

    protected override void OnEnabled()
    {
        Interface.PressedAnywhere += Press;
        Interface.ReleasedAnywhere += Release;
    }

    protected override void OnDisabled()
    {
        Interface.PressedAnywhere -= Press;
        Interface.ReleasedAnywhere -= Release;
    }

    void Press(Contact a_Contact)
    {
        m_Pressed = a_Contact.Under is Button or Toggle or DropDown && a_Contact.Under.Interactable ? a_Contact.Under : null;
        if (m_Pressed != null) AudioManager.Instance?.PlayUIButtonDownSound();
    }

    void Release(Contact a_Contact)
    {
        if (m_Pressed == null) return;
        if (a_Contact.Under == m_Pressed) AudioManager.Instance?.PlayUIButtonUpSound();
        else AudioManager.Instance?.PlayUIButtonUpCancelSound();
        m_Pressed = null;
    }
}
