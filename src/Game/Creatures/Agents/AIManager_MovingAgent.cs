using System.Numerics;

namespace Pobbles.Game;

/// <summary>An agent that walks. It steers itself; its navigation agent supplies speed, turning speed and radius.</summary>
[Requires(typeof(NavigationAgent))]
public abstract partial class AIManager_MovingAgent : AIManager
{
    static readonly List<AIManager_MovingAgent> s_Agents = [];

    [Authored]
    Constraint_Float m_WanderRange = new(3, 9);

    /// <summary>How close counts as having reached a corner of the path.</summary>
    [Authored]
    float m_DestinationApproachProximity = .3f;

    /// <summary>In degrees. With more than this left to turn, the agent turns on the spot.</summary>
    [Authored]
    float m_MaximumTurnAngleDuringWalk = 50;

    /// <summary>All enabled agents.</summary>
    public static IReadOnlyList<AIManager_MovingAgent> All => s_Agents;

    public NavigationAgent NavMeshAgent => field ??= Get<NavigationAgent>()!;
    public GameEntity_Mobile? GameEntity => field ??= Get<GameEntity_Mobile>();
    public Animator_MovingAgent? ModelAnimator => GameEntity?.ModelAnimator;
    public float MaximumTurnAngleDuringWalk => m_MaximumTurnAngleDuringWalk;

    /// <summary>The action that the player or the story last forced on the agent.</summary>
    public AgentAction? StagedAction { get; set; }

    /// <summary>Whether other agents may draw this one into a greeting or call it over.</summary>
    public bool IsAvailable =>
        EnabledAndActive && NavMeshAgent.Enabled && (CurrentAction == null || CurrentAction != StagedAction);

    public void Animate_UpdateMovementSpeed(float a_Speed) => ModelAnimator?.Animate_UpdateMovementSpeed(a_Speed);

    public bool WithinProximity(Vector3 a_Point) => Owner.Position.FlatDistanceTo(a_Point) < m_DestinationApproachProximity;

    /// <summary>Turns towards a point for that many seconds. Returns the angle that is left, in degrees; under 1 counts as 0.</summary>
    public float RotateToTarget(Vector3 a_Point, float a_Seconds)
    {
        Vector3 direction = Owner.Position.FlatDirectionTo(a_Point);
        float heading = Steering.Heading(Owner.Forward);
        float turn = float.RadiansToDegrees(MathF.IEEERemainder(Steering.Heading(direction) - heading, MathF.Tau));
        if (direction == Vector3.Zero || MathF.Abs(turn) < 1)
            return 0;
        float limit = NavMeshAgent.AngularSpeed * a_Seconds;
        float step = Math.Clamp(turn, -limit, limit);
        Owner.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, heading + float.DegreesToRadians(step));
        return MathF.Abs(turn - step);
    }

    /// <summary>Like <see cref="RotateToTarget"/>, so that the player sees the face.</summary>
    /// <param name="a_Aside">In radians, from looking straight at the camera.</param>
    public float RotateToViewer(float a_Seconds, float a_Aside = 0)
    {
        if (Camera.Main is not { } camera)
            return 0;
        float heading = Steering.Heading(Owner.Position.FlatOffsetTo(camera.Owner.Position)) + a_Aside;
        return RotateToTarget(Owner.Position + Steering.Direction(heading), a_Seconds);
    }

    /// <summary>Waves, and stays for that long unless it has something else to do for the player or the story.</summary>
    public void WaitForPlayer(float a_Seconds)
    {
        if (!IsAvailable)
            return;
        AgentAction wait = new AgentAction_Idle(this, a_Seconds, EAnimTrigger.Wave);
        if (InterruptCurrentAction(wait, false))
            StagedAction = wait;
    }

    protected AgentAction IdleWait() => new AgentAction_Idle(this, Chance.Between(2, 6));

    protected AgentAction Wander() => new AgentAction_Wander(this, m_WanderRange.Max, m_WanderRange.Min);

    protected override void OnEnabled() => s_Agents.Add(this);

    protected override void OnDisabled() => s_Agents.Remove(this);

    protected override void OnFrame()
    {
        if (IsAvailable)
            EscapeIfTrapped();
        base.OnFrame();
    }

    static AIManager_MovingAgent() => Statics.OnReset(s_Agents.Clear);
}
