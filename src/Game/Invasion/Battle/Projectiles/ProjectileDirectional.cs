/*
 * Moves a missile along a straight line for a limited distance and looks for enemies on the
 * stretch covered in each frame. OnFrame does the moving and hands the stretch to Sweep, which
 * decides what a hit means: the base version explodes on the first enemy, the piercing one carries
 * on. Init has to run first, since it supplies direction, distance and damage callback.
 */
using System.Numerics;

namespace Pobbles.Game;

/// <summary>Flies straight and stops at the first enemy. Fired down from a tower, it levels out above the ground.</summary>
public class ProjectileDirectional : Projectile
{
    [Authored]
    protected float m_Radius = .4f;

    Vector3 m_Direction;
    float m_DistanceLeft;

    public void Init(Vector3 a_StartPos, Vector3 a_Direction, float a_MaxDistance, Action<InvasionEnemy> a_DamageFunc)
    {
        Init(a_StartPos, a_DamageFunc);
        m_Direction = Vector3.Normalize(a_Direction);
        m_DistanceLeft = a_MaxDistance;
        PointAlong(m_Direction);
    }

    protected override void OnFrame()
    {
        // The last step is cut to what is left, so the flight never exceeds its maximum distance.
        float step = MathF.Min(m_Speed * Clock.Delta, m_DistanceLeft);
        if (step <= 0)
            return;
        m_DistanceLeft -= step;
        Vector3 from = Owner.Position;
        Vector3 to = from + m_Direction * step;
        to.Y = MathF.Max(to.Y, (Ground.Current?.Height(to.X, to.Z) ?? 0) + InvasionTower.PROJECTILE_TARGET_OFFSET.Y);
        Owner.Position = to;
        // Measured again because the ground limit may have bent the step, which changes its length
        // and heading.
        float length = Vector3.Distance(from, to);
        if (length > 0)
        {
            PointAlong(to - from);
            Sweep(new Ray(from, (to - from) / length), length);
        }
        if (m_DistanceLeft <= 0)
            DestroySelf();
    }

    /// <summary>Hits what lies on this frame's stretch of the way.</summary>
    protected virtual void Sweep(Ray a_Ray, float a_Length)
    {
        if (Physics.SphereCast(a_Ray, m_Radius, a_Length, InvasionEnemy.LAYER) is not { } hit)
            return;
        ApplyDamageToEnemy(hit.Collider.Owner.Above<InvasionEnemy>());
        Explode();
    }
}

/// <summary>Flies on through the enemies and hits each of them once.</summary>
public sealed class ProjectilePiercing : ProjectileDirectional
{
    /// <summary>
    /// Successive stretches can touch the same enemy again; only the first successful Add lets the
    /// damage through.
    /// </summary>
    readonly HashSet<InvasionEnemy> m_HitEnemies = [];

    protected override void Sweep(Ray a_Ray, float a_Length)
    {
        foreach (RayHit hit in Physics.SphereCastAll(a_Ray, m_Radius, a_Length, InvasionEnemy.LAYER))
        {
            if (hit.Collider.Owner.Above<InvasionEnemy>() is not { } enemy || !m_HitEnemies.Add(enemy))
                continue;
            ApplyDamageToEnemy(enemy);
            PlayHitEffect();
        }
    }
}
