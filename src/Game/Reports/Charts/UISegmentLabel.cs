namespace Pobbles.Game;

/// <summary>A donut segment's number, ringed in the segment's colour.</summary>
public sealed class UISegmentLabel : Component
{
    Image m_Rim;
    Text m_NumberText;

    public void Show(string a_Text, Colour a_Colour)
    {
        m_NumberText.Value = a_Text;
        m_Rim.Tint = a_Colour;
    }
}
