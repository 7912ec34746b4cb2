/*
 * Holds two exhibits about the awards popup. Awards sets up badge progress and a monthly prize
 * through the managers, then clicks its way from the claim to the creature on the island.
 * Leaderboards never fills a real board: it registers canned server replies first and opens the
 * popup afterwards, so that the boards load from them.
 */
using System.Numerics;
using System.Text.Json;
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The badges, the boards, and a prize from the claim to the creature on the island.</summary>
sealed class Awards : GameExhibit
{
    protected override void Run()
    {
        BadgesManager badges = BadgesManager.LocalPlayerInstance!;
        badges.AddProgressForBadge(BadgesManager.BADGE_ID_QUIZ_COMPLETE, 42);
        badges.AddProgressForBadge(BadgesManager.BADGE_ID_CONSECUTIVE_DAILY_LOGIN, 3);
        badges.AddProgressForBadge(BadgesManager.BADGE_ID_HELP_FRIENDS, 2);
        OpenAwards();
        Picture("badges");
        Click("Defence");
        Wait(2);
        Picture("defense");
        Click("Glimra");
        Click("Information");
        Picture("information");
        Click("PanelClose");

        // Grants the monthly prize. The popup is opened again afterwards, as it was closed above
        // and now has a prize to show.
        GlimraRewardsManager.Instance!.awardGlimraRewardsCheat(GlimraRewardsManager.MONTH);
        OpenAwards();
        Picture("prize");
        Click("Claim prize!");
        Wait(1);
        Picture("choose");
        Click("Ravad");
        Wait(5.5f);
        Picture("helper");

        UIPopup_SelectFurries.Instance!.OpenClaimKQCredits(null);
        Wait(1.5f);
        Picture("credits");
        Click("Thanks");
        Wait(3);
        Picture("island");
        // Needs the creature to be on the island already, since First throws when there is none.
        // The click lands one unit above its position.
        Click(Scenes.FindAll<AIManager_Ravad>().First().Owner.Position + Vector3.UnitY);
        Wait();
        Picture("boost");
    }

    static void OpenAwards()
    {
        Click("Menu");
        Click("Awards");
        Wait(2);
    }
}

/// <summary>Long leaderboards, as a pupil of a school sees them. Local accounts have no school, and few rivals.</summary>
sealed class Leaderboards : GameExhibit
{
    protected override void Run()
    {
        ScolaUser child = ScolaServerManager.GetCurrentUser()!;
        // Makes the local user count as a pupil of a school. This has to happen before the popup
        // is opened.
        child.profile!.userCategory = "b2b";
        object[] classes = [new { group_name = "Red class" }, new { group_name = "Blue class" }];
        // Replies are registered by path, so only the path part of the configured address is used.
        Reply(new Uri(ScolaServerManager.lmsUrl).AbsolutePath, new { results = classes });
        var anyPlayer = new
        {
            user_id = "1",
            user_name = "Player",
            grade_id = "1",
            user_type = "2",
            avatar = "Avatar.Child.10",
        };
        Reply("userprofile", new { results = anyPlayer });
        // Fifty rows, with two special cases. Rank 4 carries the current user's id, so that one
        // row is the player's own, and rank 2 has a long name to test the layout. Scores use
        // integer division: rank 4 gets 12500 / 4 = 3125, with a time of 61 * 4 = 244.
        var entries = Enumerable
            .Range(1, 50)
            .Select(a_Rank => new
            {
                rank = a_Rank,
                userName = a_Rank == 4 ? child.id : $"{a_Rank}",
                name = a_Rank == 2 ? "Maximiliana Wilhelmina the Great" : $"Player {a_Rank}",
                score = 12500 / a_Rank,
                time = 61 * a_Rank,
                createDate = 1770199500000,
            });
        Reply("/leaderboard/b2b/show", new { leaderboard = entries });
        Reply("/point/glimra/show", new { leaderboard = entries });
        // Reuses the rows above and adds the battle figures, which are the same for every player.
        // The dates are copied along, but the times are left out.
        var battles = entries.Select(a_Entry => new
        {
            a_Entry.rank,
            a_Entry.userName,
            a_Entry.name,
            a_Entry.score,
            a_Entry.createDate,
            enemiesKilled = 120,
            buildingsDestroyed = 14,
            friendsTowers = 3,
        });
        Reply("/multiplayer/leaderboard/show", new { leaderboard = battles });

        UIPopup_Awards.Instance!.Open();
        foreach (string board in (string[])["School", "Defence", "Glimra"])
        {
            Click(board);
            Wait(3);
            Picture(board);
        }
    }

    /// <summary>
    /// Serialises the reply at once, so changes made to the object later have no effect. As the
    /// parameter is an object, the serialiser goes by the run-time type, which lets anonymous types
    /// through.
    /// </summary>
    static void Reply(string a_Path, object a_Reply) =>
        Viewer.Current.Servers.Http.Faults.Set(a_Path, new() { Reply = JsonSerializer.Serialize(a_Reply) });
}
