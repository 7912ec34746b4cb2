using System.Collections.Concurrent;

namespace Pobbles.Engine;

/// <summary>Where other threads hand over their results; they are taken once a frame, in order.</summary>
public static class MainThread
{
    static readonly ConcurrentQueue<Action> s_Posted = new();
    static readonly SemaphoreSlim s_Arrived = new(0);
    static int s_RunningTasks;

    public static void Post(Action a_Action)
    {
        s_Posted.Enqueue(a_Action);
        s_Arrived.Release();
    }

    /// <summary>Runs work elsewhere. Frames that are run without a window keep step with real time until it has ended.</summary>
    public static void RunInBackground(Func<Task> a_Work)
    {
        Interlocked.Increment(ref s_RunningTasks);
        Task.Run(async () =>
        {
            try
            {
                await a_Work();
            }
            catch (Exception e)
            {
                Log.Error(e);
            }
            finally
            {
                Interlocked.Decrement(ref s_RunningTasks);
            }
        });
    }

    internal static void RunPosted()
    {
        // What is posted meanwhile waits for the next frame.
        for (int left = s_Posted.Count; left > 0 && s_Posted.TryDequeue(out Action? action); left--)
            Guard.Run(action);
    }

    /// <summary>While work is under way elsewhere: waits for a result, at most as long as the frame lasts.</summary>
    internal static void WaitForBackgroundWork(float a_Seconds)
    {
        while (s_Arrived.Wait(0)) { }
        if (Volatile.Read(ref s_RunningTasks) > 0 && s_Posted.IsEmpty)
            s_Arrived.Wait(TimeSpan.FromSeconds(a_Seconds));
    }
}
