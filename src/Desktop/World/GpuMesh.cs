using Raylib_cs;

namespace Pobbles.Desktop;

/// <summary>A triangle mesh in GPU memory.</summary>
sealed unsafe class GpuMesh
{
    // The attribute locations to which raylib binds vertexPosition, vertexTexCoord, vertexNormal and vertexColor.
    const uint POSITION = 0,
        PART = 1,
        NORMAL = 2,
        COLOUR = 3;
    const int FLOAT = 0x1406,
        BYTE = 0x1401;

    readonly uint m_Array;
    readonly int m_Count;

    /// <param name="a_Parts">For each vertex, the index of its model part.</param>
    public GpuMesh(MeshData a_Mesh, float[]? a_Parts = null)
    {
        m_Count = a_Mesh.Triangles.Length;
        if (m_Count == 0)
            return;
        m_Array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(m_Array);
        fixed (void* points = a_Mesh.Points)
            Attach(POSITION, points, a_Mesh.Points.Length * 12, 3, FLOAT);
        fixed (void* normals = a_Mesh.Normals)
            Attach(NORMAL, normals, a_Mesh.Normals.Length * 12, 3, FLOAT);
        fixed (void* colours = a_Mesh.Colours)
            Attach(COLOUR, colours, a_Mesh.Colours.Length * 4, 4, BYTE);
        if (a_Parts != null)
        {
            fixed (void* parts = a_Parts)
                Attach(PART, parts, a_Parts.Length * 4, 1, FLOAT);
        }

        fixed (void* triangles = a_Mesh.Triangles)
            Rlgl.LoadVertexBufferElement(triangles, m_Count * 2, false);
        Rlgl.DisableVertexArray();
    }

    static void Attach(uint a_Location, void* a_Data, int a_Bytes, int a_Components, int a_Type)
    {
        Rlgl.LoadVertexBuffer(a_Data, a_Bytes, false);
        Rlgl.SetVertexAttribute(a_Location, a_Components, a_Type, a_Type == BYTE, 0, 0);
        Rlgl.EnableVertexAttribute(a_Location);
    }

    /// <param name="a_Fraction">The fraction of the triangles to draw, from the start.</param>
    public void Draw(float a_Fraction = 1)
    {
        if (m_Count == 0)
            return;
        Rlgl.EnableVertexArray(m_Array);
        Rlgl.DrawVertexArrayElements(0, (int)(m_Count * a_Fraction), null);
    }
}
