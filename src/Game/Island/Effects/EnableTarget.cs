using System.Collections;

namespace Pobbles.Game;

/// <summary>Is registered with its targets for as long as it is enabled.</summary>
public sealed class EnableSource : Component
{
    EnableTarget[]? m_EnableTargets;

    protected override void OnEnabled()
    {
        foreach (EnableTarget target in m_EnableTargets ?? [])
            target.OrNone()?.Register(this);
    }

    protected override void OnDisabled()
    {
        foreach (EnableTarget target in m_EnableTargets ?? [])
            target.OrNone()?.Unregister(this);
    }
}

/// <summary>Activates or deactivates its object depending on whether any <see cref="EnableSource"/> is registered.</summary>
public sealed class EnableTarget : Component
{
    public enum EnableType
    {
        EnableWhenSetContainsItem,
        EnableWhenSetIsEmpty,
    }

    readonly HashSet<EnableSource> m_EnabledSources = [];

    [Authored]
    EnableType m_EnableType;

    /// <summary>Seconds between the removal of a source and the update.</summary>
    [Authored]
    float m_DeactivationDelay;

    /// <summary>These skip their delay when this target becomes active, so that both are never shown together.</summary>
    EnableTarget[]? m_PairedEnableTargets;
    Routine? m_UpdateStateCoroutine;

    public void Register(EnableSource a_Source)
    {
        m_EnabledSources.Add(a_Source);
        UpdateState(null);
    }

    public void Unregister(EnableSource a_Source)
    {
        m_EnabledSources.RemoveWhere(a_Other => a_Other == a_Source || !a_Other.IsAlive());
        m_UpdateStateCoroutine?.Stop();
        if (m_DeactivationDelay > .01f)
            m_UpdateStateCoroutine = StaticBehaviourEvents.Instance?.StartRoutine(UpdateAfterDelay());
        else
            UpdateState(null);
    }

    public void ForceInstantStateUpdate(EnableTarget? a_Cause)
    {
        m_UpdateStateCoroutine?.Stop();
        UpdateState(a_Cause);
    }

    public void UpdateState(EnableTarget? a_Cause)
    {
        bool hasSources = m_EnabledSources.Count > 0;
        bool active = m_EnableType == EnableType.EnableWhenSetContainsItem ? hasSources : !hasSources;
        if (Owner.ActiveSelf == active)
            return;
        Owner.SetActive(active);
        if (!active)
            return;
        foreach (EnableTarget paired in m_PairedEnableTargets ?? [])
        {
            if (paired != a_Cause)
                paired.OrNone()?.ForceInstantStateUpdate(this);
        }
    }

    protected override void OnDestroyed() => m_UpdateStateCoroutine?.Stop();

    IEnumerator UpdateAfterDelay()
    {
        yield return Wait.Seconds(m_DeactivationDelay);
        UpdateState(null);
    }
}
