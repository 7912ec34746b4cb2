namespace Pobbles.Engine;

/// <summary>What is to be said about something typed.</summary>
public enum Verdict
{
    None,
    Wrong,
    Right,
    Checking,
}

/// <summary>A text field with its label, and a place below it for a word about what was typed.</summary>
public sealed class FormField : Component
{
    TextField m_Field;
    SceneObject m_Word;
    Text m_Reason;
    Image m_Dot,
        m_Sign;
    Button? m_Eye;

    public TextField Field => m_Field;
    public string Text
    {
        get => m_Field.Text;
        set => m_Field.Text = value;
    }
    public Verdict Verdict { get; private set; }

    /// <summary>What is wrong, in words for a child; none when all is well.</summary>
    public string? Wrong
    {
        get => Verdict == Verdict.Wrong ? m_Reason.Value : null;
        set => Say(value == null ? Verdict.None : Verdict.Wrong, value);
    }

    public void Say(Verdict a_Verdict, string? a_Word = null)
    {
        Verdict = a_Verdict;
        m_Word.SetActive(a_Verdict != Verdict.None);
        m_Field.Wrong = a_Verdict == Verdict.Wrong;
        m_Reason.Value = a_Word ?? "";
        (m_Dot.Colour, m_Sign.Sprite, m_Reason.Colour) = a_Verdict switch
        {
            Verdict.Right => ("Green", "Icons/tick", "Green"),
            Verdict.Checking => ("Sand", "Icons/hint", "SoftInk"),
            _ => ("Red", "Icons/alert-light", "Red"),
        };
    }

    /// <summary>Lets a password be read while it is typed, and hides it again.</summary>
    public void ShowPassword()
    {
        m_Field.Mask = !m_Field.Mask;
        if (m_Eye != null)
            m_Eye.Icon = m_Field.Mask ? "Icons/eye" : "Icons/eye-closed";
    }
}
