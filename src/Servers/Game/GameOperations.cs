/*
 * Turns each request into one response. The public Answer method gets the user id and password
 * from GameServerKeys and runs the operation within m_Database.Run, so its changes are kept or
 * undone together. Login and account creation need no session; for other operations RequireSession
 * first supplies the masked id, and the private Answer passes it on as the acting player.
 * Operations refuse by throwing a Refusal, which becomes an error response like any other
 * exception. Sessions exist only in memory and are not part of the transaction.
 */
using System.Collections.Concurrent;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Pobbles.GameNet;
using GameOperation = Pobbles.GameNet.RequestHeader.Operation;

namespace Pobbles.Servers;

/// <summary>Implements the game server's operations. Those that the game never uses return an empty success response.</summary>
sealed partial class GameOperations
{
    readonly GameDatabase m_Database;
    readonly GameServerKeys m_Keys;
    readonly DefaultFriend m_Friend;
    /// <summary>
    /// Maps the plain user id to its session. A new login of the same user replaces the entry, and
    /// a restart of the server loses them all, after which players must log in again.
    /// </summary>
    readonly ConcurrentDictionary<string, Session> m_Sessions = new();

    /// <summary>Distinguishes the servers of two game instances that share the same database.</summary>
    readonly string m_ServerId = Guid.NewGuid().ToString("N");

    public GameOperations(GameDatabase a_Database, DefaultFriend a_Friend)
    {
        m_Database = a_Database;
        m_Friend = a_Friend;
        m_Keys = new GameServerKeys(a_Database);
        // The default friend is written in a transaction of its own before any request can be
        // answered. Run expects a function with a result, hence the unused "true".
        a_Database.Run(() =>
        {
            a_Friend.AddToDatabase(a_Database);
            return true;
        });
    }

    /// <summary>A logged-in user. Every request carries the password, which is checked against the digest.</summary>
    sealed record Session(string MaskedId, byte[] PasswordDigest);

    public byte[] PublicKey => m_Keys.PublicKey;
    public string FileAddress { get; set; } = "";

    /// <summary>
    /// Stored data is not touched. Until a player logs in again, requests other than login and
    /// account creation are refused with NO_ACTIVE_SESSION.
    /// </summary>
    public void ExpireSessions() => m_Sessions.Clear();

    /// <param name="a_Request">The request to handle.</param>
    /// <param name="a_ConnectionNumber">Increases with each accepted connection.</param>
    public ResponseHeader Answer(RequestHeader a_Request, long a_ConnectionNumber)
    {
        ResponseHeader response;
        try
        {
            (string userId, string password) = m_Keys.Open(a_Request);
            // RequireSession is evaluated as an argument, so a request without a valid session is
            // refused before its operation reads or changes anything. A Refusal thrown in here
            // leaves Run as an exception, which is what undoes the changes made so far.
            response = m_Database.Run(() =>
                a_Request.operation switch
                {
                    GameOperation.USER_LOGIN => Login(userId, password),
                    GameOperation.USER_CREATE => Create(userId, password, a_Request.payloadUserCreateReq ?? new()),
                    _ => Answer(a_Request, a_ConnectionNumber, userId, RequireSession(userId, password)),
                }
            );
            // Open the session only after the login has been committed.
            if (response.payloadUserLoginResp is { } login)
                m_Sessions[userId] = new Session(login.maskedUserId, Digest(password));
        }
        catch (StorageException error)
        {
            // Has its own error code, so the game can tell that saving failed. This handler must
            // stay above the general one, which would otherwise take the exception.
            response = Refuse(new Refusal(GameErrors.CANNOT_SAVE, error.Message));
        }
        catch (Exception error)
        {
            // The transaction was rolled back, so the stored data is intact. The game only logs the message, so send the cause.
            response = Refuse(
                error as Refusal
                    ?? new Refusal(GameErrors.UNKNOWN, "The server could not do it: " + error.GetBaseException().Message)
            );
        }
        // Comes after the handlers, so that a refused request gets the key too if it asked for
        // one.
        if (a_Request.keyRequest)
            response.key = m_Keys.SealedSessionKey;
        return response;
    }

    public static ResponseHeader Refuse(Refusal a_Refusal)
    {
        // Starts from a success to get the current time, then overrides the status.
        ResponseHeader response = Success();
        response.status = ResponseHeader.Status.ERROR;
        response.errors.Add(new Error { errorCode = a_Refusal.Code, errorMessage = a_Refusal.Message });
        return response;
    }

    /// <summary>
    /// Each part has a fixed width and the largest unit comes first, so sorting the texts sorts the
    /// times: nine o'clock is "09" and comes before "10". The score queries compare and order by
    /// these texts, so another format would break the weekly boards. The invariant culture keeps
    /// the computer's regional settings out of it.
    /// </summary>
    public static string Text(DateTime a_Time) => a_Time.ToString("yyyy-MM-dd-HH:mm:ss.fff", CultureInfo.InvariantCulture);

    /// <summary>
    /// The time is in milliseconds since 1970 in UTC. DateTimeOffset takes the offset from the Kind
    /// of the DateTime, so the clock must deliver a UTC value; an unspecified one would be read as
    /// local time.
    /// </summary>
    static ResponseHeader Success() =>
        new()
        {
            status = ResponseHeader.Status.SUCCESS,
            currentTime = (ulong)new DateTimeOffset(ServerClock.UtcNow).ToUnixTimeMilliseconds(),
        };

    /// <summary>
    /// Most cases also require the payload that belongs to the operation. If it is missing, or if
    /// the operation has no case here, the switch does nothing and the plain success is returned.
    /// The acting player is a_MaskedId, which comes from the session and not from the payload.
    /// </summary>
    ResponseHeader Answer(RequestHeader a_Request, long a_ConnectionNumber, string a_UserId, string a_MaskedId)
    {
        ResponseHeader response = Success();
        switch (a_Request.operation)
        {
            case GameOperation.USER_LOGOUT:
                // Takes effect at once, whatever happens to the transaction. Logging out needs a
                // session like the other operations here, so a second logout is refused.
                m_Sessions.TryRemove(a_UserId, out _);
                break;
            case GameOperation.USER_UPDATE when a_Request.payloadUserUpdateReq is { } update:
                Update(a_MaskedId, update);
                break;
            case GameOperation.USER_GET_PROFILE when a_Request.payloadUserProfileReq is { } profiles:
                response.payloadUserProfileResp = GetProfiles(a_MaskedId, profiles);
                break;
            case GameOperation.USER_PROFILE_EXTENDED_SUBMIT when a_Request.payloadUserProfileExtSubmitReq is { } extensions:
                SaveExtensions(a_MaskedId, extensions);
                break;
            case GameOperation.USER_PROFILE_EXTENDED_GET when a_Request.payloadUserProfileExtReq is { } wanted:
                response.payloadUserProfileExtResp = GetExtensions(a_MaskedId, wanted);
                break;
            // Has no payload test, because RegisterEmail needs the whole request to open the
            // encrypted data and handles the payload itself.
            case GameOperation.USER_REGISTER_EMAIL:
                response.payloadUserRegisterEmailResp = RegisterEmail(a_MaskedId, a_Request);
                break;
            // The user name is the learning server's user id, which the next login needs to find the player.
            case GameOperation.USER_RENAME:
                throw new Refusal(GameErrors.UNKNOWN, "User names cannot be changed here.");
            case GameOperation.APPLICATION_MSGS:
                // Sends only the time and no messages.
                response.payloadMessagesResp = new() { timestamp = Text(ServerClock.UtcNow) };
                break;
            case GameOperation.USER_PLATFORM_SUBMIT when a_Request.payloadUserPlatformsSubmitReq is { } platforms:
                SavePlatforms(a_MaskedId, platforms);
                break;
            case GameOperation.GAME_CONTENT_CREATE when a_Request.payloadContentUpdateReq is { } item:
                response.payloadContentUpdateResp = SaveItem(a_MaskedId, item);
                break;
            case GameOperation.GAME_CONTENT_UPLOAD when a_Request.payloadFileUploadReq is { } files:
                response.payloadFileUploadResp = Upload(a_MaskedId, files, a_ConnectionNumber);
                break;
            case GameOperation.GAME_CONTENT_GET when a_Request.payloadContentGetReq is { } items:
                response.payloadContentGetResp = GetItems(a_MaskedId, items);
                break;
            case GameOperation.GAME_CONTENT_RATE when a_Request.payloadContentRateReq is { } rating:
                response.payloadContentRateResp = Rate(a_MaskedId, rating);
                break;
            case GameOperation.GAME_CONTENT_RATINGS when a_Request.payloadContentReviewReq is { } ratings:
                response.payloadContentReviewResp = ListRatings(ratings);
                break;
            case GameOperation.GAME_CONTENT_LIST when a_Request.payloadContentListReq is { } page:
                response.payloadContentListResp = ListItems(a_MaskedId, page);
                break;
            case GameOperation.GAME_CONTENT_FLAG when a_Request.payloadContentFlagReq is { } complaint:
                Flag(a_MaskedId, complaint);
                break;
            case GameOperation.GAME_CONTENT_DELETE when a_Request.payloadContentDeleteReq is { } deletion:
                DeleteItem(a_MaskedId, deletion.gameContentId ?? "");
                break;
            case GameOperation.FRIEND_SEARCH when a_Request.payloadFriendSearchReq is { } search:
                response.payloadFriendSearchResp = SearchFriends(search);
                break;
            case GameOperation.FRIEND_ADD when a_Request.payloadFriendAddReq is { } friend:
                AskForFriendship(a_MaskedId, friend);
                break;
            case GameOperation.FRIEND_REQUESTS when a_Request.payloadFriendRequestsReq is { } requests:
                response.payloadFriendRequestsResp = ListFriendships(a_MaskedId, requests.action);
                break;
            // The result of AnswerFriend is ignored, so answering a request that does not exist,
            // or one that is blocked, still reports success.
            case GameOperation.FRIEND_APPROVE when a_Request.payloadFriendApproveReq is { } answer:
                AnswerFriend(a_MaskedId, answer.userName, answer.action);
                break;
            // Uses the same actions as FRIEND_APPROVE, but APPROVE means something else: there it
            // accepts the other player's request, here it only marks the player's own accepted
            // request as seen.
            case GameOperation.FRIEND_UPDATE when a_Request.payloadFriendUpdateReq is { } change:
                ChangeFriendship(a_MaskedId, change.userName, change.action);
                break;
            case GameOperation.GAME_SUBMIT when a_Request.payloadGameSubmitReq is { } games:
                response.payloadGameSubmitResp = SaveGames(a_MaskedId, games);
                break;
            case GameOperation.GAME_LIST when a_Request.payloadGameListReq is { } list:
                response.payloadGameListResp = ListGames(a_MaskedId, list.status);
                break;
            case GameOperation.GAME_UPDATE when a_Request.payloadGameUpdateReq is { } game:
                response.payloadGameUpdateResp = GetGame(a_MaskedId, game.gameId);
                break;
            // Players are not matched here, so this always ends in a refusal instead of an empty
            // success, which would not tell the game that nobody was found.
            case GameOperation.GAME_FIND_MATCHED:
                throw new Refusal(GameErrors.NO_MATCH, "No other player is looking for a game.");
            case GameOperation.LEADERBOARD_SUBMIT when a_Request.payloadLeaderboardSubmitReq is { } scores:
                response.payloadLeaderboardSubmitResp = SaveScores(a_MaskedId, scores);
                break;
            case GameOperation.LEADERBOARD_LIST when a_Request.payloadLeaderboardListReq is { } boards:
                response.payloadLeaderboardListResp = ListScores(a_MaskedId, boards);
                break;
            // Unlike LEADERBOARD_SUBMIT, this adds to totals that belong to no player, so the
            // masked id is not passed on.
            case GameOperation.LEADERBOARD_GLOBAL_SUBMIT when a_Request.payloadLeaderboardGlobalSubmitReq is { } counts:
                response.payloadLeaderboardGlobalSubmitResp = AddToGlobalScores(counts);
                break;
            case GameOperation.LEADERBOARD_GLOBAL_LIST when a_Request.payloadLeaderboardGlobalListReq is { } counters:
                response.payloadLeaderboardGlobalListResp = ListTotals(counters);
                break;
        }
        return response;
    }

    /// <summary>
    /// Returns the masked id of the session if the password is the one used at login. An unknown
    /// user and a wrong password lead to the same refusal. The comparison takes the same time
    /// wherever the digests differ.
    /// </summary>
    string RequireSession(string a_UserId, string a_Password) =>
        m_Sessions.TryGetValue(a_UserId, out Session? session)
        && CryptographicOperations.FixedTimeEquals(session.PasswordDigest, Digest(a_Password))
            ? session.MaskedId
            : throw new Refusal(GameErrors.NO_ACTIVE_SESSION, "There is no active session.");

    /// <summary>
    /// Used both when a session is opened and when it is checked, so the two must keep using the
    /// same function. It has no salt and is held only in memory; the stored password hash comes
    /// from Accounts.Hash instead, and the two cannot be compared.
    /// </summary>
    static byte[] Digest(string a_Password) => SHA256.HashData(Encoding.UTF8.GetBytes(a_Password));
}
