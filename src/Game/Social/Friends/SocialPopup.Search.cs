/*
 * Finds players by name in two steps and sends them friend requests. FindUser returns
 * learning-server accounts, FriendSearch returns the game profiles linked to their ids, and
 * ShowSearchResults joins the two into rows. A row's click leads through a confirmation to
 * DoSendFriendRequest, which updates that row as the request proceeds. The set of ids already
 * asked is shared by both halves: sending fills it, and StatusOf reads it to mark rows in later
 * searches as pending.
 */
using Pobbles.GameNet;
using static Pobbles.Game.UIFriendSearchResultItem;

namespace Pobbles.Game;

// The find window: searches the learning server by user name, then the game server for those users' profiles.
public sealed partial class SocialPopup
{
    /// <summary>
    /// Accounts whose names start with one of these, in upper or lower case, are left out of the
    /// results.
    /// </summary>
    [ProcessWide]
    static readonly string[] s_InternalAccountPrefixes = ["$plx", "$kqe"];

    /// <summary>
    /// Holds masked user ids, the same values as UserProfile.userName. An id goes in before its
    /// request is sent, and comes out if sending fails or the friend is removed. The set lives only
    /// in this object's memory.
    /// </summary>
    readonly HashSet<string> m_UsernamesFriendRequestsHaveBeenSentTo = [];
    TextField m_FindFriendsSearchInputField;
    SocialList m_FriendSearchResults;
    /// <summary>
    /// True from the start of a search until ShowSearchResults or FailSearch ends it. A path that
    /// ends a search without either would block further searches on this popup.
    /// </summary>
    bool m_FriendSearchInProgress;

    public void ShowFindWindow()
    {
        ActivateWindow(m_FindFriendsTab);
        m_FindFriendsSearchInputField.SetSilently("");
        m_FriendSearchResults.Clear();
        m_FriendSearchResults.ShowNotice("Type the player name of a friend,\na brother or a sister who plays Pobbles.");
        Interface.Focus = m_FindFriendsSearchInputField;
        AnalyticsManager.Social_ShowFind();
    }

    public void OnClick_SearchForFriends()
    {
        string name = m_FindFriendsSearchInputField.Text.Trim();
        if (m_FriendSearchInProgress)
        {
            Log.Info("Not searching for friends now, as a search is currently in progress...");
            return;
        }
        if (name == "")
        {
            Log.Info("not searching for friends with empty input.");
            Interface.Focus = m_FindFriendsSearchInputField;
            return;
        }
        // The on-screen keyboard would cover the results as long as the field has the focus.
        Interface.Focus = null;
        m_FriendSearchInProgress = true;
        m_FriendSearchResults.ShowLoading();
        ScolaServerManager.FindUser(name, OnUsersFound, a_Error => FailSearch($"Error while searching for user: {a_Error}"));
    }

    static bool IsPlayer(ScolaUser a_User) =>
        a_User.userType is not (ScolaUserType.parent or ScolaUserType.teacher)
        && !s_InternalAccountPrefixes.Any(a_Prefix => a_User.userName.StartsWith(a_Prefix, StringComparison.OrdinalIgnoreCase));

    void OnUsersFound(ScolaUser[] a_Users)
    {
        if (!this.IsAlive())
            return;
        ScolaUser[] players = Array.FindAll(a_Users, IsPlayer);
        if (players.Length == 0)
        {
            // Ends the search through the usual path, so that the progress flag is reset and the
            // notice replaces the loading sign.
            ShowSearchResults([], []);
            return;
        }
        ServerManager.FriendSearch(
            players.Select(a_User => a_User.id),
            Constants.SERVER_PLATFORM_KQ_LMS,
            FriendSearchType.PLATFORM,
            (a_Success, a_Response) =>
            {
                if (!a_Success)
                {
                    FailSearch(
                        $"Error getting ServerManager.FriendSearch results [{a_Response.ErrorCode} | {a_Response.ErrorMessage}]."
                    );
                }
                else if (this.IsAlive())
                {
                    ShowSearchResults(players, a_Response.m_Response.payloadFriendSearchResp?.user ?? []);
                }
            }
        );
    }

    /// <summary>
    /// Serves both search steps. The flag is reset even if the popup is gone, but the list is
    /// touched only while the popup is alive.
    /// </summary>
    void FailSearch(string a_Error)
    {
        Log.Warning(a_Error);
        m_FriendSearchInProgress = false;
        if (this.IsAlive())
            m_FriendSearchResults.ShowNotice("Oops, the search didn't work.\nPlease try again!");
    }

    /// <summary>
    /// Rows keep the order of the learning server's users. A user without a game profile is
    /// skipped, and so is the local player: of three users, one without a profile and one the
    /// player, a single row remains. If none remain, the notice appears, just as for a search that
    /// found nobody.
    /// </summary>
    void ShowSearchResults(ScolaUser[] a_Users, List<UserProfile> a_Profiles)
    {
        m_FriendSearchInProgress = false;
        m_FriendSearchResults.Clear();
        foreach (ScolaUser user in a_Users)
        {
            UserProfile? profile = a_Profiles.Find(a_Profile => BelongsTo(a_Profile, user));
            if (profile == null || profile.userName == GameManager.Instance!.MyMaskedUserID)
                continue;
            UIFriendSearchResultItem row = m_FriendSearchResults.Add<UIFriendSearchResultItem>();
            row.SetupFriendSearchResultItem(user, profile, SendFriendRequest);
            row.SetNewStatus(StatusOf(profile.userName!));
        }
        if (!m_FriendSearchResults.Rows<UIFriendSearchResultItem>().Any())
            m_FriendSearchResults.ShowNotice("We couldn't find anyone new with that name.\nAsk your friend how it is spelled!");
    }

    /// <summary>
    /// Matches by the id that the profile holds for the learning platform, ignoring case. A profile
    /// without that platform yields null, which equals no id, so it matches nobody.
    /// </summary>
    static bool BelongsTo(UserProfile a_Profile, ScolaUser a_User)
    {
        UserPlatform? platform = a_Profile.platforms.Find(a_Platform => a_Platform.platform == Constants.SERVER_PLATFORM_KQ_LMS);
        return a_User.id.Equals(platform?.nativePlatformId, StringComparison.OrdinalIgnoreCase);
    }

    /// <summary>
    /// The friends list is checked first, because an id stays in the set after its request is
    /// accepted and would otherwise still show as pending. The lookup uses the last list loaded and
    /// starts no load, so callers that need current data call GetFriendsList before it.
    /// </summary>
    FriendRequestStatus StatusOf(string a_UserID)
    {
        if (Manager.GetFriendDataUsingPLXMaskedUserName(a_UserID) != null)
            return FriendRequestStatus.OnFriendsList;
        return m_UsernamesFriendRequestsHaveBeenSentTo.Contains(a_UserID)
            ? FriendRequestStatus.Pending
            : FriendRequestStatus.None;
    }

    void SendFriendRequest(UIFriendSearchResultItem a_Row)
    {
        UIPopup_GenericPopup popup = UIPopup_GenericPopup.Instance!;
        popup.OpenPopup("Add Friend", $"Send a request to {a_Row.PlayerName} asking to add them to your friends list?");
        popup.AddButton("Cancel");
        popup.AddButton("Yes Please!", () => DoSendFriendRequest(a_Row), ButtonColor.Red);
    }

    /// <summary>Input is off until the server has answered.</summary>
    void DoSendFriendRequest(UIFriendSearchResultItem a_Row)
    {
        string id = a_Row.PLXUserProfile.userName!;
        // Add returns false for an id already in the set, so confirming twice sends one request.
        if (!m_UsernamesFriendRequestsHaveBeenSentTo.Add(id))
            return;
        InputLock input = new(this);
        input.Block(InputAreas.All);
        // Shown before the server has answered; Finish sets the final status.
        a_Row.SetNewStatus(FriendRequestStatus.Pending);
        AnalyticsManager.Social_FriendRequest(a_Row.PlayerName);
        // The other player may have become a friend since the search. If the refreshed list shows
        // that, no request is sent, and the row ends as OnFriendsList.
        Manager.GetFriendsList(_ =>
        {
            if (StatusOf(id) == FriendRequestStatus.OnFriendsList)
                Finish(true);
            else
                Manager.SendFriendRequest(id, OnSent);
        });

        // If the other player had asked already, the two are friends now, which only a fresh list shows.
        void OnSent(bool a_Success, ServerResponse a_Response)
        {
            // Comes before the refresh below, so that input returns without waiting for another
            // load.
            Finish(a_Success);
            if (a_Success && this.IsAlive())
            {
                Manager.GetFriendsList(_ => a_Row.OrNone()?.SetNewStatus(StatusOf(id)));
                Manager.PollServerForPendingFriendRequests();
            }
        }

        // Ends an attempt, whether or not a request was sent. After a failure the id leaves the
        // set, since otherwise the check at the start of DoSendFriendRequest would ignore a second
        // try. Failed is passed explicitly because StatusOf would report None by then.
        void Finish(bool a_Success)
        {
            if (!this.IsAlive())
                return;
            input.Release();
            if (a_Success)
                SocialSounds.PlaySent();
            else
                m_UsernamesFriendRequestsHaveBeenSentTo.Remove(id);
            a_Row.OrNone()?.SetNewStatus(a_Success ? StatusOf(id) : FriendRequestStatus.Failed);
        }
    }
}
