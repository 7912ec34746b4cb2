using System.Numerics;

namespace Pobbles.Game;

/// <summary>A tower's missile. It moves itself and decides whom it hits; the tower's callback decides what a hit does.</summary>
public abstract class Projectile : Component
{
    /// <summary>Units per second.</summary>
    [Authored]
    protected float m_Speed = 5;

    /// <summary>The names of the effect and the sound of an explosion; empty for none.</summary>
    [Authored]
    string m_ExplosionEffect = "",
        m_HitSound = "";

    Action<InvasionEnemy>? m_DamageFunc;

    protected void Init(Vector3 a_StartPos, Action<InvasionEnemy> a_DamageFunc)
    {
        Owner.Position = a_StartPos;
        m_DamageFunc = a_DamageFunc;
    }

    protected void ApplyDamageToEnemy(InvasionEnemy? a_Enemy)
    {
        if (a_Enemy is { IsStanding: true })
            m_DamageFunc?.Invoke(a_Enemy);
    }

    protected void PointAlong(Vector3 a_Direction)
    {
        float yaw = MathF.Atan2(a_Direction.X, a_Direction.Z);
        float pitch = MathF.Atan2(-a_Direction.Y, new Vector2(a_Direction.X, a_Direction.Z).Length());
        Owner.Rotation = Quaternion.CreateFromYawPitchRoll(yaw, pitch, 0);
    }

    protected void PlayHitEffect()
    {
        if (m_ExplosionEffect != "")
            Particles.Once(m_ExplosionEffect, Owner.Position);
        if (m_HitSound != "")
            InvasionGameplayManager.Instance!.PlaySound(m_HitSound);
    }

    protected void Explode()
    {
        PlayHitEffect();
        DestroySelf();
    }

    public void DestroySelf()
    {
        Owner.SetActive(false);
        Owner.Destroy();
    }
}
