/*
 * Brings trouble on the game from outside: lost focus, new window sizes, restarts, wrong clocks,
 * failing and slow servers. SufferMishap draws one of them, also in the middle of a drag. Faults,
 * slowness and clock errors outlast the call that causes them; Step reads the latency fields to
 * hold replies back, and EndFaults ends faults and slowness. Closing and killing both lead to
 * StartAnew, where the order of the steps matters.
 */
namespace Pobbles.Journeys;

// What happens to the window, the process, the clocks and the servers.
sealed partial class WildChild
{
    static readonly Fault[] s_Faults =
    [
        new() { ErrorCode = 99 },
        new() { CutConnection = true },
        new() { EmptyBody = true },
        new() { HttpStatus = 500 },
        new() { Reply = "<html>Please sign in to this network.</html>" },
    ];
    static readonly TimeSpan[] s_Absences =
    [
        .. new[] { 0, 1, 10, 29, 45, 300, 1500, 12000 }.Select(a_Minutes => TimeSpan.FromMinutes(a_Minutes)),
    ];

    /// <summary>
    /// Added on top of the servers' time, so it sets the device apart from them, whereas
    /// m_ClockError shifts both together.
    /// </summary>
    TimeSpan m_DeviceClockError;
    bool m_HasFaults;

    /// <summary>Until this played time, replies are delivered only every <see cref="m_Latency"/> seconds.</summary>
    double m_SlowUntil;
    double m_Latency;
    /// <summary>
    /// Step moves this on by m_Latency at each delivery. With a latency of 8, a delivery at 100 s
    /// is followed by the next at 108 s.
    /// </summary>
    double m_NextDelivery;

    bool AreServersWell => !m_HasFaults && PlayedSeconds >= m_SlowUntil;

    /// <summary>
    /// A method that is listed twice is twice as likely, here 2 in 19 instead of 1 in 19.
    /// </summary>
    void SufferMishap() =>
        OneOf<Action>(
            LoseFocus,
            Minimise,
            ResizeWindow,
            CloseAndStart,
            KillAndStart,
            StumbleWhileStarting,
            JumpAhead,
            JumpAhead,
            MisadjustDeviceClock,
            MisadjustClock,
            PutClockRight,
            TravelSomewhere,
            Sleep,
            BreakServer,
            BreakServer,
            SlowDownServers,
            SlowDownServers,
            EndFaults,
            EndFaults
        )();

    void LoseFocus()
    {
        Note("lose the focus");
        Application.SetFocused(false);
        Input.Cancel();
        Pause(OneOf(.05f, 2));
        Application.SetFocused(true);
    }

    void Minimise()
    {
        TimeSpan away = OneOf(s_Absences);
        Note($"minimise for {away}");
        Application.SetFocused(false);
        Input.Cancel();
        Application.SetPaused(true);
        // The time passes while the game is paused and without a frame, so PlayedSeconds does not
        // grow.
        m_Now += away;
        Application.SetPaused(false);
        Application.SetFocused(true);
    }

    void ResizeWindow()
    {
        (int width, int height) = OneOf((1024, 576), (1280, 720), (1024, 768), (2560, 1080));
        Note($"resize to {width} x {height}");
        SetWindowSize(width, height);
    }

    static void SetWindowSize(int a_Width, int a_Height)
    {
        // Both need the same size, because pixels are chosen from Camera.Screen but hit-tested by
        // Interface.
        Interface.Resize(a_Width, a_Height);
        Camera.Screen = new(a_Width, a_Height);
    }

    void CloseAndStart()
    {
        Note("close the game");
        // With faults or held replies the last save may not arrive, so the progress is noted as
        // confirmed only if the servers are well, and before the game closes.
        if (AreServersWell && IsSavingOwnIsland)
        {
            m_Confirmed = Progress.Read();
            m_BalancesAtClose = Progress.Balances();
        }
        Application.Close();
        StartAnew();
    }

    void KillAndStart()
    {
        Note("kill the game");
        StartAnew();
    }

    void StumbleWhileStarting()
    {
        CloseAndStart();
        // Between 0 and 44 frames pass, so the next mishap strikes at different stages of the
        // start.
        for (int frames = m_Random.Next(45); frames > 0; frames--)
            Step();
        OneOf<Action>(BreakServer, BreakServer, SlowDownServers, Minimise, CloseAndStart, KillAndStart)();
    }

    void StartAnew()
    {
        Application.Reopen();
        SetWindowSize(1280, 720);
        // Background work must end before the posted replies are discarded. Otherwise a late reply
        // to the closed game could still reach the new one.
        AwaitServers();
        MainThread.DiscardPosted();
        m_Unconfirmed = null;
        m_Now += OneOf(s_Absences);
        Start();
        AwaitServers();
    }

    /// <summary>The computer sleeps without telling the game.</summary>
    void JumpAhead()
    {
        TimeSpan time = OneOf(s_Absences);
        Note($"both clocks jump by {time}");
        m_Now += time;
    }

    void MisadjustDeviceClock()
    {
        m_DeviceClockError = OneOf(s_Absences) * OneOf(-1, 1);
        Note($"the device's clock is off by {m_DeviceClockError}");
    }

    void BreakServer()
    {
        Fault fault = OneOf(s_Faults) with { Times = OneOf(1, 1, 2, 5, int.MaxValue) };
        string server = OneOf("game", "web", "both");
        // Resetting Times makes the copy equal to its entry in s_Faults again, which the search
        // for the index needs.
        Note($"fault {Array.IndexOf(s_Faults, fault with { Times = int.MaxValue })} on {server} server, {fault.Times} times");
        m_HasFaults = true;
        if (server != "web")
            Servers.Game.Faults.Set(Faults.EVERY_OPERATION, fault);
        if (server != "game")
            Servers.Http.Faults.Set(Faults.EVERY_OPERATION, fault);
    }

    void SlowDownServers()
    {
        // With 120, one delivery still passes and then replies are held for nearly the whole slow
        // period.
        m_Latency = OneOf(.5, 2, 2, 8, 120);
        m_SlowUntil = PlayedSeconds + 120;
        Note($"replies take up to {m_Latency} s");
    }

    void EndFaults()
    {
        PutClockRight();
        if (!AreServersWell)
            Note("the servers recover");
        Servers.Game.Faults.Clear();
        Servers.Http.Faults.Clear();
        m_HasFaults = false;
        m_SlowUntil = 0;
        // Held replies are released now, without waiting for the next Step to work it out.
        MainThread.IsHoldingPosted = false;
    }
}
