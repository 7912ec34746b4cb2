/*
 * Runs the pedestal beside the content, on which either a creature or a guide reacts to the child.
 * One of the Initialise methods puts the model there, and the entrance, reaction and exit
 * animations then work on that same view. Whether a guide is set decides whose voice goes with a
 * motion. DestroyTarget ends running animations and brings the emblem back.
 */
using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

/// <summary>Shows the creature in training beside the content, where it thinks, cheers and droops along with the child.</summary>
public sealed class FlimboContentOverlay : Component
{
    const float ENTRANCE_SECONDS = 4;
    const float EXIT_SECONDS = 5.49f;
    const float HOP_SECONDS = .9f;

    /// <summary>Where the creature hops in from and out to, and the height of that hop, in canvas units.</summary>
    static readonly Vector2 s_Offstage = new(560, -60);
    const float HOP_HEIGHT = 150;

    /// <summary>The pedestal with everything on it.</summary>
    SceneObject m_Stage;
    ModelView m_View;

    /// <summary>Stands on the pedestal while there is no creature.</summary>
    SceneObject m_Emblem;
    SceneObject m_Farewell;

    /// <summary>Null while an ordinary creature stands on the pedestal.</summary>
    Character? m_Guide;

    /// <summary>
    /// Also true for a guide, since both kinds use the same view.
    /// </summary>
    public bool HasFlimbo => m_View.Owner.ActiveSelf;

    public void Initialise(GameEntity_Flimbo a_Flimbo)
    {
        // Clears an earlier guide, because Play would otherwise keep using the guide's voice for
        // this creature.
        m_Guide = null;
        Model original = a_Flimbo.Owner.Below<Model>(true)!;
        Show(original.Name, original.Level);
    }

    /// <summary>Puts a guide on the pedestal, who asks the questions.</summary>
    public void Initialise(Character a_Guide)
    {
        m_Guide = a_Guide;
        Show(a_Guide.Model, 1, a_Guide.Size);
    }

    void Show(string a_Model, int a_Level, float a_Size = 1)
    {
        m_Stage.SetActive(true);
        m_Emblem.SetActive(false);
        m_View.Show(a_Model);
        m_View.Owner.SetActive(true);
        // Runs after m_View.Show, because level, size and the awake state are set on the models
        // that the view now holds.
        foreach (Model model in m_View.Models)
        {
            model.Level = a_Level;
            model.Owner.LocalScale = new(a_Size);
            model.Get<Animator>()?.SetTruth("IsAwake", true);
        }
    }

    public void DestroyTarget()
    {
        // Comes first so that a running entrance or exit cannot move or hide the view afterwards.
        // The a_OnFinished of a stopped animation is not called.
        StopRoutines();
        m_View.Owner.SetActive(false);
        m_Farewell.SetActive(false);
        m_Emblem.SetActive(true);
        m_Stage.SetActive(true);
    }

    public void EnableOverlay() => m_Stage.SetActive(true);

    public void DisableOverlay() => m_Stage.SetActive(false);

    public void PlayEntranceAnimation(Action? a_OnFinished)
    {
        EnableOverlay();
        StartRoutine(Enter(a_OnFinished));
    }

    public void PlayExitAnimation(Action? a_OnFinished) => StartRoutine(Exit(a_OnFinished));

    public void PlayThinkingAnimation() => Play("StartThinking", ESFX.Flimbo_Think);

    public void PlayIdleAnimation() => m_View.Play("ReturnToDefault");

    public void PlayCorrectAnswerAnimation() => Play("Cheer", ESFX.Flimbo_Idle);

    public void PlayIncorrectAnswerAnimation() => Play("AnswerIncorrect", ESFX.Flimbo_Disappoint);

    /// <summary>
    /// Does nothing without a figure on the pedestal. A creature gets voice and motion together
    /// through Say, while a guide ignores a_Voice and uses its own sound.
    /// </summary>
    void Play(string a_Trigger, ESFX a_Voice)
    {
        if (!HasFlimbo)
            return;
        if (m_Guide == null)
        {
            m_View.Say(a_Voice, a_Trigger);
            return;
        }
        m_View.Play(a_Trigger);
        AudioManager.Instance?.PlayWorldSound(m_Guide.Sound, true, m_Guide.Voice);
    }

    IEnumerator Enter(Action? a_OnFinished)
    {
        // Created before the other steps so that the .4 second pause and the hop count towards
        // ENTRANCE_SECONDS instead of adding to it.
        IWait end = Wait.Seconds(ENTRANCE_SECONDS);
        // Set before the pause, or the figure would stand at its previous place until the hop
        // starts.
        m_View.Owner.LocalPosition = new(s_Offstage, 0);
        yield return Wait.Seconds(.4f);
        yield return StartRoutine(Hop(s_Offstage, Vector2.Zero));
        Play("QuizEnter", ESFX.Flimbo_Idle);
        yield return end;
        a_OnFinished?.Invoke();
    }

    IEnumerator Exit(Action? a_OnFinished)
    {
        IWait end = Wait.Seconds(EXIT_SECONDS);
        m_Farewell.SetActive(true);
        Play("QuizExit", ESFX.Flimbo_LevelUp);
        // This wait is 5.49 - .9 - 1.6 = 2.99 seconds. With the 1.5 seconds of waving and the .9
        // second hop it makes 5.39, just under EXIT_SECONDS, so a change to one of these times
        // must keep the sum below it.
        yield return Wait.Seconds(EXIT_SECONDS - HOP_SECONDS - 1.6f);
        Play("Wave", ESFX.Flimbo_Idle);
        yield return Wait.Seconds(1.5f);
        yield return StartRoutine(Hop(Vector2.Zero, s_Offstage));
        yield return end;
        m_View.Owner.SetActive(false);
        a_OnFinished?.Invoke();
    }

    IEnumerator Hop(Vector2 a_From, Vector2 a_To)
    {
        m_View.Play("Jump");
        for (float t = 0; t < 1; t += Clock.Delta / HOP_SECONDS)
        {
            // A parabola that is 0 at both ends and peaks halfway: at t = .5 the factor 4 * .5 *
            // .5 is 1, so the lift is HOP_HEIGHT.
            Vector2 lift = new(0, HOP_HEIGHT * 4 * t * (1 - t));
            m_View.Owner.LocalPosition = new(Vector2.Lerp(a_From, a_To, t) + lift, 0);
            yield return null;
        }
        // The loop ends without drawing t = 1, so the exact end position is set here.
        m_View.Owner.LocalPosition = new(a_To, 0);
    }
}
