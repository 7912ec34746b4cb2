namespace Pobbles.Game;

/// <summary>Shows its mark while friend requests or messages wait for the player.</summary>
public sealed class SocialAlert : Component
{
    [Authored]
    bool m_FriendRequests,
        m_Messages;
    SceneObject m_Mark;

    static bool HasFriendRequests =>
        SocialAccess.IsAllowed && FriendsListManager.Instance is { AreAnyPendingRequestsAvailable: true };

    static bool HasMessages => UIPopup_GameNotifications.Instance is { HasAlert: true };

    protected override void OnFrame() => m_Mark.SetActive(m_FriendRequests && HasFriendRequests || m_Messages && HasMessages);
}
