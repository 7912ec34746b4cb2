using System.Numerics;

namespace Pobbles.Engine;

/// <summary>
/// What the child does with mouse, fingers and keys, read once a frame.
/// The window reports what happens at any time between two frames; a test does it by hand.
/// </summary>
public static partial class Input
{
    static readonly Queue<(bool Down, Vector2 At)> s_Buttons = [];
    static readonly List<(Key Key, bool Down, bool Repeated)> s_PendingKeys = [];
    static readonly List<char> s_PendingCharacters = [],
        s_Characters = [];
    static readonly List<Key> s_Strokes = [],
        s_WentDown = [];
    static readonly HashSet<Key> s_Held = [];
    static readonly List<Touch> s_Touches = [];
    static Vector2 s_PendingPointer,
        s_Start;
    static bool s_Down,
        s_Cancelled;

    /// <summary>The fingers on the screen, the first to come first.</summary>
    public static IReadOnlyList<Touch> Touches => s_Touches;

    /// <summary>The mouse, or the last finger: pixels, y up.</summary>
    public static Vector2 Pointer { get; private set; } = new(-1);

    /// <summary>How far the wheel was turned in this frame, in notches; away from the child is above 0.</summary>
    public static float Wheel { get; private set; }

    /// <summary>Typed in this frame, in order; backspace is '\b'.</summary>
    public static IReadOnlyList<char> Characters => s_Characters;

    /// <summary>The keys struck in this frame, in order, with the repetitions of those that are held.</summary>
    public static IReadOnlyList<Key> Strokes => s_Strokes;

    public static bool IsHeld(Key a_Key) => s_Held.Contains(a_Key);

    public static bool WentDown(Key a_Key) => s_WentDown.Contains(a_Key);

    /// <summary>The left button is down, or a finger touches.</summary>
    public static bool IsDown => s_Down;

    /// <summary>What the device's clipboard holds.</summary>
    public static Func<string> Clipboard { get; set; } = () => "";

    // ---- reported by the window or a test

    public static void MoveTo(Vector2 a_Pixel) => s_PendingPointer = a_Pixel;

    public static void Press() => s_Buttons.Enqueue((true, s_PendingPointer));

    public static void Release() => s_Buttons.Enqueue((false, s_PendingPointer));

    public static void Type(char a_Character) => s_PendingCharacters.Add(a_Character);

    public static void KeyDown(Key a_Key, bool a_Repeated = false) => s_PendingKeys.Add((a_Key, true, a_Repeated));

    public static void KeyUp(Key a_Key) => s_PendingKeys.Add((a_Key, false, false));

    /// <summary>The window lost the focus: nothing is held any more.</summary>
    public static void Cancel()
    {
        s_Cancelled = true;
        s_Buttons.Clear();
        (s_PendingWheel, s_PendingRight) = (0, false);
        foreach (Key key in s_Held)
            s_PendingKeys.Add((key, false, false));
    }

    /// <summary>Forgets everything: for tests and the start of a run.</summary>
    internal static void Clear()
    {
        s_Buttons.Clear();
        s_PendingKeys.Clear();
        s_PendingCharacters.Clear();
        s_Held.Clear();
        s_Touches.Clear();
        s_Down = s_Cancelled = false;
        (Pointer, s_PendingPointer) = (new(-1), new(-1));
        ClearGesture();
    }

    // ---- once a frame

    internal static void Read()
    {
        ReadKeys();
        s_Touches.Clear();
        Vector2 before = Pointer;
        // A button that went down and up between two frames shows as down first and as up in the next frame.
        bool changed = s_Buttons.TryDequeue(out (bool Down, Vector2 At) change) && change.Down != s_Down;
        Pointer = changed ? change.At : s_PendingPointer;
        Wheel = s_PendingWheel;
        s_PendingWheel = 0;
        if (changed && change.Down)
        {
            (s_Down, s_Start) = (true, Pointer);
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
        s_WentDown.Clear();
        foreach ((Key key, bool down, bool repeated) in s_PendingKeys)
        {
            if (!down)
            {
                s_Held.Remove(key);
                continue;
            }
            s_Strokes.Add(key);
            if (!repeated && s_Held.Add(key))
                s_WentDown.Add(key);
            if (key == Key.Backspace)
                s_PendingCharacters.Add('\b');
        }
        s_PendingKeys.Clear();
        s_Characters.Clear();
        s_Characters.AddRange(s_PendingCharacters);
        s_PendingCharacters.Clear();
    }
}
