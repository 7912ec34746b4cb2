/*
 * Builds the game server's content requests: creating, updating, uploading, deleting, flagging,
 * rating, fetching and listing items. The asynchronous methods hand Send an operation, an optional
 * callback and an action that puts the request into the header field for that operation. They
 * return the ServerStateObject from Send, and the outcome goes to the callback.
 * GameContentUploadBlocking instead builds its headers itself and waits for each answer, because
 * it has to finish before the application stops.
 */
using Pobbles.GameNet;
using static Pobbles.GameNet.RequestHeader;

namespace Pobbles.Game;

/// <summary>Requests for content items. A player's save is stored as the file of one such item.</summary>
public sealed partial class ServerManager
{
    /// <summary>
    /// Sends no content ID, and sets the create flag that tells this request from an update. It
    /// carries only the description of the item; files are sent with GameContentUpload.
    /// </summary>
    public static ServerStateObject GameContentCreate(
        string a_Title,
        string a_Description,
        string a_ContentType,
        string a_VideoUrl,
        Visibility a_Visibility,
        long a_Filter,
        Action<bool, ServerResponse>? a_Callback
    ) =>
        SubmitContent(
            new()
            {
                create = true,
                title = a_Title,
                description = a_Description,
                contentType = a_ContentType,
                videoUrl = a_VideoUrl,
                visibility = a_Visibility,
                filter = a_Filter,
            },
            a_Callback
        );

    /// <summary>
    /// Leaves the create flag unset and names an existing item. All the fields are sent, not only
    /// the changed ones, so pass the current values for those that should stay.
    /// </summary>
    public static ServerStateObject GameContentUpdate(
        string a_GameContentID,
        string a_Title,
        string a_Description,
        string a_ContentType,
        string a_VideoUrl,
        Visibility a_Visibility,
        long a_Filter,
        Action<bool, ServerResponse>? a_Callback
    ) =>
        SubmitContent(
            new()
            {
                gameContentId = a_GameContentID,
                title = a_Title,
                description = a_Description,
                contentType = a_ContentType,
                videoUrl = a_VideoUrl,
                visibility = a_Visibility,
                filter = a_Filter,
            },
            a_Callback
        );

    // Creating and updating use the same operation. The request's "create" flag distinguishes them.
    static ServerStateObject SubmitContent(ContentUpdateReq a_Request, Action<bool, ServerResponse>? a_Callback) =>
        Send(Operation.GAME_CONTENT_CREATE, a_Callback, a_Header => a_Header.payloadContentUpdateReq = a_Request);

    /// <summary>
    /// Shorthand for uploading only the main file. The other fields of the request keep their
    /// defaults.
    /// </summary>
    public static ServerStateObject GameContentUpload(
        string a_GameContentID,
        byte[] a_Content,
        Action<bool, ServerResponse>? a_Callback
    ) => GameContentUpload(new FileUploadReq { gameContentId = a_GameContentID, content = a_Content }, a_Callback);

    /// <summary>
    /// Takes a complete request, for callers that set more than the ID and the main file.
    /// </summary>
    public static ServerStateObject GameContentUpload(FileUploadReq a_Files, Action<bool, ServerResponse>? a_Callback) =>
        Send(Operation.GAME_CONTENT_UPLOAD, a_Callback, a_Header => a_Header.payloadFileUploadReq = a_Files);

    /// <summary>
    /// Uploads synchronously, for use when the application pauses or quits. Logs in again if the session has expired. Returns
    /// null on a timeout.
    /// </summary>
    public static ServerResponse? GameContentUploadBlocking(string a_GameContentID, byte[] a_Content, TimeSpan a_Timeout)
    {
        // Builds a new header for each attempt. The header is encrypted with the session key of
        // the moment, and the login between two attempts may bring a different key.
        ServerResponse? Upload()
        {
            RequestHeader header = BuildRequestHeader(Operation.GAME_CONTENT_UPLOAD);
            header.payloadFileUploadReq = new() { gameContentId = a_GameContentID, content = a_Content };
            return SocketSendReceiveBlocking(header, a_Timeout);
        }

        ServerResponse? answer = Upload();
        // Only a missing session is worth a second attempt. A timeout, a success or any other
        // error is returned as it is.
        if (answer == null || answer.Succeeded || !HasNoSession(answer))
            return answer;
        // The user ID and password travel in the encrypted header, so the login payload does not
        // contain them.
        RequestHeader login = BuildRequestHeader(Operation.USER_LOGIN);
        login.payloadUserLoginReq = new() { type = "R", timestamp = "" };
        // If the login fails or times out, the caller gets the first upload's error, not the
        // login's. The timeout applies to each exchange, and there can be three: with 5 seconds,
        // the call may block for about 15.
        return SocketSendReceiveBlocking(login, a_Timeout) is { Succeeded: true } ? Upload() : answer;
    }

    public static ServerStateObject GameContentDelete(string a_GameContentID, Action<bool, ServerResponse>? a_Callback) =>
        Send(
            Operation.GAME_CONTENT_DELETE,
            a_Callback,
            a_Header => a_Header.payloadContentDeleteReq = new() { gameContentId = a_GameContentID }
        );

    public static ServerStateObject GameContentFlag(
        string a_GameContentID,
        string a_Reason,
        Action<bool, ServerResponse>? a_Callback
    ) =>
        Send(
            Operation.GAME_CONTENT_FLAG,
            a_Callback,
            a_Header => a_Header.payloadContentFlagReq = new() { gameContentId = a_GameContentID, reason = a_Reason }
        );

    /// <summary>
    /// The rating is sent as given, without a range check here.
    /// </summary>
    public static ServerStateObject GameContentRate(
        string a_GameContentID,
        string a_Comment,
        int a_Rating,
        Action<bool, ServerResponse>? a_Callback
    ) =>
        Send(
            Operation.GAME_CONTENT_RATE,
            a_Callback,
            a_Header =>
                a_Header.payloadContentRateReq = new()
                {
                    gameContentId = a_GameContentID,
                    comment = a_Comment,
                    rating = a_Rating,
                }
        );

    /// <summary>
    /// Wraps the single ID in a list, so both overloads send the same kind of request.
    /// </summary>
    public static ServerStateObject GameContentGet(string a_GameContentID, Action<bool, ServerResponse>? a_Callback) =>
        GameContentGet([a_GameContentID], a_Callback);

    /// <summary>
    /// Fetches several items with one request. The IDs are enumerated when the action runs, not
    /// before Send is called, so the sequence must still be valid then.
    /// </summary>
    public static ServerStateObject GameContentGet(
        IEnumerable<string> a_GameContentIDs,
        Action<bool, ServerResponse>? a_Callback
    ) =>
        Send(
            Operation.GAME_CONTENT_GET,
            a_Callback,
            a_Header =>
            {
                // The payload is assigned first, and the IDs are then added to the list it already
                // holds. An empty sequence sends a request without IDs.
                a_Header.payloadContentGetReq = new();
                a_Header.payloadContentGetReq.gameContentId.AddRange(a_GameContentIDs);
            }
        );

    /// <summary>Lists items by creator, type or title, with the request's paging, order and filter.</summary>
    public static ServerStateObject GameContentList(ContentListReq a_Request, Action<bool, ServerResponse>? a_Callback) =>
        Send(Operation.GAME_CONTENT_LIST, a_Callback, a_Header => a_Header.payloadContentListReq = a_Request);

    /// <summary>
    /// Fetches one page of an item's ratings. The payload is the review request, although the
    /// operation is named after ratings. The page number and size are passed on unchanged.
    /// </summary>
    public static ServerStateObject GameContentRatings(
        string a_GameContentID,
        int a_PageNumber,
        int a_PageSize,
        Action<bool, ServerResponse>? a_Callback
    ) =>
        Send(
            Operation.GAME_CONTENT_RATINGS,
            a_Callback,
            a_Header =>
                a_Header.payloadContentReviewReq = new()
                {
                    gameContentId = a_GameContentID,
                    pageNumber = a_PageNumber,
                    pageSize = a_PageSize,
                }
        );

    /// <summary>Appends a timestamp to the URL, to bypass HTTP caches.</summary>
    public static string GetProperDownloadURL(string a_Url) => $"{a_Url}?p={Clock.LocalTime.ToBinary()}";

    /// <summary>True for the URL that the server sends for an item without a file, which ends in "null".</summary>
    public static bool IsMissingFileURL(string a_Url) => a_Url.EndsWith("/null", StringComparison.Ordinal) || a_Url == "null";
}
