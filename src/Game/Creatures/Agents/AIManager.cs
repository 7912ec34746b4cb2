namespace Pobbles.Game;

/// <summary>An agent: runs its current action every frame, then the queued ones, and refills the queue when it is empty.</summary>
public abstract class AIManager : Component
{
    /// <summary>Limits the work in a frame when actions keep failing to begin.</summary>
    const int BEGIN_ATTEMPTS = 10;

    readonly List<AgentAction> m_ActionQueue = [];

    public AgentAction? CurrentAction { get; private set; }

    public AgentAction.ActionType GetTypeOfCurrentActon() => CurrentAction?.Type ?? AgentAction.ActionType.Invalid;

    public AgentAction.ActionType GetTypeOfFirstQueuedActon() =>
        m_ActionQueue.FirstOrDefault()?.Type ?? AgentAction.ActionType.Invalid;

    public void ActionStack_PushBack(AgentAction a_Action) => m_ActionQueue.Add(a_Action);

    public void ActionStack_PushFront(AgentAction a_Action) => m_ActionQueue.Insert(0, a_Action);

    /// <summary>Aborts the queued actions, but not the current one.</summary>
    public void ActionStack_Clear()
    {
        while (ActionQueue_Dequeue() is { } action)
            action.Action_End();
    }

    public void CurrentAction_Clear()
    {
        AgentAction? action = CurrentAction;
        CurrentAction = null;
        action?.Action_End();
    }

    /// <summary>Replaces the current action. Returns false if it cannot be interrupted and the forced one was dropped.</summary>
    /// <param name="a_Forced">Null aborts any action, so that the agent goes on with its queue.</param>
    /// <param name="a_InsertAtFront">Whether the forced action comes next if the current one cannot be interrupted.</param>
    public bool InterruptCurrentAction(AgentAction? a_Forced, bool a_InsertAtFront)
    {
        if (a_Forced != null && CurrentAction is { IsInterruptable: false })
        {
            if (a_InsertAtFront)
                ActionStack_PushFront(a_Forced);
            return a_InsertAtFront;
        }
        Begin(a_Forced);
        return true;
    }

    /// <summary>Returns whether the agent has a running action afterwards.</summary>
    public bool CurrentAction_Process()
    {
        if (CurrentAction is { } action)
        {
            bool continues = action.Action_Process(Clock.Delta) == AgentAction.ActionState.Continue;
            // The step may have caused another action to be forced on this agent.
            if (CurrentAction != null && (continues || CurrentAction != action))
                return true;
        }
        CurrentAction_Clear();
        for (int attempt = 0; attempt < BEGIN_ATTEMPTS; attempt++)
        {
            if (m_ActionQueue.Count == 0)
                ActionQueue_Populate();
            if (Begin(ActionQueue_Dequeue()))
                return true;
        }
        return false;
    }

    /// <summary>Queues what the agent does next. Called when the queue is empty.</summary>
    protected abstract void ActionQueue_Populate();

    protected override void OnFrame() => CurrentAction_Process();

    /// <summary>Frees the place that the agent has taken at an activity.</summary>
    protected override void OnDestroyed() => ActionStack_Clear();

    AgentAction? ActionQueue_Dequeue()
    {
        if (m_ActionQueue is not [AgentAction first, ..])
            return null;
        m_ActionQueue.RemoveAt(0);
        return first;
    }

    bool Begin(AgentAction? a_Action)
    {
        CurrentAction_Clear();
        CurrentAction = a_Action;
        if (a_Action != null && a_Action.Action_Begin())
            return true;
        CurrentAction_Clear();
        return false;
    }
}
