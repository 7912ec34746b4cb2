using System.Text;

namespace Pobbles.Game;

/// <summary>
/// Reads CSV line by line. A quoted cell may contain commas, and a doubled quote inside it is a literal quote. The first empty
/// line ends the table.
/// </summary>
public sealed class CsvFileReader(TextReader a_Text)
{
    /// <summary>True if the last line had an unclosed quote, so the rest of the line was read as one cell.</summary>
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
