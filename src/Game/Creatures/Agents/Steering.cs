using System.Numerics;

namespace Pobbles.Game;

/// <summary>Vector arithmetic in the horizontal plane.</summary>
static class Steering
{
    /// <summary>The offset from one point to another, ignoring height.</summary>
    public static Vector3 FlatOffsetTo(this Vector3 a_From, Vector3 a_To) => new(a_To.X - a_From.X, 0, a_To.Z - a_From.Z);

    public static float FlatDistanceTo(this Vector3 a_From, Vector3 a_To) => a_From.FlatOffsetTo(a_To).Length();

    /// <summary>A unit vector, or zero if the points coincide.</summary>
    public static Vector3 FlatDirectionTo(this Vector3 a_From, Vector3 a_To)
    {
        Vector3 offset = a_From.FlatOffsetTo(a_To);
        return offset.LengthSquared() < 1e-8f ? Vector3.Zero : Vector3.Normalize(offset);
    }

    /// <summary>In radians about the vertical axis; 0 is along +z.</summary>
    public static float Heading(Vector3 a_Direction) => MathF.Atan2(a_Direction.X, a_Direction.Z);

    public static Vector3 Direction(float a_Heading) => new(MathF.Sin(a_Heading), 0, MathF.Cos(a_Heading));

    public static Vector3 RandomDirection() => Direction(Chance.Between(0, MathF.Tau));
}
