/*
 * Keeps the table's LEVEL_DATA rows as one record per level and era. Callers find a record by
 * passing the text from LevelID to GetData, so that text has to match the row's ID exactly,
 * including the enum name of the era.
 */
namespace Pobbles.Game;

/// <summary>The required experience, currency caps and rewards of each player level in each era.</summary>
public sealed class PlayerLevelsDatabase : CSVLoader<PlayerLevelsDatabase, DBData_PlayerLevel>
{
    public override string DatabaseName => "PlayerLevels";

    /// <summary>The id of a level's row, for example "PlayerLevelData.StoneAge.10".</summary>
    public static string LevelID(Era a_Era, int a_Level) => $"PlayerLevelData.{a_Era}.{a_Level}";

    protected override Dictionary<string, DBData_PlayerLevel> DeserialiseRows(IEnumerable<TableRow> a_Rows) =>
        a_Rows.Where(a_Row => a_Row.Kind == "LEVEL_DATA").ToRecords(a_Row => new DBData_PlayerLevel(a_Row));
}

public sealed class DBData_PlayerLevel(TableRow a_Row) : BaseDatabaseData(a_Row.ID)
{
    /// <summary>
    /// Columns are read by position, so inserting one before the last shifts the fields after it.
    /// </summary>
    public readonly int m_Level = a_Row.Integer(2);
    public readonly Era m_AvailableFromEra = a_Row.Name(3, EnumValidationHelper.ValidEras);
    /// <summary>
    /// Compared with the player's whole experience in the era, not with what was earned since the
    /// previous level.
    /// </summary>
    public readonly ulong m_TotalExpRequired = a_Row.UnsignedInteger(4);
    public readonly int m_AgeCurrencyCap = a_Row.Integer(5);
    public readonly int m_WisdomCap = a_Row.Integer(6);
    public readonly int m_EnergyCap = a_Row.Integer(7);
    public readonly int m_AgeCurrencyReward = a_Row.Integer(8);
    public readonly int m_WisdomReward = a_Row.Integer(9);
    public readonly int m_EnergyReward = a_Row.Integer(10);
}
