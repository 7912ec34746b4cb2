using System.Numerics;
using Raylib_cs;

namespace Pobbles.Desktop;

/// <summary>Renders the 3D world for each camera.</summary>
sealed partial class WorldPainter
{
    /// <summary>Cameras with at least this order draw over the UI.</summary>
    const int ABOVE_INTERFACE = 100;
    const float LEAN = .4f;
    const int SOURCE_ALPHA = 0x0302,
        ONE_MINUS_SOURCE_ALPHA = 0x0303,
        ONE = 1,
        ADD = 0x8006;

    readonly WorldShader m_Clay = new(WorldShader.Clay(false)),
        m_Parts = new(WorldShader.Clay(true)),
        m_Flat = new(WorldShader.FLAT),
        m_Foam = new(WorldShader.FOAM),
        m_Shade = new(WorldShader.SHADE);
    readonly Dictionary<(Shape, uint), GpuMesh[]> m_Shapes = [];
    readonly Vector4[] m_Transforms = new Vector4[Shape.MAX_PARTS * 3];
    Island? m_Island;
    GpuMesh[] m_Sea = [],
        m_Land = [],
        m_Decals = [],
        m_Surf = [];
    Matrix4x4 m_ViewProjection;
    Vector3 m_LightColour;

    /// <summary>The camera's bend in clip space.</summary>
    Vector2 m_Bend;

    /// <summary>Draws either the cameras below the UI or those above it.</summary>
    public void Draw(bool a_AboveInterface)
    {
        if (!a_AboveInterface)
        {
            foreach (Camera? camera in Camera.Drawing.Where(c => c.Target != null).ToArray())
                Guard.Run(() => PaintTarget(camera), camera);
        }

        IEnumerable<Camera> onWindow = Camera.Drawing.Where(c => c.Target == null);
        foreach (Camera camera in onWindow.Where(c => (c.Order >= ABOVE_INTERFACE) == a_AboveInterface).ToArray())
            Guard.Run(() => Paint(camera), camera);
    }

    /// <summary>Sets the blend mode and the uniforms that all draw calls of a camera share.</summary>
    void BeginCamera(Camera a_Camera)
    {
        m_ViewProjection = a_Camera.View * a_Camera.Projection;
        m_Bend = a_Camera.Bend * new Vector2(a_Camera.Projection.M11, a_Camera.Projection.M22);
        // Blend alpha separately, so that translucent geometry does not make the target translucent.
        Rlgl.SetBlendFactorsSeparate(SOURCE_ALPHA, ONE_MINUS_SOURCE_ALPHA, ONE, ONE_MINUS_SOURCE_ALPHA, ADD, ADD);
        Rlgl.SetBlendMode(BlendMode.CustomSeparate);
        // Cameras with their own layers, such as portraits, always get daylight.
        Colour colour = a_Camera.Layers.Length == 0 && Sunlight.Current is { } sun ? sun.Colour : Colour.White;
        m_LightColour = new Vector3(colour.R, colour.G, colour.B) / 255;
        Vector3 ahead = a_Camera.Forward;
        // The sun turns with the camera, so that light always comes from the upper left.
        float turn = MathF.Atan2(ahead.X, ahead.Z);
        Vector3 sunward = Vector3.Transform(Shading.SUN, Quaternion.CreateFromAxisAngle(Vector3.UnitY, turn));
        foreach (WorldShader clay in (ReadOnlySpan<WorldShader>)[m_Clay, m_Parts])
        {
            clay.Begin();
            clay.Set("see", m_ViewProjection);
            clay.Set("bend", m_Bend);
            clay.Set("eye", -ahead);
            clay.Set("sun", sunward);
            clay.Set("lamp", m_LightColour);
        }
        m_Foam.Begin();
        m_Foam.Set("lamp", m_LightColour);
        m_Foam.Set("mvp", m_ViewProjection);
        m_Foam.Set("time", (float)(Clock.Now % 6283));
        m_Shade.Begin();
        m_Shade.Set("lamp", m_LightColour);
        m_Shade.Set("see", m_ViewProjection);
        m_Shade.Set("bend", m_Bend);
        m_Flat.Begin();
        m_Flat.Set("lamp", m_LightColour);
    }

    static void ResetRenderState()
    {
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.EnableBackfaceCulling();
        Rlgl.DisableDepthTest();
        Rlgl.EnableDepthMask();
    }

    void LoadIsland(Island? a_Island)
    {
        if (m_Island == a_Island)
            return;
        m_Island = a_Island;
        static GpuMesh[] Load(IReadOnlyList<MeshData>? a_Meshes) => [.. (a_Meshes ?? []).Select(m => new GpuMesh(m))];
        GroundMeshes? meshes = a_Island == null ? null : new GroundMeshes(a_Island);
        m_Sea = Load(meshes?.Sea);
        m_Land = Load(meshes?.Land);
        m_Decals = Load(meshes?.Decals);
        m_Surf = Load(meshes?.Foam);
    }

    void DrawUnlit(GpuMesh[] a_Meshes)
    {
        m_Flat.Begin();
        m_Flat.Set("mvp", m_ViewProjection);
        foreach (GpuMesh mesh in a_Meshes)
            mesh.Draw();
    }

    void DrawGround()
    {
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthTest();
        DrawUnlit(m_Sea);
        Rlgl.EnableBackfaceCulling();
        Rlgl.EnableDepthTest();
        DrawUnlit(m_Land);
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthMask();
        DrawUnlit(m_Decals);
        Rlgl.EnableDepthMask();
        Rlgl.EnableBackfaceCulling();
    }

    void DrawFoam()
    {
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthMask();
        m_Foam.Begin();
        foreach (GpuMesh mesh in m_Surf)
            mesh.Draw();
        Rlgl.EnableDepthMask();
        Rlgl.EnableBackfaceCulling();
    }

    /// <param name="a_StillPartsOnly">Leaves out the parts that move by themselves.</param>
    void DrawModels(IEnumerable<Model> a_Models, Camera a_Camera, bool a_StillPartsOnly = false)
    {
        // Blending would cost a software renderer a sixth of the frame.
        Rlgl.DisableColorBlend();
        foreach (Model model in a_Models)
        {
            if (model.Shape is { } shape && model.CurrentOpacity == 1)
                DrawModel(model, a_Camera, a_StillPartsOnly ? ~shape.MovingParts : uint.MaxValue);
        }
        Rlgl.EnableColorBlend();
    }

    /// <summary>Draws from back to front. Each model writes its depth first, so that only its nearest surface shows.</summary>
    void DrawTranslucent(Model[] a_Models, Camera a_Camera)
    {
        IEnumerable<Model> translucent = a_Models.Where(m => m.Shape != null && m.CurrentOpacity is > 0 and < 1);
        foreach (Model model in translucent.OrderByDescending(m => Vector3.Dot(m.Owner.Position, a_Camera.Forward)))
        {
            Rlgl.ColorMask(false, false, false, false);
            DrawModel(model, a_Camera, uint.MaxValue);
            Rlgl.ColorMask(true, true, true, true);
            DrawModel(model, a_Camera, uint.MaxValue);
        }
    }

    void DrawModel(Model a_Model, Camera a_Camera, uint a_Parts)
    {
        Shape shape = a_Model.Shape!;
        Matrix4x4 world = a_Model.ToWorld;
        if (!InView(shape, world))
            return;
        Vector3 ahead = a_Camera.Forward;
        float down = MathF.Asin(Math.Clamp(-ahead.Y, -1, 1)) * LEAN;
        // Creatures that face the camera lean back a little, so that their faces are visible from above.
        Vector3 front = Vector3.TransformNormal(Vector3.UnitZ, world);
        float leanAngle = shape.Walks
            ? down * -Vector3.Dot(Vector3.Normalize(front with { Y = 0 }), Vector3.Normalize(ahead with { Y = 0 }))
            : 0;
        Matrix4x4 lean = Matrix4x4.CreateRotationX(-leanAngle, new(0, .6f, 0));
        WorldShader clay = BindClayShader(shape);
        clay.Set("spot", shape.Walks ? .22f : 0);
        clay.Set("grey", a_Model.Shade == Shade.Grey ? 1f : 0);
        clay.Set("mixed", a_Model.Shade == Shade.Silhouette ? new Vector4(.165f, .137f, .314f, 1) : a_Model.CurrentTint);
        clay.Set("opacity", a_Model.CurrentOpacity);
        uint shown = a_Model.ShownParts & a_Parts;
        for (int i = 0; i < shape.Parts.Count; i++)
        {
            if ((shown >> i & 1) == 0)
                continue;
            Matrix4x4 own = a_Model.PartTransform(i);
            SetTransform(i, (leanAngle == 0 || shape.Parts[i].Name == "foot" ? own : own * lean) * world);
        }
        Draw(clay, DetailedShape(a_Model, a_Camera), shown);
    }

    /// <summary>Frustum test, with enough margin for animated parts.</summary>
    bool InView(Shape a_Shape, in Matrix4x4 a_World)
    {
        Vector4 middle = Vector4.Transform(Vector3.Transform((a_Shape.Low + a_Shape.High) / 2, a_World), m_ViewProjection);
        middle += new Vector4(m_Bend * middle.W * MathF.Max(middle.W, 0), 0, 0);
        float reach = (a_Shape.High - a_Shape.Low).Length() * Vector3.TransformNormal(Vector3.UnitY, a_World).Length() + 1;
        // Convert the margin from world units to clip space.
        float across = new Vector3(m_ViewProjection.M11, m_ViewProjection.M21, m_ViewProjection.M31).Length() * reach,
            up = new Vector3(m_ViewProjection.M12, m_ViewProjection.M22, m_ViewProjection.M32).Length() * reach;
        return middle.W > -reach && MathF.Abs(middle.X) < middle.W + across && MathF.Abs(middle.Y) < middle.W + up;
    }

    /// <summary>
    /// Returns the level of detail for the model's size on screen, or the default one until that has been built.
    /// </summary>
    Shape DetailedShape(Model a_Model, Camera a_Camera)
    {
        Shape shape = a_Model.Shape!;
        if (m_CameraMoving)
            return shape;
        float distance = MathF.Max(1, Vector3.Dot(a_Model.Owner.Position - a_Camera.Owner.Position, a_Camera.Forward));
        float pixels =
            a_Camera.PixelSize.Y
            * a_Camera.Viewport.W
            / (2 * distance * MathF.Tan(a_Camera.FieldOfView * MathF.PI / 360))
            * a_Model.Size;
        // Portraits show few models, so they can afford more detail.
        float tolerance = (a_Camera.Layers.Length > 0 ? .35f : 1) / pixels;
        if (tolerance > ModelLibrary.USUAL)
            return shape;
        float gap =
            tolerance > ModelLibrary.CLOSE ? ModelLibrary.CLOSE
            : tolerance > ModelLibrary.PORTRAIT ? ModelLibrary.PORTRAIT
            : ModelLibrary.LARGE_PORTRAIT;
        Task<Shape> finer = ModelLibrary.Current.Get(a_Model.Name, a_Model.Palette, a_Model.Level, gap);
        return finer.IsCompletedSuccessfully ? finer.Result : shape;
    }

    /// <summary>Draws the particles. They have no shadows or animation.</summary>
    void DrawParticles(Camera a_Camera)
    {
        foreach (Particles particles in Particles.Shown)
        {
            if (!particles.IsAlive || !a_Camera.Sees(particles.Owner.Layer))
                continue;
            foreach ((Shape? shape, Matrix4x4 place) in particles.Pieces)
                DrawParticle(shape, place);
        }
        Task<Shape> puff = ModelLibrary.Current.Get(Chimney.PUFF, Model.CommonPalette);
        foreach (Model model in Model.Shown)
        {
            if (!puff.IsCompletedSuccessfully || !a_Camera.Sees(model.Owner.Layer) || model.Shape == null)
                continue;
            foreach (Chimney chimney in model.Shape.Chimneys)
            {
                for (int i = 0; i < Chimney.PUFFS; i++)
                {
                    (Vector3 place, float size) = chimney.Puff(i, model.LifeTime);
                    DrawParticle(puff.Result, Matrix4x4.CreateScale(size) * Matrix4x4.CreateTranslation(place) * model.ToWorld);
                }
            }
        }
    }

    void DrawParticle(Shape a_Shape, in Matrix4x4 a_Place)
    {
        WorldShader clay = BindClayShader(a_Shape);
        clay.Set("spot", 0f);
        clay.Set("grey", 0f);
        clay.Set("mixed", default(Vector4));
        clay.Set("opacity", a_Shape.Opacity);
        for (int i = 0; i < a_Shape.Parts.Count; i++)
            SetTransform(i, a_Place);
        Draw(clay, a_Shape, uint.MaxValue);
    }
}
