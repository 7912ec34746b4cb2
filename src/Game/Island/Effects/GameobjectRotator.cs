/*
 * Adds up the turning due from each frame's scaled or unscaled time and applies it to the local
 * rotation, at once or in whole steps.
 */
using System.Numerics;

namespace Pobbles.Game;

/// <summary>Rotates its object about a local axis, smoothly or in steps. UI elements rotate about z.</summary>
public sealed class GameobjectRotator : Component
{
    /// <summary>Turns per second.</summary>
    [Authored]
    float m_RotationSpeed = 1;

    [Authored]
    Vector3 m_Axis = Vector3.UnitY;

    [Authored]
    int m_StepCount = 8;

    [Authored]
    bool m_UseStepRotation,
        m_UseUnscaledDeltaTime;
    float m_AccumulatedTurns;

    protected override void OnFrame()
    {
        m_AccumulatedTurns += m_RotationSpeed * (m_UseUnscaledDeltaTime ? Clock.UnscaledDelta : Clock.Delta);
        // With 8 steps at 1 turn per second, it waits for an eighth of a turn, 45 degrees every
        // 0.125 seconds, and carries the remainder over. Smooth mode spends the whole sum each
        // frame.
        float turns = m_UseStepRotation ? MathF.CopySign(1f / Math.Max(1, m_StepCount), m_RotationSpeed) : m_AccumulatedTurns;
        if (MathF.Abs(m_AccumulatedTurns) < MathF.Abs(turns))
            return;
        m_AccumulatedTurns -= turns;
        Quaternion step = Quaternion.CreateFromAxisAngle(Vector3.Normalize(m_Axis), turns * MathF.Tau);
        Owner.LocalRotation = Quaternion.Normalize(Owner.LocalRotation * step);
    }
}
