/*
 * Goes through the challenge from its button on the main screen to the finish page. The
 * leaderboard is photographed first as it comes, then with one and with fifty entries, which
 * ShowBoard supplies as a prepared server reply.
 */
using System.Text.Json;
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The pages of the weekly challenge.</summary>
sealed class Tournament : SocialExhibit
{
    protected override void Run()
    {
        UIPopupTournament popup = UIPopupTournament.Instance!;
        // The button is clicked below, so the challenge must have become available first.
        Until(() => popup.IsAvailable);
        PictureWhenLoaded("hud");
        Click("TourneyButton");
        PictureWhenLoaded("start");
        Click("Tips");
        PictureWhenLoaded("tips");
        popup.ShowLeaderboardPage();
        PictureWhenLoaded("empty-board");
        // Values follow from the rank: rank 1 has score 10, 100 points and a time of 61.5, rank 11
        // has 0 for both score and points, and later ranks go below zero. Rank 2 carries a long
        // name.
        IEnumerable<object> entries = Enumerable
            .Range(1, 50)
            .Select(a_Rank => new
            {
                rank = a_Rank,
                name = a_Rank == 2 ? "Maximiliana Wilhelmina the Great" : $"Player {a_Rank}",
                score = 11 - a_Rank,
                point = 110 - a_Rank * 10,
                time = 61.5 * a_Rank,
                createDate = "2026-02-04T10:05:00.000Z",
            });
        ShowBoard(entries.Take(1));
        PictureWhenLoaded("one-entry");
        ShowBoard(entries);
        PictureWhenLoaded("board");
        popup.ShowFinishPage();
        PictureWhenLoaded("finish");
    }

    static void ShowBoard(IEnumerable<object> a_Entries)
    {
        // Sets the reply before showing the page again, so that the page's request gets the new
        // entries.
        string reply = JsonSerializer.Serialize(a_Entries);
        Viewer.Current.Servers.Http.Faults.Set("/tournament/leaderboard/show", new() { Reply = reply });
        UIPopupTournament.Instance!.ShowLeaderboardPage();
    }
}
