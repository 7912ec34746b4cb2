using System.Numerics;

namespace Pobbles.Engine;

/// <summary>A progress bar that fills from the left and animates towards its value.</summary>
public sealed class Gauge : Component
{
    const float SMOOTHING_RATE = 10;

    Rect m_Fill;
    Text? m_Label;

    [Authored]
    float m_Value,
        m_Minimum,
        m_Maximum = 1;
    float m_Shown = -1;

    public float Value
    {
        get => m_Value;
        set => m_Value = value;
    }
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

    /// <summary>The filled fraction, from 0 to 1.</summary>
    public float Share => m_Maximum > m_Minimum ? Math.Clamp((m_Value - m_Minimum) / (m_Maximum - m_Minimum), 0, 1) : 0;

    public string Text
    {
        get => m_Label?.Value ?? "";
        set
        {
            if (m_Label != null)
                m_Label.Value = value;
        }
    }

    /// <summary>Shows the current value without animation.</summary>
    public void Snap()
    {
        m_Shown = Share;
        Show();
    }

    protected internal override void OnEnabled() => Snap();

    protected internal override void OnFrame()
    {
        float share = Share;
        if (m_Shown == share)
            return;
        m_Shown += (share - m_Shown) * MathF.Min(1, Clock.UnscaledDelta * SMOOTHING_RATE);
        if (MathF.Abs(share - m_Shown) < .001f)
            m_Shown = share;
        Show();
    }

    void Show()
    {
        m_Fill.Owner.SetActive(m_Shown > .001f);
        m_Fill.AnchorMax = new(m_Shown, 1);
        // Keep the fill at least as wide as it is high, so that its ends stay round.
        float height = Owner.Rect!.Area.Height;
        m_Fill.Minimum = new(height > 0 ? height : Owner.Rect.Size.Y, 0);
    }
}
