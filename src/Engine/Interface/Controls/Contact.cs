using System.Numerics;

namespace Pobbles.Engine;

/// <summary>A finger on a control: where it is, where it began and how far it moved in this frame (pixels, y up), how long it has been down, and the control under it.</summary>
public readonly record struct Contact(Vector2 Position, Vector2 Start, Vector2 Movement, float Seconds, Control? Under);
