using System.Numerics;

namespace Pobbles.Game;

/// <summary>Spins its object while a special creature appears, then destroys it.</summary>
public sealed class SpecialSpawnFx : Component
{
    const float DEGREES_PER_SECOND = 100,
        SPAWN_ANGLE = 310,
        FINISH_ANGLE = 1000;

    Action? m_SpawnCallback,
        m_FinishCallback;
    Quaternion m_StartRotation;
    float m_Angle;

    /// <summary>Called once, about three seconds after the start.</summary>
    public void registerSpawnCallback(Action? a_Callback) => m_SpawnCallback = a_Callback;

    /// <summary>Called about ten seconds after the start.</summary>
    public void registerFinishCallback(Action? a_Callback) => m_FinishCallback = a_Callback;

    protected override void OnFirstFrame() => m_StartRotation = Owner.Rotation;

    protected override void OnFrame()
    {
        if (m_Angle > FINISH_ANGLE)
        {
            Owner.Destroy();
            m_FinishCallback.Raise();
        }
        else if (m_Angle > SPAWN_ANGLE && m_SpawnCallback is { } spawn)
        {
            m_SpawnCallback = null;
            spawn();
        }
        m_Angle += DEGREES_PER_SECOND * Clock.Delta;
        Owner.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(m_Angle)) * m_StartRotation;
    }
}
