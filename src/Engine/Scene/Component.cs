using System.Collections;

namespace Pobbles.Engine;

/// <summary>
/// A behaviour attached to a scene object. The frame loop calls its hooks and logs any exception that they throw.
/// </summary>
public abstract class Component
{
    bool m_Enabled = true;
    internal bool IsCreated,
        IsStarted,
        IsLive,
        IsBeingDestroyed;

    public SceneObject Owner { get; internal set; } = null!;
    internal bool Destroyed { get; set; }

    /// <summary>The component's own flag, independent of whether its object is active.</summary>
    public bool Enabled
    {
        get => m_Enabled;
        set
        {
            if (m_Enabled == value)
                return;
            m_Enabled = value;
            Hooks.Refresh(this);
        }
    }

    /// <summary>Whether it is enabled, not destroyed, and its object and all ancestors are active.</summary>
    public bool EnabledAndActive => m_Enabled && !Destroyed && Owner is { Active: true };

    /// <summary>
    /// Called once when the object first becomes active, within the call that creates, copies or activates it. Parents come
    /// first.
    /// </summary>
    protected internal virtual void OnCreated() { }

    /// <summary>Called each time the component becomes enabled and active.</summary>
    protected internal virtual void OnEnabled() { }

    /// <summary>Called once before the component's first frame, after all of the scene's <see cref="OnCreated"/> hooks.</summary>
    protected internal virtual void OnFirstFrame() { }

    /// <summary>Called every 0.02 s of game time.</summary>
    protected internal virtual void OnFixedStep() { }

    /// <summary>Called every frame.</summary>
    protected internal virtual void OnFrame() { }

    /// <summary>Called every frame, after all <see cref="OnFrame"/> hooks, routines and animation.</summary>
    protected internal virtual void OnLateFrame() { }

    /// <summary>Called each time the component stops being enabled and active.</summary>
    protected internal virtual void OnDisabled() { }

    /// <summary>Called once on destruction, but only if <see cref="OnCreated"/> was called.</summary>
    protected internal virtual void OnDestroyed() { }

    /// <summary>
    /// Starts a coroutine and runs it to its first yield. It stops when the object is deactivated or destroyed.
    /// </summary>
    public Routine StartRoutine(IEnumerator a_Steps) => Routine.Start(this, a_Steps);

    /// <summary>Ends all routines of this component.</summary>
    public void StopRoutines() => Routine.StopAll(this);

    /// <summary>Removes the component at the end of the frame.</summary>
    public void Destroy() => Hooks.QueueDestroy(this);

    /// <summary>Removes the component at once.</summary>
    public void DestroyNow()
    {
        if (!Destroyed)
            Owner.Remove(this);
    }

    public T? Get<T>()
        where T : class => Owner.Get<T>();
}
