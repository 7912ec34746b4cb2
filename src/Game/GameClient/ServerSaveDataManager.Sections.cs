namespace Pobbles.Game;

/// <summary>
/// Reads and stores the sections of the save. Each section's property is declared in the file of its record, as in
/// AccountData.cs. A section without a record keeps its bytes and is uploaded unchanged.
/// </summary>
public sealed partial class ServerSaveDataManager
{
    /// <summary>Far more than fits on an island. Each entry of a friend's save takes time to load.</summary>
    const int MAX_REMOTE_ENTRIES = 2000;

    CloudSave m_Save = new();

    /// <summary>The version of the save that was loaded; the present one for a new game.</summary>
    public int m_GlobalDataVersion => m_Save.Version;

    public int GetSaveVersionForDataType(SaveDataType a_Type) => m_Save.Versions[(int)a_Type];

    /// <summary>A new record each time: a change counts once the record is stored. A damaged section is shown as an empty one.</summary>
    T Read<T>(SaveDataType a_Type, Func<EngineSerializer?, int, T> a_Make)
        where T : BaseSerializedData
    {
        int version = GetSaveVersionForDataType(a_Type);
        if (m_Save.Sections[(int)a_Type] is not { Length: > 0 } bytes)
            return a_Make(null, version);
        try
        {
            EngineSerializer reader = new(bytes)
            {
                TimeShift = m_TimeShift,
                MaxEntries = m_IsLocalStaticInstance ? int.MaxValue : MAX_REMOTE_ENTRIES,
            };
            T record = a_Make(reader, version);
            if (reader.HasMovedTimes)
                Store(a_Type, record);
            return record;
        }
        catch (InvalidDataException error)
        {
            Log.Error($"[{Owner.Name}] The section {a_Type} of the save is damaged: {error.Message}", this);
            // In the player's own save the empty one must not replace what may still be rescued.
            if (!m_PermanentlyDisableSaving)
                RefuseDamaged();
            return a_Make(null, version);
        }
    }

    /// <summary>
    /// Keeps the record when it differs from what is there. While saving is switched off the change is kept all the same;
    /// it only travels later.
    /// </summary>
    void Store(SaveDataType a_Type, BaseSerializedData a_Record)
    {
        byte[] bytes = a_Record.GetEngineSerializer().ByteArray;
        if (HelperFunctions.IsSame(bytes, m_Save.Sections[(int)a_Type]))
            return;
        m_Save.Sections[(int)a_Type] = bytes;
        m_Save.Versions[(int)a_Type] = CloudSave.SERVER_SAVE_DATA_VERSION;
        m_LastDirtyTime = Clock.Real;
        NoteChange();
    }
}
