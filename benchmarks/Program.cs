using System.Diagnostics;
using Pobbles.Benchmarks;
using Pobbles.Gallery;

// Prints one line per figure; see README.md.
Exhibits.AddAssets();
if (args is [Battles.ARGUMENT])
{
    Battles.Play();
    return;
}
if (args is [Screens.ARGUMENT])
{
    Screens.Play();
    return;
}
if (args is [MiniGames.ARGUMENT])
{
    MiniGames.Play();
    return;
}
Setup.Read(args);
IEnumerable<(string Name, Measure Measure)>[] all =
[
    Sounds.Figures,
    Creatures.Figures,
    Paths.Figures,
    Records.Figures,
    GameNetFigures.Figures,
    Worlds.Figures,
    GameProcess.Figures,
    Battles.Figures,
    MiniGames.Figures,
    Screens.Figures,
    School.Figures,
    QuizScreens.Figures,
];
foreach (
    (string? name, Measure? measure) in all.SelectMany(f => f)
        .Where(f => f.Name.Contains(Setup.Filter, StringComparison.OrdinalIgnoreCase))
)
{
    Console.WriteLine($"{name, -50} {measure()}");
}

namespace Pobbles.Benchmarks
{
    /// <summary>A figure's name and the function that measures it and returns it with its unit.</summary>
    delegate string Measure();

    static class Timing
    {
        /// <summary>The fastest of several runs, in milliseconds.</summary>
        public static double Fastest(int a_Runs, Action a_Run) =>
            Enumerable
                .Range(0, a_Runs)
                .Min(_ =>
                {
                    Stopwatch watch = Stopwatch.StartNew();
                    a_Run();
                    return watch.Elapsed.TotalMilliseconds;
                });
    }
}
