namespace Pobbles.Engine;

/// <summary>Plays one main clip that can loop, pause and stop, plus any number of one-shot clips.</summary>
public sealed class AudioSource : Component
{
    [Authored]
    AudioClip? m_Clip;

    [Authored]
    bool m_Loop;

    [Authored]
    float m_Volume = 1;

    [Authored]
    bool m_Mute;

    /// <summary>Whether the clip starts playing each time the source is enabled.</summary>
    [Authored]
    bool m_PlaysAtOnce;

    AudioPlayback? m_Playing;

    public AudioClip? Clip
    {
        get => m_Clip;
        set => m_Clip = value;
    }
    public bool Loop
    {
        get => m_Loop;
        set => m_Loop = value;
    }

    /// <summary>0 to 1. Like <see cref="Mute"/>, it also affects sounds that are already playing.</summary>
    public float Volume
    {
        get => m_Volume;
        set => m_Volume = Math.Clamp(value, 0, 1);
    }
    public bool Mute
    {
        get => m_Mute;
        set => m_Mute = value;
    }

    /// <summary>Whether the main clip is playing and not paused. One-shot clips do not count.</summary>
    public bool IsPlaying => m_Playing is { IsOver: false, Paused: false };

    /// <summary>Plays the clip from its beginning.</summary>
    public void Play()
    {
        Stop();
        if (m_Clip != null && EnabledAndActive)
            m_Playing = AudioMixing.Start(new(this, m_Clip, 1, true));
    }

    /// <summary>Plays a one-shot clip on top of other sounds. It plays to its end even if the source is destroyed.</summary>
    public void PlayOnce(AudioClip? a_Clip, float a_Volume = 1)
    {
        if (a_Clip != null)
            AudioMixing.Start(new(this, a_Clip, Math.Clamp(a_Volume, 0, 1), false));
    }

    public void Stop()
    {
        m_Playing?.Stop();
        m_Playing = null;
    }

    public void Pause() => m_Playing?.SetPaused(true);

    public void Resume() => m_Playing?.SetPaused(false);

    protected internal override void OnEnabled()
    {
        if (m_PlaysAtOnce)
            Play();
    }

    protected internal override void OnDisabled() => Stop();
}
