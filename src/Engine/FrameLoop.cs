namespace Pobbles.Engine;

/// <summary>Runs the phases of a frame in their fixed order. Behaves the same with or without a window.</summary>
public static class FrameLoop
{
    /// <summary>The phases in order. An uncaught exception is logged and aborts only its own phase.</summary>
    static readonly Action[] s_Frame =
    [
        Input.Read,
        Interface.HandleInput,
        MainThread.RunPosted,
        Hooks.FirstFrames,
        FixedSteps,
        Hooks.Frames,
        NavigationAgent.SeparateAgents,
        Routine.Frames,
        Delay.Run,
        Animator.Frames,
        Hooks.LateFrames,
        Routine.EndOfFrame,
        Hooks.FlushDestroyed,
        // Layout runs late so that objects created in this frame are positioned before they are drawn.
        Interface.Arrange,
        Preferences.SaveIfDue,
    ];

    public static void Step(float a_Seconds = 1 / 60f)
    {
        // Scene loads requested in the last frame run now, so a new scene is updated once before it is first drawn.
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

    /// <summary>Runs frames as fast as possible until the given seconds of simulated time have passed.</summary>
    public static void Run(float a_Seconds)
    {
        double end = Clock.Real + a_Seconds - 1e-4;
        RunUntil(() => Clock.Real >= end, a_Seconds + 1);
    }

    /// <summary>Runs frames until the condition is true. Returns false if the simulated timeout passes first.</summary>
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
