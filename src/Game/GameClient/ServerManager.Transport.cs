using System.Buffers.Binary;
using System.Net.Sockets;
using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>
/// How a request travels: one connection each, a 4-byte length before the request, a 3-byte length before the answer.
/// Sockets work elsewhere; everything that an answer causes happens on the main thread.
/// </summary>
public sealed partial class ServerManager
{
    const int MAX_NUM_RESENDS = 3;
    const int REQUEST_PREFIX = 4;
    const int RESPONSE_PREFIX = 3;

    static readonly List<ServerStateObject> s_InProgressServerStateCalls = [];

    static ServerStateObject SocketSendReceiveAsync(RequestHeader a_Header, Action<bool, ServerResponse>? a_Callback)
    {
        _ = Instance;
        ServerStateObject request = new(a_Header, Frame(a_Header), a_Callback);
        Connect(request);
        return request;
    }

    /// <summary>Holds the game until the answer is there, but no longer than the time given; none when there is no answer.</summary>
    static ServerResponse? SocketSendReceiveBlocking(RequestHeader a_Header, TimeSpan a_Patience)
    {
        ServerStateObject request = new(a_Header, Frame(a_Header), null);
        request.m_Exchange = Task.Run(() => Exchange(request));
        return WaitForAnswer(request, a_Patience);
    }

    /// <summary>
    /// The answer to a request that is under way, waited for here; none when it does not come in time. Either way the request
    /// is not sent again. Its callback is called later all the same.
    /// </summary>
    internal static ServerResponse? WaitForAnswer(ServerStateObject a_Request, TimeSpan a_Patience)
    {
        ResponseHeader? answer = a_Request.m_Exchange?.Wait(a_Patience) == true ? a_Request.m_Exchange.Result : null;
        a_Request.m_End.Cancel();
        return answer == null ? null : new ServerResponse(a_Request, answer);
    }

    static byte[] Frame(RequestHeader a_Header)
    {
        byte[] message = new ProtoBufSerializer().Serialize(a_Header);
        byte[] frame = new byte[REQUEST_PREFIX + message.Length];
        BinaryPrimitives.WriteInt32BigEndian(frame, message.Length);
        message.CopyTo(frame, REQUEST_PREFIX);
        return frame;
    }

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

    static void Resend(ServerStateObject a_Request)
    {
        a_Request.m_NumSendRetries++;
        Connect(a_Request);
    }

    /// <summary>The server's answer, or an error that tells how far the request came. Never throws.</summary>
    static async Task<ResponseHeader> Exchange(ServerStateObject a_Request)
    {
        CancellationToken end = a_Request.m_End.Token;
        int failure = SERVER_ERROR_CODE_SOCKET_EXCEPTION;
        try
        {
            using Socket socket = new(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
            await socket.ConnectAsync(Deployment.GameServer, Deployment.GameServerPort, end);
            failure = SERVER_ERROR_CODE_SENDING_DATA;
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

            byte[] message = new byte[prefix[0] << 16 | prefix[1] << 8 | prefix[2]];
            if (received == RESPONSE_PREFIX)
                received += await ReceiveWhole(a_Request, socket, message);
            // What was cut off at the end of a field could still be read, and a failure would look like success.
            if (received < RESPONSE_PREFIX + message.Length)
                throw new EndOfStreamException("The connection ended before the answer did.");
            ResponseHeader answer = new ProtoBufSerializer().Deserialize<ResponseHeader>(message);
            if (answer.status == 0)
                throw new InvalidDataException("The answer is empty.");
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

    /// <summary>Fills the buffer whatever the sizes in which the bytes arrive; fewer only when the connection ends.</summary>
    static async Task<int> ReceiveWhole(ServerStateObject a_Request, Socket a_Socket, byte[] a_Buffer)
    {
        int received = 0;
        while (received < a_Buffer.Length)
        {
            a_Request.BeginStep();
            int count = await a_Socket.ReceiveAsync(a_Buffer.AsMemory(received), a_Request.m_End.Token);
            if (count == 0)
                break;
            received += count;
        }
        return received;
    }

    static void Receive(ServerStateObject a_Request, ResponseHeader a_Answer)
    {
        if (!s_InProgressServerStateCalls.Remove(a_Request))
            return;
        ServerResponse response = new(a_Request, a_Answer);
        bool again = a_Request.m_NumSendRetries < MAX_NUM_RESENDS;
        if (response.Succeeded)
        {
            s_ServerResponses.Add(response);
        }
        else if (again && HasNoSession(response) && a_Request.m_Operation != RequestHeader.Operation.USER_LOGIN)
        {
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
        else if (
            again
            && response.ErrorCode == SERVER_ERROR_CODE_UNKNOWN
            && response.ErrorMessage?.Contains("two open Sessions") == true
        )
        {
            Log.Warning("Got two open sessions error - going to try resending this request now!");
            Resend(a_Request);
        }
        else
        {
            Log.Info($"The game server did not do what it was asked: {response}");
            s_ServerResponseErrors.Add(response);
        }
    }

    static bool HasNoSession(ServerResponse a_Response) =>
        a_Response.ErrorCode == SERVER_ERROR_CODE_NO_ACTIVE_SESSION
        && a_Response.ErrorMessage?.Contains("username or password is incorrect") != true;

    static void OnUserLoggedInForMessageResend(ServerStateObject a_Waiting, bool a_Success, ServerResponse a_Login)
    {
        if (a_Success)
            Resend(a_Waiting);
        // The login's error has been told to everybody; the one who waits has still to hear of it.
        else
            Call(new ServerResponse(a_Waiting, a_Login.m_Response), false);
    }

    static void EndTimedOutRequests()
    {
        for (int i = s_InProgressServerStateCalls.Count - 1; i >= 0; i--)
        {
            ServerStateObject request = s_InProgressServerStateCalls[i];
            if (!request.HasTimedOut)
                continue;
            s_InProgressServerStateCalls.RemoveAt(i);
            request.m_End.Cancel();
            s_ServerResponseErrors.Add(
                new ServerResponse(
                    request,
                    CreateErrorResponseHeader(SERVER_ERROR_CODE_TIMEOUT, "Server timed out when responding.")
                )
            );
        }
    }
}
