using System.Numerics;
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The island of the friend whom every child has, in one era: what its save says, with the models that the tables name.</summary>
static class Village
{
    const string PREFIX = "Village";

    public static IEnumerable<string> Names => EraCurrency.Eras.Select(e => PREFIX + e);

    public static void Open(string a_Name)
    {
        string island = a_Name[PREFIX.Length..];
        Era era = EnumValidationHelper.ValidEras[island];
        WorldExhibits.OpenIsland("Island" + island);
        CloudSave save = CloudSave.Decode(DefaultIslands.OfFriend());
        EngineSerializer Section(SaveDataType a_Type) => new(save.Sections[(int)a_Type]!);
        Build(
            new BuildingData(Section(SaveDataType.Buildings), save.Versions[(int)SaveDataType.Buildings])
                .m_BuildingsDataDict.OfEra(era)
                .Values
        );
        Settle(
            new FlimbosData(Section(SaveDataType.Flimbos), save.Versions[(int)SaveDataType.Flimbos]).m_FlimboDataDict.OfEra(era)
        );
    }

    static void Build(IEnumerable<SingleBuildingData> a_Buildings)
    {
        var table = new SceneObject("Buildings").Add<BuildingsDatabase>();
        table.ImportCSVFromLocalResource();
        var built = new List<(Vector2, Vector2)>();
        foreach (var building in a_Buildings)
        {
            var row = table.GetData(building.BuildingTypeID)!;
            var place = IslandGrid.MiddleOf(row.m_GridDimensions, building.GridCoordinate);
            var shown = new SceneObject(building.EntityUniqueID) { Position = Ground.Current!.On(place.X, place.Y) };
            var model = shown.Add<Model>();
            model.Level = building.CurrentLevel;
            model.Name = row.m_Prefab;
            shown.Add<NavigationObstacle>().Size =
                new Vector3(row.m_GridDimensions.x, 1, row.m_GridDimensions.y) * IslandGrid.NODE;
            built.Add(IslandGrid.GroundUnder(row.m_GridDimensions, building.GridCoordinate));
        }
        Ground.Current!.GiveWay(built);
    }

    static void Settle(IEnumerable<SingleFlimboData> a_Creatures)
    {
        foreach (var creature in a_Creatures)
        {
            var shown = new SceneObject(creature.FlimboName);
            var model = shown.Add<Model>();
            model.Level = creature.CurrentLevel;
            model.Name = ModelLibrary.Current.Has(creature.FlimboName)
                ? creature.FlimboName
                : creature.FlimboTypeID.Split('.')[^1];
            shown.Add<Walker>();
        }
    }
}
