namespace Pobbles.Engine;

/// <summary>Which sounds may be heard together, so that many at once stay pleasant.</summary>
internal static class AudioMixing
{
    const int MOST = 16;
    const int MOST_ALIKE = 3;
    const double APART = .05;

    static readonly List<AudioPlayback> s_Playing = [];
    static AudioMixer? s_Mixer;

    /// <summary>The mixer that a sound card listens to; without one all goes on in silence, by the clock alone.</summary>
    public static AudioMixer? Mixer
    {
        set
        {
            s_Mixer = value;
            foreach (AudioPlayback playback in s_Playing)
            {
                if (!playback.IsOver)
                    Sound(playback);
            }
        }
    }

    /// <summary>Starts a playback, unless the same sound has only just begun. The oldest gives way where there would be too many.</summary>
    public static AudioPlayback? Start(AudioPlayback a_Playback)
    {
        s_Playing.RemoveAll(static p => p.IsOver);
        if (!a_Playback.Loops)
        {
            List<AudioPlayback> alike = s_Playing.FindAll(p => p.Clip == a_Playback.Clip && !p.Loops);
            if (alike.Count > 0 && Clock.Real - alike[^1].Started < APART)
                return null;
            if (alike.Count >= MOST_ALIKE)
                End(alike[0]);
            else if (s_Playing.Count >= MOST && s_Playing.Find(static p => !p.Loops) is AudioPlayback oldest)
                End(oldest);
        }
        s_Playing.Add(a_Playback);
        Sound(a_Playback);
        return a_Playback;
    }

    static void Sound(AudioPlayback a_Playback)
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
