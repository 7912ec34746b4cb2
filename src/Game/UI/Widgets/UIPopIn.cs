using System.Numerics;

namespace Pobbles.Game;

/// <summary>Hides its element, then lets it appear with a wobble that dies away.</summary>
public sealed class UIPopIn : Component
{
    const float RADIANS_PER_SECOND = 20,
        AMPLITUDE_AFTER_A_SECOND = .01f,
        AMPLITUDE_AT_REST = .005f;

    /// <summary>Seconds since the element appeared: negative while it waits, null at rest.</summary>
    float? m_Time;

    public void Play(float a_DelaySeconds = 0)
    {
        m_Time = -a_DelaySeconds;
        Owner.LocalScale = Vector3.Zero;
    }

    protected override void OnDisabled() => Finish();

    protected override void OnFrame()
    {
        m_Time += Clock.Delta;
        if (m_Time is not (>= 0 and float time))
            return;
        float amplitude = MathF.Pow(AMPLITUDE_AFTER_A_SECOND, time);
        (float sin, float cos) = MathF.SinCos(time * RADIANS_PER_SECOND);
        Owner.LocalScale = new(1 - cos * amplitude, 1 - sin * amplitude, 1);
        if (amplitude < AMPLITUDE_AT_REST)
            Finish();
    }

    void Finish()
    {
        m_Time = null;
        Owner.LocalScale = Vector3.One;
    }
}
