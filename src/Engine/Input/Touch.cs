using System.Numerics;

namespace Pobbles.Engine;

/// <summary>The state of a touch in this frame.</summary>
public enum TouchPhase
{
    Began,
    Moved,
    Still,
    Ended,
    Cancelled,
}

/// <summary>
/// A touch in pixels with y up. The left mouse button is finger 0. An ended touch is listed in the frame of its release.
/// </summary>
public readonly record struct Touch(int Finger, Vector2 Position, Vector2 Movement, TouchPhase Phase)
{
    public bool IsDown => Phase is TouchPhase.Began or TouchPhase.Moved or TouchPhase.Still;

    /// <summary>
    /// Whether an interface element covers the touch's position. The marks of things in the world count only for the left button.
    /// </summary>
    public bool IsOverInterface => Interface.Covers(Position, a_WithMarks: Finger == 0);
}
