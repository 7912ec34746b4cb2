using System.Numerics;

namespace Pobbles.Engine;

/// <summary>
/// Rich text with the tags b, i, sup, sub, color and size. If <see cref="Least"/> is set, it shrinks to fit its area.
/// </summary>
public sealed class Text : Graphic
{
    const float NO_LIMIT = 1e6f;

    [Authored]
    string m_Text = "",
        m_Colour = "";

    [Authored]
    TextStyle m_Style = Look.Style("Body");

    [Authored]
    Vector2 m_Align = new(0, .5f);

    [Authored]
    float m_Least;

    [Authored]
    bool m_Wrap = true,
        m_Plain;
    Colour? m_Ink;
    TextBlock? m_Block,
        m_Fitted;
    (string Text, TextStyle Style, float Width, float Align) m_BlockOf;
    (string, TextStyle, float, float, float) m_FittedOf;

    public string Value
    {
        get => m_Text;
        set => m_Text = value ?? "";
    }
    public TextStyle Style
    {
        get => m_Style;
        set => m_Style = value;
    }
    public Vector2 Align
    {
        get => m_Align;
        set => m_Align = value;
    }

    /// <summary>If true, tags are shown literally instead of being interpreted.</summary>
    public bool Plain
    {
        get => m_Plain;
        set => m_Plain = value;
    }

    /// <summary>The smallest font size to shrink to; 0 disables shrinking.</summary>
    public float Least
    {
        get => m_Least;
        set => m_Least = value;
    }
    internal bool Shrinks => m_Least > 0;

    /// <summary>A name from the palette or #RRGGBB; empty for the colour of the style.</summary>
    public string Colour
    {
        get => m_Colour;
        set
        {
            if (m_Colour == value)
                return;
            m_Colour = value;
            m_Ink = null;
        }
    }

    /// <summary>The size of the text when wrapped at the given width; by default it is not wrapped.</summary>
    public Vector2 Measure(float a_Width = NO_LIMIT) => Typeset(a_Width).Size;

    /// <summary>Lays the text out in lines for the given width. The result is cached.</summary>
    public TextBlock Typeset(float a_Width = NO_LIMIT)
    {
        if (!m_Wrap)
            a_Width = NO_LIMIT;
        bool same =
            m_Block != null
            && ReferenceEquals(m_BlockOf.Text, m_Text)
            && ReferenceEquals(m_BlockOf.Style, m_Style)
            && m_BlockOf.Align == m_Align.X;
        if (same)
        {
            // A single line stays valid for any width that it fits into.
            bool fitsOneLine = m_Block!.Lines.Count == 1 && m_Block.Size.X <= a_Width;
            if (m_BlockOf.Width == a_Width || fitsOneLine)
                return m_Block;
        }
        m_BlockOf = (m_Text, m_Style, a_Width, m_Align.X);
        return m_Block = Typesetter.Set(m_Text, m_Style, a_Width, m_Align.X, 0, m_Plain);
    }

    /// <summary>
    /// Lays the text out at the largest font size that fits. Cached separately from the full-size layout, which is measured each
    /// frame.
    /// </summary>
    TextBlock Fit(float a_Width, float a_Height)
    {
        (string, TextStyle, float, float, float) of = (m_Text, m_Style, a_Width, a_Height, m_Align.X);
        if (m_Fitted != null && m_FittedOf == of)
            return m_Fitted;
        m_FittedOf = of;
        m_Fitted = Typeset(a_Width);
        for (float size = m_Style.Size; size > m_Least && (m_Fitted.Size.X > a_Width || m_Fitted.Size.Y > a_Height); )
        {
            size = MathF.Max(m_Least, size - 1);
            m_Fitted = Typesetter.Set(m_Text, m_Style, m_Wrap ? a_Width : NO_LIMIT, m_Align.X, size, m_Plain);
        }

        return m_Fitted;
    }

    public override Vector2 Prefer(float a_Width)
    {
        Vector2 size = Typeset(a_Width).Size;
        return new(MathF.Ceiling(size.X), size.Y);
    }

    /// <summary>The area that the letters cover, which can be smaller or larger than that of the rectangle.</summary>
    public Area LetterArea => AreaOf(FitRect());

    TextBlock FitRect() => Shrinks ? Fit(Rect.Area.Width + 1, Rect.Area.Height + 1) : Typeset(Rect.Area.Width + 1);

    Area AreaOf(TextBlock a_Block)
    {
        Area area = Rect.Area;
        return new(
            area.X + (area.Width - a_Block.Size.X) * m_Align.X,
            area.Y + (area.Height - a_Block.Size.Y) * (1 - m_Align.Y),
            a_Block.Size.X,
            a_Block.Size.Y
        );
    }

    protected internal override void Draw(IPainter a_Painter, in Pose a_Pose)
    {
        if (m_Text == "")
            return;
        TextBlock block = FitRect();
        Area area = AreaOf(block);
        Vector2 at = new(area.X, area.Y);
        Pose pose = a_Pose;
        pose.Alpha *= Tint.A / 255f;
        TextStyle style = m_Style;
        if (style.Shadow > 0)
            a_Painter.Letters(pose, at + new Vector2(0, style.Shadow), block, default, -style.Shadow, style.ShadowColour);
        if (style.Outline > 0)
            a_Painter.Letters(pose, at, block, default, style.Outline, style.OutlineColour);
        m_Ink ??= m_Colour == "" ? null : Look.Colour(m_Colour);
        Colour tint = Tint with { A = 255 };
        Colour ink = tint == Engine.Colour.White ? m_Ink ?? style.Colour : tint;
        a_Painter.Letters(pose, at, block, ink);
    }
}
