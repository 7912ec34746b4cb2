using System.Numerics;
using Raylib_cs;

namespace Pobbles.Desktop;

sealed partial class WorldPainter
{
    const int TRIANGLES = 4;

    readonly GpuTextures m_Textures = new();

    /// <summary>Draws in immediate mode, which suits small geometry that changes every frame.</summary>
    void DrawImmediate(Action a_Draw)
    {
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.SetMatrixProjection(Matrix4x4.Transpose(m_ViewProjection));
        Rlgl.SetMatrixModelView(Matrix4x4.Identity);
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthMask();
        Rlgl.Begin(TRIANGLES);
        a_Draw();
        Rlgl.End();
        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableDepthMask();
        Rlgl.EnableBackfaceCulling();
    }

    void SetColour(Engine.Colour a_Colour) =>
        Rlgl.Color4ub(
            (byte)(a_Colour.R * m_LightColour.X),
            (byte)(a_Colour.G * m_LightColour.Y),
            (byte)(a_Colour.B * m_LightColour.Z),
            a_Colour.A
        );

    static void Quad(Vector3 a_1, Vector3 a_2, Vector3 a_3, Vector3 a_4)
    {
        foreach (Vector3 corner in (ReadOnlySpan<Vector3>)[a_1, a_2, a_3, a_1, a_3, a_4])
            Rlgl.Vertex3f(corner.X, corner.Y, corner.Z);
    }

    void DrawTiles(Camera a_Camera)
    {
        if (Tiles.Shown.All(t => !a_Camera.Sees(t.Owner.Layer) || !t.All.Any()))
            return;
        DrawImmediate(() =>
        {
            foreach (Tiles? tiles in Tiles.Shown.Where(t => a_Camera.Sees(t.Owner.Layer)))
            {
                Matrix4x4 world = tiles.Owner.WorldMatrix;
                foreach ((Vector3 centre, Vector2 size, Colour colour) in tiles.All)
                {
                    SetColour(colour);
                    float x = size.X / 2,
                        z = size.Y / 2;
                    Vector3 At(float a_X, float a_Z) => Vector3.Transform(centre + new Vector3(a_X, .05f, a_Z), world);
                    Quad(At(-x, -z), At(x, -z), At(x, z), At(-x, z));
                }
            }
        });
    }

    void DrawRings(Camera a_Camera)
    {
        const int SEGMENTS = 64;
        const float SOFT_EDGE = .04f;
        foreach (WorldRing ring in WorldRing.Shown)
        {
            if (!a_Camera.Sees(ring.Owner.Layer))
                continue;
            Vector3 centre = ring.Owner.Position + new Vector3(0, .06f, 0);
            float outer = ring.Radius * ring.Owner.Scale.X;
            float inner = MathF.Max(0, outer - ring.Width);
            DrawImmediate(() =>
            {
                if (ring.Fill.A > 0)
                    Band(0, inner, ring.Fill, ring.Fill);
                Band(MathF.Max(0, inner - SOFT_EDGE), inner, ring.Colour with { A = 0 }, ring.Colour);
                Band(inner, outer, ring.Colour, ring.Colour);
                Band(outer, outer + SOFT_EDGE, ring.Colour, ring.Colour with { A = 0 });
            });

            void Band(float a_Inner, float a_Outer, Colour a_InnerColour, Colour a_OuterColour)
            {
                for (int i = 0; i < SEGMENTS; i++)
                {
                    Vector3 from = new(MathF.Cos(i * MathF.Tau / SEGMENTS), 0, MathF.Sin(i * MathF.Tau / SEGMENTS));
                    Vector3 to = new(MathF.Cos((i + 1) * MathF.Tau / SEGMENTS), 0, MathF.Sin((i + 1) * MathF.Tau / SEGMENTS));
                    Gradient(
                        centre + from * a_Inner,
                        centre + to * a_Inner,
                        a_InnerColour,
                        centre + from * a_Outer,
                        centre + to * a_Outer,
                        a_OuterColour
                    );
                }
            }
        }
    }

    /// <summary>A quad whose colour changes from one edge to the opposite one.</summary>
    void Gradient(Vector3 a_From1, Vector3 a_From2, Colour a_From, Vector3 a_To1, Vector3 a_To2, Colour a_To)
    {
        Vertex(a_From1, a_From);
        Vertex(a_From2, a_From);
        Vertex(a_To2, a_To);
        Vertex(a_From1, a_From);
        Vertex(a_To2, a_To);
        Vertex(a_To1, a_To);
    }

    void Vertex(Vector3 a_Place, Colour a_Colour)
    {
        SetColour(a_Colour);
        Rlgl.Vertex3f(a_Place.X, a_Place.Y, a_Place.Z);
    }

    void DrawTrails(Camera a_Camera)
    {
        Vector3 eye = a_Camera.Owner.Position;
        foreach (WorldTrail trail in WorldTrail.Shown)
        {
            if (trail.Count < 2 || !a_Camera.Sees(trail.Owner.Layer))
                continue;
            DrawImmediate(() =>
            {
                for (int i = 0; i + 1 < trail.Count; i++)
                {
                    (Vector3 from, Vector3 fromSide, Colour fromColour) = Section(i);
                    (Vector3 to, Vector3 toSide, Colour toColour) = Section(i + 1);
                    Gradient(from - fromSide, from + fromSide, fromColour, to - toSide, to + toSide, toColour);
                }
            });

            (Vector3, Vector3, Colour) Section(int a_Index)
            {
                (Vector3 place, float strength) = trail[a_Index];
                Vector3 along = trail[Math.Min(a_Index + 1, trail.Count - 1)].Place - trail[Math.Max(a_Index - 1, 0)].Place;
                Vector3 side = Vector3.Cross(along, eye - place);
                side *= trail.Width / 2 * strength / MathF.Max(side.Length(), 1e-6f);
                return (place, side, trail.Colour.WithAlpha(trail.Colour.A / 255f * strength));
            }
        }
    }

    void DrawImages(Camera a_Camera)
    {
        foreach (WorldImage image in WorldImage.Shown)
        {
            if (image.Texture is not { IsDisposed: false } texture || !a_Camera.Sees(image.Owner.Layer))
                continue;
            uint textureId = m_Textures.Find(texture);
            if (textureId == 0)
                continue;

            Matrix4x4 world = image.Owner.WorldMatrix;
            float x = image.Area.X / 2,
                y = image.Area.Y / 2,
                top = texture.IsBottomUp ? 1 : 0;
            DrawImmediate(() =>
            {
                Rlgl.SetTexture(textureId);
                SetColour(Engine.Colour.White);
                // X is mirrored, because the viewer faces the object.
                foreach ((int right, int down) in (ReadOnlySpan<(int, int)>)[(0, 0), (0, 1), (1, 1), (0, 0), (1, 1), (1, 0)])
                {
                    Vector3 corner = Vector3.Transform(new(x - 2 * x * right, y - 2 * y * down, 0), world);
                    Rlgl.TexCoord2f(right, MathF.Abs(top - down));
                    Rlgl.Vertex3f(corner.X, corner.Y, corner.Z);
                }
            });
        }
        m_Textures.Sweep();
    }

    void DrawLines(Camera a_Camera)
    {
        WorldLine[] lines = WorldLine.Shown.Where(l => l.Points.Count > 1 && a_Camera.Sees(l.Owner.Layer)).ToArray();
        if (lines.Length == 0)
            return;
        Vector3 eye = a_Camera.Owner.Position;
        DrawImmediate(() =>
        {
            foreach (WorldLine? line in lines)
            {
                SetColour(line.Colour);
                for (int i = 0; i + 1 < line.Points.Count; i++)
                {
                    Vector3 from = line.Points[i],
                        to = line.Points[i + 1];
                    Vector3 side = Vector3.Cross(to - from, eye - from);
                    if (side.LengthSquared() < 1e-9f)
                        continue;
                    side = Vector3.Normalize(side) * (line.Width / 2);
                    Quad(from - side, from + side, to + side, to - side);
                }
            }
        });
    }
}
