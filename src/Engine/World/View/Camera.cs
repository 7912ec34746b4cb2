using System.Numerics;

namespace Pobbles.Engine;

/// <summary>Looks along its object's +Z, with +X to the right and +Y up. Pixels count from the lower left corner.</summary>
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

    /// <summary>The cameras that draw now, the one that draws last at the end.</summary>
    public static IEnumerable<Camera> Drawing => s_All.OrderBy(c => c.m_Order);

    /// <summary>The first camera that draws onto the whole window.</summary>
    public static Camera? Main =>
        Drawing.FirstOrDefault(c => c.Target == null && c.IsWhole) ?? Drawing.FirstOrDefault(c => c.Target == null);

    static readonly Vector4 Whole = new(0, 0, 1, 1);

    /// <summary>Degrees from the lower to the upper edge.</summary>
    public float FieldOfView
    {
        get => m_FieldOfView;
        set => m_FieldOfView = value;
    }

    /// <summary>Higher draws later.</summary>
    public int Order
    {
        get => m_Order;
        set => m_Order = value;
    }

    /// <summary>Behind everything; see-through to draw over what is there.</summary>
    public Colour Background
    {
        get => m_Background;
        set => m_Background = value;
    }

    /// <summary>The layers that it sees, with spaces between; empty sees all that no other camera asks for by name.</summary>
    public string Layers
    {
        get => m_Layers;
        set => m_Layers = value;
    }

    /// <summary>The upper edge of the picture, from where the colour passes to that of the background; for cameras that see the horizon.</summary>
    public Colour Sky
    {
        get => m_Sky;
        set => m_Sky = value;
    }

    /// <summary>The part of the window or texture: left, lower edge, width and height as shares.</summary>
    public Vector4 Viewport { get; set; } = Whole;
    public bool IsWhole => Viewport == Whole;

    /// <summary>Draws into this picture instead of the window.</summary>
    public Texture? Target { get; set; }

    /// <summary>A colour over the whole picture, below the interface: for fading out, or a flash.</summary>
    public Colour Veil { get; set; } = new(0, 0, 0, 0);

    /// <summary>How the window draws a camera at once; without a window nothing is drawn.</summary>
    public static Action<Camera>? Painter { get; set; }

    /// <summary>Draws now, whether the camera is switched on or not. A target that has pixels gets them.</summary>
    public void Render() => Painter?.Invoke(this);

    public Vector3 Forward => Owner.Forward;

    protected internal override void OnEnabled() => s_All.Add(this);

    protected internal override void OnDisabled() => s_All.Remove(this);

    public bool Sees(string a_Layer) =>
        m_Layers.Length > 0
            ? m_Layers.Split(' ').Contains(a_Layer)
            : !s_All.Exists(c => c.m_Layers.Length > 0 && c.m_Layers.Split(' ').Contains(a_Layer));

    /// <summary>The size in pixels of what it draws into.</summary>
    public Vector2 PixelSize => Target == null ? Screen : new(Target.Width, Target.Height);

    public float Aspect => MathF.Max(PixelSize.X * Viewport.Z, 1) / MathF.Max(PixelSize.Y * Viewport.W, 1);

    /// <summary>From the world to the camera's own space: right, up, ahead.</summary>
    public Matrix4x4 View =>
        Matrix4x4.CreateTranslation(-Owner.Position) * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Owner.Rotation));

    /// <summary>How far away the ground is in the middle of the picture.</summary>
    float Distance
    {
        get
        {
            float down = -Forward.Y,
                height = Owner.Position.Y;
            return down < .1f || height <= 0 ? 40 : Math.Clamp(height / down, 1, 400);
        }
    }

    /// <summary>Near and far limits that follow the distance keep flat things from flickering.</summary>
    public (float Near, float Far) Limits => (m_Near > 0 ? m_Near : Distance / 4, m_Far > 0 ? m_Far : Distance * 2 + 200);

    /// <summary>From the camera's space to the picture, -1 to 1 each way, as graphics cards want it.</summary>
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

    /// <summary>Where a point appears in the camera's picture: 0 to 1 from the lower left, and how far ahead it is.</summary>
    public Vector3 WorldToView(Vector3 a_World)
    {
        Vector3 seen = Vector3.Transform(a_World, View);
        float scale = 1 / MathF.Tan(m_FieldOfView * MathF.PI / 360),
            ahead = MathF.Abs(seen.Z) < 1e-4f ? 1e-4f : seen.Z;
        return new(.5f + seen.X * scale / Aspect / ahead / 2, .5f + seen.Y * scale / ahead / 2, seen.Z);
    }

    /// <summary>Where a point appears in pixels, and how far ahead it is; negative is behind.</summary>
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

    /// <summary>From the camera through a pixel.</summary>
    public Ray ScreenToRay(Vector2 a_Screen) => ViewToRay(ScreenToView(a_Screen));

    public Ray ViewToRay(Vector2 a_View)
    {
        float reach = MathF.Tan(m_FieldOfView * MathF.PI / 360);
        Vector3 direction = new((a_View.X * 2 - 1) * reach * Aspect, (a_View.Y * 2 - 1) * reach, 1);
        return new(Owner.Position, Vector3.Normalize(Vector3.Transform(direction, Owner.Rotation)));
    }

    /// <summary>Turns the object so that the camera looks at a point.</summary>
    public void LookAt(Vector3 a_Point)
    {
        Vector3 way = a_Point - Owner.Position;
        if (way.LengthSquared() < 1e-9f)
            return;
        float turn = MathF.Atan2(way.X, way.Z),
            down = MathF.Atan2(-way.Y, MathF.Sqrt(way.X * way.X + way.Z * way.Z));
        Owner.Rotation =
            Quaternion.CreateFromAxisAngle(Vector3.UnitY, turn) * Quaternion.CreateFromAxisAngle(Vector3.UnitX, down);
    }
}
