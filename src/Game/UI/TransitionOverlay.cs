using System.Collections;

namespace Pobbles.Game;

/// <summary>The persistent full-window overlay that hides scene changes.</summary>
public sealed class TransitionOverlay : BehaviourSingletonPersistent<TransitionOverlay>
{
    [Authored]
    float m_TransitionInTime = .5f,
        m_TransitionOutTime = .5f;
    SceneObject? m_Root;
    CanvasGroup? m_Cover;
    Routine? m_FadeRoutine;

    /// <summary>Raised each time the overlay has become fully opaque (fade in) or fully transparent (fade out).</summary>
    public event Action? OnFinishedFadeInE,
        OnFinishedFadeOutE;

    public bool Active => m_Root.IsAlive() && m_Root.ActiveSelf;

    protected override void OnFirstFrame()
    {
        // Stay visible if a fade was started before the first frame.
        if (m_FadeRoutine is not { Running: true })
            m_Root?.SetActive(false);
    }

    public void FadeIn(bool a_FadeOutAutomatically) => FadeIn(null, a_FadeOutAutomatically);

    public void FadeIn(Action? a_Callback, bool a_FadeOutAutomatically) =>
        StartRoutine(Cover(a_Callback, a_FadeOutAutomatically));

    public void FadeOut(Action? a_Callback) => StartRoutine(Uncover(a_Callback));

    IEnumerator Cover(Action? a_Callback, bool a_FadeOutAutomatically)
    {
        m_Root?.SetActive(true);
        Play(0, 1, m_TransitionInTime);
        while (m_FadeRoutine is { Running: true })
            yield return null;
        a_Callback.Raise();
        OnFinishedFadeInE.Raise();
        if (a_FadeOutAutomatically)
            FadeOut(null);
    }

    IEnumerator Uncover(Action? a_Callback)
    {
        Play(1, 0, m_TransitionOutTime);
        while (m_FadeRoutine is { Running: true })
            yield return null;
        a_Callback.Raise();
        OnFinishedFadeOutE.Raise();
        m_Root?.SetActive(false);
    }

    /// <summary>Replaces the running fade. Routines waiting for the old fade finish when the new one does.</summary>
    void Play(float a_From, float a_To, float a_Seconds)
    {
        m_FadeRoutine?.Stop();
        m_FadeRoutine = StartRoutine(Fade(a_From, a_To, a_Seconds));
    }

    IEnumerator Fade(float a_From, float a_To, float a_Seconds)
    {
        if (m_Cover == null)
            yield break;
        // Unscaled time, so that it also works while the game is paused.
        for (float t = 0; t < 1; t += Clock.UnscaledDelta / a_Seconds)
        {
            m_Cover.Alpha = a_From + (a_To - a_From) * t;
            yield return null;
        }
        m_Cover.Alpha = a_To;
    }
}
