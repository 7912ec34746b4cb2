/*
 * Builds the building records from table rows, together with an index of building ids by era and
 * category for the build menus. DeserialiseRows filters the rows, expands those meant for every
 * era and passes them one by one to DeserializeRow. Row order matters: a building's BUILDING_DATA
 * row must precede its SINGLE_LEVEL rows, and each of those must precede the rows that add to that
 * level.
 */
namespace Pobbles.Game;

/// <summary>Every building type of every era, with all its levels.</summary>
public sealed class BuildingsDatabase : CSVLoader<BuildingsDatabase, DBData_Building>
{
    // In the order in which buildings appear in the table.
    readonly Dictionary<(Era, BuildingCategory), List<string>> m_CategorisedBuildingList = [];

    public override string DatabaseName => "Buildings";

    /// <summary>The building types of a build menu, in the order of the table; none for an empty menu.</summary>
    public IReadOnlyList<string>? GetBuildingTypeList(Era a_Era, BuildingCategory a_Category) =>
        m_CategorisedBuildingList.GetValueOrDefault((a_Era, a_Category));

    protected override Dictionary<string, DBData_Building> DeserialiseRows(IEnumerable<TableRow> a_Rows)
    {
        // The index is a field that outlives the call, so without this a second load would list
        // ids twice.
        m_CategorisedBuildingList.Clear();
        Dictionary<string, DBData_Building> buildings = [];
        foreach (TableRow row in a_Rows.Where(a_Row => a_Row.CellCount > 2 && a_Row.ID != "").SelectMany(ForEachEra))
        {
            DeserializeRow(buildings, row);
        }
        return buildings;
    }

    /// <summary>A row that speaks of "[Era]" stands for four, one an era.</summary>
    static IEnumerable<TableRow> ForEachEra(TableRow a_Row) =>
        !a_Row.Contains("[Era]")
            ? [a_Row]
            : EraCurrency.Eras.Select(a_Era =>
                a_Row.With(a_Cell =>
                    a_Cell.Contains("[Era]")
                        ? a_Cell.Replace("[Era]", a_Era.ToString())
                        : a_Cell.Replace("[EraCurrency]", a_Era.Currency())
                )
            );

    void DeserializeRow(Dictionary<string, DBData_Building> a_Buildings, TableRow a_Row)
    {
        DBData_Building? building = a_Buildings.GetValueOrDefault(a_Row.ID);
        switch (a_Row.Kind)
        {
            case "BUILDING_DATA":
                building = new DBData_Building(a_Row);
                // AddRecord is tested first so that it runs for every building. One without a
                // category or type is still recorded but appears in no menu.
                if (
                    a_Buildings.AddRecord(a_Row, building)
                    && building.m_Category != BuildingCategory.None
                    && building.m_Type != BuildingType.None
                )
                {
                    (Era, BuildingCategory) menu = (building.m_Era, building.m_Category);
                    m_CategorisedBuildingList.TryAdd(menu, []);
                    m_CategorisedBuildingList[menu].Add(building.m_ID);
                }
                break;
            // If no building has this ID, the guard sends the row to the default case, which then
            // ignores it.
            case "SINGLE_LEVEL" when building != null:
                if (!building.AddUpgrade(new SingleUpgrade(a_Row)))
                    a_Row.LogError(2, "Unable to add upgrade!");
                break;
            default:
                // Column 2 selects the level: a row with 3 there is added to the upgrade for level
                // 3. The row is skipped if the building or that level is not known yet.
                building?.GetUpgradeData(a_Row.Integer(2))?.Add(a_Row);
                break;
        }
    }
}
