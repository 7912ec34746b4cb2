using System.Numerics;

namespace Pobbles.Engine;

/// <summary>Moves its object by a velocity and applies gravity until it lands on a collider or the ground.</summary>
public sealed class FallingBody : Component
{
    /// <summary>A floor up to this far above the object still counts, so that it cannot fall through between two steps.</summary>
    const float STEP_HEIGHT = .5f;

    [Authored]
    float m_Gravity = 9.81f;

    /// <summary>Space-separated layers that it can land on, besides the island; empty means all.</summary>
    [Authored]
    string m_Floors = "";

    [Authored]
    bool m_Frozen;

    /// <summary>Suspends all movement while set.</summary>
    public bool Frozen
    {
        get => m_Frozen;
        set => m_Frozen = value;
    }

    public Vector3 Velocity { get; set; }

    /// <summary>True if it stood on something in the last fixed step.</summary>
    public bool IsResting { get; private set; }

    protected internal override void OnFixedStep()
    {
        if (m_Frozen)
            return;
        Vector3 velocity = Velocity - Vector3.UnitY * (m_Gravity * Clock.FIXED_STEP);
        Vector3 from = Owner.Position,
            to = from + velocity * Clock.FIXED_STEP;
        float? floor = velocity.Y > 0 ? null : Floor(from, to);
        IsResting = floor != null;
        if (floor is float height)
        {
            to.Y = height;
            velocity.Y = 0;
        }
        Velocity = velocity;
        Owner.Position = to;
    }

    /// <summary>The height of the floor that this move would reach, or null.</summary>
    float? Floor(Vector3 a_From, Vector3 a_To)
    {
        Vector3 above = new(a_To.X, a_From.Y + STEP_HEIGHT, a_To.Z);
        foreach (RayHit hit in Physics.RayCastAll(new(above, -Vector3.UnitY), above.Y - a_To.Y, m_Floors))
        {
            if (hit.Distance > 0 && !IsOwn(hit.Collider.Owner))
                return hit.Point.Y;
        }
        float? groundHeight = Ground.Current?.Height(a_To.X, a_To.Z);
        return groundHeight >= a_To.Y ? groundHeight : null;
    }

    bool IsOwn(SceneObject? a_Object)
    {
        while (a_Object != null && a_Object != Owner)
            a_Object = a_Object.Parent;
        return a_Object != null;
    }
}
