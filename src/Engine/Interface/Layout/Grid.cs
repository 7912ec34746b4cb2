/*
 * Cell settles one size for all cells, and both Prefer and Arrange use it, so they agree when
 * given the same width. Children fill rows from the left in list order. Their own preferred sizes
 * matter only for an automatic cell height.
 */
using System.Numerics;

namespace Pobbles.Engine;

/// <summary>
/// Places children in equal cells. A cell width of 0 divides the available width; a height of 0 fits the tallest child.
/// </summary>
public sealed class Grid : Layout
{
    [Authored]
    int m_Columns = 2;

    [Authored]
    Vector2 m_Cell;

    /// <summary>Whether an incomplete last row is centred instead of starting at the left.</summary>
    [Authored]
    bool m_CentresLastRow;

    public int Columns
    {
        get => Math.Max(1, m_Columns);
        set => m_Columns = value;
    }

    Vector2 Cell(float a_Width)
    {
        Vector2 cell = m_Cell;
        if (cell.X == 0)
            cell.X = (a_Width - (Columns - 1) * m_Gap.X) / Columns;
        // The width must be settled first, since a child's preferred height can depend on it.
        if (cell.Y == 0)
        {
            foreach (Rect child in Children)
                cell.Y = MathF.Max(cell.Y, Want(child, cell.X).Y);
        }

        return cell;
    }

    public override Vector2 Prefer(float a_Width)
    {
        Vector2 cell = Cell(a_Width - m_Pad.Left - m_Pad.Right);
        // Rounds up: 7 children in 3 columns give (7 + 2) / 3 = 3 rows.
        int rows = (Children.Count() + Columns - 1) / Columns;
        return new(
            Columns * (cell.X + m_Gap.X) - m_Gap.X + m_Pad.Left + m_Pad.Right,
            MathF.Max(0, rows * (cell.Y + m_Gap.Y) - m_Gap.Y) + m_Pad.Top + m_Pad.Bottom
        );
    }

    internal override void Arrange()
    {
        Area inside = Rect.Area.Without(m_Pad);
        Vector2 cell = Cell(inside.Width);
        int at = 0;
        int count = Children.Count();
        // With 7 children in 3 columns, the last row starts at 6 and its indent is (3 - 1) / 2 = 1
        // cell plus gap. If the last row is full, this equals count, so no child is indented.
        int firstOfLastRow = count - count % Columns;
        float indent = m_CentresLastRow ? (Columns - count % Columns) * (cell.X + m_Gap.X) / 2 : 0;
        foreach (Rect child in Children)
        {
            child.Area = new(
                inside.X + at % Columns * (cell.X + m_Gap.X) + (at >= firstOfLastRow ? indent : 0),
                inside.Y + at / Columns * (cell.Y + m_Gap.Y),
                cell.X,
                cell.Y
            );
            at++;
        }
    }
}
