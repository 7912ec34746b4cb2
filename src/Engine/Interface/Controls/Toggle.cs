/*
 * Flips a boolean on a click and slides a knob to match. m_On changes at once and m_Slid follows
 * it from frame to frame between 0 and 1, so Show takes the knob's place from m_Slid but the
 * colour and tick from m_On.
 */
namespace Pobbles.Engine;

/// <summary>An on/off switch.</summary>
public sealed class Toggle : Control
{
    const float SLIDE_SECONDS = .12f;

    Rect m_Knob;
    Image? m_Track,
        m_Ring,
        m_Tick;

    [Authored]
    bool m_On;

    [Authored]
    EngineEvent<bool> m_Change = new();
    float m_Slid;

    public EngineEvent<bool> Changed => m_Change;

    /// <summary>Changing it raises <see cref="Changed"/>; <see cref="SetSilently"/> does not.</summary>
    public bool On
    {
        get => m_On;
        set
        {
            if (m_On == value)
                return;
            m_On = value;
            m_Change.Raise(value);
        }
    }

    protected internal override object Meaning => m_On;

    /// <summary>
    /// Needs no redraw, as OnFrame moves the knob towards the new state.
    /// </summary>
    public void SetSilently(bool a_On) => m_On = a_On;

    public override void Click()
    {
        if (m_Interactable)
            On = !On;
        base.Click();
    }

    protected internal override void OnEnabled()
    {
        // Starts at the end position, so enabling plays no slide.
        m_Slid = m_On ? 1 : 0;
        Show();
    }

    protected internal override void OnFrame()
    {
        base.OnFrame();
        float step = Clock.UnscaledDelta / SLIDE_SECONDS;
        m_Slid = m_On ? MathF.Min(1, m_Slid + step) : MathF.Max(0, m_Slid - step);
        Show();
    }

    void Show()
    {
        const float MARGIN = 4;
        m_Knob.AnchorMin = m_Knob.AnchorMax = m_Knob.Pivot = new(m_Slid, .5f);
        // The offset runs from 4 at the left through 0 in the middle to -4 at the right, which
        // keeps the same margin at both ends.
        m_Knob.Offset = new(MARGIN - 2 * MARGIN * m_Slid, 0);
        if (m_Track != null)
        {
            m_Track.Colour =
                !m_Interactable ? "Disabled"
                : m_On ? "Green"
                : "Off";
        }

        m_Tick?.Owner.SetActive(m_On);
        m_Ring?.Owner.SetActive(State is ControlState.Highlighted or ControlState.Pressed);
    }
}
