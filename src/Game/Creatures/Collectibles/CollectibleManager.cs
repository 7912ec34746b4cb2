using System.Numerics;

namespace Pobbles.Game;

/// <summary>Creates the pouches and tomes that lie on the island, and keeps them in the save until they are collected.</summary>
public sealed class CollectibleManager() : IslandManager<CollectibleManager>("Collectibles")
{
    readonly List<GameEntity_Collectible> m_ActiveCollectibleGameEntities = [];
    CollectibleData? m_CollectibleData;

    public IReadOnlyList<GameEntity_Collectible> ActiveCollectibleGameEntities => m_ActiveCollectibleGameEntities;

    /// <summary>The records of the scene's era. Null until the save has loaded.</summary>
    public List<SingleCollectibleData>? CollectibleData =>
        m_CollectibleData?.m_CollectiblesDataDict.OfEra(SceneEraHelper.CurrentEra);

    protected override void OnFirstFrame()
    {
        if (!InvasionManager.IsDoingInvasion)
            WhenLoaded(SpawnCollectiblesFromSerialisedData);
    }

    protected override void DoLoadData(ServerSaveDataManager a_Save) => m_CollectibleData = a_Save.CollectiblesData;

    public void SaveData()
    {
        if (m_CollectibleData != null)
            m_SSDM!.CollectiblesData = m_CollectibleData;
    }

    /// <summary>Returns null for any type but <see cref="CollectibleType.Currency"/>.</summary>
    /// <param name="a_AutoRegister">Whether to keep it in the save.</param>
    public GameEntity_CollectibleLoot? CreateLootInstance(
        CollectibleType a_Type,
        Vector3 a_Position,
        string a_Currency,
        int a_Amount,
        bool a_AutoRegister
    ) =>
        a_Type == CollectibleType.Currency
            ? SpawnLoot(new(SceneEraHelper.CurrentEra, a_Position, a_Currency, a_Amount), a_AutoRegister)
            : null;

    /// <summary>Returns null if the table has no such tome, or no model for it.</summary>
    /// <param name="a_AutoRegister">Whether to keep it in the save.</param>
    public GameEntity_CollectibleTome? CreateTomeInstance(string a_TomeID, Vector3 a_Position, bool a_AutoRegister) =>
        SpawnTome(new(SceneEraHelper.CurrentEra, a_Position, a_TomeID), a_AutoRegister);

    public bool RegisterCollectible(GameEntity_Collectible? a_Collectible)
    {
        if (a_Collectible?.SingleCollectibleData is not { } record || CollectibleData is not { } records)
            return false;
        if (records.Contains(record))
            return true;
        records.Add(record);
        m_ActiveCollectibleGameEntities.Add(a_Collectible);
        SaveData();
        return true;
    }

    public bool DeregisterCollectible(GameEntity_Collectible? a_Collectible)
    {
        if (a_Collectible?.SingleCollectibleData is not { } record || CollectibleData is not { } records)
            return false;
        records.Remove(record);
        m_ActiveCollectibleGameEntities.Remove(a_Collectible);
        SaveData();
        return true;
    }

    /// <summary>A record that cannot be spawned stays in the save.</summary>
    public void SpawnCollectiblesFromSerialisedData()
    {
        // Buildings drop their refunds while the scene loads, so some records have an entity already.
        IEnumerable<SingleCollectibleData?> spawned = m_ActiveCollectibleGameEntities.Select(a_Entity =>
            a_Entity.SingleCollectibleData
        );
        foreach (SingleCollectibleData record in CollectibleData!.Where(a_Record => !spawned.Contains(a_Record)))
        {
            if (SpawnCollectibleFromSerializedData(record) is { } collectible)
                m_ActiveCollectibleGameEntities.Add(collectible);
            else
                Log.Error($"[{Owner.Name}] Unable to spawn collectible of type [{record.CollectibleType}]");
        }
    }

    public GameEntity_Collectible? SpawnCollectibleFromSerializedData(SingleCollectibleData a_Record) =>
        a_Record switch
        {
            SingleCollectibleTomeData tome => SpawnTome(tome, false),
            SingleCollectibleLootData loot => SpawnLoot(loot, false),
            _ => null,
        };

    GameEntity_CollectibleLoot SpawnLoot(SingleCollectibleLootData a_Record, bool a_AutoRegister)
    {
        GameEntity_CollectibleLoot pouch = Templates.Make<GameEntity_CollectibleLoot>(Owner);
        pouch.Initialise(a_Record, a_AutoRegister);
        return pouch;
    }

    GameEntity_CollectibleTome? SpawnTome(SingleCollectibleTomeData a_Record, bool a_AutoRegister)
    {
        if (TomesDatabase.Instance!.GetData(a_Record.TomeID) is not { } row || row.m_Prefab == "")
            return null;
        GameEntity_CollectibleTome tome = Templates.Make<GameEntity_CollectibleTome>(Owner);
        tome.Initialise(a_Record, row, a_AutoRegister);
        return tome;
    }
}
