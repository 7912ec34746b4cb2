namespace Pobbles.Game;

/// <summary>Every creature that can ever live on an island, by name.</summary>
public sealed class FlimboInfoDatabase : CSVLoader<FlimboInfoDatabase, DBData_FlimboInfo>
{
    public const string DATABASE_NAME = "FlimboInfo";

    public override string DatabaseName => DATABASE_NAME;

    /// <summary>The creatures of an era, in the order of the table.</summary>
    public List<string> GetAllFlimboIDsForEra(Era a_Era) => IDsThatBeginWith(a_Era.ToString());

    public int GetTotalFlimboCountWithMatchingID(string a_ID, bool a_MatchPrefix) =>
        a_MatchPrefix ? IDsThatBeginWith(a_ID).Count
        : Data.ContainsKey(a_ID) ? 1
        : 0;

    protected override Dictionary<string, DBData_FlimboInfo> DeserialiseRows(IEnumerable<TableRow> a_Rows) =>
        a_Rows.Where(a_Row => a_Row.Kind == "FLIMBO_DATA").ToRecords(a_Row => new DBData_FlimboInfo(a_Row));

    List<string> IDsThatBeginWith(string a_Text) =>
        [.. Data.Keys.Where(a_ID => a_ID.StartsWith(a_Text, StringComparison.Ordinal))];
}

public sealed class DBData_FlimboInfo(TableRow a_Row) : BaseDatabaseData(a_Row.ID)
{
    const int DEFAULT_DECAY_HOURS = 48;

    public readonly string m_FlimboName = a_Row.Text(2);
    public readonly string m_PersonalityDescription = a_Row.Text(3);
    public readonly string m_Gender = a_Row.Text(4);

    // Seconds in which a meter falls from full to empty.
    public readonly int m_SkillDecaySecs = DecaySeconds(a_Row, 5);
    public readonly int m_HungerDecaySecs = DecaySeconds(a_Row, 6);
    public readonly int m_AffectionDecaySecs = DecaySeconds(a_Row, 7);

    // The meters divide by these times, so nothing but a positive number of hours will do.
    static int DecaySeconds(TableRow a_Row, int a_Cell) =>
        3600
        * (
            a_Row.Integer(a_Cell, DEFAULT_DECAY_HOURS) is > 0 and < int.MaxValue / 3600 and var hours
                ? hours
                : DEFAULT_DECAY_HOURS
        );
}
