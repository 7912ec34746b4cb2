using System.Numerics;

namespace Pobbles.Desktop;

/// <summary>A flat mesh cut into squares, so that those outside the view can be left out. The order of its triangles is lost.</summary>
sealed class ChunkedMesh : IDisposable
{
    const float CHUNK_SIZE = 24;

    /// <summary>A range of vertex indices, and a sphere around its triangles.</summary>
    public readonly record struct Chunk(int First, int Count, Vector3 Centre, float Radius);

    readonly GpuMesh m_Mesh;

    public ChunkedMesh(MeshData a_Mesh)
    {
        (int, int) SquareOf(ushort[] a_Triangle)
        {
            Vector3 corner = a_Mesh.Points[a_Triangle[0]] / CHUNK_SIZE;
            return ((int)MathF.Floor(corner.X), (int)MathF.Floor(corner.Z));
        }

        List<ushort> sorted = [];
        foreach (IEnumerable<ushort[]> square in a_Mesh.Triangles.Chunk(3).GroupBy(SquareOf))
        {
            ushort[] corners = [.. square.SelectMany(a_Triangle => a_Triangle)];
            Vector3 low = corners.Select(a_Corner => a_Mesh.Points[a_Corner]).Aggregate(Vector3.Min);
            Vector3 high = corners.Select(a_Corner => a_Mesh.Points[a_Corner]).Aggregate(Vector3.Max);
            Chunks.Add(new(sorted.Count, corners.Length, (low + high) / 2, Vector3.Distance(low, high) / 2));
            sorted.AddRange(corners);
        }
        m_Mesh = new(a_Mesh with { Triangles = [.. sorted] });
    }

    public List<Chunk> Chunks { get; } = [];

    public void Draw(Chunk a_Chunk) => m_Mesh.Draw(a_Chunk.First, a_Chunk.Count);

    public void Dispose() => m_Mesh.Dispose();
}
