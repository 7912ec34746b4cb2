using System.Numerics;

namespace Pobbles.Game;

// The enemy's state machine: choose a target, walk to it, face it, attack it.
public sealed partial class InvasionEnemy
{
    public enum AIState
    {
        Idle,
        Moving,
        LookAtTarget,
        Attacking,
        Dead,
        Victory,
    }

    /// <summary>Degrees within which an enemy counts as facing its target.</summary>
    const float ANGLE_RANGE = 5;

    /// <summary>Degrees per second.</summary>
    const float ROTATION_SPEED = 360;

    /// <summary>Seconds after which a walking enemy plans its path again, because the crowd may have pushed it off.</summary>
    const float REPLAN_SECONDS = 4;

    /// <summary>How far the places are scattered at which enemies reach a target.</summary>
    const float DESTINATION_SPREAD = 2.5f;

    /// <summary>Seconds since the last attack or the last planning.</summary>
    float m_Timer;

    public AIState CurrentState { get; private set; }

    public void SetState(AIState a_State)
    {
        if (a_State == CurrentState)
            return;
        CurrentState = a_State;
        m_Timer = a_State == AIState.Attacking ? AttackInterval : 0;
        if (a_State != AIState.Moving)
        {
            NavMeshAgent.ClearPath();
            Animator.SetNumber("speed", 0);
        }
        if (a_State is AIState.Dead or AIState.Victory)
        {
            NavMeshAgent.Enabled = false;
            Animator.Trigger(a_State == AIState.Dead ? "dead" : "gloat");
        }
    }

    /// <summary>Runs the current state for one frame and returns the next.</summary>
    AIState Step() =>
        CurrentState switch
        {
            AIState.Dead or AIState.Victory => CurrentState,
            AIState.Idle => ChooseTarget(),
            _ when Target is not { IsStanding: true } => AIState.Idle,
            AIState.Moving => Walk(Target),
            AIState.LookAtTarget => TurnTowards(Target),
            _ => Attack(),
        };

    AIState ChooseTarget()
    {
        Target = Battle.TakeSearchTurn() ? Battle.FindClosestBuildingToEnemy(this) : null;
        if (Target == null)
            return AIState.Idle;
        Vector3 scatter = new Vector3(Chance.Between(-1, 1), 0, Chance.Between(-1, 1)) * DESTINATION_SPREAD;
        Vector3 wall = Target.NearestPointTo(Target.NearestPointTo(Owner.Position) + scatter);
        NavMeshAgent.Destination = InvasionGameplayManager.StandingPlace(wall, Owner.Position);
        return AIState.Moving;
    }

    AIState Walk(InvasionTarget a_Target)
    {
        if (NavMeshAgent.IsPathStale)
            return AIState.Idle;
        float gap = InvasionGameplayManager.HorizontalDistance(Owner.Position, a_Target.NearestPointTo(Owner.Position));
        // The path to a walled-in target ends at the nearest reachable place, from where the enemy attacks.
        bool isAtPathEnd = NavMeshAgent.RemainingDistance <= NavMeshAgent.StoppingDistance;
        if (isAtPathEnd || gap <= m_AttackRange + NavMeshAgent.Radius)
            return AIState.LookAtTarget;
        Animator.SetNumber("speed", NavMeshAgent.Velocity.Length());
        m_Timer += Clock.Delta;
        if (m_Timer > REPLAN_SECONDS)
        {
            m_Timer = 0;
            NavMeshAgent.Destination = NavMeshAgent.Destination;
        }
        return AIState.Moving;
    }

    AIState TurnTowards(InvasionTarget a_Target)
    {
        float goal = Yaw.Of(a_Target.Owner.Position - Owner.Position);
        float yaw = Yaw.Towards(Yaw.Of(Owner.Forward), goal, ROTATION_SPEED * Clock.Delta);
        Owner.Rotation = Yaw.Rotation(yaw);
        return Yaw.Between(yaw, goal) <= ANGLE_RANGE ? AIState.Attacking : AIState.LookAtTarget;
    }

    AIState Attack()
    {
        m_Timer += Clock.Delta;
        if (m_Timer > AttackInterval)
        {
            m_Timer -= AttackInterval;
            Animator.Trigger("attack");
            Battle.PlaySound("Invader_Attack." + m_Data.groupID);
        }
        return AIState.Attacking;
    }
}
