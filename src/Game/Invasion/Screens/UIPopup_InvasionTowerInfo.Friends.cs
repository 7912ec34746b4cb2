/*
 * Lets the player borrow a friend's tower for one of the spots in the scene. Control passes
 * through three pages: the sections, one for each spot; the friends list, which is loaded through
 * a callback; and the towers, greyed where the friend lacks the creature. The index of the chosen
 * spot waits in m_FriendTowerLocationID until a tower is picked and built there, after which the
 * sections are shown again. What a friend can lend is read from that friend's save.
 */
namespace Pobbles.Game;

// Borrowing a tower: the player chooses a spot, then a friend, then one of that friend's creatures.
public sealed partial class UIPopup_InvasionTowerInfo
{
    SceneObject m_FriendPanel,
        m_FriendsListWindow,
        m_PobbleSelectionWindow;
    Button m_FriendsButton;
    Row m_FriendSections;
    SocialList m_FriendsList;
    Grid m_PobbleSelectionButtons;
    Text m_SelectionHeading;
    /// <summary>
    /// An index into Spots. ChooseFriendForTowerLocation sets it, and it is used when a tower is
    /// picked, so it has to be set before the friends list is shown.
    /// </summary>
    int m_FriendTowerLocationID;

    static IReadOnlyList<GameEntity_FriendTowerLocation> Spots => InvasionManager.Instance!.FriendTowerLocations;

    /// <summary>The hint target id of a friend's tower in the selection window.</summary>
    public static string LendHintIDOf(string a_TowerID) => $"UIElement.InvasionTowerInfo.Lend.{a_TowerID}";

    public void Open(GameEntity_FriendTowerLocation a_Spot) =>
        OpenAt(() =>
        {
            ShowFriendTowersInfo();
            // The sections exist only after ShowFriendTowersInfo has filled the row, so the
            // highlight has to follow it. A section knows its spot by index, which is looked up
            // here to compare the spots themselves.
            foreach (UIInvasionFriendSection section in m_FriendSections.Rows<UIInvasionFriendSection>())
                section.IsHighlighted = Spots[section.FriendLocationID] == a_Spot;
        });

    public void ShowFriendTowersInfo()
    {
        ShowPage(m_FriendPanel);
        m_FriendSections.Fill<int, UIInvasionFriendSection>(
            Enumerable.Range(0, Spots.Count),
            (a_Section, a_Index) => a_Section.Init(a_Index)
        );
    }

    public void ChooseFriendForTowerLocation(int a_Index)
    {
        m_FriendTowerLocationID = a_Index;
        DisplayFriendsList();
    }

    public void DisplayFriendsList()
    {
        ShowPage(m_FriendsListWindow);
        m_FriendsList.ShowLoading();
        FriendsListManager.Instance!.GetFriendsList(OnRecievedFriendsList, SingleFriendData.SortMethod.UserName);
    }

    void OnRecievedFriendsList(List<SingleFriendData> a_Friends)
    {
        // The list can arrive after the popup has been destroyed, and its fields must not be
        // touched then.
        if (!this.IsAlive())
            return;
        // Removes the loading display, as well as rows left from an earlier attempt.
        m_FriendsList.Clear();
        // Retrying runs DisplayFriendsList again. A failure does not end the method: friends that
        // were handed over are still listed.
        if (FriendsListManager.Instance!.HasLoadFailed)
            m_FriendsList.ShowFailure(DisplayFriendsList);
        // If a parent has switched social features off, only the default friend helps.
        foreach (SingleFriendData friend in a_Friends.Where(a_Friend => a_Friend.IsDefaultFriend || SocialAccess.IsAllowed))
            m_FriendsList.Add<UIInvasionFriendListItem>().Init(friend, OnFriendListItemClicked);
    }

    void OnFriendListItemClicked(SingleFriendData a_Friend)
    {
        if (!UIInvasionFriendListItem.HasHelpedRecently(a_Friend))
        {
            ShowPobblesForPlayer(a_Friend);
            return;
        }
        UIPopup_GenericPopup.Instance!.Show1ButtonPopup(
            "Can't use friend",
            "This friend has already helped you recently! Please choose a different friend.",
            "Okay"
        );
    }

    public void ShowPobblesForPlayer(SingleFriendData a_Friend)
    {
        ShowPage(m_PobbleSelectionWindow);
        string friendID = a_Friend.KQ_UserName ?? "";
        // Read once, as plain names, because CreaturesOf loads the whole save and clears it again
        // before returning.
        string[] creatures = CreaturesOf(a_Friend);
        m_SelectionHeading.Value = Towers.Any(CanLend) ? "Pick a tower to borrow" : "This friend has no tower to lend";
        m_PobbleSelectionButtons.Fill<DBData_InvasionTower, UIInvasionTowerButton>(
            Towers,
            (a_Button, a_Tower) =>
            {
                a_Button.Init(a_Tower, !CanLend(a_Tower), CanLend(a_Tower), OnFriendTowerChosen);
                a_Button.Button.Why = $"Your friend has not found {InvasionManager.CreatureOf(a_Tower.towerID)} yet.";
                a_Button.Owner.GetOrAdd<HintTarget>().SetHintTargetID(LendHintIDOf(a_Tower.towerID));
            },
            "LentTowerButton"
        );

        // Compares the end of the name and ignores case. If the tower needs "Zippy", both "zippy"
        // and "BlueZippy" will do, but "ZippyBlue" will not.
        bool CanLend(DBData_InvasionTower a_Tower) =>
            creatures.Any(a_Name =>
                a_Name.EndsWith(InvasionManager.CreatureOf(a_Tower.towerID), StringComparison.OrdinalIgnoreCase)
            );

        void OnFriendTowerChosen(string a_TowerID)
        {
            // The friend's id was captured when the page was drawn, while the spot is looked up at
            // the moment of the press.
            InvasionManager.Instance!.BuildFriendTower(a_TowerID, friendID, Spots[m_FriendTowerLocationID]);
            ShowFriendTowersInfo();
        }
    }

    /// <summary>The names of the creatures in the friend's latest era; none if the friend's save cannot be read.</summary>
    static string[] CreaturesOf(SingleFriendData a_Friend)
    {
        ServerSaveDataManager save = ServerSaveDataManager.SetupSaveDataForRemotePlayer(null);
        // The finally clears the remote player's instance on each way out, including the early
        // return and an exception, so that it does not outlive this call.
        try
        {
            if (!save.LoadRemotePlayersData(a_Friend.GameContentBytes, a_Friend.KQ_UserName ?? ""))
                return [];
            Era era = save.PlayerProgressData.GetLatestAge();
            // The names are copied into an array before the finally clears the save they come
            // from.
            return [.. save.FlimboData.m_FlimboDataDict.OfEra(era).Select(a_Creature => a_Creature.FlimboName)];
        }
        finally
        {
            ServerSaveDataManager.ClearRemotePlayerInstance();
        }
    }
}
