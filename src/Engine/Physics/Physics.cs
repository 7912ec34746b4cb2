using System.Numerics;

namespace Pobbles.Engine;

/// <summary>The result of a ray or sphere cast. Distance is measured from the ray's origin.</summary>
public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance);

/// <summary>
/// Ray casts and overlap queries against all enabled colliders. Layer lists are space-separated; empty means all.
/// </summary>
public static class Physics
{
    static readonly List<Collider> s_All = [];

    internal static void Add(Collider a_Collider) => s_All.Add(a_Collider);

    internal static void Remove(Collider a_Collider) => s_All.Remove(a_Collider);

    /// <summary>The nearest hit, or null. A collider that contains the ray's origin is hit at distance 0.</summary>
    public static RayHit? RayCast(Ray a_Ray, float a_Length = float.PositiveInfinity, string a_Layers = "") =>
        SphereCast(a_Ray, 0, a_Length, a_Layers);

    /// <summary>All hits, nearest first.</summary>
    public static List<RayHit> RayCastAll(Ray a_Ray, float a_Length = float.PositiveInfinity, string a_Layers = "") =>
        SphereCastAll(a_Ray, 0, a_Length, a_Layers);

    /// <summary>The nearest hit of a sphere that moves along the ray, or null.</summary>
    public static RayHit? SphereCast(Ray a_Ray, float a_Radius, float a_Length, string a_Layers = "")
    {
        RayHit? first = null;
        foreach (Collider collider in s_All)
        {
            if (!Layers.Holds(a_Layers, collider.Owner.Layer))
                continue;
            if (Hit(collider, a_Ray, a_Radius, first?.Distance ?? a_Length) is RayHit hit)
                first = hit;
        }
        return first;
    }

    /// <summary>All hits of a sphere that moves along the ray, nearest first.</summary>
    public static List<RayHit> SphereCastAll(Ray a_Ray, float a_Radius, float a_Length, string a_Layers = "")
    {
        List<RayHit> hits = [];
        foreach (Collider collider in s_All)
        {
            if (Layers.Holds(a_Layers, collider.Owner.Layer) && Hit(collider, a_Ray, a_Radius, a_Length) is RayHit hit)
                hits.Add(hit);
        }
        hits.Sort((a, b) => a.Distance.CompareTo(b.Distance));
        return hits;
    }

    /// <summary>All colliders that overlap a sphere, in the order in which they were enabled.</summary>
    public static List<Collider> Overlap(Vector3 a_Centre, float a_Radius, string a_Layers = "")
    {
        Solid3 sphere = new(a_Centre, default, default, default, a_Radius);
        return s_All.FindAll(c => Layers.Holds(a_Layers, c.Owner.Layer) && sphere.Touches(c.Shape));
    }

    /// <summary>Casts a ray against this collider only.</summary>
    public static RayHit? RayCast(this Collider a_Collider, Ray a_Ray, float a_Length = float.PositiveInfinity) =>
        a_Collider.EnabledAndActive ? Hit(a_Collider, a_Ray, 0, a_Length) : null;

    static RayHit? Hit(Collider a_Collider, Ray a_Ray, float a_Radius, float a_Length)
    {
        if (a_Collider.Shape.Hit(a_Ray, a_Radius) is not var (distance, normal) || distance > a_Length)
            return null;
        return new(a_Collider, a_Ray.At(distance) - normal * a_Radius, normal, distance);
    }

    /// <summary>Raises Entered and Left on the colliders that have subscribers.</summary>
    internal static void FixedStep()
    {
        foreach (Collider collider in s_All.FindAll(static c => c.IsWatching))
        {
            if (collider.EnabledAndActive)
                Guard.Run(() => collider.Watch(s_All), collider);
        }
    }
}
