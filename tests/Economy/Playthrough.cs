namespace Pobbles.Economy;

/// <summary>One day on the island, as the child leaves it in the evening.</summary>
public sealed record Day(Era Era, int Number, int Level, int Earned, int Coins, int CoinCap, int Wisdom, int Energy, int Quests, int Buildings, int Steps, double LongestWait, int Affordable, string Next);

/// <summary>The way of one child through all eras.</summary>
public sealed class Playthrough
{
    const double MINUTE = 60, HOUR = 60 * MINUTE, DAY = 24 * HOUR;
    const int LONGEST_ERA = 60;
    static readonly Era[] s_OrderOfPlay = [Era.StoneAge, Era.BronzeAge, Era.DynastyAge, Era.RenaissanceAge];
    // After school, before supper, before bed: when a visit begins, and its quizzes.
    static readonly (double Start, int Quizzes)[] s_Visits = [(15 * HOUR, 2), (17.5 * HOUR, 1), (19.5 * HOUR, 1)];

    public readonly List<Day> Days = [];

    /// <summary>Seconds for which the child had nothing to do in its very first session.</summary>
    public double FirstWait { get; private set; }

    public int LostCoins { get; private set; }

    public Playthrough(DesignTables a_Tables)
    {
        Chance.Seed(7);
        Purse purse = new();
        double now = s_Visits[0].Start;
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
            int steps = 0;
            double wait = 0;
            for (int i = 0; i < s_Visits.Length && !island.IsFinished; i++)
            {
                bool isFirst = day == 1 && i == 0;
                island.Advance(Math.Max(island.Now, midnight + s_Visits[i].Start));
                child.Visit(isFirst ? 20 * MINUTE : 10 * MINUTE, isFirst ? 4 : s_Visits[i].Quizzes);
                steps += child.Steps;
                wait = Math.Max(wait, child.LongestWait);
                if (isFirst && a_Era == Era.StoneAge)
                {
                    FirstWait = child.LongestWait;
                }
            }
            Days.Add(Evening(island, a_Purse, day, steps, wait));
            island.Advance(midnight + DAY);
        }
        return island.Now;
    }

    static Day Evening(Island a_Island, Purse a_Purse, int a_Day, int a_Steps, double a_Wait)
    {
        List<Purchase> offers = [.. a_Island.Offers()];
        return new Day(a_Island.Era, a_Day, a_Island.Level, a_Purse.Earned, a_Purse.Coins, a_Purse.CoinCap, a_Purse.Wisdom, a_Purse.Energy, a_Island.CompletedQuestCount,
            a_Island.Standing.Count, a_Steps, a_Wait, offers.Count(a_Offer => a_Purse.CanPay(a_Offer.Coins, a_Offer.Wisdom)),
            string.Join(", ", a_Island.ActiveQuests.Select(a_Quest => a_Quest.m_ID.Split('.')[^1])));
    }
}
