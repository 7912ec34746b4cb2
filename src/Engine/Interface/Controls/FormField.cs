namespace Pobbles.Engine;

/// <summary>The validation state of a form field.</summary>
public enum Verdict
{
    None,
    Wrong,
    Right,
    Checking,
}

/// <summary>A text field with a label and a validation message below it.</summary>
public sealed class FormField : Component
{
    TextField m_Field;
    SceneObject m_Word;
    Text m_Label,
        m_Reason;
    Image m_Dot,
        m_Sign;
    Button? m_Eye;

    public TextField Field => m_Field;
    public string Text
    {
        get => m_Field.Text;
        set => m_Field.Text = value;
    }
    public string Label
    {
        set => m_Label.Value = value;
    }
    public Verdict Verdict { get; private set; }

    /// <summary>The error message for the player, or null if there is no error.</summary>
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
        (string dot, string sign, string reason) = a_Verdict switch
        {
            Verdict.Right => ("Green", "Icons/tick", "Green"),
            Verdict.Checking => ("Sand", "Icons/hint", "SoftInk"),
            _ => ("Red", "Icons/alert-light", "Red"),
        };
        m_Dot.Colour = dot;
        m_Sign.Sprite = sign;
        m_Reason.Colour = reason;
    }

    /// <summary>Toggles between showing and masking the password.</summary>
    public void ShowPassword()
    {
        m_Field.Mask = !m_Field.Mask;
        if (m_Eye != null)
            m_Eye.Icon = m_Field.Mask ? "Icons/eye" : "Icons/eye-closed";
    }
}
