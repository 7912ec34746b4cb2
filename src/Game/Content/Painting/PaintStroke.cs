/*
 * Collects the points of one drag and draws them as a chain of cubic curves, over drips that tools
 * with CreatePaintLines start at intervals. AddPoint extends the curve during the drag, Advance
 * moves the drips, and Draw uses one paint for both. Once IsFinished is set and the drips are dry,
 * PaintSurface keeps the stroke as pixels and stops advancing it, so points must be added before
 * then.
 */
using System.Numerics;
using SkiaSharp;

namespace Pobbles.Game;

/// <summary>One drag of a tool: a smooth curve with round ends, and the drips that run down from it.</summary>
public sealed class PaintStroke(Tool a_Tool, Colour a_Colour, float a_Width) : PaintMark
{
    const float MIN_POINT_DISTANCE = 3;
    const float DRIP_INTERVAL_SECONDS = .25f;

    /// <summary>The length of the curve's control arms, as a share of the distance to the next point.</summary>
    const float CONTROL_ARM = .15f;

    readonly List<Vector2> m_Points = [];
    readonly List<PaintLine> m_Drips = [];
    readonly float m_Width = a_Width * a_Tool.WidthFactor;
    /// <summary>
    /// Starts at the stroke's creation, so the first drip comes no sooner than a quarter of a
    /// second into the drag.
    /// </summary>
    double m_LastDripTime = Clock.Now;

    /// <summary>Set when the drag ends.</summary>
    public bool IsFinished { get; set; }
    public IReadOnlyList<PaintLine> Drips => m_Drips;
    /// <summary>
    /// TrueForAll is true for an empty list, so a stroke without drips settles as soon as it is
    /// finished.
    /// </summary>
    public override bool IsSettled => IsFinished && m_Drips.TrueForAll(a_Drip => a_Drip.IsDry);

    public void AddPoint(Vector2 a_Point)
    {
        // The second point is accepted at any distance, because Draw needs two points before it
        // shows anything.
        if (m_Points.Count >= 2 && Vector2.Distance(m_Points[^1], a_Point) < MIN_POINT_DISTANCE)
            return;
        m_Points.Add(a_Point);
        if (!a_Tool.CreatePaintLines || Clock.Now - m_LastDripTime < DRIP_INTERVAL_SECONDS)
            return;
        m_LastDripTime = Clock.Now;
        m_Drips.Add(new(a_Point, m_Width));
    }

    public override void Advance(float a_Seconds)
    {
        foreach (PaintLine drip in m_Drips)
            drip.Advance(a_Seconds);
    }

    public override void Draw(SKCanvas a_Canvas)
    {
        if (m_Points.Count < 2)
            return;
        using SKPaint paint = new()
        {
            IsAntialias = true,
            Color = new(a_Colour.R, a_Colour.G, a_Colour.B, (byte)(a_Tool.Opacity * 255)),
            BlendMode = a_Tool.Erases ? SKBlendMode.Clear : SKBlendMode.SrcOver,
            StrokeWidth = m_Width,
            StrokeCap = SKStrokeCap.Round,
            StrokeJoin = SKStrokeJoin.Round,
        };
        foreach (PaintLine drip in m_Drips)
            drip.Draw(a_Canvas, paint);
        // A new SKPaint fills, so the drips receive it in that style. Only the curve is stroked,
        // hence the switch after the loop.
        paint.Style = SKPaintStyle.Stroke;
        using SKPath curve = BezierInterpolate();
        a_Canvas.DrawPath(curve, paint);
    }

    SKPath BezierInterpolate()
    {
        using SKPathBuilder path = new();
        path.MoveTo(m_Points[0].X, m_Points[0].Y);
        for (int i = 1; i < m_Points.Count; i++)
        {
            Vector2 from = m_Points[i - 1];
            Vector2 to = m_Points[i];
            // With points 20 units apart each arm is 3 units long.
            float arm = Vector2.Distance(from, to) * CONTROL_ARM;
            Vector2 first = from + TangentAt(i - 1) * arm;
            Vector2 second = to - TangentAt(i) * arm;
            path.CubicTo(first.X, first.Y, second.X, second.Y, to.X, to.Y);
        }
        return path.Detach();
    }

    /// <summary>The direction from the point's previous neighbour to its next one.</summary>
    Vector2 TangentAt(int a_Index)
    {
        // At either end the point stands in for its missing neighbour. For x positions 0, 10 and
        // 30, the middle tangent spans 0 to 30 and the first spans 0 to 10.
        Vector2 along = m_Points[Math.Min(a_Index + 1, m_Points.Count - 1)] - m_Points[Math.Max(a_Index - 1, 0)];
        // Normalising a zero vector would give NaN coordinates. A zero tangent just puts the
        // control point on the curve's own point.
        return along == Vector2.Zero ? along : Vector2.Normalize(along);
    }
}
