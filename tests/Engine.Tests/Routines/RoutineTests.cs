/*
 * Checks when routines run, wait, end and fail, and when delayed calls come. The routines are
 * started on a Host component and write words into m_Steps, so the order of that list shows which
 * stretch ran when. StartRoutine runs the first stretch inside the call; later ones need FrameLoop
 * to move on. The tests therefore compare the list before and after frames.
 */
using System.Collections;

namespace Pobbles.Engine.Tests;

[Collection("Engine")]
public sealed class RoutineTests : EngineTest
{
    sealed class Host : Component
    {
        public Routine? Current
        {
            get;
            set
            {
                // Stops the previous routine before the new one is stored. When a routine sets
                // this from its own body, it stops itself while it is still running.
                field?.Stop();
                field = value;
            }
        }
    }

    readonly Host m_Host;
    readonly List<string> m_Steps = [];

    public RoutineTests() => m_Host = new SceneObject("host").Add<Host>();

    /// <summary>
    /// Leaves one mark before and one after the wait, so the second shows that the wait is over.
    /// </summary>
    IEnumerator Steps(object? a_Wait, string a_Name = "")
    {
        m_Steps.Add(a_Name + "begin");
        yield return a_Wait;
        m_Steps.Add(a_Name + "end");
    }

    [Fact]
    public void TheFirstStretchRunsAtOnceAndTheNextInTheNextFrame()
    {
        m_Host.StartRoutine(Steps(null));
        Assert.Equal(["begin"], m_Steps);
        FrameLoop.Step();
        Assert.Equal(["begin", "end"], m_Steps);
    }

    [Fact]
    public void GameSecondsStandStillWithTheTimeScale()
    {
        Routine game = m_Host.StartRoutine(Steps(Wait.Seconds(1)));
        Routine real = m_Host.StartRoutine(Steps(Wait.RealSeconds(1)));
        // With the scale at 0 the game's second makes no progress in 1.1 real seconds, while the
        // real one runs out. At scale 1 the game's wait then ends too.
        Clock.Scale = 0;
        FrameLoop.Run(1.1f);
        Assert.Equal((true, false), (game.Running, real.Running));
        Clock.Scale = 1;
        FrameLoop.Run(1.1f);
        Assert.False(game.Running);
    }

    [Fact]
    public void ARoutineMayReplaceItself()
    {
        IEnumerator First()
        {
            yield return null;
            // The new routine runs its first stretch within StartRoutine, and only then does the
            // setter stop the current one. That one still carries on to its next yield, as a stop
            // cannot cut into running code, but is not resumed after it.
            m_Host.Current = m_Host.StartRoutine(Steps(null, "second "));
            m_Steps.Add("first finishes its stretch");
            yield return null;
            m_Steps.Add("never");
        }
        m_Host.Current = m_Host.StartRoutine(First());
        FrameLoop.Run(.1f);
        Assert.Equal(["second begin", "first finishes its stretch", "second end"], m_Steps);
    }

    [Fact]
    public void RoutinesEndWithTheirObjectNotWithTheirComponent()
    {
        Routine routine = m_Host.StartRoutine(Steps(Wait.Seconds(1)));
        // Disabling the component leaves the routine running. Switching off the object ends it at
        // once, without another frame.
        m_Host.Enabled = false;
        FrameLoop.Step();
        Assert.True(routine.Running);
        m_Host.Owner.SetActive(false);
        Assert.False(routine.Running);
    }

    [Fact]
    public void ARoutineThatSwitchesItsObjectOffEndsThere()
    {
        IEnumerator Leaves()
        {
            m_Host.Owner.SetActive(false);
            m_Steps.Add("left");
            yield return null;
            m_Steps.Add("never");
        }
        // The object goes off during the first stretch, so StartRoutine already returns a routine
        // that has ended. The code up to the yield still runs.
        Assert.False(m_Host.StartRoutine(Leaves()).Running);
        FrameLoop.Run(.1f);
        Assert.Equal(["left"], m_Steps);
    }

    [Fact]
    public void ARoutineWaitsForAnotherAndSurvivesItsFailure()
    {
        ExpectException<InvalidOperationException>("on purpose");
        IEnumerator Fails()
        {
            yield return null;
            throw new InvalidOperationException("on purpose");
        }
        // The inner routine starts first and fails one frame later, while Steps waits for it. The
        // failure must be logged and count as the end of the wait, or Steps would hang.
        m_Host.StartRoutine(Steps(m_Host.StartRoutine(Fails())));
        FrameLoop.Run(.1f);
        Assert.Equal(["begin", "end"], m_Steps);
        Assert.Contains(Lines, l => l.Contains("on purpose"));
    }

    [Theory, InlineData(true), InlineData(false)]
    public void FinallyRunsAfterAnExceptionButNotAfterAStop(bool a_Fails)
    {
        ExpectException<InvalidOperationException>("on purpose");
        IEnumerator Guarded()
        {
            try
            {
                yield return null;
                throw new InvalidOperationException("on purpose");
            }
            finally
            {
                m_Steps.Add("undone");
            }
        }
        Routine routine = m_Host.StartRoutine(Guarded());
        if (!a_Fails)
            routine.Stop();
        FrameLoop.Run(.1f);
        // An exception unwinds the iterator and so runs its finally block. A stopped routine is
        // merely not resumed, so clean-up that must happen after Stop cannot rely on finally.
        Assert.Equal(a_Fails ? ["undone"] : [], m_Steps);
    }

    [Fact]
    public void DelaysCountFramesAndDropCallsOfTheGone()
    {
        Host gone = new SceneObject("gone").Add<Host>();
        // A delay of no frames calls at once, within Delay.Frames itself. The last delay below
        // names an owner that is destroyed before its time, so its call is dropped.
        Delay.Frames(0, () => m_Steps.Add("now"));
        Delay.Frames(1, () => m_Steps.Add("next"));
        Delay.Seconds(.5f, () => m_Steps.Add("later"));
        Delay.Seconds(.5f, () => m_Steps.Add("never"), gone);
        gone.Owner.DestroyNow();
        Assert.Equal(["now"], m_Steps);
        FrameLoop.Step();
        Assert.Equal(["now", "next"], m_Steps);
        FrameLoop.Run(1);
        Assert.Equal(["now", "next", "later"], m_Steps);
    }
}
