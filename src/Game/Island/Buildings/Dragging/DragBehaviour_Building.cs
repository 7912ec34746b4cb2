using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// Snaps a dragged building to the grid where it fits, and lets it float under the pointer where it does not. After a drop that
/// fails, a placed building goes back to where it stood and a new one is discarded.
/// </summary>
public class DragBehaviour_Building : DragBehaviour
{
    /// <summary>How far a new building jumps from where it does not fit to where it does, in world units.</summary>
    public const float SNAP_DISTANCE = 8;

    const float FLOATING_DEGREES_PER_SECOND = 90;
    const float FLOATING_TINT = .45f;
    const float FLOATING_OPACITY = .9f;
    static readonly Colour s_FloatingColour = new(207, 53, 64);

    SceneObject? m_DefaultParent;

    public static event Action<DragBehaviour>? m_OnBuildingDragStartedE;

    /// <summary>Raised with true if the building was placed where it was dropped.</summary>
    public static event Action<DragBehaviour, bool>? m_OnBuildingDragFinishedE;

    public GameEntity_Building Building => (GameEntity_Building)GameEntity;

    /// <summary>Whether it comes straight from the build menu. A site that waits for friends is not new.</summary>
    protected bool IsNew => Building.UniqueID < 0;

    protected bool MayBeBuilt => Building.UpgradeComponent.GetBaseUpgrade()?.AreWorldEventRequirementsMet() == true;

    protected bool IsFloating => Owner.Parent != m_DefaultParent;
    BuildingFootprint Footprint => Building.BuildingFootprint;
    static BuildingGrid Grid => BuildingGrid.Instance!;

    public override void OnEvent_StartDrag(Component a_Source)
    {
        if (a_Source is not PickManager picker)
            return;
        m_DefaultParent = Owner.Parent;
        Building.Interrupt();
        Footprint.DetachFromGrid();
        BeginDrag();
        ProcessPositionEffect(picker);
    }

    public override void OnEvent_ProcessDrag(Component a_Source)
    {
        if (a_Source is PickManager picker)
            ProcessPositionEffect(picker);
    }

    public override void OnEvent_EndDrag(Component a_Source)
    {
        if (a_Source is not PickManager picker)
            return;
        ExitFloatingState(picker);
        Footprint.Visible = false;
        bool wasNew = IsNew;
        // The grid is gone if the drag ends because its scene is unloaded.
        bool placed = BuildingGrid.Instance != null && (IsNew ? DropNew(picker) : DropPlaced(picker));
        FinishDrag(placed);
        if (placed || picker.WasDragCancelled)
            return;
        // The player will want to try again. A dialogue opens the menu itself.
        if (wasNew && DialogueManager.Instance is not { IsAnyDialogueActive: true })
            BuildMenuManager.Instance!.GetBuildMenu(Building.EntityTypeID)?.OpenMenuAtTab(Building.EntityTypeID, false, false, 1);
        bool isReserved = picker.GroundPosition is { } ground && Ground.Current!.IsReserved(new(ground.X, ground.Z));
        Interface.ShowTip(isReserved ? "This place is kept for something else!" : "You can't build here!", picker.InputPosition);
    }

    protected virtual void ProcessPositionEffect(PickManager a_Picker)
    {
        a_Picker.RotateFloatNode(Clock.Delta * FLOATING_DEGREES_PER_SECOND);
        BuildingGridNode? target = TargetNode(a_Picker);
        if (Grid.canPlaceHere(Footprint, target))
        {
            ExitFloatingState(a_Picker);
            Grid.PositionFootprint(Footprint, target, false);
        }
        else if (!IsFloating)
        {
            EnterFloatingState(a_Picker);
        }
    }

    public void EnterFloatingState(PickManager a_Picker)
    {
        a_Picker.AttachToFloatNode(Owner);
        Owner.LocalPosition = Vector3.Zero;
        Owner.LocalScale = Vector3.One;
        Footprint.Visible = false;
        Building.Model!.Tint(s_FloatingColour, FLOATING_TINT);
        Building.Model.Opacity = FLOATING_OPACITY;
    }

    public void ExitFloatingState(PickManager a_Picker)
    {
        if (IsFloating)
        {
            a_Picker.DetachFromFloatNode(Owner);
            Owner.SetParent(m_DefaultParent);
        }
        Footprint.Visible = true;
        Building.Model!.Tint(s_FloatingColour, 0);
        Building.Model.Opacity = 1;
    }

    protected void BeginDrag()
    {
        IsDragEventInProgress = true;
        Building.ShowModel(true);
        Building.Bounce();
        Grid.Visible = true;
        if (!IsNew)
            AudioManager.Instance?.PlayUIDragStartSound();
        m_OnBuildingDragStartedE.Raise(this);
    }

    protected void FinishDrag(bool a_Placed)
    {
        IsDragEventInProgress = false;
        BuildingGrid.Instance?.Visible = false;
        AudioManager.Instance?.PlayUIClip(AudioClip.Find(a_Placed ? "Building_Drop" : "ButtonUpCancel"));
        m_OnBuildingDragFinishedE.Raise(this, a_Placed);
        if (a_Placed)
            BuildingManager.Instance!.AnyBuildingConditionChanged();
    }

    protected void Discard()
    {
        Particles.Once("SmokePuffDisappear", Owner.Position);
        Owner.Destroy();
    }

    /// <summary>
    /// The node under the pointer, but its own for a placed building that is only held. If the ground only looks free, the nearest
    /// node with room for a new building.
    /// </summary>
    BuildingGridNode? TargetNode(PickManager a_Picker)
    {
        // The ground under the pointer lies behind the wall or roof that was pressed.
        if (!IsNew && a_Picker.IsAtPickUpPosition)
            return Footprint.MainGridNode;
        BuildingGridNode? node = a_Picker.BuildingGridNode;
        if (!IsNew || a_Picker.GroundPosition is not { } ground || Grid.canPlaceHere(Footprint, node))
            return node;
        Vector2 pointer = new(ground.X, ground.Z);
        bool looksFree = node is { Occupied: false } || Ground.Current!.IsReserved(pointer);
        return looksFree || Grid.SnapsFromTakenGround ? Grid.FindFreeNode(Footprint, pointer, SNAP_DISTANCE) : node;
    }

    bool DropNew(PickManager a_Picker)
    {
        if (!MayBeBuilt || !Grid.PositionFootprint(Footprint, TargetNode(a_Picker), true))
        {
            Discard();
            return false;
        }
        Building.FirstBuildInitialise();
        Particles.Once("BuildingLanded", Owner.Position);
        return true;
    }

    bool DropPlaced(PickManager a_Picker)
    {
        BuildingGridNode previous = Footprint.MainGridNode!;
        bool placed = Grid.PositionFootprint(Footprint, TargetNode(a_Picker), true);
        if (!placed)
        {
            Log.Info("REATTACHING TO PREVIOUS POSITION");
            if (!Footprint.ReattachAtPreviousPosition())
                Grid.PositionFootprint(Footprint, Grid.FindFreeNode(Footprint, IslandGrid.PlaceOf(previous.Coordinates)), true);
        }
        Building.Resume();
        Building.Bounce();
        Particles.Once("BuildingLanded", Owner.Position);
        if (placed && Footprint.MainGridNode != previous)
        {
            string eventID = $"{Constants.EVENT_STR_ANY_BUILDING_MOVED}.{Building.UpgradeComponent.UniqueUpgradableTag}";
            GameEventManager.LocalPlayerInstance!.RecordGameEvent(eventID, false);
        }
        return placed;
    }

    static DragBehaviour_Building() =>
        Statics.OnReset(() =>
        {
            m_OnBuildingDragStartedE = null;
            m_OnBuildingDragFinishedE = null;
        });
}
