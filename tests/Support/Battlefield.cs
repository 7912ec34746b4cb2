using System.Numerics;
using Pobbles.Game;

namespace Pobbles.Support;

/// <summary>Fills the shown island with houses and towers for a battle, without their costs and timers.</summary>
public static class Battlefield
{
    /// <summary>The creatures whose towers are built, in an order that a child might follow.</summary>
    public static readonly string[] Creatures =
    [
        "Zippy",
        "Treeny",
        "Braver",
        "Smarty",
        "Blossom",
        "Dreamy",
        "Breezy",
        "Glamy",
        "Specky",
        "Jolly",
    ];

    /// <summary>The ground that a loosely built village takes for each building.</summary>
    const float AREA_PER_BUILDING = 55;

    public static Vector2 Middle => new(Ground.Current!.Mark("Start").Position.X, Ground.Current.Mark("Start").Position.Z);

    /// <summary>Scatters houses around the island's starting place, and the creatures' towers among the inner ones.</summary>
    public static void BuildVillage(int a_Houses, int a_Level, params string[] a_Creatures)
    {
        float radius = MathF.Sqrt((a_Houses + 2) * AREA_PER_BUILDING / MathF.PI);
        List<string> types =
        [
            .. BuildingsDatabase.Instance!.GetBuildingTypeList(SceneEraHelper.CurrentEra, BuildingCategory.Standard)!,
        ];
        for (int i = 0; i < a_Houses; i++)
            Build(types[i % types.Count], RandomPlace(radius), a_Level);
        foreach (string creature in a_Creatures)
            BuildTower(creature, RandomPlace(radius * .7f));
        BuildingManager.Instance!.AnyBuildingConditionChanged();
    }

    public static GameEntity_Building BuildTower(string a_Creature, Vector2 a_Near) =>
        Build(InvasionManager.GenerateBuildingIDFromTowerID("Tower" + a_Creature), a_Near);

    public static GameEntity_Building Build(string a_TypeID, Vector2 a_Near, int a_Level = 1)
    {
        BuildingManager registry = BuildingManager.Instance!;
        GameEntity_Building building = BuildingManager.SpawnBuilding(a_TypeID)!;
        building.AttachAt(BuildingGrid.Instance!.FindFreeNode(building.BuildingFootprint, a_Near)!.Coordinates);
        SingleBuildingData record = new(SceneEraHelper.CurrentEra, a_TypeID, registry.GetBuildingTypeCount(a_TypeID) + 1)
        {
            CurrentLevel = Math.Min(a_Level, building.Data.GetMaxLevel()),
        };
        building.InitializeFromSerializedBuildingData(record);
        registry.RegisterBuilding(building);
        return building;
    }

    /// <summary>Taps through the dialogue that opens a battle. Returns true once the fight is on.</summary>
    public static bool SkipToFight()
    {
        if (DialogueManager.Instance is { IsAnyDialogueActive: true })
        {
            Input.KeyDown(Key.Enter);
            Input.KeyUp(Key.Enter);
        }
        return InvasionGameplayManager.Instance is { AttackPhase: InvasionGameplayManager.Phase.Attack };
    }

    static Vector2 RandomPlace(float a_Radius)
    {
        float angle = Chance.Between(0, MathF.Tau);
        return Middle + new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * a_Radius * MathF.Sqrt(Chance.Share());
    }
}
