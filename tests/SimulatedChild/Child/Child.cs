namespace Pobbles.SimulatedChild;

/// <summary>
/// A child who follows the story and its quests, and otherwise buys what it likes. It decides by what <see cref="Eyes"/> see and
/// acts through <see cref="Hands"/>.
/// </summary>
sealed partial class Child(Computer a_Computer, Habits a_Habits, Diary a_Diary, int a_Seed)
{
    const int MAX_TRIES = 3;
    const float IDLE_FRAME = 5;

    readonly Hands m_Hands = new(a_Computer, a_Habits.Slowness);
    readonly Random m_Random = new(a_Seed);

    /// <summary>How often each plan has failed in this visit.</summary>
    readonly Dictionary<string, int> m_Failures = [];

    /// <summary>Something that the child could do now.</summary>
    /// <param name="Try">Returns false if it did not work.</param>
    /// <param name="IsProgress">False for what can be done at any time, like collecting.</param>
    sealed record Plan(string Verb, string What, Func<bool> Try, bool IsProgress = true)
    {
        public string Name => $"{Verb} {What}";
    }

    /// <summary>Whether the last dialogue of the story has been read, and the last reward claimed.</summary>
    public bool HasFinishedStory =>
        Eyes.Era == Era.RenaissanceAge
        && !QuestRewards().Any()
        && ProgressionPointManager.Instance!.IsProgressionPointCompleted(EProgressionPoint.RenaissanceAge_TransitionToNextAge);

    /// <summary>Starts the game and plays until the island is free.</summary>
    public void Arrive()
    {
        m_Failures.Clear();
        m_Hands.SkipsPauses = !a_Diary.IsInFirstMinutes;
        a_Computer.Open();
        Respond();
        a_Diary.Trace($"challenges: {string.Join(", ", Eyes.OpenChallenges)}");
    }

    /// <summary>Plays until the time is up or the condition holds. It finishes what it has begun.</summary>
    public void Play(DateTime a_End, Func<bool> a_Stop)
    {
        bool isWaiting = false;
        while (a_Computer.Now < a_End && !a_Stop())
        {
            if (NextPlan() is { } plan)
            {
                isWaiting = false;
                Attempt(plan);
            }
            else
            {
                if (!isWaiting)
                    a_Diary.Trace(DescribeWant());
                isWaiting = true;
                a_Computer.Step(IDLE_FRAME);
                a_Diary.Idled(IDLE_FRAME);
            }
            Respond();
        }
    }

    /// <summary>What has failed is tried again when all else is done; by then it may no longer be hidden.</summary>
    Plan? NextPlan() =>
        Plans().FirstOrDefault(a_Plan => !m_Failures.ContainsKey(a_Plan.Name))
        ?? (m_Failures.Count > 0 ? Plans().FirstOrDefault(a_Plan => m_Failures[a_Plan.Name] < MAX_TRIES) : null);

    /// <summary>All that the child would like to do, the most urgent first.</summary>
    IEnumerable<Plan> Plans()
    {
        Func<IEnumerable<Plan>>[] kinds =
        [
            Finds,
            Bubbles,
            HelpRequests,
            QuestRewards,
            NewQuests,
            Tomes,
            LevelUps,
            Repairs,
            WantedPurchases,
            Voyages,
            Clearings,
            OtherPurchases,
            Trainings,
            Challenges,
            Tournament,
            Boxes,
            Hurries,
            Trades,
            QuestHints,
            MiniGames,
            Care,
        ];
        return kinds.SelectMany(a_Kind => a_Kind());
    }

    void Attempt(Plan a_Plan)
    {
        if (a_Plan.Try())
        {
            m_Failures.Remove(a_Plan.Name);
            a_Diary.Did(a_Plan.Verb, a_Plan.What, a_Plan.IsProgress);
            return;
        }
        a_Diary.Trace($"failed: {a_Plan.Name}. Last tap at {m_Hands.LastTap}. {Eyes.Describe()}");
        m_Failures[a_Plan.Name] = m_Failures.GetValueOrDefault(a_Plan.Name) + 1;
        if (m_Failures[a_Plan.Name] == MAX_TRIES)
            a_Diary.Note($"Gave up for a visit: {a_Plan.Name}");
    }
}
