namespace Pobbles.Game;

/// <summary>Does nothing for a number of seconds or, with a negative duration, until it is interrupted.</summary>
public class AgentAction_Wait(AgentAction.ActionType a_Type, AIManager_MovingAgent a_Agent, float a_Duration)
    : AgentAction_Moving(a_Type, a_Agent)
{
    float m_WaitTimer;

    public AgentAction_Wait(AIManager_MovingAgent a_Agent, float a_Duration = -1)
        : this(ActionType.Wait, a_Agent, a_Duration) { }

    protected float Duration { get; set; } = a_Duration;

    protected override ActionState OnProcess(float a_Seconds)
    {
        m_WaitTimer += a_Seconds;
        return Duration >= 0 && m_WaitTimer >= Duration ? ActionState.End : ActionState.Continue;
    }
}
