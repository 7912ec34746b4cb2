using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>The state of one pending game-server request.</summary>
public sealed class ServerStateObject(RequestHeader a_Header, byte[] a_Frame, Action<bool, ServerResponse>? a_Callback)
{
    const float WAIT_TIME = 100;
    const float WAIT_TIME_UPLOAD = 60;

    double m_StartTime = Clock.Now;

    public RequestHeader.Operation m_Operation => a_Header.operation;

    /// <summary>The framed request. A retry sends the same bytes.</summary>
    internal byte[] m_BytesToSend => a_Frame;
    internal Action<bool, ServerResponse>? m_Callback => a_Callback;
    internal int m_NumSendRetries;
    internal CancellationTokenSource m_Cancellation = new();

    /// <summary>The task that yields the response to the current attempt.</summary>
    internal Task<ResponseHeader>? m_Exchange;

    /// <summary>
    /// The timeout restarts with each step (connect, send, receive). It uses game time, which stops while paused.
    /// </summary>
    internal bool HasTimedOut => Clock.Now >= Volatile.Read(ref m_StartTime) + TimeoutSeconds;

    float TimeoutSeconds => m_Operation == RequestHeader.Operation.GAME_CONTENT_UPLOAD ? WAIT_TIME_UPLOAD : WAIT_TIME;

    internal void BeginStep() => Volatile.Write(ref m_StartTime, Clock.Now);
}
