namespace Pobbles.Engine;

/// <summary>Something that a routine can wait for.</summary>
public interface IWait
{
    bool IsDone { get; }
}

/// <summary>Values for a routine to yield. Yielding null waits for the next frame.</summary>
public static class Wait
{
    sealed class For(Func<bool> a_Condition) : IWait
    {
        public bool IsDone => a_Condition();
    }

    internal static readonly IWait s_EndOfFrame = new For(() => true),
        s_FixedStep = new For(() => true);

    /// <summary>Waits until this frame's hooks and layout have run.</summary>
    public static IWait EndOfFrame => s_EndOfFrame;

    /// <summary>Waits until the next fixed step.</summary>
    public static IWait FixedStep => s_FixedStep;

    /// <summary>Waits for game time, which does not advance while <see cref="Clock.Scale"/> is 0.</summary>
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
