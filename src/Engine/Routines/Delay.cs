namespace Pobbles.Engine;

/// <summary>Calls something later. A call whose owner is gone by then is dropped.</summary>
public static class Delay
{
    sealed record Call(Action Action, Component? Owner, double Time, long Frame);

    static readonly List<Call> s_Calls = [];

    /// <summary>After so many seconds of game time; 0 or less: at once.</summary>
    public static void Seconds(float a_Seconds, Action a_Action, Component? a_Owner = null)
    {
        if (a_Seconds <= 0)
            Guard.Run(a_Action, a_Owner);
        else
            s_Calls.Add(new(a_Action, a_Owner, Clock.Now + a_Seconds, 0));
    }

    /// <summary>So many frames later, 1 being the next one; 0 or less: at once.</summary>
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
