namespace Pobbles.Game;

/// <summary>Invites a child without a parent to link one. Once pressed, it stays hidden for the rest of the day.</summary>
public sealed class LinkParentMainMenuButton : Component
{
    /// <summary>A child object, because a component that hid its own object would never be enabled again.</summary>
    SceneObject m_Root;

    protected override void OnEnabled() => CheckStatus();

    public void CheckStatus()
    {
        WaitTimer? pause = WaitTimeManager.LocalPlayerInstance?.GetWaitTimer(UIPopup_AccountManagement.LINK_REWARDS_TIMER);
        m_Root.SetActive(ScolaServerManager.GetCurrentUser() is { Parent: null } && pause is not { HasTimeRemaining: true });
    }

    public void ShowRewards() => UIPopup_AccountManagement.Instance!.OpenAtLinkRewards();
}
