using System.Numerics;

namespace Pobbles.Engine;

/// <summary>
/// Draws a texture created at run time, such as a photo, a video frame or a camera view. Draws nothing if it is null.
/// </summary>
public sealed class RawImage : Graphic
{
    [Authored]
    float m_Round,
        m_Alpha = 1;

    [Authored]
    Fit m_Fit = Fit.Extend;

    [Authored]
    Shade m_Shade;

    public Texture? Texture { get; set; }
    public Shade Shade
    {
        get => m_Shade;
        set => m_Shade = value;
    }
    public float Alpha
    {
        get => m_Alpha;
        set => m_Alpha = value;
    }
    public Fit Fit
    {
        get => m_Fit;
        set => m_Fit = value;
    }

    public override Vector2 Prefer(float a_Width) => Texture == null ? default : new(Texture.Width, Texture.Height);

    protected internal override void Draw(IPainter a_Painter, in Pose a_Pose)
    {
        if (Texture is not { IsDisposed: false } texture)
            return;
        Area area = Rect.Area;
        Vector2 from = default,
            to = Vector2.One;
        float ratio = texture.Width / (float)texture.Height;
        if (m_Fit == Fit.Keep)
        {
            area = Fitted(area, ratio);
        }
        else if (m_Fit == Fit.Extend && area is { Width: > 0, Height: > 0 })
        {
            // Crop the texture to the area's aspect ratio.
            float own = area.Width / area.Height;
            Vector2 part = own > ratio ? new Vector2(1, ratio / own) : new(own / ratio, 1);
            from = (Vector2.One - part) / 2;
            to = (Vector2.One + part) / 2;
        }
        Pose pose = a_Pose;
        pose.Alpha *= m_Alpha;
        a_Painter.Texture(pose, area, texture, from, to, m_Round, m_Shade, Tint);
    }
}
