using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// Handles a pointer gesture in the world. While active, <see cref="ProcessEvent"/> gets the pointer position (pixels, y up)
/// every frame; <see cref="CloseEvent"/> ends the gesture.
/// </summary>
public abstract class InputReceiver : Component
{
    public bool Active { get; protected set; }

    public virtual bool ProcessEvent(Vector3 a_CurrentInputPosition) => false;

    public virtual bool CloseEvent() => false;
}
