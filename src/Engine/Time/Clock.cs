namespace Pobbles.Engine;

/// <summary>All clocks of the program. Only the frame loop moves them, so a test turns them by hand.</summary>
public static class Clock
{
    public const float FIXED_STEP = .02f;

    /// <summary>A frame never counts for more than this, whatever held it up.</summary>
    public const float LONGEST_FRAME = .25f;

    static double s_FixedAccumulator;

    /// <summary>Seconds of game time in this frame.</summary>
    public static float Delta { get; private set; }
    public static float UnscaledDelta { get; private set; }

    /// <summary>Game time in seconds.</summary>
    public static double Now { get; private set; }

    /// <summary>Seconds since the program started.</summary>
    public static double Real { get; private set; }

    /// <summary>How fast game time runs; 0 stops it.</summary>
    public static float Scale { get; set; } = 1;
    public static long Frame { get; private set; }

    /// <summary>Frames in a second of the game, however long they take to draw: for films of it. 0 follows real time.</summary>
    public static int CaptureFrameRate { get; set; }

    /// <summary>The device's clock. A test sets its own.</summary>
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

    /// <summary>Whether another fixed step is due in this frame.</summary>
    internal static bool TakeFixedStep()
    {
        if (s_FixedAccumulator < FIXED_STEP)
            return false;
        s_FixedAccumulator -= FIXED_STEP;
        return true;
    }
}
