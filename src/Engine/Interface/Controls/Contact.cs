using System.Numerics;

namespace Pobbles.Engine;

/// <summary>
/// A pointer event: current and start position and this frame's movement (pixels, y up), seconds since the press, and the
/// control under the pointer.
/// </summary>
public readonly record struct Contact(Vector2 Position, Vector2 Start, Vector2 Movement, float Seconds, Control? Under);
