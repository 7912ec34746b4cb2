namespace Pobbles.Game;

public sealed partial class ServerSaveDataManager
{
    string? m_RemoteDataEncryptedScolaUserName;

    /// <summary>
    /// Loads a downloaded save. Returns false and changes nothing if it cannot be read; for the local player's save, this also
    /// shows a notice and logs out.
    /// </summary>
    public bool LoadFromGameContent(byte[]? a_Blob)
    {
        try
        {
            SetFullRawBytes(a_Blob);
            return true;
        }
        catch (ServerSaveDataManagerException error)
        {
            Log.Error(
                $"[{Owner.Name}] ServerSaveDataManager failed to load game data for the following reason: {error.Message}",
                this
            );
            Refuse("Game Data Loading Failed", "Tovrin Pobbles is out of date! Please update Tovrin Pobbles to continue.");
        }
        catch (InvalidDataException error)
        {
            Log.Error("Error loading Player Save data: " + error.Message, this);
            RefuseDamaged();
        }
        catch (Exception error)
        {
            // Report unexpected errors too, or the player would wait on the loading screen forever.
            Log.Caught(error, "Exception encountered while trying to load game. Error:\n\n" + error, this);
            Refuse("Error", "There is an error loading your saved game.");
        }
        return false;
    }

    public static string SaveFileName => LocalStorage.GetFullPath("_offlineSave.bin");
    public static string BackupSaveFileName => LocalStorage.GetFullPath("_offlineSave_BACKUP.bin");

    /// <summary>True while there is no blob, or only that of a new game.</summary>
    public bool DataIsNullOrEmpty => CloudSave.IsNewGame(m_LastBytesSaved);

    /// <summary>Loads the file at <see cref="SaveFileName"/>. A missing file loads as a new game.</summary>
    public bool LoadFromLocalStorage() => LoadFromGameContent(LocalStorage.ReadBytes(SaveFileName));

    public void LoadNewGame() => LoadFromGameContent(null);

    /// <summary>Loads the developer override save, if one is set, and disables saving.</summary>
    public bool LoadFromStaticBytes()
    {
        if (m_LocalPlayerOverrideBytes is not { Length: > 0 } bytes)
            return false;
        m_LocalPlayerOverrideBytes = null;
        DisableSavingPermanently();
        LoadFromGameContent(bytes);
        return true;
    }

    /// <summary>Loads another player's save. Returns false if it is corrupt, too new or owned by someone else.</summary>
    public bool LoadRemotePlayersData(byte[]? a_Blob, string a_ScolaUserName)
    {
        m_RemoteDataEncryptedScolaUserName = ScolaServerManager.Encrypt(a_ScolaUserName);
        return LoadFromGameContent(a_Blob);
    }

    void SetFullRawBytes(byte[]? a_Blob)
    {
        CloudSave save = CloudSave.Decode(a_Blob);
        if (!m_IsLocalStaticInstance && !CloudSave.IsNewGame(a_Blob))
            CheckOwner(save);
        m_Save = save;
        m_LastBytesSaved = a_Blob;
        m_Unsaved = null;
        FollowClock();
        RaiseDataLoaded();
    }

    // Skipped during the starting tutorial, whose friend's island has no matching owner.
    void CheckOwner(CloudSave a_Save)
    {
        bool isWrongOwner = a_Save.HasOwnerStamp && a_Save.OwnerStamp != m_RemoteDataEncryptedScolaUserName;
        if (isWrongOwner && ServerManager.Session?.IsStartingTutorialCompleted == true)
            throw new InvalidDataException("UserName mismatch in game data");
    }

    void RefuseDamaged() =>
        Refuse("Data Corruption Detected", "Data corruption was detected. To preserve player data, you will be logged out.");

    // An unreadable friend's save only fails the visit. It does not end the session.
    void Refuse(string a_Title, string a_Text)
    {
        if (!m_IsLocalStaticInstance)
            return;
        DisableSavingPermanently();
        ServerManager.Session?.ShowSaveNoticeAndLogOut(a_Title, a_Text);
    }
}
