/*
 * Plays the Bronze Age story from the arrival to the departure, and then the places where a save,
 * a popup or an impatient child could upset its order. Story beats are progression points: an
 * action such as deciphering a tome or raising a building triggers one, and PlayBeat plays its
 * dialogue before the next action follows. The full run is therefore a fixed sequence. The shorter
 * tests complete points by hand to reach their starting position sooner.
 */
using System.Numerics;
using static Pobbles.Game.EProgressionPoint;

namespace Pobbles.Journeys;

[Collection("Engine")]
public sealed class BronzeAgeStoryTests : EraPlayer
{
    static GameEntity_Sphynx Sphynx => Scenes.Find<GameEntity_Sphynx>(true)!;

    /// <summary>
    /// Runs the story twice: once straight through to the next era, and once with the game reopened
    /// at critical moments and an era skipped at the end.
    /// </summary>
    [Theory]
    [InlineData(false, Era.DynastyAge)]
    [InlineData(true, Era.RenaissanceAge)]
    public void TheStoryLeadsFromTheArrivalToTheChosenEra(bool a_Interrupts, Era a_Next)
    {
        Interrupts = a_Interrupts;
        ArriveIn(Era.BronzeAge);
        PlayBeat(BronzeAge_Intro);
        PlayLibraryAndShipyard();
        PassTheQuizAtTheSecondTry();

        Raise("Palace");
        PlayBeat(BronzeAge_OnConstructionCompleted_Palace);
        Assert.Equal(
            ["Zippy", "Dreamy", "Jolly", "Cleo"],
            Roster.ActiveFlimbos.Select(a_One => a_One.FlimboUpgradable.FlimboName)
        );

        Decipher("Pyramid");
        PlayBeat(BronzeAge_OnDecipheredTomeOfPyramid);
        Raise("Pyramid");
        PlayBeat(BronzeAge_OnConstructionCompleted_Pyramid);
        // The departure is put off twice, first by an answer in the dialogue and then with Escape
        // after choosing to go. Each time the sphinx must offer it again, or the child could never
        // leave.
        Talk("I still have things to do");
        if (Interrupts)
            Reopen();
        TapBubbleOf(Sphynx);
        Talk("I am ready for a new age");
        PressKey(Key.Escape);
        FrameLoop.Run(1);
        Talk();
        TapBubbleOf(Sphynx);
        SailTo(a_Next);
        AssertAllPlayed(Era.BronzeAge, "OnCompletedSphynxQuiz");
    }

    /// <summary>
    /// Builds a save that contradicts itself: the sphinx is discovered but its quiz is not done,
    /// and the palace beat is over although Cleopatra is not there. Tapping the sphinx must still
    /// lead to the tome, and exactly one Cleopatra must be in the roster.
    /// </summary>
    [Fact]
    public void ASaveWithTheSphinxDiscoveredButNoQuizGetsTheQuizAndALostCleoComesBack()
    {
        ArriveIn(Era.BronzeAge);
        PlayBeat(BronzeAge_Intro);
        Gates.CompleteProgressionPoint(BronzeAge_OnDiscoveredSphynx, true);
        Gates.CompleteProgressionPoint(BronzeAge_OnConstructionCompleted_Palace, true);
        UncoverSphynx();
        TapBubbleOf(Sphynx);
        Talk();
        PlayBeat(BronzeAge_OnReceivedTomeOfPyramid);
        Assert.True(Tomes.IsTomeFound(TomeID("Pyramid")));
        Assert.Equal(1, Roster.GetFlimboCountForID("BronzeAge.Flimbo.Cleopatra", true));
    }

    [Fact]
    public void ShowMeLeadsToTheBuildMenuAfterTheDialogueAboutTheTome()
    {
        ArriveIn(Era.BronzeAge);
        PlayBeat(BronzeAge_Intro);
        ReturnToIsland();
        UIPopup_TomeInfo popup = UIPopup_TomeInfo.Instance!;
        popup.Open(TomeID("Library"));
        Tomes.OnEvent_TomeDeciphered(TomeID("Library"));
        // The popup is opened before the tome is deciphered, so Show me! is pressed while the
        // story's dialogue is still to come. The build menu may open only after that dialogue.
        popup.ViewTomeDecipheredEvent(TomeID("Library"));
        Press("Show me!");
        PlayBeat(BronzeAge_OnDecipheredTomeOfLibrary);
        WaitFor(() => UIBuildMenu.ActiveBuildMenu?.Contains("Building.BronzeAge.Library") == true);
    }

    [Fact]
    public void TheStoryGoesOnAfterAWhileForAChildWhoNeverStopsTapping()
    {
        ReadLibraryTomeWhileTapping();
        int taps = 0;
        // Tapping holds the story back, but not for ever: it has to break in after 15 to 30 taps.
        // The cap of 40 ends the loop if it never does, and the range check then fails.
        while (!IsInDialogue && taps < 40)
        {
            TapSea();
            taps++;
        }
        Assert.InRange(taps, 15, 30);
    }

    [Fact]
    public void AChildWhoHasTappedOnCanStillWatchABoatLeaveBeforeTheStoryGoesOn()
    {
        ReadLibraryTomeWhileTapping();
        // After 15 taps the story could break in at any moment. LeaveTimeToWatch must still hold
        // it back for 8 more seconds, and only delay it.
        for (int taps = 0; taps < 15; taps++)
            TapSea();
        SceneInputManager.Instance!.LeaveTimeToWatch();
        FrameLoop.Run(8);
        Assert.False(IsInDialogue);
        WaitFor(() => IsInDialogue);
    }

    void ReadLibraryTomeWhileTapping()
    {
        ArriveIn(Era.BronzeAge);
        PlayBeat(BronzeAge_Intro);
        ReturnToIsland();
        TapSea();
        Tomes.OnEvent_TomeDeciphered(TomeID("Library"));
    }

    void PlayLibraryAndShipyard()
    {
        CurrencyManager.LocalPlayerInstance!.SetCurrency(Era.BronzeAge.Currency(), 10);
        Decipher("Library");
        PlayBeat(BronzeAge_OnDecipheredTomeOfLibrary);
        // The child had exactly 10 coins before, so this beat, together with deciphering, has
        // brought 25.
        Assert.Equal(35, Coins);
        Raise("Library");
        PlayBeat(BronzeAge_OnConstructionCompleted_Library);

        ReturnToIsland();
        Obstacles.GetActiveObstacleEntity("BronzeAge.Obstacle.12")!.StartClearing();
        PlayBeat(BronzeAge_OnStartedClearingFirstObstacle);
        Assert.True(UIPopup_MiniGame.Instance!.Active);

        Find("Shipyard");
        PlayBeat(BronzeAge_OnDiscoveredTomeOfShipyard);
        Decipher("Shipyard");
        PlayBeat(BronzeAge_OnDecipheredTomeOfShipyard);
        Raise("Shipyard");
        PlayBeat(BronzeAge_OnConstructionCompleted_Shipyard);
        Press("Pay Fee");
        ExplorationManager voyages = ExplorationManager.Instance!;
        WaitFor(() => voyages.IsExploreEventInProgress(Era.BronzeAge));
        FrameLoop.Run(1);
        // Dividing by the screen size gives fractions, so .3 to .7 on both axes means that the
        // boat is near the middle of the view at any resolution.
        Vector2 boat = PixelOf(voyages.SceneExplorationVehicle!.Owner.Position) / Camera.Screen;
        Assert.InRange(boat.X, .3f, .7f);
        Assert.InRange(boat.Y, .3f, .7f);
    }

    void PassTheQuizAtTheSecondTry()
    {
        UncoverSphynx();
        // One wrong answer is enough to fail. The sphinx must then show its bubble again and the
        // quiz must stay open, so that it can be taken a second time.
        WrongAnswers = 1;
        TapBubbleOf(Sphynx);
        Talk();
        WaitFor(() => Sphynx.AlertBubble != null);
        Assert.False(Gates.IsProgressionPointCompleted(BronzeAge_OnCompletedSphynxQuiz));

        WrongAnswers = 0;
        TapBubbleOf(Sphynx);
        if (Interrupts)
        {
            // Closing the game in the middle of the quiz must not count as an attempt passed or
            // lost; the bubble is simply tapped again.
            ReopenInQuiz();
            TapBubbleOf(Sphynx);
        }
        WaitFor(() => IsInDialogue);
        PlayUntil(() => Gates.IsProgressionPointCompleted(BronzeAge_OnDiscoveredSphynx));
        PlayBeat(BronzeAge_OnReceivedTomeOfPyramid);

        ReturnToIsland();
        LookAt(Sphynx.Owner.Position);
        TapWorld(Sphynx.Owner.Position + Vector3.UnitY);
        Talk();
    }

    void UncoverSphynx()
    {
        ReturnToIsland();
        // The story would otherwise speak of this clearing.
        Gates.CompleteProgressionPoint(BronzeAge_OnStartedClearingFirstObstacle, true);
        ClearAtOnce(Obstacles.GetActiveObstacleEntity("BronzeAge.Obstacle.16")!);
    }
}
