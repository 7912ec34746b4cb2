using System.Numerics;

namespace Pobbles.Game;

/// <summary>Shows an arrow at each edge of a scroll view that has more content beyond it. A tap on an arrow scrolls on.</summary>
public sealed class UIScrollHint : Component
{
    const float EPSILON = .0001f;

    Scroll? m_WindowContentScrollRect;

    /// <summary>Fades the arrows in when the content no longer fits. Its In state is transparent.</summary>
    Tween m_ContentScrollHintMasterTween;

    SceneObject? m_ContentUpScrollHint,
        m_ContentDownScrollHint,
        m_ContentLeftScrollHint,
        m_ContentRightScrollHint;

    protected override void OnLateFrame()
    {
        if (m_WindowContentScrollRect == null)
            return;
        Vector2 hidden = m_WindowContentScrollRect.Hidden;
        Vector2 position = m_WindowContentScrollRect.Position;
        m_ContentScrollHintMasterTween.Owner.SetActive(hidden != Vector2.Zero);
        m_ContentScrollHintMasterTween.TweenOut();
        m_ContentUpScrollHint?.SetActive(hidden.Y > 0 && position.Y < 1 - EPSILON);
        m_ContentDownScrollHint?.SetActive(hidden.Y > 0 && position.Y > EPSILON);
        m_ContentLeftScrollHint?.SetActive(hidden.X > 0 && position.X > EPSILON);
        m_ContentRightScrollHint?.SetActive(hidden.X > 0 && position.X < 1 - EPSILON);
    }

    void Page(int a_Pages) => m_WindowContentScrollRect!.Page(a_Pages);
}
