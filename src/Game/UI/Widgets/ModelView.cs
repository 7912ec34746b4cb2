using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// Shows 3D models side by side in the UI. They stand on the stage of its own <see cref="EntityOverlayCamera"/>.
/// </summary>
[Requires(typeof(RawImage))]
public sealed class ModelView : Component
{
    static readonly List<ModelView> s_EnabledViews = [];

    [Authored]
    string[] m_Models = [];

    /// <summary>The era whose colours and variants the models have. Empty for that of the island.</summary>
    [Authored]
    string m_Palette = "";

    /// <summary>
    /// The distance between models and the visible height, in world units. A creature is about 2 units wide and high.
    /// </summary>
    [Authored]
    float m_Gap = 2.8f,
        m_High = 3.2f;

    /// <summary>The visible depth below the ground in world units, and the camera's downward pitch in degrees.</summary>
    [Authored]
    float m_Below = .35f,
        m_Tilt = 8;

    [Authored]
    float m_Turn;

    EntityOverlayCamera? m_Stage;
    readonly List<Model> m_Shown = [];

    /// <summary>From left to right.</summary>
    public IReadOnlyList<Model> Models => m_Shown;

    /// <summary>
    /// Whether an enabled view is showing this model, so that callers can avoid showing the same character twice.
    /// </summary>
    public static bool IsOnStage(string a_Model)
    {
        foreach (ModelView view in s_EnabledViews)
        {
            if (view.m_Models.Contains(a_Model))
                return true;
        }
        return false;
    }

    /// <summary>Whether a screen point is within the radius of any enabled view's rectangle, both in pixels.</summary>
    public static bool Hides(Vector2 a_Pixel, float a_Radius)
    {
        foreach (ModelView view in s_EnabledViews)
        {
            if (view.Owner.Rect!.IsNear(a_Pixel, a_Radius))
                return true;
        }
        return false;
    }

    /// <summary>Plays an animation on the first model, and a sound in that model's voice.</summary>
    public void Say(ESFX a_Sound, string a_Motion)
    {
        Play(a_Motion, 0);
        AudioManager.Instance?.PlayWorldSound(a_Sound, true, m_Models.FirstOrDefault() ?? "");
    }

    /// <summary>Replaces the displayed models.</summary>
    public void Show(params string[] a_Models)
    {
        if (m_Models.SequenceEqual(a_Models))
            return;
        m_Models = a_Models;
        if (m_Stage.IsAlive())
            CreateModels();
    }

    /// <summary>Triggers an animation on the model with that index, or on all models if the index is negative.</summary>
    public void Play(string a_Motion, int a_Which = -1)
    {
        for (int i = 0; i < m_Shown.Count; i++)
        {
            if (a_Which < 0 || i == a_Which)
                m_Shown[i].Get<Animator>()?.Trigger(a_Motion);
        }
    }

    /// <summary>A model's position across the view, from 0 (left edge) to 1 (right edge).</summary>
    public float HorizontalPositionOf(int a_Which) => .5f + (a_Which - (m_Shown.Count - 1) / 2f) * m_Gap / (m_High * Aspect);

    float Aspect => Owner.Rect!.Area is { Width: > 0, Height: > 0 } area ? area.Width / area.Height : 1;

    /// <summary>Clears references copied from another view, so that a copy builds its own stage.</summary>
    protected override void OnCreated() => m_Stage = null;

    protected override void OnEnabled()
    {
        if (!m_Stage.IsAlive())
            CreateStage();
        m_Stage!.Owner.SetActive(true);
        s_EnabledViews.Add(this);
    }

    protected override void OnDisabled()
    {
        m_Stage.OrNone()?.Owner.SetActive(false);
        s_EnabledViews.Remove(this);
    }

    protected override void OnDestroyed() => m_Stage.OrNone()?.Owner.Destroy();

    void CreateStage()
    {
        m_Stage = EntityOverlayCamera.CreateFor(Owner);
        CreateModels();
        UpdateCamera();
    }

    void CreateModels()
    {
        foreach (Model model in m_Shown)
            model.Owner.DestroyNow();
        m_Shown.Clear();
        foreach (string name in m_Models)
        {
            SceneObject holder = new(name);
            m_Stage!.AttachTransformAsChild(holder);
            holder.LocalPosition = new((m_Shown.Count - (m_Models.Length - 1) / 2f) * m_Gap, 0, 0);
            holder.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI + float.DegreesToRadians(m_Turn));
            Model model = holder.Add<Model>();
            model.Palette = m_Palette;
            model.Name = name;
            m_Shown.Add(model);
        }
    }

    protected override void OnLateFrame() => UpdateCamera();

    void UpdateCamera()
    {
        m_Stage!.Aim(new(0, m_High / 2 - m_Below, 0), m_High, m_Tilt);
        m_Stage.ShowIn(Get<RawImage>()!);
    }

    static ModelView() => Statics.OnReset(s_EnabledViews.Clear);
}
