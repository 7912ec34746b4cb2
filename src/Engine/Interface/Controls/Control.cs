using System.Numerics;

namespace Pobbles.Engine;

/// <summary>How a control looks just now.</summary>
public enum ControlState
{
    Normal,
    Highlighted,
    Pressed,
    Disabled,
}

/// <summary>Something that can be touched, focused and switched off.</summary>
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

    /// <summary>Said when it is touched while switched off.</summary>
    [Authored]
    string m_Why = "";

    /// <summary>This key does the same as a touch.</summary>
    [Authored]
    Key m_Key;

    /// <summary>The text field that the child is in stays focused when this is touched: for keys that type.</summary>
    [Authored]
    bool m_LeavesFocus;
    float m_Shake;

    /// <summary>Run by a touch, a key or code: first what the file says, then what was added.</summary>
    public EngineEvent Clicked => m_Click;
    public EngineEvent<Contact> Pressed => m_Press;
    public EngineEvent<Contact> Released => m_Release;
    public event Action<Contact>? Entered,
        Left,
        DragBegan,
        Moved,
        DragEnded;

    /// <summary>Another control was dropped on this one.</summary>
    public event Action<Control>? Dropped;
    public event Action<bool>? Focused;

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

    /// <summary>A finger that leaves its place drags this instead of doing nothing.</summary>
    public virtual bool Drags => DragBegan != null || Moved != null;

    /// <summary>Takes part when the child walks through the controls with keys.</summary>
    public virtual bool Focusable => m_Interactable && !m_LeavesFocus;

    /// <summary>Stays focused after a touch, as text fields do.</summary>
    protected internal virtual bool KeepsFocus => false;
    internal bool LeavesFocus => m_LeavesFocus;

    /// <summary>Where the arrow keys lead, when not to the nearest.</summary>
    public Dictionary<Direction, Control?> Neighbours { get; } = [];

    /// <summary>Shown whatever the child does: for pictures.</summary>
    public ControlState? Posed { get; set; }

    public ControlState State
    {
        get
        {
            if (Posed is { } posed)
                return posed;
            if (!m_Interactable)
                return ControlState.Disabled;
            if (Interface.Held == this)
                return Interface.Hovered == this ? ControlState.Pressed : ControlState.Normal;
            return Interface.Hovered == this || Interface.Focus == this && (Interface.UsingKeyboard || KeepsFocus)
                ? ControlState.Highlighted
                : ControlState.Normal;
        }
    }

    /// <summary>Does what a touch does. Switched off, it shakes and says why.</summary>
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
        }
    }

    protected void Shake() => m_Shake = SHAKE / 2;

    /// <summary>Whether a point of its area belongs to it: rings and other shapes say so themselves.</summary>
    protected internal virtual bool Has(Vector2 a_Point) => true;

    protected internal override void OnFrame()
    {
        if (m_Shake <= 0)
            return;
        m_Shake = MathF.Max(0, m_Shake - Clock.UnscaledDelta);
        Owner.Rect!.Nudge.X = MathF.Sin(m_Shake * 50) * 22 * m_Shake;
    }

    // ---- told by the interface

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

    /// <summary>A key while it has the focus; true when it used it.</summary>
    protected internal virtual bool OnKey(Key a_Key) => false;

    protected internal virtual void Type(char a_Character) { }
}

/// <summary>An area that can be touched and dragged, and shows nothing itself.</summary>
public sealed class TouchArea : Control
{
    public override bool Focusable => false;
}
