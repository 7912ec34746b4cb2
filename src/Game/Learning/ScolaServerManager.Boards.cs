/*
 * Sends the requests for tournaments, leaderboards and school classes, and hands each outcome to
 * one of two callbacks. The tournament and class requests pass the reply on as text through
 * postTo, whereas the leaderboards go through GetBoard, which parses it into a ReplyObject. Fields
 * are flat arrays in which each name is followed by its value, so an entry must be added or
 * removed together with its partner.
 */
namespace Pobbles.Game;

// Leaderboards and tournaments for the current user. ReplyObject callbacks get null if the reply is not a JSON object.
public sealed partial class ScolaServerManager
{
    public static void GetTournamentStatus(Action<string>? a_OnComplete, Action<string>? a_OnError) =>
        postTo($"{aleUrl}/tournament/show", ["userName", currentUser?.id], a_OnComplete, a_OnError);

    public static void GetTournamentLeaderboard(Action<string>? a_OnComplete, Action<string>? a_OnError) =>
        postTo($"{aleUrl}/tournament/leaderboard/show", ["userName", currentUser?.id], a_OnComplete, a_OnError);

    public static void GetUserGlimraPoints(Action<string>? a_OnComplete, Action<string>? a_OnError) =>
        postTo($"{aleUrl}/tournament/accumulator/user/show", ["userName", currentUser?.id], a_OnComplete, a_OnError);

    public static void GetLeaderboards(Action<ReplyObject?>? a_OnResult, Action<string>? a_OnError) =>
        GetBoard("/leaderboard/weekly/show", [], a_OnResult, a_OnError);

    /// <summary>Requests a school class's leaderboard. Pass "NoClass" if the user has no class.</summary>
    public static void GetB2BLeaderboard(
        int a_Grade,
        string a_Class,
        Action<ReplyObject?>? a_OnResult,
        Action<string>? a_OnError
    ) => GetBoard("/leaderboard/b2b/show", ["grade", $"{a_Grade}", "class", a_Class], a_OnResult, a_OnError);

    public static void GetMultiplayerLeaderboard(Action<ReplyObject?>? a_OnResult, Action<string>? a_OnError) =>
        GetBoard("/multiplayer/leaderboard/show", [], a_OnResult, a_OnError);

    /// <param name="a_Months">1, 3 or 12.</param>
    public static void GetGlimraLeaderboard(
        int a_Grade,
        int a_Months,
        Action<ReplyObject?>? a_OnResult,
        Action<string>? a_OnError
    ) => GetBoard("/point/glimra/show", ["grade", $"{a_Grade}", "period", $"{a_Months}"], a_OnResult, a_OnError);

    /// <summary>The final board of the latest finished period in which the user earned points. Its rows' dates never change.</summary>
    public static void GetFinishedGlimraLeaderboard(
        int a_Grade,
        int a_Months,
        Action<ReplyObject?>? a_OnResult,
        Action<string>? a_OnError
    ) =>
        GetBoard(
            "/point/glimra/show",
            ["grade", $"{a_Grade}", "period", $"{a_Months}", "finished", "true"],
            a_OnResult,
            a_OnError
        );

    /// <summary>
    /// Goes to lmsUrl instead of aleUrl, where the "action" field selects the operation. It sends
    /// no user name, so the result depends only on the school and grade given.
    /// </summary>
    public static void GetClassListBySchoolGrade(
        string a_School,
        string a_Grade,
        Action<string>? a_OnComplete,
        Action<string>? a_OnError
    ) => postTo(lmsUrl, ["action", "getschgroupsbygrade", "sch_name", a_School, "grade", a_Grade], a_OnComplete, a_OnError);

    /// <summary>
    /// Puts the user's ID in front of the board's own fields. For grade 3 and "NoClass",
    /// GetB2BLeaderboard thus posts userName, the ID, grade, 3, class, NoClass. Without a current
    /// user the ID is null, but the request is still made. The "as" cast turns a reply of another
    /// JSON type, such as an array, into null instead of throwing, so a_OnResult must handle null.
    /// </summary>
    static void GetBoard(string a_Path, string?[] a_Fields, Action<ReplyObject?>? a_OnResult, Action<string>? a_OnError) =>
        PostAndParse(
            aleUrl + a_Path,
            ["userName", currentUser?.id, .. a_Fields],
            a_Reply => a_Reply.Value as ReplyObject,
            a_OnResult,
            a_OnError
        );
}
