/*
 * Opens the friends screen, switches between its windows and fills the friends list and the
 * leaderboard. Both lists are filled alike: show the loading sign, ask FriendsListManager for a
 * sorted list, then build rows in the callback or offer a retry that repeats the same method. Rows
 * of the friends window call back into DoVisitFriend and RemoveFriend. The ids of players already
 * asked, kept by the search code, are also updated here when a friend is removed.
 */
using static Pobbles.Game.SingleFriendData;

namespace Pobbles.Game;

/// <summary>The friends screen, with four windows: friends, requests, search and the likes leaderboard.</summary>
public sealed partial class SocialPopup : UIPopup<SocialPopup>
{
    UIPopupTab m_FindFriendsTab,
        m_FriendRequestsTab,
        m_FriendsListTab,
        m_LikesLeaderboardTab;
    SceneObject m_FindFriendsParent;
    SocialList m_FriendRequests,
        m_Friends,
        m_LikesLeaderboard;
    /// <summary>
    /// Visits start through this button: DoVisitFriend gives it the target and then clicks it from
    /// code.
    /// </summary>
    RemotePlayerVisitButton m_VisitButtonHack;

    /// <summary>The friends window loads a fresh list the first time it is shown.</summary>
    bool m_FriendsListDirty = true;

    /// <summary>Raised when the friends window has built its rows. After a failed load, not until a retry succeeds.</summary>
    public event Action? OnFriendsListLoadedE;

    static FriendsListManager Manager => FriendsListManager.Instance!;

    /// <summary>
    /// The order of the checks matters. A missing child account or missing settings stops
    /// everything, even the tutorial, while the tutorial comes before the parental check so that it
    /// works with social features off. Only the last branch chooses a window itself.
    /// </summary>
    public override void Open()
    {
        if (ScolaServerManager.GetCurrentUser() is not { userType: ScolaUserType.child, settings: not null })
        {
            UIPopup_GenericPopup.Instance!.Show1ButtonPopup(
                "No Current User",
                "Something went wrong! Please reload the game.",
                "Okay",
                GameResetter.RestartGame,
                GameResetter.RestartGame
            );
        }
        else if (ProgressionPointManager.Instance?.GetActiveProgressionPointType() == EProgressionPoint.Tutorial_StartingTutorial)
        {
            // The tutorial chooses the window, and visits the default friend even if social features are off.
            m_UIGroup.Open();
        }
        else if (!SocialAccess.IsAllowed)
        {
            UIPopup_GenericPopup.Instance!.Show1ButtonPopup(
                "Feature Disabled",
                "Social features have been disabled by your parent.\n\n"
                    + "Please ask your parent to enable social features to use this feature.",
                "Okay"
            );
        }
        else
        {
            m_UIGroup.Open();
            ShowFindWindow();
        }
    }

    public override void Close()
    {
        // A call while the popup is inactive does nothing, and the closing is reported only if the
        // group's Close returns true.
        if (Active && m_UIGroup.Close())
            AnalyticsManager.Social_Close();
    }

    public void ShowFriendsWindow()
    {
        ActivateWindow(m_FriendsListTab);
        ShowMyFriendsList();
        AnalyticsManager.Social_ShowFriends();
    }

    public void ShowLikesLeaderboardWindow()
    {
        ActivateWindow(m_LikesLeaderboardTab);
        PopulateLikesLeaderboard();
        AnalyticsManager.Social_ShowLeaderboards();
    }

    /// <summary>
    /// Compares each tab with the chosen one, so that showing one window hides the other three. A
    /// new window needs its own Show call here, or it would keep its state when the tabs change.
    /// </summary>
    void ActivateWindow(UIPopupTab a_Tab)
    {
        Show(m_FindFriendsTab, m_FindFriendsParent);
        Show(m_FriendRequestsTab, m_FriendRequests.Owner);
        Show(m_FriendsListTab, m_Friends.Owner);
        Show(m_LikesLeaderboardTab, m_LikesLeaderboard.Owner);

        void Show(UIPopupTab a_Each, SceneObject a_Window)
        {
            a_Each.SetTabActiveState(a_Each == a_Tab);
            a_Window.SetActive(a_Each == a_Tab);
        }
    }

    void ShowMyFriendsList()
    {
        m_Friends.ShowLoading();
        // The flag is passed as the force argument. It stays true until a list has been shown, so
        // a retry after a failure also forces a load; later visits accept the manager's cached
        // list.
        Manager.GetFriendsList(ShowFriends, SortMethod.UserName, m_FriendsListDirty);
    }

    void ShowFriends(List<SingleFriendData> a_Friends)
    {
        m_Friends.Clear();
        // A failed load also delivers an empty list, so without this check a failure would look
        // like having no friends.
        if (Manager.HasLoadFailed)
        {
            m_Friends.ShowFailure(ShowMyFriendsList);
            return;
        }
        m_FriendsListDirty = false;
        foreach (SingleFriendData friend in a_Friends)
            m_Friends.Add<UIFriendListResultItem>().SetupFriendListResultItem(this, friend);
        // True if the default friend is alone, and also for an empty list. One other friend is
        // enough to suppress the notice.
        if (a_Friends.TrueForAll(a_Friend => a_Friend.IsDefaultFriend))
            m_Friends.ShowNotice("Does someone you know play Pobbles too?\nLook for them under <b>Find</b>!");
        OnFriendsListLoadedE.Raise();
    }

    public void DoVisitFriend(SingleFriendData a_Friend)
    {
        Log.Info($"now visiting friend [{a_Friend.KQ_UserName}] with GCID [{a_Friend.GameContentID}]...");
        AnalyticsManager.Social_FriendVisit(a_Friend.KQ_UserName);
        // The target must be set before the click below. A missing id or name is passed as an
        // empty string.
        m_VisitButtonHack.SetRemotePlayerGCIDHack(a_Friend.GameContentID ?? "", a_Friend.KQ_UserName ?? "");
        m_VisitButtonHack.OnEvent_Click();
    }

    /// <summary>Asks the server to end the friendship. The friend's row comes back if that fails.</summary>
    public void RemoveFriend(SingleFriendData a_Friend)
    {
        AnalyticsManager.Social_RemoveFriend(a_Friend.KQ_UserName);
        // Without this, a search after the removal would show the player as pending and offer no
        // button to ask again. It happens before the server answers, whatever the outcome.
        m_UsernamesFriendRequestsHaveBeenSentTo.Remove(a_Friend.UserID);
        Manager.DeleteFriend(
            a_Friend,
            (a_Success, _) =>
            {
                if (!this.IsAlive())
                    return;
                // Reloads in either case, so that a search no longer shows the player as a friend.
                Manager.GetFriendsList(a_Success ? null : ShowFriends);
            }
        );
    }

    void PopulateLikesLeaderboard()
    {
        m_LikesLeaderboard.ShowLoading();
        Manager.GetFriendsList(ShowLikes, SortMethod.TotalLikesCount);
    }

    /// <summary>
    /// The list arrives sorted by likes, but the local player is appended at the end, so the
    /// entries are sorted again. That sort is stable: among equal likes, friends keep their order
    /// and the local player comes last.
    /// </summary>
    void ShowLikes(List<SingleFriendData> a_Friends)
    {
        m_LikesLeaderboard.Clear();
        if (Manager.HasLoadFailed)
        {
            m_LikesLeaderboard.ShowFailure(PopulateLikesLeaderboard);
            return;
        }
        List<LikesEntry> entries = a_Friends.ConvertAll(a_Friend => new LikesEntry(
            a_Friend.KQ_UserName ?? "",
            a_Friend.PlayerLevel,
            a_Friend.TotalLikesCount,
            false
        ));
        // The local player takes part only if both their own content item and the current user are
        // available; otherwise the board shows friends alone.
        if (GameManager.Instance!.CurrentGameContentItem is { } item && ScolaServerManager.GetCurrentUser() is { } user)
        {
            int level = PlayerProgressManager.LocalPlayerInstance!.CurrentPlayerLevelCumulative;
            entries.Add(new(user.userName, level, (int)item.votes, true));
        }
        foreach (LikesEntry entry in entries.OrderByDescending(a_Entry => a_Entry.Likes))
        {
            // Counts the entries with strictly more likes, so ties share a rank and the next rank
            // is skipped: likes of 9, 5, 5 and 2 give ranks 1, 2, 2 and 4.
            int rank = 1 + entries.Count(a_Other => a_Other.Likes > entry.Likes);
            m_LikesLeaderboard.Add<UILikeLeaderboardTab>().Initialise(entry, rank);
        }
        // Two entries are, for example, the default friend and the local player, which is a board
        // without any friends the player has added.
        if (entries.Count <= 2)
            m_LikesLeaderboard.ShowNotice("Visit a friend's island and give it a like!");
    }
}
