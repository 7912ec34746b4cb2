namespace Pobbles.Engine;

internal static class Decibels
{
    public static float ToGain(float a_Decibels) => MathF.Pow(10, a_Decibels / 20);
}

/// <summary>Measures perceived loudness in LUFS (ITU-R BS.1770): the mean square after K-weighting.</summary>
internal static class Loudness
{
    /// <summary>The loudness of the loudest window of the given length.</summary>
    public static float Peak(ReadOnlySpan<float> a_Samples, float a_Seconds)
    {
        KWeighting filter = new();
        int hop = (int)(a_Seconds * Instrument.RATE / 4);
        float best = 0,
            first = 0,
            second = 0,
            third = 0;
        for (int from = 0; from < a_Samples.Length; from += hop)
        {
            float sum = 0;
            foreach (float sample in a_Samples.Slice(from, Math.Min(hop, a_Samples.Length - from)))
                sum += filter.Square(sample);
            best = Math.Max(best, first + second + third + sum);
            first = second;
            second = third;
            third = sum;
        }
        return Lufs(best / (4 * hop));
    }

    /// <summary>The loudness of a whole stereo piece, ignoring 400 ms blocks with a tenth of the average power or less.</summary>
    public static float Integrated(ReadOnlySpan<float> a_Left, ReadOnlySpan<float> a_Right)
    {
        const int STRETCH = Instrument.RATE * 2 / 5;
        KWeighting left = new(),
            right = new();
        List<float> sums = [];
        for (int from = 0; from + STRETCH <= a_Left.Length; from += STRETCH)
        {
            float sum = 0;
            for (int i = from; i < from + STRETCH; i++)
                sum += left.Square(a_Left[i]) + right.Square(a_Right[i]);
            sums.Add(sum / STRETCH);
        }
        float quiet = sums.Average() / 10;
        return Lufs(sums.Where(s => s > quiet).DefaultIfEmpty().Average());
    }

    static float Lufs(double a_Square) => (float)(-.691 + 10 * Math.Log10(a_Square + 1e-12));

    /// <summary>The standard's high-shelf and high-pass filters, with coefficients for 44.1 kHz.</summary>
    struct KWeighting
    {
        float m_A1,
            m_A2,
            m_B1,
            m_B2;

        public float Square(float a_Sample)
        {
            float a = a_Sample + 1.6636551f * m_A1 - .7125954f * m_A2;
            float lifted = 1.5308412f * a - 2.65098f * m_A1 + 1.1690791f * m_A2;
            m_A2 = m_A1;
            m_A1 = a;
            float b = lifted + 1.9891697f * m_B1 - .989199f * m_B2;
            float heard = b - 2 * m_B1 + m_B2;
            m_B2 = m_B1;
            m_B1 = b;
            return heard * heard;
        }
    }
}
