using System.Numerics;

namespace Pobbles.Game;

/// <summary>Moves its object back and forth without affecting the layout.</summary>
public sealed class UIElementBouncer : Component
{
    [Authored]
    Vector2 m_BounceDirection = Vector2.UnitY;

    /// <summary>In canvas units.</summary>
    [Authored]
    float m_BounceDistance = 1;

    /// <summary>The period of one full bounce, in seconds.</summary>
    [Authored]
    float m_BounceFrequency = 1;

    /// <summary>Seconds into the cycle. Author different values to keep several bouncers out of step.</summary>
    [Authored]
    float m_Timer;

    protected override void OnFrame()
    {
        if (m_BounceFrequency <= 0)
            return;
        m_Timer = (m_Timer + Clock.UnscaledDelta) % m_BounceFrequency;
        float fraction = MathF.Sin(m_Timer / m_BounceFrequency * MathF.Tau) * .5f + .5f;
        Owner.LocalPosition = new(Vector2.Normalize(m_BounceDirection) * fraction * m_BounceDistance, 0);
    }
}
