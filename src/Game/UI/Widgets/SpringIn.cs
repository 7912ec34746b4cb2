namespace Pobbles.Game;

/// <summary>
/// Makes its object spring into view each time it is shown. With a <see cref="CanvasGroup"/> on the object, input waits for the
/// end, so that a double click cannot hit a button that has only just appeared.
/// </summary>
public sealed class SpringIn : Component
{
    const float SECONDS = .3f;
    const float OVERSHOOT = 1.7f;

    [Authored]
    float m_FromScale = .6f;

    /// <summary>Seconds for which the object stays invisible first.</summary>
    [Authored]
    float m_After;
    float m_Age;

    protected override void OnEnabled() => Restart();

    public void Restart()
    {
        m_Age = -m_After;
        Apply();
    }

    protected override void OnFrame()
    {
        if (m_Age >= SECONDS)
            return;
        m_Age += Clock.UnscaledDelta;
        Apply();
    }

    void Apply()
    {
        float left = Math.Min(m_Age / SECONDS, 1) - 1;
        float progress = 1 + left * left * ((OVERSHOOT + 1) * left + OVERSHOOT);
        Owner.LocalScale = new(m_Age < 0 ? 0 : float.Lerp(m_FromScale, 1, progress));
        if (Get<CanvasGroup>() is { } group)
            group.Interactable = m_Age >= SECONDS;
    }
}
