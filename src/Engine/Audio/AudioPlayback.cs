namespace Pobbles.Engine;

/// <summary>One clip being played. The main thread writes its state and the audio thread reads it.</summary>
internal sealed class AudioPlayback
{
    readonly AudioSource m_Source;
    readonly float m_Volume;
    readonly bool m_FollowsSource;
    double m_Elapsed; // seconds played up to the last start, pause or resume
    double m_Since; // Clock.Real at that moment
    volatile bool m_Paused,
        m_Stopped;
    volatile short[]? m_Samples;

    public AudioPlayback(AudioSource a_Source, AudioClip a_Clip, float a_Volume, bool a_FollowsSource)
    {
        m_Source = a_Source;
        Clip = a_Clip;
        m_Volume = a_Volume;
        m_FollowsSource = a_FollowsSource;
        Take = a_Clip.PickTake();
        Speed = 1 + Take.Vary * Chance.Between(-1, 1);
        m_Since = Started = Clock.Real;
    }

    public AudioClip Clip { get; }
    public AudioTake Take { get; }
    public float Speed { get; }
    public double Started { get; }
    public bool IsMusic => Clip.IsMusic;
    public bool Loops => m_FollowsSource && m_Source.Loop;
    public bool Paused => m_Paused;
    public bool Stopped => m_Stopped;
    public float Volume => m_Source.Mute ? 0 : m_Source.Volume * m_Volume;
    public short[]? Samples => m_Samples;

    /// <summary>
    /// Whether it was stopped or has played to its end. Based on the clock, so it also works without an audio device.
    /// </summary>
    public bool IsOver => m_Stopped || !Loops && Elapsed >= Clip.Seconds / Speed;

    double Elapsed => m_Elapsed + (m_Paused ? 0 : Clock.Real - m_Since);

    public void SetPaused(bool a_Paused)
    {
        if (m_Paused == a_Paused)
            return;
        m_Elapsed = Elapsed;
        m_Since = Clock.Real;
        m_Paused = a_Paused;
    }

    public void Stop() => m_Stopped = true;

    /// <summary>
    /// Sets <see cref="Samples"/>: immediately if they are cached, otherwise after synthesis in the background.
    /// </summary>
    public void Prepare()
    {
        m_Samples = Take.Ready;
        if (m_Samples != null)
            return;
        MainThread.RunInBackground(() =>
        {
            short[] samples = Take.Render();
            MainThread.Post(() => m_Samples = samples);
            return Task.CompletedTask;
        });
    }
}
