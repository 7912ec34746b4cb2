namespace Pobbles.Engine;

public static partial class Interface
{
    /// <summary>Graphics that wait until the rest of their canvas or fading group has been drawn.</summary>
    static readonly List<(Graphic Graphic, Pose Pose)> s_OnTop = [];

    /// <summary>Draws all canvases from bottom to top, at the size last passed to <see cref="Resize"/>.</summary>
    public static void Draw(IPainter a_Painter)
    {
        Pose window = Pose.Window(Width, Height);
        foreach (Canvas canvas in Canvas.All)
        {
            if (canvas.Shows)
                Draw(canvas.Owner.Rect!, a_Painter, window);
        }
    }

    /// <summary>Draws an object and its descendants.</summary>
    static void Draw(Rect a_Rect, IPainter a_Painter, in Pose a_Above)
    {
        int waiting = s_OnTop.Count;
        DrawTree(a_Rect, a_Painter, a_Above);
        DrawOnTop(a_Painter, waiting);
    }

    static void DrawTree(Rect a_Rect, IPainter a_Painter, in Pose a_Above)
    {
        Pose pose = a_Rect.Apply(a_Above);
        if (pose.Alpha <= .002f)
            return;
        if (a_Rect.Clips && pose.Straight)
        {
            pose.Clip = pose.Clip.Cut(pose.Map(a_Rect.Area));
            if (pose.Clip.Width <= 0 || pose.Clip.Height <= 0)
                return;
        }
        bool layer = a_Rect.Group is { Alpha: < 1 } && a_Rect.Owner.Children.Count > 0 && a_Painter.BeginLayer();
        if (layer)
            pose.Alpha = a_Above.Alpha;
        int waiting = s_OnTop.Count;
        if (a_Rect.Graphic is { Enabled: true } graphic)
        {
            if (graphic.IsOnTop)
                s_OnTop.Add((graphic, pose));
            else
                Draw(graphic, a_Painter, pose);
        }
        bool scrolls = a_Rect.Owner.Parent?.Rect is { Clips: true };
        foreach (Rect child in new ActiveChildren(a_Rect.Owner.ChildList))
        {
            // Skip rows that are scrolled out of view.
            if (!scrolls || !Outside(pose, child.Area))
                DrawTree(child, a_Painter, pose);
        }

        if (layer)
        {
            DrawOnTop(a_Painter, waiting);
            a_Painter.EndLayer(a_Rect.Group!.Alpha);
        }
    }

    static void Draw(Graphic a_Graphic, IPainter a_Painter, in Pose a_Pose)
    {
        try
        {
            a_Graphic.Draw(a_Painter, a_Pose);
        }
        catch (Exception e)
        {
            Fail(a_Graphic, e);
        }
    }

    /// <summary>Draws the waiting graphics from that index on.</summary>
    static void DrawOnTop(IPainter a_Painter, int a_First)
    {
        for (int i = a_First; i < s_OnTop.Count; i++)
            Draw(s_OnTop[i].Graphic, a_Painter, s_OnTop[i].Pose);
        s_OnTop.RemoveRange(a_First, s_OnTop.Count - a_First);
    }

    static bool Outside(in Pose a_Pose, in Area a_Area)
    {
        const float SHADOWS = 40;
        Area at = a_Pose.Map(a_Area);
        Area clip = a_Pose.Clip;
        return at.Bottom < clip.Y - SHADOWS
            || at.Y > clip.Bottom + SHADOWS
            || at.Right < clip.X - SHADOWS
            || at.X > clip.Right + SHADOWS;
    }

    /// <summary>Logs the exception and disables the graphic, which would otherwise throw again each frame.</summary>
    static void Fail(Graphic a_Graphic, Exception a_Error)
    {
        Log.Error(a_Error, a_Graphic);
        a_Graphic.Enabled = false;
    }
}
