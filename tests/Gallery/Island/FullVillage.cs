/*
 * Clears the island of obstacles, places one of each listed building near the middle of the view,
 * and pictures the whole set once per level. BuildingsOf picks the data for an era and Place turns
 * each entry into a building on the grid. The buildings stay where they are between pictures; only
 * their models are swapped.
 */
using System.Numerics;
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The real game with every building of an era on the island, pictured at each level. Choose the era with --era.</summary>
sealed class FullVillage : GameExhibit
{
    const int MAX_LEVEL = 3;
    const float ZOOM = 118;

    /// <summary>Free grid nodes around a building, so that it does not hide the one behind.</summary>
    static readonly Coordinate_Int s_Margin = new(3, 4);

    /// <summary>All buildings of the era but the towers.</summary>
    public static IEnumerable<DBData_Building> BuildingsOf(Era a_Era)
    {
        // The result is lazy, so the database is queried when the caller enumerates it. A category
        // for which the era has no list counts as empty.
        BuildingsDatabase table = BuildingsDatabase.Instance!;
        BuildingCategory[] categories = [BuildingCategory.Standard, BuildingCategory.Special, BuildingCategory.Decoration];
        return categories
            .SelectMany(a_Category => table.GetBuildingTypeList(a_Era, a_Category) ?? [])
            .Select(a_TypeID => table.GetData(a_TypeID)!);
    }

    protected override void Run()
    {
        // ToList takes a snapshot, because the loop destroys the objects it walks over.
        foreach (GameEntity_Obstacle obstacle in Scenes.FindAll<GameEntity_Obstacle>().ToList())
        {
            obstacle.Get<BuildingFootprint>()?.DetachFromGrid();
            obstacle.Owner.DestroyNow();
        }

        CameraController camera = Scenes.Find<CameraController>()!;
        Vector3 middle = new(2, camera.PivotCurrentPosition.Y, 0);
        camera.SetCurrentState(new(middle, camera.CurrentRotation, camera.CurrentTilt, ZOOM));
        // The spread runs Place for each building right here, so the whole village stands before
        // the first level is pictured.
        List<GameEntity_Building> village =
        [
            .. BuildingsOf(SceneEraHelper.CurrentEra).Select(a_Data => Place(a_Data, middle - new Vector3(0, 0, 5))),
        ];
        for (int level = 1; level <= MAX_LEVEL; level++)
        {
            foreach (GameEntity_Building building in village)
                building.InstantiateModel(building.GetModelForLevel(level), false);
            Wait(8);
            Picture($"level{level}");
        }
    }

    static GameEntity_Building Place(DBData_Building a_Data, Vector3 a_Near)
    {
        GameEntity_Building building = a_Data.GetInstance()!;
        BuildingFootprint footprint = building.BuildingFootprint;
        Coordinate_Int size = footprint.Dimensions;
        // The footprint is enlarged only while a place is sought and taken: a 2 by 2 building is
        // handled as 5 by 6. The true size is put back after AttachAt, so the margin must not be
        // dropped any earlier.
        footprint.Dimensions = new(size.x + s_Margin.x, size.y + s_Margin.y);
        BuildingGridNode node =
            BuildingGrid.Instance!.FindFreeNode(footprint, new(a_Near.X, a_Near.Z))
            ?? throw new ExhibitException($"There is no room for {a_Data.m_Prefab}.");
        building.AttachAt(node.Coordinates);
        footprint.Dimensions = size;
        return building;
    }
}
