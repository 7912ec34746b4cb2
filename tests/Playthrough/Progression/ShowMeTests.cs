/*
 * Plays through quests and checks where their hints lead: to a building, creature, obstacle, tome
 * or menu button. A test sets up its situation with StartOnIsland and, for later eras, GoToEra,
 * then changes the purse, roster or buildings and compares the ID that ShowMe returns with the one
 * it expects. Where a quest's own hint is not the one to be tried, StartRewritten gives it another
 * hint line and a task that waits for EventID.Never, so that the quest stays open. The visible
 * pointer is HintTarget.ActiveHintTarget, which all steps of a test share, so the order of taps
 * and checks matters.
 */
using System.Numerics;

namespace Pobbles.Playthrough;

public sealed class ShowMeTests : QuestPlayer
{
    /// <summary>Both block the way to a tower from the first level on.</summary>
    const string OLD_PLUM_TREE = "Dynasty.Obstacle.33",
        BROKEN_CART = "Dynasty.Obstacle.3";

    /// <summary>
    /// The obstacle must still be standing, because the lookup goes by active obstacles and its
    /// result is used without a null check.
    /// </summary>
    static void Clear(string a_ObstacleID) => ClearAtOnce(Obstacles.GetActiveObstacleEntity(a_ObstacleID)!);

    /// <summary>
    /// Sends one row per hint command through the same quest, so that only the hint line differs
    /// from one round to the next.
    /// </summary>
    [Fact]
    public void EveryKindOfHintLeavesAPointerInView()
    {
        StartOnIsland();
        // One creature is spawned and one hut is built, so the hints that pick at random have a
        // single candidate and their target can be written down beforehand.
        Roster.SpawnStartingFlimbos(1);
        GiveEverything();
        UnlockClearing();
        UnlockBuilding("StrawHut");
        UnlockBuilding("Granary");
        string hut = Build("StrawHut").HintTargetID;
        string creature = Roster.ActiveFlimbos[0].HintTargetID;
        TomesManager.Instance!.AddNewTome("StoneAge.Tome.VillageEldersHut");
        (string Hint, string Target)[] cases =
        [
            ("PromptUserToDragRandomBuilding", hut),
            ("ShowBuildMenu,UIBuildingTab.Building.StoneAge.StrawHut", "UIBuildingTab.Building.StoneAge.StrawHut"),
            ("ShowTabInBuildMenu,UIBuildingTab.Building.StoneAge.Granary", "UIBuildingTab.Building.StoneAge.Granary"),
            ("PointAtRandomFlimbo,StoneAge.Flimbo", creature),
            ("PromptUserToDragRandomFlimbo,StoneAge.Flimbo", creature),
            ("PointAtRandomFlimboBetweenLevels,StoneAge.Flimbo,1:1", creature),
            ($"PointAtBuilding,{hut}", hut),
            ("PointAtRandomBuilding,,Building.StoneAge.StrawHut", hut),
            ("PointAtImprovableBuilding", hut),
            ("CollectGoldFromRandomBuilding", hut),
            ("PointAtObstacle,StoneAge.Obstacle.3", "StoneAge.Obstacle.3"),
            ("GenericShowHintTarget,UIElement.BuildMenuButton", "UIElement.BuildMenuButton"),
            ("PointAtTomesMenuButton,UIElement.StoneAge.Tome.VillageEldersHut", "UIElement.StoneAge.Tome.VillageEldersHut"),
        ];
        foreach ((string hint, string target) in cases)
        {
            // The first hint line asks for a creature of level 4 to 5. The only creature is found
            // by the row with 1:1, so that line has no candidate and the pointer must come from
            // the second one.
            StartRewritten(
                "Quest.StoneAge.Stonehenge",
                "QUEST_TASK,TrackSingleWorldEventID,1,,EventID.Never",
                "HINT_TARGET,PointAtRandomFlimboBetweenLevels,StoneAge.Flimbo,4:5",
                "HINT_TARGET," + hint
            );
            // The hint stands on both sides only so that a failure names the row it came from.
            Assert.Equal((hint, target), (hint, ShowMe("Quest.StoneAge.Stonehenge")));
        }
    }

    /// <summary>
    /// Checks an order of events: pointer first, then the tap on it, then the popup that the tap
    /// opens, and only after that the announcement.
    /// </summary>
    [Fact]
    public void AnAnnouncementThatWasWaitingComesAfterThePointerHasBeenFollowed()
    {
        StartOnIsland();
        UnlockClearing();
        Quests.StartQuest("Quest.StoneAge.TidyIsland", false);
        OpenQuests();
        // The unlock is recorded while the quest list is open, so its announcement has to wait and
        // competes with the pointer that the next press asks for.
        GameEventManager.LocalPlayerInstance!.RecordGameEvent("EventID.StoneAge.UnlockBuilding.Granary", true);
        PressInOpenList("Quest.StoneAge.TidyIsland");
        FrameLoop.Run(4);
        Assert.False(UIPopup_BuildingUnlocked.Instance!.Active);
        Assert.StartsWith("StoneAge.Obstacle.", HintTarget.ActiveHintTarget?.HintTargetID);

        // Tapping the pointer's own pixel does what a player would do. It must open the obstacle's
        // popup and take the pointer away in one go.
        Tap(HintTarget.ActiveHintTarget!.HintPointer!.TargetPixel);
        WaitFor(() => UIPopup_ObstacleInfo.Instance!.Active);
        Assert.Null(HintTarget.ActiveHintTarget);
        UIPopup_ObstacleInfo.Instance!.Close();
        // The announcement was held back, not dropped, so it has to turn up once nothing else is
        // open.
        WaitFor(() => UIPopup_BuildingUnlocked.Instance.Active);
    }

    /// <summary>
    /// Compares two targets in a row. The first is hidden by a tree and needs the overhead tilt;
    /// the second must not inherit that tilt or a turned camera.
    /// </summary>
    [Fact]
    public void ABuildingBehindATreeIsShownFromAboveAndTheNextTargetIsNot()
    {
        const string QUEST = "Quest.StoneAge.Stonehenge";
        StartOnIsland();
        UnlockClearing();
        UnlockBuilding("StrawHut");
        GameEntity_Building hut = Build("StrawHut");
        SolidScenery tree = Ground.Current!.Solids.First(a_Solid => a_Solid.Name == "Tree");
        // Dropping Y leaves the level part of the view direction, and normalizing makes its length
        // 1 again. A forward of (0, -0.6, 0.8) becomes (0, 0, 1), so the hut lands exactly 3 units
        // behind the tree.
        Vector3 away = Vector3.Normalize(Camera.Main!.Forward with { Y = 0 });
        // The tree's place is a point on the ground, so its Y supplies the world's Z. The hut
        // keeps its own height.
        hut.Owner.Position = hut.Owner.Position with { X = tree.Place.X, Z = tree.Place.Y } + 3 * away;
        Assert.Equal(CameraView.OVERHEAD_TILT, TiltAt($"PointAtBuilding,{hut.HintTargetID}"));
        CameraController camera = SceneInputManager.Instance!.CameraController!;
        // As after a look past a house from the side.
        camera.StartCinematicPanEvent(camera.PivotCurrentPosition, 65, camera.CurrentTilt, camera.CurrentZoom);
        FrameLoop.Run(2);
        // Makes sure that the turn has really happened, as the range check below would otherwise
        // prove nothing.
        Assert.Equal(65, camera.CurrentRotation);
        Assert.NotEqual(CameraView.OVERHEAD_TILT, TiltAt("PointAtObstacle,StoneAge.Obstacle.3"));
        // The view may differ by up to 15 degrees to either side of the default, but it must not
        // stay at 65.
        Assert.InRange(camera.CurrentRotation, camera.DefaultView.Rotation - 15, camera.DefaultView.Rotation + 15);

        // Shows the hint and then reads the tilt at which the camera ended, so each call also
        // moves the camera for the next one.
        float TiltAt(string a_Hint)
        {
            StartRewritten(QUEST, "QUEST_TASK,TrackSingleWorldEventID,1,,EventID.Never", "HINT_TARGET," + a_Hint);
            ShowMe(QUEST);
            return SceneInputManager.Instance!.CameraController!.CurrentTilt;
        }
    }

    /// <summary>
    /// Covers two ways in which a hint ends: by doing what it asks, and by opening the quest list
    /// while the camera follows a creature.
    /// </summary>
    [Fact]
    public void ThePointerGoesWithTheTapAndTheViewStaysWhereThePointerWas()
    {
        const string QUEST = "Quest.StoneAge.Stonehenge";
        StartOnIsland();
        Roster.SpawnStartingFlimbos(1);
        UnlockBuilding("StrawHut");
        GameEntity_Building hut = Build("StrawHut");
        PointWith("CollectGoldFromRandomBuilding");
        // Collecting is what the hint asked for, so the pointer has no reason to stay.
        CollectPayout(hut);
        Assert.Null(HintTarget.ActiveHintTarget);

        PointWith("PointAtRandomFlimbo,StoneAge.Flimbo");
        CameraController camera = SceneInputManager.Instance!.CameraController!;
        // A creature walks about, so the camera has to follow it. Without this check the last one
        // could pass because the following had never begun.
        Assert.True(camera.IsFollowing);
        OpenQuests();
        Settle();
        Assert.False(camera.IsFollowing);

        void PointWith(string a_Hint)
        {
            StartRewritten(QUEST, "QUEST_TASK,TrackSingleWorldEventID,1,,EventID.Never", "HINT_TARGET," + a_Hint);
            ShowMe(QUEST);
        }
    }

    /// <summary>
    /// Walks through the whole chain that leads to one building: two obstacles, the tome behind
    /// them, the creatures that the tome needs, the tome's button and at last the building's card.
    /// ShowMe names the next missing step, so each has to be done before the following one can be
    /// expected.
    /// </summary>
    [Fact]
    public void TheWayToABuildingLeadsPastTheBlockerAndThroughItsTome()
    {
        const string QUEST = "Quest.BronzeAge.Apothecary";
        const string TOME = "BronzeAge.Tome.Apothecary";
        StartOnIsland();
        GoToEra(Era.BronzeAge);
        UnlockClearing();
        GiveEverything();
        Roster.SpawnStartingFlimbos(2);
        Assert.Equal("BronzeAge.Obstacle.4", ShowMe(QUEST));
        Assert.True(Shows("This is in the way. It must go first!"));
        Clear("BronzeAge.Obstacle.4");
        Assert.Equal("BronzeAge.Obstacle.6", ShowMe(QUEST));
        Clear("BronzeAge.Obstacle.6");
        Assert.Equal(TOME, ShowMe(QUEST));
        // The tome still lies on the island here, so it is tapped at its place in the world and
        // not through a menu.
        TapWorld(HintTarget.ActiveHintTarget!.TargetWorldTransform.Position);
        WaitFor(() => TomesManager.Instance!.IsTomeFound(TOME));
        FrameLoop.Run(3);
        Assert.StartsWith("Flimbo.BronzeAge", ShowMe(QUEST));
        // Two creatures of level 2 are enough for this tome. With them the pointer moves from the
        // creatures to the tome itself.
        Roster.ActiveFlimbos.Take(2).ToList().ForEach(a_Creature => a_Creature.FlimboUpgradable.CurrentLevel = 2);
        Assert.Equal("UIElement." + TOME, ShowMe(QUEST));
        // Reports the tome as deciphered directly, which spares the test the waiting time.
        TomesManager.Instance!.OnEvent_TomeDeciphered(TOME);
        Assert.Equal("UIBuildingTab.Building.BronzeAge.Apothecary", ShowMe(QUEST));
    }

    /// <summary>
    /// A quest can be complete while its reward is still unclaimed. The building comes with the
    /// claim, so the pointer must lead to the quest list before it leads to the build menu.
    /// </summary>
    [Fact]
    public void ABuildingThatAFinishedQuestUnlocksLeadsToItsRewardFirst()
    {
        const string QUEST = "Quest.StoneAge.Granary";
        StartOnIsland();
        UnlockClearing();
        GiveEverything();
        Quests.StartQuest("Quest.StoneAge.ManyHands", false);
        // Clears one obstacle at a time and lets some frames pass, so that the quest can count it.
        // The list is read again in each round, because clearing one obstacle can free another.
        while (!Quests.IsQuestCompleted("Quest.StoneAge.ManyHands"))
        {
            ClearAtOnce(Obstacles.GetAllObstacles().First(a_Obstacle => !a_Obstacle.IsBlockedByOtherObstacles()));
            FrameLoop.Run(.2f);
        }
        Assert.Equal("UIElement.QuestsMenuButton", ShowMe(QUEST));
        Assert.True(Shows("Claim your reward first!"));
        Tap(HintTarget.ActiveHintTarget!.HintPointer!.TargetPixel);
        // The popup must also take input, not only be active, before the button is pressed.
        WaitFor(() => Popup is { Active: true, UIGroup.Interactable: true });
        Press("Claim all!");
        WaitFor(() => UIPopup_BuildingUnlocked.Instance!.Active);
        // The same quest now leads on to the card, which shows that the claim was the only thing
        // in the way.
        Assert.Equal("UIBuildingTab.Building.StoneAge.Granary", ShowMe(QUEST));
    }

    [Fact]
    public void AnObstacleThatCanBeClearedIsShownUntilTheCountIsReached()
    {
        const string QUEST = "Quest.StoneAge.TidyIsland";
        StartOnIsland();
        UnlockClearing();
        GiveEverything();
        string first = ShowMe(QUEST);
        // Clearing has begun but is not finished. The obstacle needs nothing more from the player,
        // so another one must be shown.
        Obstacles.GetActiveObstacleEntity(first)!.StartClearing();
        Assert.NotEqual(first, ShowMe(QUEST));
        while (!Quests.IsQuestCompleted(QUEST))
        {
            // Asks again in each round, since the obstacle shown before is gone by then. A blocked
            // one would be useless as a target, as it cannot be cleared yet.
            GameEntity_Obstacle shown = Obstacles.GetActiveObstacleEntity(ShowMe(QUEST))!;
            Assert.False(shown.IsBlockedByOtherObstacles());
            ClearAtOnce(shown);
            FrameLoop.Run(.2f);
        }
    }

    /// <summary>
    /// Narrows the choice step by step with a granary, a hut and a site. Each change rules out one
    /// candidate, so the target that is left is known.
    /// </summary>
    [Fact]
    public void AnUpgradeQuestLeadsNeitherToABuildingSiteNorToADestroyedBuilding()
    {
        const string QUEST = "Quest.StoneAge.BiggerAndBetter";
        StartOnIsland();
        GiveEverything();
        UnlockBuilding("StrawHut");
        UnlockBuilding("Granary");
        GameEntity_Building granary = Build("Granary");
        GameEntity_Building hut = Build("StrawHut");
        // Lets the hut's payout become due before the site is placed. The extra second carries the
        // time past the end of the timer.
        PassTime(hut.PayoutWaitTimer!.TimeRemaining + TimeSpan.FromSeconds(1));
        GameEntity_Building site = PlaceBuilding("StrawHut");
        // With an empty purse the upgrade cannot be paid, yet the pointer must still name the hut
        // and the tip must name the whole price as the shortage.
        CurrencyManager.LocalPlayerInstance!.SetCurrency(Era.StoneAge.Currency(), 0);
        Assert.Equal(hut.HintTargetID, ShowMe(QUEST));
        int price = hut.UpgradeComponent.GetNextUpgrade()!.GetUpgradeCost(Era.StoneAge.Currency());
        Assert.True(Shows(Era.StoneAge.Shortage(price)));
        // The site's timer has now run out as well, but the building is not confirmed. It still
        // must not be taken for one that can be upgraded.
        PassTime(site.UpgradeComponent.WaitTimer!.TimeRemaining + TimeSpan.FromSeconds(1));
        Assert.Equal(hut.HintTargetID, ShowMe(QUEST));

        GiveEverything();
        Assert.Equal(hut.HintTargetID, ShowMe(QUEST));
        // With the hut destroyed, the granary is the only finished building left to upgrade.
        Destroy(hut);
        Assert.Equal(granary.HintTargetID, ShowMe(QUEST));
        // The granary is now busy and the site is no candidate, so the quest falls back on the
        // destroyed hut and asks for its repair.
        granary.UpgradeComponent.StartUpgrade();
        Assert.Equal(hut.HintTargetID, ShowMe(QUEST));
        Assert.True(Shows("Repair this first!"));
        Destroy(granary);
        Destroy(site);
        // All three buildings are destroyed now, so any of them may be shown. Only the tip is
        // checked.
        ShowMe(QUEST);
        Assert.True(Shows("Repair this first!"));

        // Writes the flag into the saved record and initializes the building from it again, so
        // that record and building agree.
        void Destroy(GameEntity_Building a_Building)
        {
            SingleBuildingData record = BuildingManager.Instance!.BuildingsData[a_Building.EntityUniqueID];
            record.Destroyed = true;
            a_Building.InitializeFromSerializedBuildingData(record);
        }
    }

    [Fact]
    public void AVoyageQuestLeadsToTheBoatAndThenToTheReturnedExplorer()
    {
        const string QUEST = "Quest.BronzeAge.Sailors";
        StartOnIsland();
        GoToEra(Era.BronzeAge);
        Roster.SpawnStartingFlimbos(2);
        ExplorationManager voyages = ExplorationManager.Instance!;
        // Records the event that exploring depends on in this scene.
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(voyages.SceneExplorationRequiredEventID, true);
        // A voyage costs 3 energy here: with 1 in the purse, the tip has to say that 2 more are
        // needed.
        CurrencyManager.LocalPlayerInstance!.SetCurrency(Constants.CURRENCY_TYPE_ENERGY, 1);
        Quests.StartQuest(QUEST, false);
        // Presses the row directly, because what counts here is the tip about energy and not a
        // target.
        PressInRowOf(QUEST);
        FrameLoop.Run(1);
        Assert.True(Shows("You need 2 more energy."));

        GiveEverything();
        Assert.Equal("BronzeAge.ExplorationCraft", ShowMe(QUEST));
        GameEntity_Flimbo explorer = Roster.ActiveFlimbos[0];
        // Starts the voyage without the boat's screen. From here on the target changes with the
        // state of the voyage: the place being explored while the explorer is away, then the
        // explorer once it waits to be received.
        voyages.BeginExploreEvent(explorer);
        WaitFor(() => voyages.ExplorationVehiclePointOfInterestGameEntity != null);
        Assert.Equal("PointOfInterest.BronzeAge.Exploration", ShowMe(QUEST));
        voyages.FinishExploreNow();
        WaitFor(() => voyages.IsExplorerWaiting);
        Assert.Equal(explorer.HintTargetID, ShowMe(QUEST));
    }

    [Fact]
    public void ATomeLeadsToTheCreatureThatItLacks()
    {
        const string QUEST = "Quest.BronzeAge.Pyramid";
        StartOnIsland();
        GoToEra(Era.BronzeAge);
        GiveEverything();
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(ExplorationManager.Instance!.SceneExplorationRequiredEventID, true);
        TomesManager.Instance!.AddNewTome("BronzeAge.Tome.Pyramid");
        // It asks for two of level 4 and two of level 3. The last one is ready for level 2, which does not help.
        (int Level, int Experience)[] states = [(4, 600), (4, 600), (3, 300), (2, 110), (1, 100)];
        Roster.SpawnStartingFlimbos(states.Length);
        // A copy of the roster, so that an index still means the same creature after some have
        // been removed.
        GameEntity_Flimbo[] creatures = [.. Roster.ActiveFlimbos];
        foreach ((int index, (int level, int experience)) in states.Index())
        {
            creatures[index].FlimboUpgradable.CurrentLevel = level;
            creatures[index].FlimboUpgradable.CurrentXP = experience;
        }
        // The first two fill both places for level 4 and the third fills one for level 3. The
        // fourth, at level 2, is the nearest to the place that is left, so it is shown and not the
        // fifth.
        Assert.Equal(creatures[3].HintTargetID, ShowMe(QUEST));
        foreach (GameEntity_Flimbo learner in creatures[3..])
            Roster.PermanentlyRemoveFlimboData(learner.FlimboUpgradable.EntityUniqueID, false);
        // Three creatures remain for four places. No training can make up for that, so the quest
        // has to lead to the boat, which brings new ones.
        Assert.Equal("BronzeAge.ExplorationCraft", ShowMe(QUEST));
        Assert.True(Shows("You need more Pobbles here."));

        // This creature makes four, so the number is right again even while it is away exploring,
        // and the tip about needing more must be gone.
        GameEntity_Flimbo explorer = Roster.SpawnNewFlimbo(Era.BronzeAge)!;
        ExplorationManager voyages = ExplorationManager.Instance!;
        voyages.BeginExploreEvent(explorer);
        WaitFor(() => voyages.ExplorationVehiclePointOfInterestGameEntity != null);
        Assert.Equal("PointOfInterest.BronzeAge.Exploration", ShowMe(QUEST));
        Assert.False(Shows("You need more Pobbles here."));
        voyages.FinishExploreNow();
        WaitFor(() => voyages.IsExplorerWaiting);
        Assert.Equal(explorer.HintTargetID, ShowMe(QUEST));
        Assert.False(Shows("You need more Pobbles here."));
    }

    [Fact]
    public void ATowerQuestLeadsToWhatIsMissingAndEveryTomeOfTheLargestShelfIsInView()
    {
        const string QUEST = "Quest.DynastyAge.FourTowers";
        StartOnIsland();
        GoToEra(Era.DynastyAge);
        GiveEverything();
        // No general has come yet, so the quest cannot go on. A card from the build menu is
        // offered to pass the time, with a tip that says so.
        Assert.StartsWith("UIBuildingTab.", ShowMe(QUEST));
        Assert.True(Shows("Not just yet! Do this meanwhile."));

        // The count is set as a stored event value and the game is started again, so that the
        // general is there when the scene loads.
        GameEventManager.LocalPlayerInstance!.SetGameEventValue(Constants.EVENT_STR_DYNASTY_GENERALS_SPAWN_COUNT, 1);
        Restart();
        GiveEverything();
        // Follows the pointer until it reaches a general. Any ID that is neither a general's nor a
        // tower's is taken for an obstacle in the way and cleared.
        for (string shown = ShowMe(QUEST); !shown.StartsWith("DynastyAge.General."); shown = ShowMe(QUEST))
        {
            // The tower itself is shown until the general sets out.
            if (shown.StartsWith("DynastyAge.Tower."))
                FrameLoop.Run(3);
            else
                Clear(shown);
        }

        // Adds one tome per round, so the shelf is fuller each time and the last tome is asked for
        // when all of them are on it.
        foreach (string tome in TomesDatabase.Instance!.AllTomes[Era.DynastyAge])
        {
            TomesManager.Instance!.AddNewTome(tome);
            StartRewritten(
                "Quest.DynastyAge.GreatWall",
                "QUEST_TASK,TrackSingleWorldEventID,1,,EventID.Never",
                "HINT_TARGET,PointAtTomesMenuButton,UIElement." + tome
            );
            ShowMe("Quest.DynastyAge.GreatWall");
        }
    }

    /// <summary>
    /// With one general, a way that is already being cleared is enough, so that obstacle stays the
    /// target. With two, the second general needs a way as well: if the plum tree is being cleared,
    /// the cart is shown, and the other way round.
    /// </summary>
    [Theory]
    [InlineData(1, OLD_PLUM_TREE, OLD_PLUM_TREE)]
    [InlineData(1, BROKEN_CART, BROKEN_CART)]
    [InlineData(2, OLD_PLUM_TREE, BROKEN_CART)]
    [InlineData(2, BROKEN_CART, OLD_PLUM_TREE)]
    public void AWayThatIsBeingClearedIsShownIfNoOtherGeneralNeedsOne(int a_Generals, string a_BeingCleared, string a_Shown)
    {
        StartOnIsland();
        GoToEra(Era.DynastyAge);
        GameEventManager.LocalPlayerInstance!.SetGameEventValue(Constants.EVENT_STR_DYNASTY_GENERALS_SPAWN_COUNT, a_Generals);
        Restart();
        GiveEverything();
        // Only starts the clearing. A finished one would remove the obstacle and leave nothing to
        // point at.
        Obstacles.GetActiveObstacleEntity(a_BeingCleared)!.StartClearing();
        Assert.Equal(a_Shown, ShowMe("Quest.DynastyAge.FourTowers"));
    }

    [Fact]
    public void WhoeverSavesForABuildingIsNotSentToSpendTheCoins()
    {
        const string SAVING = "Quest.StoneAge.Stonehenge";
        StartOnIsland();
        GiveEverything();
        UnlockClearing();
        UnlockBuilding("Granary");
        // One short of the price: the message below asks for 1 more pebble, so the granary costs
        // 300.
        CurrencyManager.LocalPlayerInstance!.SetCurrency(PEBBLES, 299);
        // These two quests are in progress as possible detours. Neither may be offered as long as
        // following it would not help to save.
        Quests.StartQuest("Quest.StoneAge.TidyIsland", false);
        Quests.StartQuest("Quest.StoneAge.QuickLearners", false);
        StartRewritten(
            SAVING,
            "QUEST_TASK,TrackSingleWorldEventID,1,,EventID.Never",
            "HINT_TARGET,ShowTabInBuildMenu,UIBuildingTab.Building.StoneAge.Granary"
        );
        PressInRowOf(SAVING);
        FrameLoop.Run(1);
        Assert.True(Shows("You need 1 more pebble!"));
        Press("Okay");

        // Now there is a creature to turn to, and the same quest leads to it where it had only a
        // message before.
        Roster.SpawnStartingFlimbos(1);
        Assert.Equal(Roster.ActiveFlimbos[0].HintTargetID, ShowMe(SAVING));
    }

    [Fact]
    public void ThePointerToAnUpgradeStaysUntilTheBuildingsScreenOpens()
    {
        StartOnIsland();
        GiveEverything();
        UnlockBuilding("StrawHut");
        GameEntity_Building hut = Build("StrawHut");
        CurrencyManager.LocalPlayerInstance!.SetCurrency(PEBBLES, 200);
        // Finishes the quest of the first payout, which would take the pointer away.
        CollectPayout(hut);
        // A second payout is due now, so the first tap on the hut will collect it and not open the
        // building's screen.
        PassTime(hut.PayoutWaitTimer!.TimeRemaining + TimeSpan.FromSeconds(1));
        ShowMe("Quest.StoneAge.BiggerAndBetter");
        TapWorld(hut.Owner.Position);
        FrameLoop.Run(1);
        Assert.False(hut.HasPayoutReady());
        // The quest is about the upgrade, so collecting coins on the way must not count as having
        // followed the pointer.
        Assert.Equal(hut.HintTarget, HintTarget.ActiveHintTarget);
        TapWorld(hut.Owner.Position);
        FrameLoop.Run(1);
        Assert.True(UIPopup_BuildingInfo.Instance!.Active);
        Assert.Null(HintTarget.ActiveHintTarget);
    }

    /// <summary>
    /// Sets up four kinds of waiting, one after the other: a tome being deciphered, an obstacle
    /// being cleared, a building site and a voyage. None of them may serve as a detour for a quest
    /// that is itself stuck.
    /// </summary>
    [Fact]
    public void WhoeverWaitsIsNotSentToWaitElsewhere()
    {
        const string WAITING = "Quest.StoneAge.Stonehenge";
        const string NEVER = "QUEST_TASK,TrackSingleWorldEventID,1,,EventID.Never";
        const string TOME = "StoneAge.Tome.VillageEldersHut";
        StartOnIsland();
        GiveEverything();
        UnlockClearing();
        UnlockBuilding("Granary");
        // No creature matches "Nobody", so this quest has no target of its own and has to look for
        // a detour.
        StartRewritten(WAITING, NEVER, "HINT_TARGET,PointAtRandomFlimbo,Nobody");

        TomesManager.Instance!.AddNewTome(TOME);
        TomesManager.Instance.InitiateTomeDecipherEvent(TOME);
        AssertNotShown("PointAtTomesMenuButton,UIElement." + TOME, "UIElement." + TOME);
        Obstacles.GetActiveObstacleEntity("StoneAge.Obstacle.3")!.StartClearing();
        AssertNotShown("PointAtObstacle,StoneAge.Obstacle.3", "StoneAge.Obstacle.3");
        GameEntity_Building site = PlaceBuilding("Granary");
        AssertNotShown($"PointAtBuilding,{site.HintTargetID}", site.HintTargetID);
        Roster.SpawnStartingFlimbos(1);
        ExplorationManager.Instance!.BeginExploreEvent(Roster.ActiveFlimbos[0]);
        WaitFor(() => ExplorationManager.Instance.ExplorationVehiclePointOfInterestGameEntity != null, 60);
        AssertNotShown("GenericShowHintTarget,PointOfInterest.StoneAge.Exploration", "PointOfInterest.StoneAge.Exploration");

        // Checks both sides. A quest that asks for the target outright does get its pointer, so
        // the target can be shown; the waiting quest must get a message and no pointer.
        void AssertNotShown(string a_Hint, string a_Target)
        {
            const string OTHER = "Quest.StoneAge.QuickLearners";
            // Rewrites the same second quest each time, so that it asks only for the thing now
            // being tried.
            StartRewritten(OTHER, NEVER, "HINT_TARGET," + a_Hint);
            Assert.Equal(a_Target, ShowMe(OTHER));
            PressInRowOf(WAITING);
            FrameLoop.Run(1);
            Assert.Null(HintTarget.ActiveHintTarget);
            // Closes the message, so that the next round starts without it.
            Press("Okay");
        }
    }

    [Fact]
    public void WhoeverLacksOnlyCoinsIsNotSentToReachALevel()
    {
        StartOnIsland();
        GoToEra(Era.BronzeAge);
        CurrencyManager purse = CurrencyManager.LocalPlayerInstance!;
        purse.SetCurrency(Era.BronzeAge.Currency(), 10_000, a_AllowOvercap: true);
        Quests.StartQuest("Quest.BronzeAge.Gardens", false);
        // Uses up what the level allows of flower pots, which is where advice to reach a higher
        // level could come from.
        while (!Buildings.isBuildingTypeQuotaFull(BuildingTypeID("FlowerPot")))
            Build("FlowerPot");
        // The purse is emptied only after building. Now coins are what is missing, and the message
        // must say so instead of naming a level.
        purse.SetCurrency(Era.BronzeAge.Currency(), 0);
        PressInRowOf("Quest.BronzeAge.Gardens");
        FrameLoop.Run(1);
        Assert.True(Shows("more bronze coins!"));
    }

    /// <summary>
    /// Two stone hut sites are enough for the first quest, so the pointer goes to a site, the one
    /// with ":1". Three grass hut sites still leave the second quest short, so it asks for another
    /// card from the build menu.
    /// </summary>
    [Theory]
    [InlineData("Quest.StoneAge.BuiltToLast", "StoneHut", 2, "Building.StoneAge.StoneHut:1")]
    [InlineData("Quest.StoneAge.RoomForFriends", "GrassHut", 3, "UIBuildingTab.Building.StoneAge.StrawHut")]
    public void ABuildingSiteIsShownOnceThereAreEnough(string a_Quest, string a_Building, int a_Sites, string a_Target)
    {
        StartOnIsland();
        GiveEverything();
        UnlockBuilding("StrawHut");
        for (int i = 0; i < a_Sites; i++)
            PlaceBuilding(a_Building);
        Assert.Equal(a_Target, ShowMe(a_Quest));
    }

    [Fact]
    public void AQuestForManyBuildingsWaitsForTheNextLevelThatAllowsAny()
    {
        const string QUEST = "Quest.DynastyAge.Garden";
        StartOnIsland();
        GoToEra(Era.DynastyAge);
        CurrencyManager.LocalPlayerInstance!.SetCurrency(Era.DynastyAge.Currency(), 10_000, a_AllowOvercap: true);
        Quests.StartQuest(QUEST, false);
        // Both kinds must reach their limit, because room for either one would still give the
        // quest something to offer. The full purse rules out coins as the reason.
        foreach (string type in (string[])["Bamboo", "LargeTree"])
        {
            while (!Buildings.isBuildingTypeQuotaFull(BuildingTypeID(type)))
                Build(type);
        }
        PressInRowOf(QUEST);
        FrameLoop.Run(1);
        Assert.True(Shows("Reach level 2"));
    }

    [Fact]
    public void ALevelQuestShowsTheCreatureThatHasLearnedEnough()
    {
        StartOnIsland();
        GiveEverything();
        Roster.SpawnStartingFlimbos(4);
        GameEntity_Flimbo ready = Roster.ActiveFlimbos[^1];
        ready.FlimboUpgradable.AddExp(1000);
        // Asks five times, since one right answer could be luck. A blind pick among four creatures
        // would be right five times running only once in 1024 tries.
        for (int i = 0; i < 5; i++)
            Assert.Equal(ready.HintTargetID, ShowMe("Quest.StoneAge.QuickLearners"));
    }

    [Fact]
    public void ALevelQuestShowsTheStoryCreatureThatThePlayerHasTrained()
    {
        const string QUEST = "Quest.RenaissanceAge.FirstLesson";
        StartOnIsland();
        GoToEra(Era.RenaissanceAge);
        Roster.SpawnStartingFlimbos(3);
        GameEntity_Flimbo artist = Roster.SpawnFlimbo("RenaissanceAge.Flimbo.GreatArtist", "Artist", true)!;
        // The story creature has learned nothing yet, so the quest must prefer another one. The
        // experience added below is what turns the choice.
        Assert.NotEqual(artist.HintTargetID, ShowMe(QUEST));

        artist.FlimboUpgradable.AddExp(170);
        Assert.Equal(artist.HintTargetID, ShowMe(QUEST));
    }

    /// <summary>
    /// Repeats pointer, drag and confirmation until the quest is complete. A wrong or missing card
    /// fails in the round in which it is shown.
    /// </summary>
    [Theory]
    [InlineData(Era.StoneAge, "RoomForFriends")]
    [InlineData(Era.StoneAge, "GardenIsland")]
    [InlineData(Era.BronzeAge, "Oasis")]
    [InlineData(Era.BronzeAge, "Gardens")]
    [InlineData(Era.DynastyAge, "Garden")]
    [InlineData(Era.RenaissanceAge, "Gardens")]
    public void AQuestForManyBuildingsCanBeFollowedToItsEnd(Era a_Era, string a_Quest)
    {
        string quest = $"Quest.{a_Era}.{a_Quest}";
        StartOnIsland();
        GoToEra(a_Era);
        while (!Quests.IsQuestCompleted(quest))
        {
            // Fills the purse again in each round, since the buildings placed before have used
            // some of it.
            GiveEverything();
            string shown = ShowMe(quest);
            Assert.StartsWith("UIBuildingTab.", shown);
            // The hand drags the card to the middle of the window.
            Drag(HintTarget.ActiveHintTarget!.HintPointer!.TargetPixel, Camera.Screen / 2);
            // The target without its prefix is the building's type:
            // "UIBuildingTab.Building.StoneAge.StrawHut" gives "Building.StoneAge.StrawHut". Only
            // the building just placed is still at level 0, because each one is confirmed before
            // the next; Single fails if the drag placed none.
            GameEntity_Building building = BuildingManager
                .Instance!.GetAllBuildingsOfType(shown["UIBuildingTab.".Length..])
                .Single(a_Building => a_Building.UpgradeComponent.CurrentLevel == 0);
            building.UpgradeComponent.ConfirmUpgrade();
            FrameLoop.Run(.2f);
        }
    }

    /// <summary>Follows each quest as a child would, with nothing in the purse and with everything that money can buy.</summary>
    [Theory]
    [InlineData(Era.StoneAge)]
    [InlineData(Era.BronzeAge)]
    [InlineData(Era.DynastyAge)]
    [InlineData(Era.RenaissanceAge)]
    public void NoPointerLeadsToARefusal(Era a_Era)
    {
        StartOnIsland();
        GoToEra(a_Era);
        // Starts all quests of the era, so that each has a row in the list that can be pressed.
        foreach (string quest in QuestsDatabase.Instance!.GetQuestList(a_Era)!)
            Quests.StartQuest(quest, false);
        // The three rounds go from the least to the most that the player can do, since nothing
        // given here is taken back.
        FollowAll("poor");
        UnlockClearing();
        FrameLoop.Run(.5f);
        FollowAll("can clear");
        GiveEverything();
        FollowAll("rich");

        void FollowAll(string a_State)
        {
            // Works on a copy, as following one quest can finish others and change the list during
            // the loop.
            foreach (DBData_Quest quest in Quests.QuestsInProgress.Where(a_Quest => a_Quest.m_Age == a_Era).ToArray())
            {
                // A quest from the copy may have been completed by a tap made for an earlier one.
                if (Quests.IsQuestCompleted(quest.m_ID))
                    continue;
                PressInRowOf(quest.m_ID);
                FrameLoop.Run(4);
                // The reason for a detour may still be shown.
                Interface.HideTip();
                // Having no pointer is allowed only if a message explains it. That message has to
                // be closed before the next row can be pressed.
                if (HintTarget.ActiveHintTarget is not { HintPointer: { } pointer } target)
                {
                    Assert.True(Said.Contains("Not just yet!"), $"{quest.m_ID} ({a_State}) shows nothing.");
                    Press("Okay");
                    continue;
                }
                // Keeps the ID for the failure text, because the tap may remove the pointer.
                string id = target.HintTargetID;
                Tap(pointer.TargetPixel);
                FrameLoop.Run(.5f);
                string? refusal = s_Refusals.FirstOrDefault(Shows);
                Assert.True(refusal == null, $"{quest.m_ID} ({a_State}) points at {id}, which says \"{refusal}\".");
            }
        }
    }

    /// <summary>
    /// Parts of the messages with which a tap can be turned down. Names and amounts are left out,
    /// so "You need" also matches "You need 2 more energy." A refusal worded in another way goes
    /// unnoticed until a part of it is added here.
    /// </summary>
    static readonly string[] s_Refusals =
    [
        "Below level",
        "Cannot afford",
        "This one is still locked",
        "You already have",
        "Reach level",
        "You need",
        "first build the",
        "To read this tome",
    ];
}
