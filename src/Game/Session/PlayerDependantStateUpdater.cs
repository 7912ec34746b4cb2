/*
 * Sets the visibility of its targets from two facts, whose instance is loaded and whether an
 * invasion is running. UpdateState does the work, and runs on enabling, after each scene load and
 * when called from outside.
 */
namespace Pobbles.Game;

/// <summary>Hides its targets on the player's own island, on a visited island or during an invasion, as configured.</summary>
public sealed class PlayerDependantStateUpdater : Component
{
    [Authored]
    bool m_DeactivateInLocalPlayerScene;

    [Authored]
    bool m_DeactivateInRemotePlayerScene;

    [Authored]
    bool m_DeactivateDuringInvasion = true;
    SceneObject[]? m_TargetGameobjects;

    protected override void OnCreated() => Scenes.Loaded += OnSceneLoaded;

    protected override void OnDestroyed() => Scenes.Loaded -= OnSceneLoaded;

    protected override void OnEnabled() => UpdateState();

    void OnSceneLoaded(string a_Name, int a_Number, bool a_Added) => UpdateState();

    public void UpdateState()
    {
        bool hide = ServerSaveDataManager.IsInLocalPlayerInstance
            ? m_DeactivateInLocalPlayerScene
            : m_DeactivateInRemotePlayerScene;
        // The invasion setting replaces the choice above instead of adding to it: with it false,
        // targets hidden on a visited island show during an invasion.
        if (InvasionManager.IsDoingInvasion)
            hide = m_DeactivateDuringInvasion;
        foreach (SceneObject target in m_TargetGameobjects ?? [])
            target.OrNone()?.SetActive(!hide);
    }
}
