using System.Collections;

namespace Pobbles.Game;

/// <summary>
/// Fades its object in or out, optionally activating it before the fade in and deactivating it after the fade out.
/// </summary>
public sealed class FadeCanvasOnEnableDisable : Component
{
    CanvasGroup? m_CanvasGroup;

    [Authored]
    float m_FadeInTime = .5f,
        m_FadeOutTime = .5f;
    Routine? m_FadeCoroutine;

    /// <summary>Raised once when the next fade ends, then cleared.</summary>
    public event Action? m_FadeCompleteEvent;

    public bool IsFading() => m_FadeCoroutine is { Running: true };

    public void FadeIn(bool a_EnableGOIfDisabled) => FadeIn(a_EnableGOIfDisabled, null);

    /// <summary>Replaces any running fade and its completion callback.</summary>
    public void FadeIn(bool a_EnableGOIfDisabled, Action? a_OnFadeCompleteEvent)
    {
        if (a_EnableGOIfDisabled)
            Owner.SetActive(true);
        m_FadeCompleteEvent = a_OnFadeCompleteEvent;
        Begin(Fade(0, 1, m_FadeInTime, false));
    }

    public void FadeOut(bool a_DisableGOWhenFinished)
    {
        if (Owner.Active)
            Begin(Fade(1, 0, m_FadeOutTime, a_DisableGOWhenFinished));
    }

    void Begin(IEnumerator a_Fade)
    {
        m_FadeCoroutine?.Stop();
        m_FadeCoroutine = null;
        Routine fade = StartRoutine(a_Fade);
        if (fade.Running)
            m_FadeCoroutine = fade;
    }

    IEnumerator Fade(float a_From, float a_To, float a_Seconds, bool a_DisableAtEnd)
    {
        m_CanvasGroup ??= Owner.GetOrAdd<CanvasGroup>();
        for (float left = a_Seconds; left > 0; )
        {
            left = MathF.Max(0, left - Clock.Delta);
            m_CanvasGroup.Alpha = a_To + (a_From - a_To) * left / a_Seconds;
            yield return null;
        }
        m_CanvasGroup.Alpha = a_To;
        m_FadeCoroutine = null;
        if (a_DisableAtEnd)
            Owner.SetActive(false);
        m_FadeCompleteEvent.Raise();
        // Keep the callback if a handler has just started another fade.
        if (m_FadeCoroutine == null)
            m_FadeCompleteEvent = null;
    }
}
