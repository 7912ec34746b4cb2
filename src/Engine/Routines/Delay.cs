namespace Pobbles.Engine;

/// <summary>Schedules delayed callbacks. A callback is dropped if its owner is destroyed first.</summary>
public static class Delay
{
    sealed record Call(Action Action, Component? Owner, double Time, long Frame);

    static readonly List<Call> s_Calls = [];

    /// <summary>Calls the action after the given seconds of game time, or immediately if they are 0 or less.</summary>
    public static void Seconds(float a_Seconds, Action a_Action, Component? a_Owner = null)
    {
        if (a_Seconds <= 0)
            Guard.Run(a_Action, a_Owner);
        else
            s_Calls.Add(new(a_Action, a_Owner, Clock.Now + a_Seconds, 0));
    }

    /// <summary>
    /// Calls the action after the given number of frames (1 is the next frame), or immediately if it is 0 or less.
    /// </summary>
    public static void Frames(int a_Frames, Action a_Action, Component? a_Owner = null)
    {
        if (a_Frames <= 0)
            Guard.Run(a_Action, a_Owner);
        else
            s_Calls.Add(new(a_Action, a_Owner, 0, Clock.Frame + a_Frames));
    }

    internal static void Run()
    {
        for (int i = 0, count = s_Calls.Count; i < count; )
        {
            Call call = s_Calls[i];
            if (Clock.Now < call.Time || Clock.Frame < call.Frame)
            {
                i++;
                continue;
            }
            s_Calls.RemoveAt(i);
            count--;
            if (call.Owner == null || call.Owner.IsAlive())
                Guard.Run(call.Action, call.Owner);
        }
    }

    internal static void Clear() => s_Calls.Clear();
}
