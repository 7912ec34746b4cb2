namespace Pobbles.Engine;

/// <summary>A single-line text input.</summary>
public partial class TextField : Control
{
    Text m_Value;
    Text? m_Hint;
    Image? m_Box,
        m_Ring,
        m_Caret;
    Rect? m_Window;

    /// <summary>
    /// The allowed characters: "letters", "digits", "space" and literals, as in "letters digits @.-". Empty allows all.
    /// </summary>
    [Authored]
    string m_Allow = "";

    [Authored]
    string m_Text = "";

    [Authored]
    int m_Max = 40;

    [Authored]
    bool m_Mask;

    [Authored]
    bool m_AlwaysListens;

    [Authored]
    EngineEvent<string> m_Change = new(),
        m_End = new();
    int m_CaretIndex;

    /// <summary>Set by Ctrl+A: the next edit replaces the whole text.</summary>
    bool m_IsAllSelected;
    bool m_Edited;

    public EngineEvent<string> Changed => m_Change;

    /// <summary>Raised when editing ends, by Enter or by losing the focus.</summary>
    public EngineEvent<string> EditEnded => m_End;

    /// <summary>
    /// Each filter gets the text, the caret index and a typed character, and returns the character to insert, or '\0' to reject
    /// it.
    /// </summary>
    public List<Func<string, int, char, char>> Filters { get; } = [];

    /// <summary>Changing it raises <see cref="Changed"/>; <see cref="SetSilently"/> does not.</summary>
    public string Text
    {
        get => m_Text;
        set
        {
            if (m_Text == value)
                return;
            SetSilently(value);
            m_Change.Raise(m_Text);
        }
    }

    public void SetSilently(string a_Text)
    {
        m_Text = a_Text ?? "";
        m_CaretIndex = m_Text.Length;
        m_IsAllSelected = false;
        Show();
    }

    public string Hint
    {
        get => m_Hint?.Value ?? "";
        set
        {
            if (m_Hint != null)
                m_Hint.Value = value;
        }
    }
    public int MaxLength
    {
        get => m_Max;
        set => m_Max = value;
    }
    public string Allow
    {
        get => m_Allow;
        set => m_Allow = value;
    }

    /// <summary>Shows dots in place of letters.</summary>
    public bool Mask
    {
        get => m_Mask;
        set
        {
            m_Mask = value;
            Show();
        }
    }

    /// <summary>Whether it shows a red border for invalid input.</summary>
    public bool Wrong { get; set; }

    /// <summary>
    /// If true, a press on an empty spot leaves it the focus, and typing focuses it while no other text field has the focus.
    /// </summary>
    public bool AlwaysListens => m_AlwaysListens;

    protected internal override bool KeepsFocus => true;

    public override void Click()
    {
        base.Click();
        if (m_Interactable)
            Interface.Focus = this;
    }

    bool Allows(char a_Character) => m_Allow == "" || m_Allow.Split(' ').Any(a_Rule => Matches(a_Rule, a_Character));

    static bool Matches(string a_Rule, char a_Character) =>
        a_Rule switch
        {
            "letters" => char.IsLetter(a_Character),
            "digits" => char.IsAsciiDigit(a_Character),
            "space" => a_Character == ' ',
            _ => a_Rule.Contains(a_Character),
        };

    protected internal override void Type(char a_Character)
    {
        if (!m_Interactable || char.IsControl(a_Character))
            return;
        (string text, int caret) = m_IsAllSelected ? ("", 0) : (m_Text, m_CaretIndex);
        foreach (Func<string, int, char, char> filter in Filters)
        {
            if (a_Character != 0)
                a_Character = filter(text, caret, a_Character);
        }

        bool full = m_Max > 0 && text.Length >= m_Max;
        if (a_Character == 0 || full || !Allows(a_Character))
            Shake();
        else
            Change(text.Insert(caret, a_Character.ToString()), caret + 1);
    }

    void Change(string a_Text, int a_At)
    {
        m_Text = a_Text;
        m_CaretIndex = a_At;
        m_IsAllSelected = false;
        m_Edited = true;
        Show();
        m_Change.Raise(m_Text);
    }

    protected internal override bool OnKey(Stroke a_Stroke)
    {
        m_Blink = 0;
        if (a_Stroke.Key is Key.Left or Key.Right or Key.Home or Key.End)
            m_IsAllSelected = false;
        switch (a_Stroke.Key)
        {
            case Key.A when a_Stroke.Control:
                m_IsAllSelected = m_Text != "";
                return true;
            case Key.Backspace or Key.Delete when m_IsAllSelected && m_Interactable:
                Change("", 0);
                return true;
            case Key.Left:
                m_CaretIndex = Step(-1);
                return true;
            case Key.Right:
                m_CaretIndex = Step(1);
                return true;
            case Key.Home:
                m_CaretIndex = 0;
                return true;
            case Key.End:
                m_CaretIndex = m_Text.Length;
                return true;
            case Key.Backspace when m_CaretIndex > 0 && m_Interactable:
                Remove(Step(-1), m_CaretIndex);
                return true;
            case Key.Delete when m_CaretIndex < m_Text.Length && m_Interactable:
                Remove(m_CaretIndex, Step(1));
                return true;
            case Key.V when a_Stroke.Control:
                int room = m_Max - (m_IsAllSelected ? 0 : m_Text.Length);
                foreach (char c in Input.Clipboard().Take(Math.Max(0, m_Max > 0 ? room : 1000)))
                    Type(c);
                return true;
            case Key.Enter:
                End();
                return false;
            case Key.Tab or Key.Up or Key.Down or Key.Escape:
                return false;
            default:
                return true;
        }
    }

    /// <summary>
    /// The caret index one character to the left (-1) or right (1), treating a surrogate pair as one character.
    /// </summary>
    int Step(int a_By)
    {
        int to = Math.Clamp(m_CaretIndex + a_By, 0, m_Text.Length);
        return to > 0 && to < m_Text.Length && char.IsLowSurrogate(m_Text[to]) ? to + a_By : to;
    }

    void Remove(int a_From, int a_To) => Change(m_Text.Remove(a_From, a_To - a_From), a_From);

    protected override void OnFocus(bool a_Focused)
    {
        m_Blink = 0;
        m_IsAllSelected = false;
        if (a_Focused)
            m_Edited = true;
        else
            End();
    }

    void End()
    {
        if (!m_Edited)
            return;
        m_Edited = false;
        m_End.Raise(m_Text);
    }
}
