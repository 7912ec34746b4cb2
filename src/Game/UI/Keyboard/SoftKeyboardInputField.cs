using System.Text.RegularExpressions;

namespace Pobbles.Game;

/// <summary>The keys that the keyboard on the screen shows.</summary>
public enum SoftKeyboardInputTypes { SYMBOLS, NUMERALS, ALPHABETS_UPPER, ALPHABETS_LOWER }

/// <summary>
/// The text field of forms, quizzes and messages. Caret, mask and typing are those of every text field; a change is told once,
/// when it happens, and the end of editing once for each time that a child was in the field.
/// </summary>
public sealed class SoftKeyboardInputField : TextField
{
    [Authored] SoftKeyboardInputTypes m_InputType = SoftKeyboardInputTypes.ALPHABETS_LOWER;

    /// <summary>What each character that is typed must match, taken alone; empty for everything.</summary>
    [Authored] string m_RegexMatch = "";
    [Authored] EngineEvent<string> m_Start = new();

    public string text { get => Text; set => Text = value; }
    public string placeholderString { get => Hint; set => Hint = value; }
    public bool isPassword { get => Mask; set => Mask = value; }
    public bool interactable { get => Interactable; set => Interactable = value; }
    public SoftKeyboardInputTypes inputType { get => m_InputType; set => m_InputType = value; }

    /// <summary>The most characters; 0 for any number.</summary>
    public int maxLength { get => MaxLength; set => MaxLength = value; }
    public string regexMatch { get => m_RegexMatch; set => m_RegexMatch = value ?? ""; }

    /// <summary>The child is in the field.</summary>
    public bool isEditing => Interface.Focus == this;

    public EngineEvent<string> onValueChanged => Changed;
    public EngineEvent<string> onStartEdit => m_Start;
    public EngineEvent<string> onEndEdit => EditEnded;

    public void beginEdit()
    {
        if (Interactable) Interface.Focus = this;
    }

    public void endEdit()
    {
        if (isEditing) Interface.Focus = null;
    }

    protected override void OnCreated() => Filters.Add((_, _, a_Character) => m_RegexMatch == "" || Regex.IsMatch(a_Character.ToString(), m_RegexMatch) ? a_Character : '\0');

    protected override void OnFocus(bool a_Focused)
    {
        base.OnFocus(a_Focused);
        if (a_Focused) m_Start.Raise(Text);
    }
}
