using System.Numerics;

namespace Pobbles.Game;

public sealed partial class PickManager
{
    /// <summary>How far the pointer may slip while it only holds what it has picked up, in canvas units.</summary>
    const float HOLD_RADIUS = 10;

    SceneObject m_EntityFloatingNode;
    HintTarget m_DragEventTooltipHintTarget;

    [Authored]
    Vector3 m_FloatingNodeOffset;

    [Authored]
    float m_NavmeshPickRadius = 1;

    /// <summary>Seconds that the pointer must rest at a screen edge before the view scrolls.</summary>
    [Authored]
    float m_EdgeHoldCooldownTime = 1;

    /// <summary>The width of the edge bands, as a fraction of the screen.</summary>
    [Authored]
    float m_NormalisedEdgeThickness = .1f;

    /// <summary>World units per second when the camera is zoomed out.</summary>
    [Authored]
    float m_EdgeHoldCameraPushDistance = 30;

    PickableEntity? m_PickedEntity;
    Vector2 m_InputPosition,
        m_PickUpPosition;
    WalkAreas m_NavmeshPickMask;
    float m_EdgeHoldWaitTime;

    /// <summary>Raised when a drag is closed. Each new drag replaces the handlers with its own callback.</summary>
    public event Action? m_Event_OnComplete;

    /// <summary>Raised with true when any entity has been picked up, and with false just before its drag ends.</summary>
    public event Action<bool>? DraggingChanged;

    /// <summary>Where the pointer is, or was when the last drag ended, in pixels with y up.</summary>
    public Vector2 InputPosition => m_InputPosition;

    /// <summary>Whether the pointer is still, or again, where it picked the entity up.</summary>
    public bool IsAtPickUpPosition => Vector2.Distance(m_InputPosition, m_PickUpPosition) <= HOLD_RADIUS * Interface.Scale;

    /// <summary>The ground under the pointer during a drag. Null where the pointer is not over the ground, and after a cancel.</summary>
    public Vector3? GroundPosition { get; private set; }

    /// <summary>The grid node at <see cref="GroundPosition"/>, or null.</summary>
    public BuildingGridNode? BuildingGridNode => GroundPosition is { } ground ? BuildingGrid.Instance?.GetNodeAt(ground) : null;

    /// <summary>The last walkable point that was under the dragged creature.</summary>
    public Vector3 NavmeshWarpPoint { get; private set; }

    /// <summary>Whether the last drag was ended by the game rather than by the player's release.</summary>
    public bool WasDragCancelled { get; private set; }

    /// <summary>In degrees, from 0 to 360.</summary>
    public float FloatingNodeRotation { get; private set; }

    /// <summary>Starts dragging the given entity, or else the one at the start position. Returns false if there is none.</summary>
    public bool InitiateEvent(Vector3 a_StartPosition, Vector3 a_CurrentPosition, PickableEntity? a_Pickable, Action? a_Callback)
    {
        if (RefusesInput() || m_PickedEntity.IsAlive() || SceneCamera == null)
            return false;
        if ((a_Pickable ?? Pick(a_StartPosition)) is not { } pickable)
            return false;
        m_InputPosition = a_CurrentPosition.AsVector2();
        m_PickUpPosition = m_InputPosition;
        m_NavmeshPickMask = pickable.Get<NavigationAgent>()?.Areas ?? WalkAreas.None;
        NavmeshWarpPoint = pickable.Owner.Position;
        WasDragCancelled = false;
        m_KeyDragStartFrame = Interface.UsingKeyboard && !Input.IsDown ? Clock.Frame : null;
        UpdateTargets();
        if (!pickable.OnEvent_StartDrag(this))
            return false;
        m_PickedEntity = pickable;
        m_EdgeHoldWaitTime = m_EdgeHoldCooldownTime;
        m_Event_OnComplete = a_Callback;
        Active = true;
        Interface.KeysCaptured = m_KeyDragStartFrame != null;
        // A tip would lie over what is carried.
        Interface.HideTip();
        DraggingChanged.Raise(true);
        // A handler of the drag's start may have switched the input off.
        if (m_DisableInput)
            CancelDrag();
        return true;
    }

    public override bool ProcessEvent(Vector3 a_CurrentInputPosition)
    {
        if (!m_PickedEntity.IsAlive() || Input.Touches.Any(a_Touch => a_Touch.Phase == TouchPhase.Cancelled))
        {
            CancelDrag();
            return false;
        }
        if (m_KeyDragStartFrame != null)
        {
            CarryByKeys();
            return true;
        }
        if (Input.Touches.Count > 0)
            m_InputPosition = a_CurrentInputPosition.AsVector2();
        UpdateTargets();
        m_PickedEntity.OnEvent_ProcessDrag(this);
        if (Input.Touches.Any(a_Touch => a_Touch.IsDown))
            PushCameraAtEdge();
        else
            EndDrag();
        return true;
    }

    public override bool CloseEvent()
    {
        CancelDrag();
        m_Event_OnComplete.Raise();
        m_EntityFloatingNode.LocalPosition = Vector3.Zero;
        return true;
    }

    /// <summary>
    /// Parents an object to the node that follows the pointer, keeping its place in the world. Until it is detached, no building
    /// hides it.
    /// </summary>
    public bool AttachToFloatNode(SceneObject a_Child)
    {
        m_EntityFloatingNode.LocalScale = Vector3.One;
        UpdateTargets();
        a_Child.SetParent(m_EntityFloatingNode);
        ShowInFront(a_Child, true);
        m_DragEventTooltipHintTarget.ActivatePointer();
        return true;
    }

    /// <summary>Hides the drag pointer. The caller gives the object its new parent.</summary>
    public void DetachFromFloatNode(SceneObject a_Child)
    {
        ShowInFront(a_Child, false);
        HideDragPointer();
    }

    public void RotateFloatNode(float a_Degrees)
    {
        float rotation = (FloatingNodeRotation + a_Degrees) % 360;
        FloatingNodeRotation = rotation < 0 ? rotation + 360 : rotation;
    }

    static void ShowInFront(SceneObject a_Object, bool a_IsInFront)
    {
        foreach (Model model in a_Object.AllBelow<Model>())
            model.IsInFront = a_IsInFront;
    }

    void HideDragPointer() => m_DragEventTooltipHintTarget.DeactivatePointer();

    /// <summary>Ends the drag without a target, so that the entity's own failure path puts it back.</summary>
    void CancelDrag()
    {
        if (m_PickedEntity == null)
            return;
        WasDragCancelled = true;
        GroundPosition = null;
        EndDrag();
    }

    void EndDrag()
    {
        if (m_PickedEntity is not { } entity)
            return;
        m_PickedEntity = null;
        Active = false;
        Interface.KeysCaptured = false;
        HideDragPointer();
        DraggingChanged.Raise(false);
        entity.OrNone()?.OnEvent_EndDrag(this);
    }

    void UpdateTargets()
    {
        GroundPosition = SceneCamera == null ? null : Ground.Current?.Hit(SceneCamera.ScreenToRay(m_InputPosition))?.Place;
        if (GroundPosition is not { } ground)
            return;
        m_EntityFloatingNode.Position = ground + m_FloatingNodeOffset;
        m_EntityFloatingNode.Rotation = Quaternion.CreateFromAxisAngle(
            Vector3.UnitY,
            float.DegreesToRadians(FloatingNodeRotation)
        );
        if (m_NavmeshPickMask != WalkAreas.None)
            NavmeshWarpPoint = Navigation.Nearest(ground, m_NavmeshPickRadius, m_NavmeshPickMask) ?? NavmeshWarpPoint;
    }

    /// <summary>Scrolls the view towards the pointer once it has rested at a screen edge for a while.</summary>
    void PushCameraAtEdge()
    {
        Vector2 fromCentre = m_InputPosition - Camera.Screen / 2;
        Vector2 fraction = Vector2.Abs(fromCentre / Camera.Screen);
        if (MathF.Max(fraction.X, fraction.Y) <= .5f - m_NormalisedEdgeThickness)
        {
            m_EdgeHoldWaitTime = m_EdgeHoldCooldownTime;
        }
        else if (m_EdgeHoldWaitTime > 0)
        {
            m_EdgeHoldWaitTime -= Clock.UnscaledDelta;
        }
        else if (SceneInputManager.Instance?.CameraController is { } camera)
        {
            Vector3 forward = camera.MainCamera.Forward;
            float heading = MathF.Atan2(forward.X, forward.Z) + MathF.Atan2(fromCentre.X, fromCentre.Y);
            float distance = m_EdgeHoldCameraPushDistance * camera.NormalisedZoom * Clock.UnscaledDelta;
            camera.MoveCameraPivotPosition(new Vector3(MathF.Sin(heading), 0, MathF.Cos(heading)) * distance, true);
        }
    }
}
