using System.Buffers;
using Raylib_cs;

namespace Pobbles.Desktop;

/// <summary>A triangle mesh in GPU memory.</summary>
sealed unsafe class GpuMesh : IDisposable
{
    // The attribute locations to which raylib binds vertexPosition, vertexNormal and vertexColor.
    const uint POSITION = 0,
        NORMAL = 2,
        COLOUR = 3;
    const int FLOAT = 0x1406,
        SIGNED_BYTE = 0x1400,
        BYTE = 0x1401;

    /// <summary>Measured: fewer cost more time for starting, more leave the renderer's threads idle.</summary>
    const int TRIANGLES_PER_FILL = 30_000;

    /// <summary>The triangles that a software renderer has not begun to fill.</summary>
    [ProcessWide]
    static int s_Unfilled;

    readonly record struct Indices(uint Buffer, int Count);

    /// <summary>The meshes that were joined into this one, for choosing subsets of the triangles. They belong to the shape.</summary>
    readonly IReadOnlyList<(int Index, MeshData Mesh)> m_Parts;
    readonly uint m_Array;
    readonly List<uint> m_Buffers = [];
    readonly Indices m_All;
    readonly Dictionary<int, Indices> m_Sectors = [];
    readonly Dictionary<int, Task<ushort[]>> m_PendingSectors = [];
    readonly Dictionary<uint, Indices> m_PartSets = [];
    int m_Bytes;

    public GpuMesh(MeshData a_Mesh)
        : this(a_Mesh, []) { }

    /// <param name="a_Parts">What the mesh was joined from, each with the index that its vertices carry.</param>
    GpuMesh(MeshData a_Mesh, IReadOnlyList<(int Index, MeshData Mesh)> a_Parts)
    {
        m_Parts = a_Parts;
        m_Array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(m_Array);
        Attach(POSITION, a_Mesh.Points, 3, FLOAT);
        Attach(NORMAL, a_Mesh.Normals, 4, SIGNED_BYTE);
        Attach(COLOUR, a_Mesh.Colours, 4, BYTE);
        m_All = Upload(a_Mesh.Triangles);
        Rlgl.DisableVertexArray();
    }

    /// <summary>Merges meshes into as few as 16-bit indices allow. Each vertex carries the index that is given with its mesh.</summary>
    public static GpuMesh[] Join(IEnumerable<(int Index, MeshData Mesh)> a_Parts)
    {
        List<List<(int Index, MeshData Mesh)>> groups = [];
        int points = 0;
        foreach ((int Index, MeshData Mesh) part in a_Parts.Where(a_Part => a_Part.Mesh.Triangles.Length > 0))
        {
            points += part.Mesh.Points.Length;
            if (groups.Count == 0 || points > ushort.MaxValue)
            {
                groups.Add([]);
                points = part.Mesh.Points.Length;
            }
            groups[^1].Add(part);
        }
        return [.. groups.Select(Merge)];
    }

    static GpuMesh Merge(List<(int Index, MeshData Mesh)> a_Parts) =>
        new(MeshData.Join([.. a_Parts.Select(a_Part => WithIndex(a_Part.Mesh, a_Part.Index))]), a_Parts);

    /// <summary>Writes the index into the unused byte of each normal.</summary>
    static MeshData WithIndex(MeshData a_Mesh, int a_Index) =>
        a_Index == 0
            ? a_Mesh
            : a_Mesh with
            {
                Normals = Array.ConvertAll(a_Mesh.Normals, a_Normal => a_Normal | (uint)a_Index << 24),
            };

    void Attach<T>(uint a_Location, T[] a_Data, int a_Components, int a_Type)
        where T : unmanaged
    {
        fixed (T* data = a_Data)
            Own(Rlgl.LoadVertexBuffer(data, a_Data.Length * sizeof(T), false), a_Data.Length * sizeof(T));
        Rlgl.SetVertexAttribute(a_Location, a_Components, a_Type, a_Type != FLOAT, 0, 0);
        Rlgl.EnableVertexAttribute(a_Location);
    }

    Indices Upload(ReadOnlySpan<ushort> a_Triangles)
    {
        int bytes = a_Triangles.Length * sizeof(ushort);
        fixed (ushort* data = a_Triangles)
            return new(Own(Rlgl.LoadVertexBufferElement(data, bytes, false), bytes), a_Triangles.Length);
    }

    uint Own(uint a_Buffer, int a_Bytes)
    {
        m_Buffers.Add(a_Buffer);
        m_Bytes += a_Bytes;
        DrawCost.MeshBytes += a_Bytes;
        return a_Buffer;
    }

    /// <param name="a_Fraction">The fraction of the triangles to draw, from the start.</param>
    public void Draw(float a_Fraction = 1) => Draw(0, (int)MathF.Round(m_All.Count * a_Fraction));

    /// <summary>Draws a range of the vertex indices.</summary>
    public void Draw(int a_First, int a_Count)
    {
        Rlgl.EnableVertexArray(m_Array);
        Draw(m_All with { Count = a_Count }, a_First);
    }

    /// <summary>Draws the parts of a joined mesh whose bits are set.</summary>
    public void DrawParts(uint a_Parts)
    {
        Rlgl.EnableVertexArray(m_Array);
        if (!m_PartSets.TryGetValue(a_Parts, out Indices indices))
            m_PartSets[a_Parts] = indices = UploadParts(a_Parts);
        Draw(indices);
    }

    Indices UploadParts(uint a_Parts)
    {
        using IMemoryOwner<ushort> buffer = MemoryPool<ushort>.Shared.Rent(m_All.Count);
        Span<ushort> triangles = buffer.Memory.Span;
        int count = 0;
        int first = 0;
        foreach ((int index, MeshData mesh) in m_Parts)
        {
            if ((a_Parts >> index & 1) != 0)
            {
                foreach (ushort vertex in mesh.Triangles)
                    triangles[count++] = (ushort)(first + vertex);
            }
            first += mesh.Points.Length;
        }
        return Upload(triangles[..count]);
    }

    /// <summary>Draws the triangles that are seen from a sector, or all until another thread has found those.</summary>
    public void DrawSeenFrom(int a_Sector)
    {
        Rlgl.EnableVertexArray(m_Array);
        Draw(m_Sectors.TryGetValue(a_Sector, out Indices seen) ? seen : FindSeen(a_Sector));
    }

    Indices FindSeen(int a_Sector)
    {
        if (!m_PendingSectors.TryGetValue(a_Sector, out Task<ushort[]>? task))
            m_PendingSectors[a_Sector] = task = StartFinding(a_Sector);
        if (!task.IsCompletedSuccessfully)
            return m_All;
        m_PendingSectors.Remove(a_Sector);
        return m_Sectors[a_Sector] = Upload(task.Result);
    }

    Task<ushort[]> StartFinding(int a_Sector) =>
        Task.Run(() => MeshVisibility.TrianglesSeenFrom([.. m_Parts.Select(a_Part => a_Part.Mesh)], a_Sector));

    static void Draw(Indices a_Indices, int a_First = 0)
    {
        DrawCost.Calls++;
        DrawCost.Triangles += a_Indices.Count / 3;
        Rlgl.EnableVertexBufferElement(a_Indices.Buffer);
        Rlgl.DrawVertexArrayElements(a_First, a_Indices.Count, null);
        if (Gpu.IsFast)
            return;
        s_Unfilled += a_Indices.Count / 3;
        if (s_Unfilled < TRIANGLES_PER_FILL)
            return;
        s_Unfilled = 0;
        Gpu.StartFilling();
    }

    public void Dispose()
    {
        Rlgl.UnloadVertexArray(m_Array);
        m_Buffers.ForEach(Rlgl.UnloadVertexBuffer);
        DrawCost.MeshBytes -= m_Bytes;
    }
}
