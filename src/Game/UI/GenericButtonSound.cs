namespace Pobbles.Game;

/// <summary>
/// Plays the press, release and cancel (released outside) sounds for all buttons, toggles, drop-downs and text fields in a scene.
/// Keys of the on-screen keyboard play a single key sound instead.
/// </summary>
public sealed class GenericButtonSound : Component
{
    [Authored]
    bool m_PlayButtonDownSound = true,
        m_PlayButtonUpSound = true;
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
        m_Pressed =
            a_Contact.Under is Button or Toggle or DropDown or TextField && a_Contact.Under.Interactable ? a_Contact.Under : null;
        if (m_Pressed?.Owner.Above<SoftKeyboard>() != null)
        {
            m_Pressed = null;
            AudioManager.Instance?.PlayUIKeyboardKeySound();
        }
        else if (m_Pressed != null && m_PlayButtonDownSound)
        {
            AudioManager.Instance?.PlayUIButtonDownSound();
        }
    }

    void Release(Contact a_Contact)
    {
        Control? pressed = m_Pressed;
        m_Pressed = null;
        if (pressed == null || !m_PlayButtonUpSound)
            return;
        if (a_Contact.Under == pressed)
            AudioManager.Instance?.PlayUIButtonUpSound();
        else if (SceneInputManager.Instance is not { IsCurrentlyDoingInput: true })
            AudioManager.Instance?.PlayUIButtonUpCancelSound();
    }
}
