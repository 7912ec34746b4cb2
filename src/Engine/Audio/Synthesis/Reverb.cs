using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Pobbles.Engine;

/// <summary>A feedback delay network: eight delay lines that feed each other, damped and attenuated on each pass.</summary>
internal sealed class Reverb
{
    const int SIZE = 4096;
    const int MASK = SIZE * 8 - 1;
    const float BRIGHT = .65f;

    static readonly int[] LENGTHS = [1153, 1327, 1559, 1801, 2089, 2311, 2503, 2777];
    static readonly Vector256<float> LEFT = Vector256.Create(1f, 0, -1, 0, 1, 0, -1, 0);
    static readonly Vector256<float> RIGHT = Vector256.Create(0f, 1, 0, -1, 0, 1, 0, -1);

    readonly float[] m_Past = new float[SIZE * 8];
    readonly int[] m_Back = new int[8];
    readonly Vector256<float> m_Keep;
    readonly float m_Even;
    Vector256<float> m_Dull;
    int m_Now;

    /// <summary>Creates a reverb that decays by 60 dB in the given seconds. The size scales the delay lengths.</summary>
    public Reverb(float a_Seconds, float a_Size)
    {
        float[] keep = new float[8];
        for (int i = 0; i < 8; i++)
        {
            int length = Math.Clamp((int)(LENGTHS[i] * a_Size), 1, SIZE - 1);
            m_Back[i] = (SIZE - length) * 8 + i;
            keep[i] = MathF.Pow(10, -3f * length / (Instrument.RATE * a_Seconds));
        }
        m_Keep = Vector256.Create(keep);
        m_Even = MathF.Sqrt((1 - keep.Average(k => k * k)) / 4); // makes the output level independent of the decay time
    }

    /// <summary>
    /// Feeds samples in and adds the reverb to the outputs. With empty outputs, it only primes the delay lines.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Process(ReadOnlySpan<float> a_Samples, Span<float> a_Left, Span<float> a_Right)
    {
        float[] past = m_Past;
        int now = m_Now;
        int a = m_Back[0],
            b = m_Back[1],
            c = m_Back[2],
            d = m_Back[3],
            e = m_Back[4],
            f = m_Back[5],
            g = m_Back[6],
            h = m_Back[7];
        Vector256<float> dull = m_Dull,
            keep = m_Keep,
            bright = Vector256.Create(BRIGHT),
            left = LEFT * m_Even,
            right = RIGHT * m_Even;
        for (int i = 0; i < a_Samples.Length; i++)
        {
            Vector256<float> back = Vector256.Create(
                past[now + a & MASK],
                past[now + b & MASK],
                past[now + c & MASK],
                past[now + d & MASK],
                past[now + e & MASK],
                past[now + f & MASK],
                past[now + g & MASK],
                past[now + h & MASK]
            );
            dull += (back - dull) * bright;
            ((dull - Vector256.Create(Vector256.Sum(dull) * .25f)) * keep + Vector256.Create(a_Samples[i])).CopyTo(past, now);
            now = now + 8 & MASK;
            if (i < a_Left.Length)
                a_Left[i] += Vector256.Dot(dull, left);
            if (i < a_Right.Length)
                a_Right[i] += Vector256.Dot(dull, right);
        }
        m_Now = now;
        m_Dull = dull;
    }
}
