/*
 * Alternates visible and hidden periods of random length, giving the bolt a new random shape for
 * each visible one. Enabling the component clamps the settings and starts a visible period; after
 * that, each frame advances the timer, begins the next period when the current one runs out, and
 * animates the line if it shows. The line's own enabled flag is the record of which period is
 * running. Shape fills the per-point arrays that Animate then moves and writes to both lines, so a
 * visible period must begin with Shape.
 */
using System.Numerics;

namespace Pobbles.Game;

/// <summary>Bends a line and its glow into a flickering bolt along the local x axis, which disappears now and then.</summary>
public sealed class LightningDeformer : Component
{
    const int SEGMENTS = 60,
        STILL_SEGMENTS_AT_ENDS = 4;
    const float HALF_LENGTH = 15,
        MAX_SETTING = 5;

    /// <summary>The share of the large bends that is kept at the ends.</summary>
    [Authored]
    float m_TargetSize = .1f;

    /// <summary>The height of the large bends, the size of the jitter and the speed of the crawl.</summary>
    [Authored]
    float m_LightningAmplitude = 1,
        m_LightningFuzziness = 1,
        m_LightningAgility = 1;

    /// <summary>In seconds.</summary>
    [Authored]
    float m_LifetimeLowerLimit = .25f,
        m_LifetimeUpperLimit = 2.5f,
        m_InvisibleTimeLowerLimit = .1f,
        m_InvisibleTimeUpperLimit = 2.5f;

    [Authored]
    float m_ProbabilityOfDisappearing = .25f;

    /// <summary>
    /// If false, a sound that is still playing carries on through the hidden period.
    /// </summary>
    [Authored]
    bool m_StopSoundOnDisappear = true;

    WorldLine m_Bolt,
        m_Glow;

    /// <summary>The displacement of each point in y and z, and how far it crawls to either side of that.</summary>
    readonly Vector2[] m_Offsets = new Vector2[SEGMENTS + 1],
        m_Crawl = new Vector2[SEGMENTS + 1];
    Vector2 m_SwayPhase;
    float m_SwaySpeed,
        m_Timer,
        m_TimerEnd;

    public float getCurrentLifetime() => m_Bolt.Enabled ? m_Timer : 0;

    public float getCurrentLifetimeEnd() => m_TimerEnd;

    public void setLightningAmplitude(float a_Value) => m_LightningAmplitude = Math.Clamp(a_Value, 0, MAX_SETTING);

    /// <summary>
    /// Read only when a shape is made, so a change shows from the next visible period; agility acts
    /// on the next frame.
    /// </summary>
    public void setLightningFuziness(float a_Value) => m_LightningFuzziness = Math.Clamp(a_Value, 0, MAX_SETTING);

    public void setLightningAgility(float a_Value) => m_LightningAgility = Math.Clamp(a_Value, 0, MAX_SETTING);

    protected override void OnEnabled()
    {
        setLightningAmplitude(m_LightningAmplitude);
        setLightningFuziness(m_LightningFuzziness);
        setLightningAgility(m_LightningAgility);
        m_TargetSize = Math.Clamp(m_TargetSize, 0, 1);
        m_LifetimeUpperLimit = MathF.Max(0, m_LifetimeUpperLimit);
        // The upper limit is settled first because Math.Clamp throws if its minimum exceeds its
        // maximum. A lower limit above the upper one is cut down to it.
        m_LifetimeLowerLimit = Math.Clamp(m_LifetimeLowerLimit, 0, m_LifetimeUpperLimit);
        m_InvisibleTimeUpperLimit = MathF.Max(0, m_InvisibleTimeUpperLimit);
        m_InvisibleTimeLowerLimit = Math.Clamp(m_InvisibleTimeLowerLimit, 0, m_InvisibleTimeUpperLimit);
        m_Timer = 0;
        BeginPeriod(true);
    }

    protected override void OnFrame()
    {
        m_Timer += Clock.Delta;
        if (m_Timer >= m_TimerEnd)
        {
            // Carries the overshoot into the next period: 1.27 against an end of 1.25 leaves .02.
            m_Timer -= m_TimerEnd;
            // A hidden period is always followed by a visible one. A visible one may be followed
            // by another, which reshapes the bolt and plays the sound again without a gap.
            BeginPeriod(!m_Bolt.Enabled || Chance.Share() >= m_ProbabilityOfDisappearing);
        }
        if (m_Bolt.Enabled)
            Animate();
    }

    /// <summary>
    /// Spreads the points evenly: 0 gives -15, 30 gives 0 and 60 gives 15.
    /// </summary>
    static float XOf(int a_Point) => (2f * a_Point / SEGMENTS - 1) * HALF_LENGTH;

    /// <summary>
    /// 1 in the middle, falling to 0 at both ends.
    /// </summary>
    static float Taper(float a_X) => MathF.Cos(a_X / HALF_LENGTH * MathF.PI / 2);

    static Vector2 RandomPair(float a_Least, float a_Most) =>
        new(Chance.Between(a_Least, a_Most), Chance.Between(a_Least, a_Most));

    void BeginPeriod(bool a_Visible)
    {
        m_Bolt.Enabled = a_Visible;
        m_Glow.Enabled = a_Visible;
        m_TimerEnd = a_Visible
            ? Chance.Between(m_LifetimeLowerLimit, m_LifetimeUpperLimit)
            : Chance.Between(m_InvisibleTimeLowerLimit, m_InvisibleTimeUpperLimit);
        if (a_Visible)
        {
            Shape();
            Get<AudioSource>()?.Play();
        }
        else if (m_StopSoundOnDisappear)
        {
            Get<AudioSource>()?.Stop();
        }
    }

    void Shape()
    {
        Vector2 longPhase = RandomPair(0, MathF.Tau);
        Vector2 shortPhase = RandomPair(0, MathF.Tau);
        Vector2 ripplePhase = RandomPair(0, MathF.Tau);
        // Dividing by the amplitude cancels the multiplication below, so bends at the ends keep
        // the height m_TargetSize: .1 / 2 = .05, and .05 * 2 = .1. The zero case avoids 0 / 0,
        // whose NaN would spread to the points.
        float leastTaper = m_LightningAmplitude == 0 ? 0 : Math.Clamp(m_TargetSize / m_LightningAmplitude, 0, 1);
        for (int i = 0; i <= SEGMENTS; i++)
        {
            Vector2 x = new(XOf(i));
            Vector2 bends = Vector2.Sin(longPhase + .1f * x) * 2.1f + Vector2.Sin(shortPhase + .4f * x) * .7f;
            Vector2 ripple = Vector2.Sin(longPhase + 1.5f * x) * Vector2.Sin(ripplePhase + .2f * x) * new Vector2(.14f, .54f);
            Vector2 jitter = RandomPair(-.13f, .13f) * m_LightningFuzziness;
            // Ripple and jitter are added outside the amplitude and taper, so an amplitude of 0
            // still leaves a slightly uneven line.
            m_Offsets[i] = bends * m_LightningAmplitude * MathF.Max(leastTaper, Taper(x.X)) + ripple + jitter;
            bool crawls = i is >= STILL_SEGMENTS_AT_ENDS and < SEGMENTS - STILL_SEGMENTS_AT_ENDS;
            m_Crawl[i] = crawls ? RandomPair(-.11f, .11f) : Vector2.Zero;
        }
        m_SwayPhase = RandomPair(0, MathF.Tau);
        m_SwaySpeed = Chance.Between(.5f, 1.5f);
    }

    void Animate()
    {
        const float SWAY_PER_SECOND = 1.8f,
            CRAWL_RADIANS_PER_SECOND = 45;

        m_Bolt.Points.Clear();
        float sway = m_LightningAmplitude * m_SwaySpeed * SWAY_PER_SECOND * Clock.Delta;
        float crawl = m_LightningAgility * MathF.Sin(m_Timer * CRAWL_RADIANS_PER_SECOND);
        for (int i = 0; i <= SEGMENTS; i++)
        {
            float x = XOf(i);
            // The sway accumulates in the stored offsets until the next Shape, hence its scaling
            // by frame time. The crawl is added to a temporary value instead, so it swings around
            // the offset without drifting.
            m_Offsets[i] += Vector2.Sin(m_SwayPhase + new Vector2(m_Timer + .1f * x)) * sway * Taper(x);
            Vector2 offset = m_Offsets[i] + m_Crawl[i] * crawl;
            m_Bolt.Points.Add(Owner.ToWorld(new(x, offset.X, offset.Y)));
        }
        m_Glow.Points.Clear();
        m_Glow.Points.AddRange(m_Bolt.Points);
    }
}
