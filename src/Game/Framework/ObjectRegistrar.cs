using System.Collections;

namespace Pobbles.Game;

/// <summary>
/// Waits for objects to initialise. Each object registers, then deregisters when it is ready. The callbacks run on the frame
/// after the last one has deregistered. A new registration starts a new cycle.
/// </summary>
public abstract class ObjectRegistrar<T_ThisType, T_ObjectType> : BehaviourSingleton<T_ThisType>
    where T_ThisType : ObjectRegistrar<T_ThisType, T_ObjectType>
    where T_ObjectType : class
{
    readonly HashSet<T_ObjectType> m_InitialisingInstances = [];
    Routine? m_InitialisationCheckRoutine;
    List<Action> m_Callbacks = [];

    /// <summary>Also false before the first registration.</summary>
    public bool InitialisationComplete { get; private set; }

    public void Register(T_ObjectType a_Object)
    {
        m_InitialisingInstances.Add(a_Object);
        InitialisationComplete = false;
        if (m_InitialisationCheckRoutine is not { Running: true })
        {
            m_InitialisationCheckRoutine = StartRoutine(CheckInitialisationState());
        }
    }

    public void Deregister(T_ObjectType a_Object) => m_InitialisingInstances.Remove(a_Object);

    /// <summary>Runs the callback now if initialisation is complete, otherwise when it completes.</summary>
    public void FireNowOrWhenComplete(Action a_Callback)
    {
        if (InitialisationComplete)
            a_Callback();
        else
            m_Callbacks.Add(a_Callback);
    }

    /// <summary>Runs before the callbacks.</summary>
    protected virtual void OnInitialisationComplete() { }

    IEnumerator CheckInitialisationState()
    {
        while (m_InitialisingInstances.Count > 0)
        {
            yield return null;
            // A destroyed component would never deregister.
            m_InitialisingInstances.RemoveWhere(a_Object => a_Object is Component component && !component.IsAlive());
        }

        m_InitialisationCheckRoutine = null;
        InitialisationComplete = true;
        OnInitialisationComplete();
        // Swap the list first: a callback may start a new cycle and add callbacks for it.
        List<Action> callbacks = m_Callbacks;
        m_Callbacks = [];
        callbacks.ForEach(a_Callback => Guard.Run(a_Callback, this));
    }
}

/// <summary>Completes when all components that the game needs at start-up are ready.</summary>
public sealed class InitialisationManager : ObjectRegistrar<InitialisationManager, Component>;
