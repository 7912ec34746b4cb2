using System.Numerics;

namespace Pobbles.Engine;

/// <summary>A ray with an origin and a normalised direction.</summary>
public readonly record struct Ray(Vector3 From, Vector3 Direction)
{
    public Vector3 At(float a_Distance) => From + Direction * a_Distance;
}
