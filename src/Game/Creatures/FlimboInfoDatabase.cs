namespace Pobbles.Game;

/// <summary>Every creature that can ever live on an island, by name.</summary>
public sealed class FlimboInfoDatabase : CSVLoader<FlimboInfoDatabase, DBData_FlimboInfo>
{
    public const string DATABASE_NAME = "FlimboInfo";

    public override string DatabaseName => DATABASE_NAME;

    /// <summary>The creatures of an era, in the order of the table.</summary>
    public List<string> GetAllFlimboIDsForEra(Era a_Era) => IDsThatBeginWith(a_Era.ToString());

    public int GetTotalFlimboCountWithMatchingID(string a_ID, bool a_MatchPrefix)
    {
        if (a_MatchPrefix)
            return IDsThatBeginWith(a_ID).Count;
        return Data.ContainsKey(a_ID) ? 1 : 0;
    }

    protected override Dictionary<string, DBData_FlimboInfo> DeserialiseRows(IEnumerable<TableRow> a_Rows) =>
        a_Rows.Where(a_Row => a_Row.Kind == "FLIMBO_DATA").ToRecords(a_Row => new DBData_FlimboInfo(a_Row));

    List<string> IDsThatBeginWith(string a_Text) =>
        [.. Data.Keys.Where(a_ID => a_ID.StartsWith(a_Text, StringComparison.Ordinal))];
}

public sealed class DBData_FlimboInfo(TableRow a_Row) : BaseDatabaseData(a_Row.ID)
{
    const int DEFAULT_DECAY_HOURS = 48;
    const int SECONDS_PER_HOUR = 3600;

    public readonly string m_FlimboName = a_Row.Text(2);
    public readonly string m_PersonalityDescription = a_Row.Text(3);
    public readonly string m_Gender = a_Row.Text(4);

    // Seconds in which a meter falls from full to empty.
    public readonly int m_SkillDecaySecs = DecaySeconds(a_Row, 5);
    public readonly int m_HungerDecaySecs = DecaySeconds(a_Row, 6);
    public readonly int m_AffectionDecaySecs = DecaySeconds(a_Row, 7);

    // The meters divide by these times, so a value that is not positive, or would overflow, is replaced by the default.
    static int DecaySeconds(TableRow a_Row, int a_Cell)
    {
        int hours = a_Row.Integer(a_Cell, DEFAULT_DECAY_HOURS);
        bool isValid = hours > 0 && hours < int.MaxValue / SECONDS_PER_HOUR;
        return (isValid ? hours : DEFAULT_DECAY_HOURS) * SECONDS_PER_HOUR;
    }
}
