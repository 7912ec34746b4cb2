namespace Pobbles.Game;

/// <summary>Something that a creature can do at this object: walk up to it, then emote.</summary>
public abstract class AIActivity : Component
{
    [Authored]
    float m_FlimboApproachDistance = 1;

    /// <summary>Whether the agent stops beside the object, as the player sees it, so that neither hides the other.</summary>
    protected virtual bool StopsBeside => false;

    /// <summary>Returns false, and queues nothing, if the activity is not on offer at the moment.</summary>
    public virtual bool AssignActivityToFlimbo(AIManager_MovingAgent a_Agent)
    {
        a_Agent.ActionStack_PushBack(
            new AgentAction_ApproachEntity(a_Agent, Owner, m_FlimboApproachDistance) { StopsBeside = StopsBeside }
        );
        a_Agent.ActionStack_PushBack(CreateEmote(a_Agent));
        return true;
    }

    protected abstract AgentAction CreateEmote(AIManager_MovingAgent a_Agent);
}

public sealed class AIActivity_GreetFlimbo : AIActivity
{
    protected override bool StopsBeside => true;

    /// <summary>Nobody sets out to greet a creature that has company, or greetings would draw the whole island into one heap.</summary>
    public override bool AssignActivityToFlimbo(AIManager_MovingAgent a_Agent) =>
        Get<AIManager_MovingAgent>()!.CompanyAt(Owner.Position) == 0 && base.AssignActivityToFlimbo(a_Agent);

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
