using static Pobbles.Game.SingleFriendData;

namespace Pobbles.Game;

/// <summary>The player's friends and friend requests on the game server. The default friend is always among the friends.</summary>
public sealed partial class FriendsListManager : BehaviourSingleton<FriendsListManager>
{
    readonly record struct GetFriendsListCallback(Action<List<SingleFriendData>>? Callback, SortMethod SortMethod);

    readonly List<GetFriendsListCallback> m_GetFriendsListCallbacks = [];

    /// <summary>The result of the last load that succeeded.</summary>
    List<SingleFriendData> m_FriendsList = [];
    bool m_FriendsListDirty = true;

    /// <summary>True if the last load failed, so that its callers got an empty list.</summary>
    public bool HasLoadFailed { get; private set; }

    static string MyID => GameManager.Instance!.MyMaskedUserID;

    protected override void OnFirstFrame()
    {
        if (!ServerSaveDataManager.IsInLocalPlayerInstance)
            return;
        ServerSaveDataManager.LocalPlayerInstance?.FireOnDataLoadedOrNow(() =>
            GetFriendsList(_ => PollServerForPendingFriendRequests())
        );
    }

    /// <summary>
    /// Gives the callback its own sorted copy of the list, at once if the list is up to date and otherwise after a load. Callers
    /// that arrive during a load wait for that load.
    /// </summary>
    public void GetFriendsList(
        Action<List<SingleFriendData>>? a_Callback,
        SortMethod a_SortMethod = SortMethod.Default,
        bool a_ForceUpdate = false
    )
    {
        bool isLoading = m_GetFriendsListCallbacks.Count > 0;
        if (!isLoading && !a_ForceUpdate && !m_FriendsListDirty)
        {
            a_Callback?.Invoke(Sort(m_FriendsList, a_SortMethod));
            return;
        }
        m_GetFriendsListCallbacks.Add(new(a_Callback, a_SortMethod));
        if (!isLoading)
            LoadAllFriendsDataFromServer();
    }

    public SingleFriendData? GetFriendWithKQUserName(string? a_UserName) =>
        m_FriendsList.Find(a_Friend => a_Friend.KQ_UserName == a_UserName);

    public SingleFriendData? GetFriendDataUsingPLXMaskedUserName(string? a_UserID) =>
        m_FriendsList.Find(a_Friend => a_Friend.UserID == a_UserID);

    void FireGetFriendsCallbacks(List<SingleFriendData> a_Friends)
    {
        // A callback may ask for the list again.
        GetFriendsListCallback[] waiting = [.. m_GetFriendsListCallbacks];
        m_GetFriendsListCallbacks.Clear();
        foreach (GetFriendsListCallback caller in waiting)
            caller.Callback.Raise(Sort(a_Friends, caller.SortMethod));
    }
}
