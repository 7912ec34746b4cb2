using System.Numerics;

namespace Pobbles.Engine;

/// <summary>
/// An oriented box in world space, given by three half axes and inflated by a radius. With zero axes it is a sphere.
/// </summary>
internal readonly record struct Solid3(Vector3 Centre, Vector3 Right, Vector3 Up, Vector3 Ahead, float Radius)
{
    const float EPSILON = 1e-6f;

    bool IsSphere => Right == default && Up == default && Ahead == default;

    /// <summary>Overlap test. Two boxes are tested with the separating axis theorem.</summary>
    public bool Touches(Solid3 a_Other)
    {
        if (IsSphere)
            return (a_Other.Nearest(Centre) - Centre).LengthSquared() <= (Radius + a_Other.Radius) * (Radius + a_Other.Radius);
        if (a_Other.IsSphere)
            return a_Other.Touches(this);
        ReadOnlySpan<Vector3> mine = [Right, Up, Ahead],
            others = [a_Other.Right, a_Other.Up, a_Other.Ahead];
        Vector3 apart = a_Other.Centre - Centre;
        foreach (Vector3 axis in mine)
        {
            if (Separates(axis, apart, a_Other))
                return false;
            foreach (Vector3 other in others)
            {
                if (Separates(Vector3.Cross(axis, other), apart, a_Other))
                    return false;
            }
        }
        foreach (Vector3 axis in others)
        {
            if (Separates(axis, apart, a_Other))
                return false;
        }
        return true;
    }

    bool Separates(Vector3 a_Axis, Vector3 a_Apart, Solid3 a_Other) =>
        a_Axis.LengthSquared() > EPSILON
        && MathF.Abs(Vector3.Dot(a_Axis, a_Apart))
            > ProjectedExtent(a_Axis) + a_Other.ProjectedExtent(a_Axis) + (Radius + a_Other.Radius) * a_Axis.Length();

    float ProjectedExtent(Vector3 a_Axis) =>
        MathF.Abs(Vector3.Dot(a_Axis, Right)) + MathF.Abs(Vector3.Dot(a_Axis, Up)) + MathF.Abs(Vector3.Dot(a_Axis, Ahead));

    /// <summary>The point of the box, ignoring the radius, that is nearest to a position.</summary>
    public Vector3 Nearest(Vector3 a_Position)
    {
        Vector3 offset = a_Position - Centre,
            nearest = Centre;
        foreach (Vector3 axis in (ReadOnlySpan<Vector3>)[Right, Up, Ahead])
        {
            float length = axis.LengthSquared();
            if (length > 0)
                nearest += axis * Math.Clamp(Vector3.Dot(offset, axis) / length, -1, 1);
        }
        return nearest;
    }

    /// <summary>
    /// Casts a sphere along a ray and returns the distance and surface normal of the first contact. Null on a miss; distance 0 if
    /// it overlaps at the start. The box is inflated with sharp corners, so hits near them come slightly early.
    /// </summary>
    public (float Distance, Vector3 Normal)? Hit(Ray a_Ray, float a_Radius)
    {
        float radius = Radius + a_Radius;
        Vector3 offset = a_Ray.From - Centre;
        if (IsSphere)
        {
            float ahead = Vector3.Dot(offset, a_Ray.Direction),
                rest = offset.LengthSquared() - radius * radius,
                root = ahead * ahead - rest;
            if (rest <= 0)
                return (0, -a_Ray.Direction);
            if (root < 0 || ahead > 0)
                return null;
            float distance = -ahead - MathF.Sqrt(root);
            return (distance, Vector3.Normalize(offset + a_Ray.Direction * distance));
        }
        float enter = 0,
            leave = float.PositiveInfinity;
        Vector3 normal = -a_Ray.Direction;
        foreach (Vector3 axis in (ReadOnlySpan<Vector3>)[Right, Up, Ahead])
        {
            float half = axis.Length();
            if (half == 0)
                return null;
            Vector3 unit = axis / half;
            float at = Vector3.Dot(offset, unit),
                speed = Vector3.Dot(a_Ray.Direction, unit),
                wall = half + radius;
            if (MathF.Abs(speed) < EPSILON)
            {
                if (MathF.Abs(at) > wall)
                    return null;
                continue;
            }
            float side = -MathF.Sign(speed),
                near = (side * wall - at) / speed;
            if (near > enter)
            {
                enter = near;
                normal = unit * side;
            }
            leave = MathF.Min(leave, (-side * wall - at) / speed);
        }
        return enter <= leave ? (enter, normal) : null;
    }
}
