using System.Collections;

namespace Pobbles.Engine;

/// <summary>
/// A coroutine, resumed once per frame. It belongs to a component and is aborted when that component's object is
/// deactivated or destroyed. If it stops itself, it still runs to its next yield. Its <c>finally</c> blocks run after an
/// exception, but not when it is stopped from outside.
/// </summary>
public sealed class Routine : IWait
{
    static readonly List<Routine> s_All = [];

    readonly Component m_Host;
    readonly Stack<IEnumerator> m_Steps = new();
    IWait? m_Wait;
    long m_Frame;

    Routine(Component a_Host, IEnumerator a_Steps)
    {
        m_Host = a_Host;
        m_Steps.Push(a_Steps);
    }

    public bool Running { get; private set; } = true;
    bool IWait.IsDone => !Running;

    public void Stop() => Running = false;

    internal static Routine Start(Component a_Host, IEnumerator a_Steps)
    {
        Routine routine = new(a_Host, a_Steps);
        if (!a_Host.IsAlive() || !a_Host.Owner.Active)
        {
            Log.Warning("A routine was started on an object that is not active; it does not run.", a_Host);
            routine.Stop();
            return routine;
        }
        // Register it first: its first step may deactivate its own object, which must stop it.
        s_All.Add(routine);
        routine.Advance();
        return routine;
    }

    internal static void StopAll(Component a_Host)
    {
        for (int i = 0; i < s_All.Count; i++)
        {
            if (s_All[i].m_Host == a_Host)
                s_All[i].Stop();
        }
    }

    internal static void Frames() =>
        Resume(static r => r.m_Wait != Wait.EndOfFrame && r.m_Wait != Wait.FixedStep && r.m_Frame < Clock.Frame);

    internal static void FixedStep() => Resume(static r => r.m_Wait == Wait.FixedStep);

    internal static void EndOfFrame()
    {
        if (!s_All.Exists(static r => r.m_Wait == Wait.EndOfFrame))
            return;
        // Routines that wait for the end of the frame expect an up-to-date layout.
        Interface.Arrange();
        Resume(static r => r.m_Wait == Wait.EndOfFrame);
    }

    static void Resume(Predicate<Routine> a_Which)
    {
        bool over = false;
        for (int i = 0, count = s_All.Count; i < count; i++)
        {
            Routine routine = s_All[i];
            if (routine.Running && a_Which(routine) && routine.WaitIsOver())
                routine.Advance();
            over |= !routine.Running;
        }
        if (over)
            s_All.RemoveAll(static r => !r.Running);
    }

    bool WaitIsOver()
    {
        try
        {
            return m_Wait is null or { IsDone: true };
        }
        catch (Exception e)
        {
            return Fail(e);
        }
    }

    void Advance()
    {
        m_Frame = Clock.Frame;
        try
        {
            while (Running)
            {
                if (!m_Steps.Peek().MoveNext())
                {
                    m_Steps.Pop();
                    if (m_Steps.Count > 0)
                        continue;
                    Stop();
                    return;
                }
                switch (m_Steps.Peek().Current)
                {
                    case null:
                        m_Wait = null;
                        return;
                    case IWait wait:
                        m_Wait = wait;
                        return;
                    case IEnumerator inner:
                        m_Steps.Push(inner);
                        break;
                    case var other:
                        throw new InvalidOperationException($"a routine cannot wait for a {other.GetType().Name}");
                }
            }
        }
        catch (Exception e)
        {
            Fail(e);
        }
    }

    bool Fail(Exception a_Error)
    {
        Log.Error(a_Error, m_Host);
        Stop();
        return false;
    }
}
