using System.Numerics;
using SkiaSharp;

namespace Pobbles.Game;

/// <summary>A drip of paint that runs down from a stroke, slowing and thinning as it goes.</summary>
public sealed class PaintLine
{
    /// <summary>A drip stops after this time, so that a full board does not have to be redrawn for ever.</summary>
    const float DRYING_SECONDS = 3;
    const float MIN_LENGTH = 12;
    const float MAX_LENGTH = 78;

    readonly Vector2 m_FirstPoint;
    readonly float m_TargetLength = Chance.Between(MIN_LENGTH, MAX_LENGTH);
    readonly float m_Speed = Chance.Between(.1f, 6);
    readonly float m_StartWidth;
    readonly float m_TargetWidth;
    float m_Age;

    public PaintLine(Vector2 a_FirstPoint, float a_StrokeWidth)
    {
        m_FirstPoint = a_FirstPoint;
        m_StartWidth = a_StrokeWidth * Chance.Between(.2f, .7f);
        m_TargetWidth = a_StrokeWidth * Chance.Between(.1f, .4f);
    }

    public bool IsDry => m_Age >= DRYING_SECONDS;

    public void Advance(float a_Seconds) => m_Age = Math.Min(m_Age + a_Seconds, DRYING_SECONDS);

    public void Draw(SKCanvas a_Canvas, SKPaint a_Fill)
    {
        float progress = 1 - MathF.Exp(-m_Speed * m_Age);
        float bottom = m_FirstPoint.Y + m_TargetLength * progress;
        float radius = float.Lerp(m_StartWidth, m_TargetWidth, progress) / 2;
        float x = m_FirstPoint.X;
        using SKPathBuilder outline = new();
        outline.MoveTo(x - m_StartWidth / 2, m_FirstPoint.Y);
        outline.LineTo(x + m_StartWidth / 2, m_FirstPoint.Y);
        outline.ArcTo(new(x - radius, bottom - radius, x + radius, bottom + radius), 0, 180, false);
        using SKPath path = outline.Detach();
        a_Canvas.DrawPath(path, a_Fill);
    }
}
