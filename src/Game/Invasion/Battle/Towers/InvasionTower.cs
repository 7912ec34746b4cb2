using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// Makes a tower's model fight: it keeps one enemy as its target, turns to it and attacks on a fixed interval. The battle adds it
/// to the model's object, so it goes when the tower turns into rubble.
/// </summary>
public abstract class InvasionTower : Component
{
    public enum TargettingRule
    {
        Closest,
        Random,
    }

    /// <summary>From an enemy's feet to the middle of its body.</summary>
    public static readonly Vector3 PROJECTILE_TARGET_OFFSET = new(0, 1.2f, 0);

    /// <summary>Degrees per second.</summary>
    const float TURRET_ROTATION_SPEED = 360;
    const float MUZZLE_HEIGHT = 4;
    const float MUZZLE_REACH = 1.4f;

    /// <summary>The animation event at which a tower with a wind-up fires.</summary>
    const string FIRE_EVENT = "FireProjectile";

    float m_AttackTimer;
    float m_AttackInterval;

    /// <summary>A tower at rest faces the camera.</summary>
    float m_TurretYaw = 180;

    /// <summary>The damage of one hit, including the attack tier.</summary>
    public int Damage { get; private set; }

    /// <summary>In world units.</summary>
    public float Range { get; private set; }

    public string TowerID => Data.towerID;

    protected DBData_InvasionTower Data { get; private set; } = null!;
    protected InvasionEnemy? Target { get; set; }
    protected virtual TargettingRule TargetingRule => TargettingRule.Closest;
    protected static InvasionGameplayManager Battle => InvasionGameplayManager.Instance!;

    /// <summary>Where projectiles start.</summary>
    protected Vector3 Muzzle => Owner.Position + Vector3.UnitY * MUZZLE_HEIGHT + Yaw.Direction(m_TurretYaw) * MUZZLE_REACH;

    /// <summary>Adds the table row's kind of tower to a model, disabled. Returns null for a row without a kind.</summary>
    public static InvasionTower? AddTo(Model a_Model, DBData_InvasionTower a_DbData)
    {
        SceneObject owner = a_Model.Owner;
        InvasionTower? tower = a_DbData.towerID switch
        {
            "TowerBlossom" => owner.Add<InvasionTowerBlossom>(),
            "TowerBraver" => owner.Add<InvasionTowerBraver>(),
            "TowerBreezy" => owner.Add<InvasionTowerBreezy>(),
            "TowerDreamy" => owner.Add<InvasionTowerDreamy>(),
            "TowerGlamy" => owner.Add<InvasionTowerGlammy>(),
            "TowerJolly" => owner.Add<InvasionTowerJolly>(),
            "TowerSmarty" => owner.Add<InvasionTowerSmarty>(),
            "TowerSpecky" => owner.Add<InvasionTowerSpecky>(),
            "TowerTreeny" => owner.Add<InvasionTowerTreeny>(),
            "TowerZippy" => owner.Add<InvasionTowerZippy>(),
            _ => null,
        };
        tower?.Enabled = false;
        tower?.Init(a_DbData);
        return tower;
    }

    public virtual void Init(DBData_InvasionTower a_DbData)
    {
        Data = a_DbData;
        Damage = (int)MathF.Floor(TowerTier.DamageFactor(a_DbData.towerID) * Attribute("damage"));
        Range = Attribute("range") * IslandGrid.NODE;
        m_AttackInterval = Attribute("attackInterval");
        Get<Animator>()!.Reached += OnAnimationEvent;
    }

    protected float Attribute(string a_ID) => Data.GetAttribute(a_ID)?.value ?? 0;

    protected InvasionEnemy? FindTarget() =>
        TargetingRule == TargettingRule.Closest
            ? Battle.FindClosestEnemyToPosition(Owner.Position, Range)
            : Battle.GetRandomEnemyWithinRange(Owner.Position, Range);

    protected override void OnFrame()
    {
        if (KeepOrFindTarget() is not { } target)
            return;
        TurnTurret(target);
        m_AttackTimer += Clock.Delta;
        if (m_AttackTimer < m_AttackInterval)
            return;
        m_AttackTimer -= m_AttackInterval;
        PlayMotion("Attack");
        DoAttack(target);
        Target = null;
    }

    InvasionEnemy? KeepOrFindTarget()
    {
        if (Target is not { IsStanding: true })
            Target = FindTarget();
        return Target;
    }

    /// <summary>Called when the attack animation starts.</summary>
    protected virtual void DoAttack(InvasionEnemy a_Target) { }

    /// <summary>Called by the attack animation after its wind-up, if an enemy is still in range.</summary>
    protected virtual void FireProjectile(InvasionEnemy a_Target) { }

    protected virtual void DealDamage(InvasionEnemy a_Enemy) => a_Enemy.HitPoints.TakeDamage(Damage);

    protected void PlayMotion(string a_Name) => Get<Animator>()!.Trigger(a_Name);

    protected void PlayAttackSound() => Battle.PlaySound(Data.towerID + "_Attack");

    /// <summary>Creates a projectile from its template and plays the tower's sound.</summary>
    protected T Launch<T>(string a_Template)
        where T : Projectile
    {
        PlayAttackSound();
        return Templates.Make(a_Template).Get<T>()!;
    }

    protected void TurnTurret(InvasionEnemy a_Target)
    {
        float goal = Yaw.Of(a_Target.Owner.Position - Owner.Position);
        m_TurretYaw = Yaw.Towards(m_TurretYaw, goal, TURRET_ROTATION_SPEED * Clock.Delta);
        Vector3 ahead = Owner.Position + Yaw.Direction(m_TurretYaw) * Range;
        Model model = Get<Model>()!;
        model.AimPart("turret", ahead);
        model.AimPart("ammo", ahead);
    }

    void OnAnimationEvent(string a_Name)
    {
        // In a long frame the event comes before the tower has looked for its next target.
        if (a_Name == FIRE_EVENT && Enabled && KeepOrFindTarget() is { } target)
            FireProjectile(target);
    }
}
