using System.Numerics;

namespace Pobbles.Game;

/// <summary>Follows one enemy. If that falls first, it flies on to the last known point and does no damage.</summary>
public sealed class ProjectileTargeted : Projectile
{
    InvasionEnemy? m_Target;
    Vector3 m_LastTargetPosition;

    public void Init(Vector3 a_StartPos, InvasionEnemy a_Target, Action<InvasionEnemy> a_DamageFunc)
    {
        Init(a_StartPos, a_DamageFunc);
        m_Target = a_Target;
        m_LastTargetPosition = a_Target.AimPoint;
    }

    protected override void OnFrame()
    {
        if (m_Target is { IsStanding: true })
            m_LastTargetPosition = m_Target.AimPoint;
        Vector3 offset = m_LastTargetPosition - Owner.Position;
        float step = m_Speed * Clock.Delta;
        if (offset.Length() > step)
        {
            PointAlong(offset);
            Owner.Position += Vector3.Normalize(offset) * step;
            return;
        }
        Owner.Position = m_LastTargetPosition;
        ApplyDamageToEnemy(m_Target);
        Explode();
    }
}
