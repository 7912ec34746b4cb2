using System.Collections.Concurrent;

namespace Pobbles.Engine;

/// <summary>A queue of callbacks from other threads, run in order on the main thread once per frame.</summary>
public static class MainThread
{
    static readonly ConcurrentQueue<Action> s_Posted = new();
    static readonly SemaphoreSlim s_Arrived = new(0);
    static int s_RunningTasks;

    internal static bool HasBackgroundWork => Volatile.Read(ref s_RunningTasks) > 0;

    public static void Post(Action a_Action)
    {
        s_Posted.Enqueue(a_Action);
        s_Arrived.Release();
    }

    /// <summary>Runs work on the thread pool. Until it ends, <see cref="FrameLoop.RunUntil"/> slows down to real time.</summary>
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

    /// <summary>While set, callbacks stay queued. Tests use it for a slow network that can be replayed.</summary>
    internal static bool IsHoldingPosted { get; set; }

    /// <summary>Drops the queued callbacks, as the end of a process does.</summary>
    internal static void DiscardPosted() => s_Posted.Clear();

    internal static void RunPosted()
    {
        if (IsHoldingPosted)
            return;
        // Callbacks posted during this loop run in the next frame.
        for (int left = s_Posted.Count; left > 0 && s_Posted.TryDequeue(out Action? action); left--)
            Guard.Run(action);
    }

    /// <summary>If background work is running, blocks until a callback is posted or the given seconds have passed.</summary>
    internal static void WaitForBackgroundWork(float a_Seconds)
    {
        while (s_Arrived.Wait(0)) { }
        if (HasBackgroundWork && s_Posted.IsEmpty)
            s_Arrived.Wait(TimeSpan.FromSeconds(a_Seconds));
    }
}
