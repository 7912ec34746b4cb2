using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// The keyboard on the screen, beside the text field that the child is in. Here every child has a real one, so a small key next to
/// the field comes first; whoever touches it types on the screen from then on, until the same key takes the keyboard away.
/// Its keys do what those of the real one do, and the field cannot tell them apart.
/// </summary>
public sealed partial class SoftKeyboard : BehaviourSingleton<SoftKeyboard>
{
    const string PREFERENCE = "SoftKeyboard";

    /// <summary>How far panels reach below their own area.</summary>
    const float LIP = 6;

    Canvas m_Canvas;
    Rect m_KeypadPanel,
        m_SelectorKeypadPanel,
        m_ToggleKeyboardBtn;
    TextField? m_InputField;
    SoftKeyboardInputTypes m_Keypad;
    bool m_Dragged,
        m_TypesByHand;

    static bool OnScreen
    {
        get => Preferences.Integer(PREFERENCE) > 0;
        set => Preferences.Set(PREFERENCE, value ? 1 : 0);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        foreach (Control control in m_Canvas.Owner.AllBelow<Control>(true))
            MoveWith(control);
    }

    protected override void OnFrame()
    {
        TextField? field = Interface.Focus as TextField;
        if (field != m_InputField)
        {
            m_InputField = field;
            m_Canvas.Owner.SetActive(field != null);
            if (field != null)
                Begin((field as SoftKeyboardInputField)?.inputType ?? SoftKeyboardInputTypes.ALPHABETS_LOWER);
        }
        if (field == null)
            return;
        if (OnScreen)
            FollowRealKeys();
        else
            m_TypesByHand |= Input.Characters.Count > 0;
        m_ToggleKeyboardBtn.Owner.SetActive(!m_TypesByHand);
        SettleKeys();
        if (!m_Dragged)
            placeKeypadNextTo(field.Owner.Rect!);
    }

    void Begin(SoftKeyboardInputTypes a_Keypad)
    {
        m_Dragged = m_TypesByHand = false;
        m_Keypad = a_Keypad;
        m_KeypadPanel.Owner.SetActive(OnScreen);
        m_SelectorKeypadPanel.Owner.SetActive(OnScreen);
        if (OnScreen)
            ShowKeypad(a_Keypad);
    }

    /// <summary>From the real keyboard to the one on the screen and back.</summary>
    void toggleNativeKeyboard()
    {
        OnScreen = !OnScreen;
        Begin(m_Keypad);
    }

    void Done() => Interface.Focus = null;

    /// <summary>
    /// Below a field in the upper half of the window, above one in the lower; the panel of layouts on the side towards the middle.
    /// Canvas units from the lower left.
    /// </summary>
    void placeKeypadNextTo(Rect a_Field)
    {
        Vector2 low = a_Field.Corners[0] / Interface.Scale,
            high = a_Field.Corners[2] / Interface.Scale,
            window = Interface.Size;
        Vector2 toggle = Extent(m_ToggleKeyboardBtn),
            keypad = Extent(m_KeypadPanel),
            selector = Extent(m_SelectorKeypadPanel);
        float gap = (window.X + window.Y) / 200 + LIP,
            middle = (low.Y + high.Y) / 2;
        Put(m_ToggleKeyboardBtn, new(MathF.Min(high.X + 5 + toggle.X / 2, window.X - toggle.X / 2), middle));
        if (!OnScreen)
            return;
        bool left = (low.X + high.X) / 2 < window.X / 2;
        int inwards = left ? 1 : -1;
        float x = left ? low.X + keypad.X / 2 : high.X - keypad.X / 2;
        float over = x * inwards + keypad.X / 2 + 2 * gap + selector.X - (left ? window.X : 0);
        if (over > 0)
            x -= over * inwards;
        float y = middle < window.Y / 2 ? high.Y + keypad.Y / 2 + gap : low.Y - keypad.Y / 2 - gap;
        y = Math.Clamp(y, keypad.Y / 2, MathF.Max(keypad.Y / 2, window.Y - keypad.Y / 2));
        Put(m_KeypadPanel, new(x, y));
        Put(m_SelectorKeypadPanel, new(x + inwards * ((keypad.X + selector.X) / 2 + gap), y));
    }

    static Vector2 Extent(Rect a_Panel) => new(a_Panel.Area.Width, a_Panel.Area.Height);

    static void Put(Rect a_Panel, Vector2 a_Middle) =>
        (a_Panel.AnchorMin, a_Panel.AnchorMax, a_Panel.Pivot, a_Panel.Offset) = (Vector2.Zero, Vector2.Zero, new(.5f), a_Middle);

    /// <summary>The panels go where the child drags them, by a key as well, which then types nothing.</summary>
    void MoveWith(Control a_Control) =>
        a_Control.Moved += a_Contact =>
        {
            m_Dragged = true;
            m_KeypadPanel.Offset += a_Contact.Movement / Interface.Scale;
            m_SelectorKeypadPanel.Offset += a_Contact.Movement / Interface.Scale;
        };
}
