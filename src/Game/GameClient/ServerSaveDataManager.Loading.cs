namespace Pobbles.Game;

public sealed partial class ServerSaveDataManager
{
    string? m_RemoteDataEncryptedScolaUserName;

    /// <summary>
    /// Takes a downloaded save. When it cannot be read nothing changes: the player is told and logged out, and what the
    /// server has stays as it is.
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
            // Whoever waits for the island must hear that it does not come.
            Log.Error("Exception encountered while trying to load game. Error:\n\n" + error, this);
            Refuse("Error", "There is an error loading your saved game.");
        }
        return false;
    }

    public void LoadNewGame() => LoadFromGameContent(null);

    /// <summary>Loads the developers' save, if there is one. Nothing of it is ever uploaded.</summary>
    public bool LoadFromStaticBytes()
    {
        if (m_LocalPlayerOverrideBytes is not { Length: > 0 } bytes)
            return false;
        m_LocalPlayerOverrideBytes = null;
        DisableSavingPermanently();
        LoadFromGameContent(bytes);
        return true;
    }

    /// <summary>Takes the save of the player of that name. False when it is damaged, newer than the game or somebody else's.</summary>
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
        (m_Save, m_LastBytesSaved, m_Unsaved) = (save, a_Blob, null);
        TellThatDataIsLoaded();
    }

    // The friend of the starting tutorial has an island that fits anybody.
    void CheckOwner(CloudSave a_Save)
    {
        if (
            a_Save.NamesOwner
            && a_Save.OwnerStamp != m_RemoteDataEncryptedScolaUserName
            && ServerManager.Session?.IsStartingTutorialCompleted == true
        )
        {
            throw new InvalidDataException("UserName mismatch in game data");
        }
    }

    void RefuseDamaged() =>
        Refuse("Data Corruption Detected", "Data corruption was detected. To preserve player data, you will be logged out.");

    // A friend's save that cannot be read is the friend's trouble: the visit fails, the own island goes on.
    void Refuse(string a_Title, string a_Text)
    {
        if (!m_IsLocalStaticInstance)
            return;
        DisableSavingPermanently();
        ServerManager.Session?.ShowSaveNoticeAndLogOut(a_Title, a_Text);
    }
}
