/*
 * Stages the blackboard scene around a training session. BlackboardAnimation places the board
 * behind the chosen creature, interrupts that creature's AI and reports back after a delay. The
 * outro lowers the board and resumes the AI of the creature remembered by the intro, so the intro
 * has to come first.
 */
using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

/// <summary>The blackboard that springs up on the island behind a creature that is about to train.</summary>
public sealed class Blackboard : Component
{
    const float HIDE_SECONDS = 3;

    SceneObject m_Parent;
    bool m_IsVisible;

    public void Appear()
    {
        m_Parent.SetActive(true);
        m_IsVisible = true;
        Play("FadeIn");
    }

    public void Disappear()
    {
        if (!m_IsVisible)
            return;
        m_IsVisible = false;
        Play("FadeOut");
        Delay.Seconds(HIDE_SECONDS, HideBlackboard, this);
    }

    public void HideBlackboard()
    {
        // The flag is checked again because Appear may have run during the delay, and the board
        // must then stay active.
        if (!m_IsVisible)
            m_Parent.SetActive(false);
    }

    void Play(string a_Motion)
    {
        m_Parent.Get<Animator>()?.Trigger(a_Motion);
        Particles.Once("SmokeRingPuffs", Owner.Position);
        AudioManager.Instance?.PlayUIPopupOpenSound();
    }
}

/// <summary>Raises the blackboard before a training session and lowers it afterwards.</summary>
public sealed class BlackboardAnimation : BehaviourSingleton<BlackboardAnimation>
{
    const float DISTANCE_BEHIND = 2;

    Blackboard m_BlackboardInstance;
    GameEntity_Flimbo? m_SelectedFlimbo;

    public void PlayIntroAnimation(GameEntity_Flimbo a_Flimbo, Action? a_OnFinished)
    {
        m_SelectedFlimbo = a_Flimbo;
        // The camera may still be on its way to the creature.
        float towardsViewer = SceneInputManager.Instance!.CameraController!.FinalRotation + 180;
        SceneObject board = m_BlackboardInstance.Owner;
        board.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(towardsViewer));
        // The board is turned towards the viewer, so going against its forward direction puts it
        // on the far side of the creature.
        board.Position = a_Flimbo.Owner.Position - board.Forward * DISTANCE_BEHIND;
        m_BlackboardInstance.Appear();
        a_Flimbo.InterruptAI(new AgentAction_GetStartledByEntity(a_Flimbo.AIManager, board, -1));
        Delay.Seconds(2, () => a_OnFinished?.Invoke(), this);
    }

    public void PlayOutroAnimation(Action? a_OnFinished) => StartRoutine(Outro(a_OnFinished));

    /// <summary>
    /// The callback comes after 2 + 1 = 3 seconds, while the board is deactivated only HIDE_SECONDS
    /// after Disappear, at about 5 seconds.
    /// </summary>
    IEnumerator Outro(Action? a_OnFinished)
    {
        yield return Wait.Seconds(2);
        m_BlackboardInstance.Disappear();
        yield return Wait.Seconds(1);
        m_SelectedFlimbo.OrNone()?.ResumeAI();
        a_OnFinished?.Invoke();
    }
}
