/*
 * Defines the leaderboards of the awards popup and their texts. All is the fixed list of boards,
 * and the Type of the chosen one steers the rest: UIPopup_Awards picks the server request and the
 * visible filters by it, and WebPage picks the page.
 */
namespace Pobbles.Game;

/// <summary>
/// The explicit numbers make a value independent of its place in the list. Without them GlimraPts
/// would be 1 and Normal 4.
/// </summary>
public enum ScolaLeaderboardType
{
    /// <summary>
    /// The value of an unset variable. No board in All has it, and ViewLeaderboard sends no request
    /// for it.
    /// </summary>
    Invalid = 0,
    GlimraPts = 5,
    Multiplayer = 6,
    B2b = 7,
    Normal = 8,
}

/// <summary>The texts of one leaderboard in the awards popup.</summary>
/// <param name="Invitation">How to get on the board; shown while it has fewer than two children.</param>
sealed record AwardsBoard(ScolaLeaderboardType Type, string Tab, string Title, string Invitation, string Information)
{
    /// <summary>
    /// A new type needs an entry here and a case in ViewLeaderboard, which would otherwise show
    /// loading without asking for anything. The point limits in the texts are plain words, so they
    /// must be kept in step with the reward rules by hand.
    /// </summary>
    public static readonly AwardsBoard[] All =
    [
        new(
            ScolaLeaderboardType.Normal,
            "Quizzes",
            "Weekly Top Players",
            "Answer quiz questions to get on this board!",
            "Every right answer is worth one point.\n\nIf two players have the same score, the quicker one is ahead.\n\n"
                + "The board starts afresh every week."
        ),
        new(
            ScolaLeaderboardType.B2b,
            "School",
            "Weekly School Players",
            "Answer quiz questions to get on your school's board!",
            "Every right answer is worth one point.\n\nThis board shows only the children of your school.\n\n"
                + "It starts afresh every week."
        ),
        new(
            ScolaLeaderboardType.Multiplayer,
            "Defence",
            "Island Defence",
            "Defend your island from monsters to get on this board!",
            "When monsters come, defend your island with your towers.\n\nThe scores of all your battles are added up.\n\n"
                + "The board starts afresh every week."
        ),
        new(
            ScolaLeaderboardType.GlimraPts,
            "Glimra",
            "Glimra Points",
            "Earn Glimra points in Zippy's Challenge and by winning battles!",
            "Earn Glimra points in Zippy's Challenge, by winning battles and by linking a parent.\n\n"
                + "The top three of a month choose a Furry that speeds up their island for 7 days. You need at least 100 points.\n\n"
                + "The top three of a year get 8000 DE Radevus, and all three Furries for 30 days! You need at least 1200 points."
        ),
    ];

    /// <summary>A web page that tells more; empty if there is none.</summary>
    public string WebPage =>
        Type switch
        {
            ScolaLeaderboardType.GlimraPts => Deployment.GlimraPointsPage,
            ScolaLeaderboardType.Multiplayer => Deployment.IslandDefencePage,
            _ => "",
        };
}
