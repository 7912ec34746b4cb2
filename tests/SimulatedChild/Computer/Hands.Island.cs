namespace Pobbles.SimulatedChild;

// Moving the view by dragging, and touching what is on the island.
sealed partial class Hands
{
    const int MAX_PANS = 12;

    /// <summary>The longest pan of one drag, in world units.</summary>
    const float PAN_DISTANCE = 25;
    const float OVERVIEW_ZOOM = .8f;

    /// <summary>Where a tap is tried, from an entity's foot. Of a column behind a house only the top may show.</summary>
    static readonly Vector3[] s_TouchPoints =
    [
        .. from y in new[] { 1f, 2, .2f, 3.5f, 5, 7 }
        from x in new[] { 0f, -1, 1, -2.5f, 2.5f }
        from z in new[] { 0f, -1, 1 }
        select new Vector3(x, y, z),
    ];

    public static CameraController View => SceneInputManager.Instance!.CameraController!;

    public static Vector2 PixelOf(Vector3 a_Place) => Camera.Main!.WorldToScreen(a_Place).AsVector2();

    /// <summary>Whether the place is on the screen, at least the given share of the screen away from its edges.</summary>
    public static bool IsInView(Vector3 a_Place, float a_Margin)
    {
        Vector3 point = Camera.Main!.WorldToScreen(a_Place);
        Vector2 pixel = point.AsVector2();
        return point.Z > 0 && pixel == Vector2.Clamp(pixel, Camera.Screen * a_Margin, Camera.Screen * (1 - a_Margin));
    }

    /// <summary>Zooms out, and drags the island towards a place until the condition holds.</summary>
    public bool PanTowards(Vector3 a_Place, Func<bool> a_Condition)
    {
        for (int pans = 0; pans < MAX_PANS && Eyes.IsIslandFree; pans++)
        {
            WaitFor(IsViewAtRest);
            if (a_Condition())
                return true;
            if (View.NormalisedZoom < OVERVIEW_ZOOM && pans < MAX_PANS / 2)
                ZoomOut();
            else
                Pan(a_Place);
        }
        return false;
    }

    /// <summary>A pixel at which nothing is in front of the entity, after bringing it into view. Null if there is none.</summary>
    public Vector2? Reach(GameEntity a_Entity)
    {
        Vector2? pixel = null;
        Think(AIM_SECONDS);
        bool isReached = a_Entity.IsAlive() && PanTowards(a_Entity.Owner.Position, () => (pixel = FreePixelOf(a_Entity)) != null);
        return isReached ? pixel : null;
    }

    public bool Tap(GameEntity a_Entity)
    {
        if (Reach(a_Entity) is not { } pixel)
            return false;
        Tap(pixel);
        return true;
    }

    /// <summary>Taps the bubble above an entity, or the entity itself if other bubbles hide it.</summary>
    public bool TapBubble(GameEntity a_Entity)
    {
        Think(AIM_SECONDS);
        if (!a_Entity.IsAlive())
            return false;
        if (!PanTowards(a_Entity.Owner.Position, () => CanTapBubble() || IsInView(a_Entity.Owner.Position, .4f)))
            return Tap(a_Entity);
        if (!CanTapBubble())
            return Tap(a_Entity);
        Tap(CentreOf(((UIIconBubble)a_Entity.AlertBubble!).Button));
        Step();
        return true;

        bool CanTapBubble() =>
            IsInView(a_Entity.Owner.Position, 0)
            && a_Entity.AlertBubble is UIIconBubble bubble
            && CentreOf(bubble.Button).Y < Camera.Screen.Y
            && IsReachable(bubble.Button);
    }

    static Vector2? FreePixelOf(GameEntity a_Entity)
    {
        foreach (Vector3 offset in s_TouchPoints)
        {
            Vector3 point = a_Entity.Owner.Position + offset;
            Vector2 pixel = PixelOf(point);
            if (
                IsInView(point, .03f)
                && !Interface.Covers(pixel)
                && PickManager.Instance!.Pick(new(pixel, 0))?.Owner == a_Entity.Owner
            )
            {
                return pixel;
            }
        }
        return null;
    }

    bool IsViewAtRest()
    {
        if (!View.IsInCinematicPanEvent)
            return true;
        Vector3 before = Camera.Main!.Owner.Position;
        a_Computer.Step(SHORT_FRAME);
        return Vector3.Distance(before, Camera.Main.Owner.Position) < .2f;
    }

    void ZoomOut()
    {
        Input.MoveTo(FreePixelNear(Camera.Screen / 2));
        Input.TurnWheel(-3);
        do a_Computer.Step(SHORT_FRAME);
        while (Input.Touches.Count > 0);
    }

    void Pan(Vector3 a_Towards)
    {
        Vector3 pivot = View.PivotCurrentPosition;
        Vector3 way = (a_Towards - pivot) with { Y = 0 };
        way *= MathF.Min(1, PAN_DISTANCE / MathF.Max(way.Length(), 1));
        Vector2 half = (PixelOf(pivot + way) - PixelOf(pivot)) / 2;
        half /= MathF.Max(1, half.Length() / (Camera.Screen.Y / 3));
        Vector2 from = FreePixelNear(Camera.Screen / 2 + half);
        Drag(from, from - 2 * half);
        // A press in the very next frames would count as part of the same gesture.
        a_Computer.Step(SHORT_FRAME);
        a_Computer.Step(SHORT_FRAME);
    }

    static Vector2 FreePixelNear(Vector2 a_Pixel) =>
        Enumerable
            .Range(0, 12)
            .Select(a_Try => a_Pixel + new Vector2(a_Try * (a_Try % 2 == 0 ? 20 : -20), 0))
            .FirstOrDefault(a_Near => !Interface.Covers(a_Near), a_Pixel);
}
