using System.Numerics;

namespace Pobbles.Engine;

/// <summary>
/// A shape for ray casts and overlap tests, usable as soon as it is enabled. It follows its object's transform.
/// </summary>
public abstract class Collider : Component
{
    [Authored]
    Vector3 m_Centre;

    /// <summary>
    /// Space-separated layers whose colliders raise <see cref="Entered"/> and <see cref="Left"/>; empty means all.
    /// </summary>
    [Authored]
    string m_Watches = "";

    readonly List<Collider> m_Inside = [];

    /// <summary>
    /// Raised when another collider starts to overlap this one. Checked each fixed step, only while there are subscribers.
    /// </summary>
    public event Action<Collider>? Entered;

    /// <summary>Raised when another collider stops overlapping this one or is disabled.</summary>
    public event Action<Collider>? Left;

    /// <summary>In local space.</summary>
    public Vector3 Centre
    {
        get => m_Centre;
        set => m_Centre = value;
    }
    public string Watches
    {
        get => m_Watches;
        set => m_Watches = value;
    }

    public Vector3 WorldCentre => Owner.ToWorld(m_Centre);
    internal bool IsWatching => Entered != null || Left != null;

    /// <summary>The box or sphere in world space.</summary>
    internal abstract Solid3 Shape { get; }

    public bool Touches(Collider a_Other) => Shape.Touches(a_Other.Shape);

    protected internal override void OnEnabled() => Physics.Add(this);

    protected internal override void OnDisabled()
    {
        Physics.Remove(this);
        m_Inside.Clear();
    }

    internal void Watch(IReadOnlyList<Collider> a_All)
    {
        for (int i = m_Inside.Count - 1; i >= 0; i--)
        {
            Collider other = m_Inside[i];
            if (other.EnabledAndActive && Touches(other))
                continue;
            m_Inside.RemoveAt(i);
            if (other.IsAlive())
                Left.Raise(other);
        }
        // A handler may create or destroy colliders, including this one.
        foreach (Collider other in Touching(a_All))
        {
            if (!EnabledAndActive)
                return;
            if (!other.EnabledAndActive)
                continue;
            m_Inside.Add(other);
            Entered.Raise(other);
        }
    }

    List<Collider> Touching(IReadOnlyList<Collider> a_All)
    {
        List<Collider> found = [];
        Solid3 shape = Shape;
        foreach (Collider other in a_All)
        {
            if (other.Owner == Owner || !Layers.Holds(m_Watches, other.Owner.Layer))
                continue;
            if (!m_Inside.Contains(other) && shape.Touches(other.Shape))
                found.Add(other);
        }
        return found;
    }
}

/// <summary>A box that rotates and scales with its object.</summary>
public sealed class BoxCollider : Collider
{
    [Authored]
    Vector3 m_Size = Vector3.One;

    public Vector3 Size
    {
        get => m_Size;
        set => m_Size = value;
    }

    internal override Solid3 Shape
    {
        get
        {
            Matrix4x4 world = Owner.WorldMatrix;
            Vector3 Axis(Vector3 a_Half) => Vector3.TransformNormal(a_Half, world);
            return new(
                Vector3.Transform(Centre, world),
                Axis(new(m_Size.X / 2, 0, 0)),
                Axis(new(0, m_Size.Y / 2, 0)),
                Axis(new(0, 0, m_Size.Z / 2)),
                0
            );
        }
    }
}

/// <summary>A sphere. Its radius is multiplied by the largest component of the object's scale.</summary>
public sealed class SphereCollider : Collider
{
    [Authored]
    float m_Radius = .5f;

    public float Radius
    {
        get => m_Radius;
        set => m_Radius = value;
    }

    internal override Solid3 Shape
    {
        get
        {
            Vector3 scale = Vector3.Abs(Owner.Scale);
            return new(WorldCentre, default, default, default, m_Radius * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z)));
        }
    }
}
