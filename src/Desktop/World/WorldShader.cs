using System.Numerics;
using Raylib_cs;

namespace Pobbles.Desktop;

/// <summary>A small program on the graphics card; light is worked out for each corner of a triangle.</summary>
sealed unsafe class WorldShader
{
    const string PASS_ON = """
        #version 330
        centroid in vec4 c; out vec4 o;
        void main() { o = c; }
        """;

    /// <summary>Ground, shade, particles: colours are final but for the light of the day.</summary>
    public const string FLAT = """
        #version 330
        in vec3 vertexPosition; in vec4 vertexColor;
        uniform mat4 mvp; uniform vec3 lamp; uniform vec4 mixed; centroid out vec4 c;
        void main() {
            c = vec4(mix(vertexColor.rgb, mixed.rgb, step(.001, mixed.a)) * lamp, vertexColor.a * (mixed.a > 0. ? mixed.a : 1.));
            gl_Position = mvp * vec4(vertexPosition, 1.);
        }
        """;

    /// <summary>Foam and arcs on the water: a normal's x and z say where they drift, y is their moment in the swell.</summary>
    public const string FOAM = """
        #version 330
        in vec3 vertexPosition; in vec3 vertexNormal; in vec4 vertexColor;
        uniform mat4 mvp; uniform vec3 lamp; uniform float time; centroid out vec4 c;
        void main() {
            c = vec4(vertexColor.rgb * lamp, vertexColor.a * (.55 + .45 * sin(time * .9 + vertexNormal.y)));
            gl_Position = mvp * vec4(vertexPosition + vec3(vertexNormal.x, 0., vertexNormal.z) * sin(time * .9 + vertexNormal.y - 1.), 1.);
        }
        """;

    /// <summary>Everything of clay. The colour's fourth part is openness; a colour is deepened or lifted towards its own hue, never greyed.</summary>
    public const string CLAY = """
        #version 330
        in vec3 vertexPosition; in vec3 vertexNormal; in vec4 vertexColor;
        uniform mat4 mvp; uniform mat4 world; uniform vec3 eye; uniform vec3 sun; uniform vec3 lamp; uniform vec4 mixed; uniform float spot; uniform float grey;
        centroid out vec4 c;
        vec3 light(vec3 b, vec3 n, float open) {
            float t = dot(n, sun) * .5 + .5; t *= sqrt(t) * (.5 + .5 * open);
            float m = max(b.r, max(b.g, b.b)), h = max(dot(n, normalize(sun + eye)), 0.);
            vec3 l = b * (1. + mix(-.85, .36, t) * (1. - b)) * mix(vec3(.90, .84, .93), vec3(1.03, 1.01, .95), t);
            l = mix(l, vec3(1., .97, .88), .20 * t * t * m) * mix(vec3(.66, .54, .58), vec3(1.), min(1., .35 + .7 * open));
            return mix(l, vec3(1.), spot * pow(h, 16.) * m);
        }
        void main() {
            vec3 l = light(vertexColor.rgb, normalize(mat3(world) * vertexNormal), vertexColor.a);
            l = mix(l, vec3(dot(l, vec3(.30, .55, .15))), grey);
            float glow = step(dot(vertexNormal, vertexNormal), .5) * clamp(1.6 * (1. - lamp.r), 0., 1.);
            l = mix(l * lamp, mix(vertexColor.rgb, vec3(1., .82, .42), .75), glow);
            c = vec4(mix(l, mixed.rgb, mixed.a), 1.);
            gl_Position = mvp * vec4(vertexPosition, 1.);
        }
        """;

    readonly uint m_Program;
    readonly Dictionary<string, int> m_Places = [];

    public WorldShader(string a_Corner) => m_Program = Raylib.LoadShaderFromMemory(a_Corner, PASS_ON).Id;

    public void Begin() => Rlgl.EnableShader(m_Program);

    int Place(string a_Name)
    {
        if (m_Places.TryGetValue(a_Name, out int place)) return place;
        fixed (byte* name = System.Text.Encoding.ASCII.GetBytes(a_Name + '\0')) place = Rlgl.GetLocationUniform(m_Program, (sbyte*)name);
        return m_Places[a_Name] = place;
    }

    public void Set(string a_Name, float a_Value) => Rlgl.SetUniform(Place(a_Name), &a_Value, (int)ShaderUniformDataType.Float, 1);
    public void Set(string a_Name, Vector3 a_Value) => Rlgl.SetUniform(Place(a_Name), &a_Value, (int)ShaderUniformDataType.Vec3, 1);
    public void Set(string a_Name, Vector4 a_Value) => Rlgl.SetUniform(Place(a_Name), &a_Value, (int)ShaderUniformDataType.Vec4, 1);

    // The library keeps its matrices the other way round.
    public void Set(string a_Name, in Matrix4x4 a_Value) => Rlgl.SetUniformMatrix(Place(a_Name), Matrix4x4.Transpose(a_Value));
}
