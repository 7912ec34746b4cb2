using System.Numerics;

namespace Pobbles.Engine;

/// <summary>
/// A perspective camera that looks along its object's +Z, with +X right and +Y up. Pixel coordinates start at the lower left.
/// </summary>
public sealed class Camera : Component
{
    static readonly List<Camera> s_All = [];

    [Authored]
    float m_FieldOfView = 22;

    [Authored]
    float m_Near;

    [Authored]
    float m_Far;

    [Authored]
    int m_Order;

    [Authored]
    string m_Layers = "";

    [Authored]
    Colour m_Background = new(0, 0, 0, 0);

    [Authored]
    Colour m_Sky = new(0, 0, 0, 0);

    /// <summary>The size of the window in pixels.</summary>
    public static Vector2 Screen { get; set; } = new(1280, 720);

    /// <summary>The enabled cameras, in drawing order.</summary>
    public static IReadOnlyList<Camera> Drawing => s_All;

    /// <summary>The first camera that fills the window, else the first that draws to the window at all.</summary>
    public static Camera? Main => s_All.Find(c => c.Target == null && c.IsWhole) ?? s_All.Find(c => c.Target == null);

    static readonly Vector4 Whole = new(0, 0, 1, 1);

    /// <summary>The vertical field of view in degrees.</summary>
    public float FieldOfView
    {
        get => m_FieldOfView;
        set => m_FieldOfView = value;
    }

    /// <summary>Cameras with a higher order draw later.</summary>
    public int Order
    {
        get => m_Order;
        set
        {
            m_Order = value;
            if (s_All.Remove(this))
                InsertInOrder();
        }
    }

    /// <summary>The clear colour. A transparent one lets what was drawn before show through.</summary>
    public Colour Background
    {
        get => m_Background;
        set => m_Background = value;
    }

    /// <summary>Space-separated layers to render. Empty means all layers that no other camera names.</summary>
    public string Layers
    {
        get => m_Layers;
        set => m_Layers = value;
    }

    /// <summary>
    /// The top colour of a gradient down to <see cref="Background"/>, for cameras that see the horizon. Transparent means none.
    /// </summary>
    public Colour Sky
    {
        get => m_Sky;
        set => m_Sky = value;
    }

    /// <summary>The area to draw into: left, bottom, width and height as fractions of the window or target.</summary>
    public Vector4 Viewport { get; set; } = Whole;
    public bool IsWhole => Viewport == Whole;

    /// <summary>If set, the camera renders into this texture instead of the window.</summary>
    public Texture? Target { get; set; }

    /// <summary>A colour drawn over the viewport, below the UI, for fades and flashes.</summary>
    public Colour Overlay { get; set; } = new(0, 0, 0, 0);

    /// <summary>
    /// Curves the world: models, shadows and particles are drawn shifted right and up by this times the square of their depth.
    /// Only vertices move, so long solids must be built from short pieces. Rays and projections ignore it.
    /// </summary>
    public Vector2 Bend { get; set; }

    /// <summary>The callback behind <see cref="Render"/>. Set by the window; null without one.</summary>
    public static Action<Camera>? Painter { get; set; }

    /// <summary>
    /// Renders into the target now, even if the camera is disabled. If the target has pixels, they are read back.
    /// </summary>
    public void Render() => Painter?.Invoke(this);

    public Vector3 Forward => Owner.Forward;

    protected internal override void OnEnabled() => InsertInOrder();

    void InsertInOrder() => s_All.Insert(s_All.FindLastIndex(c => c.m_Order <= m_Order) + 1, this);

    protected internal override void OnDisabled() => s_All.Remove(this);

    public bool Sees(string a_Layer)
    {
        if (m_Layers.Length > 0)
            return Names(a_Layer);
        foreach (Camera camera in s_All)
        {
            if (camera.m_Layers.Length > 0 && camera.Names(a_Layer))
                return false;
        }
        return true;
    }

    bool Names(string a_Layer)
    {
        foreach (Range word in m_Layers.AsSpan().Split(' '))
        {
            if (m_Layers.AsSpan(word).SequenceEqual(a_Layer))
                return true;
        }
        return false;
    }

    /// <summary>The size of the target or the window in pixels.</summary>
    public Vector2 PixelSize => Target == null ? Screen : new(Target.Width, Target.Height);

    public float Aspect => MathF.Max(PixelSize.X * Viewport.Z, 1) / MathF.Max(PixelSize.Y * Viewport.W, 1);

    /// <summary>The transform from world space to camera space (right, up, forward).</summary>
    public Matrix4x4 View =>
        Matrix4x4.CreateTranslation(-Owner.Position) * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Owner.Rotation));

    /// <summary>The approximate distance to the ground at the centre of the view.</summary>
    float Distance
    {
        get
        {
            float down = -Forward.Y,
                height = Owner.Position.Y;
            return down < .1f || height <= 0 ? 40 : Math.Clamp(height / down, 1, 400);
        }
    }

    /// <summary>The clip planes. Unless authored, they follow the distance to the ground, which prevents z-fighting.</summary>
    public (float Near, float Far) Limits => (m_Near > 0 ? m_Near : Distance / 4, m_Far > 0 ? m_Far : Distance * 2 + 200);

    /// <summary>The transform from camera space to OpenGL clip space.</summary>
    public Matrix4x4 Projection
    {
        get
        {
            (float near, float far) = Limits;
            float scale = 1 / MathF.Tan(m_FieldOfView * MathF.PI / 360),
                depth = far - near;
            return new(scale / Aspect, 0, 0, 0, 0, scale, 0, 0, 0, 0, (far + near) / depth, 1, 0, 0, -2 * far * near / depth, 0);
        }
    }

    /// <summary>Returns viewport coordinates (0 to 1 from the lower left), with the depth in Z.</summary>
    public Vector3 WorldToView(Vector3 a_World)
    {
        Vector3 seen = Vector3.Transform(a_World, View);
        float scale = 1 / MathF.Tan(m_FieldOfView * MathF.PI / 360),
            ahead = MathF.Abs(seen.Z) < 1e-4f ? 1e-4f : seen.Z;
        return new(.5f + seen.X * scale / Aspect / ahead / 2, .5f + seen.Y * scale / ahead / 2, seen.Z);
    }

    /// <summary>Returns pixel coordinates, with the depth in Z. A negative depth is behind the camera.</summary>
    public Vector3 WorldToScreen(Vector3 a_World)
    {
        Vector3 view = WorldToView(a_World);
        Vector2 screen = ViewToScreen(new(view.X, view.Y));
        return new(screen, view.Z);
    }

    public Vector2 ViewToScreen(Vector2 a_View) =>
        (new Vector2(Viewport.X, Viewport.Y) + a_View * new Vector2(Viewport.Z, Viewport.W)) * PixelSize;

    public Vector2 ScreenToView(Vector2 a_Screen) =>
        (a_Screen / PixelSize - new Vector2(Viewport.X, Viewport.Y)) / new Vector2(Viewport.Z, Viewport.W);

    /// <summary>The ray from the camera through a pixel.</summary>
    public Ray ScreenToRay(Vector2 a_Screen) => ViewToRay(ScreenToView(a_Screen));

    public Ray ViewToRay(Vector2 a_View)
    {
        float reach = MathF.Tan(m_FieldOfView * MathF.PI / 360);
        Vector3 direction = new((a_View.X * 2 - 1) * reach * Aspect, (a_View.Y * 2 - 1) * reach, 1);
        return new(Owner.Position, Vector3.Normalize(Vector3.Transform(direction, Owner.Rotation)));
    }

    /// <summary>Rotates the object so that the camera looks at a point.</summary>
    public void LookAt(Vector3 a_Point)
    {
        Vector3 offset = a_Point - Owner.Position;
        if (offset.LengthSquared() < 1e-9f)
            return;
        float yaw = MathF.Atan2(offset.X, offset.Z),
            down = MathF.Atan2(-offset.Y, MathF.Sqrt(offset.X * offset.X + offset.Z * offset.Z));
        Owner.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, yaw) * Quaternion.CreateFromAxisAngle(Vector3.UnitX, down);
    }
}
