/*
 * Builds a Simulation from the command-line options and runs it. The exit code is 0 when the run
 * ends and 1 when an InvalidOperationException, such as a dead end, stops it.
 */
using Pobbles.SimulatedChild;

// The options are described in README.md.
Simulation simulation = new(
    Option("--habits") switch
    {
        null or "ordinary" => Habits.Ordinary,
        "young" => Habits.Young,
        "young-skipping" => Habits.Young with { SkipsFilm = true },
        "rare" => Habits.Rare,
        "eager" => Habits.Eager,
        string other => throw new ArgumentException($"There are no habits named '{other}'."),
    },
    Console.WriteLine
)
{
    Seed = int.Parse(Option("--seed") ?? "1"),
    From = Option("--from"),
    Saves = Option("--saves"),
    Until = Option("--until") is { } era ? Enum.Parse<Era>(era) : null,
    MaxVisits = Option("--visits") is { } visits ? int.Parse(visits) : int.MaxValue,
    Trace = args.Contains("--trace") ? Console.Out : null,
};
try
{
    simulation.Run();
    return 0;
}
catch (InvalidOperationException error)
{
    Console.Error.WriteLine(error);
    return 1;
}

// The name itself comes first after SkipWhile, so its value is at index 1; null if the name is
// absent or last.
string? Option(string a_Name) => args.SkipWhile(a_Argument => a_Argument != a_Name).ElementAtOrDefault(1);
