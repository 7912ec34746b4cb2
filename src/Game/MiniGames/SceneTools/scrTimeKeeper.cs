namespace Pobbles.Game;

/// <summary>A game clock beside the engine's, with pause and resume. Times are in seconds.</summary>
public sealed class scrTimeKeeper : BehaviourSingleton<scrTimeKeeper>
{
    /// <summary>If false, the keeper starts paused.</summary>
    [Authored]
    bool m_AutoStart;
    float m_GameTime;

    /// <summary>Scaled time, counted while not paused.</summary>
    public float Time { get; private set; }
    public float DeltaTime { get; private set; }

    /// <summary>The real time since start-up at the last frame, and that frame's real length.</summary>
    public double RealTime { get; private set; }
    public float RealDeltaTime { get; private set; }
    public bool IsPaused { get; private set; }
    public bool IsInGame { get; private set; }
    public bool IsGameStarted { get; private set; }
    public bool IsGameOver { get; private set; }

    /// <summary>Tenths are cut off, not rounded: 5.99 gives "5.9s".</summary>
    public static string FormatTime(float a_Seconds) =>
        $"{(int)MathF.Floor(a_Seconds)}.{(int)((a_Seconds - MathF.Floor(a_Seconds)) * 10)}s";

    public static string FormatTimeShort(float a_Seconds) => $"{(int)MathF.Floor(a_Seconds)}s";

    /// <summary>In hundredths of a second.</summary>
    public int GetGameTime() => (int)(m_GameTime * 100);

    /// <summary>The real seconds of the current game, whatever the time scale.</summary>
    public float GetGameTimeF() => m_GameTime;

    public void Restart()
    {
        Log.Info("Restarting timekeeper...");
        Initialise();
    }

    void Initialise()
    {
        Time = 0;
        DeltaTime = 0;
        RealTime = Clock.Real;
        RealDeltaTime = 0;
        m_GameTime = 0;
        IsGameOver = false;
        IsInGame = false;
        IsPaused = !m_AutoStart;
        if (!IsPaused)
            Clock.Scale = 1;
    }

    public void PauseTime()
    {
        IsPaused = true;
        DeltaTime = 0;
        Clock.Scale = 0;
    }

    public void ResumeTime()
    {
        IsPaused = false;
        Clock.Scale = 1;
    }

    public void PreStartGame() => IsInGame = true;

    public void StartGame()
    {
        m_GameTime = 0;
        // Not 0, for callers that divide by it before the next frame.
        DeltaTime = .001f;
        IsGameStarted = true;
        IsPaused = false;
        IsGameOver = false;
    }

    public void EndGame()
    {
        IsGameOver = true;
        IsGameStarted = false;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Initialise();
    }

    protected override void OnFrame()
    {
        RealDeltaTime = (float)(Clock.Real - RealTime);
        RealTime = Clock.Real;
        DeltaTime = IsPaused ? 0 : Clock.Delta;
        Time += DeltaTime;
        if (!IsPaused && IsGameStarted && Clock.Scale > 0)
            m_GameTime += Clock.Delta / Clock.Scale;
    }
}
