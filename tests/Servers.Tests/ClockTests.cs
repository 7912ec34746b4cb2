/*
 * Puts the servers' clock wrong, lets weeks and months pass and changes the time zone, then checks
 * the journey, credits, prizes and dates. MoveClock shifts the clock by a span, TestClock sets it
 * to a time and Travel changes the zone. All of this is shared by the whole process, so the
 * collection forbids parallel runs and Dispose puts it back after each test. LearnNext and
 * WinBattles play as the child, and the tests read the outcome back through m_Client.
 */
using System.Text.Json.Nodes;

namespace Pobbles.Servers.Tests;

/// <summary>All local servers share one clock, so no other test may run meanwhile.</summary>
[CollectionDefinition(nameof(ClockTests), DisableParallelization = true)]
public sealed class ClockCollection;

/// <summary>The servers run on the family's computer, whose clock may be wrong for a while.</summary>
[Collection(nameof(ClockTests))]
public sealed class ClockTests : IDisposable
{
    /// <summary>
    /// Eight answers with a single 1, in contrast to the "11111111" that gets the child past a
    /// subtopic.
    /// </summary>
    const string WEAK = "10000000";

    readonly LearningClient m_Client = new();
    readonly string m_Child;
    /// <summary>
    /// Gives each quiz an id of its own within a test, such as J-1.1.1-1 and then L-1.1.1-2.
    /// </summary>
    int m_Quizzes;

    public ClockTests() => m_Child = m_Client.Register("Mira");

    public void Dispose()
    {
        Travel(null);
        TestClock.Reset();
        m_Client.Dispose();
    }

    static void Travel(string? a_TimeZone)
    {
        // Null removes the variable again. .NET keeps the zone it has read, so the cache has to be
        // cleared for a change to take effect.
        Environment.SetEnvironmentVariable("TZ", a_TimeZone);
        TimeZoneInfo.ClearCachedData();
    }

    /// <summary>
    /// Adds to the offset, so moves add up, and moving by the same span in the other direction
    /// undoes one.
    /// </summary>
    static void MoveClock(TimeSpan a_By) => ServerClock.Offset += a_By;

    /// <summary>Does what the journey asks for next, and returns whether that was a lesson.</summary>
    bool LearnNext(string a_Answers)
    {
        // A minute passes before each activity, so that two in a row do not get the same time.
        MoveClock(TimeSpan.FromMinutes(1));
        JsonNode next = m_Client.Rest("/learningjourney/show", ("userName", m_Child));
        bool isLesson = ((string)next["ref"]!).StartsWith("{L");
        string subtopic = (string)next["subTopic"]!;
        string quiz = $"{(isLesson ? 'L' : 'J')}-{subtopic}-{++m_Quizzes}";
        m_Client.Learn(m_Child, quiz, subtopic, a_Answers, ServerClock.UtcNow);
        return isLesson;
    }

    /// <summary>
    /// In days: an hour, a day, a month and over a year ahead, then a day and about ten years
    /// behind.
    /// </summary>
    public static TheoryData<double> WrongDays => [1 / 24d, 1, 30, 400, -1, -3650];

    [Theory]
    [MemberData(nameof(WrongDays))]
    public void AfterAWrongClockTheJourneyGoesOn(double a_Days)
    {
        Assert.False(LearnNext(WEAK));
        MoveClock(TimeSpan.FromDays(a_Days));
        bool[] meanwhile = [LearnNext(WEAK), LearnNext(WEAK)];
        MoveClock(TimeSpan.FromDays(-a_Days));
        // Together with the quiz at the start this gives quiz, lesson, quiz, lesson, quiz. The two
        // activities done under the wrong clock must count in that order like the others.
        Assert.Equal([true, false, true, false], [.. meanwhile, LearnNext(WEAK), LearnNext("11111111")]);
        LearnNext("11111111");
        Assert.NotEqual("1.1.1", (string)m_Client.Rest("/learningjourney/show", ("userName", m_Child))["subTopic"]!);
    }

    /// <summary>The last case is a computer that forgets the date whenever it is switched off.</summary>
    [Theory]
    [InlineData("0 0 0 0 0 0")]
    [InlineData("0 400 0 1 0 0")]
    [InlineData("0 1 400 0 0 0")]
    [InlineData("0 -3650 -3650 -3650 0 0")]
    public void AClockThatIsWrongSeveralTimesChangesNothing(string a_DaysAhead)
    {
        DateTime start = ServerClock.UtcNow;
        string done = "";
        foreach (string days in a_DaysAhead.Split())
        {
            // Counts from the fixed start and not from the previous entry, so in "0 400 0" the
            // clock returns to the start.
            TestClock.Set(start.AddDays(int.Parse(days)));
            for (int i = 0; i < 3; i++)
                done += LearnNext(WEAK) ? 'L' : 'Q';
        }
        // Six entries with three activities each make 18 letters, in which QLQLQ repeats. The row
        // of zeros expects the same text as the others, so wrong dates must leave no trace.
        Assert.Equal("QLQLQQLQLQQLQLQQLQ", done);
    }

    [Theory]
    [MemberData(nameof(WrongDays))]
    public void AfterAWrongClockQuizzesEarnCreditsAndReportsHoldNoFutureDate(double a_Days)
    {
        string token = (string)m_Client.Rest("/user/show", ("userName", m_Child))["token"]!;
        MoveClock(TimeSpan.FromDays(a_Days));
        // Ten quizzes earn the bonus and the eleventh does not. Once the clock is right again the
        // next one has to earn, so those done at the wrong time must not use up its allowance.
        for (int quiz = 0; quiz < 10; quiz++)
            Assert.True(LearnAndEarn());
        Assert.False(LearnAndEarn());
        MoveClock(TimeSpan.FromDays(-a_Days));
        Assert.True(LearnAndEarn());

        JsonNode attempts = m_Client.Rest("/learningjourney/report/show", ("userName", m_Child), ("subTopic", "1.1.1"))[
            "report"
        ]!;
        // The lower bound is the earliest possible DateTime, so only a date after the present can
        // fail here.
        Assert.All(attempts.AsArray(), a_Attempt => Assert.InRange((DateTime)a_Attempt!["date"]!, default, ServerClock.UtcNow));

        bool LearnAndEarn()
        {
            LearnNext(WEAK);
            return (string)m_Client.Rest("/credit/award/quiz", ("userName", m_Child), ("token", token))["bonus"]! == "true";
        }
    }

    [Theory]
    [InlineData(7, "1")]
    [InlineData(14, "1")]
    [InlineData(60, "2")]
    public void APrizeWaitsForTheChildEvenInAnotherGrade(int a_DaysAway, string a_Grade)
    {
        string challenge = (string)ShowChallenge()["qti"]!;
        m_Client.Learn(m_Child, challenge, "1.1.1", "1111111111", ServerClock.UtcNow);
        m_Client.Act("update", ("user_id", m_Child), ("grade_id", a_Grade));
        // The finished challenge stays in place with its ten answers even though the grade has
        // just been updated. Its prize is not listed before time has passed.
        Assert.Equal((challenge, 10), ((string)ShowChallenge()["qti"]!, (int)ShowChallenge()["count"]!));
        Assert.DoesNotContain("Place 1!", Gifts());

        MoveClock(TimeSpan.FromDays(a_DaysAway));
        Assert.Contains("Place 1!", Gifts());
        // The second part of a challenge id is its grade, so the new challenge has to follow the
        // child's present grade.
        Assert.Equal(a_Grade, ((string)ShowChallenge()["qti"]!).Split('-')[1]);
        MoveClock(TimeSpan.FromDays(7));
        // Another week later there must still be exactly one such gift, so the prize is not given
        // again.
        Assert.Single(Gifts(), "Place 1!");

        JsonNode ShowChallenge() => m_Client.Rest("/tournament/show", ("userName", m_Child));
        IEnumerable<string> Gifts() =>
            m_Client.Rest("/user/gifts/show", ("userName", m_Child))["gifts"]!
                .AsArray()
                .Select(a_Gift => (string)a_Gift!["title"]!);
    }

    [Theory]
    [InlineData("America/New_York")]
    [InlineData("Asia/Tokyo")]
    public void WeeksBeginAtMidnightAtHome(string a_TimeZone)
    {
        Travel(a_TimeZone);
        // Read after the journey to the other zone, because the week's limits depend on local
        // time.
        Week week = Week.Now;
        foreach (DateTime midnight in new[] { week.Start, week.End }.Select(a_Time => a_Time.ToLocalTime()))
            Assert.Equal((DayOfWeek.Monday, TimeSpan.Zero), (midnight.DayOfWeek, midnight.TimeOfDay));
        // Goes to one minute before the end, which is still this week. Two minutes more lead one
        // minute into the next.
        MoveClock(week.End - ServerClock.UtcNow - TimeSpan.FromMinutes(1));
        Assert.Equal(week, Week.Now);
        MoveClock(TimeSpan.FromMinutes(2));
        Assert.Equal(week.Next, Week.Now);
    }

    /// <summary>The game pays the prize of a finished month once for each date.</summary>
    [Fact]
    public void AFinishedMonthHasTheSameDateInAllTimeZones()
    {
        WinBattles(10);
        // 40 days are longer than any month, so the month of the battles is over.
        MoveClock(TimeSpan.FromDays(40));
        string[] zones = ["UTC", "America/New_York", "Asia/Tokyo"];
        // The zones are visited one by one as the sequence is read, and all three dates must be
        // the same number.
        Assert.Single(zones.Select(DateOfFinishedMonth).Distinct());

        long DateOfFinishedMonth(string a_TimeZone)
        {
            Travel(a_TimeZone);
            return (long)PlaceInFinishedMonth()!["createDate"]!;
        }
    }

    /// <summary>A prize needs 100 points for each month.</summary>
    [Theory]
    [InlineData(1, false)]
    [InlineData(2, true)]
    public void PointsFromBeforeANewGradeHelpToWinAPrize(int a_BattlesInEachGrade, bool a_Wins)
    {
        string token = (string)m_Client.Act("login", ("user_name", "Mira"), ("password", "cipher"))["results"]!["token"]!;
        foreach (string grade in new[] { "1", "2" })
        {
            m_Client.Act("changegrade", ("user_id", m_Child), ("grade_id", grade), ("token", token));
            WinBattles(a_BattlesInEachGrade);
        }
        MoveClock(TimeSpan.FromDays(40));
        // One battle in each of two grades gives 2 × 30 = 60 points, too few for a prize; two in
        // each give 4 × 30 = 120. Points from only one grade would be 60 and fail the second case.
        Assert.Equal(a_Wins, PlaceInFinishedMonth() != null);
    }

    /// <summary>Each victory brings 30 points.</summary>
    void WinBattles(int a_Count)
    {
        for (int battle = 0; battle < a_Count; battle++)
        {
            // A new code for each battle, so that no report looks like a repetition of an earlier
            // one.
            m_Client.Rest(
                "/multiplayer/results",
                ("userName", m_Child),
                ("score", "100"),
                ("code", $"{Guid.NewGuid()}"),
                ("results", "victory")
            );
        }
    }

    /// <summary>
    /// Null if the reply names no user, which the tests take to mean that there is no prize.
    /// </summary>
    JsonNode? PlaceInFinishedMonth() =>
        m_Client.Rest("/point/glimra/show", ("userName", m_Child), ("grade", "1"), ("period", "1"), ("finished", "true"))["user"];
}
