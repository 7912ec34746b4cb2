namespace Pobbles.Game;

/// <summary>A row of plain text.</summary>
public sealed class UIContent_Text : UIContent
{
    Text m_ContentText;

    /// <summary>Placeholder text for the code that fills the list. It is not shown automatically.</summary>
    [Authored]
    string m_DefaultString = "";

    public string DefaultString => m_DefaultString;
    public string ContentText
    {
        get => m_ContentText.Value;
        set => m_ContentText.Value = value ?? "";
    }
}
