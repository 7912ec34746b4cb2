using System.Numerics;

namespace Pobbles.Engine;

/// <summary>The drawing state that an element inherits from its parent: transform, opacity, brightness and clip area.</summary>
public struct Pose
{
    /// <summary>Canvas units to pixels from the upper left of the window.</summary>
    public Matrix3x2 ToPixels;
    public float Alpha,
        Shade;

    /// <summary>
    /// Pixels per canvas unit for rasterising sprites. Ignores scaling in progress, so animations reuse cached sprites.
    /// </summary>
    public float Sharpness;

    /// <summary>True if nothing is moving or rotated, so that edges can snap to whole pixels.</summary>
    public bool Still;
    public Area Clip;

    /// <summary>Whether the transform has no rotation or mirroring.</summary>
    public readonly bool Straight => ToPixels is { M12: 0, M21: 0, M11: > 0, M22: > 0 };

    public readonly Vector2 Map(float a_X, float a_Y) => Vector2.Transform(new(a_X, a_Y), ToPixels);

    /// <summary>Converts an area to pixels. Valid only without rotation.</summary>
    public readonly Area Map(in Area a_Area)
    {
        Vector2 from = Map(a_Area.X, a_Area.Y),
            to = Map(a_Area.Right, a_Area.Bottom);
        return new(MathF.Min(from.X, to.X), MathF.Min(from.Y, to.Y), MathF.Abs(to.X - from.X), MathF.Abs(to.Y - from.Y));
    }

    internal static Pose Window(int a_Width, int a_Height) =>
        new()
        {
            ToPixels = Matrix3x2.CreateScale(Interface.Scale),
            Sharpness = Interface.Scale,
            Alpha = 1,
            Shade = 1,
            Still = true,
            Clip = new(0, 0, a_Width, a_Height),
        };
}
