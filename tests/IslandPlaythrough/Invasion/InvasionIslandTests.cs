/*
 * Plays invasions as a child meets them on the island: announced on arrival, then fought, skipped,
 * put off or abandoned, and reported to the local server. ArriveAt puts a prepared schedule in the
 * server's reply and restarts the game so that the announcement opens; StartUnlocked and
 * StartWithTower prepare the island for it. Tests then press buttons by name or label and check
 * the save, the logged reports and the currencies. Faults set on the server stay until they are
 * cleared, so a schedule set once also answers later requests. The last tests use the server's own
 * schedule and compare its payments and difficulty with the game's table.
 */
namespace Pobbles.IslandPlaythrough;

public sealed class InvasionIslandTests : InvasionPlayer
{
    const string TICKETS = Constants.CURRENCY_TYPE_KQ_POBBLE_TICKET;
    const string CHILD = "Zoe12";
    const string OTHER_CHILD = "BenFox";

    protected override bool PlaysStory => false;
    static CurrencyManager Purse => CurrencyManager.LocalPlayerInstance!;

    /// <summary>
    /// Each way of leaving must end alike: one lost report, an intact tower, and saving switched
    /// on.
    /// </summary>
    [Theory]
    [InlineData("window closed")]
    [InlineData("session restarted")]
    [InlineData("logged out")]
    public void ABattleThatIsLeftCountsAsLostAndHarmsNothing(string a_How)
    {
        Register(OTHER_CHILD);
        StartWithTower();
        ArriveAt(Invasion("now", -1, 5, a_Difficulty: 30));
        Press("Defend!");
        EnterBattle();
        // Waits for real damage, so the later check that the tower stands is made after a battle
        // that had begun to hurt it.
        WaitFor(() => BuildingNamed("TowerZippy").Get<Hitpoints>()!.HealthPercentage < 1);
        if (a_How == "window closed")
        {
            Restart();
        }
        else if (a_How == "logged out")
        {
            // While the other child plays, the first child's battle must be neither reported nor
            // visible. The report goes out once its owner is back.
            SwitchTo(OTHER_CHILD);
            AssertIsHomeWithSavingOn();
            Assert.Empty(Reports);
            Assert.Empty(Buildings.GetAllBuildingsOfType(BuildingTypeID("TowerZippy")));
            SwitchTo(CHILD);
        }
        else
        {
            GameResetter.RestartGame();
            Until(() => HelperFunctions.IsInMainMenuScene());
            Until(() => IsOnIsland);
        }

        WaitFor(() => Save.InvasionData.GetAbandonedInvasions() is []);
        // Gives a second report or a repeated announcement three seconds to appear before the
        // checks below.
        FrameLoop.Run(3);
        AssertIsHomeWithSavingOn();
        Assert.False(IsInvasionAnnounced);
        Assert.False(BuildingNamed("TowerZippy").IsDestroyed());
        Assert.Matches("results\\W+loss.*internetDisruption\\W+true", Assert.Single(Reports));
    }

    [Fact]
    public void AVictoryWhoseReportFailsIsPaidOnceAndReportedAgainAtIntervals()
    {
        StartWithTower();
        Pebbles = 0;
        ArriveAt(Invasion("now", -1, 5));
        // Set after the game has started but before the fight, so that the report of the victory
        // is the request that fails.
        Servers.Http.Faults.Set(RESULTS, new() { HttpStatus = 500 });
        Press("Defend!");
        EnterBattle();
        int reward = FinishBattle().rewardAgeCurrency;
        Until(() => IsOnIsland);
        FrameLoop.Run(InvasionManager.REPORT_RETRY_SECONDS / 2);
        // Half an interval after coming home exactly two reports have gone out; retrying without a
        // pause would have sent many more.
        Assert.Equal(2, Reports.Length);
        // The prepared schedule still lists this invasion, but a battle waiting to be reported is
        // not offered again.
        Assert.Null(InvasionScheduler.GetNextInvasion());

        // Removes the error, so the next retry succeeds and empties the abandoned list.
        Servers.Http.Faults.Clear();
        WaitFor(() => Save.InvasionData.GetAbandonedInvasions() is []);
        Restart();
        // Without this check, a reward of zero would let the comparison below pass without any
        // payment.
        Assert.NotEqual(0, reward);
        Assert.Equal(reward, Pebbles);
    }

    [Fact]
    public void UnlockingSkipsTheInvasionsOfTheNextTwelveHours()
    {
        // The first two windows lie within twelve hours from now and the third begins after them.
        // Two skips are therefore reported, and "later" is the next invasion.
        SetSchedule(Invasion("now", -1, 1), Invasion("soon", 11, 12), Invasion("later", 13, 14));
        StartOnIsland();
        InvasionManager.UnlockInvasionForCurrentAge();
        FrameLoop.Run(2);
        Assert.Equal("later", InvasionScheduler.GetNextInvasion()!.code);
        Assert.Equal(2, Reports.Count(a_Report => a_Report.Contains("afterTutorial")));
        Assert.False(IsInvasionAnnounced);
    }

    [Fact]
    public void AnInvasionCanBeSkippedOnlyIfTheServerAllowsItAndNotFoughtAfterItsEnd()
    {
        StartUnlocked();
        // Both are running at once. Skipping the first brings up the second, which cannot be
        // declined.
        ArriveAt(Invasion("optional", -1, 1), Invasion("compulsory", -1, 1, a_Skippable: false));
        Press("Skip");
        Press("Yes");
        WaitFor(() => !IsInvasionAnnounced);
        Assert.Matches("code\\W+optional.*results\\W+skip", Assert.Single(Reports));

        WaitFor(() => FindButton("Defend!") != null);
        // Escape must not dismiss a compulsory invasion, and the popup shows neither a skip nor a
        // close button.
        PressKey(Key.Escape);
        FrameLoop.Run(1);
        Assert.True(IsInvasionAnnounced);
        Assert.Null(FindButton("Skip"));
        Assert.Null(FindButton("PanelClose"));

        // Takes the invasion out of the schedule while its popup is still open, as if it had ended
        // before the child pressed the button.
        InvasionScheduler.RemoveInvasion("compulsory");
        Press("Defend!");
        WaitFor(() => Shows("Invasion Expired"));
        Press("Okay");
        Press("PanelClose");
        WaitFor(() => IsOnIsland);
        AssertIsHomeWithSavingOn();
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AnInvasionThatWasPutOffIsNotAnnouncedAgainOnTheNextArrival(bool a_IsSkippable)
    {
        StartUnlocked();
        ArriveAt(Invasion("now", -1, 5, a_Skippable: a_IsSkippable));
        // A compulsory invasion has no close button to press, so that case goes straight to
        // reloading the scene.
        if (a_IsSkippable)
            Press("PanelClose");
        GameManager.Instance!.LoadIntoEraScene();
        FrameLoop.Run(6);
        // After the reload, the invasion that was closed stays quiet while the compulsory one is
        // announced again. Both remain next in the schedule.
        Assert.Equal(!a_IsSkippable, IsInvasionAnnounced);
        Assert.Equal("now", InvasionScheduler.GetNextInvasion()!.code);
    }

    [Fact]
    public void AnUpgradeIsPaidOnceAndLastsForOneBattle()
    {
        StartWithTower();
        int price = TowerTier.Defence.PriceOf(1);
        // Exactly enough for one defence upgrade, so the attack upgrade that follows must be
        // refused.
        Purse.SetCurrency(TICKETS, price);
        OpenTowerPopupAt(BuildingNamed("TowerZippy"));
        Press("UpgradeDefence");
        Press("Okay");
        Press("UpgradeAttack");
        WaitFor(() => Shows("Oops! You do not have enough Pobble Tickets."));
        Press("Okay");
        FrameLoop.Run(1);
        Assert.Null(FindButton("UpgradeDefence"));

        ArriveAt(Invasion("now", -1, 5));
        // The upgrade survives the restart in ArriveAt, and the tickets have been spent once.
        // After the battle the tiers are back to zero.
        Assert.Equal([0, 1, 0], Tiers());
        Assert.Equal(0, Purse.GetCurrency(TICKETS));
        Press("Defend!");
        EnterBattle();
        FinishBattle();
        Assert.Equal([0, 0, 0], Tiers());

        static int[] Tiers() => [.. TowerTier.All.Select(a_Kind => a_Kind.Get("TowerZippy"))];
    }

    [Fact]
    public void AFriendLendsOneTowerADayAndNoneFromADamagedSave()
    {
        StartUnlocked();
        BorrowTower("TowerJolly");
        Restart();
        // The loan takes the third place, the one BorrowTower asks for, and is still there after a
        // restart.
        Assert.Equal(["", "", "TowerJolly"], Invasions.FriendTowerLocations.Select(a_Spot => a_Spot.TowerID));
        AskForTower();
        WaitFor(() => Shows("Can't use friend"));

        // Thirty-three hours is more than a day, so the friend may be asked again and the refusal
        // must come from the damaged save instead.
        Restart(TimeSpan.FromHours(33));
        ClosePopups();
        SingleFriendData? friend = null;
        FriendsListManager.Instance!.GetFriendsList(a_Friends => friend = a_Friends.Single());
        WaitFor(() => friend != null);
        // Keeps only the first 40 bytes of the friend's save. This has an effect only if the popup
        // works from the same friend object that the list returned.
        friend!.GameContentBytes = friend.GameContentBytes![..40];
        AskForTower();
        WaitFor(() => Shows("This friend has no tower to lend"));
        AssertIsHomeWithSavingOn();
    }

    [Fact]
    public void AnotherChildLendsOnlyTheTowersOfItsOwnCreatures()
    {
        Register(OTHER_CHILD);
        StartUnlocked();
        // Only a child who has played can be found.
        SwitchTo(OTHER_CHILD);
        SwitchTo(CHILD);
        SearchForFriend(OTHER_CHILD);
        PressInRow(OTHER_CHILD, "AddFriend");
        Press("Yes Please!");
        WaitFor(() => Shows("Request sent") && InputWorks);
        SwitchTo(OTHER_CHILD);
        Roster.SpawnStartingFlimbos(2);
        // Tower IDs are built as "Tower" plus the creature's name, which gives the towers the
        // other child is expected to offer. The second entry is borrowed below, so at least two
        // creatures are needed.
        string[] owned = [.. Roster.ActiveFlimbos.Select(a_Creature => "Tower" + a_Creature.FlimboUpgradable.FlimboName)];
        Press("Friends");
        Press("Requests");
        PressInRow(CHILD, "Accept");
        WaitFor(() => Shows("When someone asks"));

        SwitchTo(CHILD);
        OpenTowerPopupAt(Invasions.FriendTowerLocations[2]);
        PressHinted(UIInvasionFriendSection.HintIDOf(2));
        PressInRow(OTHER_CHILD, "Ask");
        // Evaluated when it is compared, after the friend's towers have been opened. It keeps the
        // buttons that can be pressed and carry a hint, leaving out towers that are shown but not
        // on offer.
        IEnumerable<string> offered = Rows<UIInvasionTowerButton>()
            .Where(a_Button => a_Button.Get<HintTarget>() != null && a_Button.Button.Interactable)
            .Select(a_Button => a_Button.TowerID);
        Assert.Equal(owned.Order(), offered.Order());
        PressHinted(UIPopup_InvasionTowerInfo.LendHintIDOf(owned[1]));
        ClosePopups();
        AssertIsHomeWithSavingOn();
        Restart();
        // Read after a restart, so it proves that place, tower and lender were all saved.
        Assert.Equal(new FriendTowerData(2, owned[1], OTHER_CHILD), Assert.Single(Save.InvasionData.FriendTowers));
    }

    [Fact]
    public void TheKeyboardAloneUpgradesATowerBorrowsOneAndFights()
    {
        StartWithTower();
        Purse.SetCurrency(TICKETS, TowerTier.Attack.PriceOf(1));
        ArriveAt(Invasion("now", -1, 5));
        Servers.Http.Faults.Clear();
        FrameLoop.Run(1);
        PressKey(Key.Escape);
        ClosePopups();
        // A path of object names and visible labels, in which each press opens the screen that
        // holds the next one. It buys the attack upgrade first, then borrows Jolly's tower from a
        // friend.
        string[] buttons = ["Invasion", "Towers", "UpgradeAttack", "Okay", "FriendsButton", "Pick a friend", "Ask", "Jolly"];
        foreach (string button in buttons)
            PressByKeyboard(button);
        PressKey(Key.Escape);
        PressByKeyboard("Defend!");
        WaitFor(Battlefield.SkipToFight);
        Assert.Equal(1, TowerTier.Attack.Get("TowerZippy"));
        WaitFor(() => FindButton("CloseButton") != null, 200);
        // The tower borrowed by keyboard took part in the battle.
        Assert.Equal(1, Battle.Results!.numFriendTowers);
        PressKey(Key.Enter);
        Until(() => IsOnIsland);
        AssertIsHomeWithSavingOn();
    }

    [Fact]
    public void TheBannerNeverOpensOverAnInvasionAndComesAfterTheBattle()
    {
        StartWithTower();
        SetSchedule(Invasion("now", -1, 5));
        Close();
        // A static setting that outlives this game session, so the finally block has to empty it
        // or later tests would run with a banner.
        Deployment.BannerPicture = "http://127.0.0.1:1/news.png";
        try
        {
            Start();
            Until(() => IsInvasionAnnounced);
            Servers.Http.Faults.Clear();
            Press("Defend!");
            EnterBattle();
            FinishBattle();
            // Checked as soon as the battle is closed: the banner has waited through both the
            // announcement and the fight.
            Assert.False(UIPopup_Banner.hasShown);
            Until(() => UIPopup_Banner.hasShown);
        }
        finally
        {
            Deployment.BannerPicture = "";
        }
    }

    /// <summary>The server has its own copy of the table's star limits.</summary>
    [Fact]
    public void TheServerPaysTheGlimraPointsThatItListsForTheStarsOfTheTable()
    {
        StartOnIsland();
        Restart(TimeSpan.FromDays(3));
        InvasionRewards[] listed = InvasionScheduler.GetNextInvasion()!.rewards;
        // The limits come from the game's table. Each is tried at the limit and one point below,
        // so a server whose copy differs by a single point pays the wrong tier.
        DBData_InvasionConstants rules = InvasionDatabase.Instance!.GetInvasionContants()!;
        (int Score, int Stars)[] victories =
        [
            (rules.winScore2Star - 1, 1),
            (rules.winScore2Star, 2),
            (rules.winScore3Star - 1, 2),
            (rules.winScore3Star, 3),
        ];
        foreach ((int score, int stars) in victories)
        {
            int before = GlimraPoints();
            bool isAnswered = false;
            // The score is part of the code, so each report counts as a different invasion. The
            // callback marks the reply, and the points are read only after it.
            InvasionManager.ReportBattle(new() { invasionCode = $"score{score}", score = score }, _ => isAnswered = true);
            WaitFor(() => isAnswered);
            InvasionRewards tier = listed.Single(a_Tier => a_Tier.star == stars);
            Assert.Equal(tier.items[Constants.Invasion.REWARD_ID_GLIMRAPOINTS].qty, GlimraPoints() - before);
        }
    }

    [Fact]
    public void TheServerSendsAStrongerArmyOnlyAfterABattleInWhichTheIslandHeld()
    {
        StartOnIsland();
        Restart(TimeSpan.FromDays(3));
        float first = InvasionScheduler.GetNextInvasion()!.difficulty;
        int least = InvasionDatabase.Instance!.GetInvasionContants()!.winScore1Star;
        // The three reports build on each other: a skip and a loss one point below the lowest star
        // limit leave the difficulty unchanged, and a score exactly at the limit raises it.
        Assert.Equal(first, DifficultyAfter(InvasionResults.SkippedInvasion("skipped", false)));
        InvasionResults.ResultType overrun = InvasionResults.ResultType.Failure_BuildingsDestroyed;
        Assert.Equal(
            first,
            DifficultyAfter(
                new()
                {
                    invasionCode = "lost",
                    result = overrun,
                    score = least - 1,
                }
            )
        );
        Assert.True(DifficultyAfter(new() { invasionCode = "won", score = least }) > first);

        // Asks for the schedule from inside the report's callback, so the difficulty it returns
        // already takes that report into account.
        float DifficultyAfter(InvasionResults a_Results)
        {
            bool isFetched = false;
            InvasionManager.ReportBattle(a_Results, _ => InvasionScheduler.CheckForInvasions(() => isFetched = true));
            WaitFor(() => isFetched);
            return InvasionScheduler.GetNextInvasion()!.difficulty;
        }
    }

    [Fact]
    public void OnceAnInvasionIsOverTheServerAnnouncesTheNext()
    {
        StartOnIsland();
        Restart(TimeSpan.FromDays(4));
        ScheduledInvasionData running = InvasionScheduler.GetNextInvasion()!;
        Assert.True(InvasionScheduler.IsInvasionActive(running));
        Restart(TimeSpan.FromDays(1));
        // A day later the announced invasion must start after the earlier one ended, so the same
        // one is not offered twice.
        Assert.True(InvasionScheduler.GetNextInvasion()!.startDate > running.endDate);
    }

    /// <summary>
    /// Turns the callback into a plain return value by running frames until the reply arrives. No
    /// error callback is given, so a failed request leaves the reply null and the wait unfulfilled.
    /// </summary>
    int GlimraPoints()
    {
        string? reply = null;
        ScolaServerManager.GetUserGlimraPoints(a_Reply => reply = a_Reply, null);
        WaitFor(() => reply != null);
        return (int)System.Text.Json.Nodes.JsonNode.Parse(reply!)!["point"]!;
    }

    /// <summary>
    /// Tabs until the focused control has the given object name or contains a text with exactly
    /// that label, then presses Enter. Focus is tested before the first Tab, so a control that
    /// already has it is used directly. After 40 tabs without a match the test fails and names the
    /// target.
    /// </summary>
    static void PressByKeyboard(string a_NameOrLabel)
    {
        FrameLoop.Run(1);
        bool HasFocus() => Interface.Focus is { } focus && (focus.Owner.Name == a_NameOrLabel || IsLabelled(focus));
        bool IsLabelled(Control a_Control) =>
            a_Control.Owner.AllBelow<Text>().Any(a_Text => a_Text.Value == a_NameOrLabel) && !IsInTowerList(a_Control);
        // Labels inside the tower list do not count, so a tower's caption there is not mistaken
        // for a button with the same label elsewhere.
        static bool IsInTowerList(Control a_Control) => a_Control.Owner.Parent!.Name == "TowerButtons";

        for (int tabs = 0; tabs < 40 && !HasFocus(); tabs++)
            PressKey(Key.Tab);
        Assert.True(HasFocus(), $"The Tab key does not reach '{a_NameOrLabel}'.");
        PressKey(Key.Enter);
    }

    void StartUnlocked()
    {
        StartOnIsland(CHILD);
        InvasionManager.UnlockInvasionForCurrentAge();
        Invasions.FinishedUnlockingInvasionMode();
    }

    /// <summary>
    /// Builds through the normal purchase, so the building is unlocked and paid for first. Popups
    /// that follow are closed, leaving the island free for the test.
    /// </summary>
    void StartWithTower()
    {
        StartUnlocked();
        UnlockBuilding("TowerZippy");
        Pebbles = 200;
        Build("TowerZippy");
        ClosePopups();
    }

    /// <summary>
    /// The schedule is set before the game closes, so the new session receives it on its first
    /// request. At least one invasion must be running now, or the announcement it waits for does
    /// not come.
    /// </summary>
    void ArriveAt(params string[] a_Invasions)
    {
        SetSchedule(a_Invasions);
        Close();
        Start();
        Until(() => IsInvasionAnnounced);
    }
}
