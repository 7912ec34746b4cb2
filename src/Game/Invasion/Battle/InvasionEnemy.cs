using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

/// <summary>A monster. While it is enabled it walks to the nearest standing target and attacks it.</summary>
[Requires(typeof(Hitpoints))]
public sealed partial class InvasionEnemy : Component
{
    /// <summary>The physics layer of the enemies' colliders.</summary>
    public const string LAYER = "Enemy";

    const float DIZZY_SECONDS = 5;
    const float SINK_SPEED = 1;

    /// <summary>An enemy's radius as a share of its model's height.</summary>
    const float RADIUS_PER_HEIGHT = .42f;

    Model m_Model;
    SphereCollider m_Collider;

    /// <summary>The speed at which the walk animation plays at its normal rate.</summary>
    [Authored]
    float m_WalkAnimSpeed = 2;

    /// <summary>How far from its target an enemy stops, in addition to its own radius.</summary>
    [Authored]
    float m_AttackRange = .6f;

    DBData_InvasionEnemy m_Data = null!;
    float m_Height;
    float m_StunTimer;

    public event Action<InvasionEnemy>? Event_OnDeath;

    public Hitpoints HitPoints => field ??= Get<Hitpoints>()!;
    public NavigationAgent NavMeshAgent => field ??= Get<NavigationAgent>()!;
    public Animator Animator => field ??= m_Model.Get<Animator>()!;
    public int Damage => m_Data.damage;
    public float AttackInterval => m_Data.attackInterval;
    public InvasionTarget? Target { get; private set; }
    public bool IsStanding => this.IsAlive() && !HitPoints.IsDead;
    public bool IsStunned => m_StunTimer > 0;

    /// <summary>The point that towers aim at.</summary>
    public Vector3 AimPoint => Owner.Position + InvasionTower.PROJECTILE_TARGET_OFFSET;

    static InvasionGameplayManager Battle => InvasionGameplayManager.Instance!;

    public void Init(DBData_InvasionEnemy a_EnemyData)
    {
        m_Data = a_EnemyData;
        Owner.Name = a_EnemyData.enemyID;
        m_Model.Name = a_EnemyData.enemyID;
        m_Height = m_Model.Shape!.High.Y;
        m_Collider.Radius = m_Height * RADIUS_PER_HEIGHT;
        NavMeshAgent.Radius = m_Collider.Radius;
        NavMeshAgent.Speed = a_EnemyData.moveSpeed;
        NavMeshAgent.StoppingDistance = m_AttackRange;
        HitPoints.BarHeight = m_Height + .4f;
        HitPoints.BarColour = "Love";
        HitPoints.SetMaxHealth(a_EnemyData.health, true);
        HitPoints.Event_OnDeath += TumbleOver;
        Animator.SetNumber("walkAnimSpeedMultiplier", a_EnemyData.moveSpeed / m_WalkAnimSpeed);
        Animator.Reached += OnAnimationEvent;
    }

    public void PlayTeleportFX()
    {
        Particles.Once("InvaderArrives", Owner.Position).Size = m_Collider.Radius;
        Animator.Trigger("arrive");
    }

    /// <summary>Called by the attack animation at the moment of impact.</summary>
    public void DealDamage()
    {
        if (Target is not { IsStanding: true } target)
            return;
        Particles.Once("InvaderBump", target.NearestPointTo(Owner.Position));
        Battle.PlaySound("Invasion_BuildingHit");
        target.HitPoints.TakeDamage(Damage);
    }

    /// <summary>Stuns add up. The enemy keeps its destination meanwhile.</summary>
    public void ApplyStun(float a_Duration)
    {
        if (!IsStanding || a_Duration <= 0)
            return;
        m_StunTimer += a_Duration;
        NavMeshAgent.Enabled = false;
        Animator.SetTruth("stunned", true);
    }

    /// <summary>Ends the enemy's part in the battle. One that is still standing gloats.</summary>
    public void StopFighting()
    {
        if (IsStanding)
            SetState(AIState.Victory);
        Enabled = false;
    }

    protected override void OnFrame()
    {
        if (!IsStunned)
        {
            SetState(Step());
            return;
        }
        m_StunTimer -= Clock.Delta;
        NavMeshAgent.Enabled = !IsStunned;
        Animator.SetTruth("stunned", IsStunned);
    }

    void OnAnimationEvent(string a_Name)
    {
        // A swing that began before the battle ended must not land after it.
        if (a_Name == nameof(DealDamage) && Enabled)
            DealDamage();
    }

    void TumbleOver()
    {
        m_StunTimer = 0;
        m_Collider.Enabled = false;
        SetState(AIState.Dead);
        Event_OnDeath.Raise(this);
        Battle.PlaySound("Invader_Tumble");
        StartRoutine(Sink());
    }

    IEnumerator Sink()
    {
        Particles.Once("InvaderDizzy", Owner.Position + Vector3.UnitY * m_Height * .8f);
        yield return Wait.Seconds(DIZZY_SECONDS);
        Particles.Once("InvaderBurrows", Owner.Position);
        for (float depth = 0; depth < m_Height; depth += SINK_SPEED * Clock.Delta)
        {
            Owner.Position -= Vector3.UnitY * SINK_SPEED * Clock.Delta;
            yield return null;
        }
        Owner.SetActive(false);
    }
}
