using System.Numerics;

namespace Pobbles.Game;

public sealed partial class SoftKeyboard
{
    /// <summary>How large a key pops when it is struck, how small it begins, and how fast it settles.</summary>
    const float POP = 1.35f,
        SMALL = .5f,
        SETTLING = 10;

    const char DELETE = '<';

    /// <summary>The space key is as wide as these.</summary>
    const float FOUR_KEYS = 237,
        SIX_KEYS = 359;

    /// <summary>One of their children is the layout's own key, which is hidden while that layout shows.</summary>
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

    void ShowKeypad(SoftKeyboardInputTypes a_Keypad)
    {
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
        m_Keys.Clear();
        m_Keys.Fill<string, Row>(lines, (a_Row, a_Line) => a_Row.Fill<char, Button>(a_Line, ShowKey, "SoftKey"), "SoftKeyRow");
        m_Space.Size = m_Space.Size with { X = a_Keypad == SoftKeyboardInputTypes.NUMERALS ? FOUR_KEYS : SIX_KEYS };
        // The panels are placed by their size.
        Interface.Arrange();
    }

    void ShowKey(Button a_Key, char a_Sign)
    {
        MoveWith(a_Key);
        a_Key.Text = a_Sign == DELETE ? "" : a_Sign.ToString();
        a_Key.Owner.Find("Icon")!.SetActive(a_Sign == DELETE);
        a_Key.Owner.LocalScale = new(SMALL);
        a_Key.Clicked.Add(() => Press(a_Key, a_Sign));
    }

    void Press(Button a_Key, char a_Sign)
    {
        a_Key.Owner.LocalScale = new(POP);
        if (a_Sign != DELETE)
        {
            Input.Type(a_Sign);
            return;
        }
        Input.KeyDown(Key.Backspace);
        Input.KeyUp(Key.Backspace);
    }

    void TypeSpace() => Input.Type(' ');

    /// <summary>What is typed on the real keyboard shows on this one.</summary>
    void FollowRealKeys()
    {
        foreach (char sign in Input.Characters)
        {
            if (char.IsControl(sign) || sign == ' ')
                continue;
            SoftKeyboardInputTypes keypad =
                char.IsAsciiDigit(sign) ? SoftKeyboardInputTypes.NUMERALS
                : char.IsAsciiLetterUpper(sign) ? SoftKeyboardInputTypes.ALPHABETS_UPPER
                : char.IsAsciiLetterLower(sign) ? SoftKeyboardInputTypes.ALPHABETS_LOWER
                : SoftKeyboardInputTypes.SYMBOLS;
            Button? key = Keys.FirstOrDefault(k => k.Text == sign.ToString());
            if (key == null && keypad != m_Keypad)
            {
                ShowKeypad(keypad);
                key = Keys.FirstOrDefault(k => k.Text == sign.ToString());
            }
            if (key != null)
                key.Owner.LocalScale = new(POP);
        }
    }

    void SettleKeys()
    {
        float k = Interface.Motion ? MathF.Min(Clock.UnscaledDelta * SETTLING, 1) : 1;
        foreach (Button key in Keys)
            key.Owner.LocalScale += (Vector3.One - key.Owner.LocalScale) * k;
    }
}
