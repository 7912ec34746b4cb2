/*
 * Plays the mini-games from the chooser to the scoreboard and checks fees, rewards, locked eras
 * and the rules of the shooting gallery. The general tests go through Enter and Play, which
 * already compare the fee and the reward with the balance. The gallery tests begin with
 * StartGallery, and those that aim at an enemy get its screen position from NextEnemyX.
 */
namespace Pobbles.Playthrough;

public sealed class MiniGameTests : MiniGamePlayer
{
    [Theory]
    [MemberData(nameof(Games))]
    public void TwoGamesEachTakeTheFeeAndPayAndTheBetterScoreIsOnTheBoard(string a_Tab, Era a_Era)
    {
        Enter(a_Tab, a_Era);
        Press("Top scores");
        WaitFor(() => Shows("No scores to show yet. Play and set one!"));
        int clumsy = Play(new(1.3f, 2));
        int good = Play(new(.5f, .8f));
        // The clumsy player must score at least 1 and the good one strictly more, so the board has
        // two different scores to choose from.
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
        // PayAndStart emptied the balance before the second game, so its reward is the least that
        // must survive the restart. More is allowed, as the island may pay out too.
        Assert.InRange(Currencies.GetCurrency(a_Era.Currency()), reward, int.MaxValue);
    }

    /// <summary>
    /// Whack belongs to the Stone Age, which is open from the start. Statues needs the Renaissance,
    /// which StartOnIsland alone does not unlock, so its tab opens without a Play button.
    /// </summary>
    [Fact]
    public void AGameOfALockedEraCannotBeChosen()
    {
        StartOnIsland();
        OpenChooser();
        Press("Whack");
        Assert.NotNull(FindButton("Play"));
        Press("Statues");
        Assert.Null(FindButton("Play"));
    }

    [Fact]
    public void TheYetisCaveOpensTheChooser()
    {
        StartOnIsland();
        UnlockBuilding("YetiCave");
        CurrencyManager.LocalPlayerInstance!.SetCurrency(PEBBLES, 800, true);
        TapBuilding(Build("YetiCave"));
        WaitFor(() => Shows("Whack-a-Pobble"), 5);
    }

    [Fact]
    public void WithoutEnoughEnergyNothingIsChargedAndTheChildGetsHome()
    {
        Enter("Whack", Era.StoneAge);
        Currencies.SetCurrency(Constants.CURRENCY_TYPE_ENERGY, 5);
        Press("StartButton");
        // Energy drops after the offer has opened with 5, so the check made on paying is the one
        // tested, not just the one made on opening.
        Currencies.SetCurrency(Constants.CURRENCY_TYPE_ENERGY, 4);
        Press("Use 5 energy");
        Press("StartButton");
        Assert.False(Running.IsRunning);
        Assert.Contains("You only have 4 energy.", Said);
        Press("Return to Island");
        WaitFor(() => IsOnIsland);
    }

    [Fact]
    public void AGameWithoutPointsShowsNoRewardAndARefusedScoreIsSentAgain()
    {
        Enter("Whack", Era.StoneAge);
        // Refuses one submission and accepts those after it.
        Servers.Game.Faults.Set("LEADERBOARD_SUBMIT", new() { ErrorCode = 99, Times = 1 });
        int score = Play(new(1.3f, 2));
        // A game without a player scores 0, so the score awaited on the board below can come only
        // from the first, refused game.
        Assert.Equal(0, Play(null));
        Press("Top scores");
        WaitFor(() => Shows("Zoe12") && Shows($"{score}"));
    }

    [Fact]
    public void TheBowShootsWhereADragEndsAndWhereTheKeysHaveMovedIt()
    {
        MiniGameManager_ShootingGallery game = StartGallery();
        // The drag starts away from the enemy and ends at its X, so a hit shows that the end of
        // the drag sets the aim.
        Drag(new(100, 60), new(NextEnemyX(), 60));
        WaitFor(() => game.GetScore() >= 10, 2);

        float x = NextEnemyX();
        Rect bow = Scenes.Find("Weapon")!.Rect!;
        Key key = x < bow.ScreenCentre.X ? Key.Left : Key.Right;
        int score = game.GetScore();
        Input.KeyDown(key);
        // The bow moves in steps and may skip the exact X, so the key is held until the bow's
        // centre reaches or passes it.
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
        // Sorted by depth, so that the first one is the moving target.
        ShootingGallery_Target[] targets = [.. Scenes.FindAll<ShootingGallery_Target>().OrderBy(a_Target => a_Target.Centre.Z)];
        targets[0].OnRoundEnded();
        static bool IsEnemy(ShootingGallery_Target a_Target) =>
            a_Target is { IsActive: true, Type: ShootingGallery_Target.TargetType.Enemy };
        // Gives the targets a moment to change state before one is picked.
        FrameLoop.Run(.1f);
        WaitFor(() => targets.Any(IsEnemy));
        return Camera.Main!.WorldToScreen(targets.First(IsEnemy).Centre).X;
    }

    [Fact]
    public void TheGallerySaysThatTheArrowsAreGoneBeforeItShowsTheResults()
    {
        MiniGameManager_ShootingGallery game = StartGallery();
        while (game.Ammo > 0)
            PressKey(Key.Space);
        WaitFor(() => Shows("No arrows left!"), 3);
        // The message has to come while the game still runs, and the results replace it
        // afterwards.
        Assert.True(game.IsRunning);
        WaitFor(() => Shows("Your score"), 3);
        Assert.False(Shows("No arrows left!"));
    }

    [Fact]
    public void AnArrowThatLandsAfterTheEndPaysNothing()
    {
        MiniGameManager_ShootingGallery game = StartGallery();
        WaitFor(() => game.NumActiveTargets > 0);
        int arrows = game.Ammo;
        TapWorld(Scenes.FindAll<ShootingGallery_Target>().First(a_Target => a_Target.IsActive).Centre);
        Assert.Equal(arrows - 1, game.Ammo);
        // Ends the game while the arrow is in flight: the tap has already cost an arrow, but the
        // hit has not been counted yet.
        game.LoseHealth(3);
        FrameLoop.Run(2);
        Assert.Equal(0, game.GetScore());
        Assert.False(Shows("You won"));
    }
}
