using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// The graphic that follows a <see cref="HintTarget"/>. While the target is off screen, it stays at the window's edge and turns
/// towards the target, clear of the HUD.
/// </summary>
public sealed class HintPointer : Component
{
    /// <summary>The distance between the pointer's centre and the edge of its target, in canvas units.</summary>
    const float CLEARANCE = 50;

    /// <summary>Targets this close to the left or right of the window are pointed at from the side, in canvas units.</summary>
    const float SIDE_ZONE = 110;

    /// <summary>How far the frame grows on each side, in canvas units, and how fast, in radians a second.</summary>
    const float FRAME_PULSE = 5,
        FRAME_PULSE_RATE = 8;

    SceneObject m_Root;
    Tween m_AlphaTweener;
    Tween? m_BounceTweener;
    Rect? m_TargetHighlight;

    /// <summary>Surrounds a target in the interface, because the pointer itself often lies on a neighbouring control.</summary>
    Rect? m_TargetFrame;
    Image m_IconImage;

    /// <summary>The margins of the window that the pointer's centre stays out of, in canvas units.</summary>
    [Authored]
    Edges m_PaddingRect = new(48, 48, 48, 48);

    [Authored]
    string m_PointSprite = "",
        m_OffscreenSprite = "";

    /// <summary>False for a pointer that lies upright on its target, such as a hand.</summary>
    [Authored]
    bool m_UseDynamicRotation = true;

    HintTarget? m_HintTarget;

    /// <summary>Whether the pointer is held at the window's edge.</summary>
    public bool IsAtEdge { get; private set; }

    /// <summary>The target's position in pixels, as of the last frame.</summary>
    public Vector2 TargetPixel { get; private set; }

    /// <summary>Whether it is drawn beside its target, and over a position in pixels.</summary>
    public bool Covers(Vector2 a_Pixel) => !IsAtEdge && m_IconImage.Owner.Rect!.Contains(a_Pixel);

    public bool Initialise(HintTarget? a_HintTarget)
    {
        if (!a_HintTarget.IsAlive())
            return false;
        m_HintTarget = a_HintTarget;
        FadeIn();
        Follow(a_HintTarget);
        return true;
    }

    public void FadeIn()
    {
        m_AlphaTweener.SetState(Tween.State.In, true);
        m_BounceTweener?.SetState(Tween.State.Out, false);
    }

    /// <summary>Draws the eye to it, after a tap on something else.</summary>
    public void Jump() => m_Root.Get<SpringIn>()?.Restart();

    public void FadeOut(Action? a_OnStartEvent = null, Action? a_OnCompleteEvent = null) =>
        m_AlphaTweener.TweenOut(a_OnStartEvent, a_OnCompleteEvent);

    protected override void OnLateFrame()
    {
        if (m_HintTarget.IsAlive())
            Follow(m_HintTarget);
        else if (m_HintTarget != null)
            Owner.Destroy();
    }

    /// <summary>
    /// The projection mirrors a point behind the camera. This mirrors it back and moves it off the screen, so that the pointer
    /// stands at the edge to which the camera has to turn.
    /// </summary>
    static Vector2 PixelTowards(Vector3 a_Projected)
    {
        Vector2 pixel = a_Projected.AsVector2();
        if (a_Projected.Z > 0)
            return pixel;
        Vector2 centre = Camera.Screen / 2;
        return centre + Vector2.Normalize(centre - pixel) * Camera.Screen.Length();
    }

    void Follow(HintTarget a_Target)
    {
        SceneObject followed = a_Target.TargetWorldTransform;
        m_AlphaTweener.Owner.SetActive(followed.Active);
        Vector2 halfSize = default;
        UIWorldIcon? icon = null;
        if (followed.Rect is { } rect)
        {
            TargetPixel = rect.ScreenCentre;
            halfSize = new Vector2(rect.Area.Width, rect.Area.Height) / 2;
        }
        else if (Camera.Main is { } camera)
        {
            Vector3 projected = camera.WorldToScreen(followed.Position + a_Target.WorldOffsetFromTarget);
            TargetPixel = PixelTowards(projected);
            icon = UIIconManager.Instance?.FindIcon(followed);
        }

        Vector2 point = TargetPixel * UIBubble.InverseCanvasScalar;
        Vector2 offset = a_Target.UIOffsetFromTarget;
        if (offset == default && m_UseDynamicRotation)
            offset = ClearIcon(point, ChooseSide(point, halfSize, followed), icon);
        Vector2 position = KeepInWindow(point + offset);
        IsAtEdge = Vector2.DistanceSquared(position, point + offset) >= 1;
        if (IsAtEdge && followed.Rect == null && HudLayout.Instance is { } hud)
            position = hud.KeepClear(position, new(2 * CLEARANCE));
        Owner.Rect!.Offset = position;

        m_IconImage.Sprite = IsAtEdge && m_OffscreenSprite != "" ? m_OffscreenSprite : m_PointSprite;
        Vector2 fromTarget = position - point;
        if (m_TargetHighlight != null)
            m_TargetHighlight.Offset = -fromTarget;
        if (m_TargetFrame != null)
            Frame(m_TargetFrame, -fromTarget, 2 * halfSize);
        bool turns = m_UseDynamicRotation && fromTarget.LengthSquared() > 1;
        float angle = turns ? MathF.Atan2(-fromTarget.X, fromTarget.Y) : 0;
        m_Root.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angle);
    }

    /// <param name="a_Size">Zero for a target in the world, which has no frame.</param>
    static void Frame(Rect a_Frame, Vector2 a_Offset, Vector2 a_Size)
    {
        float pulse = FRAME_PULSE * (1 + MathF.Sin((float)Clock.Real * FRAME_PULSE_RATE));
        a_Frame.Owner.SetActive(a_Size != default);
        a_Frame.Offset = a_Offset;
        a_Frame.Size = a_Size + new Vector2(pulse);
    }

    /// <summary>Raises a pointer that would hide the bubble or progress bar over its target, unless there is no room above that.</summary>
    Vector2 ClearIcon(Vector2 a_Point, Vector2 a_Offset, UIWorldIcon? a_Icon)
    {
        if (a_Icon == null || a_Offset.Y <= 0 || a_Icon.LowestY > a_Point.Y + a_Offset.Y + CLEARANCE)
            return a_Offset;
        float raised = a_Icon.HighestY + CLEARANCE;
        bool fits = raised > a_Point.Y + a_Offset.Y && raised <= Interface.Size.Y - m_PaddingRect.Top;
        return fits ? a_Offset with { Y = raised - a_Point.Y } : a_Offset;
    }

    /// <summary>
    /// The offset to a place beside the target: above it, unless it is at the top or a side of the window, or a text is there.
    /// </summary>
    Vector2 ChooseSide(Vector2 a_Point, Vector2 a_HalfSize, SceneObject a_Target)
    {
        Vector2 reach = a_HalfSize + new Vector2(CLEARANCE);
        if (a_Point.X > Interface.Size.X - SIDE_ZONE)
            return new(-reach.X, 0);
        if (a_Point.X < SIDE_ZONE)
            return new(reach.X, 0);
        bool fitsAbove = a_Point.Y + reach.Y <= Interface.Size.Y - m_PaddingRect.Top;
        Vector2 usual = new(0, fitsAbove ? reach.Y : -reach.Y);
        if (a_Target.Rect is not { } rect || a_Target.Above<UIGroup>() is not { } popup || !CoversText(popup, rect, usual))
            return usual;
        Vector2[] others = [new(-reach.X, 0), new(reach.X, 0), new(0, -usual.Y)];
        Vector2 clear = others.FirstOrDefault(a_Offset => FitsWindow(a_Point + a_Offset) && !CoversText(popup, rect, a_Offset));
        return clear == default ? usual : clear;
    }

    bool FitsWindow(Vector2 a_Position) => KeepInWindow(a_Position) == a_Position;

    Vector2 KeepInWindow(Vector2 a_Position)
    {
        Vector2 lowest = new(m_PaddingRect.Left, m_PaddingRect.Bottom);
        Vector2 highest = Interface.Size - new Vector2(m_PaddingRect.Right, m_PaddingRect.Top);
        return Vector2.Clamp(a_Position, lowest, highest);
    }

    /// <summary>Whether the pointer would lie on letters of the popup. The offset has y up, and areas have y down.</summary>
    static bool CoversText(UIGroup a_Popup, Rect a_Target, Vector2 a_Offset)
    {
        Vector2 centre = a_Target.Area.Centre + a_Offset * new Vector2(1, -1);
        Area pointer = new(centre.X - CLEARANCE, centre.Y - CLEARANCE, 2 * CLEARANCE, 2 * CLEARANCE);
        return a_Popup
            .Owner.AllBelow<Text>()
            .Any(a_Text => a_Text.Value != "" && pointer.Cut(a_Text.LetterArea) is { Width: > 0, Height: > 0 });
    }
}
