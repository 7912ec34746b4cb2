using System.Numerics;

namespace Pobbles.Engine;

/// <summary>Like words in a text: as many to a line as fit, each line aligned.</summary>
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
            high = 0,
            widest = 0;
        int first = 0,
            at = 0;
        foreach (Rect kid in Kids)
        {
            Vector2 size = Want(kid, a_Inside.Width);
            if (x > 0 && x + size.X > a_Inside.Width + .01f)
            {
                if (a_Set)
                    Settle(first, at, a_Inside.Width - x + m_Gap.X, high);
                widest = MathF.Max(widest, x - m_Gap.X);
                y += high + m_Gap.Y;
                (x, high, first) = (0, 0, at);
            }
            if (a_Set)
                kid.Area = new(a_Inside.X + x, a_Inside.Y + y, size.X, size.Y);
            x += size.X + m_Gap.X;
            high = MathF.Max(high, size.Y);
            at++;
        }
        if (at == 0)
            return default;
        if (a_Set)
            Settle(first, at, a_Inside.Width - x + m_Gap.X, high);
        return new(MathF.Max(widest, x - m_Gap.X), y + high);
    }

    /// <summary>Aligns the children of a finished line.</summary>
    void Settle(int a_First, int a_End, float a_Room, float a_High)
    {
        int at = 0;
        foreach (Rect kid in Kids)
        {
            if (at >= a_First && at < a_End)
            {
                kid.Area = kid.Area with
                {
                    X = kid.Area.X + a_Room * m_Align.X,
                    Y = kid.Area.Y + (a_High - kid.Area.Height) * (1 - m_Align.Y),
                };
            }

            at++;
        }
    }
}
