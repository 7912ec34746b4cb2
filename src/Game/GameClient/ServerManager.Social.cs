/*
 * Builds the payloads for friend, shared-game and leaderboard requests and hands them to Send with
 * the matching operation. Send runs the payload lambda at once and serializes the header before it
 * returns, so a sequence argument is read on the calling thread and later changes to it do not
 * reach the server. The returned object stands for the pending request, while the outcome comes
 * through the callback, which may be null. GetGameSubmitData sends nothing: it prepares an entry
 * that is then passed to GameSubmit.
 */
using Pobbles.GameNet;
using static Pobbles.GameNet.RequestHeader;

namespace Pobbles.Game;

/// <summary>Requests for friends, game records shared between players, and leaderboards.</summary>
public sealed partial class ServerManager
{
    /// <summary>
    /// LeaderboardListSingleUser asks for page 1 only, so one call requests at most ten entries.
    /// </summary>
    const int SINGLE_USER_PAGE_SIZE = 10;

    /// <summary>
    /// The name and message go into the payload as given. A refusal by the server arrives as a
    /// callback with false, not as an exception here.
    /// </summary>
    public static ServerStateObject FriendAdd(
        string a_UserName,
        string a_Message,
        bool a_GenerateNotification,
        Action<bool, ServerResponse>? a_Callback
    ) =>
        Send(
            Operation.FRIEND_ADD,
            a_Callback,
            a_Header =>
                a_Header.payloadFriendAddReq = new()
                {
                    userName = a_UserName,
                    message = a_Message,
                    generateNotification = a_GenerateNotification,
                }
        );

    /// <summary>
    /// The decision travels in a_Action and a_AddAsFriend is a separate flag. Neither is derived
    /// from the other here, so the caller must set both to agree.
    /// </summary>
    public static ServerStateObject FriendApprove(
        string a_UserName,
        string a_Message,
        bool a_AddAsFriend,
        FriendApproveAction a_Action,
        Action<bool, ServerResponse>? a_Callback
    ) =>
        Send(
            Operation.FRIEND_APPROVE,
            a_Callback,
            a_Header =>
                a_Header.payloadFriendApproveReq = new()
                {
                    userName = a_UserName,
                    message = a_Message,
                    addAsFriend = a_AddAsFriend,
                    action = a_Action,
                }
        );

    /// <summary>
    /// a_UpdatedSince is forwarded as text without being parsed, so the caller must already have it
    /// in the form the server expects.
    /// </summary>
    public static ServerStateObject FriendRequests(
        string a_UpdatedSince,
        FriendRequestsReq.FriendRequestAction a_Action,
        Action<bool, ServerResponse>? a_Callback
    ) =>
        Send(
            Operation.FRIEND_REQUESTS,
            a_Callback,
            a_Header => a_Header.payloadFriendRequestsReq = new() { updatedSince = a_UpdatedSince, action = a_Action }
        );

    /// <summary>
    /// One platform and one search type apply to the whole id list, so ids of different kinds need
    /// separate calls.
    /// </summary>
    public static ServerStateObject FriendSearch(
        IEnumerable<string> a_Ids,
        string a_Platform,
        FriendSearchType a_Type,
        Action<bool, ServerResponse>? a_Callback
    ) =>
        Send(
            Operation.FRIEND_SEARCH,
            a_Callback,
            a_Header =>
            {
                a_Header.payloadFriendSearchReq = new() { platform = a_Platform, searchBy = a_Type };
                // The ids are appended to the list that the new payload already owns. An empty
                // sequence still sends a request, with no ids in it.
                a_Header.payloadFriendSearchReq.idList.AddRange(a_Ids);
            }
        );

    /// <summary>
    /// Uses the same action type as FriendApprove but a different operation, and carries neither a
    /// message nor the add-as-friend flag.
    /// </summary>
    public static ServerStateObject FriendUpdate(
        string a_UserName,
        FriendApproveAction a_Action,
        Action<bool, ServerResponse>? a_Callback
    ) =>
        Send(
            Operation.FRIEND_UPDATE,
            a_Callback,
            a_Header => a_Header.payloadFriendUpdateReq = new() { userName = a_UserName, action = a_Action }
        );

    /// <summary>
    /// Builds one entry for GameSubmit without contacting the server, so several entries can be
    /// collected first and sent in one request.
    /// </summary>
    public static GameSubmitData GetGameSubmitData(
        byte[] a_GameData,
        IEnumerable<GamePlayer> a_Players,
        GameSubmitData.GameSubmitAction a_Action,
        bool a_MatchedGame,
        bool a_AllowSpectators
    )
    {
        GameSubmitData data = new()
        {
            gameData = a_GameData,
            action = a_Action,
            matchedGame = a_MatchedGame,
            allowSpectators = a_AllowSpectators,
        };
        // Reads the sequence now, so a lazy query runs here and not when GameSubmit is called.
        data.players.AddRange(a_Players);
        return data;
    }

    /// <summary>
    /// The games travel in a single request, so they share one callback and one success flag.
    /// </summary>
    public static ServerStateObject GameSubmit(IEnumerable<GameSubmitData> a_Games, Action<bool, ServerResponse>? a_Callback) =>
        Send(
            Operation.GAME_SUBMIT,
            a_Callback,
            a_Header =>
            {
                a_Header.payloadGameSubmitReq = new();
                a_Header.payloadGameSubmitReq.games.AddRange(a_Games);
            }
        );

    /// <summary>
    /// Only packs the attributes; the matching is left to the server. An empty sequence still sends
    /// a request.
    /// </summary>
    public static ServerStateObject GameFindMatchedPlayer(
        IEnumerable<MatchPlayerAttribute> a_Attributes,
        Action<bool, ServerResponse>? a_Callback
    ) =>
        Send(
            Operation.GAME_FIND_MATCHED,
            a_Callback,
            a_Header =>
            {
                a_Header.payloadGameMatchedPlayerReq = new();
                a_Header.payloadGameMatchedPlayerReq.matchedAttributes.AddRange(a_Attributes);
            }
        );

    /// <summary>
    /// Sends just the id and the version number. Game data itself goes through GameSubmit.
    /// </summary>
    public static ServerStateObject GameUpdate(string a_GameId, int a_Version, Action<bool, ServerResponse>? a_Callback) =>
        Send(
            Operation.GAME_UPDATE,
            a_Callback,
            a_Header => a_Header.payloadGameUpdateReq = new() { gameId = a_GameId, version = a_Version }
        );

    /// <summary>
    /// Status, flags and timestamp are forwarded untouched and nothing is filtered on this side, so
    /// the callback gets the list as the server returned it.
    /// </summary>
    public static ServerStateObject GameList(
        string a_UserName,
        GameListReq.GameListStatus a_Status,
        bool a_WithPlayerData,
        bool a_WithGameData,
        string a_Timestamp,
        Action<bool, ServerResponse>? a_Callback
    ) =>
        Send(
            Operation.GAME_LIST,
            a_Callback,
            a_Header =>
                a_Header.payloadGameListReq = new()
                {
                    userName = a_UserName,
                    status = a_Status,
                    withPlayerData = a_WithPlayerData,
                    withGameData = a_WithGameData,
                    timestamp = a_Timestamp,
                }
        );

    /// <summary>Requests one player's entries on the given leaderboards.</summary>
    public static ServerStateObject LeaderboardListSingleUser(
        IEnumerable<string> a_BoardIds,
        string a_UserName,
        Action<bool, ServerResponse>? a_Callback
    ) =>
        LeaderboardList(
            a_BoardIds,
            new()
            {
                userName = a_UserName,
                filter = LeaderboardListReq.LeaderboardListFilter.GIVEN_USER,
                pageSize = SINGLE_USER_PAGE_SIZE,
                pageNumber = 1,
            },
            a_Callback
        );

    /// <summary>Requests one page of the given leaderboards.</summary>
    public static ServerStateObject LeaderboardList(
        IEnumerable<string> a_BoardIds,
        int a_PageNumber,
        int a_PageSize,
        Action<bool, ServerResponse>? a_Callback
    ) =>
        LeaderboardList(
            a_BoardIds,
            new()
            {
                filter = LeaderboardListReq.LeaderboardListFilter.ALL,
                pageSize = a_PageSize,
                pageNumber = a_PageNumber,
            },
            a_Callback
        );

    /// <summary>
    /// The shared last step of the two public leaderboard queries, which differ only in the filter,
    /// user and paging they set. It needs a new request object per call, because the ids are
    /// appended: reusing one that holds board "a" to ask for "b" would ask for both.
    /// </summary>
    static ServerStateObject LeaderboardList(
        IEnumerable<string> a_BoardIds,
        LeaderboardListReq a_Request,
        Action<bool, ServerResponse>? a_Callback
    )
    {
        // Board ids travel in levelIds here, whereas LeaderboardGlobalList puts them in boardIds.
        // They must be added before Send, which serializes the request.
        a_Request.levelIds.AddRange(a_BoardIds);
        return Send(Operation.LEADERBOARD_LIST, a_Callback, a_Header => a_Header.payloadLeaderboardListReq = a_Request);
    }

    /// <summary>
    /// Scores for several boards can go in one request, which then succeeds or fails as a whole for
    /// the callback.
    /// </summary>
    public static ServerStateObject LeaderboardSubmit(
        IEnumerable<LeaderboardScore> a_Scores,
        Action<bool, ServerResponse>? a_Callback
    ) =>
        Send(
            Operation.LEADERBOARD_SUBMIT,
            a_Callback,
            a_Header =>
            {
                a_Header.payloadLeaderboardSubmitReq = new();
                a_Header.payloadLeaderboardSubmitReq.scores.AddRange(a_Scores);
            }
        );

    /// <summary>
    /// Unlike LeaderboardList, this takes no filter, user or paging; the board ids are its whole
    /// query.
    /// </summary>
    public static ServerStateObject LeaderboardGlobalList(
        IEnumerable<string> a_BoardIds,
        Action<bool, ServerResponse>? a_Callback
    ) =>
        Send(
            Operation.LEADERBOARD_GLOBAL_LIST,
            a_Callback,
            a_Header =>
            {
                a_Header.payloadLeaderboardGlobalListReq = new();
                a_Header.payloadLeaderboardGlobalListReq.boardIds.AddRange(a_BoardIds);
            }
        );

    /// <summary>
    /// Takes GlobalScore entries under an operation of its own, so these scores cannot be mixed
    /// with those of LeaderboardSubmit in one request.
    /// </summary>
    public static ServerStateObject LeaderboardGlobalSubmit(
        IEnumerable<GlobalScore> a_Scores,
        Action<bool, ServerResponse>? a_Callback
    ) =>
        Send(
            Operation.LEADERBOARD_GLOBAL_SUBMIT,
            a_Callback,
            a_Header =>
            {
                a_Header.payloadLeaderboardGlobalSubmitReq = new();
                a_Header.payloadLeaderboardGlobalSubmitReq.scores.AddRange(a_Scores);
            }
        );
}
