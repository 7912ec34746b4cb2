using System.Collections.Concurrent;

namespace Pobbles.Engine;

/// <summary>Mixes all playbacks into one stereo signal. The audio thread pulls it one buffer at a time.</summary>
public sealed class AudioMixer
{
    public const int RATE = Instrument.RATE;

    const int CHUNK = 256; // sample frames; gains are recalculated once per chunk and interpolated within it
    const float LOOP_FADE = .05f; // seconds for a playing loop to change between silence and full volume
    const float MUSIC_END_FADE = 2.5f; // seconds for which music rings on after its last round
    const float DUCK_DOWN = .2f; // seconds for ducked music to fall from full volume to silence
    const float DUCK_UP = 1.6f; // seconds for it to rise back
    const float CENTRE_PAN_GAIN = .7071f; // gain per channel of a centred sound (-3 dB)
    const float CEILING = .98f;

    readonly ConcurrentQueue<AudioPlayback> m_New = new();
    readonly List<Voice> m_Voices = [];
    float m_Music = 1;

    /// <summary>The audio thread's state for one playback.</summary>
    sealed class Voice(AudioPlayback a_Playback)
    {
        public readonly AudioPlayback Playback = a_Playback;
        public double At;
        public float Gain;
        public bool Begun;

        /// <summary>Whether music has played its last round and rings on, while <see cref="EndFade"/> falls from 1 to 0.</summary>
        public bool IsEnding;
        public float EndFade = 1;
    }

    /// <summary>
    /// Starts sending playbacks to this mixer; the caller then pulls samples with <see cref="Fill"/>. Thread-safe.
    /// </summary>
    public void Open()
    {
        AudioClip.PrepareEffects();
        MainThread.Post(() => AudioMixing.Mixer = this);
    }

    /// <summary>Disconnects the mixer. Playbacks continue silently.</summary>
    public void Close() => AudioMixing.Mixer = null;

    internal void Add(AudioPlayback a_Playback) => m_New.Enqueue(a_Playback);

    /// <summary>Fills the buffer with the next interleaved stereo samples.</summary>
    public void Fill(Span<float> a_Stereo)
    {
        a_Stereo.Clear();
        while (m_New.TryDequeue(out AudioPlayback? playback))
            m_Voices.Add(new(playback));
        for (int from = 0; from < a_Stereo.Length; from += CHUNK * 2)
            MixChunk(a_Stereo.Slice(from, Math.Min(CHUNK * 2, a_Stereo.Length - from)));
    }

    void MixChunk(Span<float> a_Stereo)
    {
        float seconds = a_Stereo.Length / 2f / RATE,
            duck = 1;
        foreach (Voice voice in m_Voices)
        {
            if (voice.Playback.Samples != null)
                duck = Math.Min(duck, voice.Playback.Take.Duck);
        }
        m_Music = Math.Clamp(duck, m_Music - seconds / DUCK_DOWN, m_Music + seconds / DUCK_UP);
        for (int i = m_Voices.Count - 1; i >= 0; i--)
        {
            if (!Mix(m_Voices[i], a_Stereo, seconds))
                m_Voices.RemoveAt(i);
        }
        foreach (ref float sample in a_Stereo)
            sample = SoundTrack.SoftClip(sample, CEILING);
    }

    /// <summary>Mixes one voice into the buffer. Returns false when the voice has ended.</summary>
    bool Mix(Voice a_Voice, Span<float> a_Stereo, float a_Seconds)
    {
        AudioPlayback playback = a_Voice.Playback;
        if (playback.Samples is not short[] samples)
            return !playback.Stopped;
        if (a_Voice.IsEnding)
            a_Voice.EndFade -= a_Seconds / MUSIC_END_FADE;
        if (a_Voice.EndFade <= 0)
            return false;
        bool silent = playback.Paused || playback.Stopped || Application.IsPaused;
        float target = silent ? 0 : playback.Volume * CENTRE_PAN_GAIN * (playback.IsMusic ? m_Music * a_Voice.EndFade : 1);
        if (silent && a_Voice.Gain == 0)
            return !playback.Stopped;
        bool loops = playback.Loops,
            wraps = loops || playback.IsMusic;
        // A loop fades in within its first chunk, because its first sample is not zero. Longer would swallow the first note.
        if (!a_Voice.Begun && !loops)
            a_Voice.Gain = target;
        float most = loops && a_Voice.Begun ? a_Seconds / LOOP_FADE : 1;
        a_Voice.Begun = true;
        float gain = a_Voice.Gain,
            next = Math.Clamp(target, gain - most, gain + most),
            step = (next - gain) / (a_Stereo.Length / 2);
        a_Voice.Gain = next;

        int channels = playback.Take.Channels,
            frames = samples.Length / channels,
            other = channels - 1;
        for (int i = 0; i < a_Stereo.Length; i += 2)
        {
            if (a_Voice.At >= frames)
            {
                if (!wraps)
                    return false;
                // The end of the last notes is stored at the beginning of the samples.
                a_Voice.IsEnding |= !loops;
                a_Voice.At -= frames;
            }
            int now = (int)a_Voice.At;
            int after = now + 1;
            if (after >= frames)
                after = wraps ? 0 : now;
            float part = (float)(a_Voice.At - now),
                scale = gain / short.MaxValue;
            now *= channels;
            after *= channels;
            a_Stereo[i] += (samples[now] + (samples[after] - samples[now]) * part) * scale;
            a_Stereo[i + 1] += (samples[now + other] + (samples[after + other] - samples[now + other]) * part) * scale;
            gain += step;
            a_Voice.At += playback.Speed;
        }
        return true;
    }
}
