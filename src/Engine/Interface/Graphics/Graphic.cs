using System.Numerics;

namespace Pobbles.Engine;

/// <summary>Something that draws itself in its object's area.</summary>
[Requires(typeof(Rect))]
public abstract class Graphic : Component
{
    /// <summary>False for decoration: touches go on to the world and the canvases below.</summary>
    [Authored]
    bool m_Touch = true;

    [Authored]
    Colour m_Tint = Colour.White;

    protected Rect Rect => Owner.Rect!;

    /// <summary>Whether it keeps touches from what lies behind its canvas.</summary>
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

    /// <summary>The size it would like, when it may be so wide.</summary>
    public virtual Vector2 Prefer(float a_Width) => default;

    protected internal abstract void Draw(IPainter a_Painter, in Pose a_Pose);

    /// <summary>The largest area of these proportions in the middle of another one.</summary>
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

/// <summary>Keep: whole and in proportion. Stretch: as its object. Extend: at its own size, with more of it where there is more room. Cover: in proportion, cut off at two sides.</summary>
public enum Fit
{
    Keep,
    Stretch,
    Extend,
    Cover,
}
