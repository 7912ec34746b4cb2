using System.Collections.Concurrent;

namespace Pobbles.SimulatedChild;

/// <summary>Records what the child does, how long it waits and what goes wrong.</summary>
sealed partial class Diary : IDisposable
{
    public const int FIRST_MINUTES = 20;
    const int TRACE_LINES = 40;

    readonly Computer m_Computer;
    readonly TextWriter? m_Trace;
    readonly Queue<string> m_Recent = [];
    readonly ConcurrentQueue<Exception> m_Exceptions = [];
    DateTime m_FirstStart,
        m_LastLook,
        m_WonderDay;
    double m_Idle;
    string m_LastVerb = "";

    /// <param name="a_Trace">Receives a line for each action and each text read; may be null.</param>
    public Diary(Computer a_Computer, TextWriter? a_Trace)
    {
        m_Computer = a_Computer;
        m_Trace = a_Trace;
        Log.Written += OnLogged;
        Log.ExceptionCaught += m_Exceptions.Enqueue;
    }

    public List<Day> Days { get; } = [];

    /// <summary>Oddities that did not stop the child, and how often each occurred.</summary>
    public ConcurrentDictionary<string, int> Notes { get; } = [];

    /// <summary>The last known state of each quest of the eras played.</summary>
    public OrderedDictionary<string, QuestState> Quests { get; } = [];

    /// <summary>The time from the first start to each first experience.</summary>
    public OrderedDictionary<string, TimeSpan> Firsts { get; } = [];

    /// <summary>In the first minutes: the longest time in seconds with nothing to do or to tap.</summary>
    public double LongestEarlyWait { get; private set; }

    /// <summary>Null until this era's wonder stands.</summary>
    public int? DaysSinceWonder => m_WonderDay == default ? null : (m_Computer.Now.Date - m_WonderDay).Days;

    public bool IsInFirstMinutes => m_Computer.Now < m_FirstStart.AddMinutes(FIRST_MINUTES);

    /// <summary>The building that ends the era; null until it is placed.</summary>
    public static GameEntity_Building? Wonder =>
        Eyes.Buildings.FirstOrDefault(a_Building =>
            a_Building.Data.m_ID.Split('.')[^1] is "Stonehenge" or "Pyramid" or "GreatWall" or "Conservatory"
        );

    public string RecentLines => string.Join('\n', m_Recent);

    Day? Today => Days.LastOrDefault();

    public void BeginVisit(bool a_IsFirstStart)
    {
        m_LastLook = m_Computer.Now;
        m_Idle = 0;
        m_LastVerb = "arrive";
        if (a_IsFirstStart)
            m_FirstStart = m_Computer.Now;
        Trace("starts the game");
    }

    public void Did(string a_Verb, string a_What, bool a_IsProgress)
    {
        Trace($"{a_Verb} {a_What}");
        // Collecting a few coins each minute does not make waiting any shorter.
        if (a_Verb != "collect")
            m_Idle = 0;
        Today?.Steps += a_IsProgress ? 1 : 0;
        if (Today != null)
            Add(Today.Actions, a_Verb, 1);
        if (a_Verb != "answer")
            m_LastVerb = a_Verb;
    }

    public void Idled(float a_Seconds)
    {
        m_Idle += a_Seconds;
        m_LastVerb = "wait";
        Today!.IdleSeconds += a_Seconds;
        Today.LongestIdle = Math.Max(Today.LongestIdle, m_Idle);
        Watched((float)m_Idle);
    }

    /// <param name="a_Seconds">How long the screen has offered nothing so far.</param>
    public void Watched(float a_Seconds)
    {
        if (!IsInFirstMinutes)
            return;
        LongestEarlyWait = Math.Max(LongestEarlyWait, a_Seconds);
        if (!HelperFunctions.IsInAgeScene() || Eyes.IsLoading)
            return;
        First("island", true);
        First("quiz", Eyes.Creatures.Any(a_Creature => a_Creature.FlimboUpgradable.CurrentXP > 0));
        First("level-up", Eyes.Creatures.Any(a_Creature => a_Creature.FlimboUpgradable.CurrentLevel > 1));
        First("hut", Eyes.Buildings.Count > 0 && ServerSaveDataManager.IsInLocalPlayerInstance);
        First("free play", StartingTutorial.IsCompleted);
    }

    /// <summary>Brings today's line up to date. The island must be free.</summary>
    public void LookAtIsland()
    {
        Day? before = Today;
        if (before?.Era != Eyes.Era)
            m_WonderDay = default;
        if (before?.Era != Eyes.Era || before.Date != m_Computer.Now.Date)
            Days.Add(new(Eyes.Era, m_Computer.Now.Date));
        if (m_WonderDay == default && Wonder?.UpgradeComponent.CurrentLevel > 0)
            m_WonderDay = m_Computer.Now.Date;

        Day today = Today!;
        if (before?.Era == today.Era)
        {
            Add(today.CoinsBy, m_LastVerb, Eyes.Coins - before.Coins);
            Add(today.WisdomBy, m_LastVerb, Eyes.Wisdom - before.Wisdom);
        }
        foreach (DBData_Quest quest in Eyes.Quests)
            Quests[quest.m_ID] = UIQuestTab.StateOf(quest);
        today.Challenges = DailyChallengeManager.LocalPlayerInstance!.ActiveChallenges.Count(a_One =>
            a_One.Record.ChallengeCompleted
        );
        today.Level = Eyes.Level;
        today.Coins = Eyes.Coins;
        today.Wisdom = Eyes.Wisdom;
        today.Energy = Eyes.Energy;
        today.Buildings = Eyes.Buildings.Count;
        today.Creatures = Eyes.Creatures.Count();
        today.Quests = Eyes.Quests.Count(a_Quest => Quests[a_Quest.m_ID] == QuestState.RewardClaimed);
        double seconds = (m_Computer.Now - m_LastLook).TotalSeconds;
        today.PlayedSeconds += seconds;
        Add(today.SecondsBy, m_LastVerb, (int)Math.Round(seconds));
        m_LastLook = m_Computer.Now;
        Watched(0);
    }

    public void Note(string a_Text)
    {
        Trace($"note: {a_Text}");
        Notes.AddOrUpdate(a_Text, 1, (_, a_Count) => a_Count + 1);
    }

    public void Trace(string a_Text)
    {
        string line = $"{m_Computer.Now:MM-dd HH:mm:ss} {a_Text.ReplaceLineEndings(" ")}";
        lock (m_Recent)
        {
            m_Trace?.WriteLine(line);
            m_Recent.Enqueue(line);
            if (m_Recent.Count > TRACE_LINES)
                m_Recent.Dequeue();
        }
    }

    public void ThrowIfGameFailed()
    {
        if (m_Exceptions.TryDequeue(out Exception? error))
            throw new InvalidOperationException("The game threw an exception.", error);
    }

    public void Dispose()
    {
        Log.Written -= OnLogged;
        Log.ExceptionCaught -= m_Exceptions.Enqueue;
    }

    void First(string a_What, bool a_HasHappened)
    {
        if (a_HasHappened)
            Firsts.TryAdd(a_What, m_Computer.Now - m_FirstStart);
    }

    void OnLogged(LogLevel a_Level, string a_Text)
    {
        if (a_Level >= LogLevel.Warning)
            Note($"{a_Level}: {a_Text.Split('\n')[0]}");
    }

    static void Add(Dictionary<string, int> a_Sums, string a_Key, int a_Amount)
    {
        if (a_Amount > 0)
            a_Sums[a_Key] = a_Sums.GetValueOrDefault(a_Key) + a_Amount;
    }
}
