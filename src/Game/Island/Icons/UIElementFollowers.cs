using System.Numerics;

namespace Pobbles.Game;

/// <summary>Keeps the centre of a UI element, by default its own, over a target.</summary>
public abstract class UIElementFollower : Component
{
    Rect? m_UIElementTransform;
    SceneObject? m_TargetTransform;

    [Authored]
    Vector3 m_Offset;

    public void SetTargetTransform(SceneObject? a_Target, Vector3 a_Offset)
    {
        m_TargetTransform = a_Target;
        m_Offset = a_Offset;
        Reposition();
    }

    public void SetOffset(Vector3 a_Offset) => m_Offset = a_Offset;

    public void SetUIElementTransform(Rect? a_Element)
    {
        m_UIElementTransform = a_Element;
        Reposition();
    }

    /// <summary>Returns the target's screen position in pixels, or null if it has none.</summary>
    protected abstract Vector2? Project(SceneObject a_Target, Vector3 a_Offset);

    protected override void OnEnabled() => Reposition();

    protected override void OnLateFrame() => Reposition();

    void Reposition()
    {
        if (m_TargetTransform.IsAlive() && Project(m_TargetTransform, m_Offset) is { } pixel)
            (m_UIElementTransform.OrNone() ?? Owner.Rect)?.CentreOnPixel(pixel);
    }
}

/// <summary>Follows another UI element. The offset is in canvas units, y up.</summary>
public sealed class UIElementFollowTransformSimple : UIElementFollower
{
    protected override Vector2? Project(SceneObject a_Target, Vector3 a_Offset) =>
        a_Target.Rect?.ScreenCentre + a_Offset.AsVector2() * Interface.Scale;
}

/// <summary>Follows an object in the world. The offset is in world units.</summary>
public sealed class UIElementFollowTransformWithProjection : UIElementFollower
{
    Camera? m_Camera3D;

    protected override Vector2? Project(SceneObject a_Target, Vector3 a_Offset) =>
        (m_Camera3D.OrNone() ?? Camera.Main)?.WorldToScreen(a_Target.Position + a_Offset).AsVector2();
}
