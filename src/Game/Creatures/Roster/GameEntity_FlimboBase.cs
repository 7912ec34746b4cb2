using System.Numerics;

namespace Pobbles.Game;

/// <summary>A creature that an agent drives over the island.</summary>
public abstract class GameEntity_FlimboBase : GameEntity_Mobile
{
    public NavigationAgent NavMeshAgent => Get<NavigationAgent>()!;
    public AIManager_MovingAgent AIManager => Get<AIManager_MovingAgent>()!;

    /// <summary>Null for a creature that others do not come to greet.</summary>
    public AIActivityTarget? AIActivityTarget => Get<AIActivityTarget>();

    protected override void OnCreated()
    {
        base.OnCreated();
        RegisterOnClickCallback(OnClicked);
    }

    public void DetachFromNavmesh() => NavMeshAgent.Enabled = false;

    public void AtttachToNavmesh(Vector3 a_Position)
    {
        NavMeshAgent.Warp(a_Position);
        NavMeshAgent.Enabled = true;
    }

    /// <summary>Forces an action on the creature. Other creatures leave it alone until the action or the interruption ends.</summary>
    public void InterruptAI(AgentAction? a_Action)
    {
        AIActivityTarget?.UnregisterFromActivityManager();
        AIManager.InterruptCurrentAction(a_Action, false);
        AIManager.StagedAction = a_Action;
    }

    public void ResumeAI()
    {
        AIManager.InterruptCurrentAction(null, false);
        AIActivityTarget?.RegisterWithActivityManager();
    }

    public abstract void CheckForDisplayBubbleIcons();

    protected abstract void OnClicked(Component? a_Source);
}
