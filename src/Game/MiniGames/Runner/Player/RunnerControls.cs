using System.Numerics;

namespace Pobbles.Game;

/// <summary>Turns arrow keys and swipes into moves. A swipe makes one move, however long or fast it is.</summary>
sealed class RunnerControls
{
    const float SWIPE_PIXELS = 24;
    static readonly (Key Key, Direction Move)[] s_Keys =
    [
        (Key.Left, Direction.Left),
        (Key.Right, Direction.Right),
        (Key.Up, Direction.Up),
        (Key.Down, Direction.Down),
    ];

    /// <summary>Null unless a swipe is under way that has not made its move yet.</summary>
    Vector2? m_SwipeStart;

    /// <summary>The move that was asked for in this frame.</summary>
    public Direction Read()
    {
        Direction swipe = ReadSwipe();
        foreach ((Key key, Direction move) in s_Keys)
        {
            if (Input.WentDown(key))
                return move;
        }
        return swipe;
    }

    Direction ReadSwipe()
    {
        if (Input.Touches is not [{ Finger: 0 } touch, ..])
        {
            m_SwipeStart = null;
            return Direction.None;
        }
        if (touch.Phase == TouchPhase.Began)
            m_SwipeStart = touch.Position;
        Vector2 swipe = touch.Position - m_SwipeStart ?? Vector2.Zero;
        if (swipe.Length() < SWIPE_PIXELS)
            return Direction.None;
        m_SwipeStart = null;
        if (MathF.Abs(swipe.Y) <= MathF.Abs(swipe.X))
            return swipe.X < 0 ? Direction.Left : Direction.Right;
        return swipe.Y > 0 ? Direction.Up : Direction.Down;
    }
}
