namespace Pobbles.Game;

/// <summary>A row of plain text.</summary>
public sealed class UIContent_Text : UIContent
{
    Text m_ContentText;

    /// <summary>What the row says when it has nothing else to say; whoever fills the list decides.</summary>
    [Authored]
    string m_DefaultString = "";

    public string DefaultString => m_DefaultString;
    public string ContentText
    {
        get => m_ContentText.Value;
        set => m_ContentText.Value = value ?? "";
    }
}
