/*
 * Moves the clock or the time zone of a simulated computer and checks that what depends on time
 * carries on. The tests about clocks and journeys start on the island, begin things with
 * BeginThings, note MinutesLeft, shift the time and compare with AssertTimersGoOn. AssertDayTurns
 * then checks that the next day still counts, and needs the challenge that BeginThings skipped.
 * ServerClock.Offset adds up over a test, so a shift lasts until an opposite one takes it back.
 */
namespace Pobbles.Playthrough;

/// <summary>
/// The game and its servers take the time from the family's computer, whose clock may be wrong for a while, travel and sleep.
/// </summary>
public sealed class ClockTests : Computer
{
    const string ENERGY = Constants.CURRENCY_TYPE_ENERGY;

    protected override bool PlaysChallenges => true;

    static CurrencyManager Purse => CurrencyManager.LocalPlayerInstance!;
    static AccountData Account => ServerSaveDataManager.LocalPlayerInstance!.AccountData;
    static DailyChallengeManager Challenges => DailyChallengeManager.LocalPlayerInstance!;

    public override void Dispose()
    {
        // TZ belongs to the whole process, so a zone left set here would reach the tests that run
        // afterwards.
        Travel(null);
        base.Dispose();
    }

    void ComeBack(TimeSpan a_Away = default)
    {
        Restart(a_Away);
        AnswerAll();
    }

    static FlimboUpgradable Zippy => Roster.ActiveFlimbos[0].FlimboUpgradable;

    /// <summary>Minutes until each timer and the boost end, and since a Pobble was full.</summary>
    static Dictionary<string, double> MinutesLeft()
    {
        // ToDictionary throws on a repeated key, so timer names must be unique.
        Dictionary<string, double> left = WaitTimeManager.LocalPlayerInstance!.WaitTimers.ToDictionary(
            a_Timer => a_Timer.Name,
            a_Timer => a_Timer.TimeRemaining.TotalMinutes
        );
        left["Boost"] = GlimraRewardsManager.Instance!.SecondsLeft(Furry.Vedazo) / 60d;
        // Falls by one a minute and goes below zero once the timestamp has passed, so it can be
        // compared just like a timer.
        left["Hunger"] = (Zippy.hungerTimeStamp - FlimboUpgradable.utcNowSecs) / 60d;
        return left;
    }

    /// <summary>Starts a timer, the energy tick and a boost, lets a Pobble get hungry, and skips a challenge.</summary>
    void BeginThings()
    {
        Roster.SpawnStartingFlimbos(1);
        Zippy.hungerValue = .5f;
        WaitTimeManager.LocalPlayerInstance!.AddNewWaitTimer("Long", WaitTimer.EndAfter(7200), false);
        Purse.SetCurrency(ENERGY, 5);
        GlimraRewardsData boosts = ServerSaveDataManager.LocalPlayerInstance!.GlimraRewardsData;
        boosts.Expiries[(int)Furry.Vedazo] = GlimraRewardsManager.getUTCNowSeconds() + 3600;
        ServerSaveDataManager.LocalPlayerInstance.GlimraRewardsData = boosts;
        // The skipped challenge is no longer running, which lets AssertDayTurns recognise the new
        // one.
        Challenges.AbortDailyChallenge(Challenges.ActiveChallenges[0].Challenge.ID);
        // The boosts are read when the island loads.
        ComeBack();
    }

    static void AssertTimersGoOn(Dictionary<string, double> a_Before)
    {
        // A timer that began after the snapshot has no earlier value to compare with and is left
        // out.
        foreach ((string name, double left) in MinutesLeft().Where(a_Timer => a_Before.ContainsKey(a_Timer.Key)))
        {
            // Allows for the minutes a restart may take: a timer at 120 must now be above 117 and
            // below 121, so even a shift of one hour shows.
            bool goesOn = left > a_Before[name] - 3 && left < a_Before[name] + 1;
            Assert.True(goesOn, $"{name}: {a_Before[name]:0} minutes, then {left:0}.");
        }
    }

    void AssertDayTurns()
    {
        int days = Account.NumConsecutiveDaysLoggedIn;
        Assert.False(Challenges.ActiveChallenges[0].Record.IsRunning);
        ComeBack(TimeSpan.FromDays(1));
        Assert.Equal(days + 1, Account.NumConsecutiveDaysLoggedIn);
        Assert.True(Challenges.ActiveChallenges[0].Record.IsRunning);
    }

    /// <summary>
    /// The shifts are one hour, a day, a month and more than a year, made with the game closed or
    /// running.
    /// </summary>
    [Theory]
    [InlineData(1 / 24d, false)]
    [InlineData(1 / 24d, true)]
    [InlineData(1, false)]
    [InlineData(30, true)]
    [InlineData(400, false)]
    [InlineData(400, true)]
    public void AfterAClockThatWasAheadEverythingGoesOn(double a_Days, bool a_WhilePlaying)
    {
        TimeSpan ahead = TimeSpan.FromDays(a_Days);
        StartOnIsland();
        AnswerAll();
        // Things begin while the clock is ahead, so their stored times lie in the future once
        // ChangeClock takes the shift back.
        ComeBack(ahead);
        BeginThings();
        Dictionary<string, double> before = MinutesLeft();
        int streak = Account.NumConsecutiveDaysLoggedIn;
        ChangeClock(-ahead, a_WhilePlaying);
        AssertTimersGoOn(before);
        Assert.Equal(streak, Account.NumConsecutiveDaysLoggedIn);
        PassTime(TimeSpan.FromMinutes(4));
        // BeginThings left 5, so four minutes must bring one or two more: the tick neither stands
        // still nor pays out for the shift.
        Assert.InRange(Purse.GetCurrency(ENERGY), 6, 7);
        AssertDayTurns();
    }

    void ChangeClock(TimeSpan a_By, bool a_WhilePlaying)
    {
        if (!a_WhilePlaying)
        {
            ComeBack(a_By);
            return;
        }
        ServerClock.Offset += a_By;
        // The island is still showing when the clock jumps, so waiting for it alone would succeed
        // at once. The main menu has to come first, as proof that the game began anew.
        WaitFor(() => HelperFunctions.IsInMainMenuScene());
        Until(() => IsOnIsland);
        AnswerAll();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AStartWithAClockThatIsYearsBehindChangesNothing(bool a_WhilePlaying)
    {
        TimeSpan behind = TimeSpan.FromDays(3653),
            ahead = TimeSpan.FromDays(400);
        StartOnIsland();
        AnswerAll();
        // The save now holds a visit 400 days ahead of the date on which things begin.
        ComeBack(ahead);
        ComeBack(-ahead);
        BeginThings();
        Dictionary<string, double> before = MinutesLeft();
        ComeBack(-behind);
        AssertTimersGoOn(before);
        // Starts once more with the clock still behind, so the correction meets a save that was
        // both loaded and written at the wrong time.
        ComeBack();
        ChangeClock(behind, a_WhilePlaying);
        AssertTimersGoOn(before);
        AssertDayTurns();
    }

    [Theory]
    [InlineData("America/Los_Angeles", "America/New_York")]
    [InlineData("Europe/Berlin", "America/New_York")]
    public void AJourneyMovesNoTimer(string a_From, string a_To)
    {
        Travel(a_From);
        StartOnIsland();
        AnswerAll();
        BeginThings();
        Dictionary<string, double> before = MinutesLeft();
        Travel(a_To);
        // The running game gets five seconds in the new zone, before the restart checks the saved
        // times as well.
        FrameLoop.Run(5);
        AssertTimersGoOn(before);
        ComeBack();
        AssertTimersGoOn(before);
    }

    [Theory]
    [InlineData("Pacific/Honolulu")]
    [InlineData("America/New_York")]
    [InlineData("Australia/Sydney")]
    public void EveryEveningBringsAPresentAndANewChallenge(string a_TimeZone)
    {
        Travel(a_TimeZone);
        // Read after Travel, so that the date is the one in the zone under test.
        DateTime day = Clock.LocalTime.Date;
        TestClock.Set(day.AddHours(19.5));
        StartOnIsland();
        AnswerAll();
        // Starting from 19.5, the gaps are 22.5, 25.5, 19.5 and 29 hours. The date must decide,
        // not whether 24 hours have gone by.
        foreach (double hour in new[] { 18, 19.5, 15, 20 })
        {
            Challenges.AbortDailyChallenge(Challenges.ActiveChallenges[0].Challenge.ID);
            int days = Account.NumConsecutiveDaysLoggedIn;
            Close();
            day = day.AddDays(1);
            TestClock.Set(day.AddHours(hour));
            Start();
            Until(() => IsOnIsland);
            AnswerAll();
            Assert.Equal(days + 1, Account.NumConsecutiveDaysLoggedIn);
            Assert.True(Challenges.ActiveChallenges[0].Record.IsRunning);
        }
    }

    /// <summary>Many computers ask for the time shortly after they have started.</summary>
    [Fact]
    public void AClockThatIsPutRightDuringTheLoginDoesNotEndIt()
    {
        Register("Zoe12");
        Start();
        Until(() => IsAtMainMenu);
        // The slow answer keeps the login open long enough for the clock to change in the middle
        // of it.
        Servers.Http.Faults.Set("/user/gifts/show", new() { Delay = TimeSpan.FromSeconds(2) });
        SignIn("Zoe12");
        WaitFor(() => Lines.Exists(a_Line => a_Line.Contains("/user/gifts/show")));
        ServerClock.Offset += TimeSpan.FromHours(1);
        // A message ends the wait too, so a failed login is reported by the assertion below with
        // its text.
        WaitFor(() => HelperFunctions.IsInAgeScene() || Said != "");
        Assert.Equal("", Said);
    }

    [Fact]
    public void OnlyTimePlayedCountsTowardsTheLimit()
    {
        StartOnIsland();
        AnswerAll();
        FrameLoop.Run(31);
        Application.SetPaused(true);
        Application.SetPaused(false);
        // The first frame after a pause or a sleep lasts as long as that did.
        FrameLoop.Step(20 * 60);
        FrameLoop.Run(31);
        // The two runs make 62 seconds, a little over one minute. Counting the long frame would
        // add twenty.
        Assert.InRange(Account.PlaySessionTime, .9f, 2);
    }

    [Fact]
    public void AfterALongSleepTheGameBeginsAnewAtOnce()
    {
        StartOnIsland();
        AnswerAll();
        Pebbles = 6;
        FrameLoop.Run(1);
        ServerClock.Offset += TimeSpan.FromHours(8);
        // The zone cache is left alone here, because the game itself has to notice the new zone.
        Environment.SetEnvironmentVariable("TZ", "Asia/Tokyo");
        FrameLoop.Step();
        // A single frame must be enough, so that nothing is played on with the old time.
        Assert.True(GameManager.Instance!.IsBusy);
        Until(() => HelperFunctions.IsInMainMenuScene());
        Until(() => IsOnIsland);
        AnswerAll();
        Assert.InRange(Pebbles, 6, int.MaxValue);

        // The computer was on a flight meanwhile.
        DateTime time = ServerManager.ToPlayersTime(DateTime.UnixEpoch);
        // The time above was converted before this call, so both values agree only if the game had
        // already taken up the new zone.
        TimeZoneInfo.ClearCachedData();
        Assert.Equal(ServerManager.ToPlayersTime(DateTime.UnixEpoch), time);
    }
}
