using System.Numerics;

namespace Pobbles.Desktop;

// All parts of a model that are seen go to the card in one call, each with its own place: without a GPU a call costs as much as a thousand triangles.
sealed partial class WorldPainter
{
    void Place(int a_Part, in Matrix4x4 a_World)
    {
        m_Places[a_Part * 3] = new(a_World.M11, a_World.M21, a_World.M31, a_World.M41);
        m_Places[a_Part * 3 + 1] = new(a_World.M12, a_World.M22, a_World.M32, a_World.M42);
        m_Places[a_Part * 3 + 2] = new(a_World.M13, a_World.M23, a_World.M33, a_World.M43);
    }

    /// <summary>Most things have one part only, and are spared the search for its place at each corner.</summary>
    WorldShader Clay(Shape a_Shape)
    {
        WorldShader clay = a_Shape.Parts.Count == 1 ? m_Clay : m_Parts;
        clay.Begin();
        return clay;
    }

    /// <summary>Draws the parts whose bits are set, each where it was placed.</summary>
    void Draw(WorldShader a_Clay, Shape a_Shape, uint a_Shown)
    {
        a_Clay.Set("places", m_Places.AsSpan(0, a_Shape.Parts.Count * 3));
        if (!m_Shapes.TryGetValue((a_Shape, a_Shown), out CardMesh[]? meshes))
            m_Shapes[(a_Shape, a_Shown)] = meshes = Join(a_Shape, a_Shown);
        foreach (CardMesh mesh in meshes)
            mesh.Draw();
    }

    static CardMesh[] Join(Shape a_Shape, uint a_Shown) =>
        [.. Join(a_Shape.Parts.Select((a_Part, a_Index) => (a_Part.Mesh, a_Index)).Where(p => (a_Shown >> p.a_Index & 1) != 0))];

    /// <summary>As few meshes as hold the parts, each point with the number of its part.</summary>
    static IEnumerable<CardMesh> Join(IEnumerable<(MeshData Mesh, int Index)> a_Parts)
    {
        List<Vector3> points = [],
            normals = [];
        List<uint> colours = [];
        List<ushort> triangles = [];
        List<float> parts = [];
        foreach ((MeshData? mesh, int index) in a_Parts)
        {
            if (points.Count + mesh.Points.Length > ushort.MaxValue)
                yield return Take();
            int first = points.Count;
            points.AddRange(mesh.Points);
            normals.AddRange(mesh.Normals);
            colours.AddRange(mesh.Colours);
            parts.AddRange(Enumerable.Repeat((float)index, mesh.Points.Length));
            triangles.AddRange(mesh.Triangles.Select(t => (ushort)(first + t)));
        }
        yield return Take();

        CardMesh Take()
        {
            CardMesh joined = new(new([.. points], [.. normals], [.. colours], [.. triangles]), [.. parts]);
            points.Clear();
            normals.Clear();
            colours.Clear();
            triangles.Clear();
            parts.Clear();
            return joined;
        }
    }
}
