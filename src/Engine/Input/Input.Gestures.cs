using System.Numerics;

namespace Pobbles.Engine;

/// <summary>
/// Emulates two-finger gestures around the pointer: the wheel pinches, and dragging with the right mouse button moves both
/// fingers. Code that handles touches therefore needs no mouse handling.
/// </summary>
public static partial class Input
{
    /// <summary>In pixels: each finger's distance from the pointer, and how much one wheel notch spreads the fingers.</summary>
    const float FINGER_OFFSET = 100,
        PINCH_PER_NOTCH = 90;

    static float s_PendingWheel,
        s_Pinch;
    static bool s_PendingRight,
        s_Gesture,
        s_Right;

    public static void TurnWheel(float a_Notches) => s_PendingWheel += a_Notches;

    public static void HoldRight(bool a_Down) => s_PendingRight = a_Down;

    static void ClearGesture()
    {
        s_PendingWheel = 0;
        s_Pinch = 0;
        s_PendingRight = false;
        s_Gesture = false;
        s_Right = false;
    }

    static void ReadGesture(Vector2 a_Moved)
    {
        // No gesture starts over the interface, where the wheel scrolls instead.
        bool triggered = Wheel != 0 || s_PendingRight && !s_Right;
        bool free = s_Gesture || triggered && !Interface.Covers(Pointer, a_WithMarks: false);
        if (Wheel != 0 && free)
            s_Pinch += Wheel * PINCH_PER_NOTCH;
        s_Right = s_PendingRight;
        if (!free)
            return;
        bool began = !s_Gesture,
            continues = s_Right || MathF.Abs(s_Pinch) > .5f;
        s_Gesture = continues && !s_Cancelled;
        TouchPhase phase =
            s_Cancelled ? TouchPhase.Cancelled
            : began ? TouchPhase.Began
            : continues ? TouchPhase.Moved
            : TouchPhase.Ended;
        // A notch is spread over several frames. The fingers restart at the same distance each frame, so they never meet.
        float apart = phase == TouchPhase.Moved ? s_Pinch * .3f : 0;
        s_Pinch -= apart;
        if (!s_Gesture)
            s_Pinch = 0;
        Vector2 together = phase == TouchPhase.Moved && s_Right ? a_Moved : default;
        for (int i = 0; i < 2; i++)
        {
            Vector2 side = new(i == 0 ? -1 : 1, 0);
            s_Touches.Add(new(i + 1, Pointer + side * (FINGER_OFFSET + apart / 2), together + side * (apart / 2), phase));
        }
    }
}
