/*
 * Turns the text of a flowchart file into flowcharts in one pass over its lines. A '== ' heading
 * opens a flowchart, a bracketed line opens a block in the latest flowchart, and other lines
 * become statements of the open block, except blank ones and those that start with '#'. Read keeps
 * track of the open block, Parse tries the statement forms in turn, and Append stores the result.
 * Names of methods, blocks and variables are not checked here, so a mistyped jump target still
 * parses.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Pobbles.Game;

/// <summary>Parses the flowchart files. A line that is not understood throws an exception that names the file and line.</summary>
public static partial class FlowchartReader
{
    public static List<Flowchart> Read(string a_File, string a_Text)
    {
        List<Flowchart> flowcharts = [];
        List<Statement>? block = null;
        // Blank lines stay in the array so that i + 1 is the line's number in the file. Trimming
        // also removes the '\r' of Windows line ends.
        string[] lines = a_Text.Split('\n', StringSplitOptions.TrimEntries);
        for (int i = 0; i < lines.Length; i++)
        {
            string line = lines[i];
            if (line == "" || line.StartsWith('#'))
                continue;
            string where = $"{a_File}({i + 1})";
            if (line.StartsWith("== "))
            {
                flowcharts.Add(new(line[3..]));
                // With no open block, a statement straight after a heading throws instead of
                // joining the last block of the previous flowchart.
                block = null;
            }
            else if (line.StartsWith('[') && line.EndsWith(']') && flowcharts.Count > 0)
            {
                block = [];
                if (!flowcharts[^1].Blocks.TryAdd(line[1..^1], block))
                    throw new AssetException($"{where}: the block {line} exists twice");
            }
            else if (block == null)
            {
                throw new AssetException($"{where}: expected '== Dialogue' and then '[block]'");
            }
            else
            {
                Append(block, Parse(line) ?? throw new AssetException($"{where}: '{line}' is not a statement"));
            }
        }
        return flowcharts;
    }

    /// <summary>Joins consecutive choices into one menu.</summary>
    static void Append(List<Statement> a_Block, Statement a_Statement)
    {
        // Only neighbours merge: two '? ' lines in a row give one menu with two answers, while
        // another statement between them leaves two menus.
        if (a_Statement is Statement.Menu added && a_Block is [.., Statement.Menu earlier])
            a_Block[^1] = new Statement.Menu([.. earlier.Choices, .. added.Choices]);
        else
            a_Block.Add(a_Statement);
    }

    static Statement? Parse(string a_Line)
    {
        if (a_Line == "end")
            return new Statement.Call(nameof(Dialogue.FinishDialogue), []);
        if (a_Line.StartsWith(": "))
            return new Statement.Line(null, "", "", a_Line[2..]);
        if (a_Line.StartsWith("-> "))
            return new Statement.Jump(a_Line[3..]);
        if (a_Line.Split(' ', StringSplitOptions.RemoveEmptyEntries) is ["call", string method, .. string[] arguments])
            return new Statement.Call(method, arguments);
        if (a_Line.Split(' ') is [("show" or "celebrate") and string verb, string building])
            return new Statement.Show(building, verb == "celebrate");
        if (a_Line.Split(' ') is ["end", "if", string built])
            return new Statement.EndIfBuilt(built);
        // '3 Zippy (Wave): Hi' gives 3, 'Zippy', 'Wave' and 'Hi'. Without the brackets the motion
        // is "", the value of an unmatched group.
        if (Parts(LinePattern(), a_Line) is [string speaker, string name, string motion, string text])
            return new Statement.Line(int.Parse(speaker), name, motion, text);
        if (Parts(ChoicePattern(), a_Line) is [string answer, string chosen])
            return new Statement.Menu([new(answer, chosen)]);
        if (Parts(BranchPattern(), a_Line) is [string variable, string comparison, string value, string target])
            return new Statement.Branch(variable, comparison == ">=", value, target);
        if (Parts(PausePattern(), a_Line) is [string seconds])
            return new Statement.Pause(float.Parse(seconds, CultureInfo.InvariantCulture));
        return null;
    }

    /// <summary>The pattern's captured groups; empty if the line does not match.</summary>
    static string[] Parts(Regex a_Pattern, string a_Line) =>
        [.. a_Pattern.Match(a_Line).Groups.Values.Skip(1).Select(a_Group => a_Group.Value)];

    /// <summary>
    /// At most four digits, so int.Parse cannot overflow on the speaker.
    /// </summary>
    [GeneratedRegex(@"^([0-9]{1,4}) ([^(:]+?)(?: \((\w+)\))?: (.+)$")]
    private static partial Regex LinePattern();

    [GeneratedRegex(@"^\? (.+) -> (\w+)$")]
    private static partial Regex ChoicePattern();

    [GeneratedRegex(@"^if (\w+) (=|>=) (\w+) -> (\w+)$")]
    private static partial Regex BranchPattern();

    /// <summary>
    /// Accepts '2', '1.5' and '.5', but neither '2.' nor a sign.
    /// </summary>
    [GeneratedRegex(@"^wait ([0-9]*\.?[0-9]+)$")]
    private static partial Regex PausePattern();
}
