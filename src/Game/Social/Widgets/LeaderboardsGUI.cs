namespace Pobbles.Game;

/// <summary>Sets the height of a one-column grid so that it fits its rows.</summary>
public sealed class LeaderboardsGUI : Component
{
    Layout m_Grid;

    [Authored]
    float m_CellHeight = 84;

    protected override void OnFirstFrame()
    {
        int rows = m_Grid.Owner.Children.Count;
        Rect rect = m_Grid.Owner.Rect!;
        rect.Size = rect.Size with { Y = m_CellHeight * rows + m_Grid.Gap.Y * Math.Max(0, rows - 1) };
    }
}
