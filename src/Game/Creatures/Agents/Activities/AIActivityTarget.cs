namespace Pobbles.Game;

/// <summary>Offers the <see cref="AIActivity"/> components on its object to a limited number of agents.</summary>
public sealed class AIActivityTarget : Component
{
    readonly List<AIManager_MovingAgent> m_AssignedMovingAgents = [];

    [Authored]
    bool m_RegisterWithActivityManagerOnStart = true;

    [Authored]
    int m_AssignedFlimboCapacity = 1;

    public bool AssignedFlimboCapacityReached => m_AssignedMovingAgents.Count >= m_AssignedFlimboCapacity;

    public void RegisterWithActivityManager()
    {
        m_RegisterWithActivityManagerOnStart = false;
        AIActivityManager.Instance?.RegisterActivityTarget(this);
    }

    /// <summary>Also holds if it is called before the target's first frame.</summary>
    public void UnregisterFromActivityManager()
    {
        m_RegisterWithActivityManagerOnStart = false;
        AIActivityManager.Instance?.UnregisterActivityTarget(this);
    }

    public void SetOffered(bool a_Offered)
    {
        if (a_Offered)
            RegisterWithActivityManager();
        else
            UnregisterFromActivityManager();
    }

    /// <summary>Queues a random activity, followed by the action that frees the place again.</summary>
    public bool AssignActivityToFlimbo(AIManager_MovingAgent a_Agent)
    {
        if (AssignedFlimboCapacityReached || GetRandomAIActivity() is not { } activity)
            return false;
        if (!activity.AssignActivityToFlimbo(a_Agent))
            return false;
        a_Agent.ActionStack_PushBack(new AgentAction_UnassignFromActivity(a_Agent, this));
        m_AssignedMovingAgents.Add(a_Agent);
        return true;
    }

    public void UnassignFlimboFromActivity(AIManager_MovingAgent a_Agent) => m_AssignedMovingAgents.Remove(a_Agent);

    AIActivity? GetRandomAIActivity() => Owner.GetAll<AIActivity>().ToList() is { Count: > 0 } all ? Chance.Of(all) : null;

    protected override void OnFirstFrame()
    {
        if (m_RegisterWithActivityManagerOnStart)
            RegisterWithActivityManager();
    }

    protected override void OnDestroyed()
    {
        UnregisterFromActivityManager();
        foreach (AIManager_MovingAgent agent in m_AssignedMovingAgents.FindAll(a_Agent => a_Agent.IsAlive()))
        {
            agent.ActionStack_Clear();
            if (agent.IsAvailable)
                agent.CurrentAction_Clear();
        }
    }
}

/// <summary>Frees the agent's place at an activity target, also when it is aborted while still in the queue.</summary>
public sealed class AgentAction_UnassignFromActivity(AIManager_MovingAgent a_Agent, AIActivityTarget a_Target)
    : AgentAction_Moving(ActionType.UnassignFromActivity, a_Agent)
{
    protected override ActionState OnProcess(float a_Seconds) => ActionState.End;

    protected override void OnDiscarded() => a_Target.UnassignFlimboFromActivity(Agent);
}
