namespace Pobbles.Game;

/// <summary>A list under a heading. Both are hidden while the list is empty.</summary>
public sealed class ReportSection : Component
{
    Column m_Rows;

    public void Fill<TItem, TRow>(IReadOnlyCollection<TItem> a_Items, Action<TRow, TItem> a_Show)
        where TRow : Component
    {
        Owner.SetActive(a_Items.Count > 0);
        m_Rows.Fill(a_Items, a_Show);
    }
}

static class RowButtons
{
    /// <summary>Makes this the button's only action. Without an action, hides the button.</summary>
    public static void Offer(this Button a_Button, Action? a_OnClick)
    {
        a_Button.Owner.SetActive(a_OnClick != null);
        if (a_OnClick != null)
            a_Button.Clicked.Replace(a_OnClick);
    }
}
