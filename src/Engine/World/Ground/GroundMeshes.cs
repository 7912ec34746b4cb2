using System.Numerics;

namespace Pobbles.Engine;

/// <summary>The ground and the sea as triangles with final colours: no light, no texture.</summary>
public sealed partial class GroundMeshes
{
    readonly Palette m_Palette;

    public GroundMeshes(Island a_Island)
    {
        m_Palette = a_Island.Palette;
        Terrace coast = a_Island.Terraces[0];
        Batch sea = new(),
            land = new(),
            marks = new(),
            surf = new();
        Water(sea);
        // The shallows are strips, painted from the widest to the narrowest.
        List<Vector2> edge = Edge(coast);
        Strip(sea, edge, -.3f, 3.0f, 0, Colour("Shallow1"), 1, .35f);
        Strip(sea, edge, -.3f, 2.0f, 0, Colour("Shallow2"), 1, .12f);
        Strip(sea, edge, -.3f, 1.15f, 0, Colour("Shallow3"), 1, .12f);
        Strip(sea, edge, -.3f, .26f, 0, Vector3.One, 1, .06f);
        Surf(surf, edge);

        Beach(land, edge, coast.Height);
        for (int i = 1; i < a_Island.Terraces.Count; i++)
        {
            Terrace terrace = a_Island.Terraces[i];
            List<Vector2> rim = Edge(terrace);
            float below = a_Island
                .Terraces.Take(i)
                .Where(t => t.Inside(terrace.Edge[0]) > -.5f)
                .Select(t => t.Height)
                .DefaultIfEmpty(0)
                .Max();
            Rise(land, rim, below, terrace);
            // Soft shade at the foot of the bank.
            Strip(marks, rim, -.1f, .9f, below + .01f, Colour(below <= coast.Height ? "SandShade" : "GroundShade"), .36f, .9f);
        }

        foreach (Patch patch in a_Island.Patches)
        {
            Disc(
                marks,
                Seen(patch.Place, a_Island.Height(patch.Place) + .012f),
                patch.Radius,
                patch.Deep,
                patch.Colour,
                patch.Strength
            );
        }
        // Every path's dark lower edge first, then every path's sand: crossings melt together.
        foreach (Trail trail in a_Island.Trails)
        {
            Ribbon(
                marks,
                [.. Seen(trail.Line).Select(p => p + new Vector2(0, .13f))],
                trail.Half + .02f,
                trail.Height + .015f,
                Colour("PathEdge")
            );
        }

        foreach (Trail trail in a_Island.Trails)
            Ribbon(marks, Seen(trail.Line), trail.Half, trail.Height + .02f, Colour("Path"));

        (Sea, Land, Marks, Foam) = (sea.Finish(), land.Finish(), marks.Finish(), surf.Finish());
    }

    /// <summary>Drawn first, without a test for depth.</summary>
    public IReadOnlyList<MeshData> Sea { get; }
    public IReadOnlyList<MeshData> Land { get; }

    /// <summary>Flat things on the ground: shade, paths, patches.</summary>
    public IReadOnlyList<MeshData> Marks { get; }

    /// <summary>What breathes and drifts: a normal's x and z say where to, y at which moment of the swell.</summary>
    public IReadOnlyList<MeshData> Foam { get; }

    /// <summary>A round shadow of radius 1.</summary>
    public static MeshData Shadow(Vector3 a_Colour)
    {
        Batch batch = new();
        Disc(batch, Vector3.Zero, 1, 1, a_Colour, 1);
        return batch.Finish()[0];
    }

    Vector3 Colour(string a_Name) => m_Palette.Colour(a_Name);

    // Everything below is laid out as it is seen from the front, with z towards the viewer, as models are.
    static List<Vector2> Seen(IEnumerable<Vector2> a_Line) => [.. a_Line.Select(p => new Vector2(p.X, -p.Y))];

    /// <summary>An outline still runs against the clock when it is seen from the other side.</summary>
    static List<Vector2> Edge(Terrace a_Terrace) => Seen(a_Terrace.Edge.Reverse());

    static Vector3 Seen(Vector2 a_Place, float a_Height) => new(a_Place.X, a_Height, -a_Place.Y);

    /// <summary>Collects triangles; meshes of at most 65,000 points come out, turned into the world.</summary>
    sealed class Batch
    {
        readonly List<MeshData> m_Done = [];
        readonly List<Vector3> m_Points = [],
            m_Normals = [];
        readonly List<uint> m_Colours = [];
        readonly List<ushort> m_Triangles = [];

        public int Point(Vector3 a_Point, Vector3 a_Colour, float a_Alpha = 1, Vector3 a_Normal = default)
        {
            m_Points.Add(a_Point with { Z = -a_Point.Z });
            m_Normals.Add(a_Normal with { Z = -a_Normal.Z });
            m_Colours.Add(MeshData.Pack(a_Colour, a_Alpha));
            return m_Points.Count - 1;
        }

        public void Triangle(int a_1, int a_2, int a_3)
        {
            m_Triangles.Add((ushort)a_1);
            m_Triangles.Add((ushort)a_2);
            m_Triangles.Add((ushort)a_3);
        }

        /// <summary>Makes sure that so many more points fit into the present mesh.</summary>
        public void Room(int a_Points)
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
