using System.Numerics;

namespace Pobbles.Engine;

/// <summary>The visual state of a control.</summary>
public enum ControlState
{
    Normal,
    Highlighted,
    Pressed,
    Disabled,
}

/// <summary>Base class of interface elements that can be clicked, focused and disabled.</summary>
[Requires(typeof(Rect))]
public abstract class Control : Component
{
    const float SHAKE = .35f;

    [Authored]
    protected EngineEvent m_Click = new();

    [Authored]
    protected EngineEvent<Contact> m_Press = new(),
        m_Release = new();

    [Authored]
    protected bool m_Interactable = true;

    /// <summary>The tip shown when the control is clicked while disabled.</summary>
    [Authored]
    string m_Why = "";

    /// <summary>A keyboard shortcut that clicks the control.</summary>
    [Authored]
    Key m_Key;

    /// <summary>If true, clicking it does not move the focus. Used by the buttons of the on-screen keyboard.</summary>
    [Authored]
    bool m_LeavesFocus;

    /// <summary>
    /// If true, a double click counts as one click. For a button that looks the same afterwards, but turns a page or undoes its
    /// first click.
    /// </summary>
    [Authored]
    bool m_SingleClick;
    float m_Shake;

    /// <summary>Raised on a click by pointer, keyboard or code. The template's handler runs before those added in code.</summary>
    public EngineEvent Clicked => m_Click;
    public EngineEvent<Contact> Pressed => m_Press;
    public EngineEvent<Contact> Released => m_Release;
    public event Action<Contact>? Entered,
        Left,
        DragBegan,
        Moved,
        DragEnded;

    /// <summary>Raised when another control is dragged and dropped onto this one.</summary>
    public event Action<Control>? Dropped;
    public event Action<bool>? Focused;

    /// <summary>Raised on a click while the control is disabled.</summary>
    public event Action? Refused;

    public bool Interactable
    {
        get => m_Interactable;
        set => m_Interactable = value;
    }
    public string Why
    {
        get => m_Why;
        set => m_Why = value;
    }
    public Key Key
    {
        get => m_Key;
        set => m_Key = value;
    }

    /// <summary>Whether moving the pointer while the control is pressed starts a drag.</summary>
    public virtual bool Drags => DragBegan != null || Moved != null;

    /// <summary>Whether Tab and the arrow keys can focus it.</summary>
    public virtual bool Focusable => m_Interactable && !m_LeavesFocus;

    /// <summary>Whether it takes the focus when clicked, as text fields do.</summary>
    protected internal virtual bool KeepsFocus => false;
    internal bool LeavesFocus => m_LeavesFocus;
    internal bool SingleClick => m_SingleClick;

    /// <summary>
    /// What a click would do, as far as the player can see it. If the first half of a double click changes it, the second half
    /// is ignored.
    /// </summary>
    protected internal virtual object? Meaning => null;

    /// <summary>Overrides for arrow-key navigation, which otherwise goes to the nearest control.</summary>
    public Dictionary<Direction, Control?> Neighbours { get; } = [];

    /// <summary>Forces a visual state regardless of input, for screenshots. Null for normal behaviour.</summary>
    public ControlState? Posed { get; set; }

    public ControlState State
    {
        get
        {
            if (Posed is { } posed)
                return posed;
            if (!m_Interactable || !Interface.IsAllowed(this))
                return ControlState.Disabled;
            if (Interface.Held == this)
                return Interface.Hovered == this ? ControlState.Pressed : ControlState.Normal;
            bool showsFocus = Interface.Focus == this && (Interface.UsingKeyboard || KeepsFocus);
            // Only the text field that is typed into is highlighted, not one under the pointer.
            bool showsPointer = Interface.Hovered == this && !KeepsFocus;
            return showsFocus || showsPointer ? ControlState.Highlighted : ControlState.Normal;
        }
    }

    /// <summary>
    /// Raises <see cref="Clicked"/>. If the control is disabled, shakes it and shows <see cref="Why"/> instead.
    /// </summary>
    public virtual void Click()
    {
        if (m_Interactable)
        {
            m_Click.Raise();
        }
        else
        {
            m_Shake = SHAKE;
            if (m_Why != "")
                Interface.ShowTip(m_Why, Owner.Rect!);
            Refused?.Invoke();
        }
    }

    protected void Shake() => m_Shake = SHAKE / 2;

    /// <summary>Hit test for a point in the control's area. Override it for shapes other than rectangles.</summary>
    protected internal virtual bool Has(Vector2 a_Point) => true;

    protected internal override void OnFrame()
    {
        if (m_Shake <= 0)
            return;
        m_Shake = MathF.Max(0, m_Shake - Clock.UnscaledDelta);
        Owner.Rect!.Nudge.X = MathF.Sin(m_Shake * 50) * 22 * m_Shake;
    }

    // ---- called by Interface

    internal void Enter(in Contact a_Contact) => Entered.Raise(a_Contact);

    internal void Leave(in Contact a_Contact) => Left.Raise(a_Contact);

    internal void Receive(Control a_Other) => Dropped.Raise(a_Other);

    internal void Press(in Contact a_Contact)
    {
        if (!m_Interactable)
            return;
        Contact contact = a_Contact;
        Guard.Run(() => OnPress(contact), this);
        m_Press.Raise(a_Contact);
    }

    internal void Release(in Contact a_Contact, bool a_Inside)
    {
        if (m_Interactable)
            m_Release.Raise(a_Contact);
        if (a_Inside)
            Guard.Run(Click, this);
    }

    internal void BeginDrag(in Contact a_Contact) => DragBegan.Raise(a_Contact);

    internal void Drag(in Contact a_Contact)
    {
        Contact contact = a_Contact;
        if (m_Interactable)
            Guard.Run(() => OnDrag(contact), this);
        Moved.Raise(a_Contact);
    }

    internal void EndDrag(in Contact a_Contact) => DragEnded.Raise(a_Contact);

    internal void FocusChanged(bool a_Focused)
    {
        Guard.Run(() => OnFocus(a_Focused), this);
        Focused.Raise(a_Focused);
    }

    protected virtual void OnPress(in Contact a_Contact) { }

    protected virtual void OnDrag(in Contact a_Contact) { }

    protected virtual void OnFocus(bool a_Focused) { }

    /// <summary>Handles a key press while focused. Returns true if the key was consumed.</summary>
    protected internal virtual bool OnKey(Stroke a_Stroke) => false;

    protected internal virtual void Type(char a_Character) { }
}

/// <summary>An invisible control that receives touches and drags.</summary>
public sealed class TouchArea : Control
{
    public override bool Focusable => false;
}
