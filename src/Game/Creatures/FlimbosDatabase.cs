namespace Pobbles.Game;

/// <summary>The creature types and their levels.</summary>
public sealed class FlimbosDatabase : CSVLoader<FlimbosDatabase, DBData_Flimbo>
{
    public const string DATABASE_NAME = "Flimbos";

    public override string DatabaseName => DATABASE_NAME;

    protected override Dictionary<string, DBData_Flimbo> DeserialiseRows(IEnumerable<TableRow> a_Rows)
    {
        Dictionary<string, DBData_Flimbo> kinds = [];
        foreach (TableRow row in a_Rows)
        {
            if (row.Kind == "GROUP_DATA")
            {
                kinds.AddRecord(row, new DBData_Flimbo(row));
            }
            else if (row.Kind == "SINGLE_LEVEL" && kinds.TryGetValue(row.ID, out DBData_Flimbo? kind))
            {
                if (!kind.AddUpgrade(new DBData_Flimbo.SingleUpgrade(row)))
                    row.LogError(2, "Unable to add upgrade!");
            }
        }
        return kinds;
    }
}

/// <summary>One creature type.</summary>
public sealed class DBData_Flimbo(TableRow a_Row) : BaseDatabaseData(a_Row.ID)
{
    /// <summary>The fallback model, for creatures that have no model under their own name.</summary>
    public readonly string m_Prefab = a_Row.Text(3);
    public readonly string m_FlimboTypeName = a_Row.Text(4);

    readonly SortedDictionary<int, SingleUpgrade> m_Upgrades = [];

    public IReadOnlyCollection<SingleUpgrade> Upgrades => m_Upgrades.Values;

    /// <summary>Returns false if the level is below 1 or already exists.</summary>
    public bool AddUpgrade(SingleUpgrade? a_Upgrade) =>
        a_Upgrade is { m_Level: > 0 } && m_Upgrades.TryAdd(a_Upgrade.m_Level, a_Upgrade);

    public SingleUpgrade? GetUpgradeData(int a_Level) => m_Upgrades.GetValueOrDefault(a_Level);

    /// <summary>One level of a creature type.</summary>
    public sealed class SingleUpgrade(TableRow a_Row)
    {
        public readonly int m_Level = a_Row.Integer(2);

        /// <summary>The cumulative experience needed to reach this level.</summary>
        public readonly int m_TotalExpRequired = a_Row.Integer(3);
        public readonly int m_WisdomCost = a_Row.Integer(4);
    }
}
