using System.Numerics;
using Raylib_cs;

namespace Pobbles.Desktop;

// Without a GPU, the ground and the models that stand still are kept in a picture while the camera rests, and each frame adds what
// moves. The picture is filled over several frames, during which drafts are shown. A change redraws only its own rectangle.
sealed partial class WorldPainter
{
    /// <summary>The triangles that one frame may add to the still picture, and may redraw to remove models from it.</summary>
    const int ADDING_BUDGET = 50_000,
        REPAIR_BUDGET = 240_000;

    /// <summary>What redrawing the ground costs, in triangles.</summary>
    const int GROUND_COST = 30_000;

    /// <summary>How long the camera rests before the memory that the software renderer needed for drafts is released.</summary>
    const double KEEP_DRAFT_MEMORY_SECONDS = 2;

    enum Stage
    {
        Empty,
        Filling,
        Complete,
    }

    /// <summary>A model as it is drawn in the still picture. The area covers it and its shadow.</summary>
    readonly record struct Kept(Appearance Appearance, Shape Detail, PixelBox Area);

    readonly Dictionary<Figure, Kept> m_Kept = [];
    readonly List<PixelBox> m_Damage = [];
    readonly List<Figure> m_Chosen = [];
    RenderTexture2D m_StillPicture;
    (Matrix4x4 View, Vector2 Bend, Vector2 Size, Vector3 Light, Colour Background, Colour Sky, Island? Island) m_LastView;
    Stage m_Stage;

    /// <summary>The real time at which memory is released; infinite once it has been.</summary>
    double m_ReleaseMemoryAt;

    /// <summary>False if the last frame showed a draft.</summary>
    public bool IsSettled { get; private set; }

    /// <summary>A new model joins a picture that is being filled at once. Later ones, such as projectiles, often start to move.</summary>
    double SecondsUntilStill(bool a_IsNew) => a_IsNew && m_Stage != Stage.Complete ? 0 : 1;

    static bool IsStill(Figure a_Figure) =>
        a_Figure is { IsRigid: true, Opacity: 1, Model.IsInFront: false } && Clock.Real >= a_Figure.StillFrom;

    void PaintWorld(Camera a_Camera)
    {
        BeginCamera(a_Camera);
        m_IsDraft = false;
        int width = (int)Camera.Screen.X * Display.Supersampling,
            height = (int)Camera.Screen.Y * Display.Supersampling;
        if (!Gpu.IsFast && !UpdateStillPicture(width, height))
        {
            PaintDraft();
            return;
        }

        ReserveSupersampled(width, height);
        BeginPass(m_Supersampled);
        Rlgl.Viewport(0, 0, width, height);
        if (Gpu.IsFast)
        {
            // The picture may be larger than the viewport, into which the sky is scaled.
            Clear(m_Supersampled.Texture.Width, m_Supersampled.Texture.Height);
            DrawAll();
        }
        else
        {
            Gpu.Copy(m_StillPicture, m_Supersampled);
            DrawFoam();
            m_Chosen.Clear();
            foreach (Figure figure in m_InView)
            {
                if (!m_Kept.ContainsKey(figure))
                    m_Chosen.Add(figure);
            }
            DrawThings(m_Chosen);
        }
        EndPass();
        // An island fills the picture, so it need not be blended with what lies behind.
        if (m_Island != null)
            Rlgl.DisableColorBlend();
        Show(m_Supersampled, width, height, new(Vector2.Zero, Camera.Screen));
        Rlgl.EnableColorBlend();
    }

    void PaintDraft()
    {
        m_IsDraft = true;
        IsSettled = false;
        BeginPass(null);
        Clear(Display.Width, Display.Height);
        DrawAll();
        EndPass();
    }

    /// <summary>Does one frame's share of the work on the still picture. Returns whether the picture can be shown.</summary>
    bool UpdateStillPicture(int a_Width, int a_Height)
    {
        if (HasViewChanged() || !FindDamage())
        {
            m_Stage = Stage.Empty;
            m_Kept.Clear();
            return false;
        }

        EnsureSize(ref m_StillPicture, a_Width, a_Height);
        BeginPass(m_StillPicture);
        if (m_Stage == Stage.Empty)
        {
            Clear(a_Width, a_Height);
            DrawGround();
            m_Stage = Stage.Filling;
        }
        else if (m_Damage.Count > 0)
        {
            foreach (PixelBox area in m_Damage)
                Repair(area);
        }
        else if (AddStillModels())
        {
            if (m_Stage != Stage.Complete)
                m_ReleaseMemoryAt = Clock.Real + KEEP_DRAFT_MEMORY_SECONDS;
            m_Stage = Stage.Complete;
        }
        EndPass();
        if (m_Stage != Stage.Complete)
            return false;
        if (Clock.Real >= m_ReleaseMemoryAt)
        {
            m_ReleaseMemoryAt = double.PositiveInfinity;
            Memory.ReleaseNative();
        }
        return true;
    }

    bool HasViewChanged()
    {
        (Matrix4x4, Vector2, Vector2, Vector3, Colour, Colour, Island?) last = m_LastView;
        m_LastView = (m_ViewProjection, m_Bend, Camera.Screen, m_LightColour, m_Camera.Background, m_Camera.Sky, m_Island);
        return last != m_LastView;
    }

    /// <summary>Lists the areas of the kept models that have changed or gone. Returns false if repairing them would take too long.</summary>
    bool FindDamage()
    {
        m_Damage.Clear();
        foreach ((Figure figure, Kept kept) in m_Kept)
        {
            if (figure.Frame != m_Frame || figure.Appearance != kept.Appearance || !IsStill(figure))
                Remove(figure);
        }

        int cost = 0;
        foreach (PixelBox area in m_Damage)
        {
            cost += GROUND_COST;
            foreach (Kept kept in m_Kept.Values)
                cost += kept.Area.Overlaps(area) ? kept.Detail.Triangles : 0;
        }
        return cost <= REPAIR_BUDGET;
    }

    void Remove(Figure a_Figure)
    {
        m_Kept.Remove(a_Figure, out Kept kept);
        PixelBox area = kept.Area;
        for (int i = m_Damage.Count - 1; i >= 0; i--)
        {
            if (!m_Damage[i].Overlaps(area))
                continue;
            area = area.Union(m_Damage[i]);
            m_Damage.RemoveAt(i);
        }
        m_Damage.Add(area);
    }

    void Repair(PixelBox a_Area)
    {
        m_Chosen.Clear();
        foreach ((Figure figure, Kept kept) in m_Kept)
        {
            if (kept.Area.Overlaps(a_Area))
                m_Chosen.Add(figure);
        }
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(a_Area.Left, a_Area.Bottom, a_Area.Right - a_Area.Left, a_Area.Top - a_Area.Bottom);
        Clear(m_StillPicture.Texture.Width, m_StillPicture.Texture.Height);
        DrawGround();
        DrawKept(m_Chosen);
    }

    /// <summary>Adds models within the budget, once their level of detail is built. Returns true if none is left over.</summary>
    bool AddStillModels()
    {
        m_Chosen.Clear();
        int cost = 0;
        bool isWaiting = false;
        foreach (Figure figure in m_InView)
        {
            if (cost >= ADDING_BUDGET || !IsStill(figure) || m_Kept.ContainsKey(figure))
                continue;
            Shape detail = DetailOf(figure);
            isWaiting |= figure.IsBuildingShape;
            if (figure.IsBuildingShape)
                continue;
            m_Kept[figure] = new(figure.Appearance, detail, AreaOf(figure));
            m_Chosen.Add(figure);
            cost += detail.Triangles;
        }
        if (m_Chosen.Count > 0)
            DrawKept(m_Chosen);
        return cost < ADDING_BUDGET && !isWaiting;
    }

    void DrawKept(List<Figure> a_Figures)
    {
        DrawShadows(a_Figures);
        Rlgl.DisableColorBlend();
        foreach (Figure figure in a_Figures)
            DrawRigid(figure, m_Kept[figure].Detail);
        Rlgl.EnableColorBlend();
    }

    /// <summary>The pixels of the still picture that a model and its shadow can cover.</summary>
    PixelBox AreaOf(Figure a_Figure)
    {
        // The bounds are those of the usual level of detail; a finer one bulges a little further.
        Vector3 low = a_Figure.Shape.Low - new Vector3(.1f),
            high = a_Figure.Shape.High + new Vector3(.1f);
        Vector2 shadow = ShadowSize(a_Figure);
        Quaternion rotation = a_Figure.Model.Owner.Rotation;
        Vector2 size = new(m_StillPicture.Texture.Width, m_StillPicture.Texture.Height);
        Vector2 min = size,
            max = Vector2.Zero;
        for (int corner = 0; corner < 8; corner++)
        {
            Vector3 side = new(corner & 1, corner >> 1 & 1, corner >> 2);
            Include(Vector3.Transform(low + (high - low) * side, a_Figure.World));
            Vector3 offset = new Vector3(shadow.X, .05f, shadow.Y) * (side * 2 - Vector3.One);
            Include(a_Figure.GroundBelow.Place + Vector3.Transform(offset, rotation));
        }
        min = Vector2.Clamp(min - new Vector2(2), Vector2.Zero, size);
        max = Vector2.Clamp(max + new Vector2(2), min, size);
        return new((int)min.X, (int)min.Y, (int)max.X, (int)max.Y);

        void Include(Vector3 a_Point)
        {
            Vector4 point = ToClipSpace(a_Point);
            Vector2 pixel = (point.AsVector2() / point.W + Vector2.One) / 2 * size;
            bool isBehindCamera = point.W <= 0;
            min = Vector2.Min(min, isBehindCamera ? Vector2.Zero : pixel);
            max = Vector2.Max(max, isBehindCamera ? size : pixel);
        }
    }
}

/// <summary>A rectangle of pixels, counted from the lower left. Right and Top are exclusive.</summary>
readonly record struct PixelBox(int Left, int Bottom, int Right, int Top)
{
    public bool Overlaps(PixelBox a_Other) =>
        Left < a_Other.Right && a_Other.Left < Right && Bottom < a_Other.Top && a_Other.Bottom < Top;

    public PixelBox Union(PixelBox a_Other) =>
        new(
            Math.Min(Left, a_Other.Left),
            Math.Min(Bottom, a_Other.Bottom),
            Math.Max(Right, a_Other.Right),
            Math.Max(Top, a_Other.Top)
        );
}
