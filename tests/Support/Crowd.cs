using System.Numerics;
using Pobbles.Game;

namespace Pobbles.Support;

/// <summary>Fills the island of the running game with buildings and creatures.</summary>
public static class Crowd
{
    /// <summary>Places finished buildings at random within a distance of the island's start, with gaps of all widths.</summary>
    public static void AddBuildings(int a_Count, float a_Spread)
    {
        string[] types =
        [
            .. BuildingsDatabase.Instance!.Data.Keys.Where(a_ID => a_ID.StartsWith($"Building.{SceneEraHelper.CurrentEra}.")),
        ];
        Vector3 start = Ground.Current!.Mark("Start").Position;
        for (int i = 0; i < a_Count; i++)
        {
            GameEntity_Building building = BuildingManager.SpawnBuilding(types[i % types.Length])!;
            Vector2 near = new(start.X + Chance.Between(-a_Spread, a_Spread), start.Z + Chance.Between(-5, a_Spread));
            building.AttachAt(BuildingGrid.Instance!.FindFreeNode(building.BuildingFootprint, near)!.Coordinates);
            int number = IDManager.Instance!.AcquireID(building.EntityTypeID);
            building.InitializeFromSerializedBuildingData(new(SceneEraHelper.CurrentEra, building.EntityTypeID, number));
        }
    }
}
