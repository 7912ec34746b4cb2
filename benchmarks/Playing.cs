using System.Diagnostics;

namespace Pobbles.Benchmarks;

/// <summary>Measures in another process, which prints its figures as "name=figure" lines.</summary>
static class Playing
{
    /// <summary>Runs this program with an argument.</summary>
    public static Dictionary<string, string> Start(string a_Argument) => Gather(new(Environment.ProcessPath!, [a_Argument]));

    public static Dictionary<string, string> Gather(ProcessStartInfo a_Start)
    {
        a_Start.RedirectStandardOutput = true;
        using Process process = Process.Start(a_Start)!;
        Dictionary<string, string> figures = [];
        while (process.StandardOutput.ReadLine() is { } line)
        {
            if (line.Split('=') is [string name, string figure])
                figures[name] = figure;
        }
        process.WaitForExit();
        return figures;
    }
}
