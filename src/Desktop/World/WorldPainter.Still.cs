using System.Numerics;
using System.Runtime.CompilerServices;
using Raylib_cs;

namespace Pobbles.Desktop;

sealed partial class WorldPainter
{
    /// <summary>
    /// The cached image of the static world is redrawn when more models than this have come to rest outside it.
    /// </summary>
    const int MAX_UNCACHED_STATIC_MODELS = 8;
    const double STATIC_AFTER_SECONDS = 1;

    /// <summary>A model's state in the previous frame, for detecting changes.</summary>
    sealed class ModelState
    {
        public Matrix4x4 Transform;
        public (Shape?, Shade, Vector4) Look;
        public double ChangedAt;

        /// <summary>The level of detail that was last drawn.</summary>
        public Shape? Drawn;
    }

    readonly ConditionalWeakTable<Model, ModelState> m_States = [];
    readonly HashSet<Model> m_CachedModels = [];
    RenderTexture2D m_StaticImage,
        m_Supersampled;
    (Matrix4x4, Vector3, Island?) m_CachedView,
        m_LastView;
    bool m_CameraMoving;

    void Paint(Camera a_Camera)
    {
        if (a_Camera.IsWhole && a_Camera.Layers.Length == 0)
            PaintWorld(a_Camera);
        else
            PaintViewport(a_Camera);
        Colour overlay = a_Camera.Overlay;
        Vector4 part = a_Camera.Viewport;
        Vector2 size = Camera.Screen;
        if (overlay.A > 0)
        {
            Raylib.DrawRectangleV(
                new(part.X * size.X, (1 - part.Y - part.W) * size.Y),
                new(part.Z * size.X, part.W * size.Y),
                new Color(overlay.R, overlay.G, overlay.B, overlay.A)
            );
        }
    }

    void PaintWorld(Camera a_Camera)
    {
        Model[] models = Model.Shown.Where(m => a_Camera.Sees(m.Owner.Layer)).ToArray();
        LoadIsland(Engine.Ground.Current?.Island);
        BeginCamera(a_Camera);
        (Matrix4x4 m_ViewProjection, Vector3 m_LightColour, Island? m_Island) now = (m_ViewProjection, m_LightColour, m_Island);
        bool rests = now == m_LastView;
        m_CameraMoving = !rests && !Gpu.IsFast;
        m_LastView = now;
        if (!m_CameraMoving)
        {
            PaintSupersampled(a_Camera, models, (int)Camera.Screen.X, (int)Camera.Screen.Y);
            return;
        }
        try
        {
            Clear(a_Camera);
            DrawAll(models, a_Camera);
        }
        finally
        {
            ResetRenderState();
        }
    }

    /// <summary>Renders at twice the size and scales down, which anti-aliases without multisampling.</summary>
    void PaintSupersampled(Camera a_Camera, Model[] a_Models, int a_Width, int a_Height)
    {
        EnsureSize(ref m_Supersampled, a_Width * 2, a_Height * 2);
        Model[] moving = a_Models;
        if (!Gpu.IsFast)
        {
            EnsureSize(ref m_StaticImage, a_Width * 2, a_Height * 2);
            moving = UpdateStaticImage(a_Models, a_Camera);
        }
        RenderTo(
            m_Supersampled,
            () =>
            {
                if (Gpu.IsFast)
                {
                    Clear(a_Camera);
                    DrawAll(a_Models, a_Camera);
                    return;
                }
                Gpu.Copy(m_StaticImage, m_Supersampled);
                Rlgl.EnableDepthTest();
                DrawFoam();
                foreach (Model model in m_CachedModels)
                {
                    if (model.Shape is { MovingParts: > 0 } shape)
                        DrawModel(model, a_Camera, shape.MovingParts);
                }
                DrawDynamic(moving, a_Camera);
            }
        );
        Show(m_Supersampled, a_Width * 2, a_Height * 2, new(0, 0, a_Width, a_Height));
    }

    void DrawAll(Model[] a_Models, Camera a_Camera)
    {
        DrawGround();
        DrawFoam();
        DrawDynamic(a_Models, a_Camera);
    }

    void DrawDynamic(Model[] a_Models, Camera a_Camera)
    {
        DrawTiles(a_Camera);
        DrawShadows(a_Models);
        DrawRings(a_Camera);
        DrawModels(a_Models, a_Camera);
        DrawImages(a_Camera);
        DrawParticles(a_Camera);
        DrawLines(a_Camera);
        DrawTrails(a_Camera);
        DrawTranslucent(a_Models, a_Camera);
    }

    void Clear(Camera a_Camera)
    {
        Colour colour = m_Island == null ? a_Camera.Background : a_Camera.Background with { A = 255 };
        Color ground = new(colour.R, colour.G, colour.B, colour.A);
        Raylib.ClearBackground(ground);
        Colour sky = a_Camera.Sky;
        if (sky.A == 0)
            return;
        Rlgl.DisableDepthTest();
        Raylib.DrawRectangleGradientV(
            0,
            0,
            Rlgl.GetFramebufferWidth(),
            Rlgl.GetFramebufferHeight() / 2,
            new Color(sky.R, sky.G, sky.B, sky.A),
            ground
        );
        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableDepthTest();
    }

    /// <summary>Redraws the cached image of the static world if it is stale. Returns the models that are not in it.</summary>
    Model[] UpdateStaticImage(Model[] a_Models, Camera a_Camera)
    {
        List<Model> moving = new();
        int rested = 0;
        bool stale = m_CachedView != m_LastView;
        foreach (Model model in a_Models)
        {
            ModelState state = m_States.GetValue(model, static _ => new() { ChangedAt = double.MinValue });
            (Shape? Shape, Shade Shade, Vector4 CurrentTint) look = (model.Shape, model.Shade, model.CurrentTint);
            Matrix4x4 transform = model.ToWorld;
            if (transform != state.Transform || look != state.Look)
            {
                // A model that appears for the first time counts as static.
                state.ChangedAt = state.Look.Item1 == null ? double.MinValue : Clock.Real;
                state.Transform = transform;
                state.Look = look;
                stale |= m_CachedModels.Contains(model);
            }
            // A more detailed shape may finish building after the camera has stopped.
            Shape? drawn = model.Shape == null ? null : DetailedShape(model, a_Camera);
            stale |= drawn != state.Drawn && m_CachedModels.Contains(model);
            state.Drawn = drawn;
            stale |= !CanBeCached(model) && m_CachedModels.Contains(model);
            if (m_CachedModels.Contains(model))
                continue;
            moving.Add(model);
            if (CanBeCached(model) && Clock.Real - state.ChangedAt > STATIC_AFTER_SECONDS)
                rested++;
        }
        // A cached model has disappeared.
        stale |= a_Models.Length - moving.Count < m_CachedModels.Count;
        if (!stale && rested <= MAX_UNCACHED_STATIC_MODELS)
            return [.. moving];

        m_CachedModels.Clear();
        foreach (Model model in a_Models)
        {
            if (!CanBeCached(model) || !m_States.TryGetValue(model, out ModelState? state))
                continue;
            if (Clock.Real - state.ChangedAt > STATIC_AFTER_SECONDS)
                m_CachedModels.Add(model);
        }

        Model[] still = a_Models.Where(m_CachedModels.Contains).ToArray();
        RenderTo(
            m_StaticImage,
            () =>
            {
                Clear(a_Camera);
                DrawGround();
                DrawShadows(still);
                DrawModels(still, a_Camera, true);
            }
        );
        m_CachedView = m_LastView;
        return [.. a_Models.Where(m => !m_CachedModels.Contains(m))];
    }

    static bool CanBeCached(Model a_Model) => a_Model.Stance == null && !a_Model.HasTurnedParts && a_Model.CurrentOpacity == 1;

    static void EnsureSize(ref RenderTexture2D a_Picture, int a_Width, int a_Height)
    {
        if (a_Picture.Texture.Width == a_Width && a_Picture.Texture.Height == a_Height)
            return;
        if (a_Picture.Id != 0)
            Raylib.UnloadRenderTexture(a_Picture);
        a_Picture = Raylib.LoadRenderTexture(a_Width, a_Height);
        Raylib.SetTextureFilter(a_Picture.Texture, TextureFilter.Bilinear);
    }
}
