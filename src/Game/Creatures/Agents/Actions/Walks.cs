using System.Numerics;

namespace Pobbles.Game;

/// <summary>Walks up to an object, following it if it moves, until it is within a distance or as near as the ground allows.</summary>
public sealed class AgentAction_ApproachEntity(
    AIManager_MovingAgent a_Agent,
    SceneObject a_Target,
    float a_ApproachDistance,
    WalkAreas a_Areas = WalkAreas.All
) : AgentAction_MoveToTarget(ActionType.ApproachEntity, a_Agent, Vector3.Zero, USUAL_REPATH_INTERVAL, a_Areas)
{
    const float SEARCH_DISTANCE = 20;

    /// <summary>How far the search for free ground starts towards the agent, so that it stops at the near side of a building.</summary>
    const float NEAR_SIDE_BIAS = 1;

    /// <summary>Walks to the point at the approach distance to the left or right of the object on the screen.</summary>
    public bool StopsBeside { get; init; }

    protected override bool OnBegin() => a_Target.IsAlive() && base.OnBegin();

    protected override ActionState OnProcess(float a_Seconds)
    {
        if (!a_Target.IsAlive())
            return ActionState.Invalid;
        bool isNear = Vector3.Distance(Agent.Owner.Position, a_Target.Position) <= a_ApproachDistance;
        return isNear && !StopsBeside ? ActionState.End : base.OnProcess(a_Seconds);
    }

    protected override bool FindPath()
    {
        Vector3 towardsAgent = a_Target.Position.FlatDirectionTo(Agent.Owner.Position);
        Vector3 offset = StopsBeside ? NearerSideOnScreen(towardsAgent) * a_ApproachDistance : towardsAgent * NEAR_SIDE_BIAS;
        Vector3 nearSide = a_Target.Position + offset;
        Destination = Navigation.Nearest(nearSide, SEARCH_DISTANCE, Areas) ?? nearSide;
        return base.FindPath();
    }

    static Vector3 NearerSideOnScreen(Vector3 a_Direction)
    {
        Vector3 side = Steering.Direction(Steering.Heading(Camera.Main?.Owner.Forward ?? Vector3.UnitZ) + MathF.PI / 2);
        return Vector3.Dot(side, a_Direction) < 0 ? -side : side;
    }
}

/// <summary>Walks to a random point between two distances away.</summary>
public sealed class AgentAction_Wander(
    AIManager_MovingAgent a_Agent,
    float a_MaxDistance,
    float a_MinDistance,
    WalkAreas a_Areas = WalkAreas.All
) : AgentAction_MoveToTarget(ActionType.Wander, a_Agent, Vector3.Zero, USUAL_REPATH_INTERVAL, a_Areas)
{
    const int TRIES = 11;
    const float SNAP_DISTANCE = 1.1f;

    protected override bool OnBegin()
    {
        for (int attempt = 0; attempt < TRIES; attempt++)
        {
            Vector3 candidate = Agent.Owner.Position + Steering.RandomDirection() * Chance.Between(a_MinDistance, a_MaxDistance);
            // A slope may be crossed, but is no place to stand.
            if (Navigation.Nearest(candidate, SNAP_DISTANCE, Areas & ~WalkAreas.Slope) is not { } place)
                continue;
            // The first tries hold out for a place without company.
            if (attempt < TRIES / 2 && Agent.CompanyAt(place) > 0)
                continue;
            Destination = place;
            return base.OnBegin();
        }
        return false;
    }
}

/// <summary>Walks to a point by a building, then thinks about it or admires it. Does not begin if the point is out of reach.</summary>
public sealed class AgentAction_GreetBuilding(
    AIManager_MovingAgent a_Agent,
    AIManager_Building a_Building,
    Vector3 a_Destination,
    float a_Duration,
    float a_RepathInterval,
    WalkAreas a_Areas = WalkAreas.All
) : AgentAction_MoveToTarget(ActionType.GreetBuilding, a_Agent, a_Destination, a_RepathInterval, a_Areas)
{
    bool m_HasArrived;
    float m_WaitTimer;

    protected override bool OnBegin() => base.OnBegin() && IsPathComplete;

    protected override ActionState OnProcess(float a_Seconds)
    {
        if (!a_Building.IsAlive())
            return ActionState.Invalid;
        if (m_HasArrived)
        {
            m_WaitTimer += a_Seconds;
            return m_WaitTimer >= a_Duration ? ActionState.End : ActionState.Continue;
        }
        ActionState walk = base.OnProcess(a_Seconds);
        if (walk != ActionState.End)
            return walk;
        m_HasArrived = true;
        StopWalking();
        Play(Chance.Below(2) == 1 ? EAnimTrigger.StartThinking : EAnimTrigger.Admire);
        return ActionState.Continue;
    }

    protected override void OnEnd()
    {
        base.OnEnd();
        ResetAnimation();
    }
}

/// <summary>Runs straight away from an object until it is a distance away, or has had the time to get that far.</summary>
public sealed class AgentAction_FleeFromTarget(AIManager_MovingAgent a_Agent, SceneObject a_Target, float a_Distance)
    : AgentAction_Moving(ActionType.FleeFromTarget, a_Agent)
{
    const float SPEED_FACTOR = 1.5f;

    float m_Attempted;

    protected override bool OnBegin()
    {
        float heading = Steering.Heading(a_Target.Position.FlatOffsetTo(Agent.Owner.Position));
        Agent.Owner.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, heading);
        Agent.Animate_UpdateMovementSpeed(Agent.NavMeshAgent.Speed * SPEED_FACTOR);
        return true;
    }

    protected override ActionState OnProcess(float a_Seconds)
    {
        if (m_Attempted > a_Distance || Vector3.Distance(Agent.Owner.Position, a_Target.Position) > a_Distance)
            return ActionState.End;
        float step = Agent.NavMeshAgent.Speed * SPEED_FACTOR * a_Seconds;
        m_Attempted += step;
        Agent.Step(Agent.Owner.Forward * step);
        return ActionState.Continue;
    }

    protected override void OnEnd() => Agent.Animate_UpdateMovementSpeed(0);
}
