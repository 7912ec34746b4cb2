using System.Numerics;

namespace Pobbles.Engine;

/// <summary>Shows a model from assets/Models at its object's position. One unit is half the width of a creature.</summary>
public sealed partial class Model : Component
{
    static readonly List<Model> s_Shown = [];

    [Authored]
    string m_Shape = "";

    [Authored]
    string m_Palette = "";

    [Authored]
    int m_Level = 1;

    [Authored]
    float m_Size = 1;

    [Authored]
    string m_Holder = "";
    Task<Shape>? m_BuildTask;
    Shape? m_Built;
    Animator? m_Animator;
    Model? m_ParentModel;

    /// <summary>All enabled models, in the order in which they were enabled.</summary>
    public static IReadOnlyList<Model> Shown => s_Shown;

    /// <summary>The palette of models that do not name one; normally the current island's.</summary>
    public static string CommonPalette { get; set; } = "StoneAge";

    /// <summary>The model's name in the assets; empty shows nothing.</summary>
    public string Name
    {
        get => m_Shape;
        set => Change(ref m_Shape, value);
    }

    public string Palette
    {
        get => m_Palette.Length > 0 ? m_Palette : CommonPalette;
        set => Change(ref m_Palette, value);
    }

    /// <summary>Higher levels of a building and later stages of a creature have more parts.</summary>
    public int Level
    {
        get => m_Level;
        set => Change(ref m_Level, value);
    }

    /// <summary>A scale factor in addition to the object's scale.</summary>
    public float Size
    {
        get => m_Size;
        set => m_Size = value;
    }

    /// <summary>For an accessory: the part of the parent model whose animation it follows.</summary>
    public string Holder
    {
        get => m_Holder;
        set => m_Holder = value;
    }

    void Change<T>(ref T a_Field, T a_Value)
    {
        if (Equals(a_Field, a_Value))
            return;
        a_Field = a_Value;
        ResetShape();
        if (IsLive)
            StartBuilding();
        if (IsCreated)
            AddAnimatorIfNeeded();
    }

    void ResetShape()
    {
        m_BuildTask = null;
        m_Built = null;
    }

    /// <summary>
    /// Set by the game's window: a model then appears once it is built, and no frame waits for it. Tests and pictures leave it off,
    /// so that they do not depend on the speed of other threads.
    /// </summary>
    [ProcessWide]
    public static bool BuildsInBackground { get; set; }

    /// <summary>The shape, or null while it is being built. For code that runs in every frame.</summary>
    public Shape? ReadyShape
    {
        get
        {
            if (m_ParentModel.IsAlive() && m_ParentModel.IsBuilding)
                return null;
            return IsBuilding ? null : Shape;
        }
    }

    bool IsBuilding => BuildsInBackground && m_BuildTask is { IsCompleted: false };

    /// <summary>The shape; waits until it is built. Null if the name is empty, and a stand-in if the model cannot be built.</summary>
    public Shape? Shape
    {
        get
        {
            if (m_Built != null || m_Shape.Length == 0)
                return m_Built;
            StartBuilding();
            try
            {
                return m_Built = m_BuildTask!.GetAwaiter().GetResult();
            }
            catch (Exception e)
            {
                Log.Error(e, this);
                return m_Built = ModelLibrary.Current.StandIn;
            }
        }
    }

    void StartBuilding()
    {
        if (m_Shape.Length > 0)
            m_BuildTask ??= ModelLibrary.Current.Get(m_Shape, Palette, m_Level);
    }

    protected internal override void OnCreated() => AddAnimatorIfNeeded();

    /// <summary>Adds an Animator if the model has motions.</summary>
    void AddAnimatorIfNeeded()
    {
        if (Motions != null)
            Owner.GetOrAdd<Animator>();
    }

    /// <summary>Known before the shape is built, so that a new model can start a motion at once. Null if it has none.</summary>
    internal Motions? Motions =>
        m_Shape.Length == 0 ? null : Motions.For([m_Shape, .. ModelLibrary.Current.Kinds(m_Shape, Palette)]);

    protected internal override void OnEnabled()
    {
        s_Shown.Add(this);
        m_ParentModel = m_Holder.Length > 0 ? Owner.Parent?.Above<Model>() : null;
        if (m_Palette.Length == 0 && m_Built != null)
            ResetShape();
        StartBuilding();
    }

    protected internal override void OnDisabled() => s_Shown.Remove(this);

    /// <summary>The animated pose; null if the model is not animated.</summary>
    public Stance? Stance => (m_Animator = m_Animator.OrNone() ?? Get<Animator>())?.Stance;

    /// <summary>The transform from model space to world space.</summary>
    public Matrix4x4 ToWorld
    {
        get
        {
            if (Shape is not { } shape)
                return Matrix4x4.Identity;
            Matrix4x4 own = shape.Placement * Matrix4x4.CreateScale(m_Size);
            if (!m_ParentModel.IsAlive() || m_ParentModel.Shape is not { } parentShape)
                return own * Owner.WorldMatrix;
            int part = parentShape.IndexOf(m_Holder);
            Matrix4x4 held = part >= 0 ? m_ParentModel.PartTransform(part) : Matrix4x4.Identity;
            // An accessory is authored in its parent's model space, so it uses the parent's transform.
            return Matrix4x4.CreateScale(m_Size) * Owner.LocalMatrix * held * m_ParentModel.ToWorld;
        }
    }

    /// <summary>The distance along a ray to the model, or null if the ray misses it by more than a_Reach.</summary>
    public float? Hit(Ray a_Ray, float a_Reach = 0)
    {
        if (Shape is not { } shape || !Matrix4x4.Invert(ToWorld, out Matrix4x4 toModel))
            return null;
        Vector3 from = Vector3.Transform(a_Ray.From, toModel);
        Vector3 direction = Vector3.TransformNormal(a_Ray.Direction, toModel);
        float size = direction.Length();
        return shape.Hit(from, direction / size, a_Reach * size) / size;
    }

    /// <summary>The world-space bounding box of the rest pose.</summary>
    public (Vector3 Low, Vector3 High) Bounds
    {
        get
        {
            if (Shape is not { } shape)
                return (Owner.Position, Owner.Position);
            Matrix4x4 world = ToWorld;
            Vector3 low = new(float.MaxValue),
                high = new(float.MinValue);
            for (int i = 0; i < 8; i++)
            {
                Vector3 corner = Vector3.Transform(
                    new(
                        (i & 1) == 0 ? shape.Low.X : shape.High.X,
                        (i & 2) == 0 ? shape.Low.Y : shape.High.Y,
                        (i & 4) == 0 ? shape.Low.Z : shape.High.Z
                    ),
                    world
                );
                low = Vector3.Min(low, corner);
                high = Vector3.Max(high, corner);
            }
            return (low, high);
        }
    }
}
