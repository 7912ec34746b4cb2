namespace Pobbles.Game;

/// <summary>One building as it is saved.</summary>
public sealed class SingleBuildingData(Era a_Age, string a_BuildingTypeID, int a_UniqueID)
{
    public Era Age { get; } = a_Age;
    public string BuildingTypeID { get; } = a_BuildingTypeID;

    /// <summary>Unique among buildings of the same type.</summary>
    public int UniqueID { get; } = a_UniqueID;

    public string EntityUniqueID { get; } = a_BuildingTypeID == "" ? "" : $"{a_BuildingTypeID}:{a_UniqueID}";

    /// <summary>The main grid node of the building's footprint.</summary>
    public Coordinate_Int GridCoordinate { get; set; } = new();

    public int CurrentLevel { get; set; } = 1;
    public float ProductionBonus { get; set; }

    /// <summary>Whether the building was destroyed in an invasion and has not been repaired yet.</summary>
    public bool Destroyed { get; set; }

    /// <summary>Takes the bonus, the place and the level from the live building.</summary>
    public void UpdateData(GameEntity_Building a_Building)
    {
        ProductionBonus = a_Building.PayoutModifier;
        GridCoordinate = a_Building.BuildingFootprint.MainGridNode?.Coordinates ?? GridCoordinate;
        CurrentLevel = a_Building.UpgradeComponent.CurrentLevel;
    }

    public string DataToString() => $"BuildingID: {EntityUniqueID}, Grid co-ords: [{GridCoordinate.x},{GridCoordinate.y}]";
}

/// <summary>A building that waits for the help of friends.</summary>
public sealed class SingleBuildingCollaborationData(string a_BuildingUniqueID)
{
    public string BuildingUniqueID { get; } = a_BuildingUniqueID;

    /// <summary>In server time.</summary>
    public DateTime LastRequestDateTime { get; set; }

    /// <summary>The friends who have sent help, without duplicates.</summary>
    public List<string> Collaborators { get; } = [];

    public bool HasCooldownExpired =>
        ServerManager.GetEstimatedServerTimeNow() - LastRequestDateTime
        > TimeSpan.FromMinutes(Constants.COLLABORATION_REQUEST_COOLDOWN_MINUTES);
}

/// <summary>The buildings on a player's islands, and their open requests for friends' help.</summary>
public sealed class BuildingData : BaseSerializedData
{
    const int FIRST_VERSION = 2;
    const int FIRST_VERSION_WITH_BONUS = 19;
    const int FIRST_VERSION_WITH_ERAS_AND_HELP = 20;
    const int FIRST_VERSION_WITH_DAMAGE = 38;

    /// <summary>By era and unique id, in the order in which they were built.</summary>
    public OrderedDictionary<Era, OrderedDictionary<string, SingleBuildingData>> m_BuildingsDataDict { get; } = [];

    /// <summary>By the building's unique id, for all eras together.</summary>
    public OrderedDictionary<string, SingleBuildingCollaborationData> m_BuildingCollaborationDataDict { get; } = [];

    public BuildingData(EngineSerializer? a_Reader, int a_Version)
    {
        if (a_Reader == null || a_Version < FIRST_VERSION)
            return;
        for (int left = a_Reader.DeserializeCount(); left > 0; left--)
            Add(ReadBuilding(a_Reader, a_Version));
        if (a_Version < FIRST_VERSION_WITH_ERAS_AND_HELP)
            return;
        for (int left = a_Reader.DeserializeCount(); left > 0; left--)
        {
            SingleBuildingCollaborationData help = new(a_Reader.DeserializeString())
            {
                LastRequestDateTime = a_Reader.DeserializeDateTime(),
            };
            for (int friends = a_Reader.DeserializeCount(); friends > 0; friends--)
                help.Collaborators.Add(a_Reader.DeserializeString());
            if (help.BuildingUniqueID != "")
                m_BuildingCollaborationDataDict.TryAdd(help.BuildingUniqueID, help);
        }
    }

    static SingleBuildingData ReadBuilding(EngineSerializer a_Reader, int a_Version)
    {
        Era age = EnumValidationHelper.ValidEras.GetValueOrDefault(a_Reader.DeserializeString());
        if (a_Version < FIRST_VERSION_WITH_ERAS_AND_HELP)
            age = Era.StoneAge;
        return new(age, a_Reader.DeserializeString(), a_Reader.DeserializeInt())
        {
            ProductionBonus = a_Version >= FIRST_VERSION_WITH_BONUS ? a_Reader.DeserializeFloat() : 0,
            GridCoordinate = new(a_Reader.DeserializeInt(), a_Reader.DeserializeInt()),
            CurrentLevel = a_Reader.DeserializeInt(),
            Destroyed = a_Version >= FIRST_VERSION_WITH_DAMAGE && a_Reader.DeserializeBool(),
        };
    }

    /// <summary>Returns false if the building has no type id or was already added.</summary>
    public bool Add(SingleBuildingData a_Building) =>
        a_Building.EntityUniqueID != ""
        && m_BuildingsDataDict.OfEra(a_Building.Age).TryAdd(a_Building.EntityUniqueID, a_Building);

    public override EngineSerializer GetEngineSerializer()
    {
        EngineSerializer writer = base.GetEngineSerializer();
        writer.Serialize(m_BuildingsDataDict.Values.Sum(a_Buildings => a_Buildings.Count));
        foreach (SingleBuildingData building in m_BuildingsDataDict.Values.SelectMany(a_Buildings => a_Buildings.Values))
        {
            writer.Serialize(building.Age.ToString());
            writer.Serialize(building.BuildingTypeID);
            writer.Serialize(building.UniqueID);
            writer.Serialize(building.ProductionBonus);
            writer.Serialize(building.GridCoordinate.x);
            writer.Serialize(building.GridCoordinate.y);
            writer.Serialize(building.CurrentLevel);
            writer.Serialize(building.Destroyed);
        }
        writer.Serialize(m_BuildingCollaborationDataDict.Count);
        foreach (SingleBuildingCollaborationData help in m_BuildingCollaborationDataDict.Values)
        {
            writer.Serialize(help.BuildingUniqueID);
            writer.Serialize(help.LastRequestDateTime);
            writer.Serialize(help.Collaborators.Count);
            foreach (string friend in help.Collaborators)
                writer.Serialize(friend);
        }
        return writer;
    }
}

public sealed partial class ServerSaveDataManager
{
    public BuildingData BuildingsData
    {
        get => Read(SaveDataType.Buildings, static (a_Reader, a_Version) => new BuildingData(a_Reader, a_Version));
        set => Store(SaveDataType.Buildings, value);
    }
}
