using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>
/// The queue of outgoing game records. A record stays in the player's preferences until the server has taken it, so it survives
/// a log-out or a closed window. A record whose response never came is sent again.
/// </summary>
public sealed class MessageOutbox : BehaviourSingleton<MessageOutbox>
{
    /// <summary>After this many refusals in a row, records are sent singly to find the one that the server refuses.</summary>
    const int MAX_REFUSALS = 3;
    const string KEY_PREFIX = "Outbox_";

    /// <summary>The queued records and those that are being sent.</summary>
    readonly GameSubmitReq m_Unconfirmed = new();
    readonly List<GameSubmitData> m_QueuedGameSubmitDatas = [];
    readonly HashSet<(string? GameID, int Version)> m_Answered = [];
    int m_RequestsInProgress,
        m_Refusals;
    string? m_StoreKey;

    public bool IsEmpty => m_QueuedGameSubmitDatas.Count == 0;
    public bool IsSending => m_RequestsInProgress > 0;

    /// <summary>Queues the records that this player's last session could not send. Calls after the first do nothing.</summary>
    public void Restore(string a_MaskedUserID)
    {
        if (m_StoreKey != null)
            return;
        m_StoreKey = KEY_PREFIX + a_MaskedUserID;
        try
        {
            byte[] stored = Convert.FromBase64String(SecureValueStore.GetString(m_StoreKey));
            new ProtoBufSerializer().Deserialize<GameSubmitReq>(stored).games.ForEach(Add);
        }
        catch (Exception error) when (error is FormatException or ProtocolException)
        {
            Log.Warning($"[{Owner.Name}] The stored game records cannot be read: {error.Message}");
        }
    }

    void Store()
    {
        if (m_StoreKey == null)
            return;
        if (m_Unconfirmed.games.Count == 0)
            SecureValueStore.DeleteKey(m_StoreKey);
        else
            SecureValueStore.SetString(m_StoreKey, Convert.ToBase64String(new ProtoBufSerializer().Serialize(m_Unconfirmed)));
        LocalValueStore.Save();
    }

    void Forget(List<GameSubmitData> a_Records)
    {
        m_Unconfirmed.games.RemoveAll(a_Records.Contains);
        Store();
    }

    public void Add(GameSubmitData a_Record)
    {
        m_Unconfirmed.games.Add(a_Record);
        Store();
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
                Forget(sent);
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
                Forget(sent);
                m_Refusals = 0;
                return;
            }
            if (isRefused)
                m_Refusals++;
            m_QueuedGameSubmitDatas.AddRange(sent);
        }
    }
}
