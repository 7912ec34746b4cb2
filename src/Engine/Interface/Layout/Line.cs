/*
 * Measures a row or column and assigns each child its area, with one set of code for both
 * directions: the main axis runs along the line, the cross axis across it. Arrange makes two
 * passes. The first measures the children without a share and parks their sizes in their Area; the
 * second reads those sizes back, divides the remaining room among the others and sets final
 * positions through Across or Down. Prefer only measures and leaves the children unchanged.
 */
using System.Numerics;

namespace Pobbles.Engine;

/// <summary>Places children in a row or column. Children with a share divide the remaining space.</summary>
public abstract class Line : Layout
{
    readonly bool m_Across;

    private protected Line(bool a_Across) => m_Across = a_Across;

    float Main(Vector2 a_Size) => m_Across ? a_Size.X : a_Size.Y;

    float Cross(Vector2 a_Size) => m_Across ? a_Size.Y : a_Size.X;

    float Share(Rect a_Rect) => m_Across ? a_Rect.Place.ShareX : a_Rect.Place.ShareY;

    public override Vector2 Prefer(float a_Width)
    {
        float main = 0,
            cross = 0,
            width = a_Width - m_Pad.Left - m_Pad.Right;
        int count = 0;
        foreach (Rect child in Children)
        {
            Vector2 size = Layout.Want(child, width);
            main += Main(size);
            cross = MathF.Max(cross, Cross(size));
            count++;
        }
        // Without the lower limit, an empty line would count a gap of -1.
        main += MathF.Max(0, count - 1) * m_Gap.X;
        return new((m_Across ? main : cross) + m_Pad.Left + m_Pad.Right, (m_Across ? cross : main) + m_Pad.Top + m_Pad.Bottom);
    }

    internal override void Arrange()
    {
        Area inside = Rect.Area.Without(m_Pad);
        float room = m_Across ? inside.Width : inside.Height,
            used = 0,
            shares = 0;
        int count = 0;
        foreach (Rect child in Children)
        {
            count++;
            float share = Share(child);
            if (share > 0)
            {
                shares += share;
                continue;
            }
            Vector2 size = Want(child, inside.Width);
            child.Area = new(0, 0, size.X, size.Y);
            used += Main(size);
        }
        used += MathF.Max(0, count - 1) * m_Gap.X;
        // Shrinking never takes used below room, so in an overflowing row the children with a
        // share get just their minimum width.
        if (m_Across && used > room)
            used = Shrink(used, room);
        // With room 300, used 100 and shares 1 and 3, each is 50 and the children get 50 and 150.
        // A minimum above that is not taken from the others, so the line can overflow.
        float each = shares > 0 ? MathF.Max(0, room - used) / shares : 0;
        // Shares use up the free room, leaving nothing to align. The vertical alignment is
        // inverted because it counts upwards while areas count downwards.
        float at = shares > 0 ? 0 : (room - used) * (m_Across ? m_Align.X : 1 - m_Align.Y);
        foreach (Rect child in Children)
        {
            float share = Share(child),
                main = share > 0 ? MathF.Max(share * each, Main(child.Minimum)) : Main(new(child.Area.Width, child.Area.Height));
            child.Area = m_Across ? Across(child, inside, at, main, share > 0) : Down(child, inside, at, main, share > 0);
            at += main + m_Gap.X;
        }
    }

    Area Across(Rect a_Child, in Area a_Inside, float a_At, float a_Width, bool a_Shares)
    {
        // A shared width is known only now, so the height is measured here for that width.
        float height =
            a_Child.Place.ShareY > 0 ? a_Inside.Height
            : a_Shares ? Want(a_Child, a_Width).Y
            : a_Child.Area.Height;
        return new(a_Inside.X + a_At, a_Inside.Y + (a_Inside.Height - height) * (1 - m_Align.Y), a_Width, height);
    }

    Area Down(Rect a_Child, in Area a_Inside, float a_At, float a_Height, bool a_Shares)
    {
        float width =
            a_Child.Place.ShareX > 0 ? a_Inside.Width
            : a_Shares ? Want(a_Child, a_Inside.Width).X
            : a_Child.Area.Width;
        return new(a_Inside.X + (a_Inside.Width - width) * m_Align.X, a_Inside.Y + a_At, width, a_Height);
    }

    /// <summary>Narrows shrinkable texts in a row that overflows. Returns the new used width.</summary>
    float Shrink(float a_Used, float a_Room)
    {
        foreach (Rect child in Children)
        {
            if (a_Used <= a_Room || child.Graphic is not Text { Shrinks: true })
                continue;
            // Earlier texts give way first, down to zero. With used 350 and room 300, a text 30
            // wide drops to 0, then one 100 wide to 80.
            float width = MathF.Max(0, child.Area.Width - a_Used + a_Room);
            a_Used -= child.Area.Width - width;
            child.Area = child.Area with { Width = width };
        }
        return a_Used;
    }
}

/// <summary>Places children from left to right.</summary>
public sealed class Row : Line
{
    public Row()
        : base(true) => m_Align = new(0, .5f);
}

/// <summary>Places children from top to bottom.</summary>
public sealed class Column : Line
{
    public Column()
        : base(false) { }
}
