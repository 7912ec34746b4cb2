/*
 * Random play through WildChild, in a short and a long form. The theory plays one minute from each
 * starting point. The long run, skipped unless WILD_HOURS is set, plays ten-minute episodes with
 * rising seeds until the wanted time is reached. It writes each episode to a report and gathers
 * the errors, so that it fails at the end with all of them.
 */
using System.Globalization;

namespace Pobbles.Journeys;

[Collection("Engine")]
public sealed class WildChildTests
{
    const int SHORT_EPISODE_SECONDS = 60;
    const int LONG_EPISODE_SECONDS = 600;

    static readonly StartingPoint[] s_Starts = Enum.GetValues<StartingPoint>();

    public static TheoryData<StartingPoint> Starts => [.. s_Starts];

    [Theory]
    [MemberData(nameof(Starts))]
    public void RandomPlayBreaksNothing(StartingPoint a_Start)
    {
        using WildChild child = new((int)a_Start);
        child.Play(a_Start, SHORT_EPISODE_SECONDS);
    }

    /// <summary>Plays one episode for each seed, and goes on after a finding. README.md describes the settings.</summary>
    [LongRun]
    public void HoursOfRandomPlayBreakNothing()
    {
        // Hours become seconds, with a point as the decimal sign whatever the culture: 0.5 gives
        // 1800, which three full episodes fill. As the loop tests at its end, 0 still plays one.
        double wanted = double.Parse(Setting("HOURS")!, CultureInfo.InvariantCulture) * 3600;
        using StreamWriter report = new(Setting("REPORT") ?? "wild-child.txt") { AutoFlush = true };
        List<string> findings = [];
        double played = 0;
        int seed = int.Parse(Setting("SEED") ?? "100");
        do
        {
            StartingPoint start = s_Starts[seed % s_Starts.Length];
            WildChild child = new(seed) { Saves = Setting("SAVES"), Trace = Setting("TRACE") != null ? report : null };
            Exception? finding = Record.Exception(() => child.Play(start, LONG_EPISODE_SECONDS));
            if (Setting("KEEP") is { } folder)
                child.KeepSave(Path.Combine(folder, $"{seed}"));
            // An error while the child shuts down is a finding too, but one from the play itself
            // takes precedence below.
            Exception? atExit = Record.Exception(child.Dispose);
            played += child.PlayedSeconds;
            report.WriteLine($"Seed {seed++} from {start}: {child.PlayedSeconds:0} s, {played / 3600:0.00} hours in all");
            if ((finding ?? atExit) is { } error)
            {
                findings.Add(error.Message);
                report.WriteLine($"FINDING {error.Message}\n{error.InnerException?.StackTrace}\n");
            }
        } while (played < wanted);
        Assert.True(findings.Count == 0, string.Join("\n\n", findings));
    }

    static string? Setting(string a_Name) => Environment.GetEnvironmentVariable("WILD_" + a_Name);

    sealed class LongRunAttribute : FactAttribute
    {
        public LongRunAttribute() => Skip = Setting("HOURS") == null ? "Set WILD_HOURS to run it." : null;
    }
}
