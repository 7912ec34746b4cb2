using System.Numerics;

namespace Pobbles.Engine;

public static partial class Interface
{
    static readonly List<Control> s_Reachable = [];

    /// <summary>
    /// The controls that were used before, latest last. When a popup or list closes, the keyboard goes on at the control that had
    /// opened it.
    /// </summary>
    static readonly List<Control> s_EarlierFocus = [];
    static Control? s_Focus;

    /// <summary>Whether the latest input came from the keyboard, in which case the focused control is highlighted.</summary>
    public static bool UsingKeyboard { get; set; }

    /// <summary>While true, no control receives keys, because something in the world is being steered with them.</summary>
    public static bool KeysCaptured { get; set; }

    /// <summary>The control that receives keyboard input, or null.</summary>
    public static Control? Focus
    {
        get => s_Focus is { EnabledAndActive: true } ? s_Focus : null;
        set
        {
            if (s_Focus == value)
                return;
            Control? before = s_Focus;
            s_Focus = value;
            if (before.IsAlive())
            {
                RememberPlace(before);
                before.FocusChanged(false);
            }
            if (value != null)
                ForgetPlacesFrom(value);
            value?.FocusChanged(true);
        }
    }

    static void RememberPlace(Control a_Control)
    {
        ForgetPlacesFrom(a_Control);
        s_EarlierFocus.RemoveAll(static a_Earlier => !a_Earlier.IsAlive());
        s_EarlierFocus.Add(a_Control);
    }

    /// <summary>Forgets the control, and what was used after it, such as the buttons of a popup that it had opened.</summary>
    static void ForgetPlacesFrom(Control a_Control)
    {
        int at = s_EarlierFocus.IndexOf(a_Control);
        if (at >= 0)
            s_EarlierFocus.RemoveRange(at, s_EarlierFocus.Count - at);
    }

    static void ReadKeys()
    {
        if (KeysCaptured || Input.Strokes.Count + Input.Characters.Count == 0)
            return;
        // Key presses and characters arrive in separate lists, and a slow frame can hold several of each. To keep their order
        // (a name must be complete before Enter), deliver all characters before each control key, except those of later keys.
        int typed = 0,
            characters = Input.Characters.Count(static c => c != '\b'),
            toCome = Input.Strokes.Count(Types);
        foreach (Stroke stroke in Input.Strokes)
        {
            Key shortcut = stroke.Key;
            int next = characters - toCome;
            if (Types(stroke))
            {
                toCome--;
                if (next >= 0)
                    shortcut = LetterOf(Input.Characters[next]) ?? shortcut;
            }
            else
            {
                TypeUpTo(next);
            }
            Guard.Run(() => HandleKey(stroke, shortcut), Focus);
        }
        TypeUpTo(characters);

        void TypeUpTo(int a_End)
        {
            for (; typed < a_End; typed++)
            {
                char character = Input.Characters[typed];
                if (Focus is not { KeepsFocus: true } && !char.IsWhiteSpace(character))
                    FocusListeningField();
                if (Focus is { } focus && Reacts(focus))
                    Guard.Run(() => focus.Type(character), focus);
            }
        }
    }

    /// <summary>Lets the first empty field that always listens, or else the last one, receive what is typed.</summary>
    static void FocusListeningField()
    {
        Gather();
        TextField[] fields = [.. s_Reachable.OfType<TextField>().Where(static f => f.AlwaysListens && f.Interactable)];
        if (fields.Length > 0)
            Focus = Array.Find(fields, static f => f.Text == "") ?? fields[^1];
    }

    static bool Types(Stroke a_Stroke) => !a_Stroke.Control && a_Stroke.Key is Key.Space or (>= Key.A and <= Key.Digit9);

    /// <summary>
    /// The key of a Latin letter. <see cref="Key"/> names places on an English keyboard; on a French one, A is in the place of Q.
    /// </summary>
    static Key? LetterOf(char a_Character) =>
        char.IsAsciiLetter(a_Character) ? Key.A + (char.ToUpperInvariant(a_Character) - 'A') : null;

    /// <param name="a_Shortcut">The key to compare with the shortcuts of controls.</param>
    static void HandleKey(Stroke a_Stroke, Key a_Shortcut)
    {
        Key key = a_Stroke.Key;
        // Two presses with another key in between are no double press.
        if (s_FirstPress?.Key != key)
            s_FirstPress = null;
        Control? clicked = null;
        if (Focus is { } focus && Reacts(focus))
        {
            if (focus.OnKey(a_Stroke))
                return;
            if (key is Key.Enter or Key.Space && !focus.KeepsFocus)
            {
                UsingKeyboard = true;
                clicked = focus;
            }
        }
        Gather();
        clicked ??= s_Reachable.Find(a_Control => a_Control.Key == a_Shortcut);
        if (clicked != null)
        {
            // However long a key is held, it clicks once.
            if (!a_Stroke.IsRepeat && !IsSecondHalf(clicked, key))
                clicked.Click();
            return;
        }
        MoveFocus(a_Stroke);
    }

    static void MoveFocus(Stroke a_Stroke)
    {
        Key key = a_Stroke.Key;
        if (key is Key.PageUp or Key.PageDown)
        {
            Scroll? paged = Focus?.Owner.Above<Scroll>() ?? ScrollAt(Size * Scale / 2);
            paged?.Page(key == Key.PageDown ? 1 : -1);
        }
        Direction way = key switch
        {
            Key.Left => Direction.Left,
            Key.Right => Direction.Right,
            Key.Up => Direction.Up,
            Key.Down => Direction.Down,
            _ => Direction.None,
        };
        if (way == Direction.None && key != Key.Tab)
            return;
        s_Reachable.RemoveAll(static c => !c.Focusable);
        if (s_Reachable.Count == 0)
            return;
        UsingKeyboard = true;
        int at = Focus == null ? -1 : s_Reachable.IndexOf(Focus);
        if (at < 0 && s_EarlierFocus.FindLast(s_Reachable.Contains) is { } earlier)
            Focus = earlier;
        else if (way != Direction.None && at >= 0)
            Focus = Neighbour(Focus!, way) ?? FarEnd(Focus!, way);
        else if (key == Key.Tab && a_Stroke.Shift)
            Focus = s_Reachable[(Math.Max(at, 0) - 1 + s_Reachable.Count) % s_Reachable.Count];
        else
            Focus = s_Reachable[(at + 1) % s_Reachable.Count];
        if (Focus?.Owner.Parent?.Above<Scroll>() is { } scroll)
            scroll.Reveal(Focus.Owner.Rect!);
    }

    static bool Reacts(Control a_Control)
    {
        Canvas? canvas = null;
        for (SceneObject? node = a_Control.Owner; node != null; node = node.Parent)
        {
            if (node.Get<CanvasGroup>() is { Interactable: false })
                return false;
            canvas = node.Get<Canvas>() ?? canvas;
        }
        return canvas is { Works: true, Shows: true } && IsAllowed(a_Control);
    }

    /// <summary>
    /// Collects the controls that the keyboard can reach, from the top canvas down to the first that covers the window.
    /// </summary>
    static void Gather()
    {
        s_Reachable.Clear();
        List<Canvas> all = Canvas.All;
        for (int i = all.Count - 1; i >= 0; i--)
        {
            if (!all[i].Shows || !all[i].Works)
                continue;
            Rect rect = all[i].Owner.Rect!;
            Gather(rect);
            if (Blocks(rect, Vector2.One) && Blocks(rect, Size - Vector2.One))
                return;
        }
    }

    static void Gather(Rect a_Rect)
    {
        if (a_Rect.Group is { Interactable: false } or { BlocksTouches: false })
            return;
        if (a_Rect.Control is { Enabled: true } control && IsAllowed(control))
            s_Reachable.Add(control);
        foreach (Rect child in new ActiveChildren(a_Rect.Owner.ChildList))
            Gather(child);
    }

    /// <summary>The control at the opposite end of the row or column, to which arrow keys wrap round.</summary>
    static Control FarEnd(Control a_From, Direction a_Way)
    {
        Direction back = a_Way switch
        {
            Direction.Left => Direction.Right,
            Direction.Right => Direction.Left,
            Direction.Up => Direction.Down,
            _ => Direction.Up,
        };
        // The steps are limited because explicit neighbours may form a cycle.
        for (int steps = s_Reachable.Count; steps > 0 && Neighbour(a_From, back) is { } next; steps--)
            a_From = next;
        return a_From;
    }

    /// <summary>
    /// The target of an arrow key: the explicit neighbour, or else the nearest control in that direction, with sideways distance
    /// counted double.
    /// </summary>
    public static Control? Neighbour(Control a_From, Direction a_Way)
    {
        if (a_From.Neighbours.TryGetValue(a_Way, out Control? named))
            return named.OrNone();
        Gather();
        Vector2 way = a_Way switch
        {
            Direction.Left => new Vector2(-1, 0),
            Direction.Right => new(1, 0),
            Direction.Up => new(0, -1),
            _ => new(0, 1),
        };
        Vector2 from = a_From.Owner.Rect!.Area.Centre;
        Control? best = null;
        float nearest = float.MaxValue;
        foreach (Control control in s_Reachable)
        {
            Vector2 to = control.Owner.Rect!.Area.Centre - from;
            float ahead = Vector2.Dot(to, way),
                aside = MathF.Abs(to.X * way.Y - to.Y * way.X),
                far = ahead + 2 * aside;
            if (!control.Focusable || control == a_From || ahead <= DRAG_THRESHOLD || far >= nearest)
                continue;
            best = control;
            nearest = far;
        }
        return best;
    }
}

/// <summary>The direction of an arrow key.</summary>
public enum Direction
{
    None,
    Up,
    Down,
    Left,
    Right,
}
