/*
 * Plays whole simulations and checks the Diary that Run returns. A test also fails when Run
 * throws, which happens if the game throws or the child reaches a dead end.
 */
using Xunit.Abstractions;

namespace Pobbles.SimulatedChild;

public sealed class WholeGameTests(ITestOutputHelper a_Output)
{
    [Fact]
    public void AnOrdinaryChildFinishesTheStoryAndEveryQuestInOneToThreeWeeksAnEra()
    {
        Diary diary = new Simulation(Habits.Ordinary, a_Output.WriteLine).Run();

        // The lower bound fails a run in which no early wait was measured, as the value starts at
        // 0.
        Assert.InRange(diary.LongestEarlyWait, 1, 60);
        Assert.All(diary.Quests, a_Quest => Assert.Equal(QuestState.RewardClaimed, a_Quest.Value));
        // OnLogged starts its notes with the level, so this finds logged errors but lets warnings
        // pass.
        Assert.DoesNotContain(diary.Notes.Keys, a_Note => a_Note.StartsWith($"{LogLevel.Error}"));
        Assert.DoesNotContain(diary.Notes.Keys, a_Note => a_Note.StartsWith(Child.HINT_SHOWED_NOTHING));
        Assert.All(diary.Days, a_Day => Assert.True(a_Day.Steps > 0, $"Nothing could be done on {diary.Describe(a_Day)}"));
        string firstBattle = diary.Days.SelectMany(a_Day => a_Day.Actions.Keys).First(a_Verb => a_Verb.EndsWith("battle"));
        Assert.NotEqual("0-star battle", firstBattle);
        Assert.Equal(4, diary.Days.DistinctBy(a_Day => a_Day.Era).Count());
        foreach (IGrouping<Era, Day> era in diary.Days.GroupBy(a_Day => a_Day.Era))
        {
            // Counts the recorded days of the era, so 7 to 21 stands for the one to three weeks.
            Assert.InRange(era.Count(), 7, 21);
            Assert.Equal(Constants.PLAYER_LEVEL_MAXIMUM_PER_AGE, era.Last().Level);
            Assert.InRange(era.Sum(a_Day => a_Day.IdleSeconds) / era.Sum(a_Day => a_Day.PlayedSeconds), 0, .2);
        }
    }

    [Fact]
    public void ASixYearOldWhoSkipsTheFilmPlacesAHutWithinFiveMinutes()
    {
        Habits habits = Habits.Young with { SkipsFilm = true };
        Diary diary = new Simulation(habits, a_Output.WriteLine) { MaxVisits = 1 }.Run();

        // The indexer throws if a first never happened, so a missing one fails the test as well.
        Assert.All(["quiz", "level-up", "hut"], a_First => Assert.InRange(diary.Firsts[a_First].TotalMinutes, 1, 5));
        Assert.InRange(diary.LongestEarlyWait, 1, 60);
    }
}
