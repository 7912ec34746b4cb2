using Xunit.Abstractions;

namespace Pobbles.SimulatedChild;

public sealed class WholeGameTests(ITestOutputHelper a_Output)
{
    [Fact]
    public void An_ordinary_child_plays_to_the_last_dialogue_in_one_to_three_weeks_an_era()
    {
        Diary diary = new Simulation(Habits.Ordinary, a_Output.WriteLine).Run();

        Assert.InRange(diary.LongestEarlyWait, 1, 60);
        Assert.Equal(4, diary.Days.DistinctBy(a_Day => a_Day.Era).Count());
        Assert.All(diary.Days.GroupBy(a_Day => a_Day.Era), a_Era => Assert.InRange(a_Era.Count(), 7, 21));
        Assert.DoesNotContain(diary.Notes.Keys, a_Note => a_Note.StartsWith($"{LogLevel.Error}"));
    }
}
