namespace Pobbles.Game;

/// <summary>The kinds of creature and their level ladders.</summary>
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
            else if (
                row.Kind == "SINGLE_LEVEL"
                && kinds.TryGetValue(row.ID, out DBData_Flimbo? kind)
                && !kind.AddUpgrade(new DBData_Flimbo.SingleUpgrade(row))
            )
            {
                row.LogError(2, "Unable to add upgrade!");
            }
        }
        return kinds;
    }
}

/// <summary>One kind of creature.</summary>
public sealed class DBData_Flimbo(TableRow a_Row) : BaseDatabaseData(a_Row.ID)
{
    /// <summary>The model of those creatures of the kind that have none of their own name.</summary>
    public readonly string m_Prefab = a_Row.Text(3);
    public readonly string m_FlimboTypeName = a_Row.Text(4);

    readonly SortedDictionary<int, SingleUpgrade> m_Upgrades = [];

    public IReadOnlyCollection<SingleUpgrade> Upgrades => m_Upgrades.Values;

    /// <summary>False for a level below 1 or one that is there already.</summary>
    public bool AddUpgrade(SingleUpgrade? a_Upgrade) =>
        a_Upgrade is { m_Level: > 0 } && m_Upgrades.TryAdd(a_Upgrade.m_Level, a_Upgrade);

    public SingleUpgrade? GetUpgradeData(int a_Level) => m_Upgrades.GetValueOrDefault(a_Level);

    /// <summary>One step of the ladder.</summary>
    public sealed class SingleUpgrade(TableRow a_Row)
    {
        public readonly int m_Level = a_Row.Integer(2);

        /// <summary>Experience at which the level is reached, counted from the creature's first day.</summary>
        public readonly int m_TotalExpRequired = a_Row.Integer(3);
        public readonly int m_WisdomCost = a_Row.Integer(4);
    }
}
