using System.Numerics;

namespace Pobbles.Engine;

/// <summary>An island as described in assets/Islands. x points right, z away from the viewer; a creature is two units wide.</summary>
public sealed partial class Island
{
    public const string SEA = "Sea",
        PATH = "Path";

    static readonly Lazy<Dictionary<string, Island>> s_All = new(() => Load(Folders.BuiltIn, ModelLibrary.Current));

    readonly List<Terrace> m_Terraces = [];
    readonly List<Lake> m_Lakes = [];
    readonly List<Trail> m_Trails = [];
    readonly List<Patch> m_Patches = [];
    readonly List<Landmark> m_Landmarks = [];
    readonly List<ObstacleSite> m_Obstacles = [];

    public static IReadOnlyDictionary<string, Island> All => s_All.Value;

    public string Name { get; private init; } = "";
    public Palette Palette { get; private init; } = null!;

    /// <summary>From the beach upwards.</summary>
    public IReadOnlyList<Terrace> Terraces => m_Terraces;
    public Contour Coast => m_Terraces[0].Edge;
    public IReadOnlyList<Lake> Lakes => m_Lakes;
    public IReadOnlyList<Trail> Trails => m_Trails;
    public IReadOnlyList<Patch> Patches => m_Patches;
    public IReadOnlyList<Landmark> Landmarks => m_Landmarks;
    public IReadOnlyList<ObstacleSite> Obstacles => m_Obstacles;

    /// <summary>The colour of shadows on a kind of ground; a warm brown without an island.</summary>
    public static Vector3 Shade(Island? a_Island, string a_Kind) =>
        a_Island?.Palette.Colour(a_Kind is "Sand" or PATH ? "SandShade" : "GroundShade") ?? new(.54f, .31f, .18f);

    /// <summary>The height of the ground at a place; 0 at sea.</summary>
    public float Height(Vector2 a_Place) => At(a_Place)?.Height ?? 0;

    /// <summary>The highest terrace at a place; null at sea.</summary>
    public Terrace? At(Vector2 a_Place)
    {
        for (int i = m_Terraces.Count - 1; i >= 0; i--)
        {
            if (m_Terraces[i].Edge.Contains(a_Place))
                return m_Terraces[i];
        }
        return null;
    }

    /// <summary>Whether the place is in a lake, or outside one by less than the margin.</summary>
    public bool IsInLake(Vector2 a_Place, float a_Margin)
    {
        foreach (Lake lake in m_Lakes)
        {
            if (lake.Edge.Covers(a_Place, a_Margin))
                return true;
        }
        return false;
    }
}
