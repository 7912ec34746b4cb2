using System.Numerics;

namespace Pobbles.Engine;

/// <summary>A line from a point; the direction has the length 1.</summary>
public readonly record struct Ray(Vector3 From, Vector3 Direction)
{
    public Vector3 At(float a_Distance) => From + Direction * a_Distance;
}
