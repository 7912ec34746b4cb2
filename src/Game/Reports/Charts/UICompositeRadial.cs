using System.Numerics;
using SkiaSharp;

namespace Pobbles.Game;

/// <summary>A donut chart whose segments can be clicked. Angles are in degrees, clockwise from the top.</summary>
public sealed class UICompositeRadial : Control
{
    /// <summary>Radii, as shares of half the chart's width.</summary>
    const float INNER = .48f,
        OUTER = .82f,
        HOVERED = .85f,
        LINE_LABEL = .93f;

    /// <summary>The room that a label needs on the ring. A narrower segment gets its label at the end of a line.</summary>
    const float LABEL_DEGREES = 14;
    const float LINE_LABEL_DEGREES = 10;
    const float GAP = 3;

    sealed record RadialSegment(float Value, Colour Colour, object? Data, UISegmentLabel? SegmentLabel, UISegmentLabel? LineLabel)
    {
        public float Start { get; set; }
        public float Sweep { get; set; }
        public float LabelAngle { get; set; }
        public float Middle => Start + Sweep / 2;
        public UISegmentLabel? AtLineEnd => LineLabel ?? (Sweep < LABEL_DEGREES ? SegmentLabel : null);
        public bool HasLineLabel => AtLineEnd != null;
    }

    Sketch m_Ring;
    SceneObject m_LabelRoot;
    readonly List<RadialSegment> m_SegmentData = [];
    Action<object?>? m_OnClick;
    RadialSegment? m_Hovered;

    /// <summary>The key table offers the same actions to the keyboard.</summary>
    public override bool Focusable => false;

    float Radius => Owner.Rect!.Area.Width / 2;

    /// <summary>Makes a label for <see cref="AddSegment"/>. It lives until the chart is cleared.</summary>
    public TLabel MakeLabel<TLabel>()
        where TLabel : UISegmentLabel, new() => Templates.Make<TLabel>(m_LabelRoot);

    /// <summary>Returns false, and adds nothing, unless the value is positive. Nothing is drawn until <see cref="Generate"/>.</summary>
    public bool AddSegment(
        float a_Value,
        Colour a_Colour,
        object? a_Data,
        UISegmentLabel? a_SegmentLabel = null,
        UISegmentLabel? a_LineLabel = null
    )
    {
        if (a_Value <= 0)
            return false;
        m_SegmentData.Add(new(a_Value, a_Colour, a_Data, a_SegmentLabel, a_LineLabel));
        return true;
    }

    public void Clear()
    {
        foreach (SceneObject label in m_LabelRoot.Children.ToArray())
            label.DestroyNow();
        m_SegmentData.Clear();
        Generate(null);
    }

    /// <summary>Draws the segments in the order in which they were added. Returns false if there are none.</summary>
    /// <param name="a_OnClick">Receives the data of a clicked segment.</param>
    public bool Generate(Action<object?>? a_OnClick)
    {
        m_OnClick = a_OnClick;
        float sum = m_SegmentData.Sum(a_Segment => a_Segment.Value);
        float start = 0;
        float firstFreeAngle = 0;
        foreach (RadialSegment segment in m_SegmentData)
        {
            segment.Start = start;
            segment.Sweep = segment.Value / sum * 360;
            segment.LabelAngle = segment.HasLineLabel ? Math.Max(segment.Middle, firstFreeAngle) : segment.Middle;
            if (segment.HasLineLabel)
                firstFreeAngle = segment.LabelAngle + LINE_LABEL_DEGREES;
            // A narrow segment's own label is moved on to the end of the line.
            PlaceLabel(segment.SegmentLabel, segment.Colour, segment.Middle, (INNER + OUTER) / 2);
            PlaceLabel(segment.AtLineEnd, segment.Colour, segment.LabelAngle, LINE_LABEL);
            start += segment.Sweep;
        }
        m_Ring.Paint = Paint;
        return m_SegmentData.Count > 0;
    }

    public override void Click()
    {
        if (SegmentUnderPointer() is { } segment)
            m_OnClick?.Invoke(segment.Data);
    }

    protected override bool Has(Vector2 a_Point) => SegmentAt(a_Point - Owner.Rect!.Area.Centre) != null;

    protected override void OnFrame()
    {
        RadialSegment? hovered = Interface.Hovered == this ? SegmentUnderPointer() : null;
        if (ReferenceEquals(hovered, m_Hovered))
            return;
        m_Hovered = hovered;
        m_Ring.Redraw();
    }

    RadialSegment? SegmentUnderPointer()
    {
        Vector2 point = Owner.Rect!.FromScreen(Input.Pointer);
        return SegmentAt(new(point.X - Radius, Radius - point.Y));
    }

    /// <param name="a_Offset">From the centre, y down.</param>
    RadialSegment? SegmentAt(Vector2 a_Offset)
    {
        if (a_Offset.Length() / Radius is < INNER or > HOVERED)
            return null;
        float angle = (float.RadiansToDegrees(MathF.Atan2(a_Offset.X, -a_Offset.Y)) + 360) % 360;
        return m_SegmentData.FindLast(a_Segment => a_Segment.Start <= angle);
    }

    static void PlaceLabel(UISegmentLabel? a_Label, Colour a_Colour, float a_Angle, float a_Radius)
    {
        if (a_Label == null)
            return;
        a_Label.SetLineColor(a_Colour);
        a_Label.SetOrientation(a_Angle < 180 ? UISegmentLabel.Orientation.Right : UISegmentLabel.Orientation.Left);
        SKPoint at = PointAt(a_Angle, a_Radius);
        Rect rect = a_Label.Owner.Rect!;
        rect.AnchorMin = rect.AnchorMax = new(.5f + at.X / 2, .5f - at.Y / 2);
    }

    static SKPoint PointAt(float a_Angle, float a_Radius)
    {
        (float sin, float cos) = MathF.SinCos(float.DegreesToRadians(a_Angle));
        return new(sin * a_Radius, -cos * a_Radius);
    }

    void Paint(SKCanvas a_Canvas)
    {
        float radius = Radius;
        a_Canvas.Translate(radius, radius);
        using SKPaint paint = new() { IsAntialias = true, IsStroke = true };
        foreach (RadialSegment segment in m_SegmentData)
        {
            float outer = ReferenceEquals(segment, m_Hovered) ? HOVERED : OUTER;
            float middle = (INNER + outer) / 2 * radius;
            paint.Color = new(segment.Colour.R, segment.Colour.G, segment.Colour.B);
            paint.StrokeWidth = (outer - INNER) * radius;
            a_Canvas.DrawArc(new(-middle, -middle, middle, middle), segment.Start - 90, segment.Sweep, false, paint);
        }
        paint.StrokeWidth = GAP;
        paint.BlendMode = SKBlendMode.Clear;
        foreach (RadialSegment segment in m_SegmentData.Where(a_Segment => a_Segment.Sweep < 360))
            a_Canvas.DrawLine(default, PointAt(segment.Start, radius), paint);
        paint.BlendMode = SKBlendMode.SrcOver;
        foreach (RadialSegment segment in m_SegmentData.Where(a_Segment => a_Segment.HasLineLabel))
        {
            paint.Color = new(segment.Colour.R, segment.Colour.G, segment.Colour.B);
            a_Canvas.DrawLine(PointAt(segment.Middle, OUTER * radius), PointAt(segment.LabelAngle, LINE_LABEL * radius), paint);
        }
    }
}
