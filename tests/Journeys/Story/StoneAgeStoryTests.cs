/*
 * Plays the Stone Age story in the running game and checks that story beats survive interruption,
 * wait for a quiz to end and give their result once. Each test starts with StartAfterTutorial,
 * then makes a beat due with Reach or taps a place or a character. Inherited helpers carry the
 * dialogue on: PlayStep by one step, PlayUntil up to a condition. Closing and starting the game
 * between attempts means that later assertions look at what the reloaded game knows, not only at
 * what was in memory.
 */
using System.Numerics;
using static Pobbles.Game.EProgressionPoint;

namespace Pobbles.Journeys;

[Collection("Engine")]
public sealed class StoneAgeStoryTests : StoryPlayer
{
    /// <summary>
    /// Looked up at each use, because the tests restart the game and an instance kept from before
    /// might be stale.
    /// </summary>
    static ProgressionPointManager Gates => ProgressionPointManager.Instance!;
    static GameEntity_ProfessorZuv Professor => Scenes.Find<GameEntity_ProfessorZuv>(true)!;

    /// <summary>Saving stays on during these dialogues, so each must cope with what an earlier run has done.</summary>
    [Theory]
    [InlineData(StoneAge_BuildWorkshop)]
    [InlineData(StoneAge_DiscoverTomeOfVillageEldersHut)]
    [InlineData(StoneAge_BuildVillageEldersHut)]
    [InlineData(StoneAge_IntroduceLearningActivities)]
    [InlineData(StoneAge_CollaborativeBuilding_School)]
    [InlineData(StoneAge_OnConstructionCompleted_YetiCave)]
    public void ABeatCanBeInterruptedAtEachStepAndGivesItsResultOnce(EProgressionPoint a_Point)
    {
        StartAfterTutorial();
        Reach(a_Point);
        // Attempt n plays up to n steps and then closes the game. If a dialogue has three steps
        // and starts over each time, the attempts play 1, 2 and 3 steps, so it is cut after the
        // first, after the second and right at its end.
        for (int steps = 1; !Gates.IsProgressionPointCompleted(a_Point); steps++)
        {
            // Allows 14 attempts, so a beat that never completes fails here instead of looping on.
            Assert.True(steps < 15);
            // Reach is not called again after a restart, so the game itself must bring the
            // unfinished beat back.
            WaitFor(() => Gates.GetActiveProgressionPointType() == a_Point);
            // Whoever arrives by boat is not seen on the island before.
            if (a_Point == StoneAge_DiscoverTomeOfVillageEldersHut)
                Assert.Equal(2, FlimboManager.Instance!.ActiveFlimbos.Count(a_Creature => a_Creature.Owner.Active));
            for (int step = 0; step < steps && IsInDialogue; step++)
                PlayStep();
            // Also closes after the attempt that finishes the dialogue, so the loop condition
            // reads completion from the restarted game.
            Close();
            Start();
            // An unfinished beat may resume at once, while a finished one leaves the island free,
            // so either state ends the wait.
            WaitFor(() => HelperFunctions.IsInAgeScene() && (IsInDialogue || IsOnIsland));
        }

        Assert.DoesNotContain(Lines, a_Line => a_Line.Contains("Leaving out a guided step"));
        Assert.True(InputWorks);
        bool bringsCreature = a_Point is StoneAge_DiscoverTomeOfVillageEldersHut or StoneAge_OnConstructionCompleted_YetiCave;
        // StartAfterTutorial spawns two creatures and two of the beats add one. If a repeated
        // attempt added its creature again, the count would be 4.
        Assert.Equal(bringsCreature ? 3 : 2, FlimboManager.Instance!.ActiveFlimbos.Count);
        if (a_Point == StoneAge_BuildWorkshop)
            Assert.True(Obstacles.GetActiveObstacleEntity("StoneAge.Obstacle.1")!.IsClearEventInProgress);
        if (a_Point == StoneAge_CollaborativeBuilding_School)
            Assert.True(BuildingNamed("School").UpgradeComponent.IsUpgrading);
    }

    [Fact]
    public void ABeatThatBecomesDueWhileAQuizOpensWaitsForItsEnd()
    {
        StartAfterTutorial();
        FrameLoop.Run(1);
        OpenCreaturePopup(Roster.ActiveFlimbos[0]);
        Press("Train!");
        Reach(StoneAge_IntroduceLearningActivities);
        // The beat became due after "Train!" was pressed, so quiz and dialogue compete. The wait
        // ends with whichever comes first, and the next check demands that it was the quiz.
        WaitFor(() => FindButton("StartButton") != null || IsInDialogue);
        Assert.False(IsInDialogue);

        PlayQuiz();
        Press("Claim");
        // The beat has to begin without a new trigger, which shows that it was put off and not
        // dropped.
        Until(() => IsInDialogue);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void BraverWalksAboutAfterHisReturn(bool a_SkipsArrival)
    {
        StartAfterTutorial();
        Reach(StoneAge_DiscoverTomeOfVillageEldersHut);
        if (a_SkipsArrival)
        {
            PlayStep();
            SkipBoatArrival();
        }
        PlayUntil(() => Gates.IsProgressionPointCompleted(StoneAge_DiscoverTomeOfVillageEldersHut));
        GameEntity_Flimbo braver = FlimboManager.Instance!.GetFlimboByName("Braver")!;
        Vector3 landed = braver.Owner.Position;
        // Measured from where he stood when the beat was completed, so the arrival itself does not
        // count as walking.
        WaitFor(() => Vector3.Distance(braver.Owner.Position, landed) > 2, 120);
    }

    [Fact]
    public void TheProfessorLeadsFromHisCaveToTheBronzeAge()
    {
        StartAfterTutorial();
        TapAfterLookingAt(Scenes.Find<GameEntity_PointOfInterest_ZuvCave>()!);
        PlayDialogue();
        Assert.Contains(Read, a_Line => a_Line.Contains("snoring"));
        Assert.Contains(Read, a_Line => a_Line.Contains("At level 8 you can clear the way"));

        Gates.CompleteProgressionPoint(StoneAge_BuildWorkshop, true);
        GameEntity_Obstacle rubble = Obstacles.GetActiveObstacleEntity("StoneAge.Obstacle.17")!;
        Guidance.TopUpForClearing(rubble);
        rubble.StartClearing();
        // This visit falls between the start and the end of the clearing, the only time at which
        // the expected line fits. ClearAtOnce must therefore come after the dialogue.
        TapAfterLookingAt(Scenes.Find<GameEntity_PointOfInterest_ZuvCave>()!);
        PlayDialogue();
        Assert.Contains(Read, a_Line => a_Line.StartsWith("Soon the way will be clear."));
        ClearAtOnce(rubble);
        Preferred.Add("Ask away!");
        TapAfterLookingAt(Professor);
        PlayUntil(Content.IsOpen);
        Press("StartButton");
        AnswerQuestion(true);
        // Leaves the quiz after a single right answer, so the loop below also shows that the
        // professor can be asked again.
        Restart();
        // The failing round comes first: with one wrong answer the tome must stay unfound, with
        // none it must be found. In the other order the first check would meet a tome that was
        // already there.
        foreach (int wrong in new[] { 1, 0 })
        {
            WrongAnswers = wrong;
            TapAfterLookingAt(Professor);
            PlayDialogue();
            Assert.Equal(wrong == 0, TomesManager.Instance!.IsTomeFound(GameEntity_ProfessorZuv.TOME_ID));
        }
        TapAfterLookingAt(Professor);
        PlayDialogue();
        Assert.Contains(Read, a_Line => a_Line.StartsWith("Read my tome."));
        TomesManager.Instance!.OnEvent_TomeDeciphered(GameEntity_ProfessorZuv.TOME_ID);
        UIPopup_BuildingUnlocked.Instance!.RemoveFromQueue("Building.StoneAge.Stonehenge");
        TapAfterLookingAt(Professor);
        PlayDialogue();
        Assert.Contains(Read, a_Line => a_Line.StartsWith("You have read my tome."));

        Preferred.Add("I still have things to do");
        FrameLoop.Run(5);
        SceneInputManager.Instance!.CameraController!.SetCurrentState(new(FreeGroundFor("Stonehenge").Position, 0, 45, 70));
        Give("Stonehenge").UpgradeComponent.ConfirmUpgrade();
        // The line is read while the dialogue is still open, so its end is awaited too before the
        // restart.
        PlayUntil(() => Read.Exists(a_Line => a_Line.StartsWith("No hurry")) && !IsInDialogue);
        Restart();
        Assert.Equal(Era.StoneAge, SceneEraHelper.CurrentEra);

        // Put in front because the refusal added earlier is still in the list and must not be
        // picked first this time.
        Preferred.InsertRange(0, ["Yes, let's go!", "I am ready!"]);
        TapAfterLookingAt(Professor);
        PlayUntil(() =>
            ServerSaveDataManager.LocalPlayerInstance!.ProgressionPointData.IsProgressionPointCompleted(BronzeAge_Intro)
        );
        Assert.DoesNotContain(Lines, a_Line => a_Line.Contains("Leaving out a guided step"));
        Assert.NotEmpty(FlimboManager.Instance!.ActiveFlimbos);
    }

    [Fact]
    public void TheCameraRisesForACreatureThatStandsBehindABuilding()
    {
        StartAfterTutorial();
        GameEntity_Building hut = Give("StrawHut");
        hut.UpgradeComponent.ConfirmUpgrade();
        GameEntity_Flimbo treeny = StartingTutorial.SecondCreature!;
        DialogueManager.Instance!.PlayStartingTutorialDialogue04(null);
        PlayUntil(() => HintTarget.ActiveHintTarget?.Owner.Above<GameEntity_Flimbo>() == treeny);
        treeny.InterruptAI(null);
        // The creature must neither walk off nor be held to the navmesh, or it would not stay at
        // the position set below.
        treeny.AIManager.Enabled = false;
        treeny.DetachFromNavmesh();
        FrameLoop.Run(3);

        // Flattens the view direction to the ground and goes 3.5 units that way from the hut, to
        // the side turned away from the camera. A forward of (0, -0.7, 0.7) becomes (0, 0, 1),
        // which gives the hut's position plus (0, 0, 3.5).
        treeny.Owner.Position = hut.Owner.Position + 3.5f * Vector3.Normalize(Camera.Main!.Forward with { Y = 0 });
        // The creature must first be covered, otherwise the final check would pass without the
        // camera having done anything.
        WaitFor(() => PickManager.Instance!.IsCovered(treeny), 3);
        FrameLoop.Run(5);
        Assert.False(PickManager.Instance!.IsCovered(treeny));
    }

    void StartAfterTutorial()
    {
        StartOnIsland();
        // The creature counts asserted in the tests rest on this number.
        FlimboManager.Instance!.SpawnStartingFlimbos(2);
    }

    void Reach(EProgressionPoint a_Point)
    {
        // Sets up the condition that makes a beat due, without playing the story up to it. The
        // school is only placed, because its beat is expected to start the upgrade.
        switch (a_Point)
        {
            case StoneAge_BuildWorkshop:
                Give("Workshop").UpgradeComponent.ConfirmUpgrade();
                break;
            case StoneAge_DiscoverTomeOfVillageEldersHut:
                TomesManager.Instance!.AddNewTome("StoneAge.Tome.VillageEldersHut");
                break;
            case StoneAge_IntroduceLearningActivities:
                TomesManager.Instance!.AddNewTome("StoneAge.Tome.School");
                break;
            case StoneAge_CollaborativeBuilding_School:
                Give("School");
                break;
            // Any value without a case of its own is taken for the yeti cave, so a new beat needs
            // its own case here.
            default:
                string name = a_Point == StoneAge_BuildVillageEldersHut ? "VillageEldersHut" : "YetiCave";
                GameEventManager.LocalPlayerInstance!.RecordGameEvent($"EventID.StoneAge.BuildingConstructed.{name}.1", true);
                break;
        }
    }

    GameEntity_Building Give(string a_Building)
    {
        // Money and the unlocking come before the placing. Construction does not start here:
        // callers that want it call ConfirmUpgrade on the result.
        CurrencyManager.LocalPlayerInstance!.AddCurrency(Era.StoneAge.Currency(), 2000, true);
        UnlockBuilding(a_Building);
        return PlaceBuilding(a_Building);
    }

    void TapAfterLookingAt(GameEntity a_Entity)
    {
        FrameLoop.Run(5);
        Until(() => IsOnIsland);
        SceneInputManager.Instance!.CameraController!.SetCurrentState(new(a_Entity.Owner.Position, 0, 30, 60));
        FrameLoop.Run(1);
        // Aims one unit above the entity's origin, after the camera has been turned to it and the
        // frame loop has run.
        TapWorld(a_Entity.Owner.Position + Vector3.UnitY);
    }

    void PlayDialogue()
    {
        // Without this wait PlayUntil could end at once, since its condition also holds before the
        // dialogue has begun.
        WaitFor(() => IsInDialogue);
        PlayUntil(() => !IsInDialogue);
    }
}
