using System.Numerics;
using Raylib_cs;

namespace Pobbles.Desktop;

/// <summary>Draws what the cameras see.</summary>
sealed partial class WorldPainter
{
    /// <summary>Cameras from this order on draw over the interface.</summary>
    const int ABOVE_INTERFACE = 100;
    const float LEAN = .4f;
    const int SOURCE_ALPHA = 0x0302,
        REST_OF_ALPHA = 0x0303,
        ONE = 1,
        ADD = 0x8006;

    readonly WorldShader m_Clay = new(WorldShader.Clay(false)),
        m_Parts = new(WorldShader.Clay(true)),
        m_Flat = new(WorldShader.FLAT),
        m_Foam = new(WorldShader.FOAM),
        m_Shade = new(WorldShader.SHADE);
    readonly Dictionary<(Shape, uint), CardMesh[]> m_Shapes = [];
    readonly Vector4[] m_Places = new Vector4[Shape.MOST_PARTS * 3];
    Island? m_Island;
    CardMesh[] m_Sea = [],
        m_Land = [],
        m_Marks = [],
        m_Surf = [];
    Matrix4x4 m_See;
    Vector3 m_Lamp;

    /// <summary>All cameras below the interface, or all above it.</summary>
    public void Draw(bool a_AboveInterface)
    {
        if (!a_AboveInterface)
        {
            foreach (Camera? camera in Camera.Drawing.Where(c => c.Target != null).ToArray())
                Guard.Run(() => PaintTarget(camera), camera);
        }

        foreach (
            Camera? camera in Camera
                .Drawing.Where(c => c.Target == null && c.Order >= ABOVE_INTERFACE == a_AboveInterface)
                .ToArray()
        )
        {
            Guard.Run(() => Paint(camera), camera);
        }
    }

    /// <summary>Sets up everything that is the same for all that one camera sees.</summary>
    void Look(Camera a_Camera)
    {
        m_See = a_Camera.View * a_Camera.Projection;
        // What is drawn see-through leaves the picture itself as solid as it was.
        Rlgl.SetBlendFactorsSeparate(SOURCE_ALPHA, REST_OF_ALPHA, ONE, REST_OF_ALPHA, ADD, ADD);
        Rlgl.SetBlendMode(BlendMode.CustomSeparate);
        // Portraits and the like are lit as by day.
        Colour colour = a_Camera.Layers.Length == 0 && Sunlight.Current is { } sun ? sun.Colour : Colour.White;
        m_Lamp = new Vector3(colour.R, colour.G, colour.B) / 255;
        Vector3 ahead = a_Camera.Forward;
        // The sun stands at the viewer's upper left, wherever he turns.
        float turn = MathF.Atan2(ahead.X, ahead.Z);
        Vector3 sunward = Vector3.Transform(Shading.SUN, Quaternion.CreateFromAxisAngle(Vector3.UnitY, turn));
        foreach (WorldShader clay in (ReadOnlySpan<WorldShader>)[m_Clay, m_Parts])
        {
            clay.Begin();
            clay.Set("see", m_See);
            clay.Set("eye", -ahead);
            clay.Set("sun", sunward);
            clay.Set("lamp", m_Lamp);
        }
        m_Foam.Begin();
        m_Foam.Set("lamp", m_Lamp);
        m_Foam.Set("mvp", m_See);
        m_Foam.Set("time", (float)(Clock.Now % 6283));
        m_Shade.Begin();
        m_Shade.Set("lamp", m_Lamp);
        m_Shade.Set("see", m_See);
        m_Flat.Begin();
        m_Flat.Set("lamp", m_Lamp);
    }

    static void End()
    {
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.EnableBackfaceCulling();
        Rlgl.DisableDepthTest();
        Rlgl.EnableDepthMask();
    }

    void Settle(Island? a_Island)
    {
        if (m_Island == a_Island)
            return;
        m_Island = a_Island;
        static CardMesh[] Load(IReadOnlyList<MeshData>? a_Meshes) => [.. (a_Meshes ?? []).Select(m => new CardMesh(m))];
        GroundMeshes? meshes = a_Island == null ? null : new GroundMeshes(a_Island);
        (m_Sea, m_Land, m_Marks, m_Surf) = (Load(meshes?.Sea), Load(meshes?.Land), Load(meshes?.Marks), Load(meshes?.Foam));
    }

    void Flat(CardMesh[] a_Meshes)
    {
        m_Flat.Begin();
        m_Flat.Set("mvp", m_See);
        foreach (CardMesh mesh in a_Meshes)
            mesh.Draw();
    }

    void Ground()
    {
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthTest();
        Flat(m_Sea);
        Rlgl.EnableBackfaceCulling();
        Rlgl.EnableDepthTest();
        Flat(m_Land);
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthMask();
        Flat(m_Marks);
        Rlgl.EnableDepthMask();
        Rlgl.EnableBackfaceCulling();
    }

    void Foam()
    {
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthMask();
        m_Foam.Begin();
        foreach (CardMesh mesh in m_Surf)
            mesh.Draw();
        Rlgl.EnableDepthMask();
        Rlgl.EnableBackfaceCulling();
    }

    void Things(IEnumerable<Model> a_Models, Camera a_Camera)
    {
        // Clay is solid: mixing it with what is behind costs the processor a sixth of the frame.
        Rlgl.DisableColorBlend();
        Vector3 ahead = a_Camera.Forward;
        float down = MathF.Asin(Math.Clamp(-ahead.Y, -1, 1)) * LEAN;
        foreach (Model model in a_Models)
        {
            if (model.Shape is not { } shape)
                continue;
            Matrix4x4 world = model.ToWorld;
            if (!InView(shape, world))
                continue;
            Stance? stance = model.Stance;
            // Seen from above, a face slides under the brow: creatures lean back a little when they look at the viewer.
            Vector3 front = Vector3.TransformNormal(Vector3.UnitZ, world);
            float look = shape.Walks
                ? down * -Vector3.Dot(Vector3.Normalize(front with { Y = 0 }), Vector3.Normalize(ahead with { Y = 0 }))
                : 0;
            Matrix4x4 lean =
                Matrix4x4.CreateTranslation(0, -.6f, 0)
                * Matrix4x4.CreateRotationX(-look)
                * Matrix4x4.CreateTranslation(0, .6f, 0);
            WorldShader clay = Clay(shape);
            clay.Set("spot", shape.Walks ? .22f : 0);
            clay.Set("grey", model.Shade == Shade.Grey ? 1f : 0);
            clay.Set("mixed", model.Shade == Shade.Silhouette ? new Vector4(.165f, .137f, .314f, 1) : model.Mixed);
            uint shown = stance?.Shown ?? shape.AtRest;
            for (int i = 0; i < shape.Parts.Count; i++)
            {
                if ((shown >> i & 1) == 0)
                    continue;
                Matrix4x4 own = stance?.Parts[i] ?? Matrix4x4.Identity;
                Place(i, (look == 0 || shape.Parts[i].Name == "foot" ? own : own * lean) * world);
            }
            Draw(clay, Finer(model, a_Camera), shown);
        }
        Rlgl.EnableColorBlend();
    }

    /// <summary>Whether any of a model may be seen; generous enough for whatever its parts do.</summary>
    bool InView(Shape a_Shape, in Matrix4x4 a_World)
    {
        Vector4 middle = Vector4.Transform(Vector3.Transform((a_Shape.Low + a_Shape.High) / 2, a_World), m_See);
        float reach = (a_Shape.High - a_Shape.Low).Length() * Vector3.TransformNormal(Vector3.UnitY, a_World).Length() + 1;
        // A length across the view counts as much on the picture as the projection says.
        float across = new Vector3(m_See.M11, m_See.M21, m_See.M31).Length() * reach,
            up = new Vector3(m_See.M12, m_See.M22, m_See.M32).Length() * reach;
        return middle.W > -reach && MathF.Abs(middle.X) < middle.W + across && MathF.Abs(middle.Y) < middle.W + up;
    }

    /// <summary>The model as fine as it has to be from there. Until that is built, the usual one serves.</summary>
    Shape Finer(Model a_Model, Camera a_Camera)
    {
        Shape shape = a_Model.Shape!;
        if (m_InMotion)
            return shape;
        float distance = MathF.Max(1, Vector3.Dot(a_Model.Owner.Position - a_Camera.Owner.Position, a_Camera.Forward));
        float pixels =
            a_Camera.PixelSize.Y
            * a_Camera.Viewport.W
            / (2 * distance * MathF.Tan(a_Camera.FieldOfView * MathF.PI / 360))
            * a_Model.Size;
        // Few stand in a portrait, and there one looks at their eyes.
        float off = (a_Camera.Layers.Length > 0 ? .35f : 1) / pixels;
        if (off > ModelLibrary.USUAL)
            return shape;
        float gap =
            off > ModelLibrary.CLOSE ? ModelLibrary.CLOSE
            : off > ModelLibrary.PORTRAIT ? ModelLibrary.PORTRAIT
            : ModelLibrary.LARGE_PORTRAIT;
        Task<Shape> finer = ModelLibrary.Current.Get(a_Model.Name, a_Model.Palette, a_Model.Level, gap);
        return finer.IsCompletedSuccessfully ? finer.Result : shape;
    }

    /// <summary>Small models of effects; they need no shadow and no face.</summary>
    void Pieces(Camera a_Camera)
    {
        foreach (Particles particles in Particles.Shown)
        {
            if (!particles.IsAlive || !a_Camera.Sees(particles.Owner.Layer))
                continue;
            foreach ((Shape? shape, Matrix4x4 place) in particles.Pieces)
            {
                WorldShader clay = Clay(shape);
                clay.Set("spot", 0f);
                clay.Set("grey", 0f);
                clay.Set("mixed", default(Vector4));
                for (int i = 0; i < shape.Parts.Count; i++)
                    Place(i, place);
                Draw(clay, shape, uint.MaxValue);
            }
        }
    }
}
