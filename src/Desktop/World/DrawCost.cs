namespace Pobbles.Desktop;

/// <summary>What the world's meshes have cost since the program started, for the benchmarks.</summary>
public static class DrawCost
{
    public static long Triangles { get; internal set; }
    public static long Calls { get; internal set; }

    /// <summary>The size of the meshes that are in GPU memory now.</summary>
    public static long MeshBytes { get; internal set; }
}
