/*
 * Runs one whole playthrough with the chosen habits and prints it as a table, followed by notes
 * and any unfinished eras. The Playthrough constructor does all the simulating, and the rest only
 * formats its results. Errors go to the error stream, so the table can be redirected without them.
 */
using Pobbles.Economy;

// Prints a simulated child's progress, one line per day. The argument "rare" or "eager" selects other playing habits.
Habits habits = args switch
{
    ["rare"] => Habits.Rare,
    ["eager"] => Habits.Eager,
    _ => Habits.Ordinary,
};
// Subscribed before the tables are created, so that errors logged while they load are shown too.
Log.Written += (a_Level, a_Text) =>
{
    if (a_Level == LogLevel.Error)
    {
        Console.Error.WriteLine(a_Text);
    }
};
using DesignTables tables = new();
Playthrough playthrough = new(tables, habits);
Console.WriteLine("era            day level earned  coins/cap wisdom energy quests built steps idle   work affordable");
foreach (Day day in playthrough.Days)
{
    // Steps are summed over the day's visits, whereas idle and work show the longest of any visit.
    // Work is turned from seconds into minutes, so 5400 prints as 90min.
    Console.WriteLine(
        $"{day.Era, -14} {day.Number, 3} {day.Level, 5} {day.Earned, 6} {day.Coins, 5}/{day.CoinCap, -4} {day.Wisdom, 6} {day.Energy, 6} {day.Quests, 6} {day.Buildings, 5} {day.Visits.Sum(a_Visit => a_Visit.Steps), 5} "
            + $"{day.Visits.Max(a_Visit => a_Visit.LongestWait), 3:0}s {day.Visits.Max(a_Visit => a_Visit.LongestWork) / 60, 3:0}min {string.Join(' ', day.Visits.Select(a_Visit => a_Visit.Choice))}"
    );
}
Console.WriteLine(
    "Balances in the evening. Idle: longest time with nothing to do. Work: longest building, clearing or reading begun."
);
Console.WriteLine("Affordable: buildings, improvements and clearings that could be paid for at each visit, after collecting.");
Console.WriteLine(
    $"First session: idle for {playthrough.FirstSession.LongestWait:0} s at most, longest work {playthrough.FirstSession.LongestWork:0} s. Coins that did not fit: {playthrough.LostCoins}."
);
// Days are in order of play, so the last of each group is the day on which the era was given up.
foreach (
    Day last in playthrough
        .Days.GroupBy(a_Day => a_Day.Era)
        .Select(a_Era => a_Era.Last())
        .Where(a_Day => !playthrough.Finished.Contains(a_Day.Era))
)
{
    Console.WriteLine($"The {last.Era} was not finished. Quests under way: {last.Next}");
}
