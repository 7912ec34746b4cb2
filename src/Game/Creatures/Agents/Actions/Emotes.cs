namespace Pobbles.Game;

/// <summary>Turns towards an object, then plays an animation. The duration counts from the start of the animation.</summary>
/// <param name="a_MaxRotationToStartAnimation">In degrees: the animation starts when less than this is left to turn.</param>
public abstract class AgentAction_EmoteToEntity(
    AgentAction.ActionType a_Type,
    AIManager_MovingAgent a_Agent,
    SceneObject a_Target,
    float a_Duration,
    float a_MaxRotationToStartAnimation = .1f
) : AgentAction_Wait(a_Type, a_Agent, a_Duration)
{
    /// <summary>A creature that could not get this close is not noticed.</summary>
    const float EARSHOT = 8;

    bool m_AnimationActive;

    protected override bool OnBegin() => a_Target.IsAlive();

    protected override ActionState OnProcess(float a_Seconds)
    {
        if (!a_Target.IsAlive())
            return ActionState.Invalid;
        float remaining = Agent.RotateToTarget(a_Target.Position, a_Seconds);
        if (m_AnimationActive)
            return base.OnProcess(a_Seconds);
        if (remaining < a_MaxRotationToStartAnimation)
        {
            m_AnimationActive = true;
            FireEvent();
        }
        return ActionState.Continue;
    }

    protected override void OnEnd() => ResetAnimation();

    protected abstract void FireEvent();

    /// <summary>Makes the target greet back if it is an agent, unless it is greeting already or is held by the player or the story.</summary>
    protected void AskForGreeting()
    {
        if (
            a_Target.Get<AIManager_MovingAgent>() is not { } other
            || Agent.Owner.Position.FlatDistanceTo(a_Target.Position) > EARSHOT
        )
        {
            return;
        }
        if (
            other.GetTypeOfCurrentActon() == ActionType.GreetEntity
            || other.GetTypeOfFirstQueuedActon() == ActionType.GreetEntity
        )
        {
            return;
        }
        // An action that cannot be interrupted is safe: the greeting waits behind it.
        if (other.IsAvailable || other.CurrentAction is { IsInterruptable: false })
            other.InterruptCurrentAction(new AgentAction_GreetEntity(other, Agent.Owner), true);
    }
}

public sealed class AgentAction_AdmireEntity(AIManager_MovingAgent a_Agent, SceneObject a_Target, float a_Duration)
    : AgentAction_EmoteToEntity(ActionType.eAdmireEntity, a_Agent, a_Target, a_Duration)
{
    protected override void FireEvent()
    {
        Play(EAnimTrigger.Admire);
        AskForGreeting();
    }
}

public sealed class AgentAction_GreetEntity(AIManager_MovingAgent a_Agent, SceneObject a_Target)
    : AgentAction_EmoteToEntity(ActionType.GreetEntity, a_Agent, a_Target, SECONDS)
{
    const float SECONDS = 4;

    protected override void FireEvent()
    {
        Play(EAnimTrigger.Wave);
        AskForGreeting();
    }
}

/// <param name="a_Duration">Negative lasts until the agent is interrupted or resumed.</param>
public sealed class AgentAction_GetStartledByEntity(AIManager_MovingAgent a_Agent, SceneObject a_Target, float a_Duration)
    : AgentAction_EmoteToEntity(ActionType.GetStartledByEntity, a_Agent, a_Target, a_Duration, 45)
{
    protected override void FireEvent() => Play(EAnimTrigger.Startle);
}

/// <summary>Turns towards an object, and waits once it nearly faces it.</summary>
public sealed class AgentAction_LookAtTarget(AIManager_MovingAgent a_Agent, SceneObject a_Target, float a_WaitTimeAfterRotating)
    : AgentAction_Wait(ActionType.LookAtTarget, a_Agent, a_WaitTimeAfterRotating)
{
    const float FACING_DEGREES = 10;

    protected override bool OnBegin()
    {
        Agent.SetWalking(false);
        return true;
    }

    protected override ActionState OnProcess(float a_Seconds)
    {
        if (!a_Target.IsAlive())
            return ActionState.End;
        bool isFacing = Agent.RotateToTarget(a_Target.Position, a_Seconds) < FACING_DEGREES;
        return base.OnProcess(isFacing ? a_Seconds : 0);
    }
}
