/*
 * Turns the recorded days, firsts, quests and notes into printable text. Describe makes the table
 * row of a single Day, which lines up with DAY_HEADING. Summary groups the days by era and uses
 * Totals to merge their counts by verb. Summary is an iterator, so it reads the diary only while a
 * caller enumerates it.
 */
namespace Pobbles.SimulatedChild;

sealed partial class Diary
{
    public const string DAY_HEADING =
        "era            day level coins earned wisdom energy quests challenges built pobbles steps played idle";

    /// <summary>One line of the table under <see cref="DAY_HEADING"/>. Times are in minutes.</summary>
    public string Describe(Day a_Day)
    {
        // Counts recorded days rather than subtracting dates, so the first day of an era is 1.
        int number = Days.Count(a_Other => a_Other.Era == a_Day.Era && a_Other.Date <= a_Day.Date);
        // Coins is the evening balance, while earned adds up the gains only, because Add drops
        // amounts of zero or less. The widths must match the columns of DAY_HEADING.
        return $"{a_Day.Era, -14} {number, 3} {a_Day.Level, 5} {a_Day.Coins, 5} {a_Day.CoinsBy.Values.Sum(), 6} {a_Day.Wisdom, 6} "
            + $"{a_Day.Energy, 6} {a_Day.Quests, 6} {a_Day.Challenges, 10} {a_Day.Buildings, 5} {a_Day.Creatures, 7} {a_Day.Steps, 5} "
            + $"{a_Day.PlayedSeconds / 60, 6:0} {a_Day.IdleSeconds / 60, 4:0}";
    }

    public IEnumerable<string> Summary()
    {
        foreach (IGrouping<Era, Day> era in Days.GroupBy(a_Day => a_Day.Era))
        {
            double played = era.Sum(a_Day => a_Day.PlayedSeconds);
            yield return $"{era.Key}: {era.Count()} days, level {era.Last().Level}, {played / 3600:0.0} hours played, "
                + $"{era.Sum(a_Day => a_Day.IdleSeconds) / played:0%} idle, at most {era.Max(a_Day => a_Day.LongestIdle):0} s in a row";
            yield return $"  did: {Totals(era, a_Day => a_Day.Actions)}";
            yield return $"  seconds for: {Totals(era, a_Day => a_Day.SecondsBy)}";
            yield return $"  coins from: {Totals(era, a_Day => a_Day.CoinsBy)}";
            yield return $"  wisdom from: {Totals(era, a_Day => a_Day.WisdomBy)}";
        }
        // Without a first start, as when going on from a save, Watched returns early and Firsts
        // stays empty.
        if (Firsts.Count > 0)
        {
            // The format leaves out hours, which loses nothing because Watched records firsts only
            // within FIRST_MINUTES.
            yield return $"First: {string.Join(", ", Firsts.Select(a_First => $"{a_First.Key} after {a_First.Value:m\\:ss}"))}.";
            yield return $"Longest wait in the first {FIRST_MINUTES} minutes: {LongestEarlyWait:0} s.";
        }
        yield return $"Quests finished: {Quests.Values.Count(a_State => a_State == QuestState.RewardClaimed)} of {Quests.Count}.";
        foreach ((string quest, QuestState state) in Quests.Where(a_Quest => a_Quest.Value != QuestState.RewardClaimed))
            yield return $"  {quest}: {state}";
        foreach ((string note, int count) in Notes.OrderBy(a_Note => a_Note.Key))
            yield return $"{count, 4} x {note}";
    }

    /// <summary>
    /// Two days with quiz 2, collect 5 and with quiz 4 give "quiz 6, collect 5", the largest sum
    /// first.
    /// </summary>
    static string Totals(IEnumerable<Day> a_Days, Func<Day, Dictionary<string, int>> a_Sums) =>
        string.Join(
            ", ",
            from entry in a_Days.SelectMany(a_Sums)
            group entry.Value by entry.Key into verb
            orderby verb.Sum() descending
            select $"{verb.Key} {verb.Sum()}"
        );
}
