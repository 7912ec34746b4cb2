using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// Takes a gesture over the world. While it is active it is given the place of the finger (pixels, y up) once a frame;
/// then the gesture ends.
/// </summary>
public abstract class InputReceiver : Component
{
    public bool Active { get; protected set; }

    public virtual bool ProcessEvent(Vector3 a_CurrentInputPosition) => false;

    public virtual bool CloseEvent() => false;
}
