using System.Numerics;

namespace Pobbles.Engine;

/// <summary>A shape in the world: a box with three half axes and round edges of a radius. Without axes it is a sphere.</summary>
internal readonly record struct Solid3(Vector3 Centre, Vector3 Right, Vector3 Up, Vector3 Ahead, float Radius)
{
    const float THIN = 1e-6f;

    bool IsSphere => Right == default && Up == default && Ahead == default;

    /// <summary>Two shapes touch unless a plane fits between them; for boxes it lies along a face of one or along an edge of both.</summary>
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
        a_Axis.LengthSquared() > THIN
        && MathF.Abs(Vector3.Dot(a_Axis, a_Apart))
            > Reach(a_Axis) + a_Other.Reach(a_Axis) + (Radius + a_Other.Radius) * a_Axis.Length();

    float Reach(Vector3 a_Axis) =>
        MathF.Abs(Vector3.Dot(a_Axis, Right)) + MathF.Abs(Vector3.Dot(a_Axis, Up)) + MathF.Abs(Vector3.Dot(a_Axis, Ahead));

    /// <summary>The point of the shape, without its round edge, that lies nearest to a place.</summary>
    public Vector3 Nearest(Vector3 a_Place)
    {
        Vector3 way = a_Place - Centre,
            nearest = Centre;
        foreach (Vector3 axis in (ReadOnlySpan<Vector3>)[Right, Up, Ahead])
        {
            float length = axis.LengthSquared();
            if (length > 0)
                nearest += axis * Math.Clamp(Vector3.Dot(way, axis) / length, -1, 1);
        }
        return nearest;
    }

    /// <summary>
    /// Where a ball that flies along a line first touches the shape: at what distance, and the way out of the surface there. Null when it does not,
    /// 0 when it already touches. Corners count as if they were a little larger.
    /// </summary>
    public (float Distance, Vector3 Normal)? Hit(Ray a_Ray, float a_Radius)
    {
        float radius = Radius + a_Radius;
        Vector3 way = a_Ray.From - Centre;
        if (IsSphere)
        {
            float ahead = Vector3.Dot(way, a_Ray.Direction),
                rest = way.LengthSquared() - radius * radius,
                root = ahead * ahead - rest;
            if (rest <= 0)
                return (0, -a_Ray.Direction);
            if (root < 0 || ahead > 0)
                return null;
            float distance = -ahead - MathF.Sqrt(root);
            return (distance, Vector3.Normalize(way + a_Ray.Direction * distance));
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
            float at = Vector3.Dot(way, unit),
                speed = Vector3.Dot(a_Ray.Direction, unit),
                wall = half + radius;
            if (MathF.Abs(speed) < THIN)
            {
                if (MathF.Abs(at) > wall)
                    return null;
                continue;
            }
            float side = -MathF.Sign(speed),
                near = (side * wall - at) / speed;
            if (near > enter)
                (enter, normal) = (near, unit * side);
            leave = MathF.Min(leave, (-side * wall - at) / speed);
        }
        return enter <= leave ? (enter, normal) : null;
    }
}
