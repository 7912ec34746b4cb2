namespace Pobbles.Playthrough;

public sealed class MiniGameTests : MiniGamePlayer
{
    [Theory]
    [MemberData(nameof(Games))]
    public void Two_games_each_take_the_fee_and_pay_and_the_better_score_is_on_the_board(string a_Tab, Era a_Era)
    {
        Enter(a_Tab, a_Era);
        Press("Top scores");
        WaitFor(() => Shows("No scores to show yet. Play and set one!"));
        int clumsy = Play(new(1.3f, 2));
        int good = Play(new(.5f, .8f));
        Assert.InRange(clumsy, 1, good - 1);
        int wins = BadgesManager.LocalPlayerInstance!.GetProgressForBadge(BadgesManager.BADGE_ID_WIN_CONSECUTIVE_MINIGAMES);
        Assert.Equal(a_Tab is "Whack" or "Runner" ? 1 : 0, wins);

        Press("Top scores");
        WaitFor(() => Shows("Zoe12") && Shows($"{good}"), 5);
        int reward = Running.RewardFor(good);
        Press("CloseButton");
        Press("Island");
        WaitFor(() => IsOnIsland);
        Restart();
        Assert.InRange(Currencies.GetCurrency(a_Era.Currency()), reward, int.MaxValue);
    }

    [Fact]
    public void A_game_of_a_locked_era_cannot_be_chosen()
    {
        StartOnIsland();
        OpenChooser();
        Press("Whack");
        Assert.NotNull(FindButton("Play"));
        Press("Statues");
        Assert.Null(FindButton("Play"));
    }

    [Fact]
    public void The_yetis_cave_opens_the_chooser()
    {
        StartOnIsland();
        UnlockBuilding("YetiCave");
        CurrencyManager.LocalPlayerInstance!.SetCurrency(PEBBLES, 800, true);
        TapBuilding(Build("YetiCave"));
        WaitFor(() => Shows("Whack-a-Pobble"), 5);
    }

    [Fact]
    public void Without_enough_energy_nothing_is_charged_and_the_child_gets_home()
    {
        Enter("Whack", Era.StoneAge);
        Currencies.SetCurrency(Constants.CURRENCY_TYPE_ENERGY, 5);
        Press("StartButton");
        Currencies.SetCurrency(Constants.CURRENCY_TYPE_ENERGY, 4);
        Press("Use 5 energy");
        Press("StartButton");
        Assert.False(Running.IsRunning);
        Assert.Contains("You only have 4 energy.", Said);
        Press("Return to Island");
        WaitFor(() => IsOnIsland);
    }

    [Fact]
    public void A_game_without_points_shows_no_reward_and_a_refused_score_is_sent_again()
    {
        Enter("Whack", Era.StoneAge);
        Servers.Game.Faults.Set("LEADERBOARD_SUBMIT", new() { ErrorCode = 99, Times = 1 });
        int score = Play(new(1.3f, 2));
        Assert.Equal(0, Play(null));
        Press("Top scores");
        WaitFor(() => Shows("Zoe12") && Shows($"{score}"));
    }

    [Fact]
    public void The_bow_shoots_where_a_drag_ends_and_where_the_keys_have_moved_it()
    {
        MiniGameManager_ShootingGallery game = StartGallery();
        Drag(new(100, 60), new(NextEnemyX(), 60));
        WaitFor(() => game.GetScore() >= 10, 2);

        float x = NextEnemyX();
        Rect bow = Scenes.Find("Weapon")!.Rect!;
        Key key = x < bow.ScreenCentre.X ? Key.Left : Key.Right;
        int score = game.GetScore();
        Input.KeyDown(key);
        WaitFor(() => key == Key.Left ? bow.ScreenCentre.X <= x : bow.ScreenCentre.X >= x, 2);
        Input.KeyUp(key);
        PressKey(Key.Space);
        WaitFor(() => game.GetScore() > score, 2);
    }

    MiniGameManager_ShootingGallery StartGallery()
    {
        Enter("Gallery", Era.DynastyAge);
        PayAndStart();
        FrameLoop.Run(2);
        PressKey(Key.Space);
        return (MiniGameManager_ShootingGallery)Running;
    }

    /// <summary>Takes the moving target out of the round, which could hide another, and waits for a standing enemy.</summary>
    float NextEnemyX()
    {
        ShootingGallery_Target[] targets = [.. Scenes.FindAll<ShootingGallery_Target>().OrderBy(a_Target => a_Target.Centre.Z)];
        targets[0].OnRoundEnded();
        static bool IsEnemy(ShootingGallery_Target a_Target) =>
            a_Target is { IsActive: true, Type: ShootingGallery_Target.TargetType.Enemy };
        FrameLoop.Run(.1f);
        WaitFor(() => targets.Any(IsEnemy));
        return Camera.Main!.WorldToScreen(targets.First(IsEnemy).Centre).X;
    }

    [Fact]
    public void The_gallery_says_that_the_arrows_are_gone_before_it_shows_the_results()
    {
        MiniGameManager_ShootingGallery game = StartGallery();
        while (game.Ammo > 0)
            PressKey(Key.Space);
        WaitFor(() => Shows("No arrows left!"), 3);
        Assert.True(game.IsRunning);
        WaitFor(() => Shows("Your score"), 3);
        Assert.False(Shows("No arrows left!"));
    }

    [Fact]
    public void An_arrow_that_lands_after_the_end_pays_nothing()
    {
        MiniGameManager_ShootingGallery game = StartGallery();
        WaitFor(() => game.NumActiveTargets > 0);
        int arrows = game.Ammo;
        TapWorld(Scenes.FindAll<ShootingGallery_Target>().First(a_Target => a_Target.IsActive).Centre);
        Assert.Equal(arrows - 1, game.Ammo);
        game.LoseHealth(3);
        FrameLoop.Run(2);
        Assert.Equal(0, game.GetScore());
        Assert.False(Shows("You won"));
    }
}
