/*
 * Rebuilds the whole chart on each call of Show, so one chart can take new data: the rows are
 * refilled, and the old scale marks are destroyed before new ones are placed by their share of the
 * scale.
 */
namespace Pobbles.Game;

/// <summary>A bar chart with one row per bar, under a labelled scale.</summary>
public sealed class ReportChart : Component
{
    Text m_Caption;
    SceneObject m_Marks;
    SceneObject m_Legend;
    Column m_Rows;

    public void Show(string a_Caption, ChartScale a_Scale, ReportBar[] a_Bars)
    {
        m_Caption.Value = a_Caption;
        m_Legend.SetActive(a_Bars.Any(a_Bar => a_Bar.Wrong != null));
        m_Rows.Fill<ReportBar, ReportBarRow>(a_Bars, (a_Row, a_Bar) => a_Row.Show(a_Bar, a_Scale));
        foreach (SceneObject mark in m_Marks.Children.ToArray())
            mark.DestroyNow();
        foreach (long value in a_Scale.Marks)
        {
            SceneObject mark = Templates.Make("ReportScaleMark", m_Marks);
            mark.Below<Text>(true)!.Value = $"{value}{a_Scale.Unit}";
            Rect rect = mark.Rect!;
            // Equal left and right anchors pin the mark to one point of the width, while 0 to 1
            // stretches it over the height. A share of .25 puts it a quarter of the way along.
            rect.AnchorMin = new(a_Scale.ShareOf(value), 0);
            rect.AnchorMax = new(a_Scale.ShareOf(value), 1);
        }
    }
}
