namespace Pobbles.Engine;

/// <summary>The word beside a thing, for two seconds.</summary>
public sealed class Tip : Component
{
    const float STAYS = 2,
        FADING = .2f,
        HIGH = 60;

    Text m_Label;
    CanvasGroup? m_Group;
    float m_Left = STAYS;

    public void Show(string a_Text, Rect a_Beside)
    {
        m_Label.Value = a_Text;
        m_Group = Get<CanvasGroup>();
        Area area = a_Beside.Area;
        float half = m_Label.Measure().X / 2 + 24,
            x = Math.Clamp(area.Centre.X, half, MathF.Max(half, Interface.Size.X - half));
        bool above = area.Y > HIGH;
        Owner.Rect!.Place = new()
        {
            AnchorMin = new(0, 1),
            AnchorMax = new(0, 1),
            Pivot = new(.5f, above ? 0 : 1),
            Offset = new(x, above ? 14 - area.Y : -area.Bottom - 10),
            AutoX = true,
            AutoY = true,
        };
    }

    protected internal override void OnFrame()
    {
        m_Left -= Clock.UnscaledDelta;
        if (m_Group != null)
            m_Group.Alpha = m_Left / FADING;
        if (m_Left <= 0)
            Owner.Destroy();
    }
}
