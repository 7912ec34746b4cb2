/*
 * Plays through the life of island buildings by mouse, touch and keyboard input, and checks purse,
 * grid, timers and save data after each step. Most tests start from StartWithHut, which leaves one
 * finished hut and a known number of pebbles, then move time on with PassTime or Restart and read
 * the result from the managers' shared instances. A restart replaces the scene, so buildings are
 * looked up again by name afterwards. Expected sums rest on the hut's figures: its first level
 * pays 2 pebbles, its second costs 70 and pays 5.
 */
using System.Numerics;

namespace Pobbles.IslandPlaythrough;

/// <summary>A child builds, earns, upgrades, moves, repairs and sells.</summary>
public sealed class BuildingTests : Computer
{
    const string HUT = "StrawHut";
    const string FLOWERS = "PrehistoricFlowerA";

    static int Credits => CurrencyManager.LocalPlayerInstance!.GetCurrency(Constants.CURRENCY_TYPE_KQ_CREDIT);
    /// <summary>
    /// Looks the hut up on each read, so the same expression gives the current cell before and
    /// after a move or a restart.
    /// </summary>
    static Coordinate_Int HutCell => BuildingNamed(HUT).BuildingFootprint.MainGridNode!.Coordinates;

    /// <summary>
    /// The hut occupies the ground under this pixel, so a building dropped here has to be refused.
    /// </summary>
    static Vector2 BlockedPixel => PixelOf(BuildingNamed(HUT).Owner.Position);

    /// <summary>
    /// The purse is set only after the hut is built, so tests can count from exactly a_Pebbles
    /// whatever the construction did to the balance.
    /// </summary>
    GameEntity_Building StartWithHut(int a_Pebbles = 100)
    {
        StartOnIsland();
        UnlockBuilding(HUT);
        GameEntity_Building hut = Build(HUT);
        Pebbles = a_Pebbles;
        return hut;
    }

    /// <summary>
    /// The player is in the Dynasty Age while the recorded unlock belongs to the Bronze Age, so the
    /// popup has to stay inactive.
    /// </summary>
    [Fact]
    public void ABuildingOfAnotherEraIsNotAnnounced()
    {
        StartOnIsland();
        GoToEra(Era.DynastyAge);
        GameEventManager.LocalPlayerInstance!.RecordGameEvent("EventID.BronzeAge.UnlockBuilding.Library", true);
        FrameLoop.Run(2);
        Assert.False(UIPopup_BuildingUnlocked.Instance!.Active);
    }

    /// <summary>
    /// The unlock event does enter the popup's queue, which the first assertion proves. The entry
    /// must then be dropped when its turn comes, because a hut already stands, without the popup
    /// ever becoming active.
    /// </summary>
    [Fact]
    public void ABuildingThatWasBuiltBeforeItsAnnouncementIsNotAnnounced()
    {
        StartWithHut();
        GameEventManager.LocalPlayerInstance!.RecordGameEvent("EventID.StoneAge.UnlockBuilding." + HUT, true);
        Assert.True(UIPopup_BuildingUnlocked.Instance!.HasAnythingInQueue());
        WaitFor(() => !UIPopup_BuildingUnlocked.Instance!.HasAnythingInQueue());
        Assert.False(UIPopup_BuildingUnlocked.Instance!.Active);
    }

    /// <summary>
    /// Covers both moments at which the input can go off: before the click and between the click
    /// and the payout. In both cases the purse stays at 100, and the payout must remain available
    /// for the final collection.
    /// </summary>
    [Fact]
    public void ABubbleHidesAndDoesNothingWhileTheInputIsOff()
    {
        GameEntity_Building hut = StartWithHut();
        PassTime(hut.PayoutWaitTimer!.TimeRemaining + TimeSpan.FromSeconds(1));
        UIIconBubble bubble = (UIIconBubble)hut.AlertBubble!;
        Assert.True(bubble.Visible);
        UIManager.Instance!.DisableInput = true;
        bubble.OnEvent_Click();
        FrameLoop.Run(.5f);
        Assert.Equal((100, false), (Pebbles, bubble.Visible));

        // The input may also go off between the tap and the end of the burst.
        UIManager.Instance.DisableInput = false;
        bubble.OnEvent_Click();
        UIManager.Instance.DisableInput = true;
        FrameLoop.Run(.5f);
        Assert.Equal(100, Pebbles);

        UIManager.Instance.DisableInput = false;
        CollectPayout(hut);
        Assert.True(Pebbles > 100);
    }

    /// <summary>
    /// Listens to the clips that start and checks when each is heard: the hammer on placing, the
    /// completion sound only once the finished building is confirmed, and the cancel sound only for
    /// a refused drop.
    /// </summary>
    [Fact]
    public void ABuildingIsCelebratedOnceWhenItIsOpened()
    {
        StartOnIsland();
        UnlockBuilding(HUT);
        List<string> heard = [];
        void Hear(AudioClip a_Clip) => heard.Add(a_Clip.Id);
        AudioMixing.Started += Hear;
        try
        {
            GameEntity_Building hut = PlaceBuilding(HUT);
            Assert.Contains("Building_Hammer", heard);
            Assert.DoesNotContain("ButtonUpCancel", heard);
            // The extra second carries the clock past the end of the build timer. Even so the
            // completion sound must wait for the confirmation, not for the timer.
            PassTime(hut.UpgradeComponent.WaitTimer!.TimeRemaining + TimeSpan.FromSeconds(1));
            Assert.DoesNotContain("GameEvent_BuildingComplete", heard);
            ConfirmBuilding(hut);
            Assert.Single(heard, "GameEvent_BuildingComplete");

            // Only a drop that fails sounds like a cancelled press.
            heard.Clear();
            DragFromBuildMenu(HUT, BlockedPixel);
            Assert.Single(heard, "ButtonUpCancel");
        }
        finally
        {
            // The event outlives this test, so the handler is removed even when an assertion
            // throws; otherwise later tests would keep adding to this list.
            AudioMixing.Started -= Hear;
        }
    }

    /// <summary>
    /// Follows one hut through its whole life, with restarts in between to show that cell, level,
    /// timers and sale all survive saving. The pebbles run 100, +2 payout = 102, -70 upgrade = 32,
    /// +5 payout of level 2 = 37.
    /// </summary>
    [Fact]
    public void AHutIsAnnouncedBuiltUpgradedMovedAndSoldAcrossRestarts()
    {
        StartOnIsland();
        Pebbles = 100;
        GameEventManager.LocalPlayerInstance!.RecordGameEvent("EventID.StoneAge.UnlockBuilding.StrawHut", true);
        Press("Build it!");
        PlaceBuilding(HUT);
        Coordinate_Int cell = HutCell;

        // The minute passes while the game is closed, so the build timer has ended on return and
        // the hut only needs confirming.
        Restart(TimeSpan.FromMinutes(1));
        Assert.Equal(cell, HutCell);
        ConfirmBuilding(BuildingNamed(HUT));
        Assert.True(GameEventManager.LocalPlayerInstance.IsEventRecorded("EventID.StoneAge.HomeBuilt"));
        CollectPayout(BuildingNamed(HUT));
        Assert.Equal(102, Pebbles);

        TapBuilding(BuildingNamed(HUT));
        Press("Upgrade");
        Assert.Equal(32, Pebbles);
        // A hut under upgrade earns nothing, so it has no payout timer until the new level is
        // confirmed.
        Assert.Null(BuildingNamed(HUT).PayoutWaitTimer);
        ConfirmBuilding(BuildingNamed(HUT));
        BuildingGridNode target = FreeGroundFor(HUT);
        MoveBuilding(BuildingNamed(HUT), target.Position);

        Restart(TimeSpan.FromMinutes(2));
        Assert.Equal(target.Coordinates, HutCell);
        CollectPayout(BuildingNamed(HUT));
        Assert.Equal(37, Pebbles);
        TapBuilding(BuildingNamed(HUT));
        bool hasClosed = false;
        UIPopup_BuildingInfo.Instance!.m_Event_OnClose += () => hasClosed = true;
        Press("PanelClose");
        Assert.True(hasClosed, "The close button must go through the popup's own Close.");
        WaitFor(() => !UIPopup_BuildingInfo.Instance.Active);
        // The full price is paid even if the purse is full.
        int cap = CurrencyManager.LocalPlayerInstance!.GetCurrencyCap(PEBBLES);
        Pebbles = cap;
        TapBuilding(BuildingNamed(HUT));
        Press("Sell");
        Press("YES");
        // The refund is 35, half of the 70 paid for the upgrade, and it is added on top of a purse
        // that already stands at its cap.
        WaitFor(() => Pebbles == cap + 35);

        Restart();
        Assert.Empty(Buildings.BuildingsData);
        // Selling must also remove the hut's timers from the save, or they would come back on
        // restart with no building to belong to.
        Assert.DoesNotContain(WaitTimeManager.LocalPlayerInstance!.WaitTimers, a_Timer => a_Timer.Name.Contains(HUT));
    }

    /// <summary>
    /// Runs the same build, collect, upgrade, move and sell cycle with one house from each later
    /// era. The expected amounts come from the building's own data, so a change of prices or
    /// payouts does not break the test.
    /// </summary>
    [Theory]
    [InlineData(Era.BronzeAge, "EgyptianHutA")]
    [InlineData(Era.DynastyAge, "DynastyHutA")]
    [InlineData(Era.RenaissanceAge, "RenaissanceHouseA")]
    public void EachEraBuildsAndEarnsInItsOwnCurrency(Era a_Era, string a_Name)
    {
        StartOnIsland();
        GoToEra(a_Era);
        CurrencyManager.LocalPlayerInstance!.SetCurrency(a_Era.Currency(), 100);
        UnlockBuilding(a_Name);
        SingleUpgrade level = Build(a_Name).UpgradeComponent.GetCurrentUpgrade()!;
        Restart();
        CollectPayout(BuildingNamed(a_Name));
        // Starts at 100, takes off what the first level cost and adds its first payout, all in the
        // era's own currency.
        int expected = 100 - level.GetUpgradeCost(a_Era.Currency()) + level.UpgradePayouts[0].m_ResourceAmount;
        Assert.Equal(expected, CurrencyManager.LocalPlayerInstance!.GetCurrency(a_Era.Currency()));

        GameEntity_Building house = BuildingNamed(a_Name);
        int cost = house.UpgradeComponent.GetNextUpgrade()!.GetUpgradeCost(a_Era.Currency());
        // The purse holds exactly the upgrade's price, so the upgrade empties it and the balance
        // after the sale equals the refund alone.
        CurrencyManager.LocalPlayerInstance.SetCurrency(a_Era.Currency(), cost, true);
        TapBuilding(house);
        Press("Upgrade");
        ConfirmBuilding(house);
        BuildingGridNode target = FreeGroundFor(a_Name);
        MoveBuilding(house, target.Position);
        Assert.Same(target, house.BuildingFootprint.MainGridNode);
        // The price is read before the sale, while the house and its level still exist.
        int refund = house.CalculateRepurchasePrice();
        FrameLoop.Run(.5f);
        TapBuilding(house);
        Press("Sell");
        Press("YES");
        WaitFor(() => !house.IsAlive());
        Restart();
        Assert.Empty(Buildings.BuildingsData);
        Assert.Equal(refund, CurrencyManager.LocalPlayerInstance!.GetCurrency(a_Era.Currency()));
    }

    /// <summary>
    /// The wall ignores where it is dropped: it is released at the centre of the screen but stands
    /// at GreatWallHelper.Position. It also takes no grid node, so code that reads MainGridNode
    /// must accept null for it.
    /// </summary>
    [Fact]
    public void TheGreatWallStandsAtItsOwnPlace()
    {
        StartOnIsland();
        GoToEra(Era.DynastyAge);
        CurrencyManager.LocalPlayerInstance!.SetCurrency(Era.DynastyAge.Currency(), 2700, true);
        UnlockBuilding("GreatWall");
        Vector2 card = ShowInBuildMenu("GreatWall").Owner.Rect!.ScreenCentre;
        // Dragging the card by only 60 pixels does not count as placing, so the 2700 stay
        // untouched.
        Drag(card, card + new Vector2(0, 60));
        Assert.Equal(2700, CurrencyManager.LocalPlayerInstance.GetCurrency(Era.DynastyAge.Currency()));
        FrameLoop.Run(2);
        DragFromBuildMenu("GreatWall", Camera.Screen / 2);
        FrameLoop.Run(2);
        PixelOf(BuildingNamed("GreatWall").Owner.Position);
        Restart();
        Assert.Equal(GreatWallHelper.Position, BuildingNamed("GreatWall").Owner.Position);
        Assert.Null(BuildingNamed("GreatWall").BuildingFootprint.MainGridNode);
    }

    /// <summary>
    /// Tests a refused drop twice: with a new building from the menu, which must cost nothing and
    /// leave the menu ready for another try, and with a standing building, which must return to its
    /// old place and still own its grid node.
    /// </summary>
    [Fact]
    public void ADropOnTakenGroundChargesNothingAndLosesNothing()
    {
        StartWithHut();
        DragFromBuildMenu(FLOWERS, BlockedPixel);
        Assert.Equal(100, Pebbles);
        Assert.Single(Scenes.FindAll<GameEntity_Building>());
        Assert.True(UIBuildMenu.ActiveBuildMenu?.Contains(BuildingTypeID(FLOWERS)), "The child cannot try again at once.");

        GameEntity_Building flowers = Build(FLOWERS);
        Vector3 place = flowers.Owner.Position;
        MoveBuilding(flowers, BuildingNamed(HUT).Owner.Position);
        Assert.Equal(place, flowers.Owner.Position);
        Assert.Same(flowers.BuildingFootprint, flowers.BuildingFootprint.MainGridNode!.OccupantFootprint);
        // Standing next to each other, the flowers raise the hut's payout and get none in return.
        // The hut's modifier therefore equals the bonus that the flowers give for pebbles.
        Assert.Equal([BuildingNamed(HUT)], Buildings.GetAllAdjacentBuildings(flowers));
        Assert.Equal(flowers.GetAdjacencyProductionBonus(PEBBLES), BuildingNamed(HUT).PayoutModifier);
        Assert.Equal((true, false), (BuildingNamed(HUT).HasPayoutBonus, flowers.HasPayoutBonus));
    }

    /// <summary>
    /// Both targets look open but cannot take the building: one node is free yet too close to the
    /// hut for a second hut to fit, the other is ground kept for the lock box. The drop must
    /// succeed anyway, on the nearest room.
    /// </summary>
    [Fact]
    public void ANewBuildingGoesToTheNearestRoomFromGroundThatOnlyLooksFree()
    {
        StartWithHut();
        BuildingGridNode besideHut = BuildingGrid.Instance!.GetNode(new(HutCell.x + 3, HutCell.y))!;
        Assert.False(besideHut.Occupied);
        Vector3 reserved = Ground.Current!.Mark("LockBox").Position;
        foreach ((string name, int number, Vector3 target) in new[] { (HUT, 2, besideHut.Position), (FLOWERS, 1, reserved) })
        {
            DragFromBuildMenu(name, PixelOf(target));
            float distance = Vector3.Distance(BuildingNamed(name, number).Owner.Position, target);
            // A distance of at least 1 proves that the building was shifted off the target; the
            // upper limit keeps the shift within the snapping distance, with 1 to spare.
            Assert.InRange(distance, 1, DragBehaviour_Building.SNAP_DISTANCE + 1);
        }
    }

    /// <summary>
    /// Picks the hut up by a point well above its base and releases it without moving the pointer.
    /// If the drag took the ground under the pointer as the new position, the hut would jump
    /// backwards as soon as it was lifted.
    /// </summary>
    [Fact]
    public void ABuildingThatIsOnlyHeldStaysInPlace()
    {
        GameEntity_Building hut = StartWithHut();
        Vector3 place = hut.Owner.Position;
        // The ground under this point of the screen lies behind the hut.
        Input.MoveTo(PixelOf(place + hut.IconOffset * .7f));
        Input.Press();
        FrameLoop.Run(PICK_UP_SECONDS);
        Assert.True(DragBehaviour.IsDragEventInProgress);
        Assert.Equal(place, hut.Owner.Position);
        Input.Release();
        FrameLoop.Run(.1f);
        Assert.Equal(place, hut.Owner.Position);
        Assert.Empty(Scenes.FindAll<Tip>());
    }

    /// <summary>
    /// Stops a drag halfway by disabling the scene input, with the button still down. The building
    /// must return and take its node again, and both the drag and the visible grid must end.
    /// </summary>
    [Fact]
    public void SwitchingInputOffInMidDragPutsTheBuildingBack()
    {
        GameEntity_Building hut = StartWithHut();
        Vector3 place = hut.Owner.Position;
        Vector2 target = PixelOf(FreeGroundFor(HUT).Position);
        Input.MoveTo(PixelOf(place));
        Input.Press();
        FrameLoop.Run(PICK_UP_SECONDS);
        Input.MoveTo(target);
        FrameLoop.Run(.1f);
        Assert.NotEqual(place, hut.Owner.Position);

        // No frame runs between this assignment and the assertions, so the setter itself has to
        // cancel the drag at once.
        SceneInputManager.Instance!.DisableInput = true;
        Assert.Equal(place, hut.Owner.Position);
        Assert.True(hut.BuildingFootprint.MainGridNode!.Occupied);
        Assert.False(DragBehaviour.IsDragEventInProgress || BuildingGrid.Instance!.Visible);
    }

    /// <summary>
    /// Enter on the focused card picks the hut up, the arrow keys steer it, and a second Enter puts
    /// it down. The same keys also work the interface, so the end of the test checks that they
    /// opened nothing there.
    /// </summary>
    [Fact]
    public void TheKeyboardAloneCanPlaceABuilding()
    {
        StartOnIsland();
        UnlockBuilding(HUT);
        Interface.Focus = ShowInBuildMenu(HUT).Button;
        PressKey(Key.Enter);
        GameEntity_Building carried = Scenes.Find<GameEntity_Building>()!;
        Vector2 target = PixelOf(FreeGroundFor(HUT).Position);
        // The loop ends once the carried hut shows its footprint; the limit of 200 presses keeps
        // it from running for ever if that never happens.
        for (int presses = 0; presses < 200 && !carried.BuildingFootprint.Visible; presses++)
        {
            // The remaining way is measured again after each press and the longer axis goes first.
            // With a way of (30, -80), for example, 80 exceeds 30 and Y is negative, so Down is
            // pressed.
            Vector2 way = target - PixelOf(PickManager.Instance!.GroundPosition!.Value);
            Key sideways = way.X < 0 ? Key.Left : Key.Right;
            Key upOrDown = way.Y < 0 ? Key.Down : Key.Up;
            PressKey(MathF.Abs(way.X) > MathF.Abs(way.Y) ? sideways : upOrDown);
        }
        PressKey(Key.Enter);
        Assert.True(BuildingNamed(HUT).UpgradeComponent.IsUpgrading);
        FrameLoop.Run(1);
        Assert.False(UIManager.Instance!.StackOccupied, "The keys that carried the hut also worked the HUD.");
    }

    /// <summary>
    /// The camera is told to follow the hut, and then the hut is dragged away. An unchanged pivot
    /// shows that picking up ended the following, and the last assertion shows that the hut really
    /// moved.
    /// </summary>
    [Fact]
    public void TheCameraStopsFollowingWhatIsPickedUp()
    {
        GameEntity_Building hut = StartWithHut();
        CameraController camera = SceneInputManager.Instance!.CameraController!;
        camera.StartCinematicPanEvent(hut.Owner, true, camera.GetCurrentState());
        FrameLoop.Run(2);
        Vector3 view = camera.PivotCurrentPosition;
        BuildingGridNode target = FreeGroundFor(HUT);
        MoveBuilding(hut, target.Position);
        Assert.Equal(view, camera.PivotCurrentPosition);
        Assert.Equal(target.Coordinates, HutCell);
    }

    /// <summary>
    /// Gives each card a different reason to refuse: the hut has reached its quota of two, the
    /// Workshop was not unlocked, and the flowers cost more than an empty purse holds. The count of
    /// two buildings at the end covers all three drags.
    /// </summary>
    [Fact]
    public void TheMenuRefusesWhatIsLockedTooExpensiveOrOverItsQuota()
    {
        StartWithHut(0);
        PlaceBuilding(HUT);
        Press(ShowInBuildMenu(HUT).Button);
        Assert.True(Shows("Reach level 2 to build another!"));
        foreach (string name in new[] { HUT, "Workshop", FLOWERS })
            DragFromBuildMenu(name, PixelOf(FreeGroundFor(name).Position));
        Assert.Contains("Not Enough pebbles", Said);
        Assert.Equal(2, Scenes.FindAll<GameEntity_Building>().Count());
    }

    /// <summary>
    /// The Granary costs more than the purse can hold at this level, so collecting more pebbles
    /// would not help. The message and NextStep must both point to level 3, with no target building
    /// to collect from.
    /// </summary>
    [Fact]
    public void APriceThatThePurseCannotHoldAsksForALevelAndNotForCoins()
    {
        GameEntity_Building hut = StartWithHut(150);
        UnlockBuilding("Granary");
        PassTime(hut.PayoutWaitTimer!.TimeRemaining + TimeSpan.FromSeconds(1));
        DragFromBuildMenu("Granary", PixelOf(FreeGroundFor("Granary").Position));
        Assert.True(Shows("Reach level 3 first."));
        Assert.DoesNotContain("Not Enough pebbles", Said);
        NextStep step = NextStep.TowardsBuilding(BuildingTypeID("Granary"));
        Assert.Equal((null, 3), (step.Target, step.Level));

        UIBuildMenu.ActiveBuildMenu!.Close();
        // Sets the level directly to reach an upgrade whose price is also over the cap; the same
        // rule then has to hold in the building's panel.
        hut.UpgradeComponent.CurrentLevel = 2;
        UIPopup_BuildingInfo.Instance!.Open(hut);
        WaitFor(() => UIPopup_BuildingInfo.Instance.UIGroup.Interactable);
        Press(Scenes.FindAll<Button>().Single(a_Button => a_Button.Owner.Name == "Upgrade"));
        Assert.True(Shows("Reach level 2 first."));
    }

    /// <summary>
    /// The panel is opened before the payout is due, because a tap on a hut with a payout ready
    /// would collect it instead. Pressing Upgrade then has to bring in the 2 pebbles as well as
    /// charge the 70.
    /// </summary>
    [Fact]
    public void AnUpgradeCollectsThePayoutThatIsReady()
    {
        GameEntity_Building hut = StartWithHut();
        TapBuilding(hut);
        PassTime(hut.PayoutWaitTimer!.TimeRemaining + TimeSpan.FromSeconds(1));
        Press("Upgrade");
        Assert.Equal(100 - 70 + 2, Pebbles);
    }

    /// <summary>
    /// The payout is 2 pebbles. One below the cap, 1 fits and 1 is lost, which ends exactly at the
    /// cap; at 30 above the cap both are lost, and the surplus the purse already held must not be
    /// cut.
    /// </summary>
    [Theory]
    [InlineData(-1, "1 pebble will be lost", 0)]
    [InlineData(30, "2 pebbles will be lost", 30)]
    public void APayoutOverTheCapIsCollectedOnlyIfTheChildAgrees(int a_AboveCap, string a_Warning, int a_AboveCapAfter)
    {
        GameEntity_Building hut = StartWithHut();
        int cap = CurrencyManager.LocalPlayerInstance!.GetCurrencyCap(PEBBLES);
        CurrencyManager.LocalPlayerInstance.SetCurrency(PEBBLES, cap + a_AboveCap, true);
        CollectPayout(hut);
        Assert.Contains(a_Warning, Said);
        Press("NO");
        // Refusing keeps the payout waiting. The next tap on the hut opens its panel instead of
        // asking again, and the bubble can still be used to collect later.
        Assert.True(hut.HasPayoutReady());
        FrameLoop.Run(1);
        TapBuilding(hut);
        WaitFor(() => UIPopup_BuildingInfo.Instance!.Active);
        Press("PanelClose");
        WaitFor(() => !UIPopup_BuildingInfo.Instance!.Active);
        CollectPayout(hut);
        Press("YES");
        WaitFor(() => !hut.HasPayoutReady());
        Assert.Equal(cap + a_AboveCapAfter, Pebbles);
    }

    /// <summary>
    /// Tries double input on four paths: bubble then hut, hut twice, bubble with a held second
    /// press, and the Upgrade button. Each payout adds 2 once, giving 102, 104 and 106, and the
    /// second half of the double click must not open the panel.
    /// </summary>
    [Fact]
    public void ADoubleClickCollectsAndPaysOnce()
    {
        GameEntity_Building hut = StartWithHut();
        PassTime(TimeSpan.FromMinutes(2));
        Press(((UIIconBubble)hut.AlertBubble!).Button);
        TapBuilding(hut);
        FrameLoop.Run(1);
        Assert.Equal(102, Pebbles);

        PassTime(TimeSpan.FromMinutes(2));
        TapBuilding(hut);
        TapBuilding(hut);
        FrameLoop.Run(1);
        Assert.Equal((104, false), (Pebbles, UIPopup_BuildingInfo.Instance!.Active));

        // The bubble bursts while the second half is still held down.
        PassTime(TimeSpan.FromMinutes(2));
        Vector2 bubble = ((UIIconBubble)hut.AlertBubble!).Button.Owner.Rect!.ScreenCentre;
        Tap(bubble);
        Input.Press();
        FrameLoop.Run(.2f);
        Input.Release();
        FrameLoop.Run(1);
        Assert.Equal((106, false), (Pebbles, UIManager.Instance!.StackOccupied));

        Pebbles = 150;
        TapBuilding(hut);
        FrameLoop.Run(.5f);
        Control upgrade = FindButton("Upgrade")!;
        Press(upgrade);
        Press(upgrade);
        // Calls the upgrade directly as well, past the button. The component itself must refuse to
        // start again, so 150 - 70 = 80 is charged once.
        hut.UpgradeComponent.StartUpgrade();
        Assert.Equal(80, Pebbles);
    }

    /// <summary>
    /// Paying must both end the timer and be saved, so the upgrade is still complete after a
    /// restart. The balance is waited for instead of read at once, since it need not be up to date
    /// the moment the island is back.
    /// </summary>
    [Fact]
    public void CreditsFinishATimerForGood()
    {
        int price = StartUpgradeAndAskToFinish();
        int before = Credits;
        using TrackedEvents tracked = new();
        Press("Okay");
        WaitFor(() => BuildingNamed(HUT).UpgradeComponent.IsUpgradeComplete, 5);
        Assert.Contains("kqCreditsConsume", tracked.Names);
        Restart();
        Assert.True(BuildingNamed(HUT).UpgradeComponent.IsUpgradeComplete);
        WaitFor(() => Credits == before - price);
    }

    /// <summary>
    /// Three ways for the purchase to fail: a well-formed refusal, a reply that is not JSON, and a
    /// cut connection for null. Each must show the error, keep the credits and the timer, and
    /// record no consumption.
    /// </summary>
    [Theory]
    [InlineData("""{"status":"false","message":"No."}""")]
    [InlineData("<html>")]
    [InlineData(null)]
    public void ARefusedOrSilentCreditServerFinishesNothingAndSaysSo(string? a_Reply)
    {
        StartUpgradeAndAskToFinish();
        int before = Credits;
        using TrackedEvents tracked = new();
        // The fault is set only after the question is on screen, so that it hits the purchase and
        // not the requests made while the island loads.
        Servers.Http.Faults.Set(Faults.EVERY_OPERATION, new() { Reply = a_Reply, CutConnection = a_Reply == null });
        Press("Okay");
        WaitFor(() => Shows("Oops!"), 20);
        Assert.False(BuildingNamed(HUT).UpgradeComponent.IsUpgradeComplete);
        Assert.Equal(before, Credits);
        Assert.DoesNotContain("kqCreditsConsume", tracked.Names);
    }

    /// <summary>
    /// Delays only the reply to this user's purchase by an hour, far beyond what the game may wait.
    /// While the request is pending the button is gone, so it cannot be pressed twice; after giving
    /// up, it has to come back.
    /// </summary>
    [Fact]
    public void ACreditServerThatNeverAnswersIsGivenUpOn()
    {
        StartUpgradeAndAskToFinish();
        // The upgrade takes a minute, which could run out during the long wait below and finish it
        // without any purchase, so its end is moved further away.
        BuildingNamed(HUT).UpgradeComponent.WaitTimer!.EndTime = WaitTimer.EndAfter(300);
        Servers.Http.Faults.Set(
            $"/credit/consume/{ScolaServerManager.GetCurrentUser()!.id}",
            new() { Delay = TimeSpan.FromHours(1) }
        );
        Press("Okay");
        FrameLoop.Run(1);
        Assert.Null(FindButton("Finish now"));
        WaitFor(() => Shows("Oops!"), 120);
        Press("Okay");
        WaitFor(() => FindButton("Finish now") != null);
        Assert.False(BuildingNamed(HUT).UpgradeComponent.IsUpgradeComplete);
    }

    /// <summary>
    /// The upgrade ends by itself while the purchase question is still open. Agreeing after that
    /// must charge nothing, and the upgrade is then finished in the normal way, to level 2.
    /// </summary>
    [Fact]
    public void ATimerThatEndsWhileTheChildIsAskedCostsNothing()
    {
        StartUpgradeAndAskToFinish();
        int before = Credits;
        PassTime(TimeSpan.FromMinutes(5));
        Press("Okay");
        Press("Finish");
        FrameLoop.Run(1);
        Assert.Equal(2, BuildingNamed(HUT).UpgradeComponent.CurrentLevel);
        Assert.Equal(before, Credits);
    }

    /// <summary>
    /// The hut has two timers at once, upgrade and repair. The button must offer and finish the
    /// repair first, which the wording of the question shows.
    /// </summary>
    [Fact]
    public void CreditsFinishTheRepairOfABuildingThatIsAlsoUpgrading()
    {
        StartWithHut().UpgradeComponent.StartUpgrade();
        // The hut's own repair would end during the restart.
        string timer = BuildingNamed(HUT).GetRepairTimerTag();
        WaitTimeManager.LocalPlayerInstance!.AddNewWaitTimer(timer, WaitTimer.EndAfter(60), false);
        Restart();
        GameEntity_Building hut = BuildingNamed(HUT);
        TapBuilding(hut);
        Press("Finish now");
        WaitFor(() => Said.Contains("complete the repairs now"));
        Press("Okay");
        WaitFor(hut.IsRepairFinished, 5);
    }

    /// <summary>
    /// Adds a requirement of one helper to level 2 of a hut that had none. The panel then offers to
    /// ask friends, and neither the upgrade nor its charge may begin before they help.
    /// </summary>
    [Fact]
    public void ALaterLevelThatNeedsFriendsWaitsForThem()
    {
        GameEntity_Building hut = StartWithHut();
        hut.Data.GetUpgradeData(2)!.Add(HutRow("COLLABORATION_REQUIREMENT", "2", "1"));
        TapBuilding(hut);
        Press("Ask friends");
        WaitFor(() => UIPopup_Collaboration.Instance!.Active);
        Assert.False(hut.UpgradeComponent.IsUpgrading);
        Assert.Equal(100, Pebbles);
    }

    /// <summary>
    /// Adds a level above the highest one with nothing but a name, so no build time is given. The
    /// upgrade must still create a timer with time left in the save data.
    /// </summary>
    [Fact]
    public void ALevelWithoutABuildTimeStartsATimerThatCanBeSaved()
    {
        GameEntity_Building hut = StartWithHut();
        // The hut is put at the current top level first, so that the added level is the next one.
        hut.UpgradeComponent.CurrentLevel = hut.Data.GetMaxLevel();
        hut.Data.AddUpgrade(new(HutRow("SINGLE_LEVEL", $"{hut.Data.GetMaxLevel() + 1}", "Endless Hut")));
        TapBuilding(hut);
        Press("Upgrade");
        FrameLoop.Run(1);
        Assert.Contains(
            ServerSaveDataManager.LocalPlayerInstance!.WaitTimeData.m_WaitTimers,
            a_Timer => a_Timer.Name == hut.UpgradeComponent.UpgradableTimerTag && a_Timer.HasTimeRemaining
        );
    }

    /// <summary>
    /// Gives the first level a second payout of 3 energy next to its 2 pebbles. The energy would be
    /// lost, so the player is asked; NO must hold back the pebbles too, and YES must add them.
    /// </summary>
    [Fact]
    public void SeveralPayoutsAreCollectedTogetherOrNotAtAll()
    {
        GameEntity_Building hut = StartWithHut();
        hut.Data.GetUpgradeData(1)!.Add(HutRow("PAYOUT_AWARD", "1", Constants.CURRENCY_TYPE_ENERGY, "3"));
        CollectPayout(hut);
        Assert.Contains("will be lost", Said);
        Press("NO");
        Assert.Equal(100, Pebbles);
        CollectPayout(hut);
        Press("YES");
        WaitFor(() => !hut.HasPayoutReady());
        Assert.Equal(102, Pebbles);
    }

    /// <summary>
    /// Marks the hut as destroyed in the save while its upgrade to level 2 is running. One repair,
    /// at the price of 1 pebble, must bring it back with the upgrade done, the level 2 model and a
    /// payout timer.
    /// </summary>
    [Fact]
    public void RepairingABuildingThatWasHitDuringItsUpgradeCompletesBoth()
    {
        StartWithHut().UpgradeComponent.StartUpgrade();
        Buildings.BuildingsData[BuildingNamed(HUT).EntityUniqueID].Destroyed = true;
        Buildings.SaveData();
        Restart();
        GameEntity_Building hut = BuildingNamed(HUT);
        Assert.Equal("Rubble", hut.Model!.Name);
        // Read after the upgrade was charged, so the difference is the cost of the repair alone.
        int before = Pebbles;
        Press(((UIIconBubble)hut.AlertBubble!).Button);
        WaitFor(hut.IsRepairing);
        Assert.Equal(before - 1, Pebbles);
        TapBubbleAfter(hut.RepairWaitTimer!, hut);
        Assert.False(hut.IsDestroyedOrRepairing());
        Assert.Equal(("Hut", 2), (hut.Model!.Name, hut.Model.Level));
        Assert.NotNull(hut.PayoutWaitTimer);
    }

    /// <summary>
    /// With an empty purse a repair is free only if no other building has a payout waiting. While
    /// the hut has one, the player is told to collect it; once the hut's timer is reset, the same
    /// press starts the repair at 0 pebbles.
    /// </summary>
    [Fact]
    public void WithoutCoinsARuinCanBeRepairedUnlessABuildingHasSome()
    {
        GameEntity_Building hut = StartWithHut(0);
        GameEntity_Building ruin = Battlefield.Build(BuildingTypeID(HUT), Battlefield.Middle);
        SingleBuildingData record = new(Era.StoneAge, BuildingTypeID(HUT), ruin.UniqueID) { CurrentLevel = 1, Destroyed = true };
        ruin.InitializeFromSerializedBuildingData(record);
        PassTime(hut.PayoutWaitTimer!.TimeRemaining + TimeSpan.FromSeconds(1));
        Press(((UIIconBubble)ruin.AlertBubble!).Button);
        WaitFor(() => Said.Contains("collect pebbles from other buildings"));
        Press("Okay");

        WaitFor(() => IsOnIsland);
        hut.ResetPayoutTimer();
        Press(((UIIconBubble)ruin.AlertBubble!).Button);
        WaitFor(ruin.IsRepairing);
        Assert.Equal(0, Pebbles);
    }

    /// <summary>
    /// A school needs a helper before its construction starts. Moving it, restarting and the first
    /// failed attempt must not charge again: 450 - 250 = 200 is taken once in all.
    /// </summary>
    [Fact]
    public void ASiteThatWaitsForFriendsIsPaidOnceAndCanBeMoved()
    {
        StartOnIsland();
        CurrencyManager.LocalPlayerInstance!.SetCurrency(PEBBLES, 450, true);
        UnlockBuilding("School");
        GameEntity_Building school = PlaceBuilding("School");
        BuildingGridNode target = FreeGroundFor("School");
        MoveBuilding(school, target.Position);

        Restart();
        school = BuildingNamed("School");
        Assert.Equal(target.Coordinates, school.BuildingFootprint.MainGridNode!.Coordinates);
        Assert.False(Buildings.CompleteCollaborativeBuildEvent(school));
        Buildings.AddCollaborationHelper(school.EntityUniqueID, "Kofi7");
        Assert.True(Buildings.CompleteCollaborativeBuildEvent(school));
        Assert.True(school.UpgradeComponent.IsUpgrading);
        Assert.Equal(250, Pebbles);
    }

    /// <summary>
    /// Adds three broken records: an unknown building, a second hut on the first one's cell with
    /// level 99, and flowers far outside the grid with level -3. All four records must stay in the
    /// save, even the one that cannot be shown.
    /// </summary>
    [Fact]
    public void ADamagedSaveLosesNoBuilding()
    {
        StartWithHut();
        Coordinate_Int cell = HutCell;
        SingleBuildingData[] records =
        [
            new(Era.StoneAge, BuildingTypeID("Spaceport"), 1) { GridCoordinate = cell },
            new(Era.StoneAge, BuildingTypeID(HUT), 2) { GridCoordinate = cell, CurrentLevel = 99 },
            new(Era.StoneAge, BuildingTypeID(FLOWERS), 1) { GridCoordinate = new(int.MaxValue, -7), CurrentLevel = -3 },
        ];
        foreach (SingleBuildingData record in records)
            Buildings.BuildingsData.Add(record.EntityUniqueID, record);
        Buildings.SaveData();

        Restart();
        // The second restart loads what the first one saved, which proves that the repaired state
        // is itself stable.
        Restart();
        Assert.Equal(4, Buildings.BuildingsData.Count);
        Assert.Equal(cell, HutCell);
        // The first hut keeps its cell and the second is moved to free ground. Its level of 99 is
        // lowered to the highest, 3.
        Assert.NotEqual(cell, BuildingNamed(HUT, 2).BuildingFootprint.MainGridNode!.Coordinates);
        Assert.Equal(3, BuildingNamed(HUT, 2).UpgradeComponent.CurrentLevel);
        foreach (string logged in new[] { "Spaceport:1", "greater than the max level", "place is not free" })
            Assert.Contains(Lines, a_Line => a_Line.Contains(logged));
        // The saved counter knows nothing of the first flowers.
        Assert.Equal(2, PlaceBuilding(FLOWERS).UniqueID);
    }

    /// <summary>
    /// Two more huts in the save make three where two are allowed. One is removed and its value
    /// lies on the island as a pouch; the second restart must neither remove another nor add a
    /// second pouch.
    /// </summary>
    [Fact]
    public void ABuildingOverItsQuotaIsRefundedOnce()
    {
        StartWithHut();
        foreach (int number in new[] { 2, 3 })
        {
            // Both added huts have level 2, so the refund is the same whichever of them goes.
            SingleBuildingData record = new(Era.StoneAge, BuildingTypeID(HUT), number) { CurrentLevel = 2 };
            Buildings.BuildingsData.Add(record.EntityUniqueID, record);
        }
        Buildings.SaveData();

        Restart();
        Restart();
        Assert.Equal(2, Buildings.BuildingsData.Count);
        int upgradeCost = BuildingNamed(HUT).Data.GetUpgradeData(2)!.GetUpgradeCost(PEBBLES);
        GameEntity_Collectible pouch = Assert.Single(CollectibleManager.Instance!.ActiveCollectibleGameEntities);
        // Half of the level 2 upgrade price is returned: 70 / 2 = 35.
        Assert.Equal(upgradeCost / 2, Assert.IsType<SingleCollectibleLootData>(pouch.SingleCollectibleData).CurrencyValue);
    }

    /// <summary>
    /// Damages one player's save, then visits it as another player. The two huts appear and the
    /// unknown building is only logged. On return, the visitor's own buildings and upgrades must be
    /// empty, so nothing of the visited island was carried over.
    /// </summary>
    [Fact]
    public void AFriendsDamagedIslandShowsWhatCanBeShown()
    {
        StartWithHut();
        SingleBuildingData[] records =
        [
            new(Era.StoneAge, BuildingTypeID("Spaceport"), 1) { GridCoordinate = HutCell },
            new(Era.StoneAge, BuildingTypeID(HUT), 2) { GridCoordinate = HutCell, CurrentLevel = 99 },
        ];
        foreach (SingleBuildingData record in records)
            Buildings.BuildingsData.Add(record.EntityUniqueID, record);
        Buildings.SaveData();
        // The id is kept before logging out, because it belongs to the player who is signed in
        // now.
        string island = GameManager.Instance!.MyGameSaveGCID!;
        LogOut();
        Arrive("Kofi7");

        Visit(island, "Zoe12");
        Assert.Equal(2, Buildings.GetAllInstantiatedBuildings().Count);
        Assert.Contains(Lines, a_Line => a_Line.Contains("Spaceport:1"));
        ReturnHome();
        Assert.Empty(Buildings.BuildingsData);
        Assert.Empty(UpgradesManager.LocalPlayerInstance!.UpgradesProgress!);
    }

    /// <summary>
    /// A hut on the visited island uses the same payout timer tag as the player's own. Loading it
    /// must not overwrite the end time of the own timer, and neither bubbles nor the plus button
    /// may appear during a visit.
    /// </summary>
    [Fact]
    public void AVisitLeavesTheOwnTimersAlone()
    {
        DateTime end = StartWithHut().PayoutWaitTimer!.EndTime;
        Visit("default-friend", "CleoPobble");
        Assert.Equal(Buildings.BuildingsData.Count, Buildings.GetAllInstantiatedBuildings().Count);
        Assert.All(Buildings.GetAllInstantiatedBuildings(), a_Building => Assert.Null(a_Building.AlertBubble));
        Assert.Null(FindButton("CurrencyPlusButton"));
        Assert.Equal(end, WaitTimeManager.LocalPlayerInstance!.GetWaitTimer(BuildingNamed(HUT).PayoutTimerTag)!.EndTime);
    }

    /// <summary>
    /// Moves the end of both huts' timers into the past, so that they finish in the same frame. The
    /// save counter may rise by only 1, not once per hut.
    /// </summary>
    [Fact]
    public void ManyTimersEndingInOneFrameCauseOneSave()
    {
        StartWithHut();
        Build(HUT);
        int before = Buildings.SaveCount;
        foreach (GameEntity_Building hut in Buildings.GetAllInstantiatedBuildings())
            hut.PayoutWaitTimer!.EndTime = DateTime.MinValue;
        FrameLoop.Run(.2f);
        Assert.Equal(before + 1, Buildings.SaveCount);
    }

    /// <summary>
    /// Records four unlocks while the build menu is open, which holds the popup back. The repeated
    /// Workshop and the unknown Spaceport must add nothing, so two panels follow, Workshop and then
    /// School, and after those nothing is open.
    /// </summary>
    [Fact]
    public void UnlockedBuildingsAreAnnouncedOnceEachWhenNothingElseIsOpen()
    {
        StartOnIsland();
        Press("Build");
        foreach (string name in new[] { "Workshop", "Spaceport", "Workshop", "School" })
            GameEventManager.LocalPlayerInstance!.RecordGameEvent("EventID.StoneAge.UnlockBuilding." + name, true);
        FrameLoop.Run(1);
        Assert.False(UIPopup_BuildingUnlocked.Instance!.IsOpen());
        PressKey(Key.Escape);
        WaitFor(() => Shows("Flint splits"));
        Press("PanelClose");
        Assert.True(Shows("Stone Age children"));
        Press("PanelClose");
        FrameLoop.Run(1);
        Assert.False(UIManager.Instance!.StackOccupied);
    }

    /// <summary>
    /// Waits until the island is ready and the save data in use is no longer the local player's, so
    /// callers read the visited island from then on.
    /// </summary>
    void Visit(string a_Island, string a_Owner)
    {
        RemotePlayerVisitButton visit = new SceneObject("Visit").Add<RemotePlayerVisitButton>();
        visit.SetRemotePlayerGCIDHack(a_Island, a_Owner);
        visit.OnEvent_Click();
        Until(() => IsOnIsland && !ServerSaveDataManager.IsInLocalPlayerInstance);
    }

    /// <summary>
    /// Puts the hut's type ID after the kind, then the remaining cells in order:
    /// HutRow("SINGLE_LEVEL", "4", "Endless Hut") gives the kind, the hut's ID, 4 and the name.
    /// </summary>
    static TableRow HutRow(string a_Kind, params string[] a_Cells) =>
        new("Buildings", 1, [a_Kind, BuildingTypeID(HUT), .. a_Cells]);

    /// <summary>Returns the price of the minute that the upgrade takes.</summary>
    int StartUpgradeAndAskToFinish()
    {
        GameEntity_Building hut = StartWithHut();
        hut.UpgradeComponent.StartUpgrade();
        TapBuilding(hut);
        Press("Finish now");
        return CurrencyManager.timerCompleteKQCreditsCost("building");
    }
}
