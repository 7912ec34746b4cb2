using System.Numerics;

namespace Pobbles.Game;

/// <summary>An inclusive range of floats, set in scenes and templates.</summary>
public record struct Constraint_Float(float Min, float Max)
{
    public readonly float RandomValue => Chance.Between(Min, Max);

    public readonly float Clamp(float a_Value) => Math.Clamp(a_Value, Min, Max);

    public readonly bool Contains(float a_Value) => a_Value >= Min && a_Value <= Max;
}

/// <summary>An inclusive range of integers.</summary>
public record struct Constraint_Int(int Min, int Max)
{
    public readonly int RandomValueInclusive => Chance.Closed(Min, Max);

    public readonly int Clamp(int a_Value) => Math.Clamp(a_Value, Min, Max);

    public readonly bool Contains(int a_Value) => a_Value >= Min && a_Value <= Max;
}

/// <summary>An axis-aligned box.</summary>
public record struct Constraint_Vector3(Vector3 Min, Vector3 Max)
{
    /// <summary>A random point on the diagonal from Min to Max.</summary>
    public readonly Vector3 RandomValue => Min + Chance.Share() * (Max - Min);

    public readonly Vector3 Clamp(Vector3 a_Value) => Vector3.Clamp(a_Value, Min, Max);

    public readonly bool Contains(Vector3 a_Value) => a_Value == Clamp(a_Value);
}

/// <summary>A column and row of the building grid, or a size in columns and rows. (-1, -1) means unset.</summary>
public readonly record struct Coordinate_Int(int x, int y)
{
    public Coordinate_Int()
        : this(-1, -1) { }

    public bool DataIsSet => x != -1 || y != -1;
}
