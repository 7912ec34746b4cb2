using System.Numerics;

namespace Pobbles.Engine;

/// <summary>
/// A scroll view, moved by wheel, drag, keyboard or code. Its content is the child named Content, or else the first child.
/// </summary>
public sealed class Scroll : Layout
{
    const float DECELERATION = 6;

    Rect? m_Content,
        m_Thumb;

    [Authored]
    bool m_Down = true,
        m_Across;

    /// <summary>If positive, the view prefers the height of its content, up to this limit.</summary>
    [Authored]
    float m_Tallest;
    Vector2 m_Offset,
        m_MaxOffset,
        m_Speed;
    Vector2? m_Wanted,
        m_ReportedPosition;
    bool m_Held;

    /// <summary>The scrolled child. When replacing it, deactivate the previous one.</summary>
    public Rect? Content
    {
        get => m_Content.OrNone() ?? Owner.Children.FirstOrDefault(o => o.Rect != null && o.Rect != m_Thumb)?.Rect;
        set
        {
            m_Content = value;
            m_Offset = default;
            m_Speed = default;
        }
    }

    /// <summary>The size of the viewport in canvas units.</summary>
    public Vector2 ViewSize => new(Rect.Area.Width - m_Pad.Left - m_Pad.Right, Rect.Area.Height - m_Pad.Top - m_Pad.Bottom);

    /// <summary>How much larger the content is than the viewport.</summary>
    public Vector2 Hidden => m_MaxOffset;

    /// <summary>1 at the top, 0 at the bottom.</summary>
    public float VerticalPosition
    {
        get => Position.Y;
        set => Position = Position with { Y = value };
    }

    /// <summary>
    /// The horizontal and vertical position. A new value is applied at the next layout, to the content's size then.
    /// </summary>
    public Vector2 Position
    {
        get =>
            m_Wanted
            ?? new(m_MaxOffset.X > 0 ? m_Offset.X / m_MaxOffset.X : 0, m_MaxOffset.Y > 0 ? 1 - m_Offset.Y / m_MaxOffset.Y : 1);
        set
        {
            m_Wanted = Vector2.Clamp(value, default, Vector2.One);
            m_Speed = default;
        }
    }

    /// <summary>Raised in the frame after the position changed.</summary>
    public event Action<Vector2>? Moved;

    public override Vector2 Prefer(float a_Width)
    {
        if (m_Tallest <= 0 || Content is not { } content)
            return default;
        return new(a_Width, MathF.Min(m_Tallest, Want(content, a_Width - m_Pad.Left - m_Pad.Right).Y + m_Pad.Top + m_Pad.Bottom));
    }

    internal override void Arrange()
    {
        Area view = Rect.Area.Without(m_Pad);
        if (Content is not { } content)
            return;
        Vector2 want = Want(content, m_Across ? float.MaxValue : view.Width);
        Vector2 size = new(
            m_Across ? MathF.Max(want.X, view.Width) : view.Width,
            m_Down ? MathF.Max(want.Y, view.Height) : view.Height
        );
        m_MaxOffset = size - new Vector2(view.Width, view.Height);
        if (m_Wanted is { } wanted)
        {
            m_Offset = new(wanted.X * m_MaxOffset.X, (1 - wanted.Y) * m_MaxOffset.Y);
            m_Wanted = null;
        }
        m_Offset = Vector2.Clamp(m_Offset, default, m_MaxOffset);
        // Snap to whole pixels, otherwise text flickers.
        content.Area = new(
            view.X - MathF.Round(m_Offset.X * Interface.Scale) / Interface.Scale,
            view.Y - MathF.Round(m_Offset.Y * Interface.Scale) / Interface.Scale,
            size.X,
            size.Y
        );
        if (m_Thumb.IsAlive())
            PlaceThumb(view, size);
    }

    void PlaceThumb(in Area a_View, Vector2 a_Content)
    {
        const float THICK = 8,
            SHORTEST = 40;
        m_Thumb!.Owner.SetActive(m_MaxOffset.X > 0 || m_MaxOffset.Y > 0);
        Area whole = Rect.Area;
        if (m_Down)
        {
            float length = MathF.Max(SHORTEST, a_View.Height * a_View.Height / MathF.Max(a_Content.Y, 1));
            m_Thumb.Area = new(whole.Right - THICK - 2, a_View.Y + (1 - Position.Y) * (a_View.Height - length), THICK, length);
        }
        else
        {
            float length = MathF.Max(SHORTEST, a_View.Width * a_View.Width / MathF.Max(a_Content.X, 1));
            m_Thumb.Area = new(a_View.X + Position.X * (a_View.Width - length), whole.Bottom - THICK - 2, length, THICK);
        }
    }

    /// <summary>Adds scroll speed in canvas units per second, as the wheel does.</summary>
    public void Push(float a_Speed) => m_Speed += m_Down ? new Vector2(0, a_Speed) : new(a_Speed, 0);

    /// <summary>Scrolls smoothly by 80% of the viewport per page. Negative values scroll back.</summary>
    public void Page(int a_Pages) => Push(a_Pages * .8f * DECELERATION * (m_Down ? ViewSize.Y : ViewSize.X));

    /// <summary>Whether a drag in this direction is mainly along a scrollable axis.</summary>
    internal bool Takes(Vector2 a_Way) => MathF.Abs(a_Way.X) > MathF.Abs(a_Way.Y) ? m_Across : m_Down;

    /// <summary>Scrolls with the pointer and tracks its speed, for inertia after the release.</summary>
    internal void Drag(Vector2 a_By)
    {
        Move(a_By);
        m_Speed = Clock.UnscaledDelta > 0 ? m_Speed * .6f + a_By / Clock.UnscaledDelta * .4f : default;
        m_Held = true;
    }

    void Move(Vector2 a_By) =>
        m_Offset = Vector2.Clamp(m_Offset + new Vector2(m_Across ? a_By.X : 0, m_Down ? a_By.Y : 0), default, m_MaxOffset);

    /// <summary>Scrolls just far enough to make the object visible.</summary>
    public void Reveal(Rect a_Rect)
    {
        const float MARGIN = 12;
        Area view = Rect.Area,
            area = a_Rect.Area;
        static float By(float a_From, float a_To, float a_Start, float a_End) =>
            a_From < a_Start ? a_From - a_Start - MARGIN
            : a_To > a_End ? a_To - a_End + MARGIN
            : 0;
        Move(new(By(area.X, area.Right, view.X, view.Right), By(area.Y, area.Bottom, view.Y, view.Bottom)));
    }

    protected internal override void OnFrame()
    {
        float seconds = Clock.UnscaledDelta;
        if (!m_Held && m_Speed != default)
        {
            Move(m_Speed * seconds);
            m_Speed *= MathF.Exp(-DECELERATION * seconds);
            if (m_Speed.Length() < 8)
                m_Speed = default;
        }
        m_Held = false;
        Vector2 position = Position;
        if (position == m_ReportedPosition)
            return;
        bool first = m_ReportedPosition == null;
        m_ReportedPosition = position;
        if (!first)
            Moved.Raise(position);
    }
}
