/*
 * Turns a pointer position or an arrow key into a number between two bounds and draws it as a knob
 * and an optional fill. Presses, drags and keys all assign Value, which goes through SetSilently
 * to round, clamp and redraw, and then raises Changed if the result differs.
 */
namespace Pobbles.Engine;

/// <summary>A slider operated by dragging or with the left and right arrow keys.</summary>
public sealed class Slider : Control
{
    Rect m_Knob;
    Rect? m_Fill;
    Image? m_Ring;

    [Authored]
    float m_Value,
        m_Minimum,
        m_Maximum = 1,
        m_Step;

    [Authored]
    EngineEvent<float> m_Change = new();

    public EngineEvent<float> Changed => m_Change;
    /// <summary>
    /// Setting a bound or the step neither adjusts the value nor moves the knob; the next
    /// SetSilently does both.
    /// </summary>
    public float Minimum
    {
        get => m_Minimum;
        set => m_Minimum = value;
    }
    public float Maximum
    {
        get => m_Maximum;
        set => m_Maximum = value;
    }

    /// <summary>The value is rounded to steps of this size; 0 for a continuous value.</summary>
    public float Step
    {
        get => m_Step;
        set => m_Step = value;
    }

    /// <summary>Changing it raises <see cref="Changed"/>; <see cref="SetSilently"/> does not.</summary>
    public float Value
    {
        get => m_Value;
        set
        {
            float before = m_Value;
            SetSilently(value);
            // Compares the rounded result, so a drag that stays within one step raises nothing.
            if (m_Value != before)
                m_Change.Raise(m_Value);
        }
    }

    public void SetSilently(float a_Value)
    {
        // Steps count from the minimum, and clamping comes after rounding. From 0 to 10 in steps
        // of 4, 11 rounds to 12 and is clamped to 10, so the maximum can be reached even off the
        // grid.
        if (m_Step > 0)
            a_Value = m_Minimum + MathF.Round((a_Value - m_Minimum) / m_Step) * m_Step;
        m_Value = Math.Clamp(a_Value, m_Minimum, MathF.Max(m_Minimum, m_Maximum));
        Show();
    }

    public override bool Drags => true;

    public override void Click() { }

    protected override void OnPress(in Contact a_Contact) => OnDrag(a_Contact);

    protected override void OnDrag(in Contact a_Contact)
    {
        Area area = Owner.Rect!.Area;
        // The knob's centre travels the width less one knob. On a 220 wide track with a 20 wide
        // knob, x = 110 gives (110 - 10) / 200 = 0.5. Without room to travel, the value stays as
        // it is.
        float knob = m_Knob.Area.Width,
            room = area.Width - knob;
        if (room > 0)
        {
            Value =
                m_Minimum
                + Math.Clamp((Owner.Rect.FromScreen(a_Contact.Position).X - knob / 2) / room, 0, 1) * (m_Maximum - m_Minimum);
        }
    }

    protected internal override bool OnKey(Stroke a_Stroke)
    {
        if (a_Stroke.Key is not (Key.Left or Key.Right) || !m_Interactable)
            return false;
        // A continuous slider moves by a twentieth of its range, 0.05 for 0 to 1.
        float step = m_Step > 0 ? m_Step : (m_Maximum - m_Minimum) / 20;
        Value += a_Stroke.Key == Key.Left ? -step : step;
        return true;
    }

    protected internal override void OnEnabled() => SetSilently(m_Value);

    protected internal override void OnFrame()
    {
        base.OnFrame();
        m_Ring?.Owner.SetActive(State is ControlState.Highlighted or ControlState.Pressed);
    }

    void Show()
    {
        float share = m_Maximum > m_Minimum ? (m_Value - m_Minimum) / (m_Maximum - m_Minimum) : 0;
        // Moving the pivot with the anchor keeps the knob inside the track at both ends.
        m_Knob.AnchorMin = m_Knob.AnchorMax = new(share, .5f);
        m_Knob.Pivot = new(share, .5f);
        if (m_Fill != null)
            m_Fill.AnchorMax = new(share, 1);
    }
}
