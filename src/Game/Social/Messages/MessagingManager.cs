using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>
/// Exchanges game records with other players. Once a minute it sends the queued records or, if there are none, fetches the
/// player's active ones and passes each to the handler of its type.
/// </summary>
public sealed class MessagingManager : BehaviourSingleton<MessagingManager>
{
    public const float MESSAGE_QUEUE_CHECK_AND_SEND_TICK_IN_SECONDS = 60;

    /// <summary>Returns true if it has dealt with the record.</summary>
    public delegate bool GameDetailProcessCallback(GameDetail a_Record);

    readonly Dictionary<GameMessageType, GameDetailProcessCallback> m_GameDetailProcessCallbackDict = [];
    float m_SecondsSinceTick;

    /// <summary>While true, nothing is sent or fetched.</summary>
    public bool SuspendMessaging { get; set; }

    static MessageOutbox Outbox => MessageOutbox.Instance!;
    static bool IsLoggedIn => GameManager.Instance is { IsLoggedIn: true, IsBusy: false };

    protected override void OnFirstFrame() => ServerSaveDataManager.LocalPlayerInstance?.FireOnDataLoadedOrNow(OnDataLoaded);

    // What an earlier scene or session left in the queue is sent now. Sent while the window closes, it would get no response
    // and be sent twice.
    void OnDataLoaded()
    {
        if (GameManager.Instance is { IsLoggedIn: true } session)
        {
            Outbox.Restore(session.MyMaskedUserID);
            Outbox.Send();
        }
        Async_GetGameDetailsFromServer(null);
    }

    protected override void OnFrame()
    {
        m_SecondsSinceTick += Clock.Delta;
        if (m_SecondsSinceTick < MESSAGE_QUEUE_CHECK_AND_SEND_TICK_IN_SECONDS || !IsLoggedIn)
            return;
        m_SecondsSinceTick = 0;
        if (SuspendMessaging)
            Log.Info($"[{Owner.Name}] Message sending is currently suspended!");
        else if (Outbox.IsEmpty)
            Async_GetGameDetailsFromServer(null);
        else
            Outbox.Send();
    }

    /// <summary>Returns false if the type is invalid or already has a handler.</summary>
    public bool RegisterGameDetailProcessCallback(GameMessageType a_Type, GameDetailProcessCallback a_Handler) =>
        a_Type != GameMessageType.Invalid && m_GameDetailProcessCallbackDict.TryAdd(a_Type, a_Handler);

    /// <summary>The record leaves with the next send.</summary>
    public void QueueGameSubmitData(GameSubmitData a_Record) => Outbox.Add(a_Record);

    /// <summary>The callback is not called after a failure or while messaging is suspended.</summary>
    public void Async_SendQueuedGameSubmitDatasToServer(Action? a_OnComplete)
    {
        if (SuspendMessaging)
            return;
        if (!Outbox.IsEmpty)
            m_SecondsSinceTick = 0;
        Outbox.Send(() =>
        {
            if (this.IsAlive() && !SuspendMessaging)
                a_OnComplete?.Invoke();
        });
    }

    /// <summary>Does nothing while messaging is suspended, or on a visited island, where no record could be handled.</summary>
    public void Async_GetGameDetailsFromServer(Action? a_OnComplete, Action? a_OnFailed = null)
    {
        if (SuspendMessaging)
            return;
        if (!ServerSaveDataManager.IsInLocalPlayerInstance || GameManager.Instance is not { IsLoggedIn: true } session)
        {
            a_OnComplete?.Invoke();
            return;
        }
        ServerManager.GameList(session.MyMaskedUserID, GameListReq.GameListStatus.ACTIVE, true, true, "", OnResponse);

        void OnResponse(bool a_Success, ServerResponse a_Response)
        {
            if (!this.IsAlive() || !IsLoggedIn)
                return;
            if (!a_Success)
            {
                Log.Warning($"[MessagingManager] ServerManager.GameList response failed! Error:\n{a_Response.ErrorMessage}");
                a_OnFailed?.Invoke();
                return;
            }
            ProcessReceivedGameDetails(a_Response.m_Response.payloadGameListResp?.games ?? []);
            a_OnComplete?.Invoke();
        }
    }

    void ProcessReceivedGameDetails(List<GameDetail> a_Records)
    {
        int unprocessed = 0;
        foreach (GameDetail record in a_Records.Where(a_Record => !Outbox.HasAnswered(a_Record)))
        {
            GameDetailProcessCallback? handler = m_GameDetailProcessCallbackDict.GetValueOrDefault(record.GetGameMessageType());
            if (handler == null || !handler(record))
                unprocessed++;
        }
        if (unprocessed > 0)
        {
            Log.Warning(
                $"[{Owner.Name}] Unable to process [{unprocessed}] GameDetails received via ServerManager.GameList(). "
                    + "Discarding these GameDetails."
            );
        }
        if (a_Records.Count > 0 && !SuspendMessaging)
            Outbox.Send();
    }
}
