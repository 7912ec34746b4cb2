/*
 * Tests the clearing of obstacles and the loot they leave: costs, timers, refusals, restarts, and
 * visits to a friend's island. A clearing is started, runs on a wait timer, and must then be
 * confirmed before the obstacle goes and its loot appears. Tests often repeat a step by calling
 * the method directly after pressing its button, to show that the second call changes nothing.
 * Entities are looked up again after a restart, because the old references belong to the game that
 * was closed.
 */
using System.Numerics;

namespace Pobbles.IslandPlaythrough;

public sealed class ObstacleTests : Computer
{
    const string STUMP = "StoneAge.Obstacle.3",
        BUSH = "StoneAge.Obstacle.1",
        CLEARED = "EventID.ObstacleCleared.StoneAge";

    /// <summary>
    /// Looked up at each use, so it follows the stump through restarts. Once the stump is cleared
    /// the lookup gives null, and code that still needs it must keep its own reference.
    /// </summary>
    static GameEntity_Obstacle Stump => Obstacles.GetActiveObstacleEntity(STUMP)!;
    static IReadOnlyList<GameEntity_Collectible> Loot => CollectibleManager.Instance!.ActiveCollectibleGameEntities;

    [Fact]
    public void AChildClearsAStumpAndFindsItsTomeAcrossRestarts()
    {
        StartWithClearing();
        int energy = Balance(Constants.CURRENCY_TYPE_ENERGY);
        // Kept for its coordinates, with which the same place is found in the new grid after the
        // restart.
        BuildingGridNode node = Stump.BuildingFootprint.MainGridNode!;
        TapStump();
        Press("Clear this area!");
        // A second start on top of the button press must not charge again: 15 pebbles less one
        // price of 10 leaves 5, and 2 energy are gone, not 4.
        Stump.StartClearing();
        Assert.Equal((5, energy - 2), (Pebbles, Balance(Constants.CURRENCY_TYPE_ENERGY)));
        Assert.IsType<UIProgressBar>(Stump.AlertBubble);

        // The minute passes while the game is closed, so the progress bar must have given way to
        // the icon that marks a finished clearing.
        Restart(TimeSpan.FromMinutes(1));
        Assert.IsType<UIIconBubble>(Stump.AlertBubble);
        // The tap confirms the clearing and removes the stump from the lookup. The reference is
        // needed to confirm a second time, which must record nothing more.
        GameEntity_Obstacle stump = Stump;
        TapStump();
        stump.ConfirmClearing();
        Assert.False(UIPopup_ObstacleInfo.Instance!.Active);

        Restart();
        Assert.Null(Obstacles.GetActiveObstacleEntity(STUMP));
        Assert.False(BuildingGrid.Instance!.GetNode(node.Coordinates)!.Occupied);
        Assert.Equal(1, TimesRecorded(CLEARED));
        GameEntity_CollectibleTome tome = Assert.IsType<GameEntity_CollectibleTome>(Assert.Single(Loot));
        // Gives the camera time to arrive, as the tap is aimed at a place in the world.
        FrameLoop.Run(5);
        TapWorld(tome.Owner.Position + Vector3.UnitY);
        Assert.True(TomesManager.Instance!.IsTomeFound("StoneAge.Tome.VillageEldersHut"));
        WaitFor(() => Scenes.Find<UIFlyingTome>() == null, 5);

        Restart();
        Assert.Empty(Loot);
    }

    [Fact]
    public void ThePopupSaysWhatIsMissingAndTakesNothing()
    {
        StartOnIsland();
        TapStump();
        Press("Show me!");
        WaitFor(() => UIBuildMenu.ActiveBuildMenu?.Contains("Building.StoneAge.Workshop") == true);
        Restart();
        UnlockClearing();
        // One short of the stump's price of 10.
        Pebbles = 9;
        List<GameEntity_Obstacle> all = Obstacles.GetAllObstacles();
        (GameEntity_Obstacle Obstacle, string Button)[] cases =
        [
            (Stump, "Cannot afford"),
            (all.First(a_One => a_One.DBData.m_LevelUnlock > 1 && !a_One.IsBlockedByOtherObstacles()), "Below level"),
            (all.First(a_One => a_One.IsBlockedByOtherObstacles()), "Okay"),
        ];
        foreach ((GameEntity_Obstacle obstacle, string button) in cases)
        {
            obstacle.OnEvent_Click(null);
            Press(button);
            WaitFor(() => !UIPopup_ObstacleInfo.Instance!.Active);
            Assert.False(obstacle.IsClearEventInProgress);
        }
        // Skips the popup, so the refusal must also hold in StartClearing itself.
        Stump.StartClearing();
        Assert.Equal((9, false), (Pebbles, Stump.IsClearEventInProgress));
    }

    [Fact]
    public void CreditsFinishAClearingOnceAndForGood()
    {
        StartWithClearing();
        WaitFor(() => Balance(Constants.CURRENCY_TYPE_KQ_CREDIT) > 0);
        int credits = Balance(Constants.CURRENCY_TYPE_KQ_CREDIT);
        Stump.StartClearing();
        // Sets a known remaining time, 180, for which the check below expects three times the unit
        // price.
        WaitTimeManager.LocalPlayerInstance!.GetWaitTimer(Stump.WaitTimerName)!.EndTime = WaitTimer.EndAfter(180);
        TapStump();
        Press("FinishNow");
        // Asks again right after the button, while the first payment may still be under way. The
        // price must be taken once.
        UIPopup_ObstacleInfo.Instance!.finishClearingNow();
        WaitFor(() => Stump.AlertBubble is UIIconBubble, 10);

        Restart();
        WaitFor(() => Balance(Constants.CURRENCY_TYPE_KQ_CREDIT) > 0);
        Assert.Equal(
            credits - 3 * CurrencyManager.timerCompleteKQCreditsCost("obstacle"),
            Balance(Constants.CURRENCY_TYPE_KQ_CREDIT)
        );
        Assert.True(Stump.IsClearEventInProgressAndComplete);
    }

    [Theory]
    [InlineData(Era.StoneAge)]
    [InlineData(Era.BronzeAge)]
    [InlineData(Era.DynastyAge)]
    [InlineData(Era.RenaissanceAge)]
    public void EveryObstacleCanBeReachedAndEveryHiddenTomeDrops(Era a_Era)
    {
        StartOnIsland();
        GoToEra(a_Era);
        List<GameEntity_Obstacle> all = Obstacles.GetAllObstacles();
        Assert.Equal(Ground.Current!.Island!.Obstacles.Count, all.Count);
        // A lazy query: it runs at the comparison below, over the list taken before clearing
        // began.
        IEnumerable<string> hidden = all.Select(a_One => a_One.DBData.m_HiddenTomeID).Where(a_Tome => a_Tome != "");
        // Clearing one obstacle can free others, so the list is fetched anew each round. If some
        // could never be freed, the loop would end early and the count below would fall short.
        while (Obstacles.GetAllObstacles().Find(a_One => !a_One.IsBlockedByOtherObstacles()) is { } next)
            ClearAtOnce(next);

        Assert.Equal(all.Count, TimesRecorded($"EventID.ObstacleCleared.{a_Era}"));
        // Both sides are sorted, because the order of clearing need not match the order of the
        // list.
        Assert.Equal(hidden.Order(), Loot.OfType<GameEntity_CollectibleTome>().Select(a_Tome => a_Tome.TomeID).Order());
        Assert.All(Loot.OfType<GameEntity_CollectibleLoot>(), a_Pouch => Assert.InRange(a_Pouch.CurrencyValue, 10, 25));
    }

    [Fact]
    public void APouchPaysOnceAndAnUnknownTomeStaysInTheSave()
    {
        StartOnIsland();
        Pebbles = 0;
        Vector3 place = Ground.Current!.Mark("FirstTome").Position;
        // Added to the saved data alone, under an id that the game does not know. It must bring no
        // entity into the world, yet must not be dropped from the save.
        CollectibleManager.Instance!.CollectibleData!.Add(
            new SingleCollectibleTomeData(Era.StoneAge, place, "StoneAge.Tome.Gone")
        );
        CollectibleManager.Instance.CreateLootInstance(CollectibleType.Currency, place, PEBBLES, 17, true);

        Restart();
        // The pouch alone has appeared, although the data holds two collectibles.
        GameEntity_Collectible pouch = Assert.Single(Loot);
        FrameLoop.Run(5);
        TapWorld(place + Vector3.UnitY);
        Assert.True(Shows("You have found an ancient pouch containing 17 pebbles!"));
        Press("Yay!");
        // A second collection after the first was paid. The balance must still be 17 after the
        // restart, not 34.
        pouch.CollectReward();

        Restart();
        Assert.Equal(17, Pebbles);
        Assert.IsType<SingleCollectibleTomeData>(Assert.Single(CollectibleManager.Instance!.CollectibleData!));
    }

    [Fact]
    public void AFriendsObstaclesAndTomesAreOnlyToLookAt()
    {
        StartWithClearing();
        ClearAtOnce(Stump);
        // The bush is left finished but unconfirmed and the stump's loot uncollected, so the
        // visitor finds something of both kinds to click.
        GameEntity_Obstacle bush = Obstacles.GetActiveObstacleEntity(BUSH)!;
        bush.StartClearing();
        bush.finishClearingNow();
        // Read before logging out, while it still names the owner's island.
        string island = GameManager.Instance!.MyGameSaveGCID!;
        LogOut();
        Arrive("Kofi7");

        RemotePlayerVisitButton button = new SceneObject("Visit").Add<RemotePlayerVisitButton>();
        button.SetRemotePlayerGCIDHack(island, "Zoe12");
        button.OnEvent_Click();
        // Being on an island is not enough, since the visitor starts on their own. The save in use
        // must be someone else's.
        Until(() => IsOnIsland && !ServerSaveDataManager.IsInLocalPlayerInstance);
        bush = Obstacles.GetActiveObstacleEntity(BUSH)!;
        bush.OnEvent_Click(null);
        Assert.Single(Loot).OnEvent_Click(null);
        // The visitor sees no bubble, and neither click has confirmed the clearing or picked up
        // the loot.
        Assert.Null(bush.AlertBubble);
        Assert.True(bush.IsClearEventInProgressAndComplete);
        Assert.Single(Loot);
    }

    static int Balance(string a_Currency) => CurrencyManager.LocalPlayerInstance!.GetCurrency(a_Currency);

    /// <summary>Waits for the camera to arrive first.</summary>
    static void TapStump()
    {
        FrameLoop.Run(5);
        // Aims one unit above the stump's position rather than at its base.
        TapWorld(Stump.Owner.Position + Vector3.UnitY);
    }

    void StartWithClearing()
    {
        StartOnIsland();
        UnlockClearing();
        // Enough for one clearing at 10, with 5 left over to show a second charge.
        Pebbles = 15;
    }
}
