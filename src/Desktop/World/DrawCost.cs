namespace Pobbles.Desktop;

/// <summary>What frames have cost since the program started, for the benchmarks.</summary>
public static class DrawCost
{
    /// <summary>The time spent in logic and layout, without drawing.</summary>
    public static TimeSpan LogicTime { get; internal set; }
    public static long Triangles { get; internal set; }
    public static long Calls { get; internal set; }

    /// <summary>The size of the meshes that are in GPU memory now.</summary>
    public static long MeshBytes { get; internal set; }
}
