using System.Numerics;

namespace Pobbles.Engine;

/// <summary>Draws a sprite, nine-sliced if its file says so. Without a sprite, draws a solid rectangle.</summary>
public sealed class Image : Graphic
{
    [Authored]
    string m_Sprite = "",
        m_Colour = "";

    [Authored]
    float m_Radius = -1,
        m_Round,
        m_Alpha = 1;

    [Authored]
    Fit m_Fit;

    [Authored]
    Shade m_Shade;

    /// <summary>The sprite's name, such as "Icons/star".</summary>
    public string Sprite
    {
        get => m_Sprite;
        set => m_Sprite = value;
    }

    /// <summary>The colour family of a sprite, or the colour of a plain rectangle.</summary>
    public string Colour
    {
        get => m_Colour;
        set => m_Colour = value;
    }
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

    /// <summary>The corner radius of a nine-slice sprite. Negative uses the radius from its file.</summary>
    public float Radius
    {
        get => m_Radius;
        set => m_Radius = value;
    }

    public override Vector2 Prefer(float a_Width)
    {
        if (m_Sprite == "")
            return default;
        Drawing drawing = Sprites.Get(m_Sprite);
        return drawing.Stretches ? default : new(drawing.Width, drawing.Height);
    }

    protected internal override void Draw(IPainter a_Painter, in Pose a_Pose)
    {
        Area area = Rect.Area;
        Pose pose = a_Pose;
        pose.Alpha *= m_Alpha;
        if (m_Sprite == "")
        {
            if (m_Colour != "")
                a_Painter.Fill(pose, area, Look.Colour(m_Colour));
            else if (Tint != Engine.Colour.White)
                a_Painter.Fill(pose, area, Tint);
            return;
        }
        Drawing drawing = Sprites.Get(m_Sprite);
        if (drawing.Stretches)
        {
            // The radius is rounded to half units, so that a growing gauge does not rasterise a new sprite each frame.
            float radius = MathF.Min(m_Radius >= 0 ? m_Radius : drawing.Cut, MathF.Min(area.Width, area.Height) / 2);
            a_Painter.Part(pose, area, drawing, m_Colour, MathF.Round(radius * 2) / 2, m_Shade, Tint);
            return;
        }
        if (m_Fit == Fit.Keep)
            area = Fitted(area, drawing.Ratio);
        a_Painter.Whole(pose, area, drawing, m_Colour, m_Round, m_Shade, m_Fit == Fit.Extend, Tint);
    }
}
