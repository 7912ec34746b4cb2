using System.Numerics;
using Raylib_cs;

namespace Pobbles.Desktop;

/// <summary>A shader program for the 3D world. Lighting is computed per vertex.</summary>
sealed unsafe class WorldShader
{
    const string FRAGMENT = """
        #version 330
        centroid in vec4 c; out vec4 o;
        void main() { o = c; }
        """;

    /// <summary>Applies <see cref="Camera.Bend"/> to a position in clip space, whose w is its depth.</summary>
    const string BEND = "uniform vec2 bend; vec4 bent(vec4 p) { return p + vec4(bend * p.w * max(p.w, 0.), 0., 0.); }";

    /// <summary>For the ground: vertex colours, multiplied by the light colour.</summary>
    public const string FLAT = """
        #version 330
        in vec3 vertexPosition; in vec4 vertexColor;
        uniform mat4 mvp; uniform vec3 lamp; centroid out vec4 c;
        void main() {
            c = vec4(vertexColor.rgb * lamp, vertexColor.a);
            gl_Position = mvp * vec4(vertexPosition, 1.);
        }
        """;

    /// <summary>For shadows: many soft discs in one call, each with its own transform and colour.</summary>
    public static readonly string SHADE = $$"""
        #version 330
        in vec3 vertexPosition; in vec4 vertexNormal; in vec4 vertexColor;
        uniform vec4 places[{{Shape.MAX_PARTS
            * 3}}]; uniform vec4 shades[{{Shape.MAX_PARTS}}]; uniform mat4 see; uniform vec3 lamp; centroid out vec4 c;
        {{BEND}}
        void main() {
            int disc = int(vertexNormal.w * 127. + .5), place = disc * 3;
            vec4 p = vec4(vertexPosition, 1.);
            c = vec4(shades[disc].rgb * lamp, vertexColor.a * shades[disc].a);
            gl_Position = bent(see * vec4(dot(places[place], p), dot(places[place + 1], p), dot(places[place + 2], p), 1.));
        }
        """;

    /// <summary>For foam and ripples. The normal's x and z hold the drift direction, and y holds the phase of the wave in half turns.</summary>
    public const string FOAM = """
        #version 330
        in vec3 vertexPosition; in vec3 vertexNormal; in vec4 vertexColor;
        uniform mat4 mvp; uniform vec3 lamp; uniform float time; centroid out vec4 c;
        void main() {
            float wave = time * .9 + vertexNormal.y * 3.14159;
            c = vec4(vertexColor.rgb * lamp, vertexColor.a * (.55 + .45 * sin(wave)));
            gl_Position = mvp * vec4(vertexPosition + vec3(vertexNormal.x, 0., vertexNormal.z) * sin(wave - 1.), 1.);
        }
        """;

    /// <summary>
    /// For models. Vertex alpha holds ambient occlusion (1 is unoccluded). Shading keeps a colour's hue instead of greying it.
    /// The uniform look holds the strength of the highlight, the greyness and the opacity.
    /// </summary>
    public static string Clay(bool a_HasParts) =>
        $$"""
            #version 330
            in vec3 vertexPosition; in vec4 vertexNormal; in vec4 vertexColor;
            uniform vec4 places[{{(a_HasParts ? Shape.MAX_PARTS * 3 : 3)}}];
            uniform mat4 see; uniform vec3 eye; uniform vec3 sun; uniform vec3 lamp; uniform vec4 mixed; uniform vec3 look;
            centroid out vec4 c;
            {{BEND}}
            vec3 light(vec3 b, vec3 n, float open) {
                float t = dot(n, sun) * .5 + .5; t *= sqrt(t) * (.5 + .5 * open);
                float m = max(b.r, max(b.g, b.b)), h = max(dot(n, normalize(sun + eye)), 0.);
                vec3 l = b * (1. + mix(-.85, .36, t) * (1. - b)) * mix(vec3(.90, .84, .93), vec3(1.03, 1.01, .95), t);
                l = mix(l, vec3(1., .97, .88), .20 * t * t * m) * mix(vec3(.66, .54, .58), vec3(1.), min(1., .35 + .7 * open));
                h *= h; h *= h; h *= h;
                return mix(l, vec3(1.), look.x * h * h * m);
            }
            void main() {
                int part = {{(a_HasParts ? "int(vertexNormal.w * 127. + .5) * 3" : "0")}};
                vec4 x = places[part], y = places[part + 1], z = places[part + 2], p = vec4(vertexPosition, 1.);
                vec3 n = vertexNormal.xyz;
                vec3 l = light(vertexColor.rgb, normalize(vec3(dot(x.xyz, n), dot(y.xyz, n), dot(z.xyz, n))), vertexColor.a);
                l = mix(l, vec3(dot(l, vec3(.30, .55, .15))), look.y);
                float glow = step(dot(n, n), .5) * clamp(1.6 * (1. - lamp.r), 0., 1.);
                l = mix(l * lamp, mix(vertexColor.rgb, vec3(1., .82, .42), .75), glow);
                c = vec4(mix(l, mixed.rgb, mixed.a), look.z);
                gl_Position = bent(see * vec4(dot(x, p), dot(y, p), dot(z, p), 1.));
            }
            """;

    readonly uint m_Program;
    readonly Dictionary<string, int> m_Locations = [];

    public WorldShader(string a_VertexShader) => m_Program = Raylib.LoadShaderFromMemory(a_VertexShader, FRAGMENT).Id;

    public void Begin() => Rlgl.EnableShader(m_Program);

    int Location(string a_Name)
    {
        if (m_Locations.TryGetValue(a_Name, out int place))
            return place;
        fixed (byte* name = System.Text.Encoding.ASCII.GetBytes(a_Name + '\0'))
            place = Rlgl.GetLocationUniform(m_Program, (sbyte*)name);
        return m_Locations[a_Name] = place;
    }

    public void Set(string a_Name, float a_Value) =>
        Rlgl.SetUniform(Location(a_Name), &a_Value, (int)ShaderUniformDataType.Float, 1);

    public void Set(string a_Name, Vector2 a_Value) =>
        Rlgl.SetUniform(Location(a_Name), &a_Value, (int)ShaderUniformDataType.Vec2, 1);

    public void Set(string a_Name, Vector3 a_Value) =>
        Rlgl.SetUniform(Location(a_Name), &a_Value, (int)ShaderUniformDataType.Vec3, 1);

    public void Set(string a_Name, Vector4 a_Value) =>
        Rlgl.SetUniform(Location(a_Name), &a_Value, (int)ShaderUniformDataType.Vec4, 1);

    public void Set(string a_Name, ReadOnlySpan<Vector4> a_Values)
    {
        fixed (void* values = a_Values)
            Rlgl.SetUniform(Location(a_Name), values, (int)ShaderUniformDataType.Vec4, a_Values.Length);
    }

    // Raylib stores matrices transposed.
    public void Set(string a_Name, in Matrix4x4 a_Value) => Rlgl.SetUniformMatrix(Location(a_Name), Matrix4x4.Transpose(a_Value));
}
