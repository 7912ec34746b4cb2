namespace Pobbles.Game;

/// <summary>
/// Sets the volume of the ocean and bird sounds: it follows the effects volume and is lowered while a menu is open.
/// </summary>
public sealed class Ambience : Component
{
    const float VOLUME_UNDER_MENUS = .5f,
        VOLUME_CHANGE_PER_SECOND = 1;

    AudioSource m_Ocean,
        m_Birds;
    float m_VolumeFactor = 1;

    protected override void OnFrame()
    {
        if (AudioManager.Instance is not { } audio)
            return;
        float step = VOLUME_CHANGE_PER_SECOND * Clock.UnscaledDelta;
        m_VolumeFactor = Math.Clamp(
            UIManager.Instance is { StackOccupied: true } ? VOLUME_UNDER_MENUS : 1,
            m_VolumeFactor - step,
            m_VolumeFactor + step
        );
        m_Ocean.Volume = m_Birds.Volume = m_VolumeFactor * audio.SFXVolume;
        m_Ocean.Mute = m_Birds.Mute = audio.MuteSFX;
    }
}
