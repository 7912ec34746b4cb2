/*
 * Run sets up the computer, diary and child, then PlayDays goes through the dates and makes one
 * Visit for each hour in the habits. Visit lets the child play until its time is up, and calls
 * BeginEra whenever the era on screen differs from m_Era. Setting m_IsOver ends the loops of both
 * days and visits.
 */
namespace Pobbles.SimulatedChild;

/// <summary>Lets a child play day after day, closing the game between visits.</summary>
sealed class Simulation(Habits a_Habits, Action<string> a_Print)
{
    const int MAX_DAYS_WITHOUT_QUEST = 14;
    const int FIRST_QUIZZES = 3;

    Computer m_Computer = null!;
    Diary m_Diary = null!;
    Child m_Child = null!;
    Era m_Era;
    bool m_IsOver;

    public int Seed { get; init; } = 1;

    /// <summary>The data folder to go on from; null for a first start.</summary>
    public string? From { get; init; }

    /// <summary>The folder that receives a copy of the data folder at the start and at the end of each era.</summary>
    public string? Saves { get; init; }

    /// <summary>Stops on arrival in this era.</summary>
    public Era? Until { get; init; }
    public int MaxVisits { get; init; } = int.MaxValue;
    public TextWriter? Trace { get; init; }

    /// <summary>Plays and prints the results. Throws if the game throws or the child gets stuck.</summary>
    public Diary Run()
    {
        using Computer computer = m_Computer = new(From, Seed);
        using Diary diary = m_Diary = new(computer, Trace);
        m_Child = new(computer, a_Habits, diary, Seed);
        a_Print(Diary.DAY_HEADING);
        try
        {
            PlayDays();
        }
        catch
        {
            // The last traced lines show what led to the failure; the summary follows from the
            // finally block in either case.
            a_Print(diary.RecentLines);
            throw;
        }
        finally
        {
            foreach (string line in diary.Summary())
                a_Print(line);
        }
        return diary;
    }

    void PlayDays()
    {
        int visits = 0;
        for (DateTime date = m_Computer.Now.Date; !m_IsOver; date = date.AddDays(1))
        {
            int count = a_Habits.Hours.Length;
            for (int i = 0; i < count && !m_IsOver; i++)
            {
                m_Computer.StayOffUntil(date.AddHours(a_Habits.Hours[i]));
                bool isFirst = From == null && visits == 0;
                // Spreads the day's quizzes over its visits, the earlier ones taking the
                // remainder: 4 quizzes in 3 visits give 6/3, 5/3 and 4/3, that is 2, 1 and 1.
                m_Child.QuizzesLeft = isFirst ? FIRST_QUIZZES : (a_Habits.Quizzes + count - 1 - i) / count;
                m_Child.GamesLeft = a_Habits.Games;
                Visit(isFirst);
                // The operator does not short-circuit, so the visit is counted even when the game
                // is already over.
                m_IsOver |= ++visits == MaxVisits;
            }
            foreach (Day day in m_Diary.Days.Where(a_Day => a_Day.Date == date))
                a_Print(m_Diary.Describe(day));
            Day today = m_Diary.Days[^1];
            // Today is among the days counted, so the fifteenth day of an era with the same number
            // of finished quests throws.
            if (m_Diary.Days.Count(a_Day => a_Day.Era == today.Era && a_Day.Quests == today.Quests) > MAX_DAYS_WITHOUT_QUEST)
                throw new InvalidOperationException($"A dead end: no quest finished for {MAX_DAYS_WITHOUT_QUEST} days.");
        }
    }

    void Visit(bool a_IsFirst)
    {
        DateTime end = m_Computer.Now.AddMinutes(a_IsFirst ? Diary.FIRST_MINUTES : a_Habits.Minutes);
        m_Diary.BeginVisit(a_IsFirst);
        m_Child.Arrive();
        do
        {
            if (Eyes.Era != m_Era)
                BeginEra();
            // An era change also ends Play; the loop then begins the new era and goes on with what
            // is left of the same visit.
            m_Child.Play(end, () => m_IsOver || Eyes.Era != m_Era || m_Child.HasFinishedStory);
        } while (Eyes.Era != m_Era);
        m_IsOver |= m_Child.HasFinishedStory;

        bool isWonderRising = Diary.Wonder is { UpgradeComponent.CurrentLevel: 0 };
        m_Computer.Close();
        // Comes after Close, so that exceptions thrown while closing count too, and before the
        // copy, so that a failed game is not saved.
        m_Diary.ThrowIfGameFailed();
        if (Saves != null && isWonderRising)
            m_Computer.CopyDataTo(Path.Combine(Saves, $"{m_Era}-end"));
    }

    void BeginEra()
    {
        // A run that goes on from a save may enter its first era midway, so that era gets no start
        // copy.
        bool isResuming = From != null && m_Era == Era.None;
        m_Era = Eyes.Era;
        m_IsOver = m_Era == Until;
        if (Saves == null || isResuming)
            return;
        // The data is copied while the game is closed, and the child must then arrive again for
        // the visit to go on.
        m_Computer.Close();
        m_Computer.CopyDataTo(Path.Combine(Saves, $"{m_Era}-start"));
        m_Child.Arrive();
    }
}
