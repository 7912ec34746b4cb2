using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// Keeps its UI element at a fixed screen offset from a world object, another UI element or a world position, optionally
/// inside the screen's edges.
/// </summary>
[Requires(typeof(Rect))]
public sealed class FollowTransformWithProjectionOffset : Component
{
    public enum EdgeOfScreen
    {
        NONE,
        UP,
        DOWN,
        LEFT,
        RIGHT,
        UP_RIGHT,
        DOWN_RIGHT,
        UP_LEFT,
        DOWN_LEFT,
    }

    SceneObject? m_TargetTransform;
    Camera? m_TargetViewCamera;

    /// <summary>If false, the offset is the distance between the element and the target when the target is set.</summary>
    [Authored]
    bool m_UseOffsetOverride = true;

    /// <summary>As fractions of the screen, y up.</summary>
    [Authored]
    Vector2 m_OriginalOffset;

    /// <summary>Snapping detects the edges; bounding also keeps the element inside them.</summary>
    [Authored]
    bool m_SnapToEdge,
        m_BoundWithinScreen;

    /// <summary>In pixels.</summary>
    [Authored]
    Vector2 m_BoundBorder;

    [Authored]
    bool m_Smoothing;

    /// <summary>The fraction of the remaining distance covered per second.</summary>
    [Authored]
    float m_Smooth = 100;

    Vector3? m_TargetPosition;
    Vector2? m_AlternateOffset,
        m_Position;
    Vector2 m_MeasuredOffset;

    /// <summary>The edge at or beyond which the target lies.</summary>
    public EdgeOfScreen Edge { get; private set; }
    public bool OutOfScreen => Edge != EdgeOfScreen.NONE;

    public static EdgeOfScreen InverseOrientation(EdgeOfScreen a_Edge) =>
        a_Edge switch
        {
            EdgeOfScreen.UP => EdgeOfScreen.DOWN,
            EdgeOfScreen.DOWN => EdgeOfScreen.UP,
            EdgeOfScreen.LEFT => EdgeOfScreen.RIGHT,
            EdgeOfScreen.RIGHT => EdgeOfScreen.LEFT,
            EdgeOfScreen.UP_RIGHT => EdgeOfScreen.DOWN_LEFT,
            EdgeOfScreen.DOWN_LEFT => EdgeOfScreen.UP_RIGHT,
            EdgeOfScreen.DOWN_RIGHT => EdgeOfScreen.UP_LEFT,
            EdgeOfScreen.UP_LEFT => EdgeOfScreen.DOWN_RIGHT,
            _ => EdgeOfScreen.NONE,
        };

    public void SetTargetTransform(SceneObject? a_Target)
    {
        m_TargetPosition = null;
        m_TargetTransform = a_Target;
        if (TargetPixel() is { } target)
            m_MeasuredOffset = (Owner.Rect!.ScreenCentre - target) / Camera.Screen;
        Reposition();
    }

    /// <summary>Follows a fixed world position instead of the target.</summary>
    public void SetTargetPosition(Vector3 a_Position) => m_TargetPosition = a_Position;

    public void SwitchOffset(bool a_UseOriginal, Vector2 a_AlternateOffset) =>
        m_AlternateOffset = a_UseOriginal ? null : a_AlternateOffset;

    protected override void OnFirstFrame()
    {
        if (m_Position == null && m_TargetPosition == null)
            SetTargetTransform(m_TargetTransform);
    }

    protected override void OnLateFrame() => Reposition();

    Vector2? TargetPixel()
    {
        SceneObject? target = m_TargetTransform.OrNone();
        if (m_TargetPosition == null && target?.Rect is { } element)
            return element.ScreenCentre;
        if ((m_TargetPosition ?? target?.Position) is not { } position)
            return null;
        return (m_TargetViewCamera.OrNone() ?? Camera.Main)?.WorldToScreen(position).AsVector2();
    }

    void Reposition()
    {
        if (TargetPixel() is not { } target)
            return;
        Vector2 offset = m_UseOffsetOverride ? m_AlternateOffset ?? m_OriginalOffset : m_MeasuredOffset;
        Vector2 goal = target + offset * Camera.Screen;
        Vector2 inside = m_SnapToEdge ? Vector2.Clamp(goal, m_BoundBorder, Camera.Screen - m_BoundBorder) : goal;
        Vector2 overshoot = goal - inside;
        Edge = EdgeOf(overshoot);
        if (m_BoundWithinScreen)
            goal = inside;
        if (m_Smoothing && m_Position is { } previous)
        {
            // An axis on which the element touches an edge is not smoothed.
            Vector2 eased = Vector2.Lerp(previous, goal, MathF.Min(1, Clock.Delta * m_Smooth));
            goal = new(overshoot.X == 0 ? eased.X : goal.X, overshoot.Y == 0 ? eased.Y : goal.Y);
        }
        m_Position = goal;
        Owner.Rect!.CentreOnPixel(goal);
    }

    static EdgeOfScreen EdgeOf(Vector2 a_Overshoot) =>
        a_Overshoot switch
        {
            { X: > 0, Y: > 0 } => EdgeOfScreen.UP_RIGHT,
            { X: > 0, Y: < 0 } => EdgeOfScreen.DOWN_RIGHT,
            { X: < 0, Y: > 0 } => EdgeOfScreen.UP_LEFT,
            { X: < 0, Y: < 0 } => EdgeOfScreen.DOWN_LEFT,
            { X: > 0 } => EdgeOfScreen.RIGHT,
            { X: < 0 } => EdgeOfScreen.LEFT,
            { Y: > 0 } => EdgeOfScreen.UP,
            { Y: < 0 } => EdgeOfScreen.DOWN,
            _ => EdgeOfScreen.NONE,
        };
}
