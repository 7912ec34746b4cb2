using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// Shows creatures and other things of the world within the interface, side by side on a stage of their own that nobody else sees.
/// </summary>
[Requires(typeof(RawImage))]
public sealed class ModelView : Component
{
    /// <summary>Narrow, so that those at the sides look like those in the middle.</summary>
    const float VIEW = 10,
        APART = 200;
    static readonly List<ModelView> s_Open = [];
    static int s_Stages;

    [Authored]
    string[] m_Models = [];

    /// <summary>From one to the next, and how much is seen from the ground up; a creature is two units wide and high.</summary>
    [Authored]
    float m_Gap = 2.8f,
        m_High = 3.2f;

    /// <summary>How much is seen below the ground, and from how high one looks, in degrees.</summary>
    [Authored]
    float m_Below = .35f,
        m_Tilt = 8;

    [Authored]
    float m_Turn;

    SceneObject? m_Stage;
    Camera? m_Camera;
    readonly List<Model> m_Shown = [];

    /// <summary>From left to right.</summary>
    public IReadOnlyList<Model> Models => m_Shown;

    /// <summary>Whether one of that name stands on a stage now: it cannot be in two places at once.</summary>
    public static bool IsOnStage(string a_Model) => s_Open.Exists(a_View => a_View.m_Models.Contains(a_Model));

    /// <summary>Whether somebody of that size who stands there in the world, in pixels, would peep out behind one of the pictures.</summary>
    public static bool Hides(Vector2 a_Pixel, float a_Radius) =>
        s_Open.Exists(a_View =>
        {
            Vector2[] corners = a_View.Owner.Rect!.Corners;
            return a_Pixel == Vector2.Clamp(a_Pixel, corners[0] - new Vector2(a_Radius), corners[2] + new Vector2(a_Radius));
        });

    /// <summary>For a child who cannot keep its fingers off them.</summary>
    public void Tickle() => Say(ESFX.Flimbo_Grab, "Ticklish");

    /// <summary>The first one does something and is heard, in its own voice.</summary>
    public void Say(ESFX a_Sound, string a_Motion)
    {
        Play(a_Motion, 0);
        AudioManager.Instance?.PlayWorldSound(a_Sound, true, m_Models.FirstOrDefault() ?? "");
    }

    /// <summary>Shows others.</summary>
    public void Show(params string[] a_Models)
    {
        if (m_Models.SequenceEqual(a_Models))
            return;
        m_Models = a_Models;
        if (m_Stage.IsAlive())
            Fill();
    }

    /// <summary>One of them does something, or all do.</summary>
    public void Play(string a_Motion, int a_Which = -1)
    {
        for (int i = 0; i < m_Shown.Count; i++)
        {
            if (a_Which < 0 || i == a_Which)
                m_Shown[i].Get<Animator>()?.Trigger(a_Motion);
        }
    }

    /// <summary>Where one stands, as a share of the picture's width.</summary>
    public float HorizontalPositionOf(int a_Which) => .5f + (a_Which - (m_Shown.Count - 1) / 2f) * m_Gap / (m_High * Aspect);

    float Aspect => Owner.Rect!.Area is { Width: > 0, Height: > 0 } area ? area.Width / area.Height : 1;

    /// <summary>A copy has a stage of its own.</summary>
    protected override void OnCreated() => (m_Stage, m_Camera) = (null, null);

    protected override void OnEnabled()
    {
        if (!m_Stage.IsAlive())
            Build();
        m_Stage!.SetActive(true);
        s_Open.Add(this);
    }

    protected override void OnDisabled()
    {
        m_Stage.OrNone()?.SetActive(false);
        s_Open.Remove(this);
    }

    protected override void OnDestroyed()
    {
        m_Stage.OrNone()?.Destroy();
        m_Camera?.Target?.Dispose();
    }

    void Build()
    {
        int number = ++s_Stages;
        m_Stage = new($"Stage {number}") { Position = new(0, -APART * number, 0), Layer = $"Stage{number}" };
        SceneObject root = Owner;
        while (root.Parent != null)
            root = root.Parent;
        m_Stage.KeepAcrossScenes = root.KeepAcrossScenes;
        m_Camera = new SceneObject("Camera", m_Stage).Add<Camera>();
        (m_Camera.FieldOfView, m_Camera.Layers) = (VIEW, m_Stage.Layer);
        Fill();
        Frame();
    }

    void Fill()
    {
        foreach (Model model in m_Shown)
            model.Owner.DestroyNow();
        m_Shown.Clear();
        foreach (string name in m_Models)
        {
            SceneObject thing = new(name, m_Stage)
            {
                Layer = m_Stage!.Layer,
                LocalPosition = new((m_Shown.Count - (m_Models.Length - 1) / 2f) * m_Gap, 0, 0),
            };
            thing.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI + float.DegreesToRadians(m_Turn));
            Model model = thing.Add<Model>();
            model.Name = name;
            m_Shown.Add(model);
        }
    }

    protected override void OnLateFrame() => Frame();

    /// <summary>The picture has as many pixels as it covers, and the camera stands where the whole height fits.</summary>
    void Frame()
    {
        Area area = Owner.Rect!.Area;
        int width = (int)MathF.Round(area.Width * Interface.Scale),
            height = (int)MathF.Round(area.Height * Interface.Scale);
        if (width < 1 || height < 1)
            return;
        if (m_Camera!.Target is not { } target || target.Width != width || target.Height != height)
        {
            m_Camera.Target?.Dispose();
            Get<RawImage>()!.Texture = m_Camera.Target = new(width, height);
        }
        float tilt = float.DegreesToRadians(m_Tilt),
            distance = m_High / 2 / MathF.Tan(float.DegreesToRadians(VIEW / 2));
        Vector3 middle = m_Stage!.Position + new Vector3(0, m_High / 2 - m_Below, 0);
        m_Camera.Owner.Position = middle + new Vector3(0, MathF.Sin(tilt), -MathF.Cos(tilt)) * distance;
        m_Camera.LookAt(middle);
    }
}
