/*
 * Sends creatures on voyages and checks their return, the price, the reward and the save. Most
 * tests begin with StartWithRaft, which makes one creature and the raft available, and then start
 * a voyage by tapping the raft or by calling the manager directly. Time passes either in the
 * running game or across a restart, after which the explorer waits on the beach for the player to
 * collect the find. Separate tests cover reading bonus replies, older save versions, the guided
 * first voyage and the lock box.
 */
using System.Numerics;

namespace Pobbles.IslandPlaythrough;

public sealed class VoyageTests : Computer
{
    const string COMPLETED = "EventID.ExploreEventCompleted.StoneAge";

    static ExplorationManager Voyages => ExplorationManager.Instance!;
    static UIPopup_Explore Popup => UIPopup_Explore.Instance!;
    static CurrencyManager Currencies => CurrencyManager.LocalPlayerInstance!;
    static GameEntity_WaterCraft Raft => Voyages.SceneExplorationVehicle!;
    /// <summary>
    /// The first arrival place, raised by one unit so that a tap meets what stands there and not
    /// the ground.
    /// </summary>
    static Vector3 Beach => Voyages.GetFlimboArrivalNodeWorldPosition(0) + Vector3.UnitY;

    [Fact]
    public void AChildSendsAPobbleAwayAndItRescuesAnother()
    {
        StartWithRaft();
        // The fee is 3 energy. With 2 the voyage is refused, and with exactly 3 it starts and
        // leaves 0.
        Currencies.SetCurrency(Constants.CURRENCY_TYPE_ENERGY, 2);
        TapWorld(Raft.Owner.Position + Vector3.UnitY);
        Press("Let's explore!");
        WaitFor(() => Shows("Cannot Afford Fee"));
        Press("Okay");
        Currencies.SetCurrency(Constants.CURRENCY_TYPE_ENERGY, 3);
        Press("Let's explore!");
        Press("Pay Fee");
        WaitFor(() => Roster.ActiveFlimbos[0].IsExploring);
        Assert.Equal(0, Currencies.GetCurrency(Constants.CURRENCY_TYPE_ENERGY));
        // Gives the raft time to sail out of sight, after which its object is inactive.
        FrameLoop.Run(25);
        // An event and experience for all arrive while the explorer is away. The voyage must come
        // through both.
        GameEventManager.LocalPlayerInstance!.RecordGameEvent("EventID.Anything", false);
        Roster.GrantExpToAllFlimbos(1);
        Assert.False(Raft.Owner.Active);

        Restart(TimeSpan.FromMinutes(30));
        FrameLoop.Run(1);
        Assert.False(Roster.ActiveFlimbos[0].Owner.Active);
        TapWorld(Beach);
        WaitFor(() => Shows("Finish now"));
        // Together with the 30 minutes during which the game was closed, 61 minutes have gone by,
        // and the voyage is over.
        PassTime(TimeSpan.FromMinutes(31));
        WaitFor(() => Shows("Returning to the Island!"));
        FrameLoop.Run(30);
        Assert.False(Popup.Active);
        TapWorld(Beach);
        Press("I'm so excited!");

        // Loading again shows that the rescued creature and the single completion were saved and
        // that the raft is ready for another voyage.
        Restart();
        FrameLoop.Run(1);
        Assert.Equal((2, 1), (Roster.ActiveFlimbos.Count, TimesRecorded(COMPLETED)));
        Assert.False(Voyages.IsExploreEventInProgress(Era.StoneAge));
        Assert.True(Raft.Owner.Active);
    }

    [Fact]
    public void ALevelUpLeavesTimeToSeeTheRaftSailAway()
    {
        StartWithRaft();
        Popup.Open();
        // The level-up is earned before the voyage starts, so its popup is already due when the
        // raft leaves. It may open only once the departing raft has its point of interest in the
        // scene.
        PlayerProgressManager.LocalPlayerInstance!.AddPlayerExpInAge(Era.StoneAge, 1000);
        Press("Let's explore!");
        Press("Pay Fee");
        WaitFor(() => UIPopup_PlayerLevelUp.Instance!.Active);
        Assert.NotNull(Voyages.ExplorationVehiclePointOfInterestGameEntity);
    }

    [Theory]
    [InlineData("time passes")]
    [InlineData("finished early")]
    [InlineData("timer lost")]
    public void AVoyageThatEndsWhileTheGameIsClosedPaysOnceAndLeavesSavingOn(string a_How)
    {
        StartWithRaft();
        // With the island full and an earlier voyage, the reward is a currency.
        Roster.SpawnStartingFlimbos(9);
        // These two events pretend that a voyage was completed earlier. The final count is
        // therefore 2: this one and the one played here.
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(Constants.EVENT_STR_ANY_EXPLORE_EVENT_COMPLETED, true);
        GameEventManager.LocalPlayerInstance.RecordGameEvent(COMPLETED, true);
        Voyages.BeginExploreEvent(Roster.ActiveFlimbos[0]);
        if (a_How == "finished early")
            Voyages.FinishExploreNow();
        if (a_How == "timer lost")
            WaitTimeManager.LocalPlayerInstance!.RemoveWaitTimer("Explore.StoneAge", false);

        // Time needs to pass only in the first case. In the other two the voyage must end on
        // loading with no time gone by.
        Restart(TimeSpan.FromMinutes(a_How == "time passes" ? 61 : 0));
        WaitFor(() => Voyages.IsExplorerWaiting);
        UIPopup_FlimboInfo.Instance!.Open(Roster.ActiveFlimbos[1]);
        // Going back from another creature's popup must point the player to the explorer who is
        // waiting.
        Press("Back!");
        WaitFor(() => HintTarget.ActiveHintTarget == Roster.ActiveFlimbos[0].HintTarget);
        // The second click comes before the popup is answered, and must not lead to a second
        // reward.
        Roster.ActiveFlimbos[0].OnEvent_Click(null);
        Roster.ActiveFlimbos[0].OnEvent_Click(null);
        Press("Yay!");
        WaitFor(() => !Popup.Active);
        Assert.Equal(2, TimesRecorded(COMPLETED));
        Assert.False(ServerSaveDataManager.LocalPlayerInstance!.IsSavingDisabled);
    }

    [Fact]
    public void AVoyageWhoseExplorerIsGoneDoesNotBlockTheRaft()
    {
        StartWithRaft();
        ExploreData saved = Voyages.ExploreData;
        // The key is that of the island's real voyage, but the explorer's ID matches no creature.
        // Loading must drop the voyage, or the raft would stay away for good.
        saved.m_ExploreDataDict["Explore.StoneAge"] = new("Explore.StoneAge", "StoneAge.Flimbo.Unknown:1");
        Voyages.SaveData();
        Restart();
        FrameLoop.Run(1);
        TapWorld(Raft.Owner.Position + Vector3.UnitY);
        WaitFor(() => Shows("Let's explore!"));
    }

    [Fact]
    public void FinishingEarlyCostsCreditsAndBringsTheExplorerHome()
    {
        StartWithRaft();
        Voyages.BeginExploreEvent(Roster.ActiveFlimbos[0]);
        FrameLoop.Run(25);
        PassTime(TimeSpan.FromMinutes(57));
        int before = UIPopup_KQCreditsShop.Instance!.getCreditBalance();
        TapWorld(Beach);
        Press("Finish now");
        Press("Okay");
        WaitFor(() => Raft.Owner.Active);
        FrameLoop.Run(30);
        Assert.True(Voyages.IsExplorerWaiting);
        // After 57 minutes and 25 seconds of the voyage, finishing it costs 3 credits.
        Assert.Equal(before - 3, UIPopup_KQCreditsShop.Instance.getCreditBalance());
    }

    [Fact]
    public void CreditsPaidForSomethingElseAreNotAnnouncedAsTheFind()
    {
        StartWithRaft();
        // The balance comes from the server and is not there at once, so the test waits for it
        // before adding to it.
        WaitFor(() => UIPopup_KQCreditsShop.Instance!.getCreditBalance() > 0);
        string? quizReply = null;
        ScolaServerManager.AwardKQCreditsQuiz(a_Reply => quizReply = a_Reply, null);
        // The quiz credits must have arrived before the reward looks for its own, or the two could
        // not be confused and the test would prove nothing.
        WaitFor(() => quizReply != null);

        ExploreReward_Currency reward = Voyages.Owner.Below<ExploreReward_Currency>()!;
        bool isAnswered = false;
        reward.CheckForKQCreditsReward(() => isAnswered = true);
        WaitFor(() => isAnswered);
        Assert.Equal((Constants.CURRENCY_TYPE_KQ_CREDIT, 5), (reward.CurrencyName, reward.CurrencyAmount));
    }

    [Theory]
    [InlineData("""{"bonus":"true","credit":120}""", "DE Radevu")]
    [InlineData("""{"bonus":"false","credit":120}""", "pebble")]
    [InlineData("""{"bonus":"true"}""", "pebble")]
    [InlineData("<html>", "pebble")]
    public void OnlyAReadableBonusTurnsARewardIntoCredits(string a_Reply, string a_Currency)
    {
        StartWithRaft();
        ExploreReward_Currency reward = Voyages.Owner.Below<ExploreReward_Currency>()!;
        Pebbles = 0;
        // The second argument is the balance known before. A reply with credit 120 thus means a
        // find of 120 - 100 = 20. Without a true bonus and a readable credit the reward stays in
        // pebbles.
        reward.ReadBonus(a_Reply, 100);
        reward.ApplyReward();
        Assert.Equal(a_Currency, reward.CurrencyName);
        // Pebbles were set to 0, so for a pebble reward the balance now equals the amount paid
        // out.
        Assert.Equal(a_Currency == PEBBLES ? Pebbles : 20, reward.CurrencyAmount);
    }

    [Theory]
    [InlineData(12, 0, "")]
    [InlineData(39, 1, "")]
    [InlineData(43, 1, "Zippy")]
    public void OlderSavesLackVoyagesOrTheLastExplorer(int a_Version, int a_Voyages, string a_LastExplorer)
    {
        ExploreData written = new(null, 0) { m_LastExplorerName = "Zippy" };
        written.m_ExploreDataDict["Explore.StoneAge"] = new("Explore.StoneAge", "StoneAge.Flimbo.Vodorav:1");
        // The bytes are written in full each time, and the version alone decides how much is read.
        // Version 12 gives no voyages, 39 gives the voyages without the last explorer, and 43
        // gives both.
        ExploreData read = new(new EngineSerializer(written.GetEngineSerializer().ByteArray), a_Version);
        Assert.Equal(written.m_ExploreDataDict.Take(a_Voyages), read.m_ExploreDataDict);
        Assert.Equal(a_LastExplorer, read.m_LastExplorerName);
    }

    [Fact]
    public void TheGuidedStepLeadsFromTheBoatToTheFee()
    {
        StartWithRaft();
        // Even with no energy, the guided step must let the fee be paid.
        Currencies.SetCurrency(Constants.CURRENCY_TYPE_ENERGY, 0);
        ScriptedDialogue.Play("[start]\ncall Step", a_Dialogue => a_Dialogue.Guide.SendOnVoyage(a_Dialogue.FinishDialogue));
        FrameLoop.Run(4);
        TapWorld(Raft.Owner.Position + Vector3.UnitY);
        FrameLoop.Run(1);
        FollowPointer();
        Press("Pay Fee");
        WaitFor(() => Roster.ActiveFlimbos[0].IsExploring);
    }

    [Fact]
    public void TheLockBoxPaysOutOnceAndSharesItsExperience()
    {
        StartOnIsland();
        Roster.SpawnStartingFlimbos(3);
        GameEntity_Lockbox box = Scenes.Find<FlimboManager>()!.Owner.Parent!.Below<GameEntity_Lockbox>(true)!;
        Assert.False(box.Owner.Active);
        Pebbles = 0;
        Currencies.AddCurrency(Constants.CURRENCY_TYPE_LOCKBOX_GOLD, 12);
        Currencies.AddCurrency(Constants.CURRENCY_TYPE_LOCKBOX_XP, 10);
        // One step lets the box, hidden until now, react to what was put into it before it is
        // tapped.
        FrameLoop.Step(FRAME);
        TapWorld(box.Owner.Position + Vector3.UnitY);
        Assert.False(box.Owner.Active);
        // The tap has already paid out and hidden the box. Collecting again must add nothing, so
        // 12 pebbles remain 12.
        box.CollectRewards();
        Assert.Equal(12, Pebbles);
        foreach (GameEntity_Flimbo flimbo in Roster.ActiveFlimbos)
        {
            flimbo.FlimboUpgradable.HasExpRequiredToLevel(out int earned, out _);
            // Ten experience among three creatures is 3.33 each, which is rounded up to 4.
            Assert.Equal(4, earned);
        }
    }

    /// <summary>
    /// Brings about what the raft depends on: a creature to send, the progression point and the
    /// recorded event. The event's ID is read from the manager, so the island has to be started
    /// first. The half second at the end lets the scene respond.
    /// </summary>
    void StartWithRaft()
    {
        StartOnIsland();
        Roster.SpawnStartingFlimbos(1);
        ProgressionPointManager.Instance!.CompleteProgressionPoint(
            EProgressionPoint.StoneAge_DiscoverTomeOfVillageEldersHut,
            true
        );
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(Voyages.SceneExplorationRequiredEventID, true);
        FrameLoop.Run(.5f);
    }
}
