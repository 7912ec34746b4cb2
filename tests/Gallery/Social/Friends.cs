/*
 * Walks through the friends screen tab by tab, photographing what the game shows itself and then
 * the same list with sample rows. The rows are added straight to the list on show, so each tab
 * must be opened by a click before its rows are made. The last part leaves the lists, visits a
 * friend's island and likes it.
 */
using Pobbles.Game;
using Pobbles.GameNet;

namespace Pobbles.Gallery;

/// <summary>The friends screen of an only child, its lists with fifty sample rows, and a visit to Cleo with a like.</summary>
sealed class Friends : SocialExhibit
{
    protected override void Run()
    {
        List<SingleFriendData> samples = RegisterSamplePlayers(50);
        Click("Friends");
        PictureWhenLoaded("find");
        Click("FindFriendsSearchInputField");
        Type("Nobody");
        Click("Search");
        PictureWhenLoaded("not-found");
        SocialList found = ShownList();
        found.Clear();
        foreach ((int index, SingleFriendData player) in samples.Index())
        {
            UIFriendSearchResultItem row = found.Add<UIFriendSearchResultItem>();
            ScolaUser user = ScolaUser.FromJSON(new() { ["id"] = player.UserID, ["name"] = player.KQ_UserName });
            row.SetupFriendSearchResultItem(user, player.UserProfile!, _ => { });
            // The remainder runs through the status values 0 to 3, so the rows at index 0 and 4
            // look alike.
            row.SetNewStatus((UIFriendSearchResultItem.FriendRequestStatus)(index % 4));
            // Taken inside the loop, after the first row, to show the list with a single entry
            // before the others join it.
            if (index == 0)
                PictureWhenLoaded("one-found");
        }
        PictureWhenLoaded("found");

        Click("Requests");
        PictureWhenLoaded("no-requests");
        ShownList().Clear();
        // One pending request serves all rows; what differs between them is the profile.
        FriendRequest request = new() { status = FriendRequest.FriendRequestStatus.PENDING };
        foreach (SingleFriendData player in samples)
        {
            ShownList().Add<UIFriendRequestListItem>().Initialise(request, player.UserProfile!, (_, _) => { });
            if (player == samples[0])
                PictureWhenLoaded("one-request");
        }
        PictureWhenLoaded("requests");

        Click("Likes");
        PictureWhenLoaded("likes");
        ShownList().Clear();
        // Called as a static method because List has its own Reverse, which returns nothing and
        // would turn the samples round for the friends list below as well.
        foreach ((int index, SingleFriendData player) in Enumerable.Reverse(samples).Index())
        {
            LikesEntry entry = new(player.KQ_UserName!, 12, player.TotalLikesCount, index == 3);
            ShownList().Add<UILikeLeaderboardTab>().Initialise(entry, index + 1);
        }
        PictureWhenLoaded("fifty-likes");
        Click("My friends");
        PictureWhenLoaded("only-cleo");
        // This list is not cleared, unlike the others, so the samples are added to the rows
        // already there.
        ShownList().ShowNotice(null);
        samples.ForEach(a_Player =>
            ShownList().Add<UIFriendListResultItem>().SetupFriendListResultItem(SocialPopup.Instance!, a_Player)
        );
        PictureWhenLoaded("fifty");

        Click("VisitFriendButton");
        // Waits for two things: the save in use is no longer the player's own, and the transition
        // overlay exists and has gone. A picture taken earlier could show the overlay.
        Until(() => !ServerSaveDataManager.IsInLocalPlayerInstance && TransitionOverlay.Instance is { Active: false });
        PictureWhenLoaded("visit");
        Click("Like");
        PictureWhenLoaded("like");
        Click("LikeButton");
        // A short fixed wait with a plain Picture catches the moment just after the click, which
        // the longer waits of PictureWhenLoaded could miss.
        Wait(.2f);
        Picture("liked");
    }

    /// <summary>
    /// Looks the list up anew at each call, so it must be used after the click that opens the tab.
    /// It expects a list to be there.
    /// </summary>
    static SocialList ShownList() => Scenes.Find<SocialList>()!;
}
