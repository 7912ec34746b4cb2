using System.Numerics;

namespace Pobbles.Engine;

/// <summary>
/// Matte lighting with a warm sun from the upper left front and cool shadows. The model shader uses the same formula.
/// </summary>
public static class Shading
{
    /// <summary>The direction towards the sun, for a camera that looks along +Z.</summary>
    public static readonly Vector3 SUN = new(-.588f, .750f, -.304f);

    const float LOW = -.85f,
        HIGH = .36f;
    static readonly Vector3 s_Cool = new(.90f, .84f, .93f),
        s_Warm = new(1.03f, 1.01f, .95f),
        s_Cream = new(1, .97f, .88f);

    /// <summary>Darkens (negative amount) or lightens a colour without greying it.</summary>
    static Vector3 Adjust(Vector3 a_Colour, float a_By) => a_Colour * (Vector3.One + a_By * (Vector3.One - a_Colour));

    public static Vector3 Darker(Vector3 a_Colour, float a_By) =>
        Vector3.Lerp(a_Colour, Adjust(a_Colour, LOW) * s_Cool, a_By * 2);

    public static Vector3 Lighter(Vector3 a_Colour, float a_By) => Vector3.Lerp(a_Colour, new(1, .97f, .85f), a_By);

    /// <summary>The lit colour of an unoccluded surface.</summary>
    public static Vector3 Lit(Vector3 a_Colour, Vector3 a_Normal)
    {
        float light = Vector3.Dot(a_Normal, SUN) * .5f + .5f;
        light *= MathF.Sqrt(light);
        Vector3 lit = Adjust(a_Colour, LOW + (HIGH - LOW) * light) * Vector3.Lerp(s_Cool, s_Warm, light);
        return Vector3.Lerp(lit, s_Cream, .20f * light * light * MathF.Max(a_Colour.X, MathF.Max(a_Colour.Y, a_Colour.Z)));
    }

    /// <summary>Shades a ground colour for a slope. Level ground keeps the colour unchanged.</summary>
    public static Vector3 Slope(Vector3 a_Colour, Vector3 a_Normal) =>
        a_Colour * Lit(a_Colour, a_Normal) / Lit(a_Colour, Vector3.UnitY);
}
