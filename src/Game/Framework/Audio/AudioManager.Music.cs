using System.Collections;

namespace Pobbles.Game;

public sealed partial class AudioManager
{
    Routine? m_BGMVolumeFadeRoutine;

    /// <summary>The share of the music volume at which the last fade aimed.</summary>
    public float m_GlobalBGMVolumeMultiplier { get; private set; } = 1;

    public void PlayMenuMusic() => PlayMusic("MainMenu");

    public void PlayInvasionMusic() => PlayMusic("Invasion");

    /// <summary>An era without music stops it.</summary>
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

    /// <summary>Plays the piece over and over from its beginning, at this volume whatever faded before. None stops the music.</summary>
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

    /// <summary>Brings the music to a share of its volume. The duration is that of a full swing; a smaller one takes longer.</summary>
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
        for (float share = 0; share < 1 && speed > 0; share += Clock.Delta * speed)
        {
            MusicSource.Volume = float.Lerp(start, a_Target, share);
            yield return null;
        }
        MusicSource.Volume = a_Target;
    }
}
