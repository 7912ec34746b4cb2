namespace Pobbles.Game;

/// <summary>A row of plain text.</summary>
public sealed class UIContent_Text : UIContent
{
    Text m_ContentText;

    public string ContentText { get => m_ContentText.Value; set => m_ContentText.Value = value ?? ""; }
}
