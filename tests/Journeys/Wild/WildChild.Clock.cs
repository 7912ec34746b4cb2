namespace Pobbles.Journeys;

// The computer's clock, which the servers use too. It is wrong at times, travels and sleeps.
sealed partial class WildChild
{
    /// <summary>When the clock goes back by less during play, the timers may wait until it has caught up.</summary>
    const int MAX_WAIT_MINUTES = 31;

    static readonly TimeSpan[] s_ClockErrors = [.. new[] { -3653, -1, -1 / 24d, 1 / 24d, 1, 30, 400 }.Select(TimeSpan.FromDays)];
    static readonly string[] s_TimeZones = ["America/Los_Angeles", "America/New_York", "Europe/Berlin", "Asia/Tokyo"];

    TimeSpan m_ClockError;

    /// <summary>The play time in the save that is not from this episode.</summary>
    double m_PlayTimeBefore = double.NaN;

    void MisadjustClock()
    {
        m_ClockError = OneOf(s_ClockErrors);
        Note($"the computer's clock is off by {m_ClockError}");
    }

    void PutClockRight()
    {
        if (m_ClockError != default)
            Note("the clock is put right");
        m_ClockError = default;
    }

    void TravelSomewhere()
    {
        string zone = OneOf(s_TimeZones);
        Note($"travel to {zone}");
        Travel(zone);
    }

    /// <summary>On some systems, the first frame after a sleep lasts as long as that did.</summary>
    void Sleep()
    {
        TimeSpan time = OneOf(s_Absences);
        Note($"sleep for {time}");
        m_Now += time;
        FrameLoop.Step((float)time.TotalSeconds);
    }

    /// <summary>Returns what waits for a time that only a wrong clock has shown, or an empty text.</summary>
    string FindStandstill()
    {
        AccountData account = Save!.AccountData;
        DateTime latest = ServerManager.GetEstimatedServerTimeNow().AddMinutes(MAX_WAIT_MINUTES);
        if (WaitTimeManager.LocalPlayerInstance!.WaitTimers.FirstOrDefault(a_Timer => a_Timer.StartTime > latest) is { } timer)
            return $"The timer {timer.Name} begins only at {timer.StartTime}.";
        if (account.LastLoginDate > latest)
            return $"The presents wait for {account.LastLoginDate}.";
        if (DailyChallengeManager.LocalPlayerInstance!.DailyChallengeData.LastResetTimeStamp > latest)
            return "No new challenges come.";

        if (double.IsNaN(m_PlayTimeBefore))
            m_PlayTimeBefore = account.PlaySessionTime;
        if (account.PlaySessionTime > m_PlayTimeBefore + PlayedSeconds / 60 + 1)
            return $"{account.PlaySessionTime:0} minutes count as played.";

        if (NextContent() is { IsLesson: true, ID: var lesson })
        {
            ScolaServerManager.SendSeenInterventionContent(lesson, 60);
            Pause(1);
            if (NextContent() is { IsLesson: true })
                return "Each lesson is followed by another.";
        }
        return "";
    }

    /// <summary>What the next training would bring.</summary>
    (string ID, bool IsLesson) NextContent()
    {
        string id = "";
        ScolaServerManager.GetQuizOrInterventionURL(a_Next => id = a_Next.id, null);
        Pause(1);
        return (id, id.StartsWith("{L"));
    }
}
