using System.Text.RegularExpressions;

namespace Pobbles.Game;

/// <summary>The keys that the keyboard on the screen shows.</summary>
public enum SoftKeyboardInputTypes
{
    SYMBOLS,
    NUMERALS,
    ALPHABETS_UPPER,
    ALPHABETS_LOWER,
}

/// <summary>
/// The text field of forms, quizzes and messages: says which keys the keyboard on the screen begins with, and tells each time
/// that a child comes into it.
/// </summary>
public sealed class SoftKeyboardInputField : TextField
{
    [Authored]
    SoftKeyboardInputTypes m_InputType = SoftKeyboardInputTypes.ALPHABETS_LOWER;

    /// <summary>What each character that is typed must match, taken alone; empty for everything.</summary>
    [Authored]
    string m_RegexMatch = "";

    [Authored]
    EngineEvent<string> m_Start = new();

    public SoftKeyboardInputTypes inputType => m_InputType;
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
