using System.Numerics;

namespace Pobbles.Engine;

public enum MovementKind
{
    Turns,
    Sways,
    Bobs,
    Flickers,
}

/// <summary>An endless movement of one part of a model, such as a wheel or a flag. It depends only on the time.</summary>
/// <param name="Amount">Degrees for swaying, units for bobbing, a share of the height for flickering.</param>
/// <param name="Seconds">The length of one cycle. A negative length reverses the direction.</param>
public sealed record PartMovement(MovementKind Kind, Vector3 Axis, float Amount, float Seconds)
{
    /// <summary>The same movement for a part that is mirrored in x.</summary>
    internal PartMovement Mirrored => this with { Axis = Axis * new Vector3(1, -1, -1) };

    /// <summary>The same movement for a part that is rotated, and scaled by a_Size.</summary>
    internal PartMovement Transformed(in Matrix4x4 a_By, float a_Size) =>
        this with
        {
            Axis = Vector3.Normalize(Vector3.TransformNormal(Axis, a_By)),
            Amount = Kind == MovementKind.Bobs ? Amount * a_Size : Amount,
        };

    /// <summary>The part's transform at a time, relative to its pivot.</summary>
    public Matrix4x4 At(double a_Time)
    {
        float angle = (float)(a_Time / Seconds % 1) * MathF.Tau;
        float wave = Amount * MathF.Sin(angle);
        return Kind switch
        {
            MovementKind.Turns => Matrix4x4.CreateFromAxisAngle(Axis, angle),
            MovementKind.Sways => Matrix4x4.CreateFromAxisAngle(Axis, float.DegreesToRadians(wave)),
            MovementKind.Bobs => Matrix4x4.CreateTranslation(0, wave, 0),
            _ => Matrix4x4.CreateScale(1 - wave / 2, 1 + wave, 1 - wave / 2),
        };
    }
}

/// <summary>A place in model space from which puffs of smoke rise.</summary>
public readonly record struct Chimney(Vector3 Place, float Size)
{
    /// <summary>The model of one puff.</summary>
    public const string PUFF = "Puff";
    public const int PUFFS = 4;
    const float SECONDS = 3.2f;

    /// <summary>The position and size of one of the puffs, which rise, drift, swell and vanish in turn.</summary>
    public (Vector3 Place, float Size) Puff(int a_Index, double a_Time)
    {
        float age = (float)((a_Time / SECONDS + a_Index / (double)PUFFS) % 1);
        float drift = .7f * age * age + .12f * age * MathF.Sin(a_Index * 2.4f + age * 5);
        float size = (.45f + .75f * age) * MathF.Min(1, age * 8) * MathF.Min(1, (1 - age) * 3);
        return (Place + new Vector3(drift, age * 3, 0) * Size, size * Size);
    }
}
