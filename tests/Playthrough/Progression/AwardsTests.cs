/*
 * Checks the awards popup, its leaderboards and the prizes that they pay: credits and helpers
 * whose boosts last for days. Time is moved with TestClock and with Restart, which takes the time
 * spent away, and server replies are replaced through Servers.Http.Faults. The reward checks
 * answer through callbacks, so the tests wait for the answers before they assert that nothing was
 * paid. RestartAndCheckBoards, ClaimPrize and DaysLeft carry the long test of the month's and
 * year's prizes.
 */
using System.Numerics;

namespace Pobbles.Playthrough;

public sealed class AwardsTests : Computer
{
    static GlimraRewardsManager Boosts => GlimraRewardsManager.Instance!;
    static int Credits => CurrencyManager.LocalPlayerInstance!.GetCurrency("DE Radevu");
    static bool IsTileMarked => UIPopup_IslandMenu.Instance!.Owner.Find("AwardsAlert")!.ActiveSelf;
    /// <summary>
    /// One number for each helper, in the order of the enum. Rounding hides the seconds that the
    /// test itself takes, so 6.99 days count as 7, and a boost that has run out counts as 0.
    /// </summary>
    static double[] DaysLeft =>
        [.. Enum.GetValues<Furry>().Select(a_Furry => Math.Max(0, Math.Round(Boosts.SecondsLeft(a_Furry) / 86400.0)))];

    void OpenAwards()
    {
        Press("Menu");
        Press("Awards");
        WaitFor(() => UIPopup_Awards.Instance!.UIGroup.Interactable);
    }

    /// <summary>
    /// Each battle has its own code, and the method returns when the server has answered them all,
    /// so a restart cannot cut off a report.
    /// </summary>
    void WinBattles(int a_Count)
    {
        int answers = 0;
        for (int i = 0; i < a_Count; i++)
            InvasionManager.ReportBattle(new() { invasionCode = $"battle{i}", score = 100 }, _ => answers++);
        Until(() => answers == a_Count);
    }

    /// <summary>Earns 50 Glimra points, which are too few for a prize.</summary>
    void LinkParent()
    {
        // The steps depend on each other and run as a chain of callbacks: the parent is
        // registered, then linked to the child, then the points are asked for. A failure at any
        // step fails the test at once.
        ScolaUser child = ScolaServerManager.GetCurrentUser()!;
        bool isPaid = false;
        ScolaServerManager.RegisterParentUserViaQuentaConnect(
            "Mum",
            ScolaServerManager.Encrypt(Password),
            "mum@home.example",
            false,
            true,
            Link,
            Assert.Fail
        );
        WaitFor(() => isPaid);

        void Link(ScolaServerResponse_RegisterUser a_Parent) =>
            ScolaServerManager.SetParentChildRelationship(a_Parent.scolaUser.id, child.id, _ => AskForPoints(), Assert.Fail);

        void AskForPoints() => ScolaServerManager.LinkedParentRewards(child, _ => isPaid = true, Assert.Fail);
    }

    void RestartAndCheckBoards(TimeSpan a_Away = default)
    {
        Restart(a_Away);
        int answers = 0;
        // Asks for both boards itself and waits for both answers, so that a missing reward
        // afterwards means that none was due and not that the reply was late.
        Boosts.checkAndRewardGlimrasTop(4, GlimraRewardsManager.MONTH, () => answers++);
        Boosts.checkAndRewardGlimrasTop(4, GlimraRewardsManager.YEAR, () => answers++);
        Until(() => answers == 2 && IsOnIsland);
    }

    [Fact]
    public void DecembersPointsPayTheMonthAndTheYearOnceEach()
    {
        TestClock.Set(new(2026, 12, 20, 12, 0, 0));
        StartOnIsland();
        WinBattles(40);
        // It is still December, so neither the month nor the year is over and nothing may be paid.
        RestartAndCheckBoards();
        Assert.False(UIPopup_Awards.IsRewardWaiting);
        int credits = Credits;

        // Lands in February, when both December and the year have ended.
        Restart(TimeSpan.FromDays(60));
        Until(() => UIPopup_Awards.IsRewardWaiting && IsOnIsland);
        WaitFor(() => UIPlayerProgressHUD.Instance!.FindCounter("DE Radevu")!.CurrentlyDisplayedValue == credits + 8000);
        // Restarts before the prizes are claimed: they must still be waiting, and the credits must
        // not be paid again.
        RestartAndCheckBoards();
        while (UIPopup_Awards.IsRewardWaiting)
            ClaimPrize();
        // The yearly prize gives all helpers 30 days, and the monthly one adds 7 to Ravad: 30 + 7
        // = 37.
        Assert.Equal([37, 30, 30], DaysLeft);

        RestartAndCheckBoards();
        Assert.False(UIPopup_Awards.IsRewardWaiting);
        // The credits are still those of the first payment, although the boards have been checked
        // twice more.
        Assert.Equal(credits + 8000, Credits);
        Assert.True(ExplorationManager.IsBoosted);
        CurrencyManager.LocalPlayerInstance!.AddCurrency("energy", 99);
        CurrencyManager.LocalPlayerInstance.SetCurrency("energy", 1);
        Assert.Equal(
            126,
            WaitTimeManager.LocalPlayerInstance!.GetWaitTimer("CurrencyRegenerator.Tick.energy")!.TotalDuration.TotalSeconds,
            0
        );

        // Gives the child some new points, so the next check meets a finished period whose points
        // are too few for a prize.
        LinkParent();
        // The 30-day boosts run out on the way, and Ravad keeps 37 days less 31 days and 30
        // minutes, which is shown as 5 days and 23 hours.
        RestartAndCheckBoards(TimeSpan.FromDays(31, minutes: 30));
        Assert.False(UIPopup_Awards.IsRewardWaiting);
        WaitFor(() => Rows<AIManager_Ravad>().Length > 0);
        TapWorld(Assert.Single(Rows<AIManager_Ravad>()).Owner.Position + Vector3.UnitY);
        WaitFor(() => UIPopup_SelectFurries.Instance!.Active);
        Assert.StartsWith("5D 23h", UIPopup_SelectFurries.getBoostTimeLeft(Furry.Ravad));
    }

    /// <summary>
    /// The reply puts the child first with 9000 points in both cases, so only the last day decides.
    /// A month that ends tomorrow pays nothing, and one that ended yesterday pays.
    /// </summary>
    [Theory]
    [InlineData(1, false)]
    [InlineData(-1, true)]
    public void OnlyAFinishedMonthPays(int a_DaysToItsEnd, bool a_Pays)
    {
        StartOnIsland();
        long end = new DateTimeOffset(Clock.Utc).AddDays(a_DaysToItsEnd).ToUnixTimeMilliseconds();
        string id = ScolaServerManager.GetCurrentUser()!.id;
        string row = $$"""{"rank":1,"userName":"{{id}}","name":"Kim","point":9000,"createDate":1770199500000}""";
        Servers.Http.Faults.Set("/point/glimra/show", new() { Reply = $$"""{"leaderboard":[{{row}}],"lastDay":{{end}}}""" });
        bool isChecked = false;
        Boosts.checkAndRewardGlimrasTop(4, GlimraRewardsManager.MONTH, () => isChecked = true);
        // Without this wait, the case that expects no reward would pass before the reply had been
        // read.
        WaitFor(() => isChecked);
        Assert.Equal(a_Pays, UIPopup_Awards.IsRewardWaiting);
    }

    void ClaimPrize()
    {
        // Read before the claim, which changes what is left to claim. The yearly prize has one
        // more button to press and is given to another helper.
        bool isYearly = Boosts.currentRewardsToClaim == GlimraRewardsType.yearly;
        Assert.True(IsTileMarked);
        OpenAwards();
        Press("Claim prize!");
        if (isYearly)
            Press("Thanks");
        Press(isYearly ? "Vedazo" : "Ravad");
        WaitFor(() => IsOnIsland);
    }

    [Fact]
    public void AChoiceCountsOnceAndNotAtAllIfThePopupIsClosedFirst()
    {
        StartOnIsland();
        Boosts.awardGlimraRewardsCheat(GlimraRewardsManager.MONTH);
        Boosts.doClaimRewards();
        Press("Ravad");
        // Closed right after the choice, before it has taken effect, so no helper may get any days
        // and the prize can still be claimed.
        Press("PanelClose");
        FrameLoop.Run(2);
        Assert.Equal([0, 0, 0], DaysLeft);

        Boosts.doClaimRewards();
        Press("Zuzavi");
        // Chooses another helper directly while the popup is still finishing the first choice.
        // Zuzavi alone gets the 7 days, so the second call has no effect.
        UIPopup_SelectFurries.Instance!.onSelectFurry(0);
        FrameLoop.Run(2);
        Assert.Equal([0, 0, 7], DaysLeft);
        Assert.False(UIPopup_Awards.IsRewardWaiting);
        Assert.True(GlimraRewardsManager.harvestFurryExists);

        Boosts.clearAllGlimraRewardsCheat();
        FrameLoop.Run(4);
        Assert.False(GlimraRewardsManager.harvestFurryExists);
        Assert.Empty(Rows<AIManager_Ravad>());
    }

    [Fact]
    public void AQuizEarnsABadgeAndAPlaceOnTheWeeklyBoard()
    {
        StartOnIsland();
        OpenAwards();
        Assert.False(Shows("School"));
        Press("Quizzes");
        // The child has not taken a quiz yet, so the board shows its invitation and dashes in
        // place of a rank.
        WaitFor(() => Shows("Answer quiz questions to get on this board!") && Shows("---"));
        CloseLastPopup();

        Roster.SpawnStartingFlimbos(1);
        OpenCreaturePopup(Roster.ActiveFlimbos[0]);
        Press("Train!");
        PlayQuiz();
        Press("Claim");
        WaitFor(() => !Content.IsSessionRunning);
        Restart();
        // The badge earned by the quiz marks the tile, and the mark must be gone once the awards
        // have been looked at.
        Assert.True(IsTileMarked);
        OpenAwards();
        Assert.True(Shows("1/10"));
        Press("Curious");
        Press("Quizzes");
        WaitFor(() => Shows("You are at the top!\nWho will be the next to join you?"));
        Assert.False(IsTileMarked);

        // Replies to boards that the child has left are dropped.
        UIPopup_Awards.Instance!.SelectTab(1);
        // Follows at once, while the first tab's request may still be under way. A late reply that
        // was not dropped would add to the single row expected below.
        UIPopup_Awards.Instance.SelectTab(2);
        WaitFor(() => Shows("---"));
        FrameLoop.Run(1);
        Assert.Single(Rows<UISubjectLeaderboardTab>());
    }

    [Fact]
    public void PupilsOfASchoolSeeItsBoardByGradeAndClass()
    {
        StartOnIsland();
        // Makes the child a school's pupil. It has to happen before the popup opens, as the School
        // tab is missing for other children.
        ScolaServerManager.GetCurrentUser()!.profile!.userCategory = "B2B";
        OpenAwards();
        Press("School");
        WaitFor(() => Shows("Answer quiz questions to get on your school's board!"));
        Assert.Empty(Rows<UISubjectLeaderboardTab>());
        // The choice of a class appears after a grade has been chosen, because the classes are
        // fetched for that grade.
        Assert.Null(FindButton("ClassDropdown"));

        // Faults are found by path, so the host is cut from the address.
        Servers.Http.Faults.Set(
            new Uri(ScolaServerManager.lmsUrl).AbsolutePath,
            new() { Reply = """{"results": [{"group_name": "Red class"}, {"group_name": "Blue class"}]}""" }
        );
        Servers.Http.Faults.Set(
            "/leaderboard/b2b/show",
            new() { Reply = """{"leaderboard": [{"userName": "7", "name": "Ann", "rank": 1, "score": 12, "createDate": 1}]}""" }
        );
        Press("GradeDropdown");
        Press("Grade 3");
        WaitFor(() => Shows("Red class") && Shows("Ann"));
        Press("ClassDropdown");
        Press("Blue class");
        // Ann is already on the grade's board, so the wait below could end before the class's
        // board has replaced it. The second lets that happen, and the single row shows that the
        // old one was removed.
        FrameLoop.Run(1);
        WaitFor(() => Shows("Blue class") && Shows("Ann"));
        Assert.Single(Rows<UISubjectLeaderboardTab>());
    }

    /// <summary>
    /// The last day of December already shows the first quarter of the new year.
    /// </summary>
    [Fact]
    public void OnAQuartersLastDayTheBoardIsNamedAfterTheNext()
    {
        TestClock.Set(new(2026, 12, 31, 12, 0, 0));
        StartOnIsland();
        OpenAwards();
        Press("Glimra");
        Press("PeriodDropdown");
        Press("Quarter");
        WaitFor(() => Shows("January - March"));
    }

    /// <summary>
    /// The three cases are a server error, valid JSON without a board, and JSON that breaks off.
    /// </summary>
    [Theory]
    [InlineData(500, null)]
    [InlineData(0, "{}")]
    [InlineData(0, "[1")]
    public void ABoardThatFailsSaysSoAndGivesTheIslandBack(int a_Status, string? a_Reply)
    {
        Servers.Http.Faults.Set("/point/glimra/show", new() { HttpStatus = a_Status, Reply = a_Reply });
        StartOnIsland();
        OpenAwards();
        Press("Glimra");
        WaitFor(() => Said.EndsWith("Error"));
        Press("Okay");
        WaitFor(() => IsOnIsland);
    }

    [Fact]
    public void ABoardThatNeverAnswersHoldsUpNeitherTheOtherBoardsNorTheIsland()
    {
        StartOnIsland();
        // The reply cannot arrive during the test, so the quiz board is still loading when the
        // child moves to another board, comes back and leaves.
        Servers.Http.Faults.Set("/leaderboard/weekly/show", new() { Delay = TimeSpan.FromHours(1) });
        OpenAwards();
        Press("Quizzes");
        Press("Defence");
        WaitFor(() => Shows("Defend your island from monsters to get on this board!"), 10);
        Press("Quizzes");
        PressKey(Key.Escape);
        WaitFor(() => IsOnIsland, 5);
    }

    [Fact]
    public void TheHarvestBoostShortensPayoutsUntilItEnds()
    {
        StartOnIsland();
        Boosts.awardGlimraRewardsCheat(GlimraRewardsManager.MONTH);
        Boosts.doClaimRewards();
        Press("Zuzavi");
        // The boost must be active before the hut is built, because its payout timer is set with
        // the boost of that moment.
        WaitFor(() => GlimraRewardsManager.harvestFurryExists && IsOnIsland);
        // The camera turns to the helper.
        FrameLoop.Run(2);
        Pebbles = 50;
        UnlockBuilding("StrawHut");
        UpgradableBuilding hut = Build("StrawHut").UpgradeComponent;
        float plain = hut.GetCurrentUpgrade()!.m_ResourceTimer;
        // The boost takes 30% off, so a payout of 60 seconds would come after 42. The durations
        // are compared in whole seconds.
        Assert.Equal(plain * .7, BuildingNamed("StrawHut").PayoutWaitTimer!.TotalDuration.TotalSeconds, 0);

        // One day longer than the 7 days of the boost. The timer is then started afresh, so that
        // its length is worked out without the helper.
        Restart(TimeSpan.FromDays(8));
        BuildingNamed("StrawHut").ResetPayoutTimer();
        Assert.Equal(plain, BuildingNamed("StrawHut").PayoutWaitTimer!.TotalDuration.TotalSeconds, 0);
    }
}
