using System.Numerics;
using Raylib_cs;

namespace Pobbles.Desktop;

/// <summary>Renders the 3D world for each camera.</summary>
sealed partial class WorldPainter
{
    /// <summary>Cameras with at least this order draw over the UI.</summary>
    const int ABOVE_INTERFACE = 100;
    const int SWEEP_INTERVAL_FRAMES = 3600;
    const int SOURCE_ALPHA = 0x0302,
        ONE_MINUS_SOURCE_ALPHA = 0x0303,
        ONE = 1,
        ADD = 0x8006;

    readonly WorldShader m_Clay = new(WorldShader.Clay(false)),
        m_Parts = new(WorldShader.Clay(true)),
        m_Flat = new(WorldShader.FLAT),
        m_Foam = new(WorldShader.FOAM),
        m_Shade = new(WorldShader.SHADE);
    readonly MeshCache m_Meshes = new();
    readonly List<Camera> m_Cameras = [];
    long m_Frame;
    int m_SceneLoads;

    // The camera that is being drawn.
    Camera m_Camera = null!;
    Matrix4x4 m_ViewProjection;
    Vector3 m_Eye,
        m_Ahead,
        m_LightColour;

    /// <summary>The width and height of one unit in clip space.</summary>
    Vector2 m_Zoom;

    /// <summary>The camera's bend in clip space.</summary>
    Vector2 m_Bend;

    /// <summary>Draws either the cameras below the UI or those above it.</summary>
    public void Draw(bool a_AboveInterface)
    {
        if (!a_AboveInterface)
        {
            BeginFrame();
            foreach (Camera camera in m_Cameras)
            {
                if (camera.Target != null)
                    Paint(camera);
            }
        }

        foreach (Camera camera in m_Cameras)
        {
            if (camera.Target == null && (camera.Order >= ABOVE_INTERFACE) == a_AboveInterface)
                Paint(camera);
        }
    }

    void BeginFrame()
    {
        ForgetUnseenFigures();
        m_Frame++;
        IsSettled = true;
        m_Cameras.Clear();
        m_Cameras.AddRange(Camera.Drawing);
        // Drafts need their meshes as soon as the camera moves, however long it has rested.
        if (m_Frame % SWEEP_INTERVAL_FRAMES == 0)
            m_Meshes.Sweep([.. m_Figures.Values.Select(a_Figure => a_Figure.FarShape)]);
        if (m_SceneLoads != Scenes.LoadCount)
            ReleaseLastScene();
    }

    void ReleaseLastScene()
    {
        m_SceneLoads = Scenes.LoadCount;
        m_Meshes.Clear();
        m_Batches.Clear();
        LoadIsland(Ground.Current?.Island);
        if (m_Island == null)
            return;
        ModelLibrary.Current.KeepPalette(m_Island.Palette.Name);
        Memory.Release();
    }

    /// <summary>Renders a camera into its target or the window. An exception ends only this camera's drawing.</summary>
    public void Paint(Camera a_Camera)
    {
        try
        {
            if (a_Camera.Target != null)
                PaintTarget(a_Camera);
            else if (a_Camera.IsWhole && a_Camera.Layers.Length == 0)
                PaintWorld(a_Camera);
            else
                PaintViewport(a_Camera);
            DrawOverlay(a_Camera);
        }
        catch (Exception e)
        {
            Log.Error(e, a_Camera);
            EndPass();
        }
    }

    static void DrawOverlay(Camera a_Camera)
    {
        if (a_Camera.Target != null || a_Camera.Overlay.A == 0)
            return;
        Vector4 part = a_Camera.Viewport;
        Vector2 size = Camera.Screen;
        Raylib.DrawRectangleV(
            new(part.X * size.X, (1 - part.Y - part.W) * size.Y),
            new(part.Z * size.X, part.W * size.Y),
            ToColor(a_Camera.Overlay)
        );
    }

    static Color ToColor(Colour a_Colour) => new(a_Colour.R, a_Colour.G, a_Colour.B, a_Colour.A);

    /// <summary>Sets the uniforms that all draw calls of a camera share, and finds the models in its view.</summary>
    void BeginCamera(Camera a_Camera)
    {
        m_Camera = a_Camera;
        m_Eye = a_Camera.Owner.Position;
        m_Ahead = a_Camera.Forward;
        Matrix4x4 projection = a_Camera.Projection;
        m_ViewProjection = a_Camera.View * projection;
        m_Zoom = new(projection.M11, projection.M22);
        m_Bend = a_Camera.Bend * m_Zoom;
        if (a_Camera.Layers.Length == 0)
            LoadIsland(Ground.Current?.Island);
        // Cameras with their own layers, such as portraits, always get daylight.
        Colour colour = a_Camera.Layers.Length == 0 && Sunlight.Current is { } sun ? sun.Colour : Colour.White;
        m_LightColour = new Vector3(colour.R, colour.G, colour.B) / 255;
        // The sun turns with the camera, so that light always comes from the upper left.
        float turn = MathF.Atan2(m_Ahead.X, m_Ahead.Z);
        Vector3 sunward = Vector3.Transform(Shading.SUN, Quaternion.CreateFromAxisAngle(Vector3.UnitY, turn));
        foreach (WorldShader clay in (ReadOnlySpan<WorldShader>)[m_Clay, m_Parts])
        {
            clay.Begin();
            clay.Set("see", m_ViewProjection);
            clay.Set("bend", m_Bend);
            clay.Set("eye", -m_Ahead);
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
        m_Flat.Set("mvp", m_ViewProjection);
        FindFiguresInView(projection.M22 * a_Camera.PixelSize.Y * a_Camera.Viewport.W / 2);
    }

    /// <summary>Starts drawing the world into a render texture or, without one, into the window.</summary>
    static void BeginPass(RenderTexture2D? a_Target)
    {
        if (a_Target is { } target)
            Raylib.BeginTextureMode(target);
        // Blend alpha separately, so that translucent geometry does not make the target translucent.
        Rlgl.SetBlendFactorsSeparate(SOURCE_ALPHA, ONE_MINUS_SOURCE_ALPHA, ONE, ONE_MINUS_SOURCE_ALPHA, ADD, ADD);
        Rlgl.SetBlendMode(BlendMode.CustomSeparate);
        Rlgl.EnableDepthTest();
    }

    /// <summary>Restores the state for drawing flat pictures into the window.</summary>
    static void EndPass()
    {
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.EnableBackfaceCulling();
        Rlgl.DisableDepthTest();
        Rlgl.EnableDepthMask();
        Rlgl.DisableScissorTest();
        Display.Bind();
    }

    void Clear(int a_Width, int a_Height)
    {
        bool showsIsland = m_Island != null && m_Camera.Layers.Length == 0;
        Color ground = ToColor(showsIsland ? m_Camera.Background with { A = 255 } : m_Camera.Background);
        Raylib.ClearBackground(ground);
        if (m_Camera.Sky.A == 0)
            return;
        Rlgl.DisableDepthTest();
        Raylib.DrawRectangleGradientV(0, 0, a_Width, a_Height / 2, ToColor(m_Camera.Sky), ground);
        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableDepthTest();
    }

    void DrawAll()
    {
        if (m_Camera.Layers.Length == 0)
        {
            DrawGround();
            DrawFoam();
        }
        DrawThings(m_InView);
    }

    /// <summary>Draws the given models, and everything else above the ground that can change in each frame.</summary>
    void DrawThings(List<Figure> a_Figures)
    {
        DrawTiles();
        DrawShadows(a_Figures);
        DrawRings();
        DrawOpaque(a_Figures);
        DrawMovingParts();
        DrawImages();
        DrawParticles();
        DrawLines();
        DrawTrails();
        DrawTranslucent(a_Figures);
    }

    /// <summary>Whether a sphere may reach into the camera's view.</summary>
    bool IsInView(Vector3 a_Centre, float a_Radius)
    {
        Vector4 centre = ToClipSpace(a_Centre);
        Vector2 limit = new Vector2(centre.W) + (m_Zoom + Vector2.One) * a_Radius;
        return centre.W > -a_Radius && MathF.Abs(centre.X) < limit.X && MathF.Abs(centre.Y) < limit.Y;
    }

    /// <summary>A point in clip space, whose W is its depth.</summary>
    Vector4 ToClipSpace(Vector3 a_Point)
    {
        Vector4 point = Vector4.Transform(a_Point, m_ViewProjection);
        return point + new Vector4(m_Bend * point.W * MathF.Max(point.W, 0), 0, 0);
    }
}
