/*
 * Draws tiles, rings, images, lines and trails by sending their triangles anew on each call, with
 * nothing kept in mesh buffers. Each draw method skips owners whose layer the camera does not see,
 * works out corners in world space and passes them through Vertex, which applies the light colour.
 * This must happen between BeginImmediate and EndImmediate, which set and restore the render
 * state. The view matrix, eye and light colour must already be those of the current picture.
 */
using System.Numerics;
using Raylib_cs;

namespace Pobbles.Desktop;

sealed partial class WorldPainter
{
    const int TRIANGLES = 4;

    readonly GpuTextures m_Textures = new();

    /// <summary>Starts immediate mode, which suits small geometry that changes every frame.</summary>
    void BeginImmediate()
    {
        // A mesh drawn earlier may have left its vertex array and shader bound, so both are
        // released before raylib's own batch is used.
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        // The whole view and projection go into one matrix and the model matrix stays identity, so
        // vertices must be given in world space. The transpose turns the row-vector layout of
        // System.Numerics into raylib's.
        Rlgl.SetMatrixProjection(Matrix4x4.Transpose(m_ViewProjection));
        Rlgl.SetMatrixModelView(Matrix4x4.Identity);
        BeginDecals();
        Rlgl.Begin(TRIANGLES);
    }

    static void EndImmediate()
    {
        Rlgl.End();
        // Vertices are only queued until here. They must be drawn before EndDecals, or they would
        // be drawn with culling and depth writes switched on again.
        Rlgl.DrawRenderBatchActive();
        EndDecals();
    }

    void Vertex(Vector3 a_Place, Colour a_Colour)
    {
        Vector3 lit = new Vector3(a_Colour.R, a_Colour.G, a_Colour.B) * m_LightColour;
        Rlgl.Color4ub((byte)lit.X, (byte)lit.Y, (byte)lit.Z, a_Colour.A);
        Rlgl.Vertex3f(a_Place.X, a_Place.Y, a_Place.Z);
    }

    readonly record struct Edge(Vector3 From, Vector3 To, Colour Colour);

    /// <summary>The quad between two opposite edges.</summary>
    void Quad(Edge a_One, Edge a_Other)
    {
        // Two triangles share the diagonal from a_One.From to a_Other.To. Both edges must run the
        // same way, or the quad would cross itself; the winding is free, because culling is off.
        Vertex(a_One.From, a_One.Colour);
        Vertex(a_One.To, a_One.Colour);
        Vertex(a_Other.To, a_Other.Colour);
        Vertex(a_One.From, a_One.Colour);
        Vertex(a_Other.To, a_Other.Colour);
        Vertex(a_Other.From, a_Other.Colour);
    }

    void DrawTiles()
    {
        BeginImmediate();
        for (int i = 0; i < Tiles.Shown.Count; i++)
        {
            Tiles tiles = Tiles.Shown[i];
            if (!m_Camera.Sees(tiles.Owner.Layer))
                continue;
            Matrix4x4 world = tiles.Owner.WorldMatrix;
            foreach ((Vector3 centre, Vector2 size, Colour colour) in tiles.All)
            {
                // The offsets are fractions of the size, so a width of 2 reaches from -1 to 1
                // around the centre. The lift of .05 is in the owner's space and so turns and
                // scales with it.
                Vector3 Corner(float a_X, float a_Z) =>
                    Vector3.Transform(centre + new Vector3(a_X * size.X, .05f, a_Z * size.Y), world);
                Quad(new(Corner(-.5f, -.5f), Corner(.5f, -.5f), colour), new(Corner(-.5f, .5f), Corner(.5f, .5f), colour));
            }
        }
        EndImmediate();
    }

    void DrawRings()
    {
        const float SOFT_EDGE = .04f;
        BeginImmediate();
        for (int i = 0; i < WorldRing.Shown.Count; i++)
        {
            WorldRing ring = WorldRing.Shown[i];
            if (!m_Camera.Sees(ring.Owner.Layer))
                continue;
            Vector3 centre = ring.Owner.Position + new Vector3(0, .06f, 0);
            // Only the owner's position and X scale are used, so the ring stays level however the
            // owner is turned. With radius 5, scale 1 and width .2, the solid band runs from 4.8
            // to 5, the soft edges reach 4.76 and 5.04, and there are 84 segments.
            float outer = ring.Radius * ring.Owner.Scale.X;
            float inner = MathF.Max(0, outer - ring.Width);
            Colour clear = ring.Colour with { A = 0 };
            // A tower's range fills the screen, where few segments would show as corners.
            int segments = 64 + 4 * (int)outer;
            if (ring.Fill.A > 0)
                Band(segments, centre, 0, ring.Fill, inner, ring.Fill);
            // The clear colour keeps the ring's red, green and blue, so only the opacity fades. If
            // the width reaches the centre, this band has no area.
            Band(segments, centre, MathF.Max(0, inner - SOFT_EDGE), clear, inner, ring.Colour);
            Band(segments, centre, inner, ring.Colour, outer, ring.Colour);
            Band(segments, centre, outer, ring.Colour, outer + SOFT_EDGE, clear);
        }
        EndImmediate();
    }

    /// <summary>The area between two level circles.</summary>
    void Band(int a_Segments, Vector3 a_Centre, float a_Inner, Colour a_InnerColour, float a_Outer, Colour a_OuterColour)
    {
        Vector3 from = Vector3.UnitX;
        for (int i = 1; i <= a_Segments; i++)
        {
            // The last step has the angle Tau and so ends where the first began, which closes the
            // circle. With an inner radius of 0, each quad shrinks to a triangle at the centre.
            Vector3 to = new(MathF.Cos(i * MathF.Tau / a_Segments), 0, MathF.Sin(i * MathF.Tau / a_Segments));
            Quad(
                new(a_Centre + from * a_Inner, a_Centre + to * a_Inner, a_InnerColour),
                new(a_Centre + from * a_Outer, a_Centre + to * a_Outer, a_OuterColour)
            );
            from = to;
        }
    }

    void DrawImages()
    {
        for (int i = 0; i < WorldImage.Shown.Count; i++)
        {
            WorldImage image = WorldImage.Shown[i];
            if (image.Texture is not { IsDisposed: false } texture || !m_Camera.Sees(image.Owner.Layer))
                continue;
            uint textureId = m_Textures.Find(texture);
            if (textureId == 0)
                continue;

            Matrix4x4 world = image.Owner.WorldMatrix;
            float x = image.Area.X / 2,
                y = image.Area.Y / 2,
                top = texture.IsBottomUp ? 1 : 0;
            // Each image has its own begin and end, so its quad is drawn before the next texture
            // is chosen.
            BeginImmediate();
            Rlgl.SetTexture(textureId);
            // X is mirrored, because the viewer faces the object.
            foreach ((int right, int down) in (ReadOnlySpan<(int, int)>)[(0, 0), (0, 1), (1, 1), (0, 0), (1, 1), (1, 0)])
            {
                // For a bottom-up texture top is 1, so the upper corners read 1 and the lower ones
                // 0; otherwise it is the reverse.
                Rlgl.TexCoord2f(right, MathF.Abs(top - down));
                Vertex(Vector3.Transform(new(x - 2 * x * right, y - 2 * y * down, 0), world), Colour.White);
            }
            EndImmediate();
        }
        m_Textures.Sweep();
    }

    void DrawLines()
    {
        BeginImmediate();
        for (int i = 0; i < WorldLine.Shown.Count; i++)
        {
            WorldLine line = WorldLine.Shown[i];
            if (!m_Camera.Sees(line.Owner.Layer))
                continue;
            for (int point = 0; point + 1 < line.Points.Count; point++)
            {
                Vector3 from = line.Points[point],
                    to = line.Points[point + 1];
                // Both ends take the direction of their own segment, so neighbouring segments do
                // not share an edge at a bend. A line with fewer than two points draws nothing.
                Quad(Across(from, to - from, line.Width, line.Colour), Across(to, to - from, line.Width, line.Colour));
            }
        }
        EndImmediate();
    }

    void DrawTrails()
    {
        BeginImmediate();
        for (int i = 0; i < WorldTrail.Shown.Count; i++)
        {
            WorldTrail trail = WorldTrail.Shown[i];
            if (!m_Camera.Sees(trail.Owner.Layer))
                continue;
            for (int point = 0; point + 1 < trail.Count; point++)
                Quad(Across(trail, point), Across(trail, point + 1));
        }
        EndImmediate();
    }

    Edge Across(WorldTrail a_Trail, int a_Point)
    {
        (Vector3 place, float strength) = a_Trail[a_Point];
        // The direction runs from the previous point to the next, which lets adjoining quads share
        // an edge and bend smoothly. The ends use their single neighbour: of five points, point 0
        // uses 1 minus 0, and point 4 uses 4 minus 3.
        Vector3 along = a_Trail[Math.Min(a_Point + 1, a_Trail.Count - 1)].Place - a_Trail[Math.Max(a_Point - 1, 0)].Place;
        // Strength narrows and fades the trail together: at .5, both width and opacity are halved.
        return Across(place, along, a_Trail.Width * strength, a_Trail.Colour.WithAlpha(a_Trail.Colour.A / 255f * strength));
    }

    /// <summary>The cross-section of a ribbon that faces the camera.</summary>
    Edge Across(Vector3 a_Place, Vector3 a_Along, float a_Width, Colour a_Colour)
    {
        Vector3 side = Vector3.Cross(a_Along, m_Eye - a_Place);
        // Scales the vector to half the width. The lower limit avoids dividing by zero when two
        // points coincide or the ribbon points straight at the eye; the edge then shrinks to a
        // point.
        side *= a_Width / 2 / MathF.Max(side.Length(), 1e-6f);
        return new(a_Place - side, a_Place + side, a_Colour);
    }
}
