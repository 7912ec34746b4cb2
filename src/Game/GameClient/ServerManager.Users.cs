/*
 * Builds account, profile, device and message requests and holds Send, which the friend, game and
 * leaderboard requests use too. Send creates the header for an operation, lets the caller's lambda
 * fill in the payload, and passes the header to the transport. The overloads for a single user or
 * extension wrap their argument in a list, so there is one place that builds each of those
 * payloads. The transport itself calls UserLogin when a request fails for lack of a session.
 */
using System.Text;
using Pobbles.GameNet;
using static Pobbles.GameNet.RequestHeader;

namespace Pobbles.Game;

/// <summary>
/// Sent as text: Offline becomes "O" and any other value "R".
/// </summary>
public enum UserLoginType
{
    Realtime,
    Offline,
}

/// <summary>Requests for accounts, profiles and profile extensions.</summary>
public sealed partial class ServerManager
{
    /// <summary>
    /// The five flags and the timestamp only fill the payload. No credentials are passed in, and
    /// the automatic login before a resend sets the flags to false with an empty timestamp, as it
    /// needs only the session.
    /// </summary>
    public static ServerStateObject UserLogin(
        bool a_FriendRequests,
        bool a_GameUpdates,
        bool a_Gifts,
        bool a_Messages,
        bool a_Teams,
        UserLoginType a_Type,
        string a_Timestamp,
        Action<bool, ServerResponse>? a_Callback
    ) =>
        Send(
            Operation.USER_LOGIN,
            a_Callback,
            a_Header =>
                a_Header.payloadUserLoginReq = new()
                {
                    type = a_Type == UserLoginType.Offline ? "O" : "R",
                    friendRequests = a_FriendRequests,
                    gameUpdates = a_GameUpdates,
                    gifts = a_Gifts,
                    messages = a_Messages,
                    teams = a_Teams,
                    timestamp = a_Timestamp,
                }
        );

    /// <summary>
    /// Takes no password; the screen name and email are the whole payload.
    /// </summary>
    public static ServerStateObject UserCreate(string a_ScreenName, string a_Email, Action<bool, ServerResponse>? a_Callback) =>
        Send(
            Operation.USER_CREATE,
            a_Callback,
            a_Header => a_Header.payloadUserCreateReq = new() { screenName = a_ScreenName, email = a_Email }
        );

    /// <summary>
    /// The three values are always put in the payload, so a caller changing one of them must decide
    /// what to pass for the other two.
    /// </summary>
    public static ServerStateObject UserUpdate(
        string a_ScreenName,
        string a_Email,
        string a_NewPassword,
        Action<bool, ServerResponse>? a_Callback
    ) =>
        Send(
            Operation.USER_UPDATE,
            a_Callback,
            a_Header =>
                a_Header.payloadUserUpdateReq = new()
                {
                    screenName = a_ScreenName,
                    email = a_Email,
                    newPassword = a_NewPassword,
                }
        );

    public static ServerStateObject UserGetProfile(
        string a_UserName,
        bool a_RetrieveExtended,
        Action<bool, ServerResponse>? a_Callback
    ) => UserGetProfile([a_UserName], a_RetrieveExtended, a_Callback);

    /// <summary>
    /// The extended-data flag applies to the whole list, so users who need different detail take
    /// separate calls.
    /// </summary>
    public static ServerStateObject UserGetProfile(
        IEnumerable<string> a_UserNames,
        bool a_RetrieveExtended,
        Action<bool, ServerResponse>? a_Callback
    ) =>
        Send(
            Operation.USER_GET_PROFILE,
            a_Callback,
            a_Header =>
            {
                a_Header.payloadUserProfileReq = new() { retrieveExtendedProfileData = a_RetrieveExtended };
                a_Header.payloadUserProfileReq.userName.AddRange(a_UserNames);
            }
        );

    /// <summary>
    /// Reads extensions by name and type; UserSetExtensions is the writing side and uses a
    /// different operation.
    /// </summary>
    public static ServerStateObject UserGetExtensions(string a_Name, string a_Type, Action<bool, ServerResponse>? a_Callback) =>
        Send(
            Operation.USER_PROFILE_EXTENDED_GET,
            a_Callback,
            a_Header => a_Header.payloadUserProfileExtReq = new() { name = a_Name, type = a_Type }
        );

    public static ServerStateObject UserSetExtensions(
        UserProfileExtension a_Extension,
        Action<bool, ServerResponse>? a_Callback
    ) => UserSetExtensions([a_Extension], a_Callback);

    /// <summary>
    /// Null entries are allowed and dropped: two extensions with a null between them send two
    /// entries, and a list of nulls still sends a request, with none.
    /// </summary>
    public static ServerStateObject UserSetExtensions(
        IEnumerable<UserProfileExtension?> a_Extensions,
        Action<bool, ServerResponse>? a_Callback
    ) =>
        Send(
            Operation.USER_PROFILE_EXTENDED_SUBMIT,
            a_Callback,
            a_Header =>
            {
                a_Header.payloadUserProfileExtSubmitReq = new();
                // OfType does the filtering, because it skips nulls as well as changing the
                // element type to a non-null one.
                a_Header.payloadUserProfileExtSubmitReq.preferences.AddRange(a_Extensions.OfType<UserProfileExtension>());
            }
        );

    /// <summary>
    /// The email and password are joined into one JSON object and encrypted as a whole, so neither
    /// appears as a payload field of its own.
    /// </summary>
    public static ServerStateObject UserRegisterEmail(string a_Email, string a_Password, Action<bool, ServerResponse>? a_Callback)
    {
        string account = MiniJSON.jsonEncode(new Dictionary<string, object?> { ["email"] = a_Email, ["password"] = a_Password })!;
        // Encoding.ASCII writes "?" for a character outside ASCII, so the JSON has to be plain
        // ASCII by this point. The second result of Encrypt is not needed here.
        return Send(
            Operation.USER_REGISTER_EMAIL,
            a_Callback,
            a_Header =>
                a_Header.payloadUserRegisterEmailReq = new() { encryptedData = Encrypt(Encoding.ASCII.GetBytes(account), out _) }
        );
    }

    /// <summary>
    /// Has nothing to fill in, but still assigns an empty payload object to go with the operation.
    /// </summary>
    public static ServerStateObject UserLogout(Action<bool, ServerResponse>? a_Callback) =>
        Send(Operation.USER_LOGOUT, a_Callback, a_Header => a_Header.payloadUserLogoutReq = new());

    public static ServerStateObject UserRename(string a_NewUserName, Action<bool, ServerResponse>? a_Callback) =>
        Send(
            Operation.USER_RENAME,
            a_Callback,
            a_Header => a_Header.payloadUserRenameReq = new() { newUserName = a_NewUserName }
        );

    /// <summary>
    /// Submits one platform per call. The same operation adds or removes it, depending on a_Delete.
    /// </summary>
    public static ServerStateObject UserPlatformSubmit(
        UserPlatform a_Platform,
        bool a_Delete,
        Action<bool, ServerResponse>? a_Callback
    ) =>
        Send(
            Operation.USER_PLATFORM_SUBMIT,
            a_Callback,
            a_Header => a_Header.payloadUserPlatformsSubmitReq = new() { platforms = { a_Platform }, delete = a_Delete }
        );

    public static ServerStateObject DeviceRegister(string a_Token, Action<bool, ServerResponse>? a_Callback) =>
        Send(Operation.REGISTER_DEVICE, a_Callback, a_Header => a_Header.payloadDeviceRegisterReq = new() { token = a_Token });

    /// <summary>
    /// a_LastUpdated is forwarded as text, without parsing.
    /// </summary>
    public static ServerStateObject MessageRequest(string a_LastUpdated, Action<bool, ServerResponse>? a_Callback) =>
        Send(
            Operation.APPLICATION_MSGS,
            a_Callback,
            a_Header => a_Header.payloadMessagesReq = new() { lastUpdated = a_LastUpdated }
        );

    /// <summary>
    /// The operation and the payload field set by the lambda must belong together, as nothing here
    /// checks it.
    /// </summary>
    static ServerStateObject Send(
        Operation a_Operation,
        Action<bool, ServerResponse>? a_Callback,
        Action<RequestHeader> a_SetPayload
    )
    {
        RequestHeader header = BuildRequestHeader(a_Operation);
        // Must come before the transport call, which serializes the header straight away. It runs
        // on the caller's thread, so an exception in the lambda reaches the caller and no request
        // is started.
        a_SetPayload(header);
        return SocketSendReceiveAsync(header, a_Callback);
    }
}
