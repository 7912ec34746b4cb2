using System.Numerics;
using Raylib_cs;

namespace Pobbles.Desktop;

sealed partial class WorldPainter
{
    /// <summary>The share of the camera's tilt by which creatures lean back.</summary>
    const float LEAN = .4f;

    /// <summary>The pixels per unit below which the coarsest meshes are used: for things in drafts, and for what moves.</summary>
    const float DRAFT_FAR_PIXELS = 40,
        MOVING_FAR_PIXELS = 20;

    /// <summary>The pixels per unit below which what moves is drawn with fewer triangles than what stands still.</summary>
    const float MOVING_PIXELS = 36;

    /// <summary>With fewer triangles than this in view, a draft can afford the usual meshes.</summary>
    const int CROWDED_TRIANGLES = 150_000;

    /// <summary>How far behind the near plane the models in front begin, as a share of that plane's depth.</summary>
    const float FRONT_MARGIN = .05f;

    static readonly Vector4 s_Silhouette = new(.165f, .137f, .314f, 1);

    readonly Dictionary<Model, Figure> m_Figures = [];
    readonly List<Figure> m_InView = [],
        m_Translucent = [];
    readonly Vector4[] m_Transforms = new Vector4[Shape.MAX_PARTS * 3];

    /// <summary>True while a frame is drawn as cheaply as possible: coarse meshes without hidden faces, and no anti-aliasing.</summary>
    bool m_IsDraft;
    int m_TrianglesInView;

    /// <summary>
    /// The share of their distance from the camera at which models in front are drawn. They shrink by as much, so that they look
    /// as if they were in their place.
    /// </summary>
    float m_FrontDistance;

    /// <param name="a_FocalLength">The size in pixels of one unit at a depth of one.</param>
    void FindFiguresInView(float a_FocalLength)
    {
        m_InView.Clear();
        m_TrianglesInView = 0;
        float nearestInFront = float.PositiveInfinity;
        for (int i = 0; i < Model.Shown.Count; i++)
        {
            if (FigureOf(Model.Shown[i]) is not { Opacity: > 0 } figure)
                continue;
            // The margin is for shadows, smoke and animation.
            float reach =
                figure.Radius * 1.2f + (figure.MovingParts == 0 && figure.Shape.Chimneys.Length == 0 ? .5f : 3) * figure.Scale;
            if (!IsInView(figure.Centre, reach))
                continue;
            float depth = ToClipSpace(figure.Centre).W;
            figure.PixelsPerUnit = a_FocalLength * figure.Scale / MathF.Max(1, depth);
            if (figure.Model.IsInFront)
                nearestInFront = MathF.Min(nearestInFront, depth - reach);
            m_InView.Add(figure);
            m_TrianglesInView += figure.Shape.Triangles;
        }
        // As close as possible, so that nothing hides them, but not cut off by the near plane.
        float closest = m_Camera.Limits.Near * (1 + FRONT_MARGIN);
        m_FrontDistance = MathF.Min(1, closest / MathF.Max(closest, nearestInFront));
    }

    /// <summary>Null if the camera does not see the model's layer, or its shape is still being built.</summary>
    Figure? FigureOf(Model a_Model)
    {
        if (!m_Camera.Sees(a_Model.Owner.Layer) || a_Model.ReadyShape is not { } shape)
            return null;
        bool isNew = !m_Figures.TryGetValue(a_Model, out Figure? figure);
        figure ??= m_Figures[a_Model] = new(a_Model);
        figure.Frame = m_Frame;
        if (figure.Refresh(shape))
            figure.StillFrom = Clock.Real + SecondsUntilStill(isNew);
        return figure;
    }

    void ForgetUnseenFigures()
    {
        foreach ((Model model, Figure figure) in m_Figures)
        {
            if (figure.Frame != m_Frame)
                m_Figures.Remove(model);
        }
    }

    /// <summary>The level of detail for the model's size on the screen.</summary>
    Shape DetailOf(Figure a_Figure)
    {
        if (m_IsDraft)
        {
            bool isCoarse =
                m_TrianglesInView > CROWDED_TRIANGLES && !a_Figure.Shape.Walks && a_Figure.PixelsPerUnit < DRAFT_FAR_PIXELS;
            return isCoarse ? a_Figure.FarShape : a_Figure.Shape;
        }
        // A disabled camera takes a single picture, and cannot come back for a finer shape.
        if (m_Camera is { Enabled: false, Layers.Length: > 0, Target: { } picture })
            return a_Figure.ShapeWithin(ModelLibrary.GapForPicture(picture.Height));
        // Portraits show few models, so they can afford more detail.
        float tolerance = (m_Camera.Layers.Length > 0 ? .35f : 1) / a_Figure.PixelsPerUnit;
        return tolerance switch
        {
            > ModelLibrary.USUAL => a_Figure.Shape,
            > ModelLibrary.CLOSE => a_Figure.ShapeWithin(ModelLibrary.CLOSE),
            > ModelLibrary.PORTRAIT => a_Figure.ShapeWithin(ModelLibrary.PORTRAIT),
            _ => a_Figure.ShapeWithin(ModelLibrary.LARGE_PORTRAIT),
        };
    }

    /// <summary>The level of detail for moving parts. A software renderer draws them anew in each frame.</summary>
    Shape MovingDetailOf(Figure a_Figure)
    {
        if (Gpu.IsFast || m_Camera.Layers.Length > 0 || a_Figure.PixelsPerUnit >= MOVING_PIXELS)
            return DetailOf(a_Figure);
        return a_Figure.PixelsPerUnit < MOVING_FAR_PIXELS ? a_Figure.FarShape : a_Figure.ShapeWithin(ModelLibrary.MOVING);
    }

    /// <summary>Draws the opaque models, but not the moving parts of rigid ones.</summary>
    void DrawOpaque(List<Figure> a_Figures)
    {
        // Blending would cost a software renderer a sixth of the frame.
        Rlgl.DisableColorBlend();
        // Changing the shader is costly, so models that share one are drawn together.
        foreach (Figure figure in a_Figures)
        {
            if (figure is { Opacity: 1, IsRigid: true })
                DrawRigid(figure, DetailOf(figure));
        }
        foreach (Figure figure in a_Figures)
        {
            if (figure is { Opacity: 1, IsRigid: false })
                DrawPosed(figure, uint.MaxValue);
        }
        Rlgl.EnableColorBlend();
    }

    void DrawMovingParts()
    {
        Rlgl.DisableColorBlend();
        foreach (Figure figure in m_InView)
        {
            if (figure is { Opacity: 1, IsRigid: true, MovingParts: > 0 })
                DrawPosed(figure, figure.MovingParts);
        }
        Rlgl.EnableColorBlend();
    }

    /// <summary>Draws from back to front. Each model writes its depth first, so that only its nearest surface shows.</summary>
    void DrawTranslucent(List<Figure> a_Figures)
    {
        m_Translucent.Clear();
        foreach (Figure figure in a_Figures)
        {
            if (figure.Opacity < 1)
                m_Translucent.Add(figure);
        }
        if (m_Translucent.Count > 1)
            m_Translucent.Sort((a_One, a_Other) => Vector3.Dot(a_Other.Centre - a_One.Centre, m_Ahead).CompareTo(0f));
        foreach (Figure figure in m_Translucent)
        {
            Rlgl.ColorMask(false, false, false, false);
            DrawPosed(figure, uint.MaxValue);
            Rlgl.ColorMask(true, true, true, true);
            DrawPosed(figure, uint.MaxValue);
        }
    }

    /// <summary>Draws the parts that never move, with one transform.</summary>
    void DrawRigid(Figure a_Figure, Shape a_Detail)
    {
        BeginModel(m_Clay, a_Figure);
        SetTransform(0, PlaceOf(a_Figure));
        m_Clay.Set("places", m_Transforms.AsSpan(0, 3));
        int? sector = m_IsDraft ? a_Figure.SectorSeenFrom(m_Eye) : null;
        foreach (GpuMesh mesh in m_Meshes.Parts(a_Detail, a_Detail.AtRest & ~a_Figure.MovingParts))
        {
            if (sector == null)
                mesh.Draw();
            else
                mesh.DrawSeenFrom(sector.Value);
        }
    }

    /// <summary>Draws the visible parts among those of a mask in one call, each with its own transform.</summary>
    void DrawPosed(Figure a_Figure, uint a_Parts)
    {
        Shape shape = a_Figure.Shape;
        Matrix4x4 world = PlaceOf(a_Figure);
        Matrix4x4 leaning = shape.Walks ? Lean(a_Figure.World) * world : world;
        uint shown = a_Figure.Model.ShownParts & a_Parts;
        for (int i = 0; i < shape.Parts.Count; i++)
        {
            if ((shown >> i & 1) != 0)
                SetTransform(i, a_Figure.Model.PartTransform(i) * (shape.Parts[i].Name == "foot" ? world : leaning));
        }
        BeginModel(m_Parts, a_Figure);
        m_Parts.Set("places", m_Transforms.AsSpan(0, shape.Parts.Count * 3));
        foreach (GpuMesh mesh in m_Meshes.Parts(MovingDetailOf(a_Figure), a_Parts))
            mesh.DrawParts(shown);
    }

    Matrix4x4 PlaceOf(Figure a_Figure) =>
        a_Figure.Model.IsInFront ? a_Figure.World * Matrix4x4.CreateScale(m_FrontDistance, m_Eye) : a_Figure.World;

    /// <summary>Creatures that face the camera lean back a little, so that their faces are visible from above.</summary>
    Matrix4x4 Lean(in Matrix4x4 a_World)
    {
        Vector2 front = new(a_World.M31, a_World.M33);
        Vector2 ahead = new(m_Ahead.X, m_Ahead.Z);
        float facingAway = Vector2.Dot(front, ahead) / MathF.Max(front.Length() * ahead.Length(), 1e-6f);
        float tilt = MathF.Asin(Math.Clamp(-m_Ahead.Y, -1, 1));
        return Matrix4x4.CreateRotationX(tilt * LEAN * facingAway, new(0, .6f, 0));
    }

    static void BeginModel(WorldShader a_Clay, Figure a_Figure)
    {
        Appearance look = a_Figure.Appearance;
        a_Clay.Begin();
        a_Clay.Set("look", new Vector3(look.Shape.Walks ? .22f : 0, look.Shade == Shade.Grey ? 1 : 0, a_Figure.Opacity));
        a_Clay.Set("mixed", look.Shade == Shade.Silhouette ? s_Silhouette : look.Tint);
    }

    void SetTransform(int a_Slot, in Matrix4x4 a_World)
    {
        m_Transforms[a_Slot * 3] = new(a_World.M11, a_World.M21, a_World.M31, a_World.M41);
        m_Transforms[a_Slot * 3 + 1] = new(a_World.M12, a_World.M22, a_World.M32, a_World.M42);
        m_Transforms[a_Slot * 3 + 2] = new(a_World.M13, a_World.M23, a_World.M33, a_World.M43);
    }
}
