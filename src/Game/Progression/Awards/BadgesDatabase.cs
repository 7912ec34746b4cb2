/*
 * Reads the badge table into one DBData_Badge per badge, each with its levels. A GROUP_DATA row
 * creates the badge and SINGLE_LEVEL rows with the same ID add to it, so the group row must come
 * first. BadgesManager compares progress with the levels, and UIBadgeTab shows them.
 */
namespace Pobbles.Game;

/// <summary>The badges and the requirements of their levels.</summary>
public sealed class BadgesDatabase : CSVLoader<BadgesDatabase, DBData_Badge>
{
    public const string DATABASE_NAME = "Badges";

    public override string DatabaseName => DATABASE_NAME;

    /// <summary>The badges in the order in which they are shown.</summary>
    public IReadOnlyList<string> SortedBadgesList { get; private set; } = [];

    protected override Dictionary<string, DBData_Badge> DeserialiseRows(IEnumerable<TableRow> a_Rows)
    {
        Dictionary<string, DBData_Badge> badges = [];
        foreach (TableRow row in a_Rows.Where(a_Row => a_Row.CellCount > 2 && a_Row.ID != ""))
        {
            if (row.Kind == "GROUP_DATA")
            {
                // The first row of an ID wins, and a later duplicate is ignored.
                badges.TryAdd(row.ID, new DBData_Badge(row));
            }
            else if (row.Kind == "SINGLE_LEVEL" && badges.TryGetValue(row.ID, out DBData_Badge? badge))
            {
                if (!badge.AddLevel(new DBData_Badge.SingleLevel(row)))
                    row.LogError(2, "Unable to add badge level!");
            }
        }
        // Nothing is removed from the dictionary, so its keys keep the order in which the group
        // rows stand in the table.
        SortedBadgesList = [.. badges.Keys];
        return badges;
    }
}

public sealed class DBData_Badge(TableRow a_Row) : BaseDatabaseData(a_Row.ID)
{
    public readonly string m_Name = a_Row.Text(3);
    public readonly string m_HintMessage = a_Row.Text(4);
    public readonly bool m_ShowProgressInBadgesWindow = a_Row.Flag(5, true);

    /// <summary>Extra progress that is added the first time the badge makes progress.</summary>
    public readonly int m_DefaultProgressValue = a_Row.Integer(6);

    /// <summary>
    /// Sorted by level number, so the level rows of a badge may stand in any order.
    /// </summary>
    readonly SortedDictionary<int, SingleLevel> m_Levels = [];

    public IReadOnlyCollection<SingleLevel> Levels => m_Levels.Values;

    /// <summary>
    /// Null for level 0 and beyond the last level. Awarding asks for the achieved level plus 1, so
    /// numbers must have no gaps: with levels 1, 2 and 4, a player stays at 2.
    /// </summary>
    public SingleLevel? GetLevelData(int a_Level) => m_Levels.GetValueOrDefault(a_Level);

    /// <summary>
    /// Refuses levels below 1 and numbers already taken, and the loader then logs an error for the
    /// row.
    /// </summary>
    internal bool AddLevel(SingleLevel a_Level) => a_Level.m_Level > 0 && m_Levels.TryAdd(a_Level.m_Level, a_Level);

    public sealed class SingleLevel(TableRow a_Row)
    {
        public readonly int m_Level = a_Row.Integer(2);
        public readonly string m_Title = a_Row.Text(3);
        public readonly int m_ProgressRequired = a_Row.Integer(4);
        public readonly string m_WorldEventID = a_Row.Text(5);
        public readonly string m_CompletionHint = a_Row.Text(6);
    }
}
