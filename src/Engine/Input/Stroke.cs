namespace Pobbles.Engine;

/// <summary>
/// A press of a key, or an auto-repeat while it is held. It stores the modifiers, because on a slow computer they may be
/// released before the frame handles the stroke.
/// </summary>
public readonly record struct Stroke(Key Key, bool IsRepeat = false, bool Shift = false, bool Control = false);
