using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// The on-screen keyboard, shown next to the focused text field. By default only a small toggle button appears, because desktops
/// have a physical keyboard; the choice is saved in the preferences. Its keys inject ordinary keyboard input.
/// </summary>
public sealed partial class SoftKeyboard : BehaviourSingleton<SoftKeyboard>
{
    const string PREFERENCE = "SoftKeyboard";

    /// <summary>How far a panel's artwork extends below its rectangle, in canvas units.</summary>
    const float PANEL_OVERHANG = 6;

    Canvas m_Canvas;
    Rect m_KeypadPanel,
        m_SelectorKeypadPanel,
        m_ToggleKeyboardBtn;
    TextField? m_InputField;
    SoftKeyboardInputTypes m_Keypad;
    bool m_Dragged,
        m_UsedPhysicalKeyboard;

    static bool OnScreen
    {
        get => Preferences.Integer(PREFERENCE) > 0;
        set => Preferences.Set(PREFERENCE, value ? 1 : 0);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        foreach (Control control in m_Canvas.Owner.AllBelow<Control>(true))
            MakeDragHandle(control);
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
            MirrorTypedKeys();
        else
            m_UsedPhysicalKeyboard |= Input.Characters.Count > 0;
        m_ToggleKeyboardBtn.Owner.SetActive(!m_UsedPhysicalKeyboard);
        AnimateKeyScales();
        if (m_Dragged)
            return;
        Rect? dock = (field as SoftKeyboardInputField)?.KeyboardDock;
        placeKeypadNextTo(dock ?? field.Owner.Rect!);
        if (dock != null)
            PlaceAt(m_ToggleKeyboardBtn, (dock.Corners[0] + dock.Corners[1]) / 2 / Interface.Scale);
    }

    void Begin(SoftKeyboardInputTypes a_Keypad)
    {
        m_Dragged = m_UsedPhysicalKeyboard = false;
        m_Keypad = a_Keypad;
        m_KeypadPanel.Owner.SetActive(OnScreen);
        m_SelectorKeypadPanel.Owner.SetActive(OnScreen);
        if (OnScreen)
            ShowKeypad(a_Keypad);
    }

    /// <summary>Switches the on-screen keyboard on or off.</summary>
    void toggleNativeKeyboard()
    {
        OnScreen = !OnScreen;
        Begin(m_Keypad);
    }

    void Done() => Interface.Focus = null;

    /// <summary>
    /// Places the keypad below a field in the upper half of the window, otherwise above it. The layout selector goes on the side
    /// facing the centre. Positions are in canvas units from the lower left.
    /// </summary>
    void placeKeypadNextTo(Rect a_Field)
    {
        Vector2 low = a_Field.Corners[0] / Interface.Scale,
            high = a_Field.Corners[2] / Interface.Scale,
            window = Interface.Size;
        Vector2 toggle = SizeOf(m_ToggleKeyboardBtn),
            keypad = SizeOf(m_KeypadPanel),
            selector = SizeOf(m_SelectorKeypadPanel);
        float gap = (window.X + window.Y) / 200 + PANEL_OVERHANG,
            middle = (low.Y + high.Y) / 2;
        PlaceAt(m_ToggleKeyboardBtn, new(MathF.Min(high.X + 5 + toggle.X / 2, window.X - toggle.X / 2), middle));
        if (!OnScreen)
            return;
        bool left = (low.X + high.X) / 2 < window.X / 2;
        int inwards = left ? 1 : -1;
        float x = left ? low.X + keypad.X / 2 : high.X - keypad.X / 2;
        float overflow = x * inwards + keypad.X / 2 + 2 * gap + selector.X - (left ? window.X : 0);
        if (overflow > 0)
            x -= overflow * inwards;
        float y = middle < window.Y / 2 ? high.Y + keypad.Y / 2 + gap : low.Y - keypad.Y / 2 - gap;
        y = Math.Clamp(y, keypad.Y / 2, MathF.Max(keypad.Y / 2, window.Y - keypad.Y / 2));
        PlaceAt(m_KeypadPanel, new(x, y));
        PlaceAt(m_SelectorKeypadPanel, new(x + inwards * ((keypad.X + selector.X) / 2 + gap), y));
    }

    static Vector2 SizeOf(Rect a_Panel) => new(a_Panel.Area.Width, a_Panel.Area.Height);

    static void PlaceAt(Rect a_Panel, Vector2 a_Centre)
    {
        a_Panel.AnchorMin = Vector2.Zero;
        a_Panel.AnchorMax = Vector2.Zero;
        a_Panel.Pivot = new(.5f);
        a_Panel.Offset = a_Centre;
    }

    /// <summary>Makes dragging the control move both panels. A key that is dragged types nothing.</summary>
    void MakeDragHandle(Control a_Control) =>
        a_Control.Moved += a_Contact =>
        {
            m_Dragged = true;
            m_KeypadPanel.Offset += a_Contact.Movement / Interface.Scale;
            m_SelectorKeypadPanel.Offset += a_Contact.Movement / Interface.Scale;
        };
}
