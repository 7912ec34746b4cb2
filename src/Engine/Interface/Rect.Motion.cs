using System.Numerics;

namespace Pobbles.Engine;

public sealed partial class Rect
{
    readonly record struct Motion(
        Vector3 Position,
        Vector3 Scale,
        Quaternion Rotation,
        Vector2 Offset,
        Vector2 Nudge,
        float Zoom
    );

    readonly record struct Parts(
        Graphic? Graphic,
        Layout? Layout,
        Control? Control,
        Canvas? Canvas,
        CanvasGroup? Group,
        bool Clips
    );

    Motion m_Motion;
    bool m_Tracked,
        m_Moving,
        m_Transformed;
    int m_ComponentVersion;
    Parts m_Parts;

    /// <summary>
    /// A visual offset for controls' own animations. Like Zoom and Shade, it applies on top of the object's transform.
    /// </summary>
    internal Vector2 Nudge;
    internal float Zoom = 1,
        Shade = 1;

    internal Graphic? Graphic => CachedParts.Graphic;
    internal Layout? Layout => CachedParts.Layout;
    internal Control? Control => CachedParts.Control;
    internal Canvas? Canvas => CachedParts.Canvas;
    internal CanvasGroup? Group => CachedParts.Group;
    internal bool Clips => CachedParts.Clips;

    /// <summary>The object's other interface components, looked up again after a component is added or removed.</summary>
    ref readonly Parts CachedParts
    {
        get
        {
            if (m_ComponentVersion == Owner.ComponentVersion)
                return ref m_Parts;
            m_ComponentVersion = Owner.ComponentVersion;
            Layout? layout = Owner.Get<Layout>();
            m_Parts = new(
                Owner.Get<Graphic>(),
                layout,
                Owner.Get<Control>(),
                Owner.Get<Canvas>(),
                Owner.Get<CanvasGroup>(),
                layout is Scroll || Owner.Get<Clip>() != null
            );
            return ref m_Parts;
        }
    }

    /// <summary>Records the object's transform and whether it changed since the last call. Called during layout.</summary>
    internal void Track()
    {
        SceneObject owner = Owner;
        // Fast path: most elements have no transform.
        bool transformed =
            Zoom != 1
            || Nudge != default
            || owner.LocalScale != Vector3.One
            || owner.LocalPosition != default
            || !owner.LocalRotation.IsIdentity;
        if (!transformed && !m_Transformed && m_Tracked && m_Motion.Offset == m_Place.Offset)
        {
            m_Moving = false;
            return;
        }
        Motion motion = new(owner.LocalPosition, owner.LocalScale, owner.LocalRotation, m_Place.Offset, Nudge, Zoom);
        m_Moving = m_Tracked && motion != m_Motion;
        m_Motion = motion;
        m_Tracked = true;
        m_Transformed = transformed;
    }

    /// <summary>Combines the parent's pose with this object's transform, opacity and shade.</summary>
    internal Pose Apply(in Pose a_Above)
    {
        Pose pose = a_Above;
        if (Group != null)
            pose.Alpha *= Group.Alpha;
        pose.Shade *= Shade;
        pose.Still &= !m_Moving;
        if (!TryGetTransform(out Matrix3x2 own))
            return pose;
        pose.ToPixels = own * pose.ToPixels;
        pose.Still &= own is { M12: 0, M21: 0 };
        if (!m_Moving)
            pose.Sharpness *= MathF.Max(new Vector2(own.M11, own.M12).Length(), new Vector2(own.M21, own.M22).Length());
        return pose;
    }

    /// <summary>Transforms a point from the parent's space into this object's.</summary>
    internal Vector2 Inside(Vector2 a_Point)
    {
        if (!TryGetTransform(out Matrix3x2 own))
            return a_Point;
        return Matrix3x2.Invert(own, out Matrix3x2 back) ? Vector2.Transform(a_Point, back) : new(float.MinValue);
    }

    /// <summary>Gets the object's scale, rotation and translation about its centre. Returns false if it has none.</summary>
    bool TryGetTransform(out Matrix3x2 a_Own)
    {
        a_Own = Matrix3x2.Identity;
        if (!m_Transformed)
            return false;
        ref readonly Motion motion = ref m_Motion;
        Vector2 centre = Area.Centre;
        a_Own =
            Matrix3x2.CreateTranslation(-centre)
            * Matrix3x2.CreateScale(new Vector2(motion.Scale.X, motion.Scale.Y) * motion.Zoom);
        // The rotation about z, negated because y is down on the canvas.
        float angle = -2 * MathF.Atan2(motion.Rotation.Z, motion.Rotation.W);
        if (angle != 0)
            a_Own *= Matrix3x2.CreateRotation(angle);
        a_Own *= Matrix3x2.CreateTranslation(centre + motion.Nudge + new Vector2(motion.Position.X, -motion.Position.Y));
        return true;
    }
}
