/*
 * Tracks one interaction at a time, from BeginInteractionEvent through repeated
 * ContinueInteractionEvent calls to EndInteractionEvent. The begin call records the source
 * component and start position, and the other two ignore calls from a different component. Each
 * continue call measures the distance from the start until it reaches the threshold, which turns
 * the interaction into a drag with a fixed direction. Subclasses receive the outcome through the
 * OnEvent methods: a click, or a drag start, its continuation and its end.
 */
using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// Distinguishes clicks from drags, and drags by direction, for items that are dragged out of a menu. The touched component
/// begins and ends each interaction. Positions are in pixels, y up.
/// </summary>
public abstract class UIDraggable : Component
{
    protected UIGroup m_UIGroup;

    [Authored]
    float m_DragDetectionThreshold = 10;

    /// <summary>Calls <see cref="ContinueInteractionEvent"/> every frame during an interaction.</summary>
    [Authored]
    bool m_AutoUpdateDuringInputEvent = true;
    bool m_DragEventActive;
    Vector3 m_StartInputPosition;

    public UIGroup UIGroup => m_UIGroup;
    public bool Active { get; protected set; }
    public Component? SourceComponent { get; private set; }
    public bool IsDragging => m_DragEventActive;

    protected virtual void OnEvent_InputStarted() { }

    protected abstract void OnEvent_Click(Vector3 a_InputPosition);
    protected abstract void OnEvent_LeftDragStart(Vector3 a_StartInputPosition, Vector3 a_CurrentInputPosition);
    protected abstract void OnEvent_RightDragStart(Vector3 a_StartInputPosition, Vector3 a_CurrentInputPosition);
    protected abstract void OnEvent_UpDragStart(Vector3 a_StartInputPosition, Vector3 a_CurrentInputPosition);
    protected abstract void OnEvent_DownDragStart(Vector3 a_StartInputPosition, Vector3 a_CurrentInputPosition);
    protected abstract void OnEvent_ContinueDrag(Vector3 a_CurrentInputPosition);
    protected abstract void OnEvent_EndDrag(Vector3 a_CurrentInputPosition);

    protected override void OnFrame()
    {
        // Without automatic updates, the source must call ContinueInteractionEvent itself, or no
        // drag is ever detected.
        if (m_AutoUpdateDuringInputEvent && SourceComponent != null)
            ContinueInteractionEvent(SourceComponent);
    }

    public void BeginInteractionEvent(Component a_SourceComponent)
    {
        // A running drag keeps its source and start position; the new call is only logged.
        if (m_DragEventActive)
        {
            Log.Error(
                $"[{Owner.Name}] Input start event called when an event is already in progress! Ignoring this call...",
                this
            );
            return;
        }
        SourceComponent = a_SourceComponent;
        m_StartInputPosition = CurrentInputPosition();
        OnEvent_InputStarted();
    }

    public void ContinueInteractionEvent(Component a_SourceComponent)
    {
        if (a_SourceComponent != SourceComponent)
            return;
        if (m_DragEventActive)
            OnEvent_ContinueDrag(CurrentInputPosition());
        else
            DetectDragEvent();
    }

    public void EndInteractionEvent(Component a_SourceComponent)
    {
        if (a_SourceComponent != SourceComponent)
            return;
        // Copied because the reset below clears the flag that decides between the end of a drag
        // and a click. A click reports the start position, not the release point.
        bool dragged = m_DragEventActive;
        // Reset first, so that the next interaction can begin even if the handler throws.
        SourceComponent = null;
        m_DragEventActive = false;
        if (dragged)
            OnEvent_EndDrag(CurrentInputPosition());
        else
            OnEvent_Click(m_StartInputPosition);
    }

    /// <summary>The position of the first touch (or the pressed mouse), or zero if there is none.</summary>
    protected static Vector3 CurrentInputPosition() => Input.Touches.Count > 0 ? new(Input.Touches[0].Position, 0) : Vector3.Zero;

    bool DetectDragEvent()
    {
        Vector3 current = CurrentInputPosition();
        Vector3 delta = current - m_StartInputPosition;
        // Compares squares to avoid a root. With a threshold of 10, a move of (6, 8) gives 100,
        // which is not below 100, so it starts a drag.
        if (delta.LengthSquared() < m_DragDetectionThreshold * m_DragDetectionThreshold)
            return false;
        // Set before the handlers run, so IsDragging is already true in them. Continue events
        // begin with the next call.
        m_DragEventActive = true;
        // The longer axis wins and a tie counts as vertical: (6, 8) and (8, 8) are both upward
        // drags, (-9, 4) is a left drag.
        if (MathF.Abs(delta.X) > MathF.Abs(delta.Y))
        {
            if (delta.X < 0)
                OnEvent_LeftDragStart(m_StartInputPosition, current);
            else
                OnEvent_RightDragStart(m_StartInputPosition, current);
        }
        else if (delta.Y < 0)
        {
            OnEvent_DownDragStart(m_StartInputPosition, current);
        }
        else
        {
            OnEvent_UpDragStart(m_StartInputPosition, current);
        }

        return true;
    }
}
