namespace Pobbles.Game;

/// <summary>Puts the obstacles that have not been cleared on the island, and keeps the cleared ones in the save.</summary>
public sealed class ObstaclesManager() : IslandManager<ObstaclesManager>("Obstacles")
{
    public const string CLEARED_EVENT_PREFIX = "EventID.ObstacleCleared.";

    readonly Dictionary<string, GameEntity_Obstacle> m_RegisteredObstacles = [];
    ObstacleData? m_ObstacleData;

    /// <summary>Raised with the obstacle's id.</summary>
    public event Action<string>? m_OnAnyObstacleCleared;

    /// <summary>The ids of the cleared obstacles. Null until the save has loaded.</summary>
    public HashSet<string>? ObstaclesData
    {
        get
        {
            if (m_ObstacleData == null)
                Log.Error("OBSTACLES MANAGER: Obstacles data is null!");
            return m_ObstacleData?.m_ObstacleDataDict;
        }
    }

    /// <summary>The name of the building that unlocks clearing in the scene's era; empty if clearing is never locked.</summary>
    public static string RequiredBuildingName =>
        SceneEraHelper.CurrentEra switch
        {
            Era.StoneAge => "Workshop",
            Era.BronzeAge => "Library",
            _ => "",
        };

    protected override void OnFirstFrame() => WhenLoaded(Start);

    protected override void DoLoadData(ServerSaveDataManager a_Save) => m_ObstacleData = a_Save.ObstaclesData;

    /// <summary>Returns false if the obstacle was cleared before or is not in the table.</summary>
    public bool RegisterClearedObstacle(string a_ObstacleID)
    {
        if (ObstaclesDatabase.Instance!.GetData(a_ObstacleID) == null || ObstaclesData?.Add(a_ObstacleID) != true)
            return false;
        m_SSDM!.ObstaclesData = m_ObstacleData!;
        Log.Info($"[{Owner.Name}] Obstacle with ID [{a_ObstacleID}] has been cleared! Informing subscribers...");
        m_OnAnyObstacleCleared.Raise(a_ObstacleID);
        return true;
    }

    public bool IsObstacleCleared(string a_ObstacleID) => ObstaclesData?.Contains(a_ObstacleID) == true;

    public bool IsObstacleClearingUnlocked()
    {
        string built = $"EventID.{SceneEraHelper.CurrentEra}.BuildingConstructed.{RequiredBuildingName}.1";
        return RequiredBuildingName == "" || GameEventManager.LocalPlayerInstance!.IsEventRecorded(built);
    }

    public void RegisterActiveObstacle(GameEntity_Obstacle a_Obstacle) =>
        m_RegisteredObstacles[a_Obstacle.ObstacleID] = a_Obstacle;

    public void UnRegisterActiveObstacle(string a_ObstacleID) => m_RegisteredObstacles.Remove(a_ObstacleID);

    public GameEntity_Obstacle? GetActiveObstacleEntity(string a_ObstacleID) =>
        m_RegisteredObstacles.GetValueOrDefault(a_ObstacleID).OrNone();

    public List<GameEntity_Obstacle> GetAllObstacles() => [.. m_RegisteredObstacles.Values];

    void Start()
    {
        if (m_ObstacleData!.AgeSpecificTrackingConversionRequired && ServerSaveDataManager.IsInLocalPlayerInstance)
            RebuildClearedCounts();
        foreach (ObstacleSite site in Ground.Current!.Island!.Obstacles.Where(a_Site => !IsObstacleCleared(a_Site.ID)))
            Spawn(site);
    }

    void Spawn(ObstacleSite a_Site)
    {
        if (ObstaclesDatabase.Instance!.GetData(a_Site.ID) is not { } row)
        {
            Log.Error($"[{Owner.Name}] The table has no obstacle [{a_Site.ID}].");
            return;
        }
        GameEntity_Obstacle obstacle = Templates.Make<GameEntity_Obstacle>(Owner);
        if (obstacle.Initialise(a_Site, row))
        {
            RegisterActiveObstacle(obstacle);
            return;
        }
        Log.Warning($"[{Owner.Name}] Leaving out the obstacle [{a_Site.ID}], because its place is not free.");
        obstacle.Owner.DestroyNow();
    }

    /// <summary>Older saves counted the cleared obstacles of all eras in one game event, which is no longer read.</summary>
    void RebuildClearedCounts()
    {
        foreach (Era era in PlayerProgressManager.LocalPlayerInstance!.GetUnlockedAges())
        {
            // The ids of the Dynasty Age begin with "Dynasty.".
            string prefix = era.ToString().Replace("Age", "");
            int count = ObstaclesDatabase.Instance!.FindAllWithID(prefix, true).Count(IsObstacleCleared);
            if (count > 0)
                GameEventManager.LocalPlayerInstance!.SetGameEventValue(CLEARED_EVENT_PREFIX + era, count);
        }
        m_SSDM!.ObstaclesData = m_ObstacleData!;
    }
}
