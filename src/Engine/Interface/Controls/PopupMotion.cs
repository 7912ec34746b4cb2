namespace Pobbles.Engine;

/// <summary>How a panel comes over the dimmed game and goes again. Whoever opens and closes popups moves <see cref="Shown"/> from 0 to 1 and back.</summary>
public sealed class PopupMotion : Component
{
    /// <summary>Seconds from 0 to 1, and from 1 to 0.</summary>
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
        // Without a panel everything moves.
        m_Panel ??= Owner.Rect!;
        m_PanelGroup ??= m_Panel.Owner.GetOrAdd<CanvasGroup>();
        if (m_Dim != null)
            m_Dim.Alpha = a_Opens ? t * OPENING / DIMMING : t;
        m_PanelGroup.Alpha =
            !a_Opens || !Interface.Motion ? t
            : t > 0 ? 1
            : 0;
        if (!Interface.Motion || t is 0 or 1)
        {
            (m_Panel.Zoom, m_Panel.Nudge) = (1, default);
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
