/*
 * Fills the requests window with one row for each player whose friend request waits for an answer.
 * A load is a chain of three steps: the friends list, the pending requests, then the profiles of
 * the players behind them, because a row needs both a request and a profile. FailRequests replaces
 * the loading sign with a failure whose retry starts the whole chain again. An answered row calls
 * back into RefreshPendingFriendRequestsList, which runs the chain once more with a forced poll.
 */
using Pobbles.GameNet;

namespace Pobbles.Game;

// The requests window.
public sealed partial class SocialPopup
{
    public void ShowRequestsWindow()
    {
        ActivateWindow(m_FriendRequestsTab);
        PopulateFriendRequestsWindow();
        AnalyticsManager.Social_ShowRequests();
    }

    void PopulateFriendRequestsWindow()
    {
        m_FriendRequests.ShowLoading();
        LoadRequests(false);
    }

    /// <summary>Polls again after an answer, because the cached requests still hold the answered one.</summary>
    public void RefreshPendingFriendRequestsList(bool a_Success, ServerResponse a_Response)
    {
        if (this.IsAlive())
            LoadRequests(true);
    }

    // The friends list is loaded first, because that load removes rejected requests.
    void LoadRequests(bool a_ForceUpdate) =>
        Manager.GetFriendsList(_ => Manager.GetPendingFriendRequests(OnRequests, a_ForceUpdate, FailRequests));

    void FailRequests()
    {
        Log.Warning("Error while searching for pending friend requests");
        m_FriendRequests.ShowFailure(PopulateFriendRequestsWindow);
    }

    /// <summary>
    /// Accepted requests count too, so that the player can acknowledge them. Dropping requests
    /// without another party is what allows OnRequests to treat OtherParty as non-null.
    /// </summary>
    static bool NeedsAnswer(FriendRequest a_Request) =>
        FriendsListManager.OtherParty(a_Request) != null
        && (FriendsListManager.IsPending(a_Request) || a_Request.status == FriendRequest.FriendRequestStatus.ACCEPTED);

    void OnRequests(List<FriendRequest> a_Requests)
    {
        List<FriendRequest> requests = a_Requests.FindAll(NeedsAnswer);
        if (requests.Count == 0)
        {
            // Empty lists still go through ShowRequests, which clears the loading sign and shows
            // the notice.
            ShowRequests([], []);
            return;
        }
        ServerManager.UserGetProfile(
            requests.ConvertAll(a_Request => FriendsListManager.OtherParty(a_Request)!),
            false,
            (a_Success, a_Response) =>
            {
                if (!this.IsAlive())
                    return;
                if (a_Success)
                    ShowRequests(requests, a_Response.m_Response.payloadUserProfileResp?.userName ?? []);
                else
                    FailRequests();
            }
        );
    }

    /// <summary>
    /// Two requests with the same player give one row, for the first of them. A request whose
    /// profile the server did not return gets none, so the notice depends on the rows built and not
    /// on the number of requests.
    /// </summary>
    void ShowRequests(List<FriendRequest> a_Requests, List<UserProfile> a_Profiles)
    {
        m_FriendRequests.Clear();
        foreach (FriendRequest request in a_Requests.DistinctBy(FriendsListManager.OtherParty))
        {
            string? other = FriendsListManager.OtherParty(request);
            if (a_Profiles.Find(a_Profile => a_Profile.userName == other) is { } profile)
                m_FriendRequests.Add<UIFriendRequestListItem>().Initialise(request, profile, RefreshPendingFriendRequestsList);
        }
        if (!m_FriendRequests.Rows<UIFriendRequestListItem>().Any())
            m_FriendRequests.ShowNotice("When someone asks to be your friend,\nyou will see it here.");
    }
}
