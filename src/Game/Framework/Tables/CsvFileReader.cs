using System.Text;

namespace Pobbles.Game;

/// <summary>
/// Reads a table line by line. A cell in double quotes may hold commas, and a doubled quote stands for one. The first
/// empty line ends the table.
/// </summary>
public sealed class CsvFileReader(TextReader a_Text)
{
    /// <summary>The last line ended inside a quoted cell, which has swallowed the cells behind it.</summary>
    public bool LacksQuote { get; private set; }

    /// <summary>Fills the row with the cells of the next line; false, with no cells, at the end of the table.</summary>
    public bool ReadRow(List<string> a_Row)
    {
        a_Row.Clear();
        if (a_Text.ReadLine() is not { Length: > 0 } line)
            return false;

        StringBuilder cell = new();
        bool isQuoted = false;
        for (int i = 0; i < line.Length; i++)
        {
            char character = line[i];
            if (character == '"')
            {
                bool isDoubled = isQuoted && i + 1 < line.Length && line[i + 1] == '"';
                if (isDoubled)
                {
                    cell.Append('"');
                    i++;
                }
                else
                {
                    isQuoted = !isQuoted;
                }
            }
            else if (character == ',' && !isQuoted)
            {
                a_Row.Add(cell.ToString());
                cell.Clear();
            }
            else
            {
                cell.Append(character);
            }
        }
        a_Row.Add(cell.ToString());
        LacksQuote = isQuoted;
        return true;
    }
}
