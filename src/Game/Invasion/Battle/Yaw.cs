using System.Numerics;

namespace Pobbles.Game;

/// <summary>Headings about the vertical axis, in degrees. 0 is along +z and 90 along +x.</summary>
static class Yaw
{
    public static float Of(Vector3 a_Direction) => float.RadiansToDegrees(MathF.Atan2(a_Direction.X, a_Direction.Z));

    public static Quaternion Rotation(float a_Yaw) =>
        Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(a_Yaw));

    public static Vector3 Direction(float a_Yaw) => Vector3.Transform(Vector3.UnitZ, Rotation(a_Yaw));

    /// <summary>The smaller angle between two headings, from 0 to 180.</summary>
    public static float Between(float a_From, float a_To) => MathF.Abs(MathF.IEEERemainder(a_To - a_From, 360));

    /// <summary>Turns the shorter way, by at most a step.</summary>
    public static float Towards(float a_From, float a_To, float a_Step) =>
        a_From + Math.Clamp(MathF.IEEERemainder(a_To - a_From, 360), -a_Step, a_Step);
}
