using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>The queue of outgoing game records. It lives as long as the session, so a change of scene loses no record.</summary>
public sealed class MessageOutbox : BehaviourSingleton<MessageOutbox>
{
    /// <summary>After this many refusals in a row, records are sent singly to find the one that the server refuses.</summary>
    const int MAX_REFUSALS = 3;

    readonly List<GameSubmitData> m_QueuedGameSubmitDatas = [];
    readonly HashSet<(string? GameID, int Version)> m_Answered = [];
    int m_RequestsInProgress,
        m_Refusals;

    public bool IsEmpty => m_QueuedGameSubmitDatas.Count == 0;
    public bool IsSending => m_RequestsInProgress > 0;

    public void Add(GameSubmitData a_Record)
    {
        m_QueuedGameSubmitDatas.Add(a_Record);
        if (!string.IsNullOrEmpty(a_Record.gameId))
            m_Answered.Add((a_Record.gameId, a_Record.version));
    }

    /// <summary>Whether an answer to this version of the record has been queued, even if the server does not have it yet.</summary>
    public bool HasAnswered(GameDetail a_Record) => m_Answered.Contains((a_Record.gameId, a_Record.version));

    /// <summary>Sends the queue. After a failure the records are queued again and the callback is not called.</summary>
    public void Send(Action? a_OnComplete = null)
    {
        if (IsEmpty)
        {
            a_OnComplete?.Invoke();
            return;
        }
        bool singly = m_Refusals >= MAX_REFUSALS;
        List<GameSubmitData> sent = m_QueuedGameSubmitDatas[..(singly ? 1 : m_QueuedGameSubmitDatas.Count)];
        m_QueuedGameSubmitDatas.RemoveRange(0, sent.Count);
        m_RequestsInProgress++;
        ServerManager.GameSubmit(sent, OnResponse);

        void OnResponse(bool a_Success, ServerResponse a_Response)
        {
            m_RequestsInProgress--;
            if (!this.IsAlive())
                return;
            if (a_Success)
            {
                if (IsEmpty)
                    m_Refusals = 0;
                a_OnComplete?.Invoke();
                return;
            }
            Log.Warning($"[{Owner.Name}] ServerManager.GameSubmit response failed! Error:\n{a_Response.ErrorMessage}");
            // Negative codes are faults of the network, the session or the server, and say nothing about the record.
            bool isRefused = a_Response.ErrorCode > 0;
            if (isRefused && singly)
            {
                m_Refusals = 0;
                return;
            }
            if (isRefused)
                m_Refusals++;
            m_QueuedGameSubmitDatas.AddRange(sent);
        }
    }
}
