namespace Pobbles.Engine;

/// <summary>
/// The opening and closing animation of a popup and its dimmed background. The caller animates <see cref="Shown"/> between 0
/// (closed) and 1 (open).
/// </summary>
public sealed class PopupMotion : Component
{
    /// <summary>The durations of the animations in seconds.</summary>
    public const float OPENING = .28f,
        CLOSING = .16f;
    const float DIMMING = .18f,
        RISE = 24,
        SMALL = .86f,
        LARGE = 1.03f,
        TURN = .65f,
        SHRUNK = .08f;

    Rect? m_Panel;
    CanvasGroup? m_Dim;
    CanvasGroup? m_PanelGroup;
    float m_Shown = 1;

    public float Shown
    {
        get => m_Shown;
        set
        {
            bool opens = value >= m_Shown;
            m_Shown = Math.Clamp(value, 0, 1);
            Show(opens);
        }
    }

    void Show(bool a_Opens)
    {
        float t = m_Shown;
        // Without a Panel child, animate the whole object.
        m_Panel ??= Owner.Rect!;
        m_PanelGroup ??= m_Panel.Owner.GetOrAdd<CanvasGroup>();
        if (m_Dim != null)
            m_Dim.Alpha = a_Opens ? t * OPENING / DIMMING : t;
        bool appearsAtOnce = a_Opens && t > 0;
        m_PanelGroup.Alpha = appearsAtOnce ? 1 : t;
        if (t is 0 or 1)
        {
            m_Panel.Zoom = 1;
            m_Panel.Nudge = default;
        }
        else if (a_Opens)
        {
            m_Panel.Zoom =
                t < TURN ? SMALL + (LARGE - SMALL) * Eased(t / TURN) : LARGE - (LARGE - 1) * Eased((t - TURN) / (1 - TURN));
            m_Panel.Nudge = new(0, RISE * (1 - Eased(t)));
        }
        else
        {
            m_Panel.Zoom = 1 - SHRUNK * (1 - t);
        }
    }

    static float Eased(float t) => t * t * (3 - 2 * t);
}
