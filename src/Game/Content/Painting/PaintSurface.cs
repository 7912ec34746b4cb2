using System.Numerics;
using SkiaSharp;

namespace Pobbles.Game;

/// <summary>
/// A transparent sheet of paint marks. Settled marks are kept as pixels, so a frame costs the same however full the sheet is.
/// </summary>
public sealed class PaintSurface : Graphic
{
    /// <summary>In pixels per canvas unit. Limits the size of the texture that is uploaded while painting.</summary>
    const float MAX_SHARPNESS = 2;

    readonly List<PaintMark> m_Marks = [];
    Texture? m_Texture;

    /// <summary>The picture of the first <see cref="m_SettledCount"/> marks.</summary>
    byte[] m_SettledPixels = [];
    int m_SettledCount;

    public IReadOnlyList<PaintMark> Marks => m_Marks;

    /// <summary>Converts a screen position to the coordinates of marks.</summary>
    public Vector2 PointAt(Vector2 a_Pixel)
    {
        Vector2 point = Rect.FromScreen(a_Pixel);
        return new(point.X, Rect.Area.Height - point.Y);
    }

    public void Add(PaintMark a_Mark) => m_Marks.Add(a_Mark);

    public void RemoveLast()
    {
        if (m_Marks.Count == 0)
            return;
        m_Marks.RemoveAt(m_Marks.Count - 1);
        DropTexture();
    }

    public void Clear()
    {
        m_Marks.Clear();
        DropTexture();
    }

    protected override void OnFrame()
    {
        for (int i = m_SettledCount; i < m_Marks.Count; i++)
            m_Marks[i].Advance(Clock.Delta);
    }

    protected override void OnDestroyed() => DropTexture();

    protected override void Draw(IPainter a_Painter, in Pose a_Pose)
    {
        if (m_Marks.Count == 0)
            return;
        float sharpness = Math.Min(a_Pose.Sharpness, MAX_SHARPNESS);
        int width = Math.Max(1, (int)(Rect.Area.Width * sharpness));
        int height = Math.Max(1, (int)(Rect.Area.Height * sharpness));
        if (m_Texture == null || m_Texture.Width != width || m_Texture.Height != height)
        {
            DropTexture();
            m_Texture = Texture.Blank(width, height);
            m_SettledPixels = new byte[m_Texture.Pixels!.Length];
        }
        if (m_SettledCount < m_Marks.Count)
        {
            m_SettledPixels.CopyTo(m_Texture.Pixels!, 0);
            m_Texture.Draw(DrawNewMarks);
        }
        a_Painter.Texture(a_Pose, Rect.Area, m_Texture, Vector2.Zero, Vector2.One, 0, Shade.Normal, Tint);
    }

    void DrawNewMarks(SKCanvas a_Canvas)
    {
        a_Canvas.Scale(m_Texture!.Width / Rect.Area.Width, m_Texture.Height / Rect.Area.Height);
        int settledBefore = m_SettledCount;
        while (m_SettledCount < m_Marks.Count && m_Marks[m_SettledCount].IsSettled)
            m_Marks[m_SettledCount++].Draw(a_Canvas);
        if (m_SettledCount > settledBefore)
            m_Texture.Pixels!.CopyTo(m_SettledPixels, 0);
        for (int i = m_SettledCount; i < m_Marks.Count; i++)
            m_Marks[i].Draw(a_Canvas);
    }

    void DropTexture()
    {
        m_Texture?.Dispose();
        m_Texture = null;
        m_SettledPixels = [];
        m_SettledCount = 0;
    }
}
