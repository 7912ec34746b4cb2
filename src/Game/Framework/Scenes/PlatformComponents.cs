namespace Pobbles.Game;

/// <summary>Whether two players share the screen.</summary>
public static class SplitScreen
{
    /// <summary>Set by a game that supports split screen.</summary>
    public static Func<bool>? m_IsInSplitScreenMode { get; set; }

    /// <summary>False if the callback is not set or throws.</summary>
    public static bool IsOn
    {
        get
        {
            bool isOn = false;
            Guard.Run(() => isOn = m_IsInSplitScreenMode?.Invoke() == true);
            return isOn;
        }
    }

    static SplitScreen() => Statics.OnReset(() => m_IsInSplitScreenMode = null);
}

/// <summary>Deactivates or destroys its object on PC or in split screen, and activates an alternate object instead.</summary>
public sealed class DisableGameObject : Component
{
    [Authored]
    bool m_Disable = true;

    [Authored]
    bool m_Destroy;

    [Authored]
    bool m_HideOnPC;

    [Authored]
    bool m_HideOnSplitScreen;
    SceneObject? m_AlternateObject;

    protected override void OnEnabled()
    {
        if (!m_HideOnPC && !(m_HideOnSplitScreen && SplitScreen.IsOn))
        {
            if (m_Destroy)
                m_AlternateObject.OrNone()?.Destroy();
            return;
        }
        m_AlternateObject.OrNone()?.SetActive(true);
        if (m_Disable)
            Owner.SetActive(false);
        if (m_Destroy)
            Owner.Destroy();
    }
}

/// <summary>Switches between two sets of components. The alternate set is used in split screen on PC, or on request.</summary>
public sealed class PlatformComponentStateHandler : Component
{
    [Authored]
    bool m_Disable = true;

    [Authored]
    bool m_Destroy;

    [Authored]
    bool m_HideOnPC;

    [Authored]
    bool m_HideOnSplitScreen;
    Component[]? m_PrimaryBehaviours;
    Component[]? m_AlternateBehaviours;

    protected override void OnEnabled()
    {
        if (m_HideOnPC && m_HideOnSplitScreen && SplitScreen.IsOn)
            DisableAndSwitchToAlternateBehaviours();
        else
            DisableOrDestroy(m_AlternateBehaviours);
    }

    public void DisableAndSwitchToAlternateBehaviours()
    {
        foreach (Component component in Living(m_AlternateBehaviours))
            component.Enabled = true;
        DisableOrDestroy(m_PrimaryBehaviours);
    }

    void DisableOrDestroy(Component[]? a_Behaviours)
    {
        foreach (Component component in Living(a_Behaviours))
        {
            component.Enabled &= !m_Disable;
            if (m_Destroy)
                component.Destroy();
        }
    }

    static IEnumerable<Component> Living(Component[]? a_Behaviours) =>
        (a_Behaviours ?? []).Where(a_Component => a_Component.IsAlive());
}
