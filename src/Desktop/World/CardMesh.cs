/*
 * Copies a mesh into buffers on the graphics card once, in the constructor, under one vertex array
 * that each draw then binds. A mesh without triangles uploads nothing and draws nothing.
 */
using Raylib_cs;

namespace Pobbles.Desktop;

/// <summary>Triangles on the graphics card.</summary>
sealed unsafe class CardMesh
{
    // The places at which the library binds vertexPosition, vertexTexCoord, vertexNormal and vertexColor.
    const uint POSITION = 0,
        PART = 1,
        NORMAL = 2,
        COLOUR = 3;
    const int FLOAT = 0x1406,
        BYTE = 0x1401;

    readonly uint m_Array;
    readonly int m_Count;

    /// <param name="a_Parts">To which part of a model each point belongs.</param>
    public CardMesh(MeshData a_Mesh, float[]? a_Parts = null)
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

        // The vertex array records the index buffer that is loaded while it is bound, so this must
        // come before the array is disabled. Each index takes two bytes.
        fixed (void* triangles = a_Mesh.Triangles)
            Rlgl.LoadVertexBufferElement(triangles, m_Count * 2, false);
        Rlgl.DisableVertexArray();
    }

    static void Attach(uint a_Place, void* a_Data, int a_Bytes, int a_Numbers, int a_Kind)
    {
        Rlgl.LoadVertexBuffer(a_Data, a_Bytes, false);
        // Describes the buffer loaded just before, so the order matters. Bytes are normalised, so
        // 255 reaches the shader as 1; floats pass unchanged.
        Rlgl.SetVertexAttribute(a_Place, a_Numbers, a_Kind, a_Kind == BYTE, 0, 0);
        Rlgl.EnableVertexAttribute(a_Place);
    }

    /// <param name="a_Share">Only the first triangles of the mesh.</param>
    public void Draw(float a_Share = 1)
    {
        if (m_Count == 0)
            return;
        Rlgl.EnableVertexArray(m_Array);
        // The share is taken of the indices: .5 of 300 gives 150, which is 50 triangles. An
        // incomplete last triangle is not drawn.
        Rlgl.DrawVertexArrayElements(0, (int)(m_Count * a_Share), null);
    }
}
