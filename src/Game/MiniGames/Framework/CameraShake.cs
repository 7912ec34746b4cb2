/*
 * Moves the camera to a random point around its resting position in each frame while a timer runs.
 * The resting position is read when the component is enabled and restored in each frame without a
 * shake, so other code cannot move the camera meanwhile.
 */
using System.Numerics;

namespace Pobbles.Game;

/// <summary>Shakes its object, a camera, around its resting position.</summary>
public sealed class CameraShake : BehaviourSingleton<CameraShake>
{
    [Authored]
    float m_ShakeDuration = .25f,
        m_ShakeAmount = .7f,
        m_DecreaseFactor = 1;
    float m_ShakeTimer;
    Vector3 m_OriginalPos;

    public void Shake() => m_ShakeTimer = m_ShakeDuration;

    public void ResetPosition()
    {
        m_ShakeTimer = 0;
        Owner.LocalPosition = m_OriginalPos;
    }

    protected override void OnEnabled() => m_OriginalPos = Owner.LocalPosition;

    /// <summary>
    /// Without this, enabling the component again in mid-shake would take the shaken position for
    /// the resting one.
    /// </summary>
    protected override void OnDisabled() => ResetPosition();

    protected override void OnFrame()
    {
        if (m_ShakeTimer <= 0)
        {
            ResetPosition();
            return;
        }
        Owner.LocalPosition = m_OriginalPos + RandomPointInUnitSphere() * m_ShakeAmount;
        m_ShakeTimer -= Clock.Delta * m_DecreaseFactor;
    }

    static Vector3 RandomPointInUnitSphere()
    {
        while (true)
        {
            Vector3 point = new(Chance.Between(-1, 1), Chance.Between(-1, 1), Chance.Between(-1, 1));
            if (point.LengthSquared() <= 1)
                return point;
        }
    }
}
