using System.Globalization;

namespace Pobbles.Game;

/// <summary>
/// One row of a design table. A missing or empty cell returns the caller's default. So does a cell that cannot be parsed, which
/// also logs an error with the table, line and cell.
/// </summary>
public sealed class TableRow(string a_Table, int a_Line, IReadOnlyList<string> a_Cells)
{
    public int CellCount => a_Cells.Count;

    /// <summary>What the row describes, for example a building or one of its levels.</summary>
    public string Kind => Text(0);

    public string ID => Text(1);

    public string Text(int a_Cell, string a_Default = "") =>
        a_Cell < a_Cells.Count && a_Cells[a_Cell].Trim() is { Length: > 0 } text ? text : a_Default;

    public int Integer(int a_Cell, int a_Default = 0) =>
        Read(
            a_Cell,
            a_Default,
            "a whole number",
            a_Text => int.TryParse(a_Text, NumberStyles.Integer, CultureInfo.InvariantCulture, out int number) ? number : null
        );

    public ulong UnsignedInteger(int a_Cell) =>
        Read(
            a_Cell,
            0UL,
            "a whole number",
            a_Text => ulong.TryParse(a_Text, NumberStyles.Integer, CultureInfo.InvariantCulture, out ulong number) ? number : null
        );

    public float Number(int a_Cell, float a_Default = 0) =>
        Read(
            a_Cell,
            a_Default,
            "a number",
            a_Text =>
                float.TryParse(a_Text, NumberStyles.Float, CultureInfo.InvariantCulture, out float number)
                && float.IsFinite(number)
                    ? number
                    : null
        );

    public bool Flag(int a_Cell, bool a_Default = false) =>
        Text(a_Cell) is { Length: > 0 } text ? text.Equals("true", StringComparison.OrdinalIgnoreCase) : a_Default;

    /// <summary>Looks the cell up in the given names. The match must be exact.</summary>
    public T Name<T>(int a_Cell, IReadOnlyDictionary<string, T> a_Names)
        where T : struct, Enum =>
        Read(
            a_Cell,
            default(T),
            $"one of the names of {typeof(T).Name}",
            a_Text => a_Names.TryGetValue(a_Text, out T value) ? value : null
        );

    /// <summary>The cells from the given index up to the first empty one.</summary>
    public string[] Texts(int a_FirstCell) =>
        [
            .. Enumerable
                .Range(a_FirstCell, Math.Max(0, CellCount - a_FirstCell))
                .Select(a_Cell => Text(a_Cell))
                .TakeWhile(a_Text => a_Text != ""),
        ];

    /// <summary>A copy of the row with a function applied to each cell.</summary>
    public TableRow With(Func<string, string> a_Change) => new(a_Table, a_Line, [.. a_Cells.Select(a_Change)]);

    public bool Contains(string a_Text) => a_Cells.Any(a_Cell => a_Cell.Contains(a_Text, StringComparison.Ordinal));

    /// <summary>Takes a 0-based cell index. The message counts lines and cells from 1.</summary>
    public void LogError(int a_Cell, string a_Fault) => Log.Error($"[{a_Table}] Line {a_Line}, cell {a_Cell + 1}: {a_Fault}");

    T Read<T>(int a_Cell, T a_Default, string a_Wanted, Func<string, T?> a_Parse)
        where T : struct
    {
        string text = Text(a_Cell);
        if (text == "")
            return a_Default;
        if (a_Parse(text) is { } value)
            return value;
        LogError(a_Cell, $"\"{text}\" is not {a_Wanted}.");
        return a_Default;
    }
}
