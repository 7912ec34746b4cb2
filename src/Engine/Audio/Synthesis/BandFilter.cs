/*
 * Filters audio one sample at a time, keeping two integrator states between steps. Its mutable
 * state lives in a struct, so a copy continues separately from the variable it came from. The
 * static helpers filter a whole span in place, starting from silence.
 */
namespace Pobbles.Engine;

/// <summary>A state-variable filter with high-pass, band-pass and low-pass outputs.</summary>
internal struct BandFilter
{
    readonly float m_Damping;
    float m_Tune,
        m_Scale,
        m_First,
        m_Second;

    public BandFilter(float a_Hz, float a_Q)
    {
        m_Damping = 1 / a_Q;
        Tune(a_Hz);
    }

    public void Tune(float a_Hz)
    {
        // The 20000 Hz cap stays below half of RATE, where the tangent would blow up. Retuning
        // leaves the integrators alone, so a sweep continues without a restart.
        m_Tune = MathF.Tan(MathF.PI * Math.Min(a_Hz, 20000) / Instrument.RATE);
        m_Scale = 1 / (1 + m_Tune * (m_Tune + m_Damping));
    }

    public (float High, float Band, float Low) Step(float a_Sample)
    {
        float high = (a_Sample - (m_Damping + m_Tune) * m_First - m_Second) * m_Scale;
        float band = m_Tune * high + m_First;
        float low = m_Tune * band + m_Second;
        m_First = m_Tune * high + band;
        m_Second = m_Tune * band + low;
        // Scaling by the damping gives the band output unit gain at its centre, whatever the Q.
        return (high, band * m_Damping, low);
    }

    public static void CutAbove(Span<float> a_Samples, float a_Hz, float a_Q)
    {
        BandFilter filter = new(a_Hz, a_Q);
        foreach (ref float sample in a_Samples)
            sample = filter.Step(sample).Low;
    }

    public static void CutBelow(Span<float> a_Samples, float a_Hz, float a_Q)
    {
        BandFilter filter = new(a_Hz, a_Q);
        foreach (ref float sample in a_Samples)
            sample = filter.Step(sample).High;
    }
}
