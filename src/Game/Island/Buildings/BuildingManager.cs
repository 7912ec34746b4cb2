namespace Pobbles.Game;

/// <summary>The registry of the buildings on the shown island. It spawns them from the save and keeps the save in step.</summary>
public sealed partial class BuildingManager : BehaviourSingleton<BuildingManager>
{
    readonly List<GameEntity_Building> m_Buildings = [];
    ServerSaveDataManager? m_SSDM;
    BuildingData m_BuildingsData = new(null, CloudSave.SERVER_SAVE_DATA_VERSION);
    bool m_IsLoaded,
        m_IsSavePending;

    /// <summary>Raised when a building was placed, moved, sold, repaired or has reached a new level.</summary>
    public event Action? m_OnAnyBuildingConditionChangedE;

    /// <summary>The saved buildings of the scene's era, by unique id.</summary>
    public OrderedDictionary<string, SingleBuildingData> BuildingsData =>
        m_BuildingsData.m_BuildingsDataDict.OfEra(SceneEraHelper.CurrentEra);

    /// <summary>How often the record has been handed to the save.</summary>
    public int SaveCount { get; private set; }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (ServerSaveDataManager.CurrentPlayerInstance is { } save)
            SetServerSaveDataManager(save);
        else
            Log.Error("Cannot init Buildings manager. SSDM is null!");
    }

    protected override void OnFirstFrame()
    {
        m_SSDM?.FireOnDataLoadedOrNow(SpawnBuildingsFromLoadedData);
        if (ServerSaveDataManager.IsInLocalPlayerInstance && MessagingManager.Instance is { } messaging)
        {
            messaging.RegisterGameDetailProcessCallback(
                GameMessageType.CollaborativeBuildingRequest,
                GenerateGameNotificationForCollaborativeBuildEventFromGameDetail
            );
        }
    }

    protected override void OnLateFrame()
    {
        if (m_IsSavePending)
            SaveData();
    }

    public void SetServerSaveDataManager(ServerSaveDataManager a_Manager)
    {
        m_SSDM = a_Manager;
        ReloadData();
    }

    public void ReloadData() => m_SSDM.OrNone()?.FireOnDataLoadedOrNow(DoLoadData);

    void DoLoadData()
    {
        m_BuildingsData = m_SSDM!.BuildingsData;
        m_IsLoaded = true;
    }

    public void SaveData()
    {
        m_IsSavePending = false;
        if (!m_IsLoaded || !m_SSDM.IsAlive())
            return;
        foreach (GameEntity_Building building in m_Buildings)
            BuildingsData.GetValueOrDefault(building.EntityUniqueID)?.UpdateData(building);
        m_SSDM.BuildingsData = m_BuildingsData;
        SaveCount++;
    }

    /// <summary>Every finished timer makes every building report a change, so these are gathered into one save a frame.</summary>
    void RequestSave() => m_IsSavePending = true;

    public void RegisterBuilding(GameEntity_Building a_Building)
    {
        if (m_Buildings.Contains(a_Building))
            return;
        m_Buildings.Add(a_Building);
        a_Building.OnBuildingDataChangedE += RequestSave;
        if (!BuildingsData.ContainsKey(a_Building.EntityUniqueID))
        {
            SingleBuildingData record = new(SceneEraHelper.CurrentEra, a_Building.EntityTypeID, a_Building.UniqueID);
            record.UpdateData(a_Building);
            m_BuildingsData.Add(record);
        }
        RequestSave();
    }

    /// <summary>Also removes the building from the save.</summary>
    public void UnregisterBuilding(GameEntity_Building a_Building)
    {
        a_Building.OnBuildingDataChangedE -= RequestSave;
        m_Buildings.Remove(a_Building);
        CollaborationsData.Remove(a_Building.EntityUniqueID);
        BuildingsData.Remove(a_Building.EntityUniqueID);
        SaveData();
    }

    /// <summary>Clears the saved flag that an invasion has set.</summary>
    public void RepairBuilding(GameEntity_Building a_Building)
    {
        BuildingsData.GetValueOrDefault(a_Building.EntityUniqueID)?.Destroyed = false;
        SaveData();
    }

    public GameEntity_Building? GetBuilding(string a_UniqueID) =>
        m_Buildings.Find(a_Building => a_Building.EntityUniqueID == a_UniqueID);

    public IReadOnlyList<GameEntity_Building> GetAllInstantiatedBuildings() => m_Buildings;

    public List<GameEntity_Building> GetAllBuildingsOfType(string a_TypeID) =>
        m_Buildings.FindAll(a_Building => a_Building.EntityTypeID == a_TypeID);

    public int GetBuildingTypeCount(string a_TypeID) => m_Buildings.Count(a_Building => a_Building.EntityTypeID == a_TypeID);

    /// <summary>The buildings that touch this one at a side or a corner.</summary>
    public List<GameEntity_Building> GetAllAdjacentBuildings(GameEntity_Building a_Building)
    {
        BuildingFootprint footprint = a_Building.BuildingFootprint;
        BuildingGrid.Instance!.GetNodesListInRegion(footprint, footprint.MainGridNode, out List<BuildingGridNode> nodes, 1);
        return
        [
            .. nodes.Select(a_Node => a_Node.OccupantFootprint?.GameEntity).OfType<GameEntity_Building>().Except([a_Building]),
        ];
    }

    /// <summary>Never full on a visited island.</summary>
    public bool isBuildingTypeQuotaFull(string a_TypeID)
    {
        if (!ServerSaveDataManager.IsInLocalPlayerInstance)
            return false;
        int quota = BuildingsDatabase.Instance?.GetData(a_TypeID)?.Quota ?? -1;
        return quota >= 0 && GetBuildingTypeCount(a_TypeID) >= quota;
    }

    public void AnyBuildingConditionChanged()
    {
        Ground.Current!.HidePlantsUnder([.. m_Buildings.Select(a_Building => a_Building.GroundCovered)]);
        foreach (GameEntity_Building building in m_Buildings)
            building.CalculatePayoutBonusModifier();
        RequestSave();
        m_OnAnyBuildingConditionChangedE.Raise();
    }
}
