using System.Numerics;
using SkiaSharp;

namespace Pobbles.Game;

/// <summary>Something painted on a <see cref="PaintSurface"/>, in canvas units from the surface's top left.</summary>
public abstract class PaintMark
{
    /// <summary>True once it can no longer change, so that the surface need not draw it again.</summary>
    public virtual bool IsSettled => true;

    public virtual void Advance(float a_Seconds) { }

    public abstract void Draw(SKCanvas a_Canvas);
}

/// <summary>A sprite stamped at a point, turned by some degrees.</summary>
public sealed class PaintStamp(string a_Sprite, Vector2 a_Centre, float a_Degrees) : PaintMark
{
    const float SIZE = 96;

    /// <summary>Pixels per canvas unit at which the sprite is rasterised.</summary>
    const float SHARPNESS = 2;

    public override void Draw(SKCanvas a_Canvas)
    {
        const int PIXELS = (int)(SIZE * SHARPNESS);
        using SKAutoCanvasRestore restore = new(a_Canvas, true);
        a_Canvas.Translate(a_Centre.X, a_Centre.Y);
        a_Canvas.RotateDegrees(a_Degrees);
        a_Canvas.Translate(-SIZE / 2, -SIZE / 2);
        a_Canvas.Scale(1 / SHARPNESS);
        Sprites.Get(a_Sprite).Whole("", PIXELS, PIXELS, 0, false).Draw(a_Canvas);
    }
}
