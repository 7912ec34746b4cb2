/*
 * Builds the tomes from table rows and indexes their ids by era. A GROUP_DATA row creates a tome,
 * and later rows with the same id add its costs and creature requirements, so the group row must
 * come first.
 */
namespace Pobbles.Game;

/// <summary>The tomes. Deciphering one unlocks something to build.</summary>
public sealed class TomesDatabase : CSVLoader<TomesDatabase, DBData_Tome>
{
    readonly Dictionary<Era, List<string>> m_AllTomes = [];

    public override string DatabaseName => "Tomes";

    /// <summary>The tomes of each era, in the order of the table.</summary>
    public IReadOnlyDictionary<Era, List<string>> AllTomes => m_AllTomes;

    /// <summary>The tome that unlocks a type of building, or null.</summary>
    public DBData_Tome? TomeOf(string a_BuildingTypeID) =>
        Data.Values.FirstOrDefault(a_Tome => a_Tome.BuildingID == a_BuildingTypeID);

    protected override Dictionary<string, DBData_Tome> DeserialiseRows(IEnumerable<TableRow> a_Rows)
    {
        // Without this, loading again would list the ids twice.
        m_AllTomes.Clear();
        Dictionary<string, DBData_Tome> tomes = [];
        foreach (TableRow row in a_Rows)
        {
            // Null until the tome's group row has been read; cost and requirement rows before it
            // are dropped.
            DBData_Tome? tome = tomes.GetValueOrDefault(row.ID);
            switch (row.Kind)
            {
                // The guard itself adds the record, so an id is listed under its era only if that
                // succeeds.
                case "GROUP_DATA" when tomes.AddRecord(row, new DBData_Tome(row)):
                    AddToEraList(row.ID);
                    break;
                case "DECIPHER_COST":
                    tome?.AddDecipherCost(new DecipherCost(row));
                    break;
                case "FLIMBO_REQUIREMENT":
                    tome?.AddFlimboRequirement(new FlimboRequirement(row));
                    break;
            }
        }
        return tomes;
    }

    void AddToEraList(string a_TomeID)
    {
        // An id such as "BronzeAge.Tome.Hut" goes under BronzeAge if ValidEras has that name.
        // Other ids stay out of the era lists, but their tomes are still returned.
        if (a_TomeID.Split('.') is [var name, "Tome", _, ..] && EnumValidationHelper.ValidEras.TryGetValue(name, out Era era))
        {
            m_AllTomes.TryAdd(era, []);
            m_AllTomes[era].Add(a_TomeID);
        }
    }
}
