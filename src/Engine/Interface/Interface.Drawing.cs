namespace Pobbles.Engine;

public static partial class Interface
{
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
        if (a_Rect.Graphic is { Enabled: true } graphic)
        {
            try
            {
                graphic.Draw(a_Painter, pose);
            }
            catch (Exception e)
            {
                Fail(graphic, e);
            }
        }
        bool scrolls = a_Rect.Owner.Parent?.Rect is { Clips: true };
        foreach (Rect child in new ActiveChildren(a_Rect.Owner.ChildList))
        {
            // Skip rows that are scrolled out of view.
            if (!scrolls || !Outside(pose, child.Area))
                Draw(child, a_Painter, pose);
        }

        if (layer)
            a_Painter.EndLayer(a_Rect.Group!.Alpha);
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
