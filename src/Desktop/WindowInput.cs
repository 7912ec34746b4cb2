using System.Numerics;
using Raylib_cs;

namespace Pobbles.Desktop;

/// <summary>Reports mouse and keys of the window to the game.</summary>
static class WindowInput
{
    static readonly Dictionary<KeyboardKey, Key> s_Keys = Pair();
    static readonly List<KeyboardKey> s_Held = [];
    static bool s_Focused = true;

    static Dictionary<KeyboardKey, Key> Pair()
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
        // The others have the same names on both sides, but for the digits.
        foreach (Key key in Enum.GetValues<Key>())
        {
            if (key != Key.None && Enum.TryParse(key.ToString(), out KeyboardKey same))
                keys.TryAdd(same, key);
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

    /// <summary>Tells what happened since the window was asked last.</summary>
    public static void Read()
    {
        while (!Raylib.IsMouseButtonDown(MouseButton.Left) && Taps.Take() is { } tap)
        {
            MoveTo(tap);
            Input.Press();
            Input.Release();
        }
        Raylib.PollInputEvents();
        MoveTo(Raylib.GetMousePosition());
        if (Raylib.IsMouseButtonPressed(MouseButton.Left))
            Input.Press();
        if (Raylib.IsMouseButtonReleased(MouseButton.Left))
            Input.Release();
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

    static void MoveTo(Vector2 a_FromTop) => Input.MoveTo(a_FromTop with { Y = Raylib.GetScreenHeight() - a_FromTop.Y });

    /// <summary>The queue also has the keys that went down and up within one frame; asking for each key would lose them.</summary>
    static void ReadKeys()
    {
        for (
            KeyboardKey key = (KeyboardKey)Raylib.GetKeyPressed();
            key != KeyboardKey.Null;
            key = (KeyboardKey)Raylib.GetKeyPressed()
        )
        {
            if (!s_Keys.TryGetValue(key, out Key same))
                continue;
            Input.KeyDown(same);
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
