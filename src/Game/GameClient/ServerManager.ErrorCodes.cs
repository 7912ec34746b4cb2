/*
 * Names the result codes of game-server requests: 1 is success, and the rest are either sent by
 * the server or, from -992 to -999, made on the device when no answer came. Some numbers have two
 * names, so a code can only be interpreted together with the request that returned it.
 */
namespace Pobbles.Game;

public sealed partial class ServerManager
{
    public const int SERVER_ERROR_CODE_SUCCESS = 1;

    // From the server.
    public const int SERVER_ERROR_CODE_USER_NOT_FOUND = 5;
    public const int SERVER_ERROR_CODE_ACCOUNT_EXISTS = 10;
    public const int SERVER_ERROR_CODE_GAME_CONTENT_ID_NOT_FOUND = 20;
    public const int SERVER_ERROR_CODE_GAME_CONTENT_NOT_OWNER = 30;
    public const int SERVER_ERROR_CODE_EMAIL_ADDRESS_NOT_FOUND = 35;
    /// <summary>
    /// Equal to EMAIL_ADDRESS_NOT_FOUND, so one switch cannot have a case for both.
    /// </summary>
    public const int SERVER_ERROR_CODE_MATCHMAKING_NO_MATCH = 35;
    public const int SERVER_ERROR_CODE_MATCHMAKING_REFRESHING = 36;
    public const int SERVER_ERROR_CODE_GAME_CONTENT_DOESNT_EXIST = 70;
    public const int SERVER_ERROR_CODE_RATE_LIMIT = -8;
    public const int SERVER_ERROR_CODE_NO_ACTIVE_SESSION = -10;
    /// <summary>
    /// Equal to NO_ACTIVE_SESSION: after an email registration, -10 can mean a wrong password.
    /// </summary>
    public const int SERVER_ERROR_CODE_EMAIL_REGISTER_PASSWORD_INCORRECT = -10;
    public const int SERVER_ERROR_CODE_LOGGED_IN_ON_ANOTHER_DEVICE = -11;
    public const int SERVER_ERROR_CODE_UNKNOWN = -15;
    public const int SERVER_ERROR_CODE_VERSION_OUT_OF_DATE = -100;

    // Made here for answers that did not come.
    public const int SERVER_ERROR_CODE_SENDING_DATA = -992;
    public const int SERVER_ERROR_CODE_OBJECT_DISPOSED = -993;
    public const int SERVER_ERROR_CODE_SSLSTREAM_CONNECTION_ERROR = -994;
    public const int SERVER_ERROR_CODE_TCPCLIENT_CONNECTION_REFUSED = -995;
    public const int SERVER_ERROR_CODE_SOCKET_EXCEPTION = -996;
    public const int SERVER_ERROR_CODE_RECEIVE_EXCEPTION = -997;
    public const int SERVER_ERROR_CODE_NO_DATA_RECEIVED = -998;
    public const int SERVER_ERROR_CODE_TIMEOUT = -999;
}
