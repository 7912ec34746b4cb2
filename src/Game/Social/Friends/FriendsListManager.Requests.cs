using Pobbles.GameNet;
using static Pobbles.GameNet.FriendRequest;

namespace Pobbles.Game;

// Polling, sending and answering friend requests.
public sealed partial class FriendsListManager
{
    Action<List<FriendRequest>>? m_FriendRequestCallbacks;
    DateTime m_FriendRequestsLastUpdate;

    /// <summary>Raised after each successful poll, with true if a request waits for the player's answer.</summary>
    public event Action<bool>? m_OnReceivedFriendRequestDataE;

    /// <summary>Null before the first successful poll.</summary>
    public List<FriendRequest>? FriendRequestsList { get; private set; }

    public bool AreAnyPendingRequestsAvailable => FriendRequestsList?.Exists(IsPending) == true;

    public static bool IsPending(FriendRequest a_Request) =>
        a_Request.status is FriendRequestStatus.PENDING or FriendRequestStatus.NEW_REQUEST;

    /// <summary>Answers from the last poll if that is recent. After a failed poll the callback waits for the next one.</summary>
    public void GetPendingFriendRequests(Action<List<FriendRequest>>? a_Callback, bool a_ForceUpdate, Action? a_OnFailed = null)
    {
        TimeSpan age = (ServerManager.GetEstimatedServerTimeNow() - m_FriendRequestsLastUpdate).Duration();
        bool isRecent = age.TotalSeconds <= Constants.PENDING_FRIEND_REQUESTS_UPDATE_FREQUENCY;
        if (!a_ForceUpdate && isRecent && FriendRequestsList != null)
        {
            a_Callback?.Invoke(FriendRequestsList);
            return;
        }
        m_FriendRequestCallbacks += a_Callback;
        PollServerForPendingFriendRequests(a_OnFailed);
    }

    public void PollServerForPendingFriendRequests(Action? a_OnFailed = null) =>
        ServerManager.FriendRequests(
            "",
            FriendRequestsReq.FriendRequestAction.FRIEND_REQUESTS,
            (a_Success, a_Response) =>
            {
                if (!this.IsAlive())
                    return;
                if (a_Success)
                    OnPolled(a_Response.m_Response.payloadFriendRequestsResp?.request ?? []);
                else
                    a_OnFailed?.Invoke();
            }
        );

    void OnPolled(List<FriendRequest> a_Requests)
    {
        FriendRequestsList = a_Requests;
        m_FriendRequestsLastUpdate = ServerManager.GetEstimatedServerTimeNow();
        Action<List<FriendRequest>>? waiting = m_FriendRequestCallbacks;
        m_FriendRequestCallbacks = null;
        waiting.Raise(a_Requests);
        m_OnReceivedFriendRequestDataE.Raise(AreAnyPendingRequestsAvailable);
    }

    /// <summary>If the other player has already asked too, the server makes the two friends at once.</summary>
    public void SendFriendRequest(string a_UserID, Action<bool, ServerResponse>? a_Callback) =>
        ServerManager.FriendAdd(a_UserID, "", false, Invalidating(a_Callback));

    public void AcceptPendingFriendRequest(FriendRequest a_Request, Action<bool, ServerResponse>? a_Callback) =>
        ServerManager.FriendApprove(a_Request.userName!, "", true, FriendApproveAction.APPROVE, Invalidating(a_Callback));

    public void RefusePendingFriendRequest(FriendRequest a_Request, Action<bool, ServerResponse>? a_Callback) =>
        ServerManager.FriendApprove(a_Request.userName!, "", false, FriendApproveAction.REJECT, a_Callback);

    public void AcknowledgeAcceptedFriendRequest(FriendRequest a_Request, Action<bool, ServerResponse>? a_Callback) =>
        ServerManager.FriendUpdate(a_Request.friendName!, FriendApproveAction.APPROVE, Invalidating(a_Callback));

    public void DeleteFriend(SingleFriendData a_Friend, Action<bool, ServerResponse>? a_Callback) =>
        ServerManager.FriendUpdate(a_Friend.UserID, FriendApproveAction.REMOVE, Invalidating(a_Callback));

    /// <summary>Marks the list as out of date now and again at the response, because a load may overtake the request.</summary>
    Action<bool, ServerResponse> Invalidating(Action<bool, ServerResponse>? a_Callback)
    {
        m_FriendsListDirty = true;
        return (a_Success, a_Response) =>
        {
            m_FriendsListDirty = true;
            a_Callback?.Invoke(a_Success, a_Response);
        };
    }
}
