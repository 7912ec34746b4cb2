/*
 * Turns an effect's score into finished 16-bit samples. Render performs the bars into notes,
 * synthesises each through its Instrument, and mixes them into a dry buffer and a reverb feed. The
 * reverb is then added to the dry buffer, which Finish scales, trims and converts. EffectTake
 * caches the result, so this cost is paid once per take.
 */
namespace Pobbles.Engine;

/// <summary>Synthesises the mono samples of a sound effect.</summary>
internal static class EffectRenderer
{
    const float CEILING = .85f;
    const float ROOM = .25f;
    const float SILENCE = 3e-4f;
    const int FADE = 200;

    public static short[] Render(EffectScore a_Effect)
    {
        Random random = SoundTrack.SeededRandom(a_Effect.Id);
        List<(int At, float[] Samples, float Gain, float Room)> notes = [];
        foreach ((Instrument instrument, NotePlace[][] bars) in a_Effect.Parts)
        {
            Performance performance = new(instrument, random, []);
            // The bars share the duration equally: four bars in 2 s start at 0, .5, 1 and 1.5 s.
            for (int i = 0; i < bars.Length; i++)
                performance.Play(bars[i], a_Effect.Seconds * i / bars.Length, a_Effect.Seconds / bars.Length);
            foreach (Note note in performance.Notes)
            {
                float[] samples = instrument.Play(note with { Slide = [.. note.Slide.Select(p => p + a_Effect.Pitch)] });
                notes.Add(
                    (
                        (int)(note.Start * Instrument.RATE),
                        samples,
                        Decibels.ToGain(instrument.Level + (note.Accent ? 4 : 0)),
                        instrument.Room ?? ROOM
                    )
                );
            }
        }
        // A loop keeps its exact written length. Other effects extend to the end of the latest
        // note plus the reverb time, and need at least one note because Max throws on an empty
        // list.
        int length = (int)(a_Effect.Seconds * Instrument.RATE);
        if (!a_Effect.Loop)
            length = notes.Max(n => n.At + n.Samples.Length) + (int)(a_Effect.SpaceSeconds * Instrument.RATE);
        float[] dry = new float[length],
            wet = new float[length];
        foreach ((int at, float[] samples, float gain, float room) in notes)
        {
            SoundTrack.Add(dry, samples, at, gain);
            SoundTrack.Add(wet, samples, at, gain * room);
        }
        Reverb echoes = new(a_Effect.SpaceSeconds, a_Effect.SpaceSize);
        // Running up to the last two seconds through the reverb first leaves its state filled, so
        // the loop's start carries the echoes of its end.
        if (a_Effect.Loop)
            echoes.Process(wet.AsSpan(^Math.Min(length, 2 * Instrument.RATE)..), [], []);
        echoes.Process(wet, dry, []);
        SoundTrack.Clean(dry, a_Effect.Loop);
        return Finish(dry, a_Effect);
    }

    static short[] Finish(float[] a_Samples, EffectScore a_Effect)
    {
        float gain = Decibels.ToGain(a_Effect.Loudness - Loudness.Peak(a_Samples, .2f));
        int end = a_Samples.Length;
        if (!a_Effect.Loop)
        {
            // The gain is not applied to the buffer yet, so it is included in the test. At least
            // one sample remains.
            while (end > 1 && Math.Abs(a_Samples[end - 1]) * gain < SILENCE)
                end--;
            // Fades linearly to zero over at most 200 samples (4.5 ms), so that the trimmed end
            // does not click.
            for (int i = 0; i < Math.Min(end, FADE); i++)
                a_Samples[end - 1 - i] *= i / (float)FADE;
        }
        short[] samples = new short[end];
        for (int i = 0; i < end; i++)
            samples[i] = SoundTrack.ToSixteenBits(a_Samples[i] * gain, CEILING);
        return samples;
    }
}
