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

    /// <summary>What the build menu says while the building is locked.</summary>
    public readonly string m_UnlockMessage = a_Row.Text(7);

    /// <summary>There is at most one, and it cannot be sold.</summary>
    public readonly bool m_IsUnique = a_Row.Flag(8);

    readonly SortedDictionary<int, SingleUpgrade> m_Upgrades = [];

    public IReadOnlyCollection<SingleUpgrade> Upgrades => m_Upgrades.Values;

    /// <summary>False for a level below 1 or one that is there already.</summary>
    public bool AddUpgrade(SingleUpgrade? a_Upgrade) =>
        a_Upgrade is { m_Level: > 0 } && m_Upgrades.TryAdd(a_Upgrade.m_Level, a_Upgrade);

    public SingleUpgrade? GetUpgradeData(int a_Level) => m_Upgrades.GetValueOrDefault(a_Level);

    static Coordinate_Int Size(TableRow a_Row)
    {
        if (
            a_Row.Text(2, "1x1").Split('x') is [var columns, var rows]
            && int.TryParse(columns, out int x)
            && int.TryParse(rows, out int y)
            && x > 0
            && y > 0
        )
        {
            return new(x, y);
        }

        a_Row.LogError(2, $"\"{a_Row.Text(2)}\" is no size in columns and rows, such as 5x4.");
        return new(1, 1);
    }

    public int GetMaxLevel() => m_Upgrades.Count == 0 ? 0 : m_Upgrades.Keys.Last();
}
