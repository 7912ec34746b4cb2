using System.Numerics;

namespace Pobbles.Engine;

/// <summary>
/// The wheel pinches and the right button turns and tilts: both show as two fingers about the pointer,
/// so that whoever watches touches needs no code for the mouse.
/// </summary>
public static partial class Input
{
    /// <summary>Half the distance of the two fingers, and how far a notch of the wheel moves them apart.</summary>
    const float FINGER_OFFSET = 100,
        PINCH_PER_NOTCH = 90;

    static float s_PendingWheel,
        s_Pinch;
    static bool s_PendingRight,
        s_Gesture,
        s_Right;

    public static void TurnWheel(float a_Notches) => s_PendingWheel += a_Notches;

    public static void HoldRight(bool a_Down) => s_PendingRight = a_Down;

    static void ClearGesture() => (s_PendingWheel, s_Pinch, s_PendingRight, s_Gesture, s_Right) = (0, 0, false, false, false);

    static void ReadGesture(Vector2 a_Moved)
    {
        // Over the interface the wheel scrolls, and the right button does nothing.
        bool free = s_Gesture || (Wheel != 0 || s_PendingRight && !s_Right) && !Interface.Covers(Pointer);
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
        // A notch is spread over some frames; each frame begins at the same distance, so there is always room.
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
