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

    public string text { get => Text; set => Text = value; }
    public bool isPassword { get => Mask; set => Mask = value; }
    public bool interactable { get => Interactable; set => Interactable = value; }
    public SoftKeyboardInputTypes inputType { get => m_InputType; set => m_InputType = value; }
    public EngineEvent<string> onValueChanged => Changed;
    public EngineEvent<string> onEndEdit => EditEnded;
}
