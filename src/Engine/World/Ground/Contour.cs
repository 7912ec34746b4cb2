using System.Numerics;

namespace Pobbles.Engine;

/// <summary>A closed outline on the ground. Its segments are indexed by z, so that a query tests only a few of them.</summary>
public sealed class Contour
{
    const float BAND_DEPTH = 1;

    /// <summary>For each band of z, from <see cref="Min"/> upwards, the segments that reach into it.</summary>
    readonly (Vector2 From, Vector2 To)[][] m_Bands;

    public Contour(Vector2[] a_Points)
    {
        Points = a_Points;
        Min = a_Points.Aggregate(Vector2.Min);
        Max = a_Points.Aggregate(Vector2.Max);
        List<(Vector2, Vector2)>[] bands =
        [
            .. Enumerable.Range(0, BandAt(Max.Y) + 1).Select(_ => new List<(Vector2, Vector2)>()),
        ];
        for (int i = 0; i < a_Points.Length; i++)
        {
            Vector2 from = a_Points[i];
            Vector2 to = a_Points[(i + 1) % a_Points.Length];
            for (int band = BandAt(MathF.Min(from.Y, to.Y)); band <= BandAt(MathF.Max(from.Y, to.Y)); band++)
                bands[band].Add((from, to));
        }
        m_Bands = [.. bands.Select(a_Band => a_Band.ToArray())];
    }

    /// <summary>Counterclockwise, as (x, z).</summary>
    public Vector2[] Points { get; }

    /// <summary>The corners of the bounding box.</summary>
    public Vector2 Min { get; }
    public Vector2 Max { get; }

    public bool Contains(Vector2 a_Place)
    {
        if (!IsInBounds(a_Place, 0))
            return false;
        bool inside = false;
        foreach ((Vector2 from, Vector2 to) in m_Bands[BandAt(a_Place.Y)])
        {
            bool crossesRow = from.Y > a_Place.Y != to.Y > a_Place.Y;
            if (crossesRow && a_Place.X < float.Lerp(from.X, to.X, (a_Place.Y - from.Y) / (to.Y - from.Y)))
                inside = !inside;
        }
        return inside;
    }

    /// <summary>Whether the outline itself passes within a distance of the place, on either side.</summary>
    public bool PassesNear(Vector2 a_Place, float a_Distance)
    {
        if (!IsInBounds(a_Place, a_Distance))
            return false;
        int last = Math.Min(m_Bands.Length - 1, BandAt(a_Place.Y + a_Distance));
        for (int band = Math.Max(0, BandAt(a_Place.Y - a_Distance)); band <= last; band++)
        {
            foreach ((Vector2 from, Vector2 to) in m_Bands[band])
            {
                if (IsNearSegment(a_Place, from, to, a_Distance))
                    return true;
            }
        }
        return false;
    }

    /// <summary>Whether the place is inside, or outside by less than the margin.</summary>
    public bool Covers(Vector2 a_Place, float a_Margin) => Contains(a_Place) || PassesNear(a_Place, a_Margin);

    internal static bool IsNearSegment(Vector2 a_Place, Vector2 a_From, Vector2 a_To, float a_Distance)
    {
        Vector2 segment = a_To - a_From;
        float along = Math.Clamp(Vector2.Dot(a_Place - a_From, segment) / segment.LengthSquared(), 0, 1);
        return Vector2.DistanceSquared(a_Place, a_From + segment * along) < a_Distance * a_Distance;
    }

    bool IsInBounds(Vector2 a_Place, float a_Margin) =>
        a_Place == Vector2.Clamp(a_Place, Min - new Vector2(a_Margin), Max + new Vector2(a_Margin));

    int BandAt(float a_Z) => (int)((a_Z - Min.Y) / BAND_DEPTH);
}
