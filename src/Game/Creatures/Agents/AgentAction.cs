namespace Pobbles.Game;

/// <summary>One step of an agent's behaviour. It begins, is processed once per frame and ends; it is never reused.</summary>
public abstract class AgentAction(AgentAction.ActionType a_Type)
{
    public enum ActionState
    {
        Invalid,
        NotStarted,
        Continue,
        End,
    }

    public enum ActionType
    {
        Invalid,
        UnassignFromActivity,
        Wait,
        eLevelUpIntro,
        LevelUpOutro,
        GetStartledByEntity,
        eAdmireEntity,
        GreetEntity,
        MoveToTarget,
        ApproachEntity,
        Wander,
        GreetBuilding,
        LookAtTarget,
        FleeFromTarget,
        PlayerGrab,
        DynastyGeneralCaptureTower,
    }

    bool m_HasBegun;

    public ActionType Type { get; } = a_Type;
    public ActionState CurrentState { get; private set; } = ActionState.NotStarted;
    public bool IsInterruptable { get; set; } = true;

    /// <summary>Returns false if the action has begun before or cannot be done.</summary>
    public bool Action_Begin()
    {
        if (CurrentState != ActionState.NotStarted)
            return false;
        CurrentState = ActionState.Continue;
        m_HasBegun = OnBegin();
        return m_HasBegun;
    }

    /// <summary>Returns End when the action is done, and Invalid when it has failed.</summary>
    public ActionState Action_Process(float a_Seconds) =>
        CurrentState == ActionState.Continue ? OnProcess(a_Seconds) : CurrentState;

    /// <summary>Finishes or aborts the action, also one that is still queued. Returns false if it has ended before.</summary>
    public bool Action_End()
    {
        if (CurrentState == ActionState.End)
            return false;
        CurrentState = ActionState.End;
        if (m_HasBegun)
            OnEnd();
        OnDiscarded();
        return true;
    }

    protected virtual bool OnBegin() => true;

    protected abstract ActionState OnProcess(float a_Seconds);

    /// <summary>Called once, and only if the action has begun.</summary>
    protected virtual void OnEnd() { }

    /// <summary>Called once, whether or not the action has begun.</summary>
    protected virtual void OnDiscarded() { }
}

/// <summary>An action of an agent that walks and has a model.</summary>
public abstract class AgentAction_Moving(AgentAction.ActionType a_Type, AIManager_MovingAgent a_Agent) : AgentAction(a_Type)
{
    protected AIManager_MovingAgent Agent { get; } = a_Agent;

    protected void Play(EAnimTrigger a_Trigger) => Agent.ModelAnimator?.PlayAnimationTrigger(a_Trigger);

    protected void ResetAnimation() => Agent.ModelAnimator?.Animation_ResetFields();
}
