/*
 * Stores and looks up what players share: friendships, leaderboards and counters that everyone
 * adds to. The methods run inside the database transaction of the public Answer method, so an
 * exception undoes the whole request. A friendship row has a direction: UserName asked and
 * FriendName was asked, which decides who can answer, block or remove it. Asking first tries to
 * accept a row in the opposite direction through AnswerFriend. Saving and listing scores both use
 * PeriodStart, so they agree on which scores of a weekly board still count.
 */
using System.Globalization;
using Pobbles.GameNet;
using static Pobbles.GameNet.FriendRequest;

namespace Pobbles.Servers;

sealed partial class GameOperations
{
    /// <summary>
    /// Marks a weekly board by the end of its id. PeriodStart compares case-sensitively, so an id
    /// that ends in "-periodic" is an ordinary board.
    /// </summary>
    const string PERIODIC_BOARD = "-Periodic";
    const int MAX_PAGE_SIZE = 100;

    /// <summary>
    /// Each branch of the query tests the search type, so only the matching branch can return rows
    /// and any other type finds nobody. The email branch ignores case and skips accounts without an
    /// address, because a blank entry in the list would otherwise match all of them. The profiles
    /// do not contain the email address.
    /// </summary>
    FriendSearchResp SearchFriends(FriendSearchReq a_Request)
    {
        FriendSearchResp response = new();
        response.user.AddRange(
            m_Database
                .Query<User>(
                    """
                    select * from Users where (@searchBy = @PLATFORM and MaskedId in (select MaskedId from Platforms where Platform = @platform and NativeId in @idList))
                        or (@searchBy = @USERID and MaskedId in @idList) or (@searchBy = @EMAIL and Email <> '' and Email collate nocase in @idList)
                    """,
                    new
                    {
                        a_Request.searchBy,
                        a_Request.platform,
                        a_Request.idList,
                        FriendSearchType.PLATFORM,
                        FriendSearchType.USERID,
                        FriendSearchType.EMAIL,
                    }
                )
                .Select(a_User => Profile(a_User.MaskedId, a_User.ScreenName, a_User.Created, a_User.LastLogin))
        );
        return response;
    }

    void AskForFriendship(string a_MaskedId, FriendAddReq a_Request)
    {
        // Only tests that the player exists; the plain id is not used further. A null name equals
        // nothing in SQL, so it is refused too.
        string? userId = m_Database.One<string>("select Id from Users where MaskedId = @userName", new { a_Request.userName });
        if (userId == null || a_Request.userName == a_MaskedId)
            throw new Refusal(GameErrors.USER_NOT_FOUND, "There is no such player.");
        // If the other player has already sent a request, accept that one instead.
        if (AnswerFriend(a_MaskedId, a_Request.userName, FriendApproveAction.APPROVE))
            return;
        // An existing row in this direction changes only if it was rejected, and then it is
        // pending again. A pending, accepted or blocked row stays as it is and the caller still
        // gets a success, so asking again cannot lift a block.
        m_Database.Execute(
            "insert into Friendships values (@a_MaskedId, @userName, @PENDING, @message, 0) on conflict do update set Status = @PENDING where Status = @REJECTED",
            new
            {
                a_MaskedId,
                a_Request.userName,
                a_Request.message,
                FriendRequestStatus.PENDING,
                FriendRequestStatus.REJECTED,
            }
        );
    }

    /// <summary>
    /// One query serves all the lists and only its condition differs. The joins supply both screen
    /// names and drop a row if either player is missing from Users.
    /// </summary>
    FriendRequestsResp ListFriendships(string a_MaskedId, FriendRequestsReq.FriendRequestAction a_Which)
    {
        // Only these constant texts are pasted into the SQL; ids and states stay parameters.
        // FRIEND_REQUESTS also returns the player's own requests with IsNews set, which is how the
        // asker learns of an acceptance. It mixes "and" with "or", so anything appended to the
        // where clause would need parentheses around it. The default covers both directions and
        // every status, blocked rows included.
        string which = a_Which switch
        {
            FriendRequestsReq.FriendRequestAction.MY_REQUESTS => "f.UserName = @a_MaskedId and f.Status = @PENDING",
            FriendRequestsReq.FriendRequestAction.FRIEND_REQUESTS =>
                "f.FriendName = @a_MaskedId and f.Status = @PENDING or f.UserName = @a_MaskedId and f.IsNews",
            FriendRequestsReq.FriendRequestAction.BLOCKED => "f.FriendName = @a_MaskedId and f.Status = @BLOCKED",
            _ => "@a_MaskedId in (f.UserName, f.FriendName)",
        };
        FriendRequestsResp response = new() { timestamp = Text(ServerClock.UtcNow) };
        response.request.AddRange(
            m_Database.Query<FriendRequest>(
                $"""
                select f.UserName, f.FriendName, f.Status, f.Message, u.ScreenName as userScreenName, v.ScreenName as friendScreenName
                from Friendships f join Users u on u.MaskedId = f.UserName join Users v on v.MaskedId = f.FriendName where {which}
                """,
                new
                {
                    a_MaskedId,
                    FriendRequestStatus.PENDING,
                    FriendRequestStatus.BLOCKED,
                }
            )
        );
        return response;
    }

    /// <summary>Answers the other player's friend request. Returns false if there is none, or if it is blocked.</summary>
    bool AnswerFriend(string a_MaskedId, string? a_From, FriendApproveAction a_Action) =>
        m_Database.Execute(
            "update Friendships set Status = @Status, IsNews = @IsNews where UserName = @a_From and FriendName = @a_MaskedId and Status <> @BLOCKED",
            new
            {
                a_MaskedId,
                a_From,
                FriendRequestStatus.BLOCKED,
                IsNews = a_Action == FriendApproveAction.APPROVE,
                Status = a_Action switch
                {
                    FriendApproveAction.APPROVE => FriendRequestStatus.ACCEPTED,
                    FriendApproveAction.BLOCK => FriendRequestStatus.BLOCKED,
                    _ => FriendRequestStatus.REJECTED,
                },
            }
        ) > 0;

    /// <summary>
    /// Changes a friendship or, with APPROVE, records that the player has seen that a request was accepted. A block can be removed
    /// only by the player who set it.
    /// </summary>
    void ChangeFriendship(string a_MaskedId, string? a_Other, FriendApproveAction a_Action)
    {
        switch (a_Action)
        {
            // In a blocked row the blocker is FriendName. The first branch therefore reaches the
            // player's own block, and the second spares a block set by the other player. REMOVE
            // uses both branches; UNBLOCK sets OnlyBlocked, which limits the first to blocked rows
            // and switches the second off.
            case FriendApproveAction.REMOVE or FriendApproveAction.UNBLOCK:
                m_Database.Execute(
                    """
                    delete from Friendships where (UserName = @a_Other and FriendName = @a_MaskedId and (Status = @BLOCKED or not @OnlyBlocked))
                        or (UserName = @a_MaskedId and FriendName = @a_Other and Status <> @BLOCKED and not @OnlyBlocked)
                    """,
                    new
                    {
                        a_MaskedId,
                        a_Other,
                        FriendRequestStatus.BLOCKED,
                        OnlyBlocked = a_Action == FriendApproveAction.UNBLOCK,
                    }
                );
                break;
            // Both act on the row that the other player started. AnswerFriend skips a blocked row,
            // so REJECT cannot turn a block into a mere rejection.
            case FriendApproveAction.BLOCK or FriendApproveAction.REJECT:
                AnswerFriend(a_MaskedId, a_Other, a_Action);
                break;
            // Leaves the status alone and clears only the flag, so ListFriendships stops returning
            // the row as news.
            case FriendApproveAction.APPROVE:
                m_Database.Execute(
                    "update Friendships set IsNews = 0 where UserName = @a_MaskedId and FriendName = @a_Other",
                    new { a_MaskedId, a_Other }
                );
                break;
        }
    }

    /// <summary>Increments counters that are shared by all players.</summary>
    LeaderboardGlobalSubmitResp AddToGlobalScores(LeaderboardGlobalSubmitReq a_Request)
    {
        // All increments are stored before the totals are read, so the response includes them. A
        // board that is named twice counts twice: from 10, increments of 3 and 4 give 17.
        foreach (GlobalScore score in a_Request.scores)
        {
            m_Database.Execute(
                "insert into GlobalScores values (@levelId, @increment) on conflict do update set Total = Total + @increment",
                new { score.levelId, score.increment }
            );
        }
        LeaderboardGlobalSubmitResp response = new();
        response.scores.AddRange(TotalsOf(a_Request.scores.Select(a_Score => a_Score.levelId)));
        return response;
    }

    LeaderboardGlobalListResp ListTotals(LeaderboardGlobalListReq a_Request)
    {
        LeaderboardGlobalListResp response = new();
        response.scores.AddRange(TotalsOf(a_Request.boardIds));
        return response;
    }

    /// <summary>
    /// A board that has no row yet is missing from the result instead of being listed with 0.
    /// </summary>
    IEnumerable<GlobalScore> TotalsOf(IEnumerable<string?> a_Boards) =>
        m_Database.Query<GlobalScore>(
            "select Board as levelId, Total from GlobalScores where Board in @a_Boards",
            new { a_Boards }
        );

    LeaderboardSubmitResp SaveScores(string a_MaskedId, LeaderboardSubmitReq a_Request)
    {
        foreach (LeaderboardScore entry in a_Request.scores)
        {
            // Scores arrive as text. An entry that is missing, is not a whole number or does not
            // fit a long is skipped, and the remaining ones are still saved.
            if (!long.TryParse(entry.score, NumberStyles.Integer, CultureInfo.InvariantCulture, out long score))
                continue;
            // A stored score gives way to one at least as high, or to any score if it dates from
            // before this week. On a weekly board, 300 replaces last week's 500 but not this
            // week's. For other boards PeriodStart is "", and no text sorts before that, so only
            // the first test counts. An equal score renews Updated, which puts the player behind
            // those who reached it earlier.
            m_Database.Execute(
                "insert into Scores values (@levelId, @a_MaskedId, @score, @screenName, @Now) on conflict do update set Score = @score, ScreenName = @screenName, Updated = @Now where Score <= @score or Updated < @PeriodStart",
                new
                {
                    a_MaskedId,
                    entry.levelId,
                    score,
                    entry.screenName,
                    Now = Text(ServerClock.UtcNow),
                    PeriodStart = PeriodStart(entry.levelId),
                }
            );
        }
        return new();
    }

    LeaderboardListResp ListScores(string a_MaskedId, LeaderboardListReq a_Request)
    {
        LeaderboardListResp response = new();
        // A page size of 0 or less becomes 1.
        int size = Math.Clamp(a_Request.pageSize, 1, MAX_PAGE_SIZE);
        // The request may name the player by plain or masked id. If nobody matches, the caller is
        // meant. The result matters only when the filter is not ALL.
        string player =
            m_Database.One<string>("select MaskedId from Users where @userName in (Id, MaskedId)", new { a_Request.userName })
            ?? a_MaskedId;
        foreach (string board in a_Request.levelIds)
        {
            // The inner query ranks the board before the outer one filters, so a single player
            // still gets the rank among everyone. Scores from before the week are left out here,
            // so a weekly board starts empty without any cleanup. Each board is paged on its own:
            // page 3 with size 20 skips 40 rows, and page 0 counts as page 1. The 1L makes the
            // product a long, because a high page number could overflow an int.
            response.entries.AddRange(
                m_Database.Query<LeaderboardScore>(
                    """
                    select Board as levelId, cast(Score as text) as score, ScreenName, MaskedId as userName, Rank from
                        (select *, rank() over (order by Score desc, Updated) as Rank from Scores where Board = @board and Updated >= @PeriodStart)
                    where @filter = @ALL or MaskedId = @Player order by Rank limit @size offset @Skipped
                    """,
                    new
                    {
                        Player = player,
                        board,
                        a_Request.filter,
                        LeaderboardListReq.LeaderboardListFilter.ALL,
                        PeriodStart = PeriodStart(board),
                        size,
                        Skipped = (Math.Max(a_Request.pageNumber, 1) - 1L) * size,
                    }
                )
            );
        }
        return response;
    }

    /// <summary>The start of a periodic board's current week; "" for other boards.</summary>
    static string PeriodStart(string? a_Board) =>
        a_Board?.EndsWith(PERIODIC_BOARD, StringComparison.Ordinal) == true ? Text(Week.Now.Start) : "";
}
