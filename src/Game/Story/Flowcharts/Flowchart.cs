namespace Pobbles.Game;

/// <summary>One statement of a flowchart. The text format is described in assets/Story/README.md.</summary>
public abstract record Statement
{
    /// <summary>A spoken line. The narrator has no speaker id and an empty name; the motion may be empty.</summary>
    public sealed record Line(int? Speaker, string Name, string Motion, string Text) : Statement;

    public sealed record Choice(string Text, string Target);

    public sealed record Menu(IReadOnlyList<Choice> Choices) : Statement;

    /// <summary>Calls a public method of the dialogue.</summary>
    public sealed record Call(string Method, IReadOnlyList<string> Arguments) : Statement;

    public sealed record Jump(string Target) : Statement;

    /// <summary>Jumps if the variable equals the value or, with <paramref name="OrMore"/>, is a number at least as large.</summary>
    public sealed record Branch(string Variable, bool OrMore, string Value, string Target) : Statement;

    public sealed record Pause(float Seconds) : Statement;

    /// <summary>Moves the camera to the first building of a type, with fireworks if it is celebrated.</summary>
    public sealed record Show(string BuildingTypeID, bool Celebrates) : Statement;

    /// <summary>Finishes the dialogue if the player already has a building of that type, also one under construction.</summary>
    public sealed record EndIfBuilt(string BuildingTypeID) : Statement;
}

/// <summary>The lines, choices and steps of one dialogue, in blocks that are named like the messages that start them.</summary>
public sealed class Flowchart(string a_Name)
{
    public const string START = "start";
    public const string FINISH_NOW = "FinishNow";

    static readonly Lazy<Dictionary<string, Flowchart>> s_All = new(ReadAll);

    /// <summary>The flowcharts in assets/Story, by the class name of their dialogue.</summary>
    public static IReadOnlyDictionary<string, Flowchart> All => s_All.Value;

    public string Name => a_Name;
    public Dictionary<string, List<Statement>> Blocks { get; } = [];
    public IEnumerable<Statement> Statements => Blocks.Values.SelectMany(a_Block => a_Block);
    public IEnumerable<Statement.Line> Lines => Statements.OfType<Statement.Line>();

    /// <summary>Whether skipping it loses nothing: it offers no choice and calls no step but the finish.</summary>
    public bool IsTalkOnly =>
        !Statements.Any(a_Statement =>
            a_Statement is Statement.Menu or Statement.Call { Method: not nameof(Dialogue.FinishDialogue) }
        );

    static Dictionary<string, Flowchart> ReadAll() =>
        Directory
            .EnumerateFiles(Path.Combine(Folders.BuiltIn, "Story"), "*.txt")
            .SelectMany(a_File => FlowchartReader.Read(Path.GetFileName(a_File), File.ReadAllText(a_File)))
            .ToDictionary(a_Flowchart => a_Flowchart.Name);
}
