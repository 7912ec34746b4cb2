/*
 * Keeps the meshes of the current island and draws its land, sea, decals and foam. LoadIsland must
 * run before the draw methods, which otherwise find empty arrays; the foam is culled in chunks,
 * while the other meshes are drawn whole.
 */
using Raylib_cs;

namespace Pobbles.Desktop;

sealed partial class WorldPainter
{
    const float FOAM_DRIFT = .5f;

    Island? m_Island;
    GpuMesh[] m_Sea = [],
        m_Land = [],
        m_Decals = [];
    ChunkedMesh[] m_Surf = [];

    void LoadIsland(Island? a_Island)
    {
        // Building the meshes is skipped while the island stays the same. A null island disposes
        // of the old meshes and leaves the arrays empty.
        if (m_Island == a_Island)
            return;
        m_Island = a_Island;
        GroundMeshes? meshes = a_Island == null ? null : new GroundMeshes(a_Island);
        Replace(ref m_Sea, meshes?.Sea);
        Replace(ref m_Land, meshes?.Land);
        Replace(ref m_Decals, meshes?.Decals);
        foreach (ChunkedMesh mesh in m_Surf)
            mesh.Dispose();
        m_Surf = [.. (meshes?.Foam ?? []).Select(a_Mesh => new ChunkedMesh(a_Mesh))];
    }

    static void Replace(ref GpuMesh[] a_Meshes, IReadOnlyList<MeshData>? a_New)
    {
        foreach (GpuMesh mesh in a_Meshes)
            mesh.Dispose();
        a_Meshes = [.. (a_New ?? []).Select(a_Mesh => new GpuMesh(a_Mesh))];
    }

    void DrawGround()
    {
        m_Flat.Begin();
        // Land is drawn without blending; it must be switched on again for the sea and decals.
        Rlgl.DisableColorBlend();
        Draw(m_Land);
        Rlgl.EnableColorBlend();
        // The sea comes after the land, so that the depth test spares the pixels that the land covers.
        BeginDecals();
        Draw(m_Sea);
        Draw(m_Decals);
        EndDecals();
    }

    void DrawFoam()
    {
        m_Foam.Begin();
        BeginDecals();
        foreach (ChunkedMesh mesh in m_Surf)
        {
            foreach (ChunkedMesh.Chunk chunk in mesh.Chunks)
            {
                // The margin keeps foam that drifts up to .5 beyond its chunk's sphere from
                // vanishing at the edge of the view.
                if (IsInView(chunk.Centre, chunk.Radius + FOAM_DRIFT))
                    mesh.Draw(chunk);
            }
        }
        EndDecals();
    }

    /// <summary>Flat, blended shapes are seen from both sides and hide nothing.</summary>
    static void BeginDecals()
    {
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthMask();
    }

    static void EndDecals()
    {
        // Later solid geometry needs depth writes again, so each BeginDecals must be paired with
        // this.
        Rlgl.EnableDepthMask();
        Rlgl.EnableBackfaceCulling();
    }

    static void Draw(GpuMesh[] a_Meshes)
    {
        foreach (GpuMesh mesh in a_Meshes)
            mesh.Draw();
    }
}
