using SkiaSharp;

namespace Pobbles.Engine;

/// <summary>
/// An image drawn by a callback, such as a chart. It is cached until its size changes or <see cref="Redraw"/> is called.
/// </summary>
public sealed class Sketch : Graphic
{
    Texture? m_Texture;
    Action<SKCanvas>? m_Paint;
    (float, float, float) m_DrawnFor;

    /// <summary>Draws the content, in canvas units from the top left corner.</summary>
    public Action<SKCanvas>? Paint
    {
        get => m_Paint;
        set
        {
            m_Paint = value;
            Redraw();
        }
    }

    public void Redraw() => m_DrawnFor = default;

    protected internal override void Draw(IPainter a_Painter, in Pose a_Pose)
    {
        Area area = Rect.Area;
        (float Width, float Height, float Sharpness) now = (area.Width, area.Height, a_Pose.Sharpness);
        if (m_Paint == null || area.Width < 1 || area.Height < 1)
            return;
        if (m_Texture == null || m_DrawnFor != now)
        {
            m_DrawnFor = now;
            int width = Math.Clamp((int)MathF.Ceiling(area.Width * a_Pose.Sharpness), 1, 4096),
                height = Math.Clamp((int)MathF.Ceiling(area.Height * a_Pose.Sharpness), 1, 4096);
            if (m_Texture?.Width != width || m_Texture.Height != height)
            {
                m_Texture?.Dispose();
                m_Texture = Texture.Blank(width, height);
            }
            m_Texture.Draw(a_Canvas =>
            {
                a_Canvas.Clear();
                a_Canvas.Scale(width / area.Width, height / area.Height);
                m_Paint(a_Canvas);
            });
        }
        a_Painter.Texture(a_Pose, area, m_Texture, default, System.Numerics.Vector2.One, 0, Shade.Normal, Tint);
    }

    protected internal override void OnDestroyed() => m_Texture?.Dispose();
}
