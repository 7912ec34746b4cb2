namespace Pobbles.Economy;

/// <summary>One visit: actions, longest idle time, longest timer started, and how many things were affordable.</summary>
public sealed record Visit(int Steps, double LongestWait, double LongestWork, int Choice);

/// <summary>One day on the island, as the child leaves it in the evening.</summary>
public sealed record Day(
    Era Era,
    int Number,
    int Level,
    int Earned,
    int Coins,
    int CoinCap,
    int Wisdom,
    int Energy,
    int Quests,
    int Buildings,
    List<Visit> Visits,
    string Next
);

/// <summary>How a child plays: the hours of its daily visits, how long they last, and how many quizzes it does in each.</summary>
public sealed record Habits(double[] Hours, double Minutes, int Quizzes)
{
    /// <summary>After school, before supper and before bed, with a quiz or two in between.</summary>
    public static readonly Habits Ordinary = new([15, 17.5, 19.5], 10, 4);
    public static readonly Habits Rare = new([17], 10, 1);
    public static readonly Habits Eager = new([7, 14, 16, 18, 20], 20, 15);
}

/// <summary>Simulates one child through all eras.</summary>
public sealed class Playthrough
{
    const double MINUTE = 60,
        HOUR = 60 * MINUTE,
        DAY = 24 * HOUR;
    const int LONGEST_ERA = 100,
        FIRST_MINUTES = 20,
        FIRST_QUIZZES = 4;
    static readonly Era[] s_OrderOfPlay = [Era.StoneAge, Era.BronzeAge, Era.DynastyAge, Era.RenaissanceAge];

    readonly Habits m_Habits;

    public readonly List<Day> Days = [];

    /// <summary>Eras whose wonder the child has built.</summary>
    public readonly List<Era> Finished = [];

    public Visit FirstSession => Days[0].Visits[0];

    public int LostCoins { get; private set; }

    public Playthrough(DesignTables a_Tables, Habits a_Habits)
    {
        m_Habits = a_Habits;
        Chance.Seed(7);
        Purse purse = new();
        double now = a_Habits.Hours[0] * HOUR;
        foreach (Era era in s_OrderOfPlay)
        {
            now = Play(a_Tables, era, purse, now);
        }
        LostCoins = purse.Lost;
    }

    double Play(DesignTables a_Tables, Era a_Era, Purse a_Purse, double a_Now)
    {
        a_Purse.EmptyCoins();
        Island island = new(a_Tables, a_Era, a_Purse, a_Now);
        Child child = new(island);
        for (int day = 1; day <= LONGEST_ERA && !island.IsFinished; day++)
        {
            double midnight = Math.Floor(island.Now / DAY) * DAY;
            int earned = a_Purse.Earned;
            List<Visit> visits = [];
            int quizzes = m_Habits.Quizzes;
            for (int i = 0; i < m_Habits.Hours.Length && !island.IsFinished; i++)
            {
                bool isFirst = Days.Count == 0 && i == 0;
                island.Advance(Math.Max(island.Now, midnight + m_Habits.Hours[i] * HOUR));
                int share = isFirst ? FIRST_QUIZZES : (quizzes + m_Habits.Hours.Length - i - 1) / (m_Habits.Hours.Length - i);
                quizzes = Math.Max(0, quizzes - share);
                island.LongestWork = 0;
                child.Visit((isFirst ? FIRST_MINUTES : m_Habits.Minutes) * MINUTE, share);
                visits.Add(new Visit(child.Steps, child.LongestWait, island.LongestWork, child.Choice ?? 0));
            }
            Days.Add(Evening(island, a_Purse, day, a_Purse.Earned - earned, visits));
            island.Advance(midnight + DAY);
        }
        if (island.IsFinished)
        {
            Finished.Add(a_Era);
        }
        return island.Now;
    }

    static Day Evening(Island a_Island, Purse a_Purse, int a_Day, int a_Earned, List<Visit> a_Visits)
    {
        return new Day(
            a_Island.Era,
            a_Day,
            a_Island.Level,
            a_Earned,
            a_Purse.Coins,
            a_Purse.CoinCap,
            a_Purse.Wisdom,
            a_Purse.Energy,
            a_Island.CompletedQuestCount,
            a_Island.Standing.Count,
            a_Visits,
            string.Join(", ", a_Island.ActiveQuests.Select(a_Quest => a_Quest.m_ID.Split('.')[^1]))
        );
    }
}
