using System.Numerics;

namespace Pobbles.Game;

/// <summary>Lets the player pick a creature up and put it down on any walkable spot.</summary>
public sealed class DragBehaviour_Flimbo : DragBehaviour
{
    /// <summary>How far to the side a creature may land when it is dropped onto another.</summary>
    const float DROP_SEARCH_DISTANCE = 4;

    /// <summary>How far above the ground the creature hangs.</summary>
    [Authored]
    float m_CarryHeight = 1.2f;

    /// <summary>Seconds before the creature starts to rise, and that it takes to.</summary>
    [Authored]
    float m_HeightAdjustmentDelay,
        m_HeightAdjustmentDuration = .15f;
    float m_DragEventDuration;

    public static event Action<DragBehaviour_Flimbo>? Event_OnFlimboDragStarted,
        Event_OnFlimboDragFinished;

    GameEntity_FlimboBase Flimbo => (GameEntity_FlimboBase)GameEntity;
    SceneObject? DefaultParent { get; set; }
    bool IsCarried { get; set; }

    public override void OnEvent_StartDrag(Component a_Source)
    {
        // A creature whose agent is off is on a boat, or waits on the beach with its reward.
        if (a_Source is not PickManager picker || !Flimbo.AIManager.Enabled)
            return;
        IsDragEventInProgress = true;
        IsCarried = true;
        DefaultParent = Owner.Parent;
        m_DragEventDuration = 0;
        Flimbo.AIManager.ActionStack_Clear();
        Flimbo.InterruptAI(new AgentAction_PlayerGrab(Flimbo.AIManager));
        Flimbo.DetachFromNavmesh();
        picker.AttachToFloatNode(Owner);
        Owner.LocalPosition = Vector3.Zero;
        Event_OnFlimboDragStarted.Raise(this);
    }

    public override void OnEvent_ProcessDrag(Component a_Source)
    {
        if (!IsCarried)
            return;
        m_DragEventDuration += Clock.Delta;
        float risen = Math.Clamp((m_DragEventDuration - m_HeightAdjustmentDelay) / m_HeightAdjustmentDuration, 0, 1);
        Owner.LocalPosition = new(0, risen * m_CarryHeight, 0);
    }

    public override void OnEvent_EndDrag(Component a_Source)
    {
        if (a_Source is not PickManager picker || !IsCarried)
            return;
        IsDragEventInProgress = false;
        IsCarried = false;
        picker.DetachFromFloatNode(Owner);
        Owner.SetParent(DefaultParent);
        Vector3 place = picker.NavmeshWarpPoint;
        Flimbo.AtttachToNavmesh(Flimbo.AIManager.FindFreeGround(place, DROP_SEARCH_DISTANCE) ?? place);
        Flimbo.ResumeAI();
        Flimbo.AIManager.InterruptCurrentAction(new AgentAction_Idle(Flimbo.AIManager, 2, EAnimTrigger.Fall), false);
        // A cancelled drag is no move. Its scene may be unloading, with the event's listeners half gone.
        bool isMove = !picker.WasDragCancelled && ServerSaveDataManager.IsInLocalPlayerInstance;
        if (isMove && Get<FlimboUpgradable>() is { } state)
        {
            GameEventManager.LocalPlayerInstance!.RecordGameEvent(
                $"{Constants.EVENT_STR_ANY_FLIMBO_MOVED}.{state.EntityUniqueID}",
                false
            );
        }
        Event_OnFlimboDragFinished.Raise(this);
    }

    protected override void OnDestroyed()
    {
        if (IsCarried)
            IsDragEventInProgress = false;
    }

    static DragBehaviour_Flimbo() =>
        Statics.OnReset(() =>
        {
            Event_OnFlimboDragStarted = null;
            Event_OnFlimboDragFinished = null;
        });
}
