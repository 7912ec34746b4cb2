using System.Numerics;
using System.Runtime.InteropServices;

namespace Pobbles.Engine;

/// <summary>Operations on sample buffers. Buffers are circular, so that the tails of a loop wrap round to its start.</summary>
internal static class SoundTrack
{
    const float HIGH_PASS_HZ = 70;
    const float LOW_PASS_HZ = 9000;

    /// <summary>Mixes samples into the track at an offset, wrapping round at the end.</summary>
    public static void Add(Span<float> a_Track, ReadOnlySpan<float> a_Samples, int a_At, float a_Gain)
    {
        a_At = (a_At % a_Track.Length + a_Track.Length) % a_Track.Length;
        while (a_Samples.Length > 0)
        {
            int count = Math.Min(a_Samples.Length, a_Track.Length - a_At);
            Span<float> track = a_Track.Slice(a_At, count);
            Span<Vector<float>> tracks = MemoryMarshal.Cast<float, Vector<float>>(track);
            ReadOnlySpan<Vector<float>> samples = MemoryMarshal.Cast<float, Vector<float>>(a_Samples[..count]);
            for (int i = 0; i < samples.Length; i++)
                tracks[i] += samples[i] * a_Gain;
            for (int i = samples.Length * Vector<float>.Count; i < count; i++)
                track[i] += a_Samples[i] * a_Gain;
            a_Samples = a_Samples[count..];
            a_At = 0;
        }
    }

    /// <summary>
    /// Filters out very low and very high frequencies. For a loop, primes the filters with its end to avoid a click.
    /// </summary>
    public static void Clean(Span<float> a_Track, bool a_Loop)
    {
        BandFilter high = new(HIGH_PASS_HZ, .7f),
            low = new(LOW_PASS_HZ, .6f);
        if (a_Loop)
        {
            foreach (float sample in a_Track[^Math.Min(a_Track.Length, Instrument.RATE / 4)..])
                low.Step(high.Step(sample).High);
        }
        foreach (ref float sample in a_Track)
            sample = low.Step(high.Step(sample).High).Low;
    }

    /// <summary>Compresses peaks smoothly so that the sample never exceeds <paramref name="a_Top"/>.</summary>
    public static float SoftClip(float a_Sample, float a_Top)
    {
        float knee = a_Top * .6f,
            size = Math.Abs(a_Sample);
        return size <= knee
            ? a_Sample
            : MathF.CopySign(knee + (a_Top - knee) * MathF.Tanh((size - knee) / (a_Top - knee)), a_Sample);
    }

    public static short ToSixteenBits(float a_Sample, float a_Top) =>
        (short)MathF.Round(SoftClip(a_Sample, a_Top) * short.MaxValue);

    /// <summary>A random generator whose seed depends only on the text, on every machine.</summary>
    public static Random SeededRandom(string a_Text)
    {
        int seed = 7;
        foreach (char letter in a_Text)
            seed = seed * 31 + letter & 0xFFFFFF;
        return new(seed);
    }
}
