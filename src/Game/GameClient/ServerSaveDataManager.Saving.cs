namespace Pobbles.Game;

/// <summary>
/// The island's way to the server. One upload is under way at most, and the island counts as saved only as far as the
/// server has confirmed it.
/// </summary>
public sealed partial class ServerSaveDataManager
{
    public const float WAIT_TIME_BEFORE_SAVING = 5;

    const int MAX_SAVE_ATTEMPTS = 5;
    static readonly TimeSpan s_PatienceAtPause = TimeSpan.FromSeconds(5);
    static readonly TimeSpan s_PatienceAtEnd = TimeSpan.FromSeconds(10);

    /// <summary>The island at a moment when it was to be saved, and the item that it belongs in.</summary>
    sealed record Snapshot(string Item, byte[] Blob, double Time);

    sealed record Upload(Snapshot Island, ServerStateObject Request);

    /// <summary>The island that the server is known to have. After an upload without an answer nobody knows.</summary>
    byte[]? m_LastBytesSaved;

    /// <summary>The newest snapshot, until the server has it. It is still owed when saving has been switched off since.</summary>
    Snapshot? m_Unsaved;
    Upload? m_Upload;
    double m_LastDirtyTime = -1;
    double m_LastSaveTime = -1;
    double m_NextAttempt;
    int m_NumSaveRetries;
    bool m_DisableSaving;
    bool m_PermanentlyDisableSaving;

    public bool IsSavingDisabled => m_DisableSaving || m_PermanentlyDisableSaving;

    /// <summary>Whether an upload is under way.</summary>
    public bool IsSaving => m_Upload != null;

    /// <summary>Until saving is enabled again, changes are kept here and none of them is uploaded.</summary>
    public void DisableSavingTemporarily()
    {
        m_DisableSaving = true;
        Log.Info("SSDM: DISABLED SAVING TEMPORARILY");
    }

    public void EnableSavingAndSaveImmediately()
    {
        Log.Info("SSDM: RE-ENABLE SAVING");
        m_DisableSaving = false;
        SaveBytesToServer();
    }

    public void DisableSavingPermanently()
    {
        m_PermanentlyDisableSaving = true;
        Log.Info("SSDM: DISABLED SAVING PERMANENTLY");
    }

    /// <summary>Uploads what the server does not have yet, as soon as the upload under way has ended.</summary>
    public void SaveImmediately(bool a_Blocking)
    {
        if (a_Blocking)
            SaveBlocking(s_PatienceAtPause);
        else
            SaveBytesToServer();
    }

    /// <summary>The whole save as the server keeps it.</summary>
    public byte[] CreateFullRawBytes()
    {
        if (m_IsLocalStaticInstance)
            m_Save.OwnerStamp = ScolaServerManager.Encrypt(ScolaServerManager.GetCurrentUser()?.userName ?? "");
        return m_Save.Encode();
    }

    protected override void OnFrame()
    {
        if (m_Upload != null || Clock.Real < m_NextAttempt)
            return;
        if (!m_DisableSaving && IsDirty && Clock.Real >= m_LastDirtyTime + WAIT_TIME_BEFORE_SAVING)
            TakeSnapshot();
        StartUpload();
    }

    bool IsDirty => m_LastDirtyTime >= m_LastSaveTime;

    void SaveBytesToServer()
    {
        TakeSnapshot();
        StartUpload();
    }

    void TakeSnapshot()
    {
        if (
            m_PermanentlyDisableSaving
            || !HasReceivedServerData
            || !m_IsLocalStaticInstance
            || ServerManager.Session?.MyGameSaveGCID is not { Length: > 0 } item
        )
        {
            return;
        }

        if (m_DisableSaving)
        {
            Log.Error(
                "SSDM: Trying to save server data but saving is disabled. Make sure you re-enable saving after you disable"
            );
        }
        else
        {
            m_Unsaved = new Snapshot(item, CreateFullRawBytes(), Clock.Real);
        }
    }

    /// <summary>The snapshot that has to go out now; none when the server has it already.</summary>
    Snapshot? NextToSend()
    {
        if (m_Upload != null || m_PermanentlyDisableSaving || m_Unsaved is not { } island)
            return null;
        if (HelperFunctions.IsSame(island.Blob, m_LastBytesSaved))
        {
            (m_Unsaved, m_LastSaveTime) = (null, island.Time);
            return null;
        }
        Log.Info($"!!!!SAVING GAME DATA TO SERVER!!!  lastDirtyTime:{m_LastDirtyTime}  lastSaveTime:{m_LastSaveTime}");
        m_LastBytesSaved = null;
        return island;
    }

    void StartUpload()
    {
        if (NextToSend() is { } island)
            m_Upload = new Upload(island, ServerManager.GameContentUpload(island.Item, island.Blob, OnGameContentUploaded));
    }

    /// <summary>While the program pauses or ends there may be no later frame, so the answers are waited for here.</summary>
    void SaveBlocking(TimeSpan a_Patience)
    {
        if (IsDirty)
            TakeSnapshot();
        if (m_Upload is { } underWay)
        {
            // Two uploads could arrive in the wrong order, so the first is answered or given up before the second begins.
            ServerResponse? first = ServerManager.WaitForAnswer(underWay.Request, a_Patience);
            m_Upload = null;
            Settle(underWay.Island, first);
        }
        if (NextToSend() is not { } island)
            return;
        ServerResponse? answer = ServerManager.GameContentUploadBlocking(island.Item, island.Blob, a_Patience);
        if (Settle(island, answer))
            return;
        Log.Error(
            $"The island could not be saved before the program paused or ended: {answer?.ToString() ?? "no answer in time"}",
            this
        );
        OnDataSaved.Raise(false);
    }

    void OnPaused(bool a_Paused)
    {
        if (a_Paused)
            SaveBlocking(s_PatienceAtPause);
    }

    void SaveBeforeTheEnd() => SaveBlocking(s_PatienceAtEnd);

    /// <summary>Takes the answer to an upload; false when the upload has to be tried again.</summary>
    bool Settle(Snapshot a_Island, ServerResponse? a_Answer)
    {
        if (a_Answer is { Succeeded: true })
        {
            // What changed since the snapshot was taken is still to be saved.
            (m_LastBytesSaved, m_LastSaveTime, m_NumSaveRetries) = (a_Island.Blob, a_Island.Time, 0);
            OnDataSaved.Raise(true);
            return true;
        }
        if (a_Answer?.ErrorCode != ServerManager.SERVER_ERROR_CODE_LOGGED_IN_ON_ANOTHER_DEVICE)
            return false;
        // The island goes on there, and this one must not replace it.
        m_PermanentlyDisableSaving = true;
        ServerManager.Session?.ShowUserLoggedInOnOtherDeviceNotification();
        return true;
    }

    void OnGameContentUploaded(bool a_Success, ServerResponse a_Answer)
    {
        // The answer may come when another player has logged in, or when it was waited for already.
        if (!this.IsAlive() || m_Upload is not { } upload || upload.Request != a_Answer.m_ServerStateObject)
            return;
        m_Upload = null;
        if (Settle(upload.Island, a_Answer))
        {
            StartUpload();
        }
        else if (++m_NumSaveRetries < MAX_SAVE_ATTEMPTS)
        {
            Log.Error($"Error uploading data to the server! Error was [{a_Answer}]. Going to retry now...", this);
            StartUpload();
        }
        else
        {
            Log.Error("No internet connection found, giving up! Should show error message here and reload the game.", this);
            m_NextAttempt = Clock.Real + WAIT_TIME_BEFORE_SAVING;
            OnDataSaved.Raise(false);
        }
    }
}
