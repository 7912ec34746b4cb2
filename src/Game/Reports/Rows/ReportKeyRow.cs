/*
 * Binds one share to a table row, giving the number's line and the swatch the same caller-supplied
 * colour.
 */
namespace Pobbles.Game;

/// <summary>A row of a donut's key table.</summary>
public sealed class ReportKeyRow : Component
{
    UISegmentLabel_Number m_Number;
    Image m_Swatch;
    Text m_NameText;
    Row m_Cells;

    public void Show(ReportShare a_Share, int a_Number, Colour a_Colour)
    {
        m_Number.Initialise(a_Number);
        m_Number.SetLineColor(a_Colour);
        m_Swatch.Tint = a_Colour;
        m_NameText.Value = a_Share.Name;
        m_Cells.Fill<string, Text>(a_Share.Cells, (a_Cell, a_Text) => a_Cell.Value = a_Text, "ReportCell");
        // Replaces rather than adds, so a row shown again does not also run its previous share's
        // action.
        Get<Button>()!.Clicked.Replace(a_Share.OnClick);
    }
}
