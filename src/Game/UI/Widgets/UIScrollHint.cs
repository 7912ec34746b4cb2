using System.Numerics;

namespace Pobbles.Game;

/// <summary>Shows arrows at the edges of a scroll view behind which there is more.</summary>
public sealed class UIScrollHint : Component
{
    const float EDGE = .0001f;

    Scroll? m_WindowContentScrollRect;
    SceneObject? m_ContentUpScrollHint,
        m_ContentDownScrollHint,
        m_ContentLeftScrollHint,
        m_ContentRightScrollHint;

    protected override void OnLateFrame()
    {
        if (m_WindowContentScrollRect == null)
            return;
        (Vector2 hidden, Vector2 at) = (m_WindowContentScrollRect.Hidden, m_WindowContentScrollRect.Position);
        m_ContentUpScrollHint?.SetActive(hidden.Y > 0 && at.Y < 1 - EDGE);
        m_ContentDownScrollHint?.SetActive(hidden.Y > 0 && at.Y > EDGE);
        m_ContentLeftScrollHint?.SetActive(hidden.X > 0 && at.X > EDGE);
        m_ContentRightScrollHint?.SetActive(hidden.X > 0 && at.X < 1 - EDGE);
    }
}
