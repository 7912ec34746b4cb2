using System.Numerics;

namespace Pobbles.Engine;

/// <summary>Shows a model at its object's place. One unit is half the width of a creature; a name's text lies in assets/Models.</summary>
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
    Task<Shape>? m_Building;
    Shape? m_Built;
    Animator? m_Animator;
    Model? m_Bearer;

    /// <summary>All models that are to be seen, in order of their appearance.</summary>
    public static IReadOnlyList<Model> Shown => s_Shown;

    /// <summary>The colours of models that name no palette of their own: those of the island.</summary>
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

    /// <summary>On top of the object's scale.</summary>
    public float Size
    {
        get => m_Size;
        set => m_Size = value;
    }

    /// <summary>Accessories follow this part of the model above them; their place is relative to its middle.</summary>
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
        Forget();
        if (IsLive)
            Prepare();
        if (IsCreated)
            Stir();
    }

    void Forget()
    {
        m_Building = null;
        m_Built = null;
    }

    /// <summary>The built model; none while there is no name, or no model of that name.</summary>
    public Shape? Shape
    {
        get
        {
            if (m_Built != null || m_Shape.Length == 0)
                return m_Built;
            Prepare();
            try
            {
                return m_Built = m_Building!.GetAwaiter().GetResult();
            }
            catch (Exception e)
            {
                Log.Error(e, this);
                m_Shape = "";
                return null;
            }
        }
    }

    void Prepare()
    {
        if (m_Shape.Length > 0)
            m_Building ??= ModelLibrary.Current.Get(m_Shape, Palette, m_Level);
    }

    protected internal override void OnCreated() => Stir();

    /// <summary>Things that move by themselves do so without being told.</summary>
    void Stir()
    {
        if (m_Shape.Length > 0 && Motions.For([m_Shape, .. ModelLibrary.Current.Kinds(m_Shape, Palette)]) != null)
            Owner.GetOrAdd<Animator>();
    }

    protected internal override void OnEnabled()
    {
        s_Shown.Add(this);
        m_Bearer = m_Holder.Length > 0 ? Owner.Parent?.Above<Model>() : null;
        if (m_Palette.Length == 0 && m_Built != null)
            Forget();
        Prepare();
    }

    protected internal override void OnDisabled() => s_Shown.Remove(this);

    /// <summary>How the animation holds the parts; none when the model rests.</summary>
    public Stance? Stance => (m_Animator = m_Animator.OrNone() ?? Get<Animator>())?.Stance;

    /// <summary>From the space in which the model is written to the world.</summary>
    public Matrix4x4 ToWorld
    {
        get
        {
            if (Shape is not { } shape)
                return Matrix4x4.Identity;
            Matrix4x4 own = shape.Placement * Matrix4x4.CreateScale(m_Size);
            if (!m_Bearer.IsAlive() || m_Bearer.Shape is not { } bearer)
                return own * Owner.WorldMatrix;
            int part = bearer.Parts.ToList().FindIndex(p => p.Name == m_Holder);
            Matrix4x4 held = part >= 0 && m_Bearer.Stance is { } pose ? pose.Parts[part] : Matrix4x4.Identity;
            // Both are written alike, so the accessory takes its bearer's way into the world.
            return Matrix4x4.CreateScale(m_Size) * Owner.LocalMatrix * held * m_Bearer.ToWorld;
        }
    }

    /// <summary>How far along a ray the model is met; none when the ray passes by further than the reach.</summary>
    public float? Hit(Ray a_Ray, float a_Reach = 0)
    {
        if (Shape is not { } shape || !Matrix4x4.Invert(ToWorld, out Matrix4x4 back))
            return null;
        Vector3 from = Vector3.Transform(a_Ray.From, back);
        Vector3 direction = Vector3.TransformNormal(a_Ray.Direction, back);
        float size = direction.Length();
        return shape.Hit(from, direction / size, a_Reach * size) / size;
    }

    /// <summary>The box round the model at rest, in the world.</summary>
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
                (low, high) = (Vector3.Min(low, corner), Vector3.Max(high, corner));
            }
            return (low, high);
        }
    }
}
