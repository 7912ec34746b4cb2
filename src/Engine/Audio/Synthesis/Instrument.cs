/*
 * Holds the settings of one voice and turns its notes into sample buffers. The constructor reads
 * the settings from score words and fills in defaults that depend on the kind of source. Play
 * generates the raw sound with one of three methods, adds breath and tap noise, filters, applies
 * the envelope and finally normalises the loudness. The settings are readonly and each call
 * creates its own buffer, so notes do not affect one another. PitchAt supplies the moving pitch to
 * the generators.
 */
namespace Pobbles.Engine;

/// <summary>A voice's synthesis method: additive (Tone, Bar, Mouth), plucked string, or band-pass noise.</summary>
internal enum SoundSource
{
    /// <summary>
    /// The lower-case names are also the words that select a source in a score, so renaming a
    /// member changes the score format.
    /// </summary>
    Tone,
    Bar,
    Mouth,
    String,
    Noise,
}

/// <summary>Synthesises single notes from the parameters of a voice.</summary>
internal sealed partial class Instrument
{
    /// <summary>
    /// The filter coefficients in Loudness are fixed for this rate and would have to change with
    /// it.
    /// </summary>
    public const int RATE = 44100;
    const int BLOCK = 64; // samples between updates of pitch and timbre (1.5 ms)
    const float ROLL_OFF_START_HZ = 6000; // partials above this are attenuated
    const float ROLL_OFF_END_HZ = 9500; // partials above this are silent
    const float LOUDNESS = -20; // LUFS; every note is normalised to this, so "level" alone sets a voice's volume in the mix

    readonly SoundSource m_Kind;
    /// <summary>
    /// The meaning depends on the kind: harmonic levels for Tone, frequency ratios for Bar, a
    /// formant scale for Mouth, loop brightness and an optional plucking place for String, and the
    /// filter's Q for Noise.
    /// </summary>
    readonly float[] m_Source;
    readonly float m_Dull,
        m_Ring,
        m_Rise,
        m_End,
        m_Breath,
        m_Soft,
        m_Thin;
    readonly (float Level, float Hz) m_Tap;
    readonly (float Rate, float Depth, float After) m_Shake;
    readonly (float Steps, float Time) m_Bend;
    readonly (float Rate, float Depth) m_Tremble;

    public readonly int At,
        From;
    public readonly float Level,
        Pan,
        Strum,
        Echo,
        EchoAfter;
    /// <summary>
    /// Null lets the renderer choose; EffectRenderer then uses its own default.
    /// </summary>
    public readonly float? Room;

    public Instrument(ScoreWords a_Words, float a_Level)
    {
        SoundSource[] sources = [.. Enum.GetValues<SoundSource>().Where(s => a_Words.Has(Word(s)))];
        if (sources.Length != 1)
        {
            throw new FormatException(
                $"a voice needs exactly one of: {string.Join(", ", Enum.GetValues<SoundSource>().Select(Word))}"
            );
        }

        m_Kind = sources[0];
        m_Source = a_Words[Word(m_Kind)];
        bool struck = m_Kind is SoundSource.Bar or SoundSource.String;
        m_Dull = a_Words.Get("dull", 1);
        m_Ring = a_Words.Get("ring", struck ? 1 : 0);
        m_Rise = a_Words.Get("rise", struck ? .001f : .02f);
        // With a ring time, 99 marks a note that is not cut at its written length; RingsOut tests
        // for it. Other voices get a 70 ms release.
        m_End = a_Words.Get("end", m_Ring > 0 ? 99 : .07f);
        m_Breath = a_Words.Get("breath", 0);
        m_Soft = a_Words.Get("soft", 0);
        m_Thin = a_Words.Get("thin", 0);
        // The third argument of Get picks a later value of the same word, here the tap's
        // frequency.
        m_Tap = (a_Words.Get("tap", 0), a_Words.Get("tap", 1800, 1));
        m_Shake = (a_Words.Get("shake", 0), a_Words.Get("shake", .2f, 1), a_Words.Get("shake", .2f, 2));
        m_Bend = (a_Words.Get("bend", 0), a_Words.Get("bend", .05f, 1));
        m_Tremble = (a_Words.Get("tremble", 0), a_Words.Get("tremble", .5f, 1));
        At = (int)a_Words.Get("at", 60);
        From = (int)a_Words.Get("from", 60);
        Level = a_Level;
        Pan = a_Words.Get("pan", 0);
        Strum = a_Words.Get("strum", 0);
        Echo = a_Words.Get("echo", 0);
        EchoAfter = a_Words.Get("echo", .75f, 1);
        Room = a_Words.Has("room") ? a_Words.Get("room", 0) : null;
    }

    public bool Sings => m_Kind == SoundSource.Mouth;

    /// <summary>Whether notes decay naturally instead of being cut off at their written length.</summary>
    public bool RingsOut => m_End > 50;

    static string Word(SoundSource a_Source) => a_Source.ToString().ToLowerInvariant();

    /// <summary>Synthesises a note, normalised to <see cref="LOUDNESS"/>.</summary>
    public float[] Play(Note a_Note)
    {
        // A variant replaces the whole slide with one slightly detuned pitch: variants 1, 2 and 3
        // give -.15, 0 and +.15 semitones. It also seeds the noise.
        if (a_Note.Variant > 0)
            a_Note = a_Note with { Slide = [a_Note.Slide[0] + (a_Note.Variant - 2) * .15f] };
        float hz = Pitch.Hz(a_Note.Slide[0]);
        // Low notes ring longer: 440 Hz gets the written time, 880 Hz about .73 of it and 110 Hz
        // about 1.87 times.
        float ring = m_Ring * MathF.Pow(440 / hz, .45f);
        float seconds = Math.Min(a_Note.Length + m_End, m_Ring > 0 ? ring : 99);
        // Goes up to whole blocks, as AddPartials needs, and is at least one block long. For
        // example, .57 s is 25137 samples and becomes 25152.
        float[] samples = new float[(int)(seconds * RATE) / BLOCK * BLOCK + BLOCK];
        switch (m_Kind)
        {
            case SoundSource.String:
                Pluck(samples, a_Note, hz, ring);
                break;
            case SoundSource.Noise:
                Blow(samples, a_Note, 1, m_Source[0]);
                break;
            default:
                AddPartials(samples, a_Note, ring);
                break;
        }
        // Accents sharpen the attack and open the filter. They cannot make the note louder here,
        // because it is normalised below; EffectRenderer adds their 4 dB.
        float accent = a_Note.Accent ? 1.4f : 1;
        if (m_Breath > 0)
            Blow(samples, a_Note, m_Breath, 2);
        if (m_Tap.Level > 0)
            Tap(samples, m_Tap.Level * accent, a_Note.Variant);
        if (m_Soft > 0)
            BandFilter.CutAbove(samples, m_Soft * accent, .6f);
        if (m_Thin > 0)
            BandFilter.CutBelow(samples, m_Thin, .7f);
        Shape(samples, a_Note.Length);
        // Measured after shaping, so that the envelope, filters and noise all count towards the
        // level.
        float gain = Decibels.ToGain(LOUDNESS - Loudness.Peak(samples, .1f));
        for (int i = 0; i < samples.Length; i++)
            samples[i] *= gain;
        return samples;
    }

    /// <summary>The pitch at a time in seconds from the note's start, including slide, initial bend and vibrato.</summary>
    float PitchAt(Note a_Note, float a_Time)
    {
        float pitch = a_Note.Slide[0];
        if (a_Note.Slide.Length > 1)
        {
            (int i, float part) = Between(a_Time / a_Note.Length, a_Note.Slide.Length);
            pitch = a_Note.Slide[i] + (a_Note.Slide[i + 1] - a_Note.Slide[i]) * part;
        }
        // The note starts the full number of steps away, and about 5% of that is left after the
        // bend time.
        if (m_Bend.Steps != 0)
            pitch += m_Bend.Steps * MathF.Exp(-3 * a_Time / m_Bend.Time);
        // Vibrato waits for its delay, then fades in over .2 s. The second sine runs at 1.71 times
        // the rate, which keeps the wobble from sounding mechanical.
        if (m_Shake.Rate > 0)
        {
            float angle = MathF.Tau * m_Shake.Rate * a_Time;
            pitch +=
                m_Shake.Depth
                * Math.Clamp((a_Time - m_Shake.After) * 5, 0, 1)
                * (.8f * MathF.Sin(angle) + .35f * MathF.Sin(1.71f * angle + 1));
        }
        return pitch;
    }

    /// <summary>
    /// Maps a position from 0 to 1 onto evenly spaced points: the preceding point and the eased fraction to the next.
    /// </summary>
    static (int Point, float Part) Between(float a_Share, int a_Points)
    {
        // The cap just below 1 keeps point + 1 a valid index when there are two or more points,
        // and holds later times near the last one. With 3 points, .625 gives 1.25: point 1 and an
        // eased part of about .16.
        float at = Math.Clamp(a_Share, 0, .9999f) * (a_Points - 1);
        int point = (int)at;
        at -= point;
        return (point, at * at * (3 - 2 * at));
    }

    /// <summary>
    /// Lets AddPartials compute one step for the whole note, and Pluck write straight to the output
    /// without resampling.
    /// </summary>
    bool HasSteadyPitch(Note a_Note) => a_Note.Slide.Length == 1 && m_Bend.Steps == 0 && m_Shake.Rate == 0;

    /// <summary>Applies the attack, the release and the tremolo.</summary>
    void Shape(float[] a_Samples, float a_Length)
    {
        // At least one sample, which avoids dividing by zero when the rise is 0.
        int rise = Math.Max(1, (int)(m_Rise * RATE));
        int off = Math.Min(a_Samples.Length, (int)(a_Length * RATE));
        int last = Math.Min(a_Samples.Length, RATE / 50);
        for (int i = 0; i < rise && i < a_Samples.Length; i++)
            a_Samples[i] *= .5f - .5f * MathF.Cos(MathF.PI * i / rise);
        // The release runs from the written end to the end of the buffer, falling as a square.
        // Ringing notes skip it.
        for (int i = off; i < a_Samples.Length && !RingsOut; i++)
        {
            float left = 1 - (float)(i - off) / Math.Max(1, a_Samples.Length - off);
            a_Samples[i] *= left * left;
        }
        // The last 20 ms go to zero for every note, so that a ringing one does not click where its
        // buffer stops.
        for (int i = 0; i < last; i++)
            a_Samples[^(i + 1)] *= (float)i / last;
        if (m_Tremble.Rate == 0)
            return;
        // The gain moves between 1 - depth and 1, starting at the low point.
        for (int i = 0; i < a_Samples.Length; i++)
            a_Samples[i] *= 1 - m_Tremble.Depth * (.5f + .5f * MathF.Cos(MathF.Tau * m_Tremble.Rate * i / RATE));
    }
}
