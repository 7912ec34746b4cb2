using System.Collections;
using System.Diagnostics;
using System.Globalization;
using Pobbles.Desktop;
using Pobbles.Game;
using Pobbles.Servers;

namespace Pobbles.Benchmarks;

/// <summary>Runs inside the game's process, plays its steps, prints "name=figure" lines and quits.</summary>
abstract class Probe : Component
{
    /// <summary>The environment variables with the probe's class, the data folder and the timestamp of the process's start.</summary>
    public const string TYPE_VARIABLE = "POBBLES_PROBE",
        DATA_VARIABLE = "POBBLES_PROBE_DATA",
        START_VARIABLE = "POBBLES_PROBE_START";

    protected static double MillisecondsSinceStart =>
        Stopwatch.GetElapsedTime(long.Parse(Environment.GetEnvironmentVariable(START_VARIABLE)!)).TotalMilliseconds;

    protected static bool IsSceneShown => !Scenes.IsLoading && TransitionOverlay.Instance is not { Active: true };
    protected static long Megabytes => Environment.WorkingSet >> 20;

    protected static string Memory =>
        $"{Megabytes, 8} MB, of them {LibraryMegabytes()} library code, {GC.GetTotalMemory(false) >> 20} objects, "
        + $"{DrawCost.MeshBytes >> 20} meshes";

    public static void Install()
    {
        string timeFile = Path.Combine(Environment.GetEnvironmentVariable(DATA_VARIABLE)!, "SimulatedTime.txt");
        if (File.Exists(timeFile))
            ContinueAt(DateTime.Parse(File.ReadAllText(timeFile), CultureInfo.InvariantCulture).AddMinutes(1));
        SceneObject owner = new("Probe") { KeepAcrossScenes = true };
        owner.Add(Type.GetType(Environment.GetEnvironmentVariable(TYPE_VARIABLE)!, true)!);
    }

    /// <summary>Sets the clocks back, so that the island is as the child left it and not deserted for months.</summary>
    static void ContinueAt(DateTime a_LocalTime)
    {
        TimeSpan offset = a_LocalTime.ToUniversalTime() - DateTime.UtcNow;
        ServerClock.Device = () => DateTime.UtcNow + offset;
        Clock.Device = ServerClock.Device;
    }

    protected sealed override void OnCreated() => StartRoutine(PlayAndQuit());

    IEnumerator PlayAndQuit()
    {
        // A frame begins when the previous frame has been shown.
        yield return Wait.Until(() => Clock.Frame > 1);
        yield return Play();
        Application.Quit();
    }

    protected abstract IEnumerator Play();

    protected static void Tell(string a_Name, string a_Figure) => Console.WriteLine($"{a_Name}={a_Figure}");

    /// <summary>Closes popups with the Escape key until the island has had the screen to itself for two seconds.</summary>
    protected static IEnumerator ClosePopups()
    {
        for (int free = 0; free < 4; free++)
        {
            if (UIManager.Instance!.StackOccupied)
            {
                free = 0;
                Input.KeyDown(Key.Escape);
                yield return null;
                Input.KeyUp(Key.Escape);
            }
            yield return Wait.RealSeconds(.5f);
        }
    }

    /// <summary>The part of the working set that is mapped from files, which the system can share and drop. Known on Linux only.</summary>
    static string LibraryMegabytes()
    {
        if (!OperatingSystem.IsLinux())
            return "?";
        string line = File.ReadLines("/proc/self/status").First(a_Line => a_Line.StartsWith("RssFile:"));
        return $"{long.Parse(line["RssFile:".Length..^"kB".Length]) >> 10}";
    }
}
