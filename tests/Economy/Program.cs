using Pobbles.Economy;

// Shows how a child gets on who plays a little every day, one line a day. With the word "rare" or "eager": another child.
Habits habits = args switch
{
    ["rare"] => Habits.Rare,
    ["eager"] => Habits.Eager,
    _ => Habits.Ordinary,
};
Log.Written += (a_Level, a_Text) =>
{
    if (a_Level == LogLevel.Error)
    {
        Console.Error.WriteLine(a_Text);
    }
};
using DesignTables tables = new();
Playthrough playthrough = new(tables, habits);
Console.WriteLine("era             day level  earned        coins wisdom energy quests buildings steps  wait affordable  quests under way");
foreach (Day day in playthrough.Days)
{
    Console.WriteLine($"{day.Era,-15} {day.Number,3} {day.Level,5} {day.Earned,7} {day.Coins,6}/{day.CoinCap,-5} {day.Wisdom,6} {day.Energy,6} {day.Quests,6} {day.Buildings,9} {day.Steps,5} "
        + $"{TimeSpan.FromSeconds(day.LongestWait):mm\\:ss} {day.Affordable,10}  {day.Next}");
}
Console.WriteLine($"Longest wait in the first session: {playthrough.FirstWait:0} s. Coins that did not fit: {playthrough.LostCoins}.");
