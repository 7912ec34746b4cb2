using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>One request on its way to the game server and back.</summary>
public sealed class ServerStateObject(RequestHeader a_Header, byte[] a_Frame, Action<bool, ServerResponse>? a_Callback)
{
    const float WAIT_TIME = 100;
    const float WAIT_TIME_UPLOAD = 60;

    double m_StartTime = Clock.Now;

    public RequestHeader.Operation m_Operation => a_Header.operation;

    /// <summary>Sent again unchanged when the request has to be repeated.</summary>
    internal byte[] m_BytesToSend => a_Frame;
    internal Action<bool, ServerResponse>? m_Callback => a_Callback;
    internal int m_NumSendRetries;
    internal CancellationTokenSource m_End = new();

    /// <summary>What the server answers to the present attempt.</summary>
    internal Task<ResponseHeader>? m_Exchange;

    /// <summary>Each step on the way has its own time, counted on the game's clock: it stands still while the game does.</summary>
    internal bool HasTimedOut =>
        Clock.Now
        >= Volatile.Read(ref m_StartTime)
            + (m_Operation == RequestHeader.Operation.GAME_CONTENT_UPLOAD ? WAIT_TIME_UPLOAD : WAIT_TIME);

    internal void BeginStep() => Volatile.Write(ref m_StartTime, Clock.Now);
}
