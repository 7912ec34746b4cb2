namespace Pobbles.Game;

/// <summary>
/// Uploading the save. At most one upload runs at a time, and changes count as saved only once the server confirms them.
/// </summary>
public sealed partial class ServerSaveDataManager
{
    public const float WAIT_TIME_BEFORE_SAVING = 5;

    const int MAX_SAVE_ATTEMPTS = 5;
    static readonly TimeSpan s_PauseSaveTimeout = TimeSpan.FromSeconds(5);
    static readonly TimeSpan s_QuitSaveTimeout = TimeSpan.FromSeconds(10);

    /// <summary>An encoded save, the ID of the item to upload it to, and the real time at which it was taken.</summary>
    sealed record Snapshot(string Item, byte[] Blob, double Time);

    sealed record Upload(Snapshot Island, ServerStateObject Request);

    /// <summary>The save that the server is known to have. Null from the start of an upload until one is confirmed.</summary>
    byte[]? m_LastBytesSaved;

    /// <summary>
    /// The latest snapshot, until the server has it. It is uploaded even if saving was since disabled temporarily.
    /// </summary>
    Snapshot? m_Unsaved;
    Upload? m_Upload;
    double m_LastDirtyTime = -1;
    double m_LastSaveTime = -1;
    double m_NextAttempt;
    int m_NumSaveRetries;
    bool m_DisableSaving;
    bool m_PermanentlyDisableSaving;

    public bool IsSavingDisabled => m_DisableSaving || m_PermanentlyDisableSaving;

    /// <summary>True while the server has not answered an upload.</summary>
    public bool IsUploading => m_Upload != null;

    /// <summary>True from a save until the server has confirmed it, including the waits between retries.</summary>
    public bool IsSaving => IsUploading || (m_Unsaved != null && !m_PermanentlyDisableSaving);

    /// <summary>Why the disk refuses the save, and what the family can do. Null once a save has arrived.</summary>
    public string? DiskFault { get; private set; }

    /// <summary>
    /// Keeps further changes in memory only, until saving is enabled again. Earlier ones are uploaded, even if the game is closed
    /// before that.
    /// </summary>
    public void DisableSavingTemporarily()
    {
        if (IsDirty && !m_DisableSaving)
            TakeSnapshot();
        m_DisableSaving = true;
        Log.Info("SSDM: DISABLED SAVING TEMPORARILY");
    }

    public void EnableSavingAndSaveImmediately()
    {
        Log.Info("SSDM: RE-ENABLE SAVING");
        m_DisableSaving = false;
        SaveBytesToServer();
    }

    /// <summary>Saves several changes as one, so that none is stored without the others. If saving is off, it stays off.</summary>
    public void SaveTogether(Action a_Changes)
    {
        if (IsSavingDisabled)
        {
            a_Changes();
            return;
        }
        m_DisableSaving = true;
        try
        {
            a_Changes();
        }
        finally
        {
            EnableSavingAndSaveImmediately();
        }
    }

    /// <summary>
    /// For changes that a server has already recorded its part of, such as a payment. They would be lost if the game ended before
    /// the next regular save. While saving is off, they wait until it is on again.
    /// </summary>
    public void SaveWithoutDelay()
    {
        if (!IsSavingDisabled)
            SaveImmediately(false);
    }

    public void DisableSavingPermanently()
    {
        m_PermanentlyDisableSaving = true;
        Log.Info("SSDM: DISABLED SAVING PERMANENTLY");
    }

    /// <summary>Uploads unsaved changes as soon as any upload in progress has finished.</summary>
    public void SaveImmediately(bool a_Blocking)
    {
        if (a_Blocking)
            SaveBlocking(s_PauseSaveTimeout);
        else
            SaveBytesToServer();
    }

    /// <summary>Encodes the whole save in the format stored on the server.</summary>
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
        if (m_PermanentlyDisableSaving || !HasReceivedServerData || !m_IsLocalStaticInstance)
            return;
        if (ServerManager.Session?.MyGameSaveGCID is not { Length: > 0 } item)
            return;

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

    /// <summary>
    /// Returns the snapshot to upload now, or null if there is none, the server has it or an upload is in progress.
    /// </summary>
    Snapshot? NextToSend()
    {
        if (m_Upload != null || m_PermanentlyDisableSaving || m_Unsaved is not { } island)
            return null;
        if (HelperFunctions.IsSame(island.Blob, m_LastBytesSaved))
        {
            m_Unsaved = null;
            m_LastSaveTime = island.Time;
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

    /// <summary>Saves synchronously, because there may be no further frame when the application pauses or quits.</summary>
    void SaveBlocking(TimeSpan a_Timeout)
    {
        // The window may close at any time, also while a story step holds its changes back.
        if (IsDirty && !m_DisableSaving)
            TakeSnapshot();
        if (m_Upload is { } underWay)
        {
            // Two uploads could arrive out of order, so wait for the first to finish or time out.
            ServerResponse? first = ServerManager.WaitForAnswer(underWay.Request, a_Timeout);
            m_Upload = null;
            HandleUploadResponse(underWay.Island, first);
        }
        if (NextToSend() is not { } island)
            return;
        ServerResponse? answer = ServerManager.GameContentUploadBlocking(island.Item, island.Blob, a_Timeout);
        if (HandleUploadResponse(island, answer))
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
            SaveBlocking(s_PauseSaveTimeout);
    }

    void SaveOnQuit() => SaveBlocking(s_QuitSaveTimeout);

    /// <summary>Handles an upload's response. Returns false if the upload should be retried.</summary>
    bool HandleUploadResponse(Snapshot a_Island, ServerResponse? a_Answer)
    {
        if (a_Answer is { Succeeded: true })
        {
            // Use the snapshot's time, so that later changes still count as unsaved.
            m_LastBytesSaved = a_Island.Blob;
            m_LastSaveTime = a_Island.Time;
            m_NumSaveRetries = 0;
            DiskFault = null;
            OnDataSaved.Raise(true);
            return true;
        }
        if (a_Answer?.ErrorCode == ServerManager.SERVER_ERROR_CODE_CANNOT_SAVE)
            DiskFault = a_Answer.ErrorMessage;
        if (a_Answer?.ErrorCode != ServerManager.SERVER_ERROR_CODE_LOGGED_IN_ON_ANOTHER_DEVICE)
            return false;
        // The player has continued on another device, whose save must not be overwritten.
        m_PermanentlyDisableSaving = true;
        ServerManager.Session?.ShowUserLoggedInOnOtherDeviceNotification();
        return true;
    }

    void OnGameContentUploaded(bool a_Success, ServerResponse a_Answer)
    {
        // Ignore a response that arrives after a restart, or that SaveBlocking has already handled.
        if (!this.IsAlive() || m_Upload is not { } upload || upload.Request != a_Answer.m_ServerStateObject)
            return;
        m_Upload = null;
        if (HandleUploadResponse(upload.Island, a_Answer))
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
            Log.Error($"The island could not be saved. The next attempt follows in {WAIT_TIME_BEFORE_SAVING} seconds.", this);
            m_NextAttempt = Clock.Real + WAIT_TIME_BEFORE_SAVING;
            OnDataSaved.Raise(false);
        }
    }
}
