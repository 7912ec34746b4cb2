/*
 * Holds three towers that strike without a flying missile and show the hit with fading beams.
 * Smarty and Glammy each override one step of the attack that InvasionTower provides, while Breezy
 * replaces the frame update and runs an endless routine that charges, picks a target and strikes.
 * Damage is dealt directly in code; the beams are only for show.
 */
using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

/// <summary>Hits at once with a beam of light, sometimes twice as hard.</summary>
public sealed class InvasionTowerSmarty : InvasionTower
{
    const float CRIT_CHANCE = .2f;
    const int CRIT_MULTIPLIER = 2;
    const float BEAM_WIDTH = .45f;
    static readonly Colour s_Glow = new(255, 203, 61);

    protected override void DoAttack(InvasionEnemy a_Target)
    {
        // The factor scales the look as well as the damage: a critical hit widens the beam from
        // .45 to .9 and doubles the particles.
        int factor = Chance.Share() <= CRIT_CHANCE ? CRIT_MULTIPLIER : 1;
        FadingBeam.Show(s_Glow, BEAM_WIDTH * factor, Muzzle, a_Target.AimPoint);
        // A white core, a third as wide, over the coloured glow.
        FadingBeam.Show(Colour.White, BEAM_WIDTH * factor / 3, Muzzle, a_Target.AimPoint);
        Particles.Once("StarHit", a_Target.AimPoint).Size = factor;
        PlayAttackSound();
        a_Target.HitPoints.TakeDamage(Damage * factor);
    }
}

/// <summary>Dazzles every enemy in the direction of her target with a rainbow, however far away it is.</summary>
public sealed class InvasionTowerGlammy : InvasionTower
{
    /// <summary>Degrees.</summary>
    const float CONE_HALF_ANGLE = 30;
    const float RAY_WIDTH = .6f;

    static readonly Colour[] s_Rainbow =
    [
        new(242, 102, 122, 200),
        new(255, 154, 74, 200),
        new(255, 214, 74, 200),
        new(108, 192, 74, 200),
        new(105, 200, 245, 200),
        new(185, 92, 201, 200),
    ];

    protected override void FireProjectile(InvasionEnemy a_Target)
    {
        // The rays reach 15 percent past the target, so at a distance of 10 they are 11.5 long.
        Vector3 reach = (a_Target.AimPoint - Muzzle) * 1.15f;
        for (int i = 0; i < s_Rainbow.Length; i++)
        {
            // Each colour takes the middle of its sixth of the cone, which gives -25, -15, -5, 5,
            // 15 and 25 degrees.
            float angle = float.Lerp(-CONE_HALF_ANGLE, CONE_HALF_ANGLE, (i + .5f) / s_Rainbow.Length);
            FadingBeam.Show(s_Rainbow[i], RAY_WIDTH, Muzzle, Muzzle + Vector3.Transform(reach, Yaw.Rotation(angle)));
        }
        PlayAttackSound();
        float heading = Yaw.Of(a_Target.Owner.Position - Owner.Position);
        // The unlimited range leaves the angle as the only test; a null result counts as no
        // enemies.
        foreach (InvasionEnemy enemy in Battle.GetAllEnemiesWithinRange(Owner.Position, float.MaxValue) ?? [])
        {
            // Only the heading on the ground counts, and exactly 30 degrees to either side is
            // still a hit.
            if (Yaw.Between(heading, Yaw.Of(enemy.Owner.Position - Owner.Position)) > CONE_HALF_ANGLE)
                continue;
            Particles.Once("DazzleHit", enemy.AimPoint);
            DealDamage(enemy);
        }
    }
}

/// <summary>Winds up a storm and drops it on one enemy. It has a cycle of its own in place of the attack interval.</summary>
public sealed class InvasionTowerBreezy : InvasionTower
{
    // The seconds of each stage of the cycle.
    const float IDLE_TIME = 1;
    const float CHARGE_UP_TIME = 3;
    const float ATTACK_DELAY = 1;
    const float DAMAGE_DELAY = .5f;

    const float CLOUD_HEIGHT = 7;
    static readonly Colour s_Lightning = new(255, 226, 122);

    Routine? m_Cycle;

    protected override TargettingRule TargetingRule => TargettingRule.Random;

    protected override void OnFrame()
    {
        // Started on the first frame; later frames find the routine set and just turn the turret.
        m_Cycle ??= StartRoutine(Cycle());
        if (Target != null)
            TurnTurret(Target);
    }

    protected override void OnDisabled() => m_Cycle?.Stop();

    IEnumerator Cycle()
    {
        Particles charge = new SceneObject("Charge", Owner).Add<Particles>();
        charge.Effect = "StormCharge";
        while (true)
        {
            yield return Wait.Seconds(IDLE_TIME);
            charge.Play();
            yield return Wait.Seconds(CHARGE_UP_TIME);
            // A finished charge is held, with its effect still playing, and a target is sought
            // again every frame until there is one.
            while ((Target = FindTarget()) == null)
                yield return null;
            // Cloud and strike stay with this enemy for the rest of the cycle.
            InvasionEnemy target = Target;
            charge.Stop();
            PlayMotion("Attack");
            FadingBeam.Show(Colour.White, .5f, Muzzle, Muzzle + Vector3.UnitY * CLOUD_HEIGHT * 2);
            SceneObject cloud = Templates.Make("StormCloud", target.Owner);
            cloud.LocalPosition = Vector3.UnitY * CLOUD_HEIGHT;
            // The cloud lasts 2 seconds and the strike falls at 1.5, so it lingers half a second
            // afterwards.
            Delay.Seconds(ATTACK_DELAY + 2 * DAMAGE_DELAY, cloud.Destroy, target);
            yield return Wait.Seconds(ATTACK_DELAY);
            PlayAttackSound();
            yield return Wait.Seconds(DAMAGE_DELAY);
            Strike(target);
        }
    }

    void Strike(InvasionEnemy a_Target)
    {
        // Read at the moment of the strike, so the bolt lands where the enemy is now. Its corners
        // lie 7, 4.55 and 3.85 above that point and swing left and right for a zigzag.
        Vector3 feet = a_Target.Owner.Position;
        FadingBeam.Show(
            s_Lightning,
            .6f,
            feet + new Vector3(0, CLOUD_HEIGHT, 0),
            feet + new Vector3(-.8f, CLOUD_HEIGHT * .65f, 0),
            feet + new Vector3(.7f, CLOUD_HEIGHT * .55f, 0),
            a_Target.AimPoint
        );
        Particles.Once("StormHit", feet);
        DealDamage(a_Target);
    }
}
