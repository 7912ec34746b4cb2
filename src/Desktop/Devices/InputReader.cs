/*
 * Polls raylib for mouse, focus, keys and text and passes the changes on to Input and Application.
 * Read is the entry point, meant for one call a frame, and leaves the keyboard to ReadKeys. s_Held
 * and s_Focused carry over from call to call, so that releases and focus changes can be told from
 * the state before.
 */
using System.Numerics;
using Raylib_cs;

namespace Pobbles.Desktop;

/// <summary>Hands the game what mouse and keys did since the last frame.</summary>
public static class InputReader
{
    /// <summary>
    /// Several physical keys may share one Key, such as both Shift keys. Keys that are not in the
    /// map are ignored, though the text they type still arrives.
    /// </summary>
    static readonly Dictionary<KeyboardKey, Key> s_Keys = Map();
    /// <summary>
    /// Keys that were struck and not yet let go. Only mapped keys get in, so looking them up in
    /// s_Keys cannot fail.
    /// </summary>
    static readonly List<KeyboardKey> s_Held = [];
    static bool s_Focused = true;

    static Dictionary<KeyboardKey, Key> Map()
    {
        var map = new Dictionary<KeyboardKey, Key>
        {
            [KeyboardKey.Tab] = Key.Tab, [KeyboardKey.Enter] = Key.Enter, [KeyboardKey.KpEnter] = Key.Enter, [KeyboardKey.Escape] = Key.Escape,
            [KeyboardKey.Space] = Key.Space, [KeyboardKey.Backspace] = Key.Backspace, [KeyboardKey.Delete] = Key.Delete,
            [KeyboardKey.Home] = Key.Home, [KeyboardKey.End] = Key.End, [KeyboardKey.PageUp] = Key.PageUp, [KeyboardKey.PageDown] = Key.PageDown,
            [KeyboardKey.Left] = Key.Left, [KeyboardKey.Right] = Key.Right, [KeyboardKey.Up] = Key.Up, [KeyboardKey.Down] = Key.Down,
            [KeyboardKey.LeftShift] = Key.Shift, [KeyboardKey.RightShift] = Key.Shift, [KeyboardKey.LeftAlt] = Key.Alt,
            [KeyboardKey.LeftControl] = Key.Control, [KeyboardKey.RightControl] = Key.Control, [KeyboardKey.LeftSuper] = Key.Control,
        };
        // These loops rely on both enums numbering their letters, digits and function keys in
        // sequence: i = 2 maps C to Key.A + 2.
        for (int i = 0; i < 26; i++) map[KeyboardKey.A + i] = Key.A + i;
        for (int i = 0; i < 10; i++) map[KeyboardKey.Zero + i] = Key.Digit0 + i;
        for (int i = 0; i < 12; i++) map[KeyboardKey.F1 + i] = Key.F1 + i;
        return map;
    }

    public static void Read()
    {
        var mouse = Raylib.GetMousePosition();
        // Raylib counts y from the top, Input from the bottom: in a window 720 high, 100 becomes
        // 620.
        Input.MoveTo(new Vector2(mouse.X, Raylib.GetScreenHeight() - mouse.Y));
        if (Raylib.IsMouseButtonPressed(MouseButton.Left)) Input.Press();
        if (Raylib.IsMouseButtonReleased(MouseButton.Left)) Input.Release();
        Input.HoldRight(Raylib.IsMouseButtonDown(MouseButton.Right));
        if (Raylib.GetMouseWheelMove() is not 0 and var wheel) Input.Turn(wheel);
        ReadKeys();
        bool focused = Raylib.IsWindowFocused();
        // Losing focus cancels the input in progress, while Application hears of changes both
        // ways. s_Focused may change only after both comparisons.
        if (s_Focused && !focused) Input.Cancel();
        if (s_Focused != focused) Application.SetFocused(focused);
        s_Focused = focused;
        // Hands over the method, not its result, so the clipboard is read only when the game asks.
        Input.Clipboard = Raylib.GetClipboardText_;
    }

    static void ReadKeys()
    {
        // The queue also has keys that went down and up within one frame.
        for (KeyboardKey key; (key = (KeyboardKey)Raylib.GetKeyPressed()) != 0;)
        {
            if (!s_Keys.TryGetValue(key, out var known)) continue;
            Input.Strike(known);
            s_Held.Add(key);
        }
        // Goes backwards so that RemoveAt does not make the loop skip a key. A key tapped within
        // one frame was added just above and is no longer down, so it is struck and let go in the
        // same call.
        for (int i = s_Held.Count - 1; i >= 0; i--)
        {
            if (Raylib.IsKeyPressedRepeat(s_Held[i])) Input.Strike(s_Keys[s_Held[i]], true);
            if (Raylib.IsKeyDown(s_Held[i])) continue;
            Input.LetGo(s_Keys[s_Held[i]]);
            s_Held.RemoveAt(i);
        }
        // Raylib delivers text as code points. One above U+FFFF becomes two chars and so two calls
        // of Type.
        for (int code; (code = Raylib.GetCharPressed()) > 0;) foreach (char c in char.ConvertFromUtf32(code)) Input.Type(c);
    }
}
