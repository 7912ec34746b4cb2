namespace Pobbles.Game;

/// <summary>Shows some objects only on one's own island, or only on a visited one, or only in peace.</summary>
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
        bool hide =
            InvasionManager.IsDoingInvasion ? m_DeactivateDuringInvasion
            : ServerSaveDataManager.IsInLocalPlayerInstance ? m_DeactivateInLocalPlayerScene
            : m_DeactivateInRemotePlayerScene;
        foreach (SceneObject target in m_TargetGameobjects ?? [])
            target.OrNone()?.SetActive(!hide);
    }
}
