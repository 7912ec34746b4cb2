namespace Pobbles.Game;

/// <summary>A named timer. It uses server time, so it keeps running while the game is closed.</summary>
public sealed class WaitTimer(string a_Name, DateTime a_Start, DateTime a_End, bool a_ResetEndTimeOnRemove = false)
{
    const int MAX_NAME_LENGTH = 255;
    const float CENTURY_SECONDS = 100f * 365 * 24 * 60 * 60;

    public string Name { get; } = Trim(a_Name);
    public DateTime StartTime { get; set; } = a_Start;
    public DateTime EndTime { get; set; } = a_End;

    /// <summary>Whether removing the timer sets <see cref="EndTime"/> to the time of removal.</summary>
    public bool ResetEndTimeOnRemove { get; } = a_ResetEndTimeOnRemove;

    static string Trim(string a_Name)
    {
        if (a_Name.Length <= MAX_NAME_LENGTH)
            return a_Name;
        string name = a_Name[..MAX_NAME_LENGTH];
        Log.Error(
            $"Cannot save a name longer than {MAX_NAME_LENGTH} characters! Trimming the string down now from:\n\n{a_Name}\n\nto:\n\n{name}"
        );
        return name;
    }

    static DateTime Now => ServerManager.GetEstimatedServerTimeNow();

    public bool HasTimeRemaining => Now <= EndTime;
    public TimeSpan TimeRemaining => EndTime - Now;
    public TimeSpan TimeElapsed => Now - StartTime;
    public TimeSpan TotalDuration => EndTime - StartTime;

    /// <summary>0 to 1.</summary>
    public float PercentComplete =>
        Now >= EndTime ? 1
        : StartTime > Now ? 0
        : (float)(TimeElapsed / TotalDuration);

    /// <summary>The end of a timer that starts now. A longer duration than a century is shortened to that.</summary>
    public static DateTime EndAfter(float a_Seconds) => Now.AddSeconds(Math.Clamp(a_Seconds, 0, CENTURY_SECONDS));

    /// <summary>Returns false, with zeros, if there is no timer or it has ended.</summary>
    public static bool GetProgress(WaitTimer? a_Timer, out float a_Progress, out TimeSpan a_TimeRemaining)
    {
        WaitTimer? running = a_Timer is { HasTimeRemaining: true } ? a_Timer : null;
        a_Progress = running?.PercentComplete ?? 0;
        a_TimeRemaining = running?.TimeRemaining ?? TimeSpan.Zero;
        return running != null;
    }

    /// <summary>Returns how much of the given interval overlaps the timer's own.</summary>
    public TimeSpan GetTimeElapsed(DateTime a_From, DateTime a_To)
    {
        DateTime from = a_From > StartTime ? a_From : StartTime,
            to = a_To < EndTime ? a_To : EndTime;
        return to > from ? to - from : TimeSpan.Zero;
    }

    public override string ToString() =>
        $"[WaitTimer: Name={Name}, StartTime={StartTime}, EndTime={EndTime}, TimeRemaining={TimeRemaining}, TimeElapsed={TimeElapsed}, "
        + $"TotalDuration={TotalDuration}, HasTimeRemaining={HasTimeRemaining}, PercentComplete={PercentComplete}]";
}

/// <summary>The player's timers, in the order in which they were added.</summary>
public sealed class WaitTimeData : BaseSerializedData
{
    const int FIRST_VERSION_WITH_BINARY_DATES = 25;

    public List<WaitTimer> m_WaitTimers { get; } = [];

    public WaitTimeData(EngineSerializer? a_Reader, int a_Version)
    {
        if (a_Reader == null)
            return;
        // Server times have no time zone, but saves mark them as UTC, and until version 43 as local.
        DateTime ReadDate() =>
            DateTime.SpecifyKind(
                a_Version < FIRST_VERSION_WITH_BINARY_DATES
                    ? a_Reader.DeserializeDateTimeOADate()
                    : a_Reader.DeserializeDateTime(),
                DateTimeKind.Unspecified
            );
        for (int left = a_Reader.DeserializeCount(); left > 0; left--)
            m_WaitTimers.Add(new(a_Reader.DeserializeString(), ReadDate(), ReadDate(), a_Reader.DeserializeBool()));
    }

    public override EngineSerializer GetEngineSerializer()
    {
        EngineSerializer writer = base.GetEngineSerializer();
        writer.Serialize(m_WaitTimers.Count);
        foreach (WaitTimer timer in m_WaitTimers)
        {
            writer.Serialize(timer.Name);
            writer.Serialize(DateTime.SpecifyKind(timer.StartTime, DateTimeKind.Utc));
            writer.Serialize(DateTime.SpecifyKind(timer.EndTime, DateTimeKind.Utc));
            writer.Serialize(timer.ResetEndTimeOnRemove);
        }
        return writer;
    }
}

public sealed partial class ServerSaveDataManager
{
    public WaitTimeData WaitTimeData
    {
        get => Read(SaveDataType.WaitTimer, static (a_Reader, a_Version) => new WaitTimeData(a_Reader, a_Version));
        set => Store(SaveDataType.WaitTimer, value);
    }
}
