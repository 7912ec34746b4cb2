/*
 * Switches a list of scene objects on or off, or destroys them, at a moment chosen in the
 * component's settings. Both lifecycle hooks go through ProcessOn, which compares the event with
 * the setting, while Process can also be called directly and then skips that test.
 */
namespace Pobbles.Game;

/// <summary>Activates, deactivates or destroys its targets in production mode.</summary>
public sealed class GameModeObjectHelper : Component
{
    public enum ActivationEvent
    {
        /// <summary>
        /// Neither hook passes this value, so with it only a direct call of Process has an effect.
        /// </summary>
        None,
        OnStart,
        OnEnable,
    }

    public enum Behaviour
    {
        Enable,
        Disable,
        Destroy,
    }

    [Authored]
    ActivationEvent m_ActivationEvent;

    [Authored]
    Behaviour m_Behaviour = Behaviour.Disable;

    /// <summary>
    /// While this is false, both hooks do nothing.
    /// </summary>
    [Authored]
    bool m_ActivateInProductionMode;

    /// <summary>For a build with cheats. This build does not consult it.</summary>
    [Authored]
    bool m_ActivateInCheatsMode;
    SceneObject[]? m_Targets;

    public bool ActivateInCheatsMode => m_ActivateInCheatsMode;

    protected override void OnFirstFrame() => ProcessOn(ActivationEvent.OnStart);

    /// <summary>
    /// Can act again each time the component is enabled, unlike the first-frame hook.
    /// </summary>
    protected override void OnEnabled() => ProcessOn(ActivationEvent.OnEnable);

    void ProcessOn(ActivationEvent a_Event)
    {
        if (m_ActivateInProductionMode && m_ActivationEvent == a_Event)
            Process();
    }

    public void Process()
    {
        foreach (SceneObject target in m_Targets ?? [])
        {
            if (!target.IsAlive())
                continue;
            if (m_Behaviour == Behaviour.Destroy)
                target.Destroy();
            else
                target.SetActive(m_Behaviour == Behaviour.Enable);
        }
        // Forgets dead targets so that later runs need not visit them. A null list stays null.
        m_Targets = m_Targets?.Where(a_Target => a_Target.IsAlive()).ToArray();
    }
}
