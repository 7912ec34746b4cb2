/*
 * Rebuilds the default friend's saved island as an exhibit, with one exhibit name per era. Open
 * lays the ground, decodes the save and passes the era's entries to Build and then Settle, which
 * add the scene objects. The ground must be open before Build runs, because the buildings stand on
 * Ground.Current and hide its plants.
 */
using System.Numerics;
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>Shows the default friend's island in one era, with the buildings from its save.</summary>
sealed class Village : Exhibit
{
    const string PREFIX = "Village";

    public override IEnumerable<string> Names => EraCurrency.Eras.Select(e => PREFIX + e);

    public override void Open(string a_Name)
    {
        // The text after the prefix is both the key of the era and the name of the island, so it
        // must be known as both.
        string island = a_Name[PREFIX.Length..];
        Era era = EnumValidationHelper.ValidEras[island];
        WorldExhibits.OpenGround(island);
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
        BuildingsDatabase table = new SceneObject("Buildings").Add<BuildingsDatabase>();
        table.ImportCSVFromLocalResource();
        List<(Vector2, Vector2)> built = new();
        foreach (SingleBuildingData building in a_Buildings)
        {
            DBData_Building row = table.GetData(building.BuildingTypeID)!;
            Vector2 place = IslandGrid.MiddleOf(row.m_GridDimensions, building.GridCoordinate);
            SceneObject shown = new(building.EntityUniqueID) { Position = Ground.Current!.On(place.X, place.Y) };
            Model model = shown.Add<Model>();
            model.Level = building.CurrentLevel;
            model.Name = row.m_Prefab;
            // A building of 2 by 3 cells blocks (2, 1, 3) times the node size.
            shown.Add<NavigationObstacle>().Size =
                new Vector3(row.m_GridDimensions.x, 1, row.m_GridDimensions.y) * IslandGrid.NODE;
            built.Add(IslandGrid.GroundUnder(row.m_GridDimensions, building.GridCoordinate));
        }
        Ground.Current!.HidePlantsUnder(built);
    }

    static void Settle(IEnumerable<SingleFlimboData> a_Creatures)
    {
        foreach (SingleFlimboData creature in a_Creatures)
        {
            SceneObject shown = new(creature.FlimboName);
            Model model = shown.Add<Model>();
            model.Level = creature.CurrentLevel;
            // A creature without a model under its own name takes the last part of its type ID, so
            // "a.b.Zippy" would give "Zippy".
            model.Name = ModelLibrary.Current.Has(creature.FlimboName)
                ? creature.FlimboName
                : creature.FlimboTypeID.Split('.')[^1];
            shown.Add<Walker>();
        }
    }
}
