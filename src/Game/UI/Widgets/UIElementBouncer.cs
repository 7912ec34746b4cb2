using System.Numerics;

namespace Pobbles.Game;

/// <summary>Moves its object to and fro, without moving anything beside it.</summary>
public sealed class UIElementBouncer : Component
{
    [Authored]
    Vector2 m_BounceDirection = Vector2.UnitY;

    /// <summary>How far, in canvas units.</summary>
    [Authored]
    float m_BounceDistance = 1;

    /// <summary>Seconds from one end to the other and back.</summary>
    [Authored]
    float m_BounceFrequency = 1;

    /// <summary>Where in it the object begins, so that several do not move as one.</summary>
    [Authored]
    float m_Timer;

    protected override void OnFrame()
    {
        if (m_BounceFrequency <= 0)
            return;
        m_Timer = (m_Timer + Clock.UnscaledDelta) % m_BounceFrequency;
        float share = Interface.Motion ? MathF.Sin(m_Timer / m_BounceFrequency * MathF.Tau) * .5f + .5f : 0;
        Owner.LocalPosition = new(Vector2.Normalize(m_BounceDirection) * share * m_BounceDistance, 0);
    }
}
