namespace Pobbles.Journeys;

/// <summary>
/// One seeded episode of random play. Bursts of wild input and mishaps alternate with calm phases, in which the child must
/// get back to a usable island or menu. README.md lists what is checked.
/// </summary>
sealed partial class WildChild : Computer
{
    const int REMEMBERED_LINES = 60;

    readonly int m_Seed;
    readonly Random m_Random;
    readonly Queue<string> m_History = [];
    readonly Action<string> m_SystemOpener = Application.Opener;
    DateTime m_Now = new(2026, 3, 2, 15, 0, 0, DateTimeKind.Utc);

    /// <summary>The seconds of all frames so far. Clock jumps and absences do not count.</summary>
    public double PlayedSeconds { get; private set; }

    /// <summary>Receives each action and each line of the log.</summary>
    public TextWriter? Trace { get; init; }

    protected override bool PlaysStory => true;
    protected override bool PlaysChallenges => true;
    protected override bool PlaysTutorial => m_PlaysTutorial;

    public WildChild(int a_Seed)
    {
        m_Seed = a_Seed;
        m_Random = new(a_Seed);
        ServerClock.Device = () => m_Now + m_ClockError;
        Clock.Device = () => ServerClock.UtcNow + m_DeviceClockError;
        Application.Opener = _ => { };
    }

    /// <summary>Goes to the starting point and plays for at least the given time. Throws at the first finding.</summary>
    public void Play(StartingPoint a_Start, double a_Seconds)
    {
        try
        {
            GoTo(a_Start);
            if (Happens(.1))
                LimitPlay();
            for (double end = PlayedSeconds + a_Seconds; PlayedSeconds < end; )
            {
                RunWild(Math.Min(m_Random.Next(20, 180), end - PlayedSeconds));
                CalmDown();
                if (PlayedSeconds < end)
                    MoveOn();
            }
            CloseAndStart();
            CalmDown();
        }
        catch (Exception error)
        {
            CopyLog();
            throw new InvalidOperationException(
                $"Seed {m_Seed} from {a_Start}, after {PlayedSeconds:0} s: {error.Message}\n{Describe()}\n{string.Join('\n', m_History)}",
                error
            );
        }
    }

    public override void Dispose()
    {
        EndFaults();
        Travel(null);
        Application.Opener = m_SystemOpener;
        SetWindowSize(1280, 720);
        base.Dispose();
    }

    void RunWild(double a_Seconds)
    {
        // Some bursts mostly follow the game, so that they get deep into dialogues and quizzes.
        double sense = OneOf(0, .2, .5, .8);
        double mishaps = OneOf(0, .01, .04, .15);
        for (double end = PlayedSeconds + a_Seconds; PlayedSeconds < end; )
        {
            if (Happens(mishaps))
                SufferMishap();
            else if (Happens(.06) && UIManager.Instance is { StackOccupied: true })
                TryToLeave();
            else if (!Happens(sense) || !ActSensibly())
                ActWildly();
            Pause(OneOf(0, 0, .05f, .2f, .5f, .5f, 1, 1, 2, 5));
            if (Application.QuitRequested)
                CloseAndStart();
        }
    }

    /// <summary>Runs one frame and the checks. Replies arrive in the next frame, however busy the machine is.</summary>
    void Step(float a_Seconds = FRAME)
    {
        m_Now = m_Now.AddSeconds(a_Seconds);
        PlayedSeconds += a_Seconds;
        MainThread.IsHoldingPosted = PlayedSeconds < m_SlowUntil && PlayedSeconds < m_NextDelivery;
        if (!MainThread.IsHoldingPosted)
            m_NextDelivery = PlayedSeconds + m_Latency;
        FrameLoop.Step(a_Seconds);
        AwaitServers();
        CheckLog();
        CopyLog();
        AssertNoUnexpectedException();
        CheckSaving();
        CheckProgress();
    }

    void Pause(float a_Seconds)
    {
        for (; a_Seconds > 0; a_Seconds -= Clock.LONGEST_FRAME)
            Step(MathF.Min(a_Seconds, Clock.LONGEST_FRAME));
    }

    static void AwaitServers() =>
        Assert.True(SpinWait.SpinUntil(() => !MainThread.HasBackgroundWork, TimeSpan.FromMinutes(2)), "Background work hangs.");

    bool Happens(double a_Probability) => m_Random.NextDouble() < a_Probability;

    T OneOf<T>(params IReadOnlyList<T> a_Choices) => a_Choices[m_Random.Next(a_Choices.Count)];

    void Note(string a_Text)
    {
        string line = $"{PlayedSeconds, 8:0.00} {a_Text}";
        Trace?.WriteLine(line);
        m_History.Enqueue(line);
        if (m_History.Count > REMEMBERED_LINES)
            m_History.Dequeue();
    }

    void CopyLog()
    {
        lock (Lines)
        {
            foreach (string line in Lines)
            {
                if (line.StartsWith(nameof(LogLevel.Error)))
                    Note("    " + line.Split('\n')[0]);
                else
                    Trace?.WriteLine($"             {line}");
            }
            Lines.Clear();
        }
    }

    static string Describe()
    {
        IEnumerable<string> groups = Scenes
            .FindAll<UIGroup>()
            .Where(a_Group => a_Group.Active)
            .Select(a_Group => a_Group.Owner.Path);
        IEnumerable<string> texts = Scenes.FindAll<Text>().Select(a_Text => a_Text.Value).Where(a_Text => a_Text != "");
        return $"Scene {Scenes.Current}, dialogue {DialogueManager.Instance?.CurrentDialogue?.GetType().Name}, "
            + $"point {ProgressionPointManager.Instance?.GetActiveProgressionPointType()}, "
            + $"pointer at {HintTarget.ActiveHintTarget?.HintTargetID}, time scale {Clock.Scale}, "
            + $"input off {UIManager.Instance?.DisableInput}/{SceneInputManager.Instance?.DisableInput}, "
            + $"filter {Interface.ControlFilter != null}, saving off {Save?.IsSavingDisabled}.\n"
            + $"Open: {string.Join(", ", groups)}\nTexts: {string.Join(" | ", texts.Take(60))}";
    }
}
