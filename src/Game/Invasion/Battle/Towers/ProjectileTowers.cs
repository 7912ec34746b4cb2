using System.Numerics;

namespace Pobbles.Game;

/// <summary>Throws a pencil through a row of enemies.</summary>
public sealed class InvasionTowerZippy : InvasionTower
{
    protected override void FireProjectile(InvasionEnemy a_Target) =>
        Launch<ProjectilePiercing>("PencilProjectile").Init(Muzzle, a_Target.AimPoint - Muzzle, Range, DealDamage);
}

/// <summary>Sends out a fan of flowers.</summary>
public sealed class InvasionTowerBlossom : InvasionTower
{
    const int NUM_PROJECTILES = 9;

    /// <summary>Degrees between the two outer flowers.</summary>
    const float TOTAL_SPREAD_ANGLE = 90;

    protected override void FireProjectile(InvasionEnemy a_Target)
    {
        for (int i = 0; i < NUM_PROJECTILES; i++)
        {
            float angle = i * TOTAL_SPREAD_ANGLE / (NUM_PROJECTILES - 1) - TOTAL_SPREAD_ANGLE / 2;
            Vector3 direction = Vector3.Transform(a_Target.AimPoint - Muzzle, Yaw.Rotation(angle));
            Launch<ProjectileDirectional>("FlowerProjectile").Init(Muzzle, direction, Range, DealDamage);
        }
    }
}

/// <summary>Lobs a boulder that hits every enemy near its landing place.</summary>
public sealed class InvasionTowerBraver : InvasionTower
{
    protected override void DoAttack(InvasionEnemy a_Target) =>
        Launch<ProjectileArc>("BoulderProjectile").Init(Muzzle, a_Target.Owner.Position, DealDamage);
}

/// <summary>Blows a bubble that follows an enemy and puts it to sleep.</summary>
public sealed class InvasionTowerDreamy : InvasionTower
{
    /// <summary>Seconds.</summary>
    static readonly Constraint_Float s_StunDuration = new(1, 2);

    protected override TargettingRule TargetingRule => TargettingRule.Random;

    protected override void DoAttack(InvasionEnemy a_Target) =>
        Launch<ProjectileTargeted>("BubbleProjectile").Init(Muzzle, a_Target, DealDamage);

    protected override void DealDamage(InvasionEnemy a_Enemy)
    {
        base.DealDamage(a_Enemy);
        a_Enemy.ApplyStun(s_StunDuration.RandomValue);
    }
}

/// <summary>Shoots an acorn that follows an enemy and sometimes roots it to the spot.</summary>
public sealed class InvasionTowerTreeny : InvasionTower
{
    protected override void DoAttack(InvasionEnemy a_Target) =>
        Launch<ProjectileTargeted>("AcornProjectile").Init(Muzzle, a_Target, DealDamage);

    protected override void DealDamage(InvasionEnemy a_Enemy)
    {
        base.DealDamage(a_Enemy);
        if (!a_Enemy.IsStanding || Chance.Between(0, 100) > Attribute("rootChance"))
            return;
        float seconds = Attribute("rootDuration");
        a_Enemy.ApplyStun(seconds);
        SceneObject roots = Templates.Make("InvaderRoots", a_Enemy.Owner);
        roots.LocalScale = new(a_Enemy.NavMeshAgent.Radius);
        Delay.Seconds(seconds, roots.Destroy, a_Enemy);
        Battle.PlaySound("TowerTreeny_Roots");
    }
}
