namespace Pobbles.Game;

/// <summary>Every quest of every era.</summary>
public sealed class QuestsDatabase : CSVLoader<QuestsDatabase, DBData_Quest>
{
    public const string DATABASE_NAME = "Quests";

    readonly Dictionary<Era, List<string>> m_CategorisedQuestListDict = [];

    public override string DatabaseName => DATABASE_NAME;

    /// <summary>The quests of an era in table order; null if the era has none.</summary>
    public IReadOnlyList<string>? GetQuestList(Era a_Era) => m_CategorisedQuestListDict.GetValueOrDefault(a_Era);

    protected override Dictionary<string, DBData_Quest> DeserialiseRows(IEnumerable<TableRow> a_Rows)
    {
        m_CategorisedQuestListDict.Clear();
        Dictionary<string, DBData_Quest> quests = [];
        // Receives the rows of unknown quests, so that a misspelt row kind is still reported.
        DBData_Quest placeholder = new(new TableRow(DatabaseName, 0, []));
        foreach (TableRow row in a_Rows.Where(a_Row => a_Row.CellCount > 2 && a_Row.ID != ""))
        {
            if (row.Kind != "QUEST_DATA")
            {
                quests.GetValueOrDefault(row.ID, placeholder).Add(row);
            }
            else if (!quests.ContainsKey(row.ID))
            {
                DBData_Quest quest = new(row);
                quests.Add(quest.m_ID, quest);
                AddToEraList(quest);
            }
        }
        return quests;
    }

    void AddToEraList(DBData_Quest a_Quest)
    {
        if (a_Quest.m_Age == Era.None)
            return;
        m_CategorisedQuestListDict.TryAdd(a_Quest.m_Age, []);
        a_Quest.SortIndex = m_CategorisedQuestListDict[a_Quest.m_Age].Count;
        m_CategorisedQuestListDict[a_Quest.m_Age].Add(a_Quest.m_ID);
    }
}
