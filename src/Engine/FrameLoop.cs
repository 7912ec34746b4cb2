namespace Pobbles.Engine;

/// <summary>One frame of the program, in the order that everything relies on. Without a window it runs just the same.</summary>
public static class FrameLoop
{
    /// <summary>An error that nobody nearer has caught ends one of these, never the frame.</summary>
    static readonly Action[] s_Frame =
    [
        Input.Read,
        Interface.HandleInput,
        MainThread.RunPosted,
        Hooks.FirstFrames,
        FixedSteps,
        Hooks.Frames,
        NavigationAgent.MakeRoom,
        Routine.Frames,
        Delay.Run,
        Animator.Frames,
        Hooks.LateFrames,
        Routine.EndOfFrame,
        Hooks.FlushDestroyed,
        // Last, so that what was made in this frame is in its place when it is drawn.
        Interface.Arrange,
        Preferences.SaveIfDue,
    ];

    public static void Step(float a_Seconds = 1 / 60f)
    {
        // What the last frame asked to load comes only now, so that a new scene is first drawn after its first frame.
        Guard.Run(Scenes.RunLoads);
        Clock.Advance(a_Seconds);
        foreach (Action part in s_Frame)
            Guard.Run(part);
    }

    static void FixedSteps()
    {
        while (Clock.TakeFixedStep())
        {
            Hooks.FixedSteps();
            Physics.FixedStep();
            Routine.FixedStep();
        }
    }

    /// <summary>Runs frames until so much time has passed, as fast as they go.</summary>
    public static void Run(float a_Seconds)
    {
        double end = Clock.Real + a_Seconds - 1e-4;
        RunUntil(() => Clock.Real >= end, a_Seconds + 1);
    }

    /// <summary>Runs frames until the condition holds; false when it does not within the time.</summary>
    public static bool RunUntil(Func<bool> a_Condition, float a_Seconds = 10)
    {
        for (double end = Clock.Real + a_Seconds; !a_Condition(); Step())
        {
            if (Clock.Real >= end)
                return false;
            MainThread.WaitForBackgroundWork(1 / 60f);
        }
        return true;
    }
}
