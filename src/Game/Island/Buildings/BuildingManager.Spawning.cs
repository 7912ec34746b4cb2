namespace Pobbles.Game;

public sealed partial class BuildingManager
{
    /// <summary>Creates a building that is neither placed nor registered. Returns null for an unknown type.</summary>
    public static GameEntity_Building? SpawnBuilding(string a_TypeID) =>
        BuildingsDatabase.Instance?.GetData(a_TypeID)?.GetInstance();

    /// <summary>A record that cannot be spawned stays in the save, so that a later version of the game can still use it.</summary>
    public void SpawnBuildingsFromLoadedData()
    {
        // The manager may have gone with its scene while the save was loading.
        if (!this.IsAlive())
            return;
        SingleBuildingData[] records = [.. BuildingsData.Values];
        foreach (SingleBuildingData record in records)
            GameEntity_Building.PrepareModel(record.BuildingTypeID, record.CurrentLevel);

        // Displaced buildings come last, so that they do not take the saved place of another.
        List<SingleBuildingData> displaced = [];
        foreach (SingleBuildingData record in records)
        {
            if (Create(record) is not { } building)
                continue;
            if (building.AttachAt(record.GridCoordinate))
            {
                Initialise(building, record);
                continue;
            }
            building.Owner.DestroyNow();
            displaced.Add(record);
        }
        foreach (SingleBuildingData record in displaced)
            SpawnBuildingFromSerializedData(record);
        AnyBuildingConditionChanged();
    }

    /// <summary>If the saved place is taken or is not on the island, the building moves to the nearest free one.</summary>
    public bool SpawnBuildingFromSerializedData(SingleBuildingData a_Record)
    {
        if (Create(a_Record) is not { } building)
            return false;
        if (building.AttachAt(a_Record.GridCoordinate) || Relocate(building, a_Record))
            return Initialise(building, a_Record);
        building.Owner.DestroyNow();
        Log.Error(
            $"[{Owner.Name}] Failed to initialise building [{a_Record.EntityUniqueID}] from save data!\nData: {a_Record.DataToString()}"
        );
        return false;
    }

    GameEntity_Building? Create(SingleBuildingData a_Record)
    {
        GameEntity_Building? building = a_Record.UniqueID < 0 ? null : SpawnBuilding(a_Record.BuildingTypeID);
        if (building == null)
            Log.Error($"[{Owner.Name}] Failed to get building instance from buildings database! {a_Record.DataToString()}");
        return building;
    }

    bool Relocate(GameEntity_Building a_Building, SingleBuildingData a_Record)
    {
        BuildingGridNode? free = BuildingGrid.Instance!.FindFreeNode(
            a_Building.BuildingFootprint,
            IslandGrid.PlaceOf(a_Record.GridCoordinate)
        );
        if (free == null)
            return false;
        Log.Warning($"[{Owner.Name}] Moving a building whose place is not free. {a_Record.DataToString()}");
        return a_Building.AttachAt(free.Coordinates);
    }

    bool Initialise(GameEntity_Building a_Building, SingleBuildingData a_Record)
    {
        a_Building.InitializeFromSerializedBuildingData(a_Record);
        if (isBuildingTypeQuotaFull(a_Record.BuildingTypeID))
        {
            Refund(a_Building);
            return false;
        }
        RegisterBuilding(a_Building);
        return true;
    }

    static void Refund(GameEntity_Building a_Building)
    {
        int price = a_Building.CalculateRepurchasePrice();
        Log.Warning($"******Dropping {price} building refund at:{a_Building.Owner.Position}");
        string currency = SceneEraHelper.CurrentEra.Currency();
        CollectibleManager.Instance!.CreateLootInstance(
            CollectibleType.Currency,
            a_Building.Owner.Position,
            currency,
            price,
            true
        );
        a_Building.RemoveFromIsland();
    }
}
