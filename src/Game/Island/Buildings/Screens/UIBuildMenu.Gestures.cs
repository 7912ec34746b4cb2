using System.Numerics;

namespace Pobbles.Game;

// Scrolling the strip, and dragging a building out of it.
public sealed partial class UIBuildMenu
{
    /// <summary>The distance from one tab to the next, in canvas units.</summary>
    const float TAB_PITCH = 206;

    /// <summary>The room that the strip leaves at its two ends together.</summary>
    const float STRIP_MARGINS = 170;

    /// <summary>The share of the remaining distance that the strip covers per second.</summary>
    const float SLIDE_RATE = 16;

    /// <summary>The gestures on a tab that are honoured. With <c>m_AllowClick</c>, a tap closes the menu.</summary>
    [Authored]
    public bool m_AllowClick,
        m_AllowDragUp = true,
        m_AllowDragDown = true,
        m_AllowDragLeft = true,
        m_AllowDragRight = true;

    Button m_Earlier,
        m_Later;

    /// <summary>Where the strip is heading, and where it is now, in canvas units from its start.</summary>
    float m_CurrentMenuSlide,
        m_ShownSlide;

    /// <summary>The pointer's last x in pixels while it scrolls the strip; otherwise null.</summary>
    float? m_ScrollX;

    static float ViewWidth => Interface.Size.X - STRIP_MARGINS;
    float MaxMenuSlide => MathF.Max(0, m_InstantiatedTabs.Count * TAB_PITCH - ViewWidth);
    UIBuildingTab PressedTab => (UIBuildingTab)SourceComponent!;

    /// <summary>Brings a tab as near to the middle as the ends of the strip allow.</summary>
    public void SlideToTab(UIBuildingTab a_Tab)
    {
        SlideTo((m_InstantiatedTabs.IndexOf(a_Tab.BuildingTypeID) + .5f) * TAB_PITCH - ViewWidth / 2);
        if (!m_UIGroup.Interactable)
            m_ShownSlide = m_CurrentMenuSlide;
    }

    /// <summary>Hands a tab's building to the pointer or the arrow keys, and closes the menu unless the player cannot have it.</summary>
    internal void StartBuilding(UIBuildingTab a_Tab, Vector3 a_Position)
    {
        m_ScrollX = null;
        if (!m_AllowDragUp || (!a_Tab.LacksOnlyCoins && a_Tab.ExplainRefusal()))
            return;
        BuildingGrid.Instance!.SnapsFromTakenGround = a_Tab == m_ShownTab || a_Tab.HintTarget.HintPointer.IsAlive();
        Close();
        a_Tab.OnEvent_StartBuilding(a_Position, null);
    }

    protected override void OnFrame()
    {
        // A tab that was disabled while it was held reports no release.
        if (SourceComponent != null && !Input.IsDown)
            EndInteractionEvent(SourceComponent);
        base.OnFrame();
        if (!m_UIGroup.Active)
            return;
        if (Input.Wheel != 0 && m_UIGroup.Interactable)
            Slide(-Input.Wheel * TAB_PITCH);
        SlideTo(m_CurrentMenuSlide);
        float share = m_ScrollX == null ? MathF.Min(1, SLIDE_RATE * Clock.UnscaledDelta) : 1;
        bool hasArrived = MathF.Abs(m_CurrentMenuSlide - m_ShownSlide) < 1;
        m_ShownSlide = hasArrived ? m_CurrentMenuSlide : float.Lerp(m_ShownSlide, m_CurrentMenuSlide, share);
        m_Strip.Owner.Rect!.Offset = new(-MathF.Round(m_ShownSlide), 0);
        m_Earlier.Owner.SetActive(m_CurrentMenuSlide > 0);
        m_Later.Owner.SetActive(m_CurrentMenuSlide < MaxMenuSlide);
    }

    protected override void OnEvent_Click(Vector3 a_InputPosition)
    {
        if (m_AllowClick)
            Close();
    }

    protected override void OnEvent_LeftDragStart(Vector3 a_StartInputPosition, Vector3 a_CurrentInputPosition) =>
        m_ScrollX = a_StartInputPosition.X;

    protected override void OnEvent_RightDragStart(Vector3 a_StartInputPosition, Vector3 a_CurrentInputPosition) =>
        m_ScrollX = a_StartInputPosition.X;

    protected override void OnEvent_UpDragStart(Vector3 a_StartInputPosition, Vector3 a_CurrentInputPosition) =>
        StartBuilding(PressedTab, a_CurrentInputPosition);

    protected override void OnEvent_DownDragStart(Vector3 a_StartInputPosition, Vector3 a_CurrentInputPosition)
    {
        if (m_AllowDragDown)
            Close();
    }

    protected override void OnEvent_ContinueDrag(Vector3 a_CurrentInputPosition)
    {
        if (m_ScrollX is not { } lastX)
            return;
        // A slanted drag towards the island begins as a scroll, but means to build once it has left the sheet.
        if (a_CurrentInputPosition.Y > m_Categories.Owner.Rect!.ScreenCentre.Y)
        {
            StartBuilding(PressedTab, a_CurrentInputPosition);
            return;
        }
        Slide((lastX - a_CurrentInputPosition.X) / Interface.Scale);
        m_ScrollX = a_CurrentInputPosition.X;
    }

    protected override void OnEvent_EndDrag(Vector3 a_CurrentInputPosition) => m_ScrollX = null;

    void Page(int a_Direction) => Slide(a_Direction * MathF.Floor(ViewWidth / TAB_PITCH) * TAB_PITCH);

    void Slide(float a_Distance)
    {
        if (a_Distance > 0 ? m_AllowDragLeft : m_AllowDragRight)
            SlideTo(m_CurrentMenuSlide + a_Distance);
    }

    void SlideTo(float a_Offset) => m_CurrentMenuSlide = Math.Clamp(a_Offset, 0, MaxMenuSlide);
}
