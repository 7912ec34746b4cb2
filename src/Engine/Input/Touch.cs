using System.Numerics;

namespace Pobbles.Engine;

/// <summary>What a finger does in this frame.</summary>
public enum TouchPhase
{
    Began,
    Moved,
    Still,
    Ended,
    Cancelled,
}

/// <summary>A finger on the screen; the left mouse button is finger 0. Pixels, y up. An ended touch is listed for the frame of its release.</summary>
public readonly record struct Touch(int Finger, Vector2 Position, Vector2 Movement, TouchPhase Phase)
{
    public bool IsDown => Phase is TouchPhase.Began or TouchPhase.Moved or TouchPhase.Still;

    /// <summary>Something of the interface lies there.</summary>
    public bool IsOverInterface => Interface.Covers(Position);
}
