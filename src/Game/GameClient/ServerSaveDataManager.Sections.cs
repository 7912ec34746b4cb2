namespace Pobbles.Game;

/// <summary>
/// The sections as records. A subsystem that brings a record adds its line here; until then the section's bytes stay as
/// they are and go out again with the save.
/// </summary>
public sealed partial class ServerSaveDataManager
{
    public AccountData AccountData
    {
        get => Read(SaveDataType.PlayerAccountData, static (a_Reader, a_Version) => new AccountData(a_Reader, a_Version));
        set => Store(SaveDataType.PlayerAccountData, value);
    }
    public EntityIDData EntityIDsData
    {
        get => Read(SaveDataType.EntityIDs, static (a_Reader, a_Version) => new EntityIDData(a_Reader, a_Version));
        set => Store(SaveDataType.EntityIDs, value);
    }

    public CurrencyData CurrencyData
    {
        get =>
            Read(
                SaveDataType.Currency,
                (a_Reader, a_Version) => new CurrencyData(a_Reader, a_Version, Manager<PlayerProgressManager>())
            );
        set => Store(SaveDataType.Currency, value);
    }
    public WaitTimeData WaitTimeData
    {
        get => Read(SaveDataType.WaitTimer, static (a_Reader, a_Version) => new WaitTimeData(a_Reader, a_Version));
        set => Store(SaveDataType.WaitTimer, value);
    }
    public PlayerProgressData PlayerProgressData
    {
        get => Read(SaveDataType.PlayerProgress, static (a_Reader, a_Version) => new PlayerProgressData(a_Reader, a_Version));
        set => Store(SaveDataType.PlayerProgress, value);
    }
    public UpgradeProgressData UpgradeProgressData
    {
        get => Read(SaveDataType.UpgradeProgress, static (a_Reader, _) => new UpgradeProgressData(a_Reader));
        set => Store(SaveDataType.UpgradeProgress, value);
    }
    public BuildingData BuildingsData
    {
        get => Read(SaveDataType.Buildings, static (a_Reader, a_Version) => new BuildingData(a_Reader, a_Version));
        set => Store(SaveDataType.Buildings, value);
    }
    public ObstacleData ObstaclesData
    {
        get => Read(SaveDataType.Obstacles, static (a_Reader, a_Version) => new ObstacleData(a_Reader, a_Version));
        set => Store(SaveDataType.Obstacles, value);
    }
    public FlimbosData FlimboData
    {
        get => Read(SaveDataType.Flimbos, static (a_Reader, a_Version) => new FlimbosData(a_Reader, a_Version));
        set => Store(SaveDataType.Flimbos, value);
    }
    public TomeData TomesData
    {
        get =>
            Read(
                SaveDataType.Tomes,
                (a_Reader, a_Version) =>
                    new TomeData(
                        a_Reader,
                        a_Version,
                        m_GlobalDataVersion,
                        m_IsLocalStaticInstance ? Manager<WaitTimeManager>() : null
                    )
            );
        set => Store(SaveDataType.Tomes, value);
    }
    public GameEventData GameEventsData
    {
        get => Read(SaveDataType.GameEvents, static (a_Reader, a_Version) => new GameEventData(a_Reader, a_Version));
        set => Store(SaveDataType.GameEvents, value);
    }
    public BadgeData BadgesData
    {
        get => Read(SaveDataType.Badges, static (a_Reader, _) => new BadgeData(a_Reader));
        set => Store(SaveDataType.Badges, value);
    }
    public CollectibleData CollectiblesData
    {
        get => Read(SaveDataType.Collectibles, static (a_Reader, a_Version) => new CollectibleData(a_Reader, a_Version));
        set => Store(SaveDataType.Collectibles, value);
    }
    public InvasionData InvasionData
    {
        get => Read(SaveDataType.Invasion, static (a_Reader, a_Version) => new InvasionData(a_Reader, a_Version));
        set => Store(SaveDataType.Invasion, value);
    }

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
            return a_Make(new EngineSerializer(bytes), version);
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
    }
}
