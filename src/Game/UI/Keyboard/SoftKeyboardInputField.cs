using System.Text.RegularExpressions;

namespace Pobbles.Game;

/// <summary>The layouts of the on-screen keyboard.</summary>
public enum SoftKeyboardInputTypes
{
    SYMBOLS,
    NUMERALS,
    ALPHABETS_UPPER,
    ALPHABETS_LOWER,
}

/// <summary>
/// The text field used in forms, quizzes and popups. It selects the on-screen keyboard's initial layout and raises <see
/// cref="onStartEdit"/> whenever it gains focus.
/// </summary>
public sealed class SoftKeyboardInputField : TextField
{
    [Authored]
    SoftKeyboardInputTypes m_InputType = SoftKeyboardInputTypes.ALPHABETS_LOWER;

    /// <summary>A regular expression that each typed character must match. Empty allows any character.</summary>
    [Authored]
    string m_RegexMatch = "";

    [Authored]
    EngineEvent<string> m_Start = new();

    public SoftKeyboardInputTypes inputType
    {
        get => m_InputType;
        set => m_InputType = value;
    }

    /// <summary>If set, the keyboard appears next to this rectangle instead of the field, to keep the text around it visible.</summary>
    public Rect? KeyboardDock { get; set; }

    /// <summary>
    /// Letters to show above the on-screen keyboard's numerals, in place of its space key. With them, typing changes no layout.
    /// </summary>
    public string LetterKeys { get; set; } = "";
    public EngineEvent<string> onStartEdit => m_Start;

    protected override void OnCreated() =>
        Filters.Add(
            (_, _, a_Character) => m_RegexMatch == "" || Regex.IsMatch(a_Character.ToString(), m_RegexMatch) ? a_Character : '\0'
        );

    protected override void OnFocus(bool a_Focused)
    {
        base.OnFocus(a_Focused);
        if (a_Focused)
            m_Start.Raise(Text);
    }
}
