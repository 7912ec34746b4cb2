namespace Pobbles.Game;

/// <summary>Builds dictionaries of records by id. For a duplicate id, the first row wins and an error is logged.</summary>
public static class TableRecords
{
    public static Dictionary<string, T> ToRecords<T>(this IEnumerable<TableRow> a_Rows, Func<TableRow, T> a_Make)
        where T : BaseDatabaseData
    {
        Dictionary<string, T> records = [];
        foreach (TableRow row in a_Rows)
            records.AddRecord(row, a_Make(row));
        return records;
    }

    /// <summary>Returns false if the id is empty or a duplicate.</summary>
    public static bool AddRecord<T>(this Dictionary<string, T> a_Records, TableRow a_Row, T a_Record)
        where T : BaseDatabaseData
    {
        if (a_Record.m_ID == "")
            return false;
        if (a_Records.TryAdd(a_Record.m_ID, a_Record))
            return true;
        a_Row.LogError(1, $"[{a_Record.m_ID}] is there already; the row is left out.");
        return false;
    }
}
