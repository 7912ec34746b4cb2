using System.Numerics;

namespace Pobbles.Game;

/// <summary>Is lobbed at a point and hits every enemy around it.</summary>
public sealed class ProjectileArc : Projectile
{
    /// <summary>The peak of the arc above the straight line.</summary>
    [Authored]
    float m_Height = 5;

    /// <summary>The radius of the area that is hit.</summary>
    [Authored]
    float m_AoeSize = 4;

    Vector3 m_StartPosition,
        m_TargetPosition;
    float m_TotalTime,
        m_Timer;

    public void Init(Vector3 a_StartPos, Vector3 a_TargetPos, Action<InvasionEnemy> a_DamageFunc)
    {
        Init(a_StartPos, a_DamageFunc);
        m_StartPosition = a_StartPos;
        m_TargetPosition = a_TargetPos;
        m_TotalTime = Vector3.Distance(a_StartPos, a_TargetPos) / m_Speed;
    }

    public Vector3 CalculatePositionAlongPath(float a_PathDelta)
    {
        float t = Math.Clamp(a_PathDelta, 0, 1);
        return Vector3.Lerp(m_StartPosition, m_TargetPosition, t) + Vector3.UnitY * MathF.Sin(MathF.PI * t) * m_Height;
    }

    protected override void OnFrame()
    {
        m_Timer += Clock.Delta;
        if (m_Timer < m_TotalTime)
        {
            Owner.Position = CalculatePositionAlongPath(m_Timer / m_TotalTime);
            return;
        }
        Owner.Position = m_TargetPosition;
        foreach (Collider collider in Physics.Overlap(m_TargetPosition, m_AoeSize, InvasionEnemy.LAYER))
            ApplyDamageToEnemy(collider.Owner.Above<InvasionEnemy>());
        Explode();
    }
}
