/*
 * Run breaks lines for both measuring and placing, so Prefer and Arrange wrap alike at the same
 * width. Only Arrange writes areas. Each line is first placed at the left and top, then AlignLine
 * shifts it once its width and height are known.
 */
using System.Numerics;

namespace Pobbles.Engine;

/// <summary>Places children from left to right and wraps them into lines, aligning each line.</summary>
public sealed class Flow : Layout
{
    public Flow() => m_Align = new(0, .5f);

    public override Vector2 Prefer(float a_Width)
    {
        Vector2 size = Run(new(0, 0, a_Width - m_Pad.Left - m_Pad.Right, 0), false);
        return new(size.X + m_Pad.Left + m_Pad.Right, size.Y + m_Pad.Top + m_Pad.Bottom);
    }

    internal override void Arrange() => Run(Rect.Area.Without(m_Pad), true);

    Vector2 Run(in Area a_Inside, bool a_Set)
    {
        float x = 0,
            y = 0,
            lineHeight = 0,
            widest = 0;
        int first = 0,
            at = 0;
        foreach (Rect child in Children)
        {
            Vector2 size = Want(child, a_Inside.Width);
            // The first child of a line never wraps, however wide; the .01 tolerates rounding.
            if (x > 0 && x + size.X > a_Inside.Width + .01f)
            {
                // x ends with a trailing gap, which is added back: width 100, gap 10 and children
                // of 30 and 40 give x = 90 and room 20.
                if (a_Set)
                    AlignLine(first, at, a_Inside.Width - x + m_Gap.X, lineHeight);
                widest = MathF.Max(widest, x - m_Gap.X);
                y += lineHeight + m_Gap.Y;
                x = 0;
                lineHeight = 0;
                first = at;
            }
            if (a_Set)
                child.Area = new(a_Inside.X + x, a_Inside.Y + y, size.X, size.Y);
            x += size.X + m_Gap.X;
            lineHeight = MathF.Max(lineHeight, size.Y);
            at++;
        }
        if (at == 0)
            return default;
        if (a_Set)
            AlignLine(first, at, a_Inside.Width - x + m_Gap.X, lineHeight);
        return new(MathF.Max(widest, x - m_Gap.X), y + lineHeight);
    }

    /// <summary>Aligns the children of a finished line.</summary>
    void AlignLine(int a_First, int a_End, float a_Room, float a_LineHeight)
    {
        int at = 0;
        foreach (Rect child in Children)
        {
            if (at >= a_First && at < a_End)
            {
                // An Align.Y of 1 keeps a child at the line's top and 0 moves it to the bottom,
                // since y grows downwards.
                child.Area = child.Area with
                {
                    X = child.Area.X + a_Room * m_Align.X,
                    Y = child.Area.Y + (a_LineHeight - child.Area.Height) * (1 - m_Align.Y),
                };
            }

            at++;
        }
    }
}
