using System.Numerics;

namespace Pobbles.Engine;

/// <summary>Base class of components that draw in their object's area.</summary>
[Requires(typeof(Rect))]
public abstract class Graphic : Component
{
    [Authored]
    bool m_Touch = true;

    [Authored]
    Colour m_Tint = Colour.White;

    /// <summary>Draws it after the rest of its canvas, so that the next rows of a list do not cover it.</summary>
    [Authored]
    bool m_OnTop;

    protected Rect Rect => Owner.Rect!;
    internal bool IsOnTop => m_OnTop;

    /// <summary>Whether it blocks touches from reaching lower canvases and the world.</summary>
    public bool Touch
    {
        get => m_Touch;
        set => m_Touch = value;
    }

    /// <summary>Multiplies the colours and the opacity.</summary>
    public Colour Tint
    {
        get => m_Tint;
        set => m_Tint = value;
    }

    /// <summary>The preferred size, given the available width.</summary>
    public virtual Vector2 Prefer(float a_Width) => default;

    protected internal abstract void Draw(IPainter a_Painter, in Pose a_Pose);

    /// <summary>The largest area with the given ratio of width to height that fits centred in another.</summary>
    protected static Area Fitted(in Area a_Area, float a_Ratio)
    {
        float width = a_Area.Width,
            height = a_Area.Height;
        if (width > height * a_Ratio)
            width = height * a_Ratio;
        else
            height = width / a_Ratio;
        return new(a_Area.X + (a_Area.Width - width) / 2, a_Area.Y + (a_Area.Height - height) / 2, width, height);
    }
}

/// <summary>
/// How an image is fitted to its area. Keep: whole, with its aspect ratio. Stretch: distorted to fill the area. Extend: fills
/// the area undistorted. A sprite shows more of its drawing where there is room; a texture is cropped.
/// </summary>
public enum Fit
{
    Keep,
    Stretch,
    Extend,
}
