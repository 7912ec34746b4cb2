/*
 * Guards the balance of the shipped tables by playing them through in simulation. Each test builds
 * a Playthrough from DesignTables and a set of habits, then checks the days it recorded: one for
 * dead ends, the other for pace.
 */
using Pobbles.Economy;

namespace Pobbles.Game.Tests;

/// <summary>Simulated children play the shipped tables through all eras, without credits.</summary>
[Collection("Engine")]
public sealed class EconomyTests : EngineTest
{
    public static TheoryData<string> Children => ["Rare", "Ordinary", "Eager"];

    [Theory]
    [MemberData(nameof(Children))]
    public void NobodyMeetsADeadEnd(string a_Habits)
    {
        using DesignTables tables = new();
        // The theory passes names of static fields of Habits, which are looked up here; a new name
        // in Children needs a field of that name.
        Playthrough playthrough = new(tables, (Habits)typeof(Habits).GetField(a_Habits)!.GetValue(null)!);
        Assert.Equal(4, playthrough.Finished.Count);
        Assert.All(
            playthrough.Days,
            a_Day => Assert.True(a_Day.Visits.Sum(a_Visit => a_Visit.Steps) > 0, $"Nothing could be done on {a_Day}.")
        );
        // A missing first session fails the pattern too, as null does not match it.
        Assert.True(
            playthrough.FirstSession is { LongestWait: <= 60, LongestWork: <= 60 },
            $"The first session makes the child wait: {playthrough.FirstSession}."
        );
    }

    [Fact]
    public void AnEraTakesOneToThreeWeeksOfShortVisits()
    {
        using DesignTables tables = new();
        Playthrough playthrough = new(tables, Habits.Ordinary);
        // Grouped by era and level together, because level numbers recur in each era.
        Assert.All(
            playthrough.Days.GroupBy(a_Day => (a_Day.Era, a_Day.Level)),
            a_Level => Assert.True(a_Level.Count() <= 3, $"The child stays at {a_Level.Key} for {a_Level.Count()} days.")
        );
        Assert.All(playthrough.Days.GroupBy(a_Day => a_Day.Era), a_Era => Assert.InRange(a_Era.Count(), 7, 21));
        // Relies on Days being in order: the last day of an era must have reached the highest
        // level.
        Assert.All(
            playthrough.Days.GroupBy(a_Day => a_Day.Era),
            a_Era => Assert.Equal(Constants.PLAYER_LEVEL_MAXIMUM_PER_AGE, a_Era.Last().Level)
        );
    }
}
