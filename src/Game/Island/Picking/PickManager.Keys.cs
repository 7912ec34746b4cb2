using System.Numerics;

namespace Pobbles.Game;

// A drag that was started from the keyboard: the arrow keys move, Enter, Space or a click drops, and Escape cancels.
public sealed partial class PickManager
{
    /// <summary>In canvas units per second.</summary>
    const float KEY_SPEED = 260;

    /// <summary>Null unless the drag in progress was started from the keyboard.</summary>
    long? m_KeyDragStartFrame;

    void CarryByKeys()
    {
        // The key that started the drag is still new in that frame.
        if (Clock.Frame == m_KeyDragStartFrame)
            return;
        if (Input.WentDown(Key.Escape))
        {
            CancelDrag();
            return;
        }
        Vector2 direction = new(KeyAxis(Key.Left, Key.Right), KeyAxis(Key.Down, Key.Up));
        Vector2 moved = m_InputPosition + direction * KEY_SPEED * Interface.Scale * Clock.UnscaledDelta;
        m_InputPosition = Input.IsDown ? Input.Pointer : Vector2.Clamp(moved, Vector2.Zero, Camera.Screen);
        if (Input.IsDown)
            m_KeyDragStartFrame = null;
        UpdateTargets();
        m_PickedEntity!.OnEvent_ProcessDrag(this);
        if (Input.WentDown(Key.Enter) || Input.WentDown(Key.Space))
            EndDrag();
        else
            PushCameraAtEdge();
    }

    static float KeyAxis(Key a_Negative, Key a_Positive) =>
        (Input.IsHeld(a_Positive) ? 1 : 0) - (Input.IsHeld(a_Negative) ? 1 : 0);
}
