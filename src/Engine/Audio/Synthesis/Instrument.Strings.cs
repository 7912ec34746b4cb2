namespace Pobbles.Engine;

// Plucked strings, and filtered noise for breath, wind, water and mallet attacks.
internal sealed partial class Instrument
{
    /// <summary>Karplus-Strong synthesis: a delay line one period long, fed back through a low-pass filter.</summary>
    void Pluck(float[] a_Samples, Note a_Note, float a_Hz, float a_Ring)
    {
        float loss = .5f * (1 - m_Source[0]);
        float swing = RATE / a_Hz - loss;
        float keep = MathF.Pow(10, -3 / (a_Hz * a_Ring));
        int size = (int)(swing - .3f);
        float part = swing - size,
            allPass = (1 - part) / (1 + part);
        float[] delay = PulledString(size, a_Hz, m_Source.Length > 1 ? m_Source[1] : .2f, a_Note.Accent ? -.8f : -1);
        bool still = HasSteadyPitch(a_Note);
        float[] tape = still ? a_Samples : new float[a_Samples.Length * 3 / 2 + 2];
        float before = 0,
            wasIn = 0,
            wasOut = 0;
        for (int i = 0, k = 0; i < tape.Length; i++)
        {
            float now = delay[k];
            tape[i] = now;
            float low = keep * ((1 - loss) * now + loss * before);
            before = now;
            wasOut = allPass * (low - wasOut) + wasIn;
            wasIn = low;
            delay[k] = wasOut;
            if (++k == size)
                k = 0;
        }
        if (!still)
            PlayTape(tape, a_Samples, a_Note);
    }

    /// <summary>The initial waveform of a string plucked at the given position (0 to 1), as a sum of harmonics.</summary>
    static float[] PulledString(int a_Size, float a_Hz, float a_Place, float a_Slope)
    {
        float[] shape = new float[a_Size];
        for (int harmonic = 1; harmonic * a_Hz < ROLL_OFF_END_HZ; harmonic++)
        {
            float level = MathF.Sin(MathF.PI * harmonic * a_Place) * MathF.Pow(harmonic, a_Slope) * RollOff(harmonic * a_Hz);
            for (int i = 0; i < a_Size; i++)
                shape[i] += level * MathF.Sin(MathF.Tau * harmonic * i / a_Size + harmonic * harmonic * 2.4f);
        }
        return shape;
    }

    /// <summary>Resamples a string rendered at constant pitch to apply slides and vibrato.</summary>
    void PlayTape(float[] a_Tape, float[] a_Samples, Note a_Note)
    {
        double at = 0;
        float speed = 1;
        for (int i = 0; i < a_Samples.Length && at < a_Tape.Length - 1; i++)
        {
            if (i % BLOCK == 0)
                speed = MathF.Pow(2, (PitchAt(a_Note, (float)i / RATE) - a_Note.Slide[0]) / 12);
            int whole = (int)at;
            a_Samples[i] = a_Tape[whole] + (a_Tape[whole + 1] - a_Tape[whole]) * (float)(at - whole);
            at += speed;
        }
    }

    /// <summary>Adds band-pass noise centred on the note's pitch, or an octave higher for breath noise.</summary>
    void Blow(float[] a_Samples, Note a_Note, float a_Level, float a_Q)
    {
        Noise noise = new(0x9E3779B9 + (uint)a_Note.Variant * 7919);
        BandFilter band = new(1000, a_Q);
        float octave = m_Kind == SoundSource.Noise ? 1 : 2;
        for (int i = 0; i < a_Samples.Length; i++)
        {
            if (i % BLOCK == 0)
                band.Tune(Math.Min(Pitch.Hz(PitchAt(a_Note, (float)i / RATE)) * octave, 12000));
            a_Samples[i] += a_Level * band.Step(noise.Next()).Band;
        }
        if (m_Kind != SoundSource.Noise || m_Ring == 0)
            return;
        float fall = MathF.Exp(-6.9f / (m_Ring * RATE)),
            gain = 1;
        for (int i = 0; i < a_Samples.Length; i++, gain *= fall)
            a_Samples[i] *= gain;
    }

    /// <summary>Adds the attack noise of a mallet, nail or lip: a filtered burst of 25 ms.</summary>
    void Tap(float[] a_Samples, float a_Level, int a_Variant)
    {
        Noise noise = new(0x51A7 + (uint)a_Variant * 7919);
        BandFilter band = new(m_Tap.Hz, .8f);
        float fall = MathF.Exp(-6.9f / (.018f * RATE)),
            gain = a_Level * 2;
        for (int i = 0; i < a_Samples.Length && i < RATE / 40; i++, gain *= fall)
            a_Samples[i] += gain * band.Step(noise.Next()).Band;
    }

    /// <summary>Seeded white noise (xorshift), so that synthesis is deterministic.</summary>
    struct Noise(uint a_Seed)
    {
        uint m_State = a_Seed;

        public float Next()
        {
            m_State ^= m_State << 13;
            m_State ^= m_State >> 17;
            m_State ^= m_State << 5;
            return (int)m_State * 4.66e-10f;
        }
    }
}
