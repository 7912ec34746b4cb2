using System.Numerics;

namespace Pobbles.Engine;

public static partial class Interface
{
    /// <summary>
    /// A hit test's result: the topmost control, whether it accepts input, and whether any element covers the point.
    /// </summary>
    readonly record struct Hit(Control? Control, bool Reacts, bool Covered);

    /// <summary>How far the pointer must move, in canvas units, before a press becomes a drag.</summary>
    const float DRAG_THRESHOLD = 8;

    /// <summary>Smaller controls get a hit area of this size, in canvas units.</summary>
    const float MIN_TARGET_SIZE = 56;

    /// <summary>The scroll speed added by one wheel notch, in canvas units per second.</summary>
    const float WHEEL_SPEED = 900;

    static Control? s_Under,
        s_Pressed,
        s_Missed,
        s_Dragged;
    static Scroll? s_Scrolled;
    static Vector2 s_Start,
        s_Last;
    static double s_PressedAt;
    static bool s_ClickCancelled,
        s_IsPressIgnored;

    /// <summary>The control under the pointer. Null while the pointer scrolls a list or drags from an empty spot.</summary>
    public static Control? Hovered => s_ClickCancelled || !s_Under.IsAlive() ? null : s_Under;

    /// <summary>The control that is being pressed, or null.</summary>
    public static Control? Held => s_Pressed.OrNone();

    /// <summary>The control that is being dragged, or null.</summary>
    public static Control? Dragged => s_Dragged.OrNone();

    /// <summary>Raised on every press or release, whether or not it hits a control.</summary>
    public static event Action<Contact>? PressedAnywhere,
        ReleasedAnywhere;

    /// <summary>
    /// If set, only the controls that it accepts and those on canvases that are above take input. The others look disabled.
    /// </summary>
    public static Predicate<Control>? ControlFilter { get; set; }

    /// <summary>Whether the <see cref="ControlFilter"/> lets the control take input.</summary>
    public static bool IsAllowed(Control a_Control) =>
        ControlFilter == null || ControlFilter(a_Control) || a_Control.Owner.Above<Canvas>() is { IsAbove: true };

    /// <summary>Whether an interface element covers the pixel, in which case the world should ignore the touch.</summary>
    /// <param name="a_WithMarks">Whether the marks of things in the world count, such as a bubble over a house.</param>
    public static bool Covers(Vector2 a_Pixel, bool a_WithMarks = true) => s_IsPressIgnored || Find(a_Pixel, a_WithMarks).Covered;

    /// <summary>The control that a touch at that pixel would reach.</summary>
    public static Control? ControlAt(Vector2 a_Pixel) => Find(a_Pixel) is { Reacts: true } hit ? hit.Control : null;

    /// <summary>
    /// Clicks the control that did not accept input when the last press met it, if a touch there would reach it now. Call it after
    /// a wait during which the controls looked as usual.
    /// </summary>
    public static void ClickMissed()
    {
        if (s_Missed.IsAlive() && ControlAt(s_Start) == s_Missed)
            s_Missed.Click();
        s_Missed = null;
    }

    /// <summary>Dispatches this frame's input to the controls, using the layout of the previous frame.</summary>
    internal static void HandleInput()
    {
        Vector2 at = Input.Pointer;
        Control? under = ControlAt(at);
        Enter(under, at);
        if (Input.Wheel != 0)
            ScrollAt(at)?.Push(-Input.Wheel * WHEEL_SPEED);
        s_IsPressIgnored &= Input.Touches is [{ Finger: 0 }, ..];
        foreach (Touch touch in Input.Touches)
        {
            if (touch.Finger != 0)
                continue;
            if (touch.Phase == TouchPhase.Began)
                s_IsPressIgnored = IsSecondHalf(under, at);
            if (s_IsPressIgnored)
                continue;
            if (touch.Phase == TouchPhase.Began)
                Begin(under, at);
            else if (touch.IsDown)
                Move(at);
            else
                End(touch.Phase == TouchPhase.Ended ? under : null, at);
        }
        s_Last = at;
        ReadKeys();
    }

    static Contact Contact(Vector2 a_At, Control? a_Under) =>
        new(a_At, s_Start, a_At - s_Last, (float)(Clock.Real - s_PressedAt), a_Under);

    static void Enter(Control? a_Under, Vector2 a_At)
    {
        if (a_Under == s_Under)
            return;
        Control? left = s_Under;
        s_Under = a_Under;
        if (left.IsAlive())
            left.Leave(Contact(a_At, a_Under));
        a_Under?.Enter(Contact(a_At, a_Under));
    }

    static void Begin(Control? a_Under, Vector2 a_At)
    {
        s_Start = a_At;
        s_Last = a_At;
        s_PressedAt = Clock.Real;
        s_ClickCancelled = false;
        UsingKeyboard = false;
        s_Pressed = a_Under;
        s_Missed = a_Under == null ? Find(a_At).Control : null;
        // A draggable control outside any scroll view keeps its drag, even if it lies over one.
        bool dragsAlone = a_Under is { Drags: true } && a_Under.Owner.Above<Scroll>() == null;
        s_Scrolled = dragsAlone ? null : ScrollAt(a_At);
        bool leavesFocus = a_Under == null ? Focus is TextField { AlwaysListens: true } : a_Under.LeavesFocus;
        if (Focus != a_Under && !leavesFocus)
            Focus = a_Under is { KeepsFocus: true } ? a_Under : null;
        if (Focus == null && a_Under is { Focusable: true })
            RememberPlace(a_Under);
        Contact contact = Contact(a_At, a_Under);
        a_Under?.Press(contact);
        PressedAnywhere.Raise(contact);
    }

    static void Move(Vector2 a_At)
    {
        if (s_Dragged.IsAlive())
        {
            s_Dragged.Drag(Contact(a_At, s_Under));
            return;
        }
        Vector2 way = (a_At - s_Start) / Scale;
        if (!s_ClickCancelled && way.Length() > DRAG_THRESHOLD)
            StartDragOrScroll(a_At, way);
        if (s_ClickCancelled && s_Dragged == null && s_Scrolled.IsAlive())
            s_Scrolled.Drag(new Vector2(s_Last.X - a_At.X, a_At.Y - s_Last.Y) / Scale);
    }

    /// <summary>
    /// Called once the pointer passes the drag threshold. A control that neither drags nor scrolls stays pressed.
    /// </summary>
    static void StartDragOrScroll(Vector2 a_At, Vector2 a_Way)
    {
        bool scrolls = s_Scrolled.IsAlive() && s_Scrolled.Takes(a_Way);
        // Scrolling takes priority over dragging, except on sliders.
        bool mayDrag = !scrolls || s_Pressed is Slider;
        if (s_Pressed.IsAlive() && s_Pressed.Drags && mayDrag)
        {
            s_FirstPress = null;
            s_Dragged = s_Pressed;
            s_Dragged.BeginDrag(Contact(a_At, s_Under));
        }
        else if (scrolls || s_Pressed == null)
        {
            s_FirstPress = null;
            s_ClickCancelled = true;
            Control? pressed = s_Pressed;
            s_Pressed = null;
            if (pressed.IsAlive())
                pressed.Release(Contact(a_At, null), false);
        }
    }

    static void End(Control? a_Under, Vector2 a_At)
    {
        Control? pressed = s_Pressed;
        Control? dragged = s_Dragged;
        s_Pressed = null;
        s_Dragged = null;
        s_Scrolled = null;
        s_ClickCancelled = false;
        Contact contact = Contact(a_At, a_Under);
        if (dragged.IsAlive())
        {
            dragged.EndDrag(contact);
            if (a_Under != dragged && a_Under.IsAlive())
                a_Under.Receive(dragged);
        }
        if (pressed.IsAlive())
            pressed.Release(contact, dragged == null && pressed == a_Under);
        ReleasedAnywhere.Raise(contact);
    }

    // ---- hit testing

    static Hit Find(Vector2 a_Pixel, bool a_WithMarks = true)
    {
        Vector2 point = Flip(a_Pixel) / Scale;
        List<Canvas> all = Canvas.All;
        for (int i = all.Count - 1; i >= 0; i--)
        {
            if (!all[i].Shows || all[i].IsInWorld && !a_WithMarks)
                continue;
            bool covered = false;
            if (Find(all[i].Owner.Rect!, point, all[i].Works, ref covered) is { Control: not null } hit)
                return hit;
            if (covered)
                return new(null, false, true);
        }
        return default;
    }

    /// <summary>
    /// Finds the last-drawn control at the point. Graphics block lower canvases, but never controls of their own canvas.
    /// </summary>
    static Hit Find(Rect a_Rect, Vector2 a_Point, bool a_Reacts, ref bool a_Covered)
    {
        if (a_Rect.Group is { } group)
        {
            if (!group.BlocksTouches)
                return default;
            a_Reacts &= group.Interactable;
        }
        Vector2 point = a_Rect.Inside(a_Point);
        bool has = a_Rect.Area.Has(point);
        if (a_Rect.Clips && !has)
            return default;
        // In a scrolled list, only rows near the point are searched.
        bool rows = a_Rect.Owner.Parent?.Rect is { Clips: true };
        List<SceneObject> children = a_Rect.Owner.ChildList;
        for (int i = children.Count - 1; i >= 0; i--)
        {
            if (!children[i].ActiveSelf || children[i].Rect is not { } child)
                continue;
            if (rows && !IsNear(child.Area, point))
                continue;
            Hit hit = Find(child, point, a_Reacts, ref a_Covered);
            if (hit.Control != null)
                return hit;
        }

        if (a_Rect.Control is { Enabled: true } control && a_Rect.Area.Has(point, MIN_TARGET_SIZE) && Has(control, point))
            return new(control, a_Reacts && IsAllowed(control), true);
        a_Covered |= has && a_Rect.Graphic is { Touch: true, Enabled: true } and not Text;
        return default;
    }

    static bool IsNear(in Area a_Area, Vector2 a_Point) =>
        a_Area.Has(a_Point, a_Area.Width + 2 * MIN_TARGET_SIZE, a_Area.Height + 2 * MIN_TARGET_SIZE);

    static bool Has(Control a_Control, Vector2 a_Point)
    {
        try
        {
            return a_Control.Has(a_Point);
        }
        catch (Exception e)
        {
            Log.Error(e, a_Control);
            return false;
        }
    }

    static bool Blocks(Rect a_Canvas, Vector2 a_Point)
    {
        bool covered = false;
        return Find(a_Canvas, a_Point, true, ref covered).Covered || covered;
    }

    static Scroll? ScrollAt(Vector2 a_Pixel)
    {
        Vector2 point = Flip(a_Pixel) / Scale;
        List<Canvas> all = Canvas.All;
        for (int i = all.Count - 1; i >= 0; i--)
        {
            if (!all[i].Shows)
                continue;
            Rect rect = all[i].Owner.Rect!;
            if (all[i].Works && ScrollIn(rect, point) is { } scroll)
                return scroll;
            if (Blocks(rect, point))
                return null;
        }
        return null;
    }

    static Scroll? ScrollIn(Rect a_Rect, Vector2 a_Point)
    {
        if (a_Rect.Group is { BlocksTouches: false } or { Interactable: false })
            return null;
        Vector2 point = a_Rect.Inside(a_Point);
        if (a_Rect.Clips && !a_Rect.Area.Has(point))
            return null;
        List<SceneObject> children = a_Rect.Owner.ChildList;
        for (int i = children.Count - 1; i >= 0; i--)
        {
            if (children[i].ActiveSelf && children[i].Rect is { } child && ScrollIn(child, point) is { } found)
                return found;
        }

        return a_Rect.Layout as Scroll;
    }
}
