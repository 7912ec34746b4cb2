namespace Pobbles.Engine;

/// <summary>Game time and real time. Only the frame loop advances them, so tests control them.</summary>
public static class Clock
{
    public const float FIXED_STEP = .02f;

    /// <summary>The upper limit of <see cref="UnscaledDelta"/> in seconds, so that a stall does not make the game jump.</summary>
    public const float LONGEST_FRAME = .25f;

    static double s_FixedAccumulator;

    /// <summary>Seconds of game time in this frame.</summary>
    public static float Delta { get; private set; }
    public static float UnscaledDelta { get; private set; }

    /// <summary>Game time in seconds.</summary>
    public static double Now { get; private set; }

    /// <summary>Unscaled seconds since the program started, summed over all frames.</summary>
    public static double Real { get; private set; }

    /// <summary>The speed of game time: 1 is normal, 0 is paused.</summary>
    public static float Scale { get; set; } = 1;
    public static long Frame { get; private set; }

    /// <summary>
    /// For video capture: if positive, each frame lasts 1/rate seconds however long it takes to draw. 0 follows real time.
    /// </summary>
    public static int CaptureFrameRate { get; set; }

    /// <summary>Returns the system time in UTC. Tests replace it.</summary>
    public static Func<DateTime> Device { get; set; } = () => DateTime.UtcNow;
    public static DateTime Utc => Device();
    public static DateTime LocalTime => Device().ToLocalTime();

    internal static void Advance(float a_Seconds)
    {
        Frame++;
        Real += a_Seconds;
        UnscaledDelta = MathF.Min(a_Seconds, LONGEST_FRAME);
        Delta = UnscaledDelta * Scale;
        Now += Delta;
        s_FixedAccumulator += Delta;
    }

    /// <summary>Consumes one fixed step of accumulated game time. Returns false if none is due.</summary>
    internal static bool TakeFixedStep()
    {
        if (s_FixedAccumulator < FIXED_STEP)
            return false;
        s_FixedAccumulator -= FIXED_STEP;
        return true;
    }
}
