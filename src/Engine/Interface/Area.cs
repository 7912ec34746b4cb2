using System.Numerics;

namespace Pobbles.Engine;

/// <summary>A rectangle in canvas units, with the origin at the window's top left and y down.</summary>
public readonly record struct Area(float X, float Y, float Width, float Height)
{
    public float Right => X + Width;
    public float Bottom => Y + Height;
    public Vector2 Centre => new(X + Width / 2, Y + Height / 2);

    /// <summary>Whether the area contains the point, after enlarging it about its centre to a minimum width and height.</summary>
    public bool Has(Vector2 a_Point, float a_Least = 0) => Has(a_Point, a_Least, a_Least);

    internal bool Has(Vector2 a_Point, float a_LeastWidth, float a_LeastHeight)
    {
        float x = MathF.Max(0, (a_LeastWidth - Width) / 2),
            y = MathF.Max(0, (a_LeastHeight - Height) / 2);
        return a_Point.X >= X - x && a_Point.X < Right + x && a_Point.Y >= Y - y && a_Point.Y < Bottom + y;
    }

    /// <summary>The intersection of the two areas.</summary>
    public Area Cut(in Area a_Other)
    {
        float x = MathF.Max(X, a_Other.X),
            y = MathF.Max(Y, a_Other.Y);
        return new(x, y, MathF.Max(0, MathF.Min(Right, a_Other.Right) - x), MathF.Max(0, MathF.Min(Bottom, a_Other.Bottom) - y));
    }

    public Area Without(in Edges a_Edges) =>
        new(X + a_Edges.Left, Y + a_Edges.Top, Width - a_Edges.Left - a_Edges.Right, Height - a_Edges.Top - a_Edges.Bottom);
}

/// <summary>Insets from the four sides of a rectangle.</summary>
public readonly record struct Edges(float Left, float Top, float Right, float Bottom);
