/*
 * Delivers finished requests once per frame and keeps the state shared by the class. The transport
 * adds results to two lists, one for successes and one for errors; OnFrame empties them, calls the
 * callbacks and raises the events, then looks for timeouts. Timeouts found there are queued as
 * errors for the next frame. CountFailure watches the error codes and tells the session when the
 * connection seems lost.
 */
using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>
/// The game-server client. Each request is a static method that returns immediately. Its callback and the events are called on
/// the main thread in a later frame.
/// </summary>
public sealed partial class ServerManager : BehaviourSingletonPersistent<ServerManager>
{
    const int MAX_FAILED_MESSAGES = 3;

    static List<ServerResponse> s_ServerResponses = [];
    static List<ServerResponse> s_ServerResponseErrors = [];
    /// <summary>
    /// Changed only by CountFailure and by a reset.
    /// </summary>
    static int s_NumFailedMessages;
    static DateTime s_LastServerCallTime = Clock.LocalTime;

    public static event Action<ServerResponse>? OnServerResponse;
    public static event Action<ServerResponse>? OnServerResponseError;

    /// <summary>Set by the session manager.</summary>
    public static IGameSession? Session { get; set; }

    /// <summary>Time since the last successful response or blocking request.</summary>
    public static TimeSpan TimeSinceLastServerCall => Clock.LocalTime - s_LastServerCallTime;

    /// <summary>
    /// For a success the callback comes before the event, and for an error the event comes first.
    /// The server time is updated before either, so they run after the new time has been taken in.
    /// </summary>
    protected override void OnFrame()
    {
        if (s_ServerResponses.Count > 0)
            s_LastServerCallTime = Clock.LocalTime;
        // Swap the lists first, so that responses added by a callback are handled in the next frame.
        foreach (ServerResponse response in Interlocked.Exchange(ref s_ServerResponses, []))
        {
            UpdateServerTime(response.ServerTime);
            Call(response, true);
            OnServerResponse.Raise(response);
        }
        foreach (ServerResponse response in Interlocked.Exchange(ref s_ServerResponseErrors, []))
        {
            OnServerResponseError.Raise(response);
            Call(response, false);
            CountFailure(response.ErrorCode);
        }
        EndTimedOutRequests();
    }

    /// <summary>
    /// Catches whatever the callback throws. The list was already swapped out, so an exception
    /// escaping here would lose the responses still left in it.
    /// </summary>
    static void Call(ServerResponse a_Response, bool a_Success)
    {
        try
        {
            a_Response.m_ServerStateObject.m_Callback?.Invoke(a_Success, a_Response);
        }
        catch (Exception error)
        {
            Log.Caught(
                error,
                $"[{a_Response.m_ServerStateObject.m_Operation}] - Exception caught trying to fire callback for call [{a_Response}]\n\nException:\n{error}"
            );
        }
    }

    /// <summary>
    /// Three counted failures trigger the notice, and each further one shows it again. A socket
    /// exception leaves the count alone, so timeout, timeout, socket exception, timeout still
    /// reaches 3. Other codes set it back to 0.
    /// </summary>
    static void CountFailure(int a_Code)
    {
        switch (a_Code)
        {
            case SERVER_ERROR_CODE_TIMEOUT
            or SERVER_ERROR_CODE_SSLSTREAM_CONNECTION_ERROR
            or SERVER_ERROR_CODE_TCPCLIENT_CONNECTION_REFUSED
            or SERVER_ERROR_CODE_OBJECT_DISPOSED:
                if (++s_NumFailedMessages >= MAX_FAILED_MESSAGES)
                    Session?.ShowInternetConnectionLostNotification();
                break;
            case SERVER_ERROR_CODE_SOCKET_EXCEPTION:
                break;
            default:
                s_NumFailedMessages = 0;
                break;
        }
    }

    /// <summary>
    /// Gives local failures the shape of a server answer, so they take the same path as errors sent
    /// by the server.
    /// </summary>
    static ResponseHeader CreateErrorResponseHeader(int a_Code, string a_Message) =>
        new()
        {
            status = ResponseHeader.Status.ERROR,
            errors =
            {
                new Error { errorCode = a_Code, errorMessage = a_Message },
            },
        };

    /// <summary>
    /// Registers the reset of the static state. Clearing the in-progress list makes Receive drop
    /// answers to requests started before the reset.
    /// </summary>
    static ServerManager() =>
        Statics.OnReset(() =>
        {
            ResetStaticData();
            OnExcessiveTimeDifferenceDetectedE = null;
            s_SessionKey = null;
            m_CurrentUserID = "";
            m_CurrentPassword = "";
            s_ServerResponses = [];
            s_ServerResponseErrors = [];
            s_InProgressServerStateCalls.Clear();
            s_NumFailedMessages = 0;
            s_LastServerCallTime = Clock.LocalTime;
            OnServerResponse = null;
            OnServerResponseError = null;
            Session = null;
        });
}
