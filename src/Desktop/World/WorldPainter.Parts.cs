using System.Numerics;

namespace Pobbles.Desktop;

// All visible parts of a model are drawn in one call, each with its own transform. With a software renderer, a draw call costs as
// much as a thousand triangles.
sealed partial class WorldPainter
{
    void SetTransform(int a_Part, in Matrix4x4 a_World)
    {
        m_Transforms[a_Part * 3] = new(a_World.M11, a_World.M21, a_World.M31, a_World.M41);
        m_Transforms[a_Part * 3 + 1] = new(a_World.M12, a_World.M22, a_World.M32, a_World.M42);
        m_Transforms[a_Part * 3 + 2] = new(a_World.M13, a_World.M23, a_World.M33, a_World.M43);
    }

    /// <summary>
    /// Binds the shader for a shape. Most shapes have one part and use a variant without the per-vertex transform lookup.
    /// </summary>
    WorldShader BindClayShader(Shape a_Shape)
    {
        WorldShader clay = a_Shape.Parts.Count == 1 ? m_Clay : m_Parts;
        clay.Begin();
        return clay;
    }

    /// <summary>Draws the parts whose bits are set, with the transforms from <see cref="SetTransform"/>.</summary>
    void Draw(WorldShader a_Clay, Shape a_Shape, uint a_Shown)
    {
        a_Clay.Set("places", m_Transforms.AsSpan(0, a_Shape.Parts.Count * 3));
        if (!m_Shapes.TryGetValue((a_Shape, a_Shown), out GpuMesh[]? meshes))
            m_Shapes[(a_Shape, a_Shown)] = meshes = Join(a_Shape, a_Shown);
        foreach (GpuMesh mesh in meshes)
            mesh.Draw();
    }

    static GpuMesh[] Join(Shape a_Shape, uint a_Shown) =>
        [.. Join(a_Shape.Parts.Select((a_Part, a_Index) => (a_Part.Mesh, a_Index)).Where(p => (a_Shown >> p.a_Index & 1) != 0))];

    /// <summary>Merges parts into as few meshes as 16-bit indices allow. Each vertex carries its part's index.</summary>
    static IEnumerable<GpuMesh> Join(IEnumerable<(MeshData Mesh, int Index)> a_Parts)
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

        GpuMesh Take()
        {
            GpuMesh joined = new(new([.. points], [.. normals], [.. colours], [.. triangles]), [.. parts]);
            points.Clear();
            normals.Clear();
            colours.Clear();
            triangles.Clear();
            parts.Clear();
            return joined;
        }
    }
}
