/*
 * Plays the starting tutorial as a new child and checks that it reaches the same island despite
 * closed windows, wrong answers and failing servers. Land creates the player and stops in the
 * first dialogue, from where a test watches the film or presses "Skip". PlayUntil then goes on to
 * a chosen moment, often a number of completed sections, at which the test closes the game or sets
 * a server fault. Several tests end in AssertIslandAfterTutorial, which holds the common
 * description of the finished state.
 */
namespace Pobbles.Journeys;

[Collection("Engine")]
public sealed class TutorialTests : StoryPlayer
{
    protected override bool PlaysTutorial => true;
    protected override bool PlaysChallenges => true;
    static TutorialData Progress => ServerSaveDataManager.LocalPlayerInstance!.TutorialData;
    /// <summary>
    /// Leaves out the last enum value, which is not counted as a section. With sections completed
    /// in order, the count is also the index of the section now being played: 2 means that sections
    /// 0 and 1 are done.
    /// </summary>
    static int SectionsDone => Enum.GetValues<ETutorialSection>().SkipLast(1).Count(Progress.IsTutorialSectionCompleted);

    [Fact]
    public void ANewChildPlaysTheFilmAndTheTutorialByFollowingThePointers()
    {
        // "Skip" is not pressed here, so the film is played as well.
        Land();
        Assert.Empty(DailyChallengeManager.LocalPlayerInstance!.ActiveChallenges);
        PlayUntil(() => SectionsDone == 1);
        Assert.False(Shows("Ends in"));
        PlayUntil(() => StartingTutorial.IsCompleted);

        // There were none at landing, so the challenges must have been handed out during the
        // tutorial.
        Assert.Equal(3, DailyChallengeManager.LocalPlayerInstance!.ActiveChallenges.Count);
        Assert.Contains(Read, a_Line => a_Line.Contains("make a home here"));
        Assert.Contains(Read, a_Line => a_Line.Contains("two presents"));
        Assert.DoesNotContain(Lines, a_Line => a_Line.Contains("Leaving out a guided step"));
        Assert.Contains("UIElement.QuestsClaimAll", PointedAt);
        AssertIslandAfterTutorial();
        Assert.Equal("3", ScolaServerManager.GetCurrentUser()!.profile!.gradeID);

        // Repeats the checks on the reloaded game, to catch a result that was shown but not
        // stored.
        Restart();
        AssertIslandAfterTutorial();
        Assert.Equal("3", ScolaServerManager.GetCurrentUser()!.profile!.gradeID);
    }

    /// <summary>An interrupted section plays again from its start, so each attempt gets one step further than the last.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    [InlineData(5)]
    public void TheWindowCanBeClosedAfterEachStepOfASection(int a_Section)
    {
        Land();
        Press("Skip");
        PlayUntil(() => SectionsDone == a_Section);
        // The first attempt closes after one step, the second after two, until an attempt is long
        // enough to finish the section. The inner loop stops at that point, so the window is also
        // closed right after the section's last step.
        for (int steps = 1; SectionsDone == a_Section; steps++)
        {
            for (int step = 0; step < steps && SectionsDone == a_Section; step++)
                PlayStep();
            CloseAndContinue();
            WaitFor(() => HelperFunctions.IsInAgeScene() && (IsInDialogue || StartingTutorial.IsCompleted));
            // Reopening must lead back into the tutorial and not to the film. The check also
            // passes when no dialogue is running.
            Assert.IsNotType<Dialogue_StoneAge_Intro>(DialogueManager.Instance!.CurrentDialogue);
        }
        PlayUntil(() => StartingTutorial.IsCompleted);

        Assert.DoesNotContain(Lines, a_Line => a_Line.Contains("Leaving out a guided step") || a_Line.StartsWith("Error"));
        AssertIslandAfterTutorial();
    }

    [Fact]
    public void WrongAnswersADropInTheSeaAndARefusedGradeDoNotStopIt()
    {
        WrongAnswers = 99;
        Land();
        Press("Skip");
        PlayUntil(() => UIBuildMenu.ActiveBuildMenu != null);
        // Moves the view off the island, so that the building is dropped in the sea. The "Nearly"
        // line is the answer to that, and the view goes back afterwards so that the building can
        // be placed.
        SceneInputManager.Instance!.CameraController!.SetCurrentState(new(new(0, 0, -70), 0, 35, 60));
        PlayUntil(() => Read.Exists(a_Line => a_Line.StartsWith("Nearly")));
        SceneInputManager.Instance.CameraController.ReturnToDefaultView(null);

        // The server still answers, but with an empty object, so the failure lies in the content
        // of the reply and not in the connection.
        Servers.Http.Faults.Set("changegrade", new() { Reply = "{}" });
        PlayUntil(() => Shows("could not be saved") && UIPopup_GenericPopup.Instance!.Active);
        Press("Try again");
        // The popup may still be active just after the press. Waiting for the say box first keeps
        // the next PlayUntil from ending on the old popup. The fault is still set, so the second
        // try fails too.
        WaitFor(() => SayBox.IsShowing);
        PlayUntil(() => UIPopup_GenericPopup.Instance!.Active);
        Press("Not now");
        WaitFor(() => SayBox.IsShowing);
        PlayUntil(() => StartingTutorial.IsCompleted);

        AssertIslandAfterTutorial();
        Assert.Equal("1", ScolaServerManager.GetCurrentUser()!.profile!.gradeID);
    }

    [Theory]
    [InlineData("UIElement.MainMenu.SocialButton")]
    [InlineData(Constants.FRIENDS_LIST_DEFAULT_FREIND1_HINT_TARGET_ID)]
    public void CleoBringsHerPresentsIfHerIslandCannotBeReached(string a_FailsFromButton)
    {
        Land();
        Press("Skip");
        PlayUntil(() => HintTarget.ActiveHintTarget?.HintTargetID == a_FailsFromButton);
        int before = Pebbles;
        // Set only now, when the pointer is on the button, so that the requests before it succeed
        // and the failure begins at this step.
        Servers.Game.Faults.Set("GAME_CONTENT_GET", new() { ErrorCode = 99 });
        PlayUntil(() => SectionsDone == 3);

        Assert.Contains(Read, a_Line => a_Line.Contains("foggy"));
        // An exact sum, so presents that are missing or given twice both fail.
        Assert.Equal(before + FriendsVisitDialogue.GIFT_AMOUNT, Pebbles);
    }

    [Fact]
    public void ASilentFriendsListAndAWindowClosedInAQuizDoNotStopIt()
    {
        Land();
        Press("Skip");
        PlayUntil(() => Content.IsOpen());
        Press("StartButton");
        AnswerQuestion(true);
        CloseAndContinue();
        WaitFor(() => HelperFunctions.IsInAgeScene() && IsInDialogue);
        PlayUntil(() => Read.Exists(a_Line => a_Line.StartsWith("What a good spot")));
        SkipBoatArrival();
        PlayUntil(() => HintTarget.ActiveHintTarget?.HintTargetID == "UIElement.MainMenu.SocialButton");

        // A long delay differs from an error: the game gets no answer at all and has to give up by
        // itself. The "foggy" line shows that it did.
        Servers.Game.Faults.Set("FRIEND_REQUESTS", new() { Delay = TimeSpan.FromMinutes(10) });
        FollowPointer();
        HurryUntil(() => SayBox.IsShowing);
        Assert.Contains("foggy", SayBox.Line);
        PlayUntil(() => SectionsDone == 3);
    }

    [Fact]
    public void TheStoryGoesOnAtTheFinishedWorkshopAlthoughTheHutWasSold()
    {
        Land();
        Press("Skip");
        PlayUntil(() => StartingTutorial.IsCompleted);
        Until(() => IsOnIsland);
        Assert.True(BuildingNamed("StrawHut").SellBuilding());
        // The workshop must refuse to be sold, because the story goes on there and its pointer is
        // awaited below.
        Assert.False(BuildingNamed("Workshop").SellBuilding());

        PassTime(TimeSpan.FromMinutes(5));
        // The first present and the first challenges are shown in between.
        double settled = Clock.Now + 10;
        Until(() => Clock.Now > settled);
        Until(() => HintTarget.ActiveHintTarget == BuildingNamed("Workshop").HintTarget);
        FollowPointer();
        Until(() => IsInDialogue);
        PlayUntil(() => ProgressionPointManager.Instance!.IsProgressionPointCompleted(EProgressionPoint.StoneAge_BuildWorkshop));
        Assert.DoesNotContain(Lines, a_Line => a_Line.Contains("Leaving out a guided step"));
    }

    /// <summary>During the tutorial the program asks who is playing, even if it knows only one child.</summary>
    void CloseAndContinue()
    {
        Close();
        Start();
        WaitFor(() => IsAtMainMenu || HelperFunctions.IsInAgeScene());
        // The menu does not appear in every case, so the name is pressed only if it does.
        if (IsAtMainMenu)
            Press("Zoe12");
    }

    void Land()
    {
        Start();
        Until(() => IsAtMainMenu);
        BecomeNewPlayer("Zoe12");
        // Returns inside the first dialogue, which is where callers can press "Skip".
        WaitFor(() => HelperFunctions.IsInAgeScene() && IsInDialogue);
    }

    void AssertIslandAfterTutorial()
    {
        FrameLoop.Run(1);
        // Compares the whole list, so it demands exactly two creatures as well as level 2 for
        // both.
        Assert.Equal(
            [2, 2],
            FlimboManager.Instance!.ActiveFlimbos.Select(a_Creature => a_Creature.FlimboUpgradable.CurrentLevel)
        );
        Assert.Equal(
            1,
            Assert
                .Single(BuildingManager.Instance!.GetAllBuildingsOfType(StartingTutorial.StrawHutID))
                .UpgradeComponent.CurrentLevel
        );
        // Only the number is checked, not the level, as the workshop may still be under
        // construction.
        Assert.Single(BuildingManager.Instance.GetAllBuildingsOfType(StartingTutorial.WorkshopID));
        Assert.Empty(CollectibleManager.Instance!.ActiveCollectibleGameEntities.OfType<GameEntity_CollectibleTome>());
        Assert.False(ServerSaveDataManager.LocalPlayerInstance!.IsSavingDisabled);
        // A filter left over from a guided step would keep the child from using the other
        // controls.
        Assert.Null(Interface.ControlFilter);
        WaitFor(() => InputWorks);
    }
}
