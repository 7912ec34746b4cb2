namespace Pobbles.Benchmarks;

/// <summary>The command line, which README.md describes.</summary>
static class Setup
{
    /// <summary>Only figures whose name contains this are measured.</summary>
    public static string Filter { get; private set; } = "";

    /// <summary>The folder with the simulated child's data folders.</summary>
    public static string Saves { get; private set; } = "dist/saves";

    /// <summary>The published game's folder; null to measure the game as it was built beside this program.</summary>
    public static string? Published { get; private set; }

    /// <summary>Passed on to the game.</summary>
    public static List<string> GameOptions { get; } = [];

    public static void Read(string[] a_Arguments)
    {
        for (Queue<string> left = new(a_Arguments); left.TryDequeue(out string? argument); )
        {
            if (argument == "--saves")
                Saves = left.Dequeue();
            else if (argument == "--published")
                Published = left.Dequeue();
            else if (argument == "--gpu")
                GameOptions.Add(argument);
            else
                Filter = argument;
        }
    }
}
