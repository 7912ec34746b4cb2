namespace Pobbles.Engine;

/// <summary>A text field with its label, and the place below it for what is wrong.</summary>
public sealed class FormField : Component
{
    TextField m_Field;
    SceneObject m_Error;
    Text m_Reason;

    public TextField Field => m_Field;
    public string Text { get => m_Field.Text; set => m_Field.Text = value; }

    /// <summary>What is wrong, in words for a child; none when all is well.</summary>
    public string? Wrong
    {
        get => m_Error.ActiveSelf ? m_Reason.Value : null;
        set
        {
            m_Error.SetActive(value != null);
            m_Field.Wrong = value != null;
            m_Reason.Value = value ?? "";
        }
    }
}
