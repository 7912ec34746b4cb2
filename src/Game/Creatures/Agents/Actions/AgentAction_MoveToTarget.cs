using System.Numerics;

namespace Pobbles.Game;

/// <summary>Walks to a point, or as near to it as possible, round buildings and other agents. Fails if it makes no headway.</summary>
public class AgentAction_MoveToTarget(
    AgentAction.ActionType a_Type,
    AIManager_MovingAgent a_Agent,
    Vector3 a_Destination,
    float a_RepathInterval,
    WalkAreas a_Areas
) : AgentAction_Moving(a_Type, a_Agent)
{
    /// <summary>In seconds.</summary>
    public const float USUAL_REPATH_INTERVAL = .5f;

    /// <summary>A walk is given up if it covers less than this distance in this time.</summary>
    const float HEADWAY_DISTANCE = .6f,
        HEADWAY_SECONDS = 1.5f;

    /// <summary>Ends a walk that keeps moving without arriving, as behind a creature that is carried about.</summary>
    const float LONGEST_WALK_SECONDS = 90;

    WalkPath m_Path = new(WalkPathStatus.Invalid, []);
    int m_CurrentTargetCornerIndex;
    Vector3 m_HeadwayStart;
    float m_RepathTimer,
        m_HeadwayTimer,
        m_WalkTimer;

    public AgentAction_MoveToTarget(
        AIManager_MovingAgent a_Agent,
        Vector3 a_Destination,
        float a_RepathInterval = USUAL_REPATH_INTERVAL,
        WalkAreas a_Areas = WalkAreas.All
    )
        : this(ActionType.MoveToTarget, a_Agent, a_Destination, a_RepathInterval, a_Areas) { }

    protected Vector3 Destination { get; set; } = a_Destination;
    protected WalkAreas Areas { get; } = a_Areas;
    protected bool IsPathComplete => m_Path.Status == WalkPathStatus.Complete;

    protected override bool OnBegin()
    {
        if (!FindPath())
            return false;
        m_HeadwayStart = Agent.Owner.Position;
        Agent.SetWalking(true);
        return true;
    }

    protected override ActionState OnProcess(float a_Seconds)
    {
        m_RepathTimer += a_Seconds;
        if (m_RepathTimer >= a_RepathInterval && !FindPath())
            return ActionState.Invalid;
        if (!IsMakingHeadway(a_Seconds))
        {
            Agent.AskForRoom();
            return ActionState.Invalid;
        }
        if (NextSteeringPoint() is not { } point)
            return ActionState.End;

        bool walks = Agent.RotateToTarget(point, a_Seconds) <= Agent.MaximumTurnAngleDuringWalk;
        float speed = walks ? Agent.NavMeshAgent.Speed : 0;
        // Stepping towards the point rather than along the facing keeps the agent on its path in narrow places.
        Agent.Step(Agent.Owner.Position.FlatDirectionTo(point) * speed * a_Seconds);
        Agent.Animate_UpdateMovementSpeed(Agent.NavMeshAgent.Speed);
        return ActionState.Continue;
    }

    protected override void OnEnd() => StopWalking();

    protected void StopWalking()
    {
        Agent.SetWalking(false);
        Agent.Animate_UpdateMovementSpeed(0);
    }

    protected virtual bool FindPath()
    {
        m_Path = Navigation.FindPath(Agent.Owner.Position, Destination, Areas);
        m_RepathTimer = 0;
        m_CurrentTargetCornerIndex = 0;
        return m_Path.Status != WalkPathStatus.Invalid;
    }

    /// <summary>The next corner, or a point beside an agent that is in the way. Null when the walk is over.</summary>
    Vector3? NextSteeringPoint()
    {
        for (; m_CurrentTargetCornerIndex < m_Path.Corners.Count; m_CurrentTargetCornerIndex++)
        {
            Vector3 corner = m_Path.Corners[m_CurrentTargetCornerIndex];
            if (Agent.WithinProximity(corner))
                continue;
            if (Agent.FindBlocker(corner) is not { } blocker)
                return corner;
            Vector3 blockerPosition = blocker.Owner.Position;
            float spacing = Agent.SpacingTo(blocker);
            if (blockerPosition.FlatDistanceTo(corner) >= spacing)
                return Agent.FindDetour(blocker, corner) ?? corner;
            // The corner itself is taken, so standing next to its occupant counts as reaching it.
            if (Agent.Owner.Position.FlatDistanceTo(blockerPosition) > spacing * 1.2f)
                return corner;
        }
        return null;
    }

    bool IsMakingHeadway(float a_Seconds)
    {
        m_WalkTimer += a_Seconds;
        m_HeadwayTimer += a_Seconds;
        if (m_HeadwayTimer < HEADWAY_SECONDS)
            return true;
        float covered = m_HeadwayStart.FlatDistanceTo(Agent.Owner.Position);
        m_HeadwayTimer = 0;
        m_HeadwayStart = Agent.Owner.Position;
        return covered >= HEADWAY_DISTANCE && m_WalkTimer < LONGEST_WALK_SECONDS;
    }
}
