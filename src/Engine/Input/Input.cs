using System.Numerics;

namespace Pobbles.Engine;

/// <summary>
/// The state of mouse, touches and keyboard, updated once per frame.
/// The window or a test queues events between frames.
/// </summary>
public static partial class Input
{
    static readonly Queue<(bool Down, Vector2 At)> s_Buttons = [];
    static readonly List<(Key Key, bool Down, bool Repeated)> s_PendingKeys = [];
    static readonly List<char> s_PendingCharacters = [],
        s_Characters = [];
    static readonly List<Stroke> s_Strokes = [];
    static readonly HashSet<Key> s_Held = [];
    static readonly List<Touch> s_Touches = [];
    static Vector2 s_PendingPointer,
        s_Start;
    static bool s_Down,
        s_Cancelled;

    /// <summary>The touches of this frame, oldest first.</summary>
    public static IReadOnlyList<Touch> Touches => s_Touches;

    /// <summary>The position of the mouse or the latest touch, in pixels with y up.</summary>
    public static Vector2 Pointer { get; private set; } = new(-1);

    /// <summary>Wheel movement in this frame, in notches. Positive is away from the user.</summary>
    public static float Wheel { get; private set; }

    /// <summary>The characters typed in this frame, in order. Backspace is '\b'.</summary>
    public static IReadOnlyList<char> Characters => s_Characters;

    /// <summary>The keys pressed in this frame, in order, including auto-repeats.</summary>
    public static IReadOnlyList<Stroke> Strokes => s_Strokes;

    public static bool IsHeld(Key a_Key) => s_Held.Contains(a_Key);

    public static bool WentDown(Key a_Key) => s_Strokes.Exists(a_Stroke => a_Stroke.Key == a_Key && !a_Stroke.IsRepeat);

    /// <summary>Whether the left mouse button or a finger is down.</summary>
    public static bool IsDown => s_Down;

    /// <summary>Returns the text on the system clipboard.</summary>
    public static Func<string> Clipboard { get; set; } = () => "";

    // ---- events from the window or a test

    public static void MoveTo(Vector2 a_Pixel) => s_PendingPointer = a_Pixel;

    public static void Press() => s_Buttons.Enqueue((true, s_PendingPointer));

    public static void Release() => s_Buttons.Enqueue((false, s_PendingPointer));

    public static void Type(char a_Character) => s_PendingCharacters.Add(a_Character);

    public static void KeyDown(Key a_Key, bool a_Repeated = false) => s_PendingKeys.Add((a_Key, true, a_Repeated));

    public static void KeyUp(Key a_Key) => s_PendingKeys.Add((a_Key, false, false));

    /// <summary>Cancels touches and releases all keys. Called when the window loses focus.</summary>
    public static void Cancel()
    {
        s_Cancelled = true;
        s_Buttons.Clear();
        s_PendingWheel = 0;
        s_PendingRight = false;
        foreach (Key key in s_Held)
            s_PendingKeys.Add((key, false, false));
    }

    /// <summary>Resets all input state for a new run.</summary>
    internal static void Clear()
    {
        s_Buttons.Clear();
        s_PendingKeys.Clear();
        s_PendingCharacters.Clear();
        s_Held.Clear();
        s_Touches.Clear();
        s_Down = s_Cancelled = false;
        Pointer = new(-1);
        s_PendingPointer = new(-1);
        ClearGesture();
    }

    // ---- per-frame update

    internal static void Read()
    {
        ReadKeys();
        s_Touches.Clear();
        Vector2 before = Pointer;
        // One mouse button event is handled per frame, so a quick click is seen as down in one frame and up in the next.
        bool changed = s_Buttons.TryDequeue(out (bool Down, Vector2 At) change) && change.Down != s_Down;
        Pointer = changed ? change.At : s_PendingPointer;
        Wheel = s_PendingWheel;
        s_PendingWheel = 0;
        if (changed && change.Down)
        {
            s_Down = true;
            s_Start = Pointer;
            s_Touches.Add(new(0, Pointer, default, TouchPhase.Began));
        }
        else if (s_Down)
        {
            s_Down = !s_Cancelled && !changed;
            TouchPhase phase =
                s_Cancelled ? TouchPhase.Cancelled
                : changed ? TouchPhase.Ended
                : Pointer == before ? TouchPhase.Still
                : TouchPhase.Moved;
            s_Touches.Add(new(0, Pointer, Pointer - before, phase));
        }
        else
        {
            ReadGesture(Pointer - before);
        }

        s_Cancelled = false;
    }

    static void ReadKeys()
    {
        s_Strokes.Clear();
        foreach ((Key key, bool down, bool repeated) in s_PendingKeys)
        {
            if (!down)
            {
                s_Held.Remove(key);
                continue;
            }
            bool isNew = !repeated && s_Held.Add(key);
            s_Strokes.Add(new(key, !isNew, IsHeld(Key.Shift), IsHeld(Key.Control)));
            if (key == Key.Backspace)
                s_PendingCharacters.Add('\b');
        }
        s_PendingKeys.Clear();
        s_Characters.Clear();
        s_Characters.AddRange(s_PendingCharacters);
        s_PendingCharacters.Clear();
    }
}
