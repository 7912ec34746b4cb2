/*
 * Follows a child through the invasion story, from the voyage that unlocks it through the guided
 * tutorial battle to ordinary invasions, defeat and repair. CollectSecondVoyage completes the
 * story points that come first and taps the returned explorer, which sets the tutorial going.
 * PlayUntil then plays the story until a condition holds, and FinishBattle closes each fight. The
 * tests interrupt this path with restarts, so what they check has come through the save. Building
 * references are looked up again by name after a restart.
 */
using System.Numerics;
using static Pobbles.Game.EProgressionPoint;
using static Pobbles.Game.InvasionResults;

namespace Pobbles.IslandPlaythrough;

public sealed class InvasionStoryTests : InvasionPlayer
{
    static ProgressionPointManager Gates => ProgressionPointManager.Instance!;
    static ExplorationManager Voyages => ExplorationManager.Instance!;
    static bool IsTutorialOver => Save.ProgressionPointData.IsProgressionPointCompleted(Invasion_TutorialPart2);

    [Fact]
    public void AChildUnlocksInvasionsLearnsToDefendWinsLosesAndRepairs()
    {
        CollectSecondVoyage();
        CloseVoyageReward();
        // Saving is off while the tutorial is under way. AssertIsHomeWithSavingOn checks further
        // down that it has been switched on again.
        Assert.True(Save.IsSavingDisabled);
        PlayUntil(() => IsFighting);
        InvasionResults first = FinishBattle();
        Assert.Equal((ResultType.Victory, 1, 1), (first.result, first.numEnemies, first.numFriendTowers));
        PlayUntil(() => IsTutorialOver);
        ClosePopups();
        AssertIsHomeWithSavingOn();
        Assert.DoesNotContain(Lines, a_Line => a_Line.Contains("Leaving out a guided step"));
        Assert.DoesNotContain(Read, a_Line => a_Line.Contains("this island, too"));
        // The tutorial battle is not reported to the server, unlike the invasions that follow.
        Assert.Empty(Reports);
        Assert.Distinct(Roster.ActiveFlimbos.Select(a_Creature => a_Creature.FlimboUpgradable.EntityUniqueID));
        Assert.True(InvasionManager.IsTowerUnlocked("TowerTreeny"));
        Assert.False(InvasionManager.IsTowerUnlocked("TowerGlamy"));

        // The local server's own first invasion. The child closes its announcement to borrow a tower first.
        ComeBackToInvasion(TimeSpan.FromDays(3));
        ClosePopups();
        BorrowTower("TowerSmarty");
        // Starting from zero makes the balance after the battle equal to the reward alone.
        Pebbles = 0;
        Press("Invasion");
        Press("Defend!");
        EnterBattle();
        InvasionResults won = FinishBattle();
        Until(() => IsOnIsland);
        Assert.Equal((ResultType.Victory, won.rewardAgeCurrency), (won.result, Pebbles));
        // A borrowed tower serves for one battle and is then gone from the save.
        Assert.Empty(Save.InvasionData.FriendTowers);
        Assert.Empty(Save.InvasionData.GetAbandonedInvasions());
        Assert.False(InvasionScheduler.IsInvasionActive(InvasionScheduler.GetNextInvasion()));

        SetSchedule(Invasion("horde", -1, 5, a_Difficulty: 30));
        // No time passes here: the schedule was stamped with the current clock, and the restart
        // only makes the game fetch it.
        ComeBackToInvasion(default);
        int before = Pebbles;
        Press("Defend!");
        EnterBattle();
        Assert.Equal(ResultType.Failure_BuildingsDestroyed, FinishBattle().result);
        Servers.Http.Faults.Clear();
        Restart();
        // A defeat costs no pebbles. The balance then serves as the base for the repair price
        // below.
        Assert.Equal(before, Pebbles);
        GameEntity_Building tower = BuildingNamed("TowerZippy");
        Assert.True(tower.IsDestroyed());
        OpenTowerPopupAt(tower);
        Press("RepairTower");
        // One minute away is enough for the repair to finish. It still has to be collected by
        // tapping its bubble.
        Restart(TimeSpan.FromMinutes(1));
        TapBubbleAfter(BuildingNamed("TowerZippy").RepairWaitTimer!, BuildingNamed("TowerZippy"));
        Assert.False(BuildingNamed("TowerZippy").IsDestroyedOrRepairing());
        // Collecting the repair charges nothing more: the balance has dropped by exactly one
        // repair cost.
        Assert.Equal(before - BuildingNamed("TowerZippy").GetRepairCost(), Pebbles);
    }

    /// <summary>
    /// Closes the game at four stages: at the explore popup, after the tower is built, during the
    /// fight and in the closing dialogue.
    /// </summary>
    [Fact]
    public void TheTutorialGoesOnWhereverTheGameIsClosed()
    {
        CollectSecondVoyage();
        WaitFor(() => UIPopup_Explore.Instance!.Active);
        Reopen();
        PlayUntil(() => Buildings.GetBuildingTypeCount(BuildingTypeID("TowerZippy")) == 1);
        Reopen();
        PlayUntil(() => IsFighting);
        Reopen();
        // An interrupted tutorial battle is not resumed. The child is back on the island and the
        // story leads to the fight again.
        Assert.False(InvasionManager.IsDoingInvasion);
        PlayUntil(() => IsFighting);
        FinishBattle();
        WaitFor(() => IsInDialogue);
        int pebbles = Pebbles;
        Reopen();
        Assert.IsType<Dialogue_Invasion_InvasionTutorialPart2>(DialogueManager.Instance!.CurrentDialogue);
        PlayUntil(() => IsTutorialOver);
        ClosePopups();

        Restart();
        AssertIsHomeWithSavingOn();
        Assert.True(IsTutorialOver);
        // The balance is the same as before the last interruption and the tower is still at level
        // 1, so replaying the end neither pays nor upgrades again.
        Assert.Equal((1, pebbles), (BuildingNamed("TowerZippy").UpgradeComponent.CurrentLevel, Pebbles));

        // Closes and starts the game without moving the clock, then insists that a dialogue comes
        // up, so the story has picked itself up unaided.
        void Reopen()
        {
            Close();
            Start();
            WaitFor(() => HelperFunctions.IsInAgeScene() && IsInDialogue);
        }
    }

    [Fact]
    public void TheTutorialPlaysInALaterEraWithoutAFriendsListAndTheNextEraOnlyAnnounces()
    {
        StartOnIsland();
        EProgressionPoint[] points = Enum.GetValues<EProgressionPoint>();
        // Completes every point whose name lacks "Invasion", leaving just the invasion steps for
        // the story to play.
        foreach (EProgressionPoint point in points.Where(a_Point => !$"{a_Point}".Contains("Invasion")))
            Save.ProgressionPointData.SetProgressionPointAsCompleted(point);
        // The friend request list now answers with an error, yet the tutorial battle must still
        // include one friend's tower.
        Servers.Game.Faults.Set("FRIEND_REQUESTS", new() { ErrorCode = 1 });
        GoToEra(Era.BronzeAge);
        InvasionManager.UnlockInvasionForCurrentAge();
        PlayUntil(() => IsFighting);
        InvasionResults results = FinishBattle();
        Assert.Equal((ResultType.Victory, 1), (results.result, results.numFriendTowers));
        PlayUntil(() => IsTutorialOver);
        ClosePopups();

        GoToEra(Era.DynastyAge);
        // The button is missing in the new era until invasions are unlocked there, even though the
        // tutorial was finished in an earlier one.
        Assert.Null(FindButton("Invasion"));
        InvasionManager.UnlockInvasionForCurrentAge();
        Assert.True(Save.IsSavingDisabled);
        PlayUntil(() => Gates.IsProgressionPointCompleted(DynastyAge_InvasionUnlocked));
        ClosePopups();
        AssertIsHomeWithSavingOn();
        Assert.NotNull(FindButton("Invasion"));
        Assert.All(Invasions.FriendTowerLocations, a_Spot => Assert.True(a_Spot.Owner.Active));
    }

    /// <summary>
    /// Ends with the tap on the explorer's arrival place, so the caller continues while the reward
    /// is opening. Two creatures are spawned because the second one is sent on the voyage.
    /// </summary>
    void CollectSecondVoyage()
    {
        StartOnIsland();
        Roster.SpawnStartingFlimbos(2);
        Gates.CompleteProgressionPoint(StoneAge_DiscoverTomeOfVillageEldersHut, true);
        Gates.CompleteProgressionPoint(StoneAge_BuildVillageEldersHut, true);
        // The yeti's gate checks the roster at each game event, even at a tower's unlock while the creatures are being spawned.
        Gates.CompleteProgressionPoint(StoneAge_OnConstructionCompleted_YetiCave, true);
        GameEventManager events = GameEventManager.LocalPlayerInstance!;
        events.RecordGameEvent(Voyages.SceneExplorationRequiredEventID, true);
        events.RecordGameEvent($"{Constants.EVENT_STR_ANY_EXPLORE_EVENT_COMPLETED}.StoneAge", true);
        Voyages.BeginExploreEvent(Roster.ActiveFlimbos[1]);
        // Just over an hour passes, after which the explorer is waiting.
        Restart(TimeSpan.FromMinutes(61));
        WaitFor(() => Voyages.IsExplorerWaiting);
        // The voyage's return alone unlocks nothing; that has to wait for the tap.
        Assert.False(InvasionManager.IsInvasionUnlocked());
        TapWorld(Voyages.GetFlimboArrivalNodeWorldPosition(0) + Vector3.UnitY);
    }

    void CloseVoyageReward()
    {
        Press("I'm so excited!");
        Until(() => IsInDialogue);
    }

    /// <summary>
    /// Moves the server clock while the game is closed, so the new session starts at the later
    /// time. It then needs a running invasion, since it waits for the announcement.
    /// </summary>
    void ComeBackToInvasion(TimeSpan a_Away)
    {
        Close();
        ServerClock.Offset += a_Away;
        Start();
        Until(() => IsInvasionAnnounced);
    }
}
