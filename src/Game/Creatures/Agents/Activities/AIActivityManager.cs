namespace Pobbles.Game;

/// <summary>Knows the places on the island where an idle creature can do something.</summary>
public sealed class AIActivityManager : BehaviourSingleton<AIActivityManager>
{
    readonly List<AIActivityTarget> m_Targets = [];

    /// <summary>Queues an activity at a random target. Returns false if there is none with room.</summary>
    public bool AssignActivityToAIManager(AIManager_MovingAgent a_Agent) =>
        GetRandomActivityTarget(a_Agent.Owner)?.AssignActivityToFlimbo(a_Agent) ?? false;

    /// <summary>A visible target that has room for another agent, or null.</summary>
    public AIActivityTarget? GetRandomActivityTarget(SceneObject? a_Excluded = null)
    {
        List<AIActivityTarget> available = m_Targets.FindAll(a_Target =>
            a_Target.Owner.Active && a_Target.Owner != a_Excluded && !a_Target.AssignedFlimboCapacityReached
        );
        return available.Count > 0 ? Chance.Of(available) : null;
    }

    public void RegisterActivityTarget(AIActivityTarget a_Target)
    {
        if (!m_Targets.Contains(a_Target))
            m_Targets.Add(a_Target);
    }

    /// <summary>Agents that are already on their way keep their activity.</summary>
    public void UnregisterActivityTarget(AIActivityTarget a_Target) => m_Targets.Remove(a_Target);
}
