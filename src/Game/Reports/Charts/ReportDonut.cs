namespace Pobbles.Game;

/// <summary>One topic's part of a <see cref="ReportDonut"/>.</summary>
/// <param name="Cells">The figures in its row of the key table.</param>
public sealed record ReportShare(string Name, long Value, string[] Cells, Action OnClick);

/// <summary>A donut chart beside its key table. Segments and rows are matched by number as well as by colour.</summary>
public sealed class ReportDonut : Component
{
    UICompositeRadial m_Radial;
    Text m_Total;
    Text m_TotalDetail;
    Column m_Rows;

    [Authored]
    string[] m_Colours = [];

    /// <summary>Shares without a value get neither a segment nor a row.</summary>
    public void Show(string a_Total, string a_TotalDetail, IEnumerable<ReportShare> a_Shares)
    {
        m_Total.Value = a_Total;
        m_TotalDetail.Value = a_TotalDetail;
        m_Radial.Clear();
        int count = 0;
        m_Rows.Fill<ReportShare, ReportKeyRow>(
            a_Shares.Where(a_Share => a_Share.Value > 0),
            (a_Row, a_Share) =>
            {
                Colour colour = SelectRadialColourAtIndex(count++);
                a_Row.Show(a_Share, count, colour);
                UISegmentLabel_Number label = m_Radial.MakeLabel<UISegmentLabel_Number>();
                label.Initialise(count);
                m_Radial.AddSegment(a_Share.Value, colour, a_Share, label);
            }
        );
        m_Radial.Generate(a_Share => ((ReportShare)a_Share!).OnClick());
    }

    /// <summary>Repeats from the second colour, so that the last segment never matches the first, which it touches.</summary>
    Colour SelectRadialColourAtIndex(int a_Index) =>
        Look.Colour(m_Colours[a_Index == 0 ? 0 : 1 + (a_Index - 1) % (m_Colours.Length - 1)]);
}
