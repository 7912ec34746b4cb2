/*
 * Takes a request from framed bytes to a queued response. Connect lists the request, starts
 * Exchange on a worker and posts the answer to Receive, which queues the result for OnFrame,
 * resends the request or logs in first. Being in s_InProgressServerStateCalls decides who may
 * finish a request: Receive and EndTimedOutRequests both remove it before acting, so a late answer
 * is dropped. The blocking path uses neither the list nor the queues, and reads the result of its
 * task directly.
 */
using System.Buffers.Binary;
using System.Net.Sockets;
using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>
/// The transport: one TCP connection per request. A request has a 4-byte length prefix and a response a 3-byte one. Socket I/O
/// runs on worker threads; responses are handled on the main thread.
/// </summary>
public sealed partial class ServerManager
{
    /// <summary>
    /// Counts resends, not sends: a request goes out at most four times, whichever errors caused
    /// the repeats.
    /// </summary>
    const int MAX_NUM_RESENDS = 3;
    const int REQUEST_PREFIX = 4;
    const int RESPONSE_PREFIX = 3;

    /// <summary>
    /// Requests with an exchange under way. No lock guards the list, so it belongs to the main
    /// thread. A request waiting for a new login is not in it and cannot time out meanwhile.
    /// </summary>
    static readonly List<ServerStateObject> s_InProgressServerStateCalls = [];

    /// <summary>
    /// Touches Instance first so that the singleton exists, because its OnFrame is what delivers
    /// the response.
    /// </summary>
    static ServerStateObject SocketSendReceiveAsync(RequestHeader a_Header, Action<bool, ServerResponse>? a_Callback)
    {
        _ = Instance;
        ServerStateObject request = new(a_Header, Frame(a_Header), a_Callback);
        Connect(request);
        return request;
    }

    /// <summary>Sends a request and blocks until its response arrives. Returns null on a timeout.</summary>
    static ServerResponse? SocketSendReceiveBlocking(RequestHeader a_Header, TimeSpan a_Timeout)
    {
        ServerStateObject request = new(a_Header, Frame(a_Header), null);
        s_LastServerCallTime = Clock.LocalTime;
        request.m_Exchange = Task.Run(() => Exchange(request));
        return WaitForAnswer(request, a_Timeout);
    }

    /// <summary>
    /// Blocks until a pending request's response arrives, or returns null on a timeout. The request is never resent after this,
    /// but its callback is still called later.
    /// </summary>
    internal static ServerResponse? WaitForAnswer(ServerStateObject a_Request, TimeSpan a_Timeout)
    {
        // Exchange runs on a worker and does not need the blocked thread, so waiting here cannot
        // deadlock. A request without an exchange gives null at once.
        ResponseHeader? answer = a_Request.m_Exchange?.Wait(a_Timeout) == true ? a_Request.m_Exchange.Result : null;
        // Cancels even when the answer is there. The token stays cancelled, so a later Resend of
        // this request fails at ConnectAsync before any bytes go out.
        a_Request.m_Cancellation.Cancel();
        return answer == null ? null : new ServerResponse(a_Request, answer);
    }

    /// <summary>
    /// The prefix is big-endian and does not count itself: a 300-byte message gives 00 00 01 2C and
    /// a 304-byte frame.
    /// </summary>
    static byte[] Frame(RequestHeader a_Header)
    {
        byte[] message = new ProtoBufSerializer().Serialize(a_Header);
        byte[] frame = new byte[REQUEST_PREFIX + message.Length];
        BinaryPrimitives.WriteInt32BigEndian(frame, message.Length);
        message.CopyTo(frame, REQUEST_PREFIX);
        return frame;
    }

    /// <summary>
    /// Used for first sends and resends alike. The request is listed before its answer can be
    /// posted, since Receive ignores requests that are not listed.
    /// </summary>
    static void Connect(ServerStateObject a_Request)
    {
        a_Request.BeginStep();
        s_InProgressServerStateCalls.Add(a_Request);
        Task<ResponseHeader> exchange = a_Request.m_Exchange = Task.Run(() => Exchange(a_Request));
        MainThread.RunInBackground(async () =>
        {
            ResponseHeader answer = await exchange;
            MainThread.Post(() => Receive(a_Request, answer));
        });
    }

    /// <summary>
    /// Sends the same bytes again, so the header is not rebuilt after a new login.
    /// </summary>
    static void Resend(ServerStateObject a_Request)
    {
        a_Request.m_NumSendRetries++;
        Connect(a_Request);
    }

    /// <summary>Returns the server's response, or an error whose code identifies the step that failed. Never throws.</summary>
    static async Task<ResponseHeader> Exchange(ServerStateObject a_Request)
    {
        CancellationToken end = a_Request.m_Cancellation.Token;
        // Names the step in progress and is moved on before the next one starts, so the catch
        // block can tell connecting, sending and receiving apart.
        int failure = SERVER_ERROR_CODE_SOCKET_EXCEPTION;
        try
        {
            using Socket socket = new(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
            await socket.ConnectAsync(Deployment.GameServer, Deployment.GameServerPort, end);
            failure = SERVER_ERROR_CODE_SENDING_DATA;
            // SendAsync may accept only part of the data, so the loop continues from the first
            // unsent byte.
            for (int sent = 0; sent < a_Request.m_BytesToSend.Length; )
            {
                a_Request.BeginStep();
                sent += await socket.SendAsync(a_Request.m_BytesToSend.AsMemory(sent), end);
            }
            failure = SERVER_ERROR_CODE_RECEIVE_EXCEPTION;
            byte[] prefix = new byte[RESPONSE_PREFIX];
            int received = await ReceiveWhole(a_Request, socket, prefix);
            if (received == 0)
            {
                return CreateErrorResponseHeader(
                    SERVER_ERROR_CODE_NO_DATA_RECEIVED,
                    "Error receiving data from server - no data received."
                );
            }

            // The length is big-endian: 00 01 2C gives 300. After a cut-off prefix of one or two
            // bytes the body is not read, and the length check below throws.
            byte[] message = new byte[prefix[0] << 16 | prefix[1] << 8 | prefix[2]];
            if (received == RESPONSE_PREFIX)
                received += await ReceiveWhole(a_Request, socket, message);
            // A message truncated at a field boundary would still parse, and could turn a failure into a success.
            if (received < RESPONSE_PREFIX + message.Length)
                throw new EndOfStreamException("The connection closed before the response was complete.");
            ResponseHeader answer = new ProtoBufSerializer().Deserialize<ResponseHeader>(message);
            // A zero length passes the length check with 3 of 3 bytes and parses to a header
            // without a status, so it is turned into an error here.
            if (answer.status == 0)
                throw new InvalidDataException("The answer is empty.");
            // Runs on the worker before the answer is handed over, so it is done before a callback
            // sees the response.
            TakeSessionKey(answer);
            return answer;
        }
        catch (Exception error)
        {
            return CreateErrorResponseHeader(
                failure,
                failure switch
                {
                    SERVER_ERROR_CODE_SENDING_DATA => "Error receiving data!\n" + error.Message,
                    SERVER_ERROR_CODE_RECEIVE_EXCEPTION => "Error receiving data from server - Exception: " + error.Message,
                    _ => error.Message,
                }
            );
        }
    }

    /// <summary>Reads until the buffer is full or the connection closes. Returns the number of bytes read.</summary>
    static async Task<int> ReceiveWhole(ServerStateObject a_Request, Socket a_Socket, byte[] a_Buffer)
    {
        int received = 0;
        while (received < a_Buffer.Length)
        {
            a_Request.BeginStep();
            int count = await a_Socket.ReceiveAsync(a_Buffer.AsMemory(received), a_Request.m_Cancellation.Token);
            // Zero bytes from a non-empty read mean that the other side closed the connection.
            if (count == 0)
                break;
            received += count;
        }
        return received;
    }

    /// <summary>
    /// Runs on the main thread. The first check drops answers to requests that have timed out or
    /// were cleared by a reset.
    /// </summary>
    static void Receive(ServerStateObject a_Request, ResponseHeader a_Answer)
    {
        if (!s_InProgressServerStateCalls.Remove(a_Request))
            return;
        ServerResponse response = new(a_Request, a_Answer);
        bool canResend = a_Request.m_NumSendRetries < MAX_NUM_RESENDS;
        if (response.Succeeded)
        {
            // Only queued here; OnFrame calls the callback.
            s_ServerResponses.Add(response);
        }
        else if (canResend && HasNoSession(response) && a_Request.m_Operation != RequestHeader.Operation.USER_LOGIN)
        {
            // USER_LOGIN is excluded above because a login that fails for lack of a session would
            // otherwise start another login, and so on. The original request waits in this
            // callback.
            UserLogin(
                false,
                false,
                false,
                false,
                false,
                UserLoginType.Realtime,
                "",
                (a_Success, a_Login) => OnUserLoggedInForMessageResend(a_Request, a_Success, a_Login)
            );
        }
        else if (canResend && HasTwoOpenSessions(response))
        {
            Log.Warning("Got two open sessions error - going to try resending this request now!");
            Resend(a_Request);
        }
        else
        {
            Log.Info($"Game server request failed: {response}");
            s_ServerResponseErrors.Add(response);
        }
    }

    static bool HasTwoOpenSessions(ServerResponse a_Response) =>
        a_Response.ErrorCode == SERVER_ERROR_CODE_UNKNOWN && a_Response.ErrorMessage?.Contains("two open Sessions") == true;

    /// <summary>
    /// Wrong credentials can come with the same code, and logging in again with them would not
    /// help, so the message is checked too. A missing message counts as no session.
    /// </summary>
    static bool HasNoSession(ServerResponse a_Response) =>
        a_Response.ErrorCode == SERVER_ERROR_CODE_NO_ACTIVE_SESSION
        && a_Response.ErrorMessage?.Contains("username or password is incorrect") != true;

    /// <summary>
    /// Runs as the callback of the login. On failure the original caller gets the login's error,
    /// attached to its own request.
    /// </summary>
    static void OnUserLoggedInForMessageResend(ServerStateObject a_Waiting, bool a_Success, ServerResponse a_Login)
    {
        if (a_Success)
            Resend(a_Waiting);
        // The error event was already raised for the login, so only the original request's callback is left.
        else
            Call(new ServerResponse(a_Waiting, a_Login.m_Response), false);
    }

    static void EndTimedOutRequests()
    {
        // Goes backwards because RemoveAt shifts the later entries down.
        for (int i = s_InProgressServerStateCalls.Count - 1; i >= 0; i--)
        {
            ServerStateObject request = s_InProgressServerStateCalls[i];
            if (!request.HasTimedOut)
                continue;
            // Removed before cancelling, so the error that the cancelled exchange produces is
            // ignored by Receive and the caller hears only of the timeout.
            s_InProgressServerStateCalls.RemoveAt(i);
            request.m_Cancellation.Cancel();
            s_ServerResponseErrors.Add(
                new ServerResponse(
                    request,
                    CreateErrorResponseHeader(SERVER_ERROR_CODE_TIMEOUT, "Server timed out when responding.")
                )
            );
        }
    }
}
