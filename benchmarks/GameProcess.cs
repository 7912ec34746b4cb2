/*
 * Runs the game as a separate program on a temporary data folder and collects the figures that a
 * probe inside it reports. Figures pairs each name with a delayed measurement, so listing the
 * names starts no game. FiguresOf shares one run among the names of a probe, while FirstPicture
 * starts the game several times and takes the median. Both go through Run, which prepares the
 * folder, passes the probe's settings in environment variables and deletes the folder at the end.
 */
using System.Diagnostics;
using System.Globalization;
using Pobbles.Game;

namespace Pobbles.Benchmarks;

/// <summary>Starts the game's own program, as built or as published, with a <see cref="Probe"/> in it.</summary>
static class GameProcess
{
    const int STARTS = 5;
    const string LONGEST_SECONDS = "900";

    public static IEnumerable<(string Name, Measure Measure)> Figures =>
        [
            ("Program: first picture", FirstPicture),
            .. FiguresOf<NewChildProbe>("Program", NewChildProbe.Names, null),
            .. EraCurrency.Eras.SelectMany(a_Era =>
                FiguresOf<IslandProbe>($"Island, {a_Era}", IslandProbe.Names, $"{a_Era}-end")
            ),
            .. FiguresOf<TravelProbe>("Island, all eras", TravelProbe.Names, $"{Era.RenaissanceAge}-end"),
        ];

    static string Program =>
        Path.GetFullPath(
            (Setup.Published == null ? $"{AppContext.BaseDirectory}/Pobbles.Desktop" : $"{Setup.Published}/Pobbles")
                + (OperatingSystem.IsWindows() ? ".exe" : "")
        );

    /// <summary>One run of the game measures all of a probe's figures.</summary>
    static IEnumerable<(string, Measure)> FiguresOf<T>(string a_Group, string[] a_Names, string? a_Save)
        where T : Probe
    {
        // Belongs to this call, so the names returned together share a run, but reading Figures
        // anew makes new runs possible.
        Lazy<Dictionary<string, string>> figures = new(() => Run<T>(a_Save));
        // The folder is checked before the Lazy is touched, so a missing save gives a hint instead
        // of starting the game.
        string Measure(string a_Name) =>
            a_Save == null || Directory.Exists(Path.Combine(Setup.Saves, a_Save))
                ? figures.Value.GetValueOrDefault(a_Name, "not reached")
                : $"needs {Setup.Saves}/{a_Save}; see benchmarks/README.md";
        return a_Names.Select(a_Name => ($"{a_Group}: {a_Name}", (Measure)(() => Measure(a_Name))));
    }

    static string FirstPicture()
    {
        // Sorted, so that index 5 / 2 = 2 is the median: of 900, 910, 950, 1000 and 1400 ms it is
        // 950, and the one slow start does not shift it. The invariant culture reads a decimal
        // point on any system.
        double[] times =
        [
            .. Enumerable
                .Range(0, STARTS)
                .Select(_ => double.Parse(Run<StartProbe>(null)[StartProbe.FIRST_PICTURE], CultureInfo.InvariantCulture))
                .Order(),
        ];
        string build = Setup.Published == null ? "as built" : "as published";
        return $"{times[STARTS / 2], 8:0} ms {build}; median of {STARTS} starts from {times[0]:0} to {times[^1]:0} ms";
    }

    /// <param name="a_Save">The data folder to play a copy of; null for a new installation.</param>
    static Dictionary<string, string> Run<T>(string? a_Save)
        where T : Probe
    {
        string data = Directory.CreateTempSubdirectory("pobbles").FullName;
        try
        {
            // The game plays on a copy, so the saved folder stays as it is for the next run.
            if (a_Save != null)
                Copy(Path.Combine(Setup.Saves, a_Save), data);
            ProcessStartInfo start = new(Program, ["--data", data, "--seconds", LONGEST_SECONDS, .. Setup.GameOptions]);
            // .NET loads the assembly named here and runs its startup hook before the program's
            // Main, which brings the probe in without a change to the game.
            start.Environment["DOTNET_STARTUP_HOOKS"] = typeof(T).Assembly.Location;
            start.Environment[Probe.TYPE_VARIABLE] = typeof(T).FullName;
            start.Environment[Probe.DATA_VARIABLE] = data;
            // Taken last, so that copying the save does not count towards a time measured from it.
            start.Environment[Probe.START_VARIABLE] = $"{Stopwatch.GetTimestamp()}";
            return Playing.Gather(start);
        }
        finally
        {
            Directory.Delete(data, true);
        }
    }

    static void Copy(string a_From, string a_To)
    {
        // Keeps the folder structure: eras/a.dat under a_From becomes eras/a.dat under a_To. Only
        // files are listed, so empty folders are not copied.
        foreach (string file in Directory.EnumerateFiles(a_From, "*", SearchOption.AllDirectories))
        {
            string target = Path.Combine(a_To, Path.GetRelativePath(a_From, file));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.Copy(file, target);
        }
    }
}
