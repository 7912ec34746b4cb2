using System.Collections;

namespace Pobbles.Game;

public sealed partial class AudioManager
{
    const int ROUNDS_BEFORE_REST = 2;
    const float REST_SECONDS = 40;

    Routine? m_BGMVolumeFadeRoutine;
    Routine? m_RestRoutine;

    /// <summary>The target of the last fade, as a fraction of the music volume.</summary>
    public float m_GlobalBGMVolumeMultiplier { get; private set; } = 1;

    public void PlayMenuMusic() => PlayMusic("MainMenu");

    public void PlayInvasionMusic() => PlayMusic("Invasion");

    /// <summary>Stops the music if the era has none. A child hears an era for hours, so its music pauses now and then.</summary>
    public void PlayMusicForEra(Era a_Era)
    {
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
        if (MusicSource is { IsPlaying: true, Clip: { } clip })
            m_RestRoutine = StartRoutine(RestBetweenRounds(clip));
    }

    public void PlayMusicForMiniGame(MiniGameType a_MiniGameType) => PlayMusic($"MiniGame{(int)a_MiniGameType:00}");

    /// <summary>Loops a clip at the given fraction of the music volume, cancelling any fade. Null stops the music.</summary>
    public void PlayMusicClip(AudioClip? a_Clip, float a_Volume)
    {
        StopMusic();
        if (a_Clip == null)
            return;
        m_BGMVolumeFadeRoutine?.Stop();
        MusicSource.Volume = a_Volume * m_MusicVolume;
        MusicSource.Clip = a_Clip;
        MusicSource.Loop = true;
        MusicSource.Play();
    }

    public void StopMusic()
    {
        m_RestRoutine?.Stop();
        MusicSource.Stop();
    }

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

    IEnumerator RestBetweenRounds(AudioClip a_Clip)
    {
        // Looping ends shortly before the last round does, so that the mixer ends the music there.
        const float LEAD_SECONDS = 1;
        while (true)
        {
            yield return Wait.RealSeconds(ROUNDS_BEFORE_REST * a_Clip.Seconds - LEAD_SECONDS);
            MusicSource.Loop = false;
            yield return Wait.RealSeconds(LEAD_SECONDS + REST_SECONDS);
            MusicSource.Loop = true;
            MusicSource.Play();
        }
    }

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
