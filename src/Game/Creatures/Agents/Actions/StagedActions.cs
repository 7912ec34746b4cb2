/*
 * Runs timed performances, in which a creature turns to the player while one animation plays. The
 * shared base triggers the animation at the start, turns the creature each frame while the
 * inherited timer runs, and resets the animation at the end; subclasses mostly supply type,
 * duration and trigger. The level-up outro also rewrites the queues of nearby agents before its
 * own animation starts.
 */
namespace Pobbles.Game;

/// <summary>A wait during which the creature faces the player and plays one animation.</summary>
public abstract class AgentAction_Perform(
    AgentAction.ActionType a_Type,
    AIManager_MovingAgent a_Agent,
    float a_Duration,
    EAnimTrigger a_Animation
) : AgentAction_Wait(a_Type, a_Agent, a_Duration)
{
    protected override bool OnBegin()
    {
        Play(a_Animation);
        return true;
    }

    protected override ActionState OnProcess(float a_Seconds)
    {
        Agent.RotateToViewer(a_Seconds);
        // Time counts from the first frame, even while the creature is still turning; a duration
        // of -1 never runs out.
        return base.OnProcess(a_Seconds);
    }

    /// <summary>
    /// Also runs when the action is aborted, provided that it had begun.
    /// </summary>
    protected override void OnEnd() => ResetAnimation();
}

/// <summary>Hangs from the player's finger until it is interrupted.</summary>
public sealed class AgentAction_PlayerGrab(AIManager_MovingAgent a_Agent)
    : AgentAction_Perform(ActionType.PlayerGrab, a_Agent, -1, EAnimTrigger.StartHanging);

public sealed class AgentAction_LevelUpIntro(AIManager_MovingAgent a_Agent, float a_Duration)
    : AgentAction_Perform(ActionType.eLevelUpIntro, a_Agent, a_Duration, EAnimTrigger.LevelUpIntro);

/// <summary>A dance that cannot be interrupted.</summary>
public sealed class AgentAction_GainExp : AgentAction_Perform
{
    public AgentAction_GainExp(AIManager_MovingAgent a_Agent, float a_Duration)
        : base(ActionType.LevelUpOutro, a_Agent, a_Duration, EAnimTrigger.StartDancing) => IsInterruptable = false;
}

/// <summary>Cheers, and calls some of the agents nearby over to admire. It cannot be interrupted.</summary>
public sealed class AgentAction_LevelUpOutro : AgentAction_Perform
{
    /// <summary>
    /// Less than the emotes' EARSHOT of 8, so an admirer that stops here can still ask for a
    /// greeting.
    /// </summary>
    const float ADMIRE_DISTANCE = 4;

    readonly int m_AgentsToCall;
    readonly float m_CallDistance;

    public AgentAction_LevelUpOutro(AIManager_MovingAgent a_Agent, float a_Duration, int a_AgentsToCall, float a_CallDistance)
        : base(ActionType.LevelUpOutro, a_Agent, a_Duration, EAnimTrigger.LevelUpOutro)
    {
        m_AgentsToCall = a_AgentsToCall;
        m_CallDistance = a_CallDistance;
        IsInterruptable = false;
    }

    protected override bool OnBegin()
    {
        AIManager_MovingAgent[] candidates = [.. AIManager_MovingAgent.All.Where(CanBeCalled)];
        // Shuffling first makes the callers picked below random; if there are too few candidates,
        // all are called.
        Chance.Shuffle(candidates.AsSpan());
        foreach (AIManager_MovingAgent admirer in candidates.Take(m_AgentsToCall))
        {
            admirer.CurrentAction_Clear();
            // Pushed to the front before the approach, so it runs after it.
            admirer.ActionStack_PushFront(new AgentAction_AdmireEntity(admirer, Agent.Owner, Chance.Between(4, 8)));
            admirer.ActionStack_PushFront(new AgentAction_ApproachEntity(admirer, Agent.Owner, ADMIRE_DISTANCE));
        }
        return base.OnBegin();
    }

    bool CanBeCalled(AIManager_MovingAgent a_Other) =>
        a_Other != Agent && a_Other.IsAvailable && a_Other.Owner.Position.FlatDistanceTo(Agent.Owner.Position) <= m_CallDistance;
}
