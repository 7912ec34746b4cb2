/*
 * Loads the building table into one record per building type and, alongside, into the type list of
 * each build menu. DeserialiseRows drops unusable rows, expands the era placeholders and hands the
 * rows on in table order to DeserializeRow, which looks the building up by ID. That order matters:
 * a building's own row must precede its level rows, and a level's row must precede its costs and
 * other details.
 */
namespace Pobbles.Game;

/// <summary>Every building type of every era, with all its levels.</summary>
public sealed class BuildingsDatabase : CSVLoader<BuildingsDatabase, DBData_Building>
{
    // In the order in which buildings appear in the table.
    readonly Dictionary<(Era, BuildingCategory), List<string>> m_CategorisedBuildingList = [];

    public override string DatabaseName => "Buildings";

    /// <summary>The building types of a build menu, in table order; null if the menu is empty.</summary>
    public IReadOnlyList<string>? GetBuildingTypeList(Era a_Era, BuildingCategory a_Category) =>
        m_CategorisedBuildingList.GetValueOrDefault((a_Era, a_Category));

    protected override Dictionary<string, DBData_Building> DeserialiseRows(IEnumerable<TableRow> a_Rows)
    {
        // The menus outlive a load while the records start afresh, so without this a second load
        // would list buildings twice.
        m_CategorisedBuildingList.Clear();
        Dictionary<string, DBData_Building> buildings = [];
        foreach (TableRow row in a_Rows.Where(a_Row => a_Row.CellCount > 2 && a_Row.ID != "").SelectMany(ExpandEras))
        {
            DeserializeRow(buildings, row);
        }
        return buildings;
    }

    /// <summary>Expands a row that contains "[Era]" into one row for each era.</summary>
    static IEnumerable<TableRow> ExpandEras(TableRow a_Row)
    {
        if (!a_Row.Contains("[Era]"))
            return [a_Row];
        return EraCurrency.Eras.Select(a_Era => a_Row.With(a_Cell => FillInEra(a_Cell, a_Era)));
    }

    /// <summary>
    /// The closing bracket keeps "[Era]" from matching inside "[EraCurrency]". A cell gets only one
    /// of the two replacements, and "[Era]" takes precedence.
    /// </summary>
    static string FillInEra(string a_Cell, Era a_Era) =>
        a_Cell.Contains("[Era]") ? a_Cell.Replace("[Era]", a_Era.ToString()) : a_Cell.Replace("[EraCurrency]", a_Era.Currency());

    void DeserializeRow(Dictionary<string, DBData_Building> a_Buildings, TableRow a_Row)
    {
        DBData_Building? building = a_Buildings.GetValueOrDefault(a_Row.ID);
        switch (a_Row.Kind)
        {
            case "BUILDING_DATA":
                building = new DBData_Building(a_Row);
                bool belongsInMenu = building.m_Category != BuildingCategory.None && building.m_Type != BuildingType.None;
                if (a_Buildings.AddRecord(a_Row, building) && belongsInMenu)
                {
                    (Era, BuildingCategory) menu = (building.m_Era, building.m_Category);
                    m_CategorisedBuildingList.TryAdd(menu, []);
                    m_CategorisedBuildingList[menu].Add(building.m_ID);
                }
                break;
            case "SINGLE_LEVEL" when building != null:
                if (!building.AddUpgrade(new SingleUpgrade(a_Row)))
                    a_Row.LogError(2, "Unable to add upgrade!");
                break;
            default:
                // Cell 2 holds the level here too: a cost row with 3 there goes to level 3, and is
                // skipped if that level has not been read yet.
                building?.GetUpgradeData(a_Row.Integer(2))?.Add(a_Row);
                break;
        }
    }
}
