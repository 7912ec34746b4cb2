using System.Collections;

namespace Pobbles.Game;

public sealed partial class AudioManager
{
    Routine? m_BGMVolumeFadeRoutine;

    /// <summary>The target of the last fade, as a fraction of the music volume.</summary>
    public float m_GlobalBGMVolumeMultiplier { get; private set; } = 1;

    public void PlayMenuMusic() => PlayMusic("MainMenu");

    public void PlayInvasionMusic() => PlayMusic("Invasion");

    /// <summary>Stops the music if the era has none.</summary>
    public void PlayMusicForEra(Era a_Era) =>
        PlayMusic(
            a_Era switch
            {
                Era.StoneAge => "StoneAge",
                Era.BronzeAge => "BronzeAge",
                Era.RenaissanceAge => "Renaissance",
                Era.DynastyAge => "DynastyAge",
                _ => "",
            }
        );

    public void PlayMusicForMiniGame(MiniGameType a_MiniGameType) => PlayMusic($"MiniGame{(int)a_MiniGameType:00}");

    /// <summary>Loops a clip from its start at the given volume, cancelling any fade. Null stops the music.</summary>
    public void PlayMusicClip(AudioClip? a_Clip, float a_Volume)
    {
        StopMusic();
        if (a_Clip == null)
            return;
        m_BGMVolumeFadeRoutine?.Stop();
        MusicSource.Volume = a_Volume;
        MusicSource.Clip = a_Clip;
        MusicSource.Loop = true;
        MusicSource.Play();
    }

    public void StopMusic() => MusicSource.Stop();

    /// <summary>
    /// Fades to a fraction of the music volume. The duration in seconds applies to a fade over the whole range from 0 to 1; a
    /// smaller change takes proportionally longer.
    /// </summary>
    public void FadeMusicVolume(float a_fTargetVolume, float a_fDuration)
    {
        m_GlobalBGMVolumeMultiplier = Math.Clamp(a_fTargetVolume, 0, 1);
        float target = m_GlobalBGMVolumeMultiplier * m_MusicVolume;
        m_BGMVolumeFadeRoutine?.Stop();
        if (a_fDuration < .01f || !MusicSource.IsPlaying)
            MusicSource.Volume = target;
        else
            m_BGMVolumeFadeRoutine = StartRoutine(Fade(target, a_fDuration));
    }

    void PlayMusic(string a_Name) => PlayMusicClip(AudioClip.Find(a_Name), 1);

    IEnumerator Fade(float a_Target, float a_Duration)
    {
        float start = MusicSource.Volume;
        float speed = Math.Abs(a_Target - start) / a_Duration;
        for (float progress = 0; progress < 1 && speed > 0; progress += Clock.Delta * speed)
        {
            MusicSource.Volume = float.Lerp(start, a_Target, progress);
            yield return null;
        }
        MusicSource.Volume = a_Target;
    }
}
