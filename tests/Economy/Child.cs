namespace Pobbles.Economy;

/// <summary>
/// A simulated child that collects, builds, clears, sails and does some quizzes in each visit. It spends no
/// credits, follows its quests where it can, and otherwise buys what it likes.
/// </summary>
public sealed class Child(Island a_Island)
{
    // Durations in seconds. A quiz has five questions.
    const double A_TAP = 3,
        A_DECISION = 10,
        A_QUIZ = 150,
        A_GREAT_QUIZ = 480;
    const int SMALL_THING = 30;
    const int QUESTIONS = Constants.NUM_QUIZ_QUESTIONS_TO_ANSWER_TRAIN_FLIMBO;
    static readonly int[] s_RightAnswers = [4, 5, 3, 4];

    int m_Quizzes;

    /// <summary>The number of actions in this visit, not counting collecting and quizzes.</summary>
    public int Steps { get; private set; }

    /// <summary>The longest time in this visit in which there was nothing to do but wait.</summary>
    public double LongestWait { get; private set; }

    /// <summary>How many buildings, upgrades and clearings were affordable in this visit after collecting.</summary>
    public int? Choice { get; private set; }

    public void Visit(double a_Seconds, int a_Quizzes)
    {
        double end = a_Island.Now + a_Seconds;
        Steps = 0;
        LongestWait = 0;
        Choice = null;
        while (a_Island.Now < end)
        {
            if (DoSomething(ref a_Quizzes) is > 0 and var time)
            {
                a_Island.Advance(a_Island.Now + time);
                continue;
            }
            double wait = Math.Min(a_Island.NextChange, end - a_Island.Now) + 1;
            LongestWait = Math.Max(LongestWait, wait);
            a_Island.Advance(a_Island.Now + wait);
        }
    }

    double DoSomething(ref int a_Quizzes)
    {
        if (a_Island.ClaimQuest() || a_Island.Collect())
        {
            return A_TAP;
        }
        Choice ??= a_Island.AffordableCount;
        if (a_Island.IsQuizDue)
        {
            a_Island.PassQuiz();
            return A_GREAT_QUIZ;
        }
        if (ReadTome() || LevelUp() || Build() || Clear() || a_Island.Sail())
        {
            Steps++;
            return A_DECISION;
        }
        if (a_Quizzes > 0)
        {
            a_Quizzes--;
            int right = s_RightAnswers[m_Quizzes++ % s_RightAnswers.Length];
            a_Island.Train(WhomToTrain(), right, QUESTIONS - right);
            return A_QUIZ;
        }
        return 0;
    }

    bool ReadTome() => a_Island.UnreadTomes.Any(a_Island.Read);

    // Wisdom is saved up for a tome whose other requirements are met.
    bool LevelUp() =>
        !a_Island.UnreadTomes.Any(a_Tome => a_Island.MissingFor(a_Tome) == null) && a_Island.Creatures.Any(a_Island.LevelUp);

    bool Build()
    {
        HashSet<string> wanted = [.. a_Island.WantedEvents, .. a_Island.HintedBuildings];
        List<Purchase> offers = [.. a_Island.Offers().OrderBy(a_Offer => a_Offer.Coins)];
        // The tower quests tell the child to build camps, which train the generals.
        bool wantsCamps = wanted.Contains(Constants.EVENT_STR_DYNASTY_NUM_TOWERS_CAPTURED);
        List<Purchase> asked =
        [
            .. offers.Where(a_Offer =>
                wanted.Contains(a_Offer.Type.m_ID)
                || (wantsCamps && a_Offer.Type.m_ID.Contains("Barracks"))
                || a_Offer.Level.WorldEventAwards.Any(a_Award => wanted.Contains(a_Award.m_WorldEventID))
            ),
        ];
        if (asked.Exists(a_Island.Buy))
        {
            return true;
        }
        // While saving for something big, the child still buys small things.
        int most = asked.Count > 0 ? asked[0].Coins / SMALL_THING : int.MaxValue;
        return offers.Exists(a_Offer => a_Offer.Coins <= most && a_Island.Buy(a_Offer));
    }

    bool Clear() =>
        a_Island
            .ObstaclesInReach.OrderBy(a_Obstacle => a_Obstacle.m_HiddenTomeID + a_Obstacle.m_WorldEventID == "")
            .ToList()
            .Exists(a_Island.Clear);

    /// <summary>The creature that a tome or a quest requires; otherwise the one with the lowest level.</summary>
    Creature WhomToTrain()
    {
        foreach (DBData_Tome tome in a_Island.UnreadTomes)
        {
            if (
                a_Island.MissingFor(tome) is { } missing
                && a_Island
                    .Creatures.Where(a_Creature =>
                        a_Creature.Fits(missing) && a_Creature.Level < missing.m_FlimboLevel && !a_Creature.IsReady
                    )
                    .MaxBy(a_Creature => a_Creature.Experience)
                    is { } pupil
            )
            {
                return pupil;
            }
        }
        foreach (
            string wanted in a_Island.WantedEvents.Where(a_Event =>
                a_Event.StartsWith(Constants.EVENT_STR_ANY_FLIMBO_ADVANCED_TO_LEVEL, StringComparison.Ordinal)
            )
        )
        {
            int level = int.Parse(wanted[^1..]) - 1;
            if (
                a_Island
                    .Creatures.Where(a_Creature => a_Creature.Level == level && !a_Creature.IsReady)
                    .MaxBy(a_Creature => a_Creature.Experience) is
                { } pupil
            )
            {
                return pupil;
            }
        }
        return a_Island.Creatures.MinBy(a_Creature => a_Creature.Experience)!;
    }
}
