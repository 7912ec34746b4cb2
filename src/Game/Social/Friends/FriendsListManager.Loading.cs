/*
 * Each server answer starts the next request. One list of SingleFriendData objects passes through
 * the steps, which fill it in and drop friends whose profile or save item is missing. Step wraps
 * the first three answers, so a failure there ends the load and gives the waiting callers an empty
 * list. A failed file download affects just that friend. FinishLoad publishes the list, and either
 * way HasLoadFailed is set before the callbacks run, because they may read it.
 */
using Pobbles.GameNet;
using static Pobbles.GameNet.FriendRequest;

namespace Pobbles.Game;

// Loads the list in four steps: friendships, profiles, save items, save files.
public sealed partial class FriendsListManager
{
    void LoadAllFriendsDataFromServer()
    {
        // Cleared now, so that a change during the load causes another one.
        m_FriendsListDirty = false;
        ServerManager.FriendRequests(
            "",
            FriendRequestsReq.FriendRequestAction.ALL,
            Step(_ => "Unable to get friends list from server!", OnFriendships)
        );
    }

    /// <summary>Makes a response handler that continues the load on success and abandons it on failure.</summary>
    Action<bool, ServerResponse> Step(Func<ServerResponse, string> a_ErrorText, Action<ResponseHeader> a_Next) =>
        (a_Success, a_Response) =>
        {
            // The manager may have been destroyed while the request was under way; the load then
            // stops without calling anyone.
            if (!this.IsAlive())
                return;
            if (a_Success)
            {
                a_Next(a_Response.m_Response);
                return;
            }
            Log.Warning(a_ErrorText(a_Response));
            // Marks the list as out of date again, since the flag was cleared when the load began.
            // The list from an earlier load stays in m_FriendsList; only the callbacks receive an
            // empty one.
            m_FriendsListDirty = true;
            HasLoadFailed = true;
            FireGetFriendsCallbacks([]);
        };

    static Func<ServerResponse, string> ErrorText(string a_Step) =>
        a_Response => $"{a_Step} threw an error [{a_Response.ErrorCode} - {a_Response.ErrorMessage}]. Emptying friends list.";

    /// <summary>The masked id of the request's other party, or null if the player is not a party or an id is missing.</summary>
    public static string? OtherParty(FriendRequest a_Request)
    {
        if (string.IsNullOrEmpty(a_Request.userName) || string.IsNullOrEmpty(a_Request.friendName))
            return null;
        // For a request from A to B, A gets B, B gets A, and anyone else gets null.
        if (a_Request.userName == MyID)
            return a_Request.friendName;
        return a_Request.friendName == MyID ? a_Request.userName : null;
    }

    void OnFriendships(ResponseHeader a_Response)
    {
        // The default friend comes first and needs no friendship, so the profile request has at
        // least one id even for a player without friends.
        List<string> ids = [Constants.FRIENDS_LIST_DEFAULT_FRIEND_ID];
        foreach (FriendRequest request in a_Response.payloadFriendRequestsResp?.request ?? [])
        {
            if (OtherParty(request) is not { } other)
                continue;
            // A rejected request is removed from the server here, and the load does not wait for
            // the result. An accepted one adds its player once, even if several requests name the
            // same player.
            if (request.status == FriendRequestStatus.REJECTED)
                ServerManager.FriendUpdate(other, FriendApproveAction.REMOVE, null);
            else if (request.status == FriendRequestStatus.ACCEPTED && !ids.Contains(other))
                ids.Add(other);
        }
        List<SingleFriendData> friends = ids.ConvertAll(a_ID => new SingleFriendData(a_ID));
        ServerManager.UserGetProfile(ids, true, Step(ErrorText("Get Profiles"), a_Profiles => OnProfiles(friends, a_Profiles)));
    }

    void OnProfiles(List<SingleFriendData> a_Friends, ResponseHeader a_Response)
    {
        foreach (SingleFriendData friend in a_Friends)
        {
            // Matched by id, so the order of the profiles does not matter. A friend without a
            // match keeps null and is dropped below.
            friend.UserProfile = a_Response.payloadUserProfileResp?.userName.Find(a_Profile =>
                a_Profile.userName == friend.UserID
            );
            if (friend.IsDefaultFriend)
                friend.UserProfile?.SetSplitScreenName(Constants.FRIENDS_LIST_DEFAULT_FRIEND_USERNAME, 1);
        }
        Drop(a_Friends, a_Friend => a_Friend.UserProfile == null, "didn't get a user profile");
        Drop(a_Friends, a_Friend => string.IsNullOrEmpty(a_Friend.GameContentID), "doesn't have a valid Game content ID");
        // Nothing is left to ask for, but the load must still finish or the waiting callers would
        // get no answer. This counts as a success with an empty list.
        if (a_Friends.Count == 0)
        {
            FinishLoad(a_Friends);
            return;
        }
        ServerManager.GameContentGet(
            a_Friends.ConvertAll(a_Friend => a_Friend.GameContentID!),
            Step(ErrorText("Get game content"), a_Items => OnItems(a_Friends, a_Items))
        );
    }

    void OnItems(List<SingleFriendData> a_Friends, ResponseHeader a_Response)
    {
        List<GameContentItem> items = a_Response.payloadContentGetResp?.gameContent ?? [];
        foreach (SingleFriendData friend in a_Friends)
            friend.GameContentItem = items.Find(a_Item => a_Item.gameContentId == friend.GameContentID);
        Drop(a_Friends, a_Friend => a_Friend.GameContentItem == null, "didn't get a game content item");
        // With no friends the loop below starts no download, so OnFile would not run and the load
        // has to finish here.
        if (a_Friends.Count == 0)
            FinishLoad(a_Friends);
        foreach (SingleFriendData friend in a_Friends)
        {
            ServerCaching.WWWDownloadOrCache(
                friend.GameContentItem!.contentUrl,
                friend.GameContentItem.binaryVersion,
                OnFile,
                friend
            );
        }

        // Null marks a file that is still awaited, so a failed download stores an empty array and
        // cannot hold up the rest. With 3 friends, the first two answers still find a null and the
        // third finishes the load, in whatever order they come.
        void OnFile(WebRequest a_Download, object? a_Friend)
        {
            ((SingleFriendData)a_Friend!).GameContentBytes = a_Download.Succeeded ? a_Download.Bytes : [];
            if (this.IsAlive() && a_Friends.TrueForAll(a_Each => a_Each.GameContentBytes != null))
                FinishLoad(a_Friends);
        }
    }

    /// <summary>
    /// Logs first, because the removal changes the caller's list in place.
    /// </summary>
    static void Drop(List<SingleFriendData> a_Friends, Predicate<SingleFriendData> a_IsIncomplete, string a_Reason)
    {
        foreach (SingleFriendData friend in a_Friends.FindAll(a_IsIncomplete))
            Log.Warning($"Friend [{friend.UserID}] {a_Reason}! Removing them from friends.");
        a_Friends.RemoveAll(a_IsIncomplete);
    }

    void FinishLoad(List<SingleFriendData> a_Friends)
    {
        // The list is replaced only when the load is complete, so a load in progress does not show
        // in m_FriendsList.
        m_FriendsList = a_Friends;
        HasLoadFailed = false;
        FireGetFriendsCallbacks(a_Friends);
    }
}
