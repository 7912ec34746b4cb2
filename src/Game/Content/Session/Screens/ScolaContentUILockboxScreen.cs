/*
 * Plays the lock box animation as a timed sequence. Opening with a callback starts a routine that
 * plays the enter animation, waits, plays the collect animation, waits again, then reports back
 * and closes the screen.
 */
using System.Collections;

namespace Pobbles.Game;

/// <summary>Shows the lock box of study mode collecting the rewards.</summary>
public sealed class ScolaContentUILockboxScreen : ScolaContentUIScreenBase
{
    [Authored]
    float m_IntroAnimSequenceTime = 6;

    [Authored]
    float m_OutroAnimSequenceTime = 4;
    QuizLockbox m_QuizLockboxInstance;

    public void Open(Action a_OnFinished)
    {
        Open();
        StartRoutine(Play(a_OnFinished));
    }

    public override void Close()
    {
        // Closing before the sequence ends stops the routine, so a_OnFinished is then not called.
        base.Close();
        StopRoutines();
    }

    IEnumerator Play(Action a_OnFinished)
    {
        m_QuizLockboxInstance.PlayEnterAnimation();
        yield return Wait.Seconds(m_IntroAnimSequenceTime);
        m_QuizLockboxInstance.PlayCollectAnimation();
        yield return Wait.Seconds(m_OutroAnimSequenceTime);
        a_OnFinished();
        Close();
    }
}
