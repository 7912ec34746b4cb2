using System.Numerics;

namespace Pobbles.Engine;

/// <summary>Builds the meshes of the ground and the sea. Lighting is baked into the vertex colours; there are no textures.</summary>
public sealed partial class GroundMeshes
{
    /// <summary>The island width for which the sea's distances are given.</summary>
    const float BASE_WIDTH = 56;

    readonly Palette m_Palette;

    /// <summary>How much the sea is stretched to surround a larger island; at least 1.</summary>
    readonly float m_SeaScale;

    public GroundMeshes(Island a_Island)
    {
        m_Palette = a_Island.Palette;
        m_SeaScale = MathF.Max(1, (a_Island.Coast.Max.X - a_Island.Coast.Min.X) / BASE_WIDTH);
        Terrace coast = a_Island.Terraces[0];
        Batch sea = new(),
            land = new(),
            decals = new(),
            surf = new();
        Water(sea);
        // The shallows are strips, painted from the widest to the narrowest.
        List<Vector2> edge = ToModelSpace(coast.Edge);
        Strip(sea, edge, -.3f, 3.0f, 0, Colour("Shallow1"), 1, .35f);
        Strip(sea, edge, -.3f, 2.0f, 0, Colour("Shallow2"), 1, .12f);
        Strip(sea, edge, -.3f, 1.15f, 0, Colour("Shallow3"), 1, .12f);
        Strip(sea, edge, -.3f, .26f, 0, Vector3.One, 1, .06f);
        Surf(surf, edge);

        Beach(land, edge, coast.Height);
        for (int i = 1; i < a_Island.Terraces.Count; i++)
        {
            Terrace terrace = a_Island.Terraces[i];
            List<Vector2> rim = ToModelSpace(terrace.Edge);
            float below = a_Island
                .Terraces.Take(i)
                .Where(t => t.Edge.Covers(terrace.Edge.Points[0], .5f))
                .Select(t => t.Height)
                .DefaultIfEmpty(0)
                .Max();
            RaisedTerrace(land, rim, below, terrace);
            // Soft shade at the foot of the bank.
            Strip(decals, rim, -.1f, .9f, below + .01f, Colour(below <= coast.Height ? "SandShade" : "GroundShade"), .36f, .9f);
        }

        foreach (Patch patch in a_Island.Patches)
        {
            Disc(
                decals,
                ToModelSpace(patch.Place, a_Island.Height(patch.Place) + .012f),
                patch.Radius,
                patch.DepthRatio,
                patch.Colour,
                patch.Strength
            );
        }
        // All dark edges are drawn before all surfaces, so that no edge shows across a junction.
        foreach (Trail trail in a_Island.Trails)
        {
            Ribbon(
                decals,
                [.. ToModelSpace(trail.Line).Select(p => p + new Vector2(0, .13f))],
                trail.HalfWidth + .02f,
                trail.Height + .015f,
                Colour("PathEdge")
            );
        }

        foreach (Trail trail in a_Island.Trails)
            Ribbon(decals, ToModelSpace(trail.Line), trail.HalfWidth, trail.Height + .02f, Colour("Path"));

        foreach (Lake lake in a_Island.Lakes)
            InlandWater(decals, ToModelSpace(lake.Edge), lake.Height + .025f);

        Sea = sea.Finish();
        Land = land.Finish();
        Decals = decals.Finish();
        Foam = surf.Finish();
    }

    /// <summary>Drawn first, without a depth test.</summary>
    public IReadOnlyList<MeshData> Sea { get; }
    public IReadOnlyList<MeshData> Land { get; }

    /// <summary>Flat shapes on the ground: shade, patches, paths and lakes.</summary>
    public IReadOnlyList<MeshData> Decals { get; }

    /// <summary>Animated waves. A normal's x and z hold the vertex's displacement, its y the phase in half turns.</summary>
    public IReadOnlyList<MeshData> Foam { get; }

    /// <summary>A round, white shadow of radius 1.</summary>
    public static MeshData Shadow(bool a_Coarse)
    {
        Batch batch = new();
        if (a_Coarse)
            Rings(batch, Vector3.Zero, 1, 1, Vector3.One, .42f, [(.6f, .36f), (1, 0)], 10);
        else
            Disc(batch, Vector3.Zero, 1, 1, Vector3.One, 1);
        return batch.Finish()[0];
    }

    Vector3 Colour(string a_Name) => m_Palette.Colour(a_Name);

    // The meshes are built in model space, where z points towards the viewer.
    static List<Vector2> ToModelSpace(IEnumerable<Vector2> a_Line) => [.. a_Line.Select(p => new Vector2(p.X, -p.Y))];

    /// <summary>Reverses the points, so that the mirrored outline is still counterclockwise.</summary>
    static List<Vector2> ToModelSpace(Contour a_Edge) => ToModelSpace(Enumerable.Reverse(a_Edge.Points));

    static Vector3 ToModelSpace(Vector2 a_Place, float a_Height) => new(a_Place.X, a_Height, -a_Place.Y);

    /// <summary>Collects triangles into meshes of at most 65,000 vertices, converting them to world space.</summary>
    sealed class Batch
    {
        readonly List<MeshData> m_Done = [];
        readonly List<Vector3> m_Points = [];
        readonly List<uint> m_Normals = [],
            m_Colours = [];
        readonly List<ushort> m_Triangles = [];

        public int Point(Vector3 a_Point, Vector3 a_Colour, float a_Alpha = 1, Vector3 a_Normal = default)
        {
            m_Points.Add(a_Point with { Z = -a_Point.Z });
            m_Normals.Add(MeshData.PackNormal(new(a_Normal.X, MathF.IEEERemainder(a_Normal.Y / MathF.PI, 2), -a_Normal.Z)));
            m_Colours.Add(MeshData.PackColour(a_Colour, a_Alpha));
            return m_Points.Count - 1;
        }

        public void Triangle(int a_1, int a_2, int a_3)
        {
            m_Triangles.Add((ushort)a_1);
            m_Triangles.Add((ushort)a_2);
            m_Triangles.Add((ushort)a_3);
        }

        /// <summary>Starts a new mesh unless that many more vertices fit into the current one.</summary>
        public void Reserve(int a_Points)
        {
            if (m_Points.Count + a_Points > 65000)
                Close();
        }

        void Close()
        {
            if (m_Triangles.Count > 0)
                m_Done.Add(new([.. m_Points], [.. m_Normals], [.. m_Colours], [.. m_Triangles]));
            m_Points.Clear();
            m_Normals.Clear();
            m_Colours.Clear();
            m_Triangles.Clear();
        }

        public List<MeshData> Finish()
        {
            Close();
            return m_Done;
        }
    }
}
