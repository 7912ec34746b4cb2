namespace Pobbles.Game;

public enum DragBehaviourType
{
    None,
    Flimbo,
    Building,
    Obstacle,
}

/// <summary>Base class of what happens when an entity is dragged. It receives the drags of its object's <see cref="PickableEntity"/>.</summary>
[Requires(typeof(PickableEntity))]
public abstract class DragBehaviour : Component
{
    /// <summary>True while any building or creature is dragged.</summary>
    public static bool IsDragEventInProgress { get; set; }

    public GameEntity GameEntity => Get<GameEntity>()!;

    protected override void OnCreated() =>
        Get<PickableEntity>()!.SetDragHandlers(OnEvent_StartDrag, OnEvent_ProcessDrag, OnEvent_EndDrag);

    public abstract void OnEvent_StartDrag(Component a_Source);
    public abstract void OnEvent_ProcessDrag(Component a_Source);
    public abstract void OnEvent_EndDrag(Component a_Source);

    static DragBehaviour() => Statics.OnReset(() => IsDragEventInProgress = false);
}
