using System.Numerics;
using Raylib_cs;

namespace Pobbles.Desktop;

/// <summary>Forwards the window's mouse and keyboard input to the engine.</summary>
static class WindowInput
{
    static readonly Dictionary<KeyboardKey, Key> s_Keys = MapKeys();
    static readonly List<KeyboardKey> s_Held = [];
    static bool s_Focused = true;

    static Dictionary<KeyboardKey, Key> MapKeys()
    {
        Dictionary<KeyboardKey, Key> keys = new()
        {
            [KeyboardKey.KpEnter] = Key.Enter,
            [KeyboardKey.LeftShift] = Key.Shift,
            [KeyboardKey.RightShift] = Key.Shift,
            [KeyboardKey.LeftControl] = Key.Control,
            [KeyboardKey.RightControl] = Key.Control,
            [KeyboardKey.LeftAlt] = Key.Alt,
            [KeyboardKey.RightAlt] = Key.Alt,
        };
        // The other keys have the same name in both enums, except for the digits.
        foreach (Key key in Enum.GetValues<Key>())
        {
            if (key != Key.None && Enum.TryParse(key.ToString(), out KeyboardKey mapped))
                keys.TryAdd(mapped, key);
        }

        for (int i = 0; i < 10; i++)
            keys[KeyboardKey.Zero + i] = Key.Digit0 + i;
        return keys;
    }

    public static void ReadFocus()
    {
        bool focused = Raylib.IsWindowFocused();
        if (focused == s_Focused)
            return;
        s_Focused = focused;
        Application.SetFocused(focused);
        if (!focused)
            Input.Cancel();
    }

    /// <summary>Forwards the input that has arrived since the last call.</summary>
    public static void Read()
    {
        while (!Raylib.IsMouseButtonDown(MouseButton.Left) && Taps.Take() is { } tap)
        {
            MoveTo(tap);
            Input.Press();
            Input.Release();
        }
        Raylib.PollInputEvents();
        MoveTo(Display.Mouse);
        // On Windows, WindowsMessages has already forwarded these.
        if (!OperatingSystem.IsWindows())
        {
            if (Raylib.IsMouseButtonPressed(MouseButton.Left))
                Input.Press();
            if (Raylib.IsMouseButtonReleased(MouseButton.Left))
                Input.Release();
        }
        Input.HoldRight(Raylib.IsMouseButtonDown(MouseButton.Right));
        float wheel = Raylib.GetMouseWheelMove();
        if (wheel != 0)
            Input.TurnWheel(wheel);
        ReadKeys();
        for (int character = Raylib.GetCharPressed(); character > 0; character = Raylib.GetCharPressed())
        {
            if (character is >= ' ' and <= char.MaxValue)
                Input.Type((char)character);
        }
    }

    /// <summary>Moves the pointer to a position in pixels from the top left.</summary>
    public static void MoveTo(Vector2 a_FromTop) => Input.MoveTo(a_FromTop with { Y = Display.Height - a_FromTop.Y });

    /// <summary>Reads raylib's key queue, which includes keys that were pressed and released between two polls.</summary>
    static void ReadKeys()
    {
        for (
            KeyboardKey key = (KeyboardKey)Raylib.GetKeyPressed();
            key != KeyboardKey.Null;
            key = (KeyboardKey)Raylib.GetKeyPressed()
        )
        {
            if (!s_Keys.TryGetValue(key, out Key mapped))
                continue;
            Input.KeyDown(mapped);
            s_Held.Add(key);
        }
        for (int i = s_Held.Count - 1; i >= 0; i--)
        {
            if (Raylib.IsKeyPressedRepeat(s_Held[i]))
                Input.KeyDown(s_Keys[s_Held[i]], true);
            if (Raylib.IsKeyDown(s_Held[i]))
                continue;
            Input.KeyUp(s_Keys[s_Held[i]]);
            s_Held.RemoveAt(i);
        }
    }
}
