namespace Pobbles.Game;

/// <summary>The sea and the birds. They belong to the sounds of the world, and step back while a menu is open.</summary>
public sealed class Ambience : Component
{
    const float UNDER_MENUS = .5f,
        CHANGE_IN_A_SECOND = 1;

    AudioSource m_Ocean,
        m_Birds;
    float m_Share = 1;

    protected override void OnFrame()
    {
        if (AudioManager.Instance is not { } audio)
            return;
        float step = CHANGE_IN_A_SECOND * Clock.UnscaledDelta;
        m_Share = Math.Clamp(UIManager.Instance is { StackOccupied: true } ? UNDER_MENUS : 1, m_Share - step, m_Share + step);
        m_Ocean.Volume = m_Birds.Volume = m_Share * audio.SFXVolume;
        m_Ocean.Mute = m_Birds.Mute = audio.MuteSFX;
    }
}
