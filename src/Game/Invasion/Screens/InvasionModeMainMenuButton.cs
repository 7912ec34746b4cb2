namespace Pobbles.Game;

/// <summary>The HUD's invasion button. It appears with the unlock, and has an alert until the next invasion has been looked at.</summary>
public sealed class InvasionModeMainMenuButton : Component
{
    SceneObject m_Invasion,
        m_Alert;

    protected override void OnEnabled()
    {
        UpdateVisibility();
        InvasionManager.Event_InvasionModeUnlocked += UpdateVisibility;
    }

    protected override void OnDisabled() => InvasionManager.Event_InvasionModeUnlocked -= UpdateVisibility;

    protected override void OnFirstFrame() => UpdateVisibility();

    protected override void OnFrame() => m_Alert.SetActive(InvasionScheduler.GetNextInvasion() is { hasViewed: false });

    void UpdateVisibility() => m_Invasion.SetActive(InvasionManager.IsInvasionUnlocked());

    void OnClick() => UIPopup_InvasionInfo.Instance!.Open();
}
