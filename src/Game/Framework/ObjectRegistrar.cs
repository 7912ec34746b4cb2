using System.Collections;

namespace Pobbles.Game;

/// <summary>
/// A barrier: objects register while they get ready, and whoever must not run before hands in a callback. It opens a frame
/// after the last of them is gone, and closes again with the next registration.
/// </summary>
public abstract class ObjectRegistrar<T_ThisType, T_ObjectType> : BehaviourSingleton<T_ThisType>
    where T_ThisType : ObjectRegistrar<T_ThisType, T_ObjectType>
    where T_ObjectType : class
{
    readonly HashSet<T_ObjectType> m_InitialisingInstances = [];
    Routine? m_InitialisationCheckRoutine;
    List<Action> m_Callbacks = [];

    /// <summary>False until something has registered, too: callbacks wait for it.</summary>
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

    /// <summary>Runs the callback at once when nothing is pending, else when the barrier opens.</summary>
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
            // What was destroyed while it got ready will never tell.
            m_InitialisingInstances.RemoveWhere(a_Object => a_Object is Component component && !component.IsAlive());
        }

        m_InitialisationCheckRoutine = null;
        InitialisationComplete = true;
        OnInitialisationComplete();
        // A callback may begin the next cycle and hand in one for it.
        List<Action> callbacks = m_Callbacks;
        m_Callbacks = [];
        callbacks.ForEach(a_Callback => Guard.Run(a_Callback, this));
    }
}

/// <summary>Opens when everything that the game needs from the start is ready.</summary>
public sealed class InitialisationManager : ObjectRegistrar<InitialisationManager, Component>;
