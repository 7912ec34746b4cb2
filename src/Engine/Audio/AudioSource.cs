namespace Pobbles.Engine;

/// <summary>Where sounds come from: plays one clip that can loop, pause and stop, and any number of others once over it.</summary>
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

    /// <summary>Begins to play whenever the source becomes active.</summary>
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

    /// <summary>0 to 1; it and <see cref="Mute"/> also hold for what plays already.</summary>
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

    /// <summary>Whether the clip plays; a paused one does not, and sounds played once do not count.</summary>
    public bool IsPlaying => m_Playing is { IsOver: false, Paused: false };

    /// <summary>Plays the clip from its beginning.</summary>
    public void Play()
    {
        Stop();
        if (m_Clip != null && EnabledAndActive)
            m_Playing = AudioMixing.Start(new(this, m_Clip, 1, true));
    }

    /// <summary>Plays a clip once, over whatever else plays here. It sounds to its end, even when the source goes.</summary>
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
