using System.Numerics;

namespace Pobbles.Game;

/// <summary>Base class for a property that a <see cref="Tween"/> animates.</summary>
public abstract class TweenComponent : Component
{
    /// <summary>Optional (time, value) points that remap the tween's value, with smoothstep between them.</summary>
    [Authored]
    Vector2[]? m_AnimationCurve;

    public void UpdateState(float a_LerpValue) =>
        DoUpdateState(m_AnimationCurve is { Length: > 0 } curve ? Evaluate(curve, Math.Clamp(a_LerpValue, 0, 1)) : a_LerpValue);

    protected abstract void DoUpdateState(float a_LerpValue);

    static float Evaluate(Vector2[] a_Curve, float a_Time)
    {
        int next = Array.FindIndex(a_Curve, p => p.X >= a_Time);
        if (next <= 0)
            return a_Curve[next < 0 ? ^1 : 0].Y;
        Vector2 from = a_Curve[next - 1];
        Vector2 to = a_Curve[next];
        float t = (a_Time - from.X) / (to.X - from.X);
        return from.Y + (to.Y - from.Y) * t * t * (3 - 2 * t);
    }
}

/// <summary>Fades a canvas group.</summary>
public sealed class UITween_Alpha : TweenComponent
{
    CanvasGroup? m_CanvasGroup;

    [Authored]
    float m_InPosition,
        m_OutPosition;

    protected override void DoUpdateState(float v) =>
        (m_CanvasGroup ??= Owner.GetOrAdd<CanvasGroup>()).Alpha = m_OutPosition + (m_InPosition - m_OutPosition) * v;
}

/// <summary>Animates an element's minimum size in a row, column or grid.</summary>
public sealed class UITween_LayoutElement : TweenComponent
{
    Rect? m_LayoutElement;

    [Authored]
    Vector2 m_InDimensions = Vector2.One,
        m_OutDimensions = Vector2.One;

    [Authored]
    bool m_TweenWidth,
        m_TweenHeight;

    protected override void DoUpdateState(float v)
    {
        if ((m_LayoutElement ?? Owner.Rect) is not { } rect)
            return;
        Vector2 size = m_OutDimensions + (m_InDimensions - m_OutDimensions) * v;
        rect.Minimum = new(m_TweenWidth ? size.X : rect.Minimum.X, m_TweenHeight ? size.Y : rect.Minimum.Y);
    }
}

/// <summary>Animates a UI element's offset (y up).</summary>
public sealed class UITween_Position : TweenComponent
{
    Rect? m_RectTransform;

    [Authored]
    Vector2 m_InPosition,
        m_OutPosition;

    protected override void DoUpdateState(float v) =>
        (m_RectTransform ?? Owner.Rect)!.Offset = m_OutPosition + (m_InPosition - m_OutPosition) * v;
}

/// <summary>Animates an object's local scale.</summary>
public sealed class UITween_Scale : TweenComponent
{
    SceneObject? m_RectTransform;

    [Authored]
    Vector3 m_InScale = Vector3.One,
        m_OutScale = Vector3.One;

    protected override void DoUpdateState(float v) =>
        (m_RectTransform ?? Owner).LocalScale = m_OutScale + (m_InScale - m_OutScale) * v;
}

/// <summary>
/// Animates a rotation, in degrees. Unlike the other tweens, value 0 gives the In angle and value 1 the Out angle.
/// </summary>
public abstract class RotationTween(Vector3 a_Axis) : TweenComponent
{
    SceneObject? m_Transform;

    [Authored]
    float m_InPosition,
        m_OutPosition;

    [Authored]
    Vector3 m_Axis = a_Axis;

    protected override void DoUpdateState(float v) =>
        (m_Transform ?? Owner).LocalRotation = Quaternion.CreateFromAxisAngle(
            Vector3.Normalize(m_Axis),
            float.DegreesToRadians(m_InPosition + (m_OutPosition - m_InPosition) * v)
        );
}

public sealed class UITween_Rotation() : RotationTween(Vector3.UnitZ);

public sealed class WTween_Rotation() : RotationTween(Vector3.UnitY);

/// <summary>Animates a world object's local position.</summary>
public sealed class WTween_Position : TweenComponent
{
    SceneObject? m_Transform;

    [Authored]
    Vector3 m_InPosition,
        m_OutPosition;

    protected override void DoUpdateState(float v) =>
        (m_Transform ?? Owner).LocalPosition = m_OutPosition + (m_InPosition - m_OutPosition) * v;
}

/// <summary>Animates the tint of an image or text.</summary>
public sealed class UITween_MaskableGraphicColour : TweenComponent
{
    Graphic? m_MaskableGraphic;

    [Authored]
    Colour m_InColor = Colour.White,
        m_OutColor = Colour.White;

    protected override void DoUpdateState(float v) =>
        (m_MaskableGraphic ??= Get<Graphic>()!).Tint = Colour.Mix(m_OutColor, m_InColor, v);
}

/// <summary>Animates the sunlight's colour, for day and night.</summary>
public sealed class WTween_LightColour : TweenComponent
{
    Sunlight m_TargetLight;

    [Authored]
    Colour m_InColor = Colour.White,
        m_OutColor = Colour.White;

    protected override void DoUpdateState(float v) => m_TargetLight.Colour = Colour.Mix(m_OutColor, m_InColor, v);
}

/// <summary>Drives the open and close animation of a popup's panel.</summary>
public sealed class UITween_PopupMotion : TweenComponent
{
    PopupMotion? m_Motion;

    protected override void DoUpdateState(float v)
    {
        m_Motion ??= Owner.Above<UIGroup>()?.Owner.Below<PopupMotion>(true);
        if (m_Motion != null)
            m_Motion.Shown = v;
    }
}
