using System.Collections;

namespace Pobbles.Engine;

/// <summary>A behaviour of a scene object. Its hooks are called by the frame loop; an error in one is logged and ends that call.</summary>
public abstract class Component
{
    bool m_Enabled = true;
    internal bool IsCreated,
        IsStarted,
        IsLive,
        IsBeingDestroyed;

    public SceneObject Owner { get; internal set; } = null!;
    internal bool Destroyed { get; set; }

    /// <summary>The component's own switch. Its object may be inactive all the same.</summary>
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

    /// <summary>Enabled, on an object that is active with all its parents.</summary>
    public bool EnabledAndActive => m_Enabled && !Destroyed && Owner is { Active: true };

    /// <summary>Once, when the object is first active, inside the call that creates, copies or activates it; parents first.</summary>
    protected internal virtual void OnCreated() { }

    /// <summary>Each time the component begins to take part.</summary>
    protected internal virtual void OnEnabled() { }

    /// <summary>Once, before the first frame, after every created hook of the scene.</summary>
    protected internal virtual void OnFirstFrame() { }

    /// <summary>Every 0.02 s of game time.</summary>
    protected internal virtual void OnFixedStep() { }

    /// <summary>Every frame.</summary>
    protected internal virtual void OnFrame() { }

    /// <summary>Every frame, after all frame hooks, routines and animation.</summary>
    protected internal virtual void OnLateFrame() { }

    /// <summary>Each time the component ceases to take part.</summary>
    protected internal virtual void OnDisabled() { }

    /// <summary>Once, when the component goes, if it was ever created.</summary>
    protected internal virtual void OnDestroyed() { }

    /// <summary>Runs the steps up to the first wait now, the rest once a frame, until the object is inactive or destroyed.</summary>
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
