namespace Pobbles.Game;

public sealed partial class DBData_Building
{
    /// <summary>How many the local player may have at their level in the scene's era; -1 if there is no limit.</summary>
    public int Quota
    {
        get
        {
            int playerLevel = PlayerProgressManager.LocalPlayerInstance!.CurrentPlayerLevelInAge(SceneEraHelper.CurrentEra);
            return m_IsUnique ? 1 : GetUpgradeData(1)?.CapPerLevel.getCap(playerLevel) ?? -1;
        }
    }

    /// <summary>Creates a building of this type that is not on the grid yet. Returns null if it names no model.</summary>
    public GameEntity_Building? GetInstance()
    {
        if (m_Prefab == "")
        {
            Log.Error("BUILDINGS DATABASE: Can't find prefab " + m_Prefab);
            return null;
        }
        SceneObject owner = new(m_ID);
        GameEntity_Building building = m_Type switch
        {
            BuildingType.DynastyAge_Wonder_GreatWall => owner.Add<GameEntity_GreatWall>(),
            BuildingType.StoneAge_HappinessMachine
            or BuildingType.BronzeAge_HappinessMachine
            or BuildingType.DynastyAge_HappinessMachine
            or BuildingType.RenaissanceAge_HappinessMachine => owner.Add<GameEntity_BuildingHappinessMachine>(),
            _ when m_Category == BuildingCategory.Defence => owner.Add<GameEntity_DefenseTower>(),
            _ => owner.Add<GameEntity_Building>(),
        };
        building.EntityTypeID = m_ID;
        if (m_ID.StartsWith("Building.DynastyAge.Barracks", StringComparison.Ordinal))
            owner.Add<DynastyBarracksArmyGeneralSpawner>();
        if (m_Type == BuildingType.StoneAge_YetiCave)
            owner.Add<MiniGameActivator>();
        return building;
    }
}
