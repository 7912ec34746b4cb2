/*
 * Plays invasions from the island's side: announcement, skipping, battle, reward and the report to
 * the server. A test first prepares the island with StartUnlocked or StartWithTower, then ArriveAt
 * plans the invasions and starts the game anew, so whatever was prepared has to survive in the
 * save. After the battle the tests compare three records that must agree: the reports the server
 * received, the list of abandoned invasions in the save, and the child's purse and towers.
 */
namespace Pobbles.Playthrough;

public sealed class InvasionIslandTests : InvasionPlayer
{
    const string TICKETS = Constants.CURRENCY_TYPE_KQ_POBBLE_TICKET;

    protected override bool PlaysStory => false;
    static CurrencyManager Purse => CurrencyManager.LocalPlayerInstance!;

    [Theory]
    [InlineData("window closed")]
    [InlineData("session restarted")]
    public void A_battle_that_is_left_counts_as_lost_and_harms_nothing(string a_How)
    {
        StartWithTower();
        ArriveAt(Invasion("now", -1, 5, a_Difficulty: 30));
        Press("Defend!");
        EnterBattle();
        // The battle is left only after the tower has lost health, so that there is a real loss to
        // report and damage that could have followed the child home.
        WaitFor(() => BuildingNamed("TowerZippy").Get<Hitpoints>()!.HealthPercentage < 1);
        if (a_How == "window closed")
        {
            Restart();
        }
        else
        {
            GameResetter.RestartGame();
            Until(() => HelperFunctions.IsInMainMenuScene());
            Until(() => IsOnIsland);
        }

        WaitFor(() => Save.InvasionData.GetAbandonedInvasions() is []);
        FrameLoop.Run(3);
        AssertIsHomeWithSavingOn();
        Assert.False(IsInvasionAnnounced);
        Assert.False(BuildingNamed("TowerZippy").IsDestroyed());
        Assert.Matches("results\\W+loss.*internetDisruption\\W+true", Assert.Single(Reports));
    }

    [Fact]
    public void A_victory_whose_report_fails_is_paid_once_and_reported_again_at_intervals()
    {
        StartWithTower();
        Pebbles = 0;
        ArriveAt(Invasion("now", -1, 5));
        // Set without a number of times, the fault lasts until it is cleared, so the report sent
        // after the victory and its repeats fail alike.
        Servers.Http.Faults.Set(RESULTS, new() { HttpStatus = 500 });
        Press("Defend!");
        EnterBattle();
        int reward = FinishBattle().rewardAgeCurrency;
        Until(() => IsOnIsland);
        // Half an interval after the return exactly two reports may have come in. Retrying in
        // every frame would give far more, and the won invasion must not be offered again
        // meanwhile.
        FrameLoop.Run(InvasionManager.REPORT_RETRY_SECONDS / 2);
        Assert.Equal(2, Reports.Length);
        Assert.Null(InvasionScheduler.GetNextInvasion());

        Servers.Http.Faults.Clear();
        WaitFor(() => Save.InvasionData.GetAbandonedInvasions() is []);
        Restart();
        // A reward of zero would let the next check pass without any payment. As the purse began
        // at 0 and the game was restarted, equality shows that the reward was saved and paid once.
        Assert.NotEqual(0, reward);
        Assert.Equal(reward, Pebbles);
    }

    [Fact]
    public void Unlocking_skips_the_invasions_of_the_next_twelve_hours()
    {
        // Times are hours from now: "now" is running and "soon" starts in 11, both inside the
        // twelve hours, while "later" starts in 13 and stays. Hence two reports, one for each
        // skipped invasion.
        SetSchedule(Invasion("now", -1, 1), Invasion("soon", 11, 12), Invasion("later", 13, 14));
        StartOnIsland();
        InvasionManager.UnlockInvasionForCurrentAge();
        FrameLoop.Run(2);
        Assert.Equal("later", InvasionScheduler.GetNextInvasion()!.code);
        Assert.Equal(2, Reports.Count(a_Report => a_Report.Contains("afterTutorial")));
        Assert.False(IsInvasionAnnounced);
    }

    [Fact]
    public void An_invasion_can_be_skipped_only_if_the_server_allows_it_and_not_fought_after_its_end()
    {
        StartUnlocked();
        ArriveAt(Invasion("optional", -1, 1), Invasion("compulsory", -1, 1, a_Skippable: false));
        Press("Skip");
        Press("Yes");
        WaitFor(() => !IsInvasionAnnounced);
        Assert.Matches("code\\W+optional.*results\\W+skip", Assert.Single(Reports));

        WaitFor(() => FindButton("Defend!") != null);
        PressKey(Key.Escape);
        FrameLoop.Run(1);
        Assert.True(IsInvasionAnnounced);
        Assert.Null(FindButton("Skip"));
        Assert.Null(FindButton("PanelClose"));

        // Takes the invasion out of the schedule while its announcement is still open, as if it
        // had ended before the child pressed the button.
        InvasionScheduler.RemoveInvasion("compulsory");
        Press("Defend!");
        WaitFor(() => Shows("Invasion Expired"));
        Press("Okay");
        Press("PanelClose");
        WaitFor(() => IsOnIsland);
        AssertIsHomeWithSavingOn();
    }

    [Fact]
    public void An_upgrade_is_paid_once_and_lasts_for_one_battle()
    {
        StartWithTower();
        int price = TowerTier.Defence.PriceOf(1);
        // The purse holds exactly the price of one defence upgrade, so the attack upgrade after it
        // must be refused for lack of tickets.
        Purse.SetCurrency(TICKETS, price);
        OpenTowerPopupAt(BuildingNamed("TowerZippy"));
        Press("UpgradeDefense");
        Press("Ok");
        Press("UpgradeAttack");
        WaitFor(() => Shows("Oops! You do not have enough Pobble Tickets."));
        Press("Ok");
        FrameLoop.Run(1);
        Assert.Null(FindButton("UpgradeDefense"));

        ArriveAt(Invasion("now", -1, 5));
        // ArriveAt has restarted the game, so the tier and the empty purse come from the save.
        // Defence is the second entry of the tiers, and the battle sets it back to 0.
        Assert.Equal([0, 1, 0], Tiers());
        Assert.Equal(0, Purse.GetCurrency(TICKETS));
        Press("Defend!");
        EnterBattle();
        FinishBattle();
        Assert.Equal([0, 0, 0], Tiers());

        static int[] Tiers() => [.. TowerTier.All.Select(a_Kind => a_Kind.Get("TowerZippy"))];
    }

    [Fact]
    public void A_friend_lends_one_tower_a_day_and_none_from_a_damaged_save()
    {
        StartUnlocked();
        BorrowTower("TowerJolly");
        Restart();
        Assert.Equal(["", "", "TowerJolly"], Invasions.FriendTowerLocations.Select(a_Spot => a_Spot.TowerID));
        AskForTower();
        WaitFor(() => Shows("Can't use friend"));

        // With more than a day gone by, the daily limit no longer applies, and a refusal can only
        // come from the save, which is cut to its first 40 bytes below.
        Restart(TimeSpan.FromHours(33));
        ClosePopups();
        SingleFriendData? friend = null;
        FriendsListManager.Instance!.GetFriendsList(a_Friends => friend = a_Friends.Single());
        WaitFor(() => friend != null);
        friend!.GameContentBytes = friend.GameContentBytes![..40];
        AskForTower();
        WaitFor(() => Shows("This friend has no tower to lend"));
        AssertIsHomeWithSavingOn();
    }

    /// <summary>The server has its own copy of the table's star limits.</summary>
    [Fact]
    public void The_server_pays_the_Glimra_points_that_it_lists_for_the_stars_of_the_table()
    {
        StartOnIsland();
        Restart(TimeSpan.FromDays(3));
        InvasionRewards[] listed = InvasionScheduler.GetNextInvasion()!.rewards;
        DBData_InvasionConstants rules = InvasionDatabase.Instance!.GetInvasionContants()!;
        (int Score, int Stars)[] victories =
        [
            (rules.winScore2Star - 1, 1),
            (rules.winScore2Star, 2),
            (rules.winScore3Star - 1, 2),
            (rules.winScore3Star, 3),
        ];
        // Scores lie on both sides of each star limit: one point below the two-star limit earns 1
        // star, the limit itself 2. Points are read before and after each report, so only the
        // difference counts, and each score has its own invasion code.
        foreach ((int score, int stars) in victories)
        {
            int before = GlimraPoints();
            bool isAnswered = false;
            InvasionManager.ReportBattle(new() { invasionCode = $"score{score}", score = score }, _ => isAnswered = true);
            WaitFor(() => isAnswered);
            InvasionRewards tier = listed.Single(a_Tier => a_Tier.star == stars);
            Assert.Equal(tier.items[Constants.Invasion.REWARD_ID_GLIMRAPOINTS].qty, GlimraPoints() - before);
        }
    }

    /// <summary>
    /// Turns the callback into a return value by running the game until the reply is there.
    /// </summary>
    int GlimraPoints()
    {
        string? reply = null;
        ScolaServerManager.GetUserGlimraPoints(a_Reply => reply = a_Reply, null);
        WaitFor(() => reply != null);
        return (int)System.Text.Json.Nodes.JsonNode.Parse(reply!)!["point"]!;
    }

    void StartUnlocked()
    {
        StartOnIsland();
        InvasionManager.UnlockInvasionForCurrentAge();
        Invasions.FinishedUnlockingInvasionMode();
    }

    void StartWithTower()
    {
        StartUnlocked();
        UnlockBuilding("TowerZippy");
        Pebbles = 200;
        Build("TowerZippy");
        ClosePopups();
    }

    /// <summary>
    /// The schedule must be set before the game starts, so that the new session finds it; returns
    /// once an invasion is announced.
    /// </summary>
    void ArriveAt(params string[] a_Invasions)
    {
        SetSchedule(a_Invasions);
        Close();
        Start();
        Until(() => IsInvasionAnnounced);
    }
}
