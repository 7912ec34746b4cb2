/*
 * Turns a score and a take number into 16-bit stereo samples that loop without a gap. Render walks
 * the sections in playing order, and Perform turns their parts into timed notes, collected by
 * instrument. Mix has AddVoice synthesise these into left, right and reverb input buffers, then
 * applies reverb, filters and loudness. One random generator serves the whole walk, so changing
 * the order of draws alters the notes that follow.
 */
using System.Runtime.InteropServices;

namespace Pobbles.Engine;

/// <summary>Synthesises a piece of music as a seamless loop of interleaved stereo samples.</summary>
internal static class MusicRenderer
{
    /// <summary>
    /// Peak level as a fraction of full scale. SoftClip bends samples above 60% of it (.3) towards
    /// it.
    /// </summary>
    const float CEILING = .5f;
    const float ROOM = .3f;
    const int ECHOES = 3;

    /// <summary>Renders the piece. The take number seeds its random choices, and may choose its first section.</summary>
    public static unsafe short[] Render(MusicScore a_Music, int a_Take)
    {
        Random random = SoundTrack.SeededRandom(a_Music.Id + a_Take);
        // Grouped by instrument across sections, so that AddVoice can reuse a note's samples
        // wherever it recurs.
        Dictionary<Instrument, List<Note>> voices = [];
        float start = 0;
        foreach (MusicSection section in a_Music.SectionsOf(a_Take))
        {
            foreach (MusicPart part in section.Parts)
            {
                if (!voices.TryGetValue(part.Instrument, out List<Note>? notes))
                    voices[part.Instrument] = notes = [];
                Perform(section, part, start, random, notes);
            }
            start += section.Seconds;
        }
        int length = (int)(start * Instrument.RATE);
        // 40 MB, which the garbage collector would keep for minutes.
        float* tracks = (float*)NativeMemory.AllocZeroed((nuint)length * 3, sizeof(float));
        try
        {
            // The three buffers share one zeroed block. It is freed on return, so Mix must keep
            // none of the spans.
            return Mix(a_Music, voices, new(tracks, length), new(tracks + length, length), new(tracks + length * 2, length));
        }
        finally
        {
            NativeMemory.Free(tracks);
        }
    }

    static short[] Mix(
        MusicScore a_Music,
        Dictionary<Instrument, List<Note>> a_Voices,
        Span<float> a_Left,
        Span<float> a_Right,
        Span<float> a_Wet
    )
    {
        foreach ((Instrument instrument, List<Note> notes) in a_Voices)
            AddVoice(instrument, notes, a_Left, a_Right, a_Wet);
        Reverb room = new(a_Music.SpaceSeconds, a_Music.SpaceSize);
        // Primes the reverb with the loop's last 1.5 decay times (3 seconds for a decay of 2), so
        // that the start carries the reverb of the end. This needs the complete wet mix.
        room.Process(a_Wet[^Math.Min(a_Wet.Length, (int)(1.5f * a_Music.SpaceSeconds * Instrument.RATE))..], [], []);
        room.Process(a_Wet, a_Left, a_Right);
        SoundTrack.Clean(a_Left, true);
        SoundTrack.Clean(a_Right, true);
        float gain = Decibels.ToGain(a_Music.Loudness - Loudness.Integrated(a_Left, a_Right));
        short[] samples = new short[a_Left.Length * 2];
        for (int i = 0; i < a_Left.Length; i++)
        {
            samples[i * 2] = SoundTrack.ToSixteenBits(a_Left[i] * gain, CEILING);
            samples[i * 2 + 1] = SoundTrack.ToSixteenBits(a_Right[i] * gain, CEILING);
        }
        return samples;
    }

    /// <summary>Mixes in the notes of one instrument. Identical notes are synthesised only once.</summary>
    static void AddVoice(Instrument a_Instrument, List<Note> a_Notes, Span<float> a_Left, Span<float> a_Right, Span<float> a_Wet)
    {
        Dictionary<string, float[]> played = [];
        (float right, float left) = MathF.SinCos((a_Instrument.Pan + 1) * MathF.PI / 4);
        foreach (Note note in a_Notes)
        {
            // The key leaves out start and strength, which are applied below, and does not
            // identify the instrument, so the cache must not outlive this call.
            string key = note.Key(a_Instrument);
            if (!played.TryGetValue(key, out float[]? samples))
                played[key] = samples = a_Instrument.Play(note);
            float gain = Decibels.ToGain(note.Strength);
            // Random timing can make this negative; Add then wraps the note to the end of the
            // loop.
            int at = (int)(note.Start * Instrument.RATE);
            SoundTrack.Add(a_Left, samples, at, gain * left);
            SoundTrack.Add(a_Right, samples, at, gain * right);
            SoundTrack.Add(a_Wet, samples, at, gain * (a_Instrument.Room ?? ROOM));
        }
    }

    /// <summary>Appends the notes of a part with swing, random timing and level, and echoes. Converts beats to seconds.</summary>
    static void Perform(MusicSection a_Section, MusicPart a_Part, float a_Start, Random a_Random, List<Note> a_Notes)
    {
        Instrument instrument = a_Part.Instrument;
        Performance performance = new(instrument, a_Random, a_Section.Chords);
        float beats = a_Section.Beats,
            beat = a_Section.SecondsPerBeat,
            before = -1;
        // A shorter part repeats: 2 bars play four times in 8, with random choices drawn anew.
        for (int i = 0; i < a_Section.Bars; i++)
            performance.Play(a_Part.Bars[i % a_Part.Bars.Length], i * beats, beats);
        int strings = 0;
        foreach (Note note in performance.Notes)
        {
            // Notes of a chord follow each other with equal starts, lowest first, so three of them
            // are delayed by 0, 1 and 2 strums.
            strings = note.Start == before ? strings + 1 : 0;
            before = note.Start;
            float on = Swing(note.Start, a_Section.Swing);
            float at = a_Start + on * beat + Spread(a_Random) * a_Section.Loose + strings * instrument.Strum;
            float strength = instrument.Level + (note.Accent ? 4 : 0) + Weight(note.Start % beats) + Spread(a_Random);
            // Swinging both ends lets a held note end on the swung beat.
            Note played = note with
            {
                Start = at,
                Length = (Swing(note.Start + note.Length, a_Section.Swing) - on) * beat,
                Strength = strength,
            };
            a_Notes.Add(played);
            // Each echo multiplies the gain by Echo: .5 gives about -6, -12 and -18 dB. The check
            // for 0 also keeps the logarithm finite.
            for (int echo = 1; echo <= ECHOES && instrument.Echo > 0; echo++)
            {
                a_Notes.Add(
                    played with
                    {
                        Start = at + echo * instrument.EchoAfter * beat,
                        Strength = strength + echo * 20 * MathF.Log10(instrument.Echo),
                    }
                );
            }
        }
    }

    static float Spread(Random a_Random) => a_Random.NextSingle() * 2 - 1;

    /// <summary>The metric accent in dB: louder on a bar's first beat, quieter off the beat.</summary>
    static float Weight(float a_Beat) =>
        a_Beat < .01f ? 1
        : a_Beat % 1 < .01f ? 0
        : -1.5f;

    /// <summary>
    /// Moves the middle of each beat to the fraction a_Swing and stretches both halves to fit. With
    /// .6, beat 1.5 becomes 1.6 and 1.75 becomes 1.8; .5 changes nothing.
    /// </summary>
    static float Swing(float a_Beat, float a_Swing)
    {
        float whole = MathF.Floor(a_Beat + 1e-4f),
            part = a_Beat - whole;
        return whole + (part < .5f ? part * 2 * a_Swing : a_Swing + (part - .5f) * 2 * (1 - a_Swing));
    }
}
