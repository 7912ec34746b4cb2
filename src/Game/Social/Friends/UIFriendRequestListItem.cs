/*
 * Shows one friend request and sends the player's answer through FriendsListManager. The request's
 * state decides the texts, whether refusing is possible and which call the accept button makes.
 */
using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>A friend request to accept or refuse, or an accepted one to acknowledge.</summary>
public sealed class UIFriendRequestListItem : PlayerRow
{
    SceneObject m_Deny;
    Button m_Accept;
    FriendRequest m_FriendRequestObject = null!;
    Action<bool, ServerResponse>? m_OnAnswered;

    /// <summary>
    /// Evaluated on each use, so the accept button follows the request's state at the time of the
    /// click.
    /// </summary>
    bool IsPending => FriendsListManager.IsPending(m_FriendRequestObject);

    /// <param name="a_OnAnswered">Gets the server's response to the player's answer.</param>
    public void Initialise(FriendRequest a_Request, UserProfile a_Sender, Action<bool, ServerResponse> a_OnAnswered)
    {
        m_FriendRequestObject = a_Request;
        m_OnAnswered = a_OnAnswered;
        // An accepted request can only be acknowledged, so it has no deny button.
        m_Deny.SetActive(IsPending);
        if (!IsPending)
            m_Accept.Text = "Hooray!";
        ShowPlayer(a_Sender.GetSplitScreenName(1));
        ShowDetail(IsPending ? "wants to be your friend" : "is your friend now");
    }

    public void OnClick_Accept()
    {
        if (IsPending)
            FriendsListManager.Instance!.AcceptPendingFriendRequest(m_FriendRequestObject, m_OnAnswered);
        else
            FriendsListManager.Instance!.AcknowledgeAcceptedFriendRequest(m_FriendRequestObject, m_OnAnswered);
        // The sound and the row's exit do not wait for the server. The answer callback polls again
        // even after a failure, so a request that is still open can return as a new row.
        AnalyticsManager.Social_AddFriend(PlayerName);
        SocialSounds.PlayAccepted();
        TransitionAndDestroy();
    }

    public void OnClick_Deny()
    {
        FriendsListManager.Instance!.RefusePendingFriendRequest(m_FriendRequestObject, m_OnAnswered);
        TransitionAndDestroy();
    }
}
