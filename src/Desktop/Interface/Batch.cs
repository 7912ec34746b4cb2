/*
 * Records a frame's rectangles in m_Vertices and the steps to draw them in m_Calls, and sends
 * everything to the GPU in End. A frame is Begin, then Add with optional round and layer pairs
 * around it, then End, which plays the steps back in the order they were recorded, so later
 * rectangles cover earlier ones. Neighbouring rectangles with the same texture share a call.
 * Rounded calls switch to a second shader, and a layer is drawn into m_Layer and then put over the
 * window as a single rectangle.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Pobbles.Desktop;

/// <summary>Collects the rectangles of a frame and draws them with one draw call per change of texture.</summary>
sealed unsafe class Batch
{
    /// <summary>
    /// The constructor describes this layout to the GPU by byte offsets: At 0, Uv 8, Colour 16,
    /// Shade 20. A change to the fields needs the same change there and in the vertex shader.
    /// </summary>
    struct Vertex
    {
        public Vector2 At,
            Uv;
        public uint Colour;
        public float Shade;
    }

    enum Step
    {
        Draw,
        BeginLayer,
        EndLayer,
    }

    /// <summary>
    /// First and Count are in rectangles, not vertices. Corners is an index into m_Corners, or -1
    /// for square corners, and Alpha matters only to EndLayer.
    /// </summary>
    record struct Call(Step Step, uint Texture, int First, int Count, float Alpha, int Corners = -1);

    /// <summary>Uniforms for rounded corners. Part is the UV rectangle; Size is width, height and radius in pixels.</summary>
    record struct Corners(Vector4 Part, Vector3 Size);

    /// <summary>Limited by 16-bit vertex indices. The last rectangle is reserved for compositing the fading layer.</summary>
    const int MAX_RECTANGLES = 16000;
    /// <summary>
    /// OpenGL's codes for the component types of a vertex attribute; BYTE is the unsigned one.
    /// </summary>
    const int FLOAT = 0x1406,
        BYTE = 0x1401;

    /// <summary>
    /// Turns pixels from the top left into clip space: in a window 800 wide, x = 200 becomes -0.5,
    /// and y = 0 becomes 1, the top edge. The shade is flat, so it is not interpolated across a
    /// rectangle.
    /// </summary>
    const string VERTEX = """
        #version 330
        layout(location = 0) in vec2 at; layout(location = 1) in vec2 uv; layout(location = 2) in vec4 colour; layout(location = 3) in float shade;
        uniform vec2 window; out vec2 texel; out vec4 tint; flat out float kind;
        void main() { texel = uv; tint = colour; kind = shade; gl_Position = vec4(at.x / window.x * 2.0 - 1.0, 1.0 - at.y / window.y * 2.0, 0.0, 1.0); }
        """;

    /// <summary>Colours have premultiplied alpha. Shade 1 is greyscale, 2 is a silhouette.</summary>
    const string SHADED = """
        #version 330
        in vec2 texel; in vec4 tint; flat in float kind; uniform sampler2D texture0; out vec4 colour;
        vec4 shaded() {
            vec4 c = texture(texture0, texel);
            if (kind > 1.5) c.rgb = vec3(.663, .639, .769) * c.a;
            else if (kind > .5) c.rgb = vec3(dot(c.rgb, vec3(.2, .5, .2))) + vec3(.08, .08, .1) * c.a;
            return c * tint; }
        """;
    /// <summary>
    /// SHADED has no main of its own; this and ROUNDED each append one, so both colour their pixels
    /// alike.
    /// </summary>
    const string PLAIN = SHADED + "\nvoid main() { colour = shaded(); }";

    /// <summary>Anti-aliases the corners by the signed distance to a rounded rectangle.</summary>
    const string ROUNDED =
        SHADED
        + """

            uniform vec4 part; uniform vec3 size;
            void main() {
                vec2 at = abs((texel - part.xy) / (part.zw - part.xy) - .5) * size.xy - size.xy * .5 + size.z;
                colour = shaded() * clamp(.5 + size.z - length(max(at, 0.)) - max(min(max(at.x, at.y), 0.), -1.), 0., 1.); }
            """;

    /// <summary>
    /// Reused for each frame. Only the first m_Count * 4 entries belong to the current one.
    /// </summary>
    readonly Vertex[] m_Vertices = new Vertex[MAX_RECTANGLES * 4];
    readonly List<Call> m_Calls = [];
    readonly uint m_Array,
        m_Buffer;
    readonly Shader m_Shader,
        m_Rounded;
    readonly int m_WindowUniform,
        m_RoundedWindowUniform,
        m_PartUniform,
        m_SizeUniform;
    readonly List<Corners> m_Corners = [];
    readonly FadingLayer m_Layer = new();
    Vector2 m_Size;
    int m_Count;

    /// <summary>
    /// The counts stay readable after End, until the next Begin resets them.
    /// </summary>
    public int Rectangles => m_Count;
    public int Calls => m_Calls.Count;
    public long LayerBytes => m_Layer.Bytes;

    public Batch()
    {
        m_Shader = Raylib.LoadShaderFromMemory(VERTEX, PLAIN);
        m_Rounded = Raylib.LoadShaderFromMemory(VERTEX, ROUNDED);
        // Looking up a uniform by name allocates, so it is done once.
        m_WindowUniform = Raylib.GetShaderLocation(m_Shader, "window");
        m_RoundedWindowUniform = Raylib.GetShaderLocation(m_Rounded, "window");
        m_PartUniform = Raylib.GetShaderLocation(m_Rounded, "part");
        m_SizeUniform = Raylib.GetShaderLocation(m_Rounded, "size");
        m_Array = Rlgl.LoadVertexArray();
        // The vertex array records the buffers and attributes set while it is bound, so End only
        // has to bind it again.
        Rlgl.EnableVertexArray(m_Array);
        // Null reserves the space without filling it; End writes the vertices.
        m_Buffer = Rlgl.LoadVertexBuffer(null, MAX_RECTANGLES * 4 * sizeof(Vertex), true);
        Attribute(0, 2, FLOAT, 0);
        Attribute(1, 2, FLOAT, 8);
        Attribute(2, 4, BYTE, 16);
        Attribute(3, 1, FLOAT, 20);
        // The indices follow the same pattern for each rectangle, so they are uploaded once:
        // rectangle 1 has vertices 4 to 7 and gets 4, 5, 6, 4, 6, 7.
        ushort[] corners = new ushort[MAX_RECTANGLES * 6];
        for (int i = 0, first = 0; i < corners.Length; i += 6, first += 4)
        {
            ReadOnlySpan<int> order = [0, 1, 2, 0, 2, 3];
            for (int k = 0; k < 6; k++)
                corners[i + k] = (ushort)(first + order[k]);
        }
        fixed (ushort* data = corners)
            Rlgl.LoadVertexBufferElement(data, corners.Length * sizeof(ushort), false);
        Rlgl.DisableVertexArray();
    }

    static void Attribute(uint a_Index, int a_Count, int a_Type, int a_Offset)
    {
        // Byte components are normalised, so a colour byte of 255 reaches the shader as 1.
        Rlgl.SetVertexAttribute(a_Index, a_Count, a_Type, a_Type == BYTE, sizeof(Vertex), a_Offset);
        Rlgl.EnableVertexAttribute(a_Index);
    }

    public void Begin(int a_Width, int a_Height)
    {
        m_Size = new(a_Width, a_Height);
        m_Count = 0;
        m_Calls.Clear();
        m_Corners.Clear();
    }

    /// <summary>Rectangles added until <see cref="EndRound"/> get rounded corners.</summary>
    public void BeginRound(uint a_Texture, Vector2 a_From, Vector2 a_To, Vector2 a_Size, float a_Radius)
    {
        // The shader uses the UV rectangle to work out where in the shape a pixel lies, so a_From
        // and a_To must be the UVs of the rectangle's opposite corners and must differ on both
        // axes.
        m_Corners.Add(new(new(a_From, a_To.X, a_To.Y), new(a_Size, a_Radius)));
        // Starts a call of its own even if the texture stays the same. Add then joins it while the
        // texture matches; another texture would start a call with square corners.
        m_Calls.Add(new(Step.Draw, a_Texture, m_Count, 0, 1, m_Corners.Count - 1));
    }

    /// <summary>Ends the rounded draw call; the next rectangle starts a new one.</summary>
    public void EndRound() => m_Calls.Add(new(Step.Draw, 0, m_Count, 0, 1));

    /// <summary>Adds a quad: four positions and UVs, counter-clockwise from the top left.</summary>
    public void Add(uint a_Texture, ReadOnlySpan<Vector2> a_At, ReadOnlySpan<Vector2> a_Uv, uint a_Colour, Shade a_Shade)
    {
        // Rectangles beyond the limit are dropped, which keeps the last slot free for Composite.
        // Texture 0 is turned away too, so nothing can join the empty call that EndRound adds.
        if (m_Count == MAX_RECTANGLES - 1 || a_Texture == 0)
            return;
        // Only the last call can be extended, since joining an earlier one would change what
        // covers what. Textures 5, 5, 7, 5 make three calls.
        if (m_Calls.Count == 0 || m_Calls[^1].Texture != a_Texture || m_Calls[^1].Step != Step.Draw)
            m_Calls.Add(new(Step.Draw, a_Texture, m_Count, 0, 1));
        Span<Vertex> vertices = m_Vertices.AsSpan(m_Count++ * 4, 4);
        for (int i = 0; i < 4; i++)
        {
            vertices[i] = new()
            {
                At = a_At[i],
                Uv = a_Uv[i],
                Colour = a_Colour,
                Shade = (float)a_Shade,
            };
        }

        // Call is a struct and the list's indexer returns a copy, so the count is raised through a
        // span over the list's own storage.
        CollectionsMarshal.AsSpan(m_Calls)[^1].Count++;
    }

    /// <summary>
    /// The rectangles added from here to EndLayer go into the layer, and fade as one picture
    /// instead of showing through each other.
    /// </summary>
    public void BeginLayer() => m_Calls.Add(new(Step.BeginLayer, 0, m_Count, 0, 1));

    public void EndLayer(float a_Alpha) => m_Calls.Add(new(Step.EndLayer, 0, m_Count, 0, a_Alpha));

    public void End()
    {
        // These two calls unbind the shader and the vertex array, so they come first.
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        Rlgl.DrawRenderBatchActive();
        // All vertices go up once, before the first call is drawn; the calls then only choose
        // ranges of them.
        fixed (Vertex* data = m_Vertices)
            Rlgl.UpdateVertexBuffer(m_Buffer, data, m_Count * 4 * sizeof(Vertex), 0);
        // A uniform belongs to one shader program, so both need the window's size.
        Raylib.SetShaderValue(m_Rounded, m_RoundedWindowUniform, m_Size, ShaderUniformDataType.Vec2);
        Raylib.SetShaderValue(m_Shader, m_WindowUniform, m_Size, ShaderUniformDataType.Vec2);
        Rlgl.EnableShader(m_Shader.Id);
        Rlgl.EnableVertexArray(m_Array);
        Rlgl.DisableBackfaceCulling();
        // Order alone decides what is on top, so the depth test must not reject anything.
        Rlgl.DisableDepthTest();
        Rlgl.ActiveTextureSlot(0);
        foreach (ref Call call in CollectionsMarshal.AsSpan(m_Calls))
        {
            if (call.Step == Step.BeginLayer)
            {
                m_Layer.Begin((int)m_Size.X, (int)m_Size.Y);
            }
            else if (call.Step == Step.EndLayer)
            {
                // End supplies the layer's texture, which is then drawn with the plain shader that
                // is still enabled.
                Composite(m_Layer.End(), call.Alpha);
            }
            else if (call.Count == 0)
            {
                // EndRound's marker is such a call, and so is a BeginRound that no rectangle
                // followed.
                continue;
            }
            else if (call.Corners < 0)
            {
                Draw(call.Texture, call.First, call.Count);
            }
            else
            {
                // Each rounded call has its own rectangle and radius, so these are set just before
                // it is drawn.
                Raylib.SetShaderValue(m_Rounded, m_PartUniform, m_Corners[call.Corners].Part, ShaderUniformDataType.Vec4);
                Raylib.SetShaderValue(m_Rounded, m_SizeUniform, m_Corners[call.Corners].Size, ShaderUniformDataType.Vec3);
                Rlgl.EnableShader(m_Rounded.Id);
                Draw(call.Texture, call.First, call.Count);
                // The calls that follow expect the plain shader.
                Rlgl.EnableShader(m_Shader.Id);
            }
        }
        // Undoes the bindings, culling and blending set above, so that drawing after this frame's
        // interface does not inherit them.
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.DisableTexture();
        Rlgl.EnableBackfaceCulling();
        Rlgl.SetBlendMode(BlendMode.Alpha);
        m_Layer.Sweep();
    }

    static void Draw(uint a_Texture, int a_First, int a_Count)
    {
        Rlgl.EnableTexture(a_Texture);
        // A rectangle has six indices: First 10 and Count 3 draw 18 indices from index 60.
        Rlgl.DrawVertexArrayElements(a_First * 6, a_Count * 6, null);
    }

    /// <summary>Draws the fading layer over the window. V is flipped because render textures are stored bottom-up.</summary>
    void Composite(uint a_Texture, float a_Alpha)
    {
        // Premultiplied colours fade by scaling all four channels alike: 0.5 gives 128 in each
        // byte, or 0x80808080. Alpha must lie between 0 and 1, or the value would spill into the
        // neighbouring bytes.
        uint level = (uint)(a_Alpha * 255 + .5f),
            colour = level | level << 8 | level << 16 | level << 24;
        Vertex* corners = stackalloc Vertex[4];
        corners[0] = new() { Uv = new(0, 1), Colour = colour };
        corners[1] = new() { At = new(0, m_Size.Y), Colour = colour };
        corners[2] = new()
        {
            At = m_Size,
            Uv = new(1, 0),
            Colour = colour,
        };
        corners[3] = new()
        {
            At = new(m_Size.X, 0),
            Uv = new(1, 1),
            Colour = colour,
        };
        // Overwrites only the reserved last slot, so the frame's uploaded vertices stay intact.
        // Several layers can share the slot, as each is drawn before the next one is written.
        Rlgl.UpdateVertexBuffer(m_Buffer, corners, 4 * sizeof(Vertex), (MAX_RECTANGLES - 1) * 4 * sizeof(Vertex));
        Draw(a_Texture, MAX_RECTANGLES - 1, 1);
    }
}
