namespace Pobbles.Game;

/// <summary>Something that a creature can do at this object: walk up to it, then emote.</summary>
public abstract class AIActivity : Component
{
    [Authored]
    float m_FlimboApproachDistance = 1;

    public void AssignActivityToFlimbo(AIManager_MovingAgent a_Agent)
    {
        a_Agent.ActionStack_PushBack(new AgentAction_ApproachEntity(a_Agent, Owner, m_FlimboApproachDistance));
        a_Agent.ActionStack_PushBack(CreateEmote(a_Agent));
    }

    protected abstract AgentAction CreateEmote(AIManager_MovingAgent a_Agent);
}

public sealed class AIActivity_GreetFlimbo : AIActivity
{
    protected override AgentAction CreateEmote(AIManager_MovingAgent a_Agent) => new AgentAction_GreetEntity(a_Agent, Owner);
}

/// <summary>Admires the object for a random time.</summary>
public abstract class AIActivity_Admire : AIActivity
{
    /// <summary>In seconds.</summary>
    [Authored]
    Constraint_Float m_TimeRange = new(3, 5);

    protected override AgentAction CreateEmote(AIManager_MovingAgent a_Agent) =>
        new AgentAction_AdmireEntity(a_Agent, Owner, m_TimeRange.RandomValue);
}

public sealed class AIActivity_ClearObstacle : AIActivity_Admire;

public sealed class AIActivity_ConstructBuilding : AIActivity_Admire;

public sealed class AIActivity_ExamineBuilding : AIActivity_Admire;
