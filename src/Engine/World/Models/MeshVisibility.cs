using System.Numerics;
using System.Runtime.CompilerServices;

namespace Pobbles.Engine;

/// <summary>
/// Finds the triangles of a rigid mesh that can be seen from a range of directions, called a sector. Most of a model's triangles
/// face away or lie behind or inside its other solids, and a software renderer pays for each one.
/// </summary>
public static class MeshVisibility
{
    /// <summary>A sector's result also holds for directions this many radians outside it, as perspective needs.</summary>
    public const float MARGIN = .09f;
    const int YAWS = 16,
        RESOLUTION = 112;
    const float YAW_STEP = MathF.Tau / YAWS,
        PITCH_STEP = MathF.PI / 12;

    /// <summary>The sector of a direction from the mesh towards the viewer.</summary>
    public static int SectorOf(Vector3 a_ToViewer)
    {
        float yaw = MathF.Atan2(a_ToViewer.X, a_ToViewer.Z) + MathF.PI;
        float pitch = MathF.Atan2(a_ToViewer.Y, new Vector2(a_ToViewer.X, a_ToViewer.Z).Length()) + MathF.PI / 2;
        return (int)(pitch / PITCH_STEP) * YAWS + (int)(yaw / YAW_STEP) % YAWS;
    }

    /// <summary>
    /// The vertex indices of the triangles that are seen from the sector's middle or one of its corners. The indices are those of
    /// the joined meshes.
    /// </summary>
    public static ushort[] TrianglesSeenFrom(MeshData[] a_Meshes, int a_Sector)
    {
        ushort[] all = MeshData.JoinTriangles(a_Meshes);
        float yaw = (a_Sector % YAWS + .5f) * YAW_STEP - MathF.PI;
        float pitch = (a_Sector / YAWS + .5f) * PITCH_STEP - MathF.PI / 2;
        bool[] seen = new bool[all.Length / 3];
        Vector3[] points = new Vector3[a_Meshes.Sum(a_Mesh => a_Mesh.Points.Length)];
        foreach ((int side, int up) in (ReadOnlySpan<(int, int)>)[(0, 0), (-1, -1), (-1, 1), (1, -1), (1, 1)])
        {
            Project(a_Meshes, yaw + side * (YAW_STEP / 2 + MARGIN), pitch + up * (PITCH_STEP / 2 + MARGIN), points);
            MarkSeen(points, all, seen);
        }

        ushort[] triangles = new ushort[seen.AsSpan().Count(true) * 3];
        for (int i = 0, next = 0; i < all.Length; i++)
        {
            if (seen[i / 3])
                triangles[next++] = all[i];
        }
        return triangles;
    }

    /// <summary>Projects in parallel and scales to pixels. Z increases towards the viewer, from above 0.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void Project(MeshData[] a_Meshes, float a_Yaw, float a_Pitch, Vector3[] a_Projected)
    {
        Matrix4x4 view = Matrix4x4.CreateRotationY(-a_Yaw) * Matrix4x4.CreateRotationX(a_Pitch);
        Vector3 low = new(float.MaxValue),
            high = new(float.MinValue);
        int count = 0;
        foreach (MeshData mesh in a_Meshes)
        {
            foreach (Vector3 point in mesh.Points)
            {
                Vector3 projected = Vector3.Transform(point, view);
                low = Vector3.Min(low, projected);
                high = Vector3.Max(high, projected);
                a_Projected[count++] = projected;
            }
        }
        float scale = (RESOLUTION - 2) / MathF.Max(1e-3f, MathF.Max(high.X - low.X, high.Y - low.Y));
        for (int i = 0; i < count; i++)
            a_Projected[i] = (a_Projected[i] - low) * scale + new Vector3(.5f);
    }

    /// <summary>Draws the front faces into a depth buffer, and marks those that win a pixel or have a point near the surface.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void MarkSeen(Vector3[] a_Points, ushort[] a_Triangles, bool[] a_Seen)
    {
        Span<float> depths = stackalloc float[RESOLUTION * RESOLUTION];
        Span<int> winners = stackalloc int[RESOLUTION * RESOLUTION];
        winners.Fill(-1);
        for (int i = 0; i < a_Triangles.Length; i += 3)
        {
            Rasterise(
                a_Points[a_Triangles[i]],
                a_Points[a_Triangles[i + 1]],
                a_Points[a_Triangles[i + 2]],
                i / 3,
                depths,
                winners
            );
        }
        foreach (int winner in winners)
        {
            if (winner >= 0)
                a_Seen[winner] = true;
        }

        // Small and thin triangles may fall between the pixels.
        for (int i = 0; i < a_Triangles.Length; i += 3)
        {
            Vector3 first = a_Points[a_Triangles[i]],
                second = a_Points[a_Triangles[i + 1]],
                third = a_Points[a_Triangles[i + 2]];
            if (a_Seen[i / 3] || Area(first, second, third) <= 0)
                continue;
            Vector3 centre = (first + second + third) / 3;
            a_Seen[i / 3] = centre.Z + 1 >= depths[(int)centre.Y * RESOLUTION + (int)centre.X];
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void Rasterise(Vector3 a_1, Vector3 a_2, Vector3 a_3, int a_Triangle, Span<float> a_Depths, Span<int> a_Winners)
    {
        float area = Area(a_1, a_2, a_3);
        if (area <= 0)
            return;
        Vector3 low = Vector3.Min(a_1, Vector3.Min(a_2, a_3)),
            high = Vector3.Max(a_1, Vector3.Max(a_2, a_3));
        for (int y = (int)(low.Y + .5f); y + .5f <= high.Y; y++)
        {
            for (int x = (int)(low.X + .5f); x + .5f <= high.X; x++)
            {
                Vector3 pixel = new(x + .5f, y + .5f, 0);
                Vector3 weights = new(Area(pixel, a_2, a_3), Area(a_1, pixel, a_3), Area(a_1, a_2, pixel));
                if (weights.X < 0 || weights.Y < 0 || weights.Z < 0)
                    continue;
                float depth = Vector3.Dot(weights, new(a_1.Z, a_2.Z, a_3.Z)) / area;
                if (depth < a_Depths[y * RESOLUTION + x])
                    continue;
                a_Depths[y * RESOLUTION + x] = depth;
                a_Winners[y * RESOLUTION + x] = a_Triangle;
            }
        }
    }

    /// <summary>Twice the signed area in x and y; positive for a front face.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static float Area(Vector3 a_1, Vector3 a_2, Vector3 a_3) =>
        (a_2.X - a_1.X) * (a_3.Y - a_1.Y) - (a_2.Y - a_1.Y) * (a_3.X - a_1.X);
}
