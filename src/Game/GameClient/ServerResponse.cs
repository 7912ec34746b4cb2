using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>The answer to a game-server request, or what the client made up for an answer that did not come.</summary>
public sealed class ServerResponse(ServerStateObject a_Request, ResponseHeader a_Response)
{
    public ServerStateObject m_ServerStateObject => a_Request;
    public ResponseHeader m_Response => a_Response;

    /// <summary>The first error's code; 1 when there is none.</summary>
    public int ErrorCode => Error?.errorCode ?? ServerManager.SERVER_ERROR_CODE_SUCCESS;
    public string? ErrorMessage => Error?.errorMessage;
    public bool Succeeded => Error == null;

    public ResponseHeader.Status Status => a_Response.status;
    public DateTime ServerTime => ServerManager.GetDateTimeFromServerTime(a_Response.currentTime);

    Error? Error => a_Response.errors.FirstOrDefault();

    public override string ToString() => $"{a_Request.m_Operation} -- Status [{Status}] | Error [{ErrorCode} - {ErrorMessage}]";
}
