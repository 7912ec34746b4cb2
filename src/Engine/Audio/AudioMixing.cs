namespace Pobbles.Engine;

/// <summary>Limits how many sounds play at once, in total and per clip.</summary>
internal static class AudioMixing
{
    const int MAX_PLAYING = 16;
    const int MAX_PER_CLIP = 3;
    const double MIN_REPEAT_SECONDS = .05;

    static readonly List<AudioPlayback> s_Playing = [];
    static AudioMixer? s_Mixer;

    /// <summary>Raised with each clip that starts to play, with or without an audio device.</summary>
    public static event Action<AudioClip>? Started;

    /// <summary>
    /// The mixer connected to the audio device. If null, playbacks are silent but still advance with the clock.
    /// </summary>
    public static AudioMixer? Mixer
    {
        set
        {
            s_Mixer = value;
            foreach (AudioPlayback playback in s_Playing)
            {
                if (!playback.IsOver)
                    SendToMixer(playback);
            }
        }
    }

    /// <summary>
    /// Starts a playback, stopping the oldest one if a limit is reached. Returns null if the same clip has only just started.
    /// </summary>
    public static AudioPlayback? Start(AudioPlayback a_Playback)
    {
        s_Playing.RemoveAll(static p => p.IsOver);
        if (!a_Playback.Loops)
        {
            List<AudioPlayback> alike = s_Playing.FindAll(p => p.Clip == a_Playback.Clip && !p.Loops);
            if (alike.Count > 0 && Clock.Real - alike[^1].Started < MIN_REPEAT_SECONDS)
                return null;
            if (alike.Count >= MAX_PER_CLIP)
                End(alike[0]);
            else if (s_Playing.Count >= MAX_PLAYING && s_Playing.Find(static p => !p.Loops) is AudioPlayback oldest)
                End(oldest);
        }
        s_Playing.Add(a_Playback);
        Started?.Invoke(a_Playback.Clip);
        SendToMixer(a_Playback);
        return a_Playback;
    }

    static void SendToMixer(AudioPlayback a_Playback)
    {
        if (s_Mixer == null)
            return;
        a_Playback.Prepare();
        s_Mixer.Add(a_Playback);
    }

    static void End(AudioPlayback a_Playback)
    {
        a_Playback.Stop();
        s_Playing.Remove(a_Playback);
    }
}
