/*
 * Builds the on-screen keyboard's rows of keys and turns their presses into keyboard input.
 * ShowKeypad rebuilds the rows for a layout, and ShowKey wires each key to Press. While the
 * keyboard is on screen, OnFrame calls MirrorTypedKeys, which enlarges the keys of typed
 * characters and may change the layout, and then AnimateKeyScales, which eases the keys back to
 * normal size.
 */
using System.Numerics;

namespace Pobbles.Game;

public sealed partial class SoftKeyboard
{
    /// <summary>
    /// A key's scale when pressed, its scale when it first appears, and the rate per second at which it returns to 1.
    /// </summary>
    const float PRESSED_SCALE = 1.35f,
        INITIAL_SCALE = .5f,
        SCALE_RETURN_RATE = 10;

    const char DELETE = '<';

    /// <summary>Widths of the space key, in canvas units.</summary>
    const float FOUR_KEYS_WIDTH = 237,
        SIX_KEYS_WIDTH = 359;

    /// <summary>
    /// The layout buttons, indexed by <see cref="SoftKeyboardInputTypes"/>. The current layout's button is hidden.
    /// </summary>
    static readonly string[] s_Selectors = ["Btn_!@#", "Btn_123", "Btn_ABC", "Btn_abc"];

    [Authored]
    string[] m_Symbols = [],
        m_Numerals = [],
        m_Upper = [],
        m_Lower = [];
    Column m_Keys,
        m_Selectors;
    Rect m_Space;

    IEnumerable<Button> Keys => m_Keys.Rows<Row>().SelectMany(r => r.Rows<Button>());
    string LetterKeys => (m_InputField as SoftKeyboardInputField)?.LetterKeys ?? "";

    void ShowKeypad(SoftKeyboardInputTypes a_Keypad)
    {
        // Kept so that toggling the keyboard off and on returns to the same layout.
        m_Keypad = a_Keypad;
        foreach (SceneObject selector in m_Selectors.Owner.Children)
            selector.SetActive(selector.Name != s_Selectors[(int)a_Keypad]);
        string[] lines = a_Keypad switch
        {
            SoftKeyboardInputTypes.SYMBOLS => m_Symbols,
            SoftKeyboardInputTypes.NUMERALS => m_Numerals,
            SoftKeyboardInputTypes.ALPHABETS_UPPER => m_Upper,
            _ => m_Lower,
        };
        // Only the numeral layout gets the letters, as an extra top row.
        string letters = a_Keypad == SoftKeyboardInputTypes.NUMERALS ? LetterKeys : "";
        if (letters != "")
            lines = [letters, .. lines];
        m_Space.Owner.SetActive(letters == "");
        m_Keys.Clear();
        m_Keys.Fill<string, Row>(lines, (a_Row, a_Line) => a_Row.Fill<char, Button>(a_Line, ShowKey, "SoftKey"), "SoftKeyRow");
        m_Space.Size = m_Space.Size with { X = a_Keypad == SoftKeyboardInputTypes.NUMERALS ? FOUR_KEYS_WIDTH : SIX_KEYS_WIDTH };
        // Lay out now, because placing the panels needs their new sizes.
        Interface.Arrange();
    }

    void ShowKey(Button a_Key, char a_Character)
    {
        // OnCreated hooks up only the controls that exist by then, so each key does it here.
        MakeDragHandle(a_Key);
        // The delete key has an icon and no text, so the lookup by text in MirrorTypedKeys cannot
        // match it.
        a_Key.Text = a_Character == DELETE ? "" : a_Character.ToString();
        a_Key.Owner.Find("Icon")!.SetActive(a_Character == DELETE);
        a_Key.Owner.LocalScale = new(INITIAL_SCALE);
        a_Key.Clicked.Add(() => Press(a_Key, a_Character));
    }

    void Press(Button a_Key, char a_Character)
    {
        a_Key.Owner.LocalScale = new(PRESSED_SCALE);
        if (a_Character != DELETE)
        {
            Input.Type(a_Character);
            return;
        }
        Input.KeyDown(Key.Backspace);
        Input.KeyUp(Key.Backspace);
    }

    void TypeSpace() => Input.Type(' ');

    /// <summary>Animates the on-screen key for each character typed, switching the layout if the field accepted it.</summary>
    void MirrorTypedKeys()
    {
        foreach (char character in Input.Characters)
        {
            // The space key is not among the rows. KeypadFor would class a space as a symbol and
            // switch the layout.
            if (char.IsControl(character) || character == ' ')
                continue;
            SoftKeyboardInputTypes keypad = KeypadFor(character);
            Button? key = Keys.FirstOrDefault(k => k.Text == character.ToString());
            // A character that the current layout shows never switches it, even if KeypadFor names
            // another layout.
            if (key == null && keypad != m_Keypad && LetterKeys == "" && m_InputField!.Text.Contains(character))
            {
                // This replaces the keys, so the lookup has to be repeated.
                ShowKeypad(keypad);
                key = Keys.FirstOrDefault(k => k.Text == character.ToString());
            }
            if (key != null)
                key.Owner.LocalScale = new(PRESSED_SCALE);
        }
    }

    static SoftKeyboardInputTypes KeypadFor(char a_Character) =>
        a_Character switch
        {
            >= '0' and <= '9' => SoftKeyboardInputTypes.NUMERALS,
            >= 'A' and <= 'Z' => SoftKeyboardInputTypes.ALPHABETS_UPPER,
            >= 'a' and <= 'z' => SoftKeyboardInputTypes.ALPHABETS_LOWER,
            _ => SoftKeyboardInputTypes.SYMBOLS,
        };

    void AnimateKeyScales()
    {
        // At 0.02 s per frame, k is 0.2 and a pressed key shrinks from 1.35 to 1.28. The cap makes
        // frames of 0.1 s or longer land on 1 instead of overshooting.
        float k = MathF.Min(Clock.UnscaledDelta * SCALE_RETURN_RATE, 1);
        foreach (Button key in Keys)
            key.Owner.LocalScale += (Vector3.One - key.Owner.LocalScale) * k;
    }
}
