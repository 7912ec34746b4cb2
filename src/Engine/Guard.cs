namespace Pobbles.Engine;

/// <summary>
/// Invokes callbacks and logs their exceptions, so that one failure does not abort the frame or other subscribers.
/// </summary>
public static class Guard
{
    public static void Run(Action a_Call, object? a_About = null)
    {
        try
        {
            a_Call();
        }
        catch (Exception e)
        {
            Log.Error(e, a_About ?? a_Call.Target);
        }
    }

    /// <summary>Calls every subscriber in order of subscription, even if an earlier one throws.</summary>
    public static void Raise(this Action? a_Event)
    {
        foreach (Action call in Delegate.EnumerateInvocationList(a_Event))
            Run(call);
    }

    /// <summary>Removes all subscribers, then calls them, so that one of them may subscribe again.</summary>
    public static void RaiseOnce(ref Action? a_Event)
    {
        Action? calls = a_Event;
        a_Event = null;
        calls.Raise();
    }

    public static void Raise<T>(this Action<T>? a_Event, T a_1)
    {
        // Tweens raise such events in every frame, so this avoids the closure that Run would need.
        foreach (Action<T> call in Delegate.EnumerateInvocationList(a_Event))
        {
            try
            {
                call(a_1);
            }
            catch (Exception e)
            {
                Log.Error(e, call.Target);
            }
        }
    }

    public static void Raise<T1, T2>(this Action<T1, T2>? a_Event, T1 a_1, T2 a_2)
    {
        foreach (Action<T1, T2> call in Delegate.EnumerateInvocationList(a_Event))
            Run(() => call(a_1, a_2), call.Target);
    }

    public static void Raise<T1, T2, T3>(this Action<T1, T2, T3>? a_Event, T1 a_1, T2 a_2, T3 a_3)
    {
        foreach (Action<T1, T2, T3> call in Delegate.EnumerateInvocationList(a_Event))
            Run(() => call(a_1, a_2, a_3), call.Target);
    }
}
