namespace Pobbles.Engine;

/// <summary>
/// A tooltip shown above or below an element or a point until a child has had the time to read it, or the element is hidden.
/// </summary>
public sealed class Tip : Component
{
    const float MIN_SECONDS = 3.5f,
        SECONDS_PER_CHARACTER = .125f,
        FADE_SECONDS = .2f,
        ROOM_NEEDED_ABOVE = 60;

    Text m_Label;
    CanvasGroup? m_Group;
    SceneObject? m_Subject;
    float m_Left;

    /// <param name="a_Subject">The element that the tooltip is about, or null if it is about a place.</param>
    public void Show(string a_Text, in Area a_Beside, SceneObject? a_Subject)
    {
        m_Subject = a_Subject;
        m_Label.Value = a_Text;
        m_Left = MathF.Max(MIN_SECONDS, a_Text.Length * SECONDS_PER_CHARACTER);
        m_Group = Get<CanvasGroup>();
        float half = m_Label.Measure().X / 2 + 24,
            x = Math.Clamp(a_Beside.Centre.X, half, MathF.Max(half, Interface.Size.X - half));
        bool above = a_Beside.Y > ROOM_NEEDED_ABOVE;
        Owner.Rect!.Place = new()
        {
            AnchorMin = new(0, 1),
            AnchorMax = new(0, 1),
            Pivot = new(.5f, above ? 0 : 1),
            Offset = new(x, above ? 14 - a_Beside.Y : -a_Beside.Bottom - 10),
            AutoX = true,
            AutoY = true,
        };
    }

    protected internal override void OnFrame()
    {
        m_Left -= Clock.UnscaledDelta;
        if (m_Subject != null && !(m_Subject.IsAlive() && m_Subject.Active))
            m_Left = 0;
        if (m_Group != null)
            m_Group.Alpha = m_Left / FADE_SECONDS;
        if (m_Left <= 0)
            Owner.Destroy();
    }
}
