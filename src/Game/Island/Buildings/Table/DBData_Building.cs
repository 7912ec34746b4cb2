namespace Pobbles.Game;

/// <summary>One building type with its levels, as the design table describes it.</summary>
public sealed partial class DBData_Building(TableRow a_Row) : BaseDatabaseData(a_Row.ID)
{
    /// <summary>How many columns and rows of the building grid it covers.</summary>
    public readonly Coordinate_Int m_GridDimensions = Size(a_Row);

    /// <summary>The model that shows the building. Each era may have its own of that name.</summary>
    public readonly string m_Prefab = a_Row.Text(3);
    public readonly Era m_Era = a_Row.Name(4, EnumValidationHelper.ValidEras);
    public readonly BuildingCategory m_Category = a_Row.Name(5, EnumValidationHelper.ValidBuildingCategories);
    public readonly BuildingType m_Type = a_Row.Name(6, EnumValidationHelper.ValidBuildingTypes);

    /// <summary>The text that the build menu shows while the building is locked.</summary>
    public readonly string m_UnlockMessage = a_Row.Text(7);

    /// <summary>A unique building can be built only once and cannot be sold.</summary>
    public readonly bool m_IsUnique = a_Row.Flag(8);

    readonly SortedDictionary<int, SingleUpgrade> m_Upgrades = [];

    public IReadOnlyCollection<SingleUpgrade> Upgrades => m_Upgrades.Values;

    /// <summary>Returns false if the level is below 1 or already exists.</summary>
    public bool AddUpgrade(SingleUpgrade? a_Upgrade) =>
        a_Upgrade is { m_Level: > 0 } && m_Upgrades.TryAdd(a_Upgrade.m_Level, a_Upgrade);

    public SingleUpgrade? GetUpgradeData(int a_Level) => m_Upgrades.GetValueOrDefault(a_Level);

    static Coordinate_Int Size(TableRow a_Row)
    {
        string[] parts = a_Row.Text(2, "1x1").Split('x');
        if (parts.Length == 2 && int.TryParse(parts[0], out int x) && int.TryParse(parts[1], out int y))
        {
            if (x > 0 && y > 0)
                return new(x, y);
        }

        a_Row.LogError(2, $"\"{a_Row.Text(2)}\" is not a size in columns and rows, such as 5x4.");
        return new(1, 1);
    }

    public int GetMaxLevel() => m_Upgrades.Count == 0 ? 0 : m_Upgrades.Keys.Last();
}
