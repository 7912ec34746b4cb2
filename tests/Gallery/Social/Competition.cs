/*
 * Builds the popup from its template, fills its grid with nine rows and photographs it open and
 * after closing. The rows go in before Open.
 */
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The competitions notice with its leaderboard, which no screen of the game opens.</summary>
sealed class Competition : SocialExhibit
{
    protected override void Run()
    {
        CompetitionPopup popup = Templates.Make<CompetitionPopup>();
        SceneObject grid = popup.Owner.Below<Grid>(true)!.Owner;
        foreach ((int index, SingleFriendData player) in RegisterSamplePlayers(9).Index())
        {
            UILikeLeaderboardTab row = Templates.Make(nameof(UILikeLeaderboardTab), grid).Get<UILikeLeaderboardTab>()!;
            // More likes give a lower score here. Ranks start at 1, and the fourth row alone gets
            // the final flag.
            row.Initialise(new(player.KQ_UserName!, 12, 1000 - player.TotalLikesCount, index == 3), index + 1);
        }
        popup.Open();
        PictureWhenLoaded("open");
        popup.Close();
        Wait();
        Picture("closed");
    }
}
