using System.Numerics;

namespace Pobbles.Game;

/// <summary>An army general's agent: marches to its tower if it has one, and idles otherwise.</summary>
public sealed class AIManager_DynastyGeneralFlimbo : AIManager_MovingAgent
{
    const float WANDER_CHANCE = .3f;
    const float ARRIVAL_DISTANCE = .5f;

    /// <summary>A gate may be walled in, or another creature may stand on it, so after that many tries the general is put there.</summary>
    const int MOST_MARCHES = 15;

    int m_Marches;

    protected override void ActionQueue_Populate()
    {
        if (GameEntity is not GameEntity_FlimboDynastyGeneral { TargetTower: { } tower } general)
        {
            m_Marches = 0;
            ActionStack_PushBack(IdleWait());
            if (Chance.Share() < WANDER_CHANCE)
                ActionStack_PushBack(Wander());
            return;
        }
        Vector3 gate = DynastyIslandTowerManager.Instance!.GetPathingLocationForTower(tower);
        bool isCutOff = ++m_Marches > MOST_MARCHES;
        if (isCutOff)
            general.NavMeshAgent.Warp(gate);
        if (isCutOff || Owner.Position.FlatDistanceTo(gate) <= ARRIVAL_DISTANCE)
        {
            m_Marches = 0;
            StagedAction = new AgentAction_CaptureDynastyIslandTowerConfirm(general);
        }
        else
        {
            // After a march that was blocked, the next starts from another side.
            if (m_Marches > 1)
                ActionStack_PushBack(Wander());
            StagedAction = new AgentAction_MoveToTarget(this, gate);
        }
        ActionStack_PushBack(StagedAction);
    }
}

/// <summary>Stands by at the tower until the player confirms the capture, which removes the general.</summary>
public sealed class AgentAction_CaptureDynastyIslandTowerConfirm(GameEntity_FlimboDynastyGeneral a_General)
    : AgentAction_Perform(ActionType.DynastyGeneralCaptureTower, a_General.AIManager, -1, EAnimTrigger.Wave)
{
    protected override bool OnBegin()
    {
        a_General.ReadyForConfirmCapture();
        return base.OnBegin();
    }
}
