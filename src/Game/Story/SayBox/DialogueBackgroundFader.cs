namespace Pobbles.Game;

/// <summary>
/// The tint behind the say box. It blocks touches while it is visible and for a moment longer, so that a hasty last tap does not
/// reach the island.
/// </summary>
public sealed class DialogueBackgroundFader : Component
{
    const float LINGER_SECONDS = .2f;

    CanvasGroup m_Blocker;
    double m_BlocksUntil;

    /// <summary>From 0 to 1.</summary>
    public float Opacity
    {
        get => m_Blocker.Alpha;
        set => m_Blocker.Alpha = value;
    }

    protected override void OnLateFrame()
    {
        if (Opacity > 0)
            m_BlocksUntil = Clock.Real + LINGER_SECONDS;
        m_Blocker.Owner.SetActive(Clock.Real < m_BlocksUntil);
    }
}
