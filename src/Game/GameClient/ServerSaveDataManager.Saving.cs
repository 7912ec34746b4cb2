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

    /// <summary>What is on its way to the server, and as of when.</summary>
    sealed record Upload(byte[] Blob, double Time, ServerStateObject Request);

    /// <summary>The island as the server has confirmed it.</summary>
    byte[]? m_LastBytesSaved;
    Upload? m_Upload;
    bool m_SaveAgain;
    double m_LastDirtyTime = -1;
    double m_LastSaveTime = -1;
    double m_NextAttempt;
    int m_NumSaveRetries;
    bool m_DisableSaving;
    bool m_PermanentlyDisableSaving;

    public bool IsSavingDisabled => m_DisableSaving || m_PermanentlyDisableSaving;

    /// <summary>Whether an upload is under way.</summary>
    public bool IsSaving => m_Upload != null;

    /// <summary>Until saving is enabled again, changes are kept here and nothing is uploaded.</summary>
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
        if (a_Blocking) SaveBlocking(s_PatienceAtPause);
        else SaveBytesToServer();
    }

    /// <summary>The whole save as the server keeps it.</summary>
    public byte[] CreateFullRawBytes()
    {
        if (m_IsLocalStaticInstance) m_Save.OwnerStamp = ScolaServerManager.Encrypt(ScolaServerManager.GetCurrentUser()?.userName ?? "");
        return m_Save.Encode();
    }

    protected override void OnFrame()
    {
        if (!m_IsLocalStaticInstance || m_DisableSaving || m_Upload != null || m_LastDirtyTime < m_LastSaveTime) return;
        if (Clock.Real >= Math.Max(m_LastDirtyTime + WAIT_TIME_BEFORE_SAVING, m_NextAttempt)) SaveBytesToServer();
    }

    void SaveBytesToServer()
    {
        if (!CanSave(out string item)) return;
        m_SaveAgain = m_Upload != null;
        if (m_SaveAgain || !HasNews(out byte[] blob)) return;
        Log.Info($"!!!!SAVING GAME DATA TO SERVER!!!  lastDirtyTime:{m_LastDirtyTime}  lastSaveTime:{m_LastSaveTime}");
        m_Upload = new Upload(blob, Clock.Real, ServerManager.GameContentUpload(item, blob, OnGameContentUploaded));
    }

    /// <summary>While the program pauses or ends there may be no later frame, so the answers are waited for here.</summary>
    void SaveBlocking(TimeSpan a_Patience)
    {
        if (m_LastDirtyTime < m_LastSaveTime || !CanSave(out string item)) return;
        if (m_Upload is { } underWay)
        {
            // Two uploads could arrive in the wrong order, and the older island would stay.
            if (ServerManager.WaitForAnswer(underWay.Request, a_Patience) is not { } first) return;
            underWay.Request.m_End.Cancel();
            (m_Upload, m_SaveAgain) = (null, false);
            if (first.Succeeded) Confirm(underWay.Blob, underWay.Time);
        }
        if (!HasNews(out byte[] blob)) return;
        ServerResponse? answer = ServerManager.GameContentUploadBlocking(item, blob, a_Patience);
        if (answer is { Succeeded: true })
        {
            Confirm(blob, Clock.Real);
            return;
        }
        Log.Error($"The island could not be saved before the program paused or ended: {answer?.ToString() ?? "no answer in time"}", this);
        OnDataSaved.Raise(false);
    }

    void OnPaused(bool a_Paused)
    {
        if (a_Paused) SaveBlocking(s_PatienceAtPause);
    }

    void SaveBeforeTheEnd() => SaveBlocking(s_PatienceAtEnd);

    bool CanSave(out string a_Item)
    {
        a_Item = ServerManager.Session?.MyGameSaveGCID ?? "";
        if (m_PermanentlyDisableSaving || !HasReceivedServerData || !m_IsLocalStaticInstance || a_Item == "") return false;
        if (m_DisableSaving) Log.Error("SSDM: Trying to save server data but saving is disabled. Make sure you re-enable saving after you disable");
        return !m_DisableSaving;
    }

    /// <summary>Whether the island differs from what the server has confirmed.</summary>
    bool HasNews(out byte[] a_Blob)
    {
        a_Blob = CreateFullRawBytes();
        if (!HelperFunctions.IsSame(a_Blob, m_LastBytesSaved)) return true;
        m_LastSaveTime = Clock.Real;
        return false;
    }

    void Confirm(byte[] a_Blob, double a_Time)
    {
        // What changed since the blob was built is still to be saved.
        (m_LastBytesSaved, m_LastSaveTime, m_NumSaveRetries) = (a_Blob, a_Time, 0);
        OnDataSaved.Raise(true);
    }

    void OnGameContentUploaded(bool a_Success, ServerResponse a_Answer)
    {
        // The answer may come when another player has logged in, or when it was waited for already.
        if (!this.IsAlive() || m_Upload is not { } upload || upload.Request != a_Answer.m_ServerStateObject) return;
        m_Upload = null;
        if (a_Success)
        {
            Confirm(upload.Blob, upload.Time);
            if (m_SaveAgain) SaveBytesToServer();
        }
        else if (a_Answer.ErrorCode == ServerManager.SERVER_ERROR_CODE_LOGGED_IN_ON_ANOTHER_DEVICE)
        {
            // The island goes on there, and this one must not replace it.
            m_PermanentlyDisableSaving = true;
            ServerManager.Session?.ShowUserLoggedInOnOtherDeviceNotification();
        }
        else if (++m_NumSaveRetries < MAX_SAVE_ATTEMPTS)
        {
            Log.Error($"Error uploading data to the server! Error was [{a_Answer}]. Going to retry now...", this);
            SaveBytesToServer();
        }
        else
        {
            Log.Error("No internet connection found, giving up! Should show error message here and reload the game.", this);
            m_NextAttempt = Clock.Real + WAIT_TIME_BEFORE_SAVING;
            OnDataSaved.Raise(false);
        }
    }
}
