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

    /// <summary>What controls do to their own picture, on top of what the game does to the object.</summary>
    internal Vector2 Nudge;
    internal float Zoom = 1,
        Shade = 1;

    internal Graphic? Graphic => CachedParts.Graphic;
    internal Layout? Layout => CachedParts.Layout;
    internal Control? Control => CachedParts.Control;
    internal Canvas? Canvas => CachedParts.Canvas;
    internal CanvasGroup? Group => CachedParts.Group;
    internal bool Clips => CachedParts.Clips;

    /// <summary>What else the object consists of; looked up anew when a component has come or gone.</summary>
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

    /// <summary>Once a frame: whether anything moves by itself.</summary>
    internal void Track()
    {
        SceneObject owner = Owner;
        // Nearly all things only lie there.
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
        (m_Motion, m_Tracked, m_Transformed) = (motion, true, transformed);
    }

    /// <summary>The pose of its content, given that of its parent.</summary>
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

    /// <summary>A point of the parent as the content of this object sees it.</summary>
    internal Vector2 Inside(Vector2 a_Point)
    {
        if (!TryGetTransform(out Matrix3x2 own))
            return a_Point;
        return Matrix3x2.Invert(own, out Matrix3x2 back) ? Vector2.Transform(a_Point, back) : new(float.MinValue);
    }

    /// <summary>How the object is turned, scaled and moved about its middle; false when it is not.</summary>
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
        // The angle of a turn about z; the window's y counts down.
        float angle = -2 * MathF.Atan2(motion.Rotation.Z, motion.Rotation.W);
        if (angle != 0)
            a_Own *= Matrix3x2.CreateRotation(angle);
        a_Own *= Matrix3x2.CreateTranslation(centre + motion.Nudge + new Vector2(motion.Position.X, -motion.Position.Y));
        return true;
    }
}
