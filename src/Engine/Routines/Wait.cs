namespace Pobbles.Engine;

/// <summary>Something that a routine can wait for.</summary>
public interface IWait
{
    bool IsDone { get; }
}

/// <summary>What a routine yields to wait; null waits for the next frame.</summary>
public static class Wait
{
    sealed class For(Func<bool> a_Condition) : IWait
    {
        public bool IsDone => a_Condition();
    }

    internal static readonly IWait s_EndOfFrame = new For(() => true),
        s_FixedStep = new For(() => true);

    /// <summary>Until everything of this frame has run, its layout included.</summary>
    public static IWait EndOfFrame => s_EndOfFrame;

    /// <summary>Until the next step of 0.02 s.</summary>
    public static IWait FixedStep => s_FixedStep;

    /// <summary>Game time: stands still while the time scale is 0.</summary>
    public static IWait Seconds(float a_Seconds)
    {
        double end = Clock.Now + a_Seconds;
        return new For(() => Clock.Now >= end);
    }

    public static IWait RealSeconds(float a_Seconds)
    {
        double end = Clock.Real + a_Seconds;
        return new For(() => Clock.Real >= end);
    }

    public static IWait Until(Func<bool> a_Condition) => new For(a_Condition);
}
