using System.Text.RegularExpressions;

namespace Pobbles.Game;

/// <summary>Splits a question's materials into lines and turns each word's style into rich text.</summary>
static partial class QuestionLines
{
    const string CLOSING_PUNCTUATION = ".,;:!?)";
    const string BOLD = "(</?b>)?";
    const string UNIT = @"([ckm]?m|k?g|ml|L|°C|hundreds?|tens?|ones?)\b";

    /// <summary>Leaves out empty lines, empty words and videos.</summary>
    public static List<List<ScolaQuestionMaterial>> Split(ScolaQuestionMaterial[] a_Materials)
    {
        List<List<ScolaQuestionMaterial>> lines =
        [
            [],
        ];
        foreach (ScolaQuestionMaterial material in a_Materials)
        {
            if (material is ScolaQuestionTextMaterial word)
                AddWord(word, lines);
            else if (material is not ScolaQuestionMaterial_Video)
                lines[^1].Add(material);
        }
        lines.RemoveAll(a_Line => a_Line.Count == 0);
        return lines;
    }

    /// <summary>
    /// Joins the words of a line so that, if it wraps, a calculation breaks only before its equals sign, and "5 cm" never does.
    /// </summary>
    public static string Join(IEnumerable<ScolaQuestionTextMaterial> a_Words) =>
        UnbreakableSpace().Replace(string.Join(' ', a_Words.Select(a_Word => a_Word.text)), "\u00A0");

    static void AddWord(ScolaQuestionTextMaterial a_Word, List<List<ScolaQuestionMaterial>> a_Lines)
    {
        foreach ((int index, string piece) in a_Word.text.Split('\n', StringSplitOptions.TrimEntries).Index())
        {
            if (index > 0)
                a_Lines.Add([]);
            if (piece == "")
                continue;
            List<ScolaQuestionMaterial> line = a_Lines[^1];
            string text = Styled(piece, a_Word);
            if (line.LastOrDefault() is ScolaQuestionTextMaterial previous && Continues(previous, a_Word, piece))
                line[^1] = new ScolaQuestionTextMaterial(previous.text + text, previous.isBold, previous.isItalic);
            else
                line.Add(new ScolaQuestionTextMaterial(text, a_Word.isBold, a_Word.isItalic));
        }
    }

    /// <summary>Whether the piece follows without a space: an exponent, an index, or punctuation after a styled word.</summary>
    static bool Continues(ScolaQuestionTextMaterial a_Previous, ScolaQuestionTextMaterial a_Word, string a_Piece)
    {
        if (a_Word.isSuperscript || a_Word.isSubscript)
            return true;
        bool styleEnded = a_Previous.isBold != a_Word.isBold || a_Previous.isItalic != a_Word.isItalic;
        bool followsScript = a_Previous.text.EndsWith("</sup>") || a_Previous.text.EndsWith("</sub>");
        return (styleEnded || followsScript) && a_Piece.All(CLOSING_PUNCTUATION.Contains);
    }

    static string Styled(string a_Text, ScolaQuestionTextMaterial a_Word)
    {
        string text = Tagged(a_Text, "b", a_Word.isBold);
        text = Tagged(text, "i", a_Word.isItalic);
        text = Tagged(text, "sub", a_Word.isSubscript);
        return Tagged(text, "sup", a_Word.isSuperscript);
    }

    static string Tagged(string a_Text, string a_Tag, bool a_Apply) => a_Apply ? $"<{a_Tag}>{a_Text}</{a_Tag}>" : a_Text;

    // After an operator or an equals sign, before an operator, and between a number and its unit. Each word may be bold.
    [GeneratedRegex($"(?<= {BOLD}[+−×÷:<>=]{BOLD}) | (?={BOLD}[+−×÷:<>]{BOLD} )|(?<=[0-9]{BOLD}) (?={BOLD}{UNIT})")]
    private static partial Regex UnbreakableSpace();
}
