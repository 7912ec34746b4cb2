/*
 * Tests dialogues from the script language up to whole guided steps, in which the child may use
 * only what a pointer shows. Play runs a script, and its "call Step" line hands over to a callback
 * that gives the Guidance a task; the callback's Tell names the block where the script goes on.
 * The tests then act as the child with ReadLines, FollowPointer and PlayQuiz. Most end in
 * AssertFree, which checks that the dialogue finished the expected number of times and left no
 * lock behind. The constructor has already put each test on the island.
 */
using System.Numerics;

namespace Pobbles.Journeys;

public sealed class DialogueTests : Computer
{
    /// <summary>
    /// After "call Step" the script waits for the step to report. Tell("Done") leads to the block
    /// with the closing line, so reading "Well done." proves that the step was completed.
    /// </summary>
    const string GUIDED = "[start]\ncall Step\n[Done]\n1 Zippy: Well done.\nend";
    const string MENU_BUTTON = "UIElement.MainMenuButton";

    /// <summary>
    /// Counts the finish callbacks over the whole test, so a second dialogue in the same test
    /// expects 2 and not 1.
    /// </summary>
    int m_Finishes;

    public DialogueTests() => StartOnIsland();

    void Play(string a_Blocks, Action<ScriptedDialogue>? a_Step = null) =>
        ScriptedDialogue.Play(a_Blocks, a_Step, () => m_Finishes++);

    static Control Target(string a_ID) => HintTargetManager.Instance!.GetHintTarget(a_ID)!.Get<Control>()!;

    void AssertFree(int a_Finishes)
    {
        WaitFor(() => !IsInDialogue);
        // One more second brings to light a finish callback that comes twice or late.
        FrameLoop.Run(1);
        Assert.Equal(a_Finishes, m_Finishes);
        Assert.True(InputWorks);
        Assert.Null(HintTarget.ActiveHintTarget);
        Assert.Null(Interface.ControlFilter);
        Assert.False(Target(MENU_BUTTON).Clicked.AuthoredMuted);
    }

    [Fact]
    public void APointerShowsTheWayToWhatIsBehindTheCamera()
    {
        Camera camera = Camera.Main!;
        Vector3 towardsLeftEdge = camera.ScreenToRay(new(0, Camera.Screen.Y / 2)).Direction;
        // The target lies 20 units from the camera, directly opposite the ray through the left
        // edge, so it is behind and to the right. A plain projection would mirror such a point to
        // the left edge; the pointer must aim past the right edge instead.
        SceneObject owner = new("Behind") { Position = camera.Owner.Position - 20 * towardsLeftEdge };
        HintTarget target = owner.Add<HintTarget>();
        target.ActivatePointer();
        FrameLoop.Step();
        Assert.True(target.HintPointer!.TargetPixel.X > Camera.Screen.X);
    }

    [Fact]
    public void LinesBranchesAndChoicesPlayByKeyboardUnderQuieterMusic()
    {
        Play(
            """
            [start]
            if level >= 3 -> no
            2 {PobbleName}: I am **{PobbleName}**, and this is a fairly long line.
            : Well?
            ? No -> no
            ? Yes -> yes
            [no]
            end
            [yes]
            1 Zippy: Hooray!
            end
            """
        );
        // A new child is below level 3, so the jump to "no" is not taken. Had it been, the script
        // would have ended without a line.
        WaitFor(() => SayBox.IsShowing);
        FrameLoop.Run(.2f);
        Assert.Equal("Breezy", SayBox.Portrait.Character!.Name);
        Assert.False(InputWorks);
        Assert.InRange(AudioManager.Instance!.m_GlobalBGMVolumeMultiplier, .1f, .6f);
        // The first key only completes the line that is still being written. Enter straight after
        // it must not dismiss the line; a second later it does.
        PressKey(Key.Space);
        Assert.Equal("I am Breezy, and this is a fairly long line.", SayBox.Line);
        PressKey(Key.Enter);
        Assert.False(SayBox.IsLineDismissed, "A tap that was meant for the island dismissed the first line.");
        FrameLoop.Run(1);
        PressKey(Key.Enter);
        WaitFor(() => SayBox.Choices.Any());
        // This Enter comes the moment the choices appear and must choose nothing. If it took the
        // first choice, No, the script would end and "Hooray!" would never be read.
        PressKey(Key.Enter);
        PressKey(Key.Right);
        PressKey(Key.Enter);
        Assert.Equal(["Hooray!"], ReadLines());
        AssertFree(1);
        Assert.Equal(1, AudioManager.Instance.m_GlobalBGMVolumeMultiplier);
    }

    /// <summary>
    /// The empty second script is refused, so its callback must not be counted. Finishing the first
    /// dialogue twice must run its callback once. Only the dialogue started from that callback
    /// counts, which makes 1.
    /// </summary>
    [Fact]
    public void ASecondDialogueIsRefusedWhileOnePlaysButMayStartFromItsCallback()
    {
        ScriptedDialogue.Play("[start]\n: One.\nend", null, () => Play("[start]\n: Two.\n: Three.\nend"));
        Dialogue first = DialogueManager.Instance!.CurrentDialogue!;
        Play("[start]\nend");
        first.FinishDialogue();
        first.FinishDialogue();
        WaitFor(() => SayBox.Line == "Two.");
        Assert.False(InputWorks);
        Press("Skip");
        AssertFree(1);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void OnlyTheButtonThatIsPointedAtWorks(bool a_Muted)
    {
        // When muted, the press completes the step without doing the button's own work. Otherwise
        // the menu opens as usual, which the occupied stack at the end shows.
        Play(GUIDED, a_Dialogue => a_Dialogue.Guide.PressButton(MENU_BUTTON, () => a_Dialogue.Tell("Done"), a_Muted));
        FrameLoop.Run(1);
        Control other = Target("UIElement.TomesMenuButton");
        // The added handler turns any press that gets through to the locked button into a failure.
        other.Clicked.Add(() => Assert.Fail("A locked button was pressed."));
        Press(other);
        Assert.Equal(ControlState.Disabled, other.State);
        FollowPointer();
        Assert.Equal(["Well done."], ReadLines());
        AssertFree(1);
        Assert.Equal(!a_Muted, UIManager.Instance!.StackOccupied);
    }

    [Fact]
    public void OnlyTheEntityThatIsPointedAtCanBeTappedAndTheCameraReturns()
    {
        CameraController camera = SceneInputManager.Instance!.CameraController!;
        CameraControllerStateObject before = camera.GetCurrentState();
        // The two entities stand 6 units apart with pick volumes of radius 1, so a tap on one
        // cannot hit the other.
        GameEntity wanted = MakeEntity(before.PivotPosition + new Vector3(-4, 0, 0));
        GameEntity other = MakeEntity(before.PivotPosition + new Vector3(2, 0, 0));
        int otherTaps = 0;
        other.RegisterOnClickCallback(_ => otherTaps++);
        Play(GUIDED, a_Dialogue => a_Dialogue.Guide.TapEntity(wanted, CameraView.Character, () => a_Dialogue.Tell("Done")));
        FrameLoop.Run(4);
        TapWorld(other.Owner.Position);
        FollowPointer();
        ReadLines();
        AssertFree(1);
        WaitFor(() => !camera.IsInCinematicPanEvent);
        Assert.Equal(before.Zoom, camera.CurrentZoom, 1);
        TapWorld(other.Owner.Position);
        // The other entity was tapped twice, during the step and after it. Only the second tap may
        // count, which shows both that the lock held and that it was lifted.
        Assert.Equal(1, otherTaps);
    }

    static void LookAt(string a_Mark)
    {
        CameraController camera = SceneInputManager.Instance!.CameraController!;
        CameraControllerStateObject view = camera.GetCurrentState();
        // Only the position is changed; the rest of the current view is handed back as it was.
        view.OverridePosition(Ground.Current!.Mark(a_Mark).Position);
        camera.SetCurrentState(view);
    }

    static GameEntity MakeEntity(Vector3 a_Position)
    {
        Templates.Define(
            "TestEntity",
            """<Object with="GameEntity PickableEntity"><SphereCollider with="PickVolume" radius="1"/></Object>"""
        );
        SceneObject made = Templates.Make("TestEntity");
        made.Position = a_Position;
        return made.Get<GameEntity>()!;
    }

    /// <summary>
    /// Breaks a guided step in five ways and expects free controls after each. A missing target or
    /// an early finish still counts as finished, so the story can go on. After an exception or an
    /// unknown message the finish callback is not run, hence 0.
    /// </summary>
    [Theory]
    [InlineData("missing button", 1)]
    [InlineData("missing entity", 1)]
    [InlineData("early finish", 1)]
    [InlineData("exception", 0)]
    [InlineData("unknown message", 0)]
    public void WhateverEndsAGuidedStepFreesTheControls(string a_Trouble, int a_Finishes)
    {
        ExpectException<InvalidOperationException>("planted");
        Play(GUIDED, Step);
        AssertFree(a_Finishes);

        void Step(ScriptedDialogue a_Dialogue)
        {
            Guidance guide = a_Dialogue.Guide;
            Action never = () => Assert.Fail("The step was completed.");
            guide.PressButton(a_Trouble == "missing button" ? "UIElement.Nothing" : MENU_BUTTON, never, true);
            Action trouble = a_Trouble switch
            {
                "missing entity" => () => guide.TapEntity(null, null, never),
                "early finish" => a_Dialogue.FinishDialogue,
                "exception" => () => throw new InvalidOperationException("planted"),
                "unknown message" => () => a_Dialogue.Tell("Nonsense"),
                _ => () => { },
            };
            // The trouble comes a second after PressButton has locked the controls, so there is a
            // lock to be lifted. For "missing button" nothing more is done, as the absent button
            // is the trouble itself.
            guide.After(1, trouble);
        }
    }

    [Fact]
    public void AGuidedBuildIsPaidForAndCanBeTriedAgainAfterADropInTheSea()
    {
        const string HUT = "Building.StoneAge.StrawHut";
        UnlockBuilding("StrawHut");
        Play(
            GUIDED + "\n[Missed]\n1 Zippy: Nearly!\ncall Step",
            a_Dialogue => a_Dialogue.Guide.DragBuilding(HUT, () => a_Dialogue.Tell("Done"), () => a_Dialogue.Tell("Missed"))
        );
        // The camera is turned to the sea before the first drag, so the middle of the screen is a
        // place where no hut can stand. For the second drag it looks at land again.
        LookAt("SeaLeft1");
        DragFromPointer(Camera.Screen / 2);
        Assert.Equal(["Nearly!"], ReadLines());
        LookAt("Start");
        DragFromPointer(PixelOf(FreeGroundFor("StrawHut").Position));
        Assert.Equal(["Well done."], ReadLines());
        AssertFree(1);
        Assert.Equal(1, BuildingManager.Instance!.GetBuildingTypeCount(HUT));
        // The lock on dragging from the build menu must be gone too, which AssertFree does not
        // check.
        Assert.True(BuildMenuManager.Instance!.GetBuildMenu(HUT)!.m_AllowDragLeft);
    }

    [Theory]
    [InlineData(0, "Every one right")]
    [InlineData(1, "Not yet!")]
    public void AGuidesQuizIsPassedOnlyWithoutAWrongAnswer(int a_Wrong, string a_Verdict)
    {
        DialogueManager.Instance!.PlayDialogue(nameof(ProfessorDialogue), () => m_Finishes++);
        ReadLines();
        Press("Ask away!");
        PlayQuiz(a_Wrong);
        Assert.StartsWith(a_Verdict, ReadLines()[0]);
        AssertFree(1);
    }

    [Fact]
    public void AGuideKnowsAChildWhoHasTriedTheQuizBefore()
    {
        DialogueManager.Instance!.PlayDialogue(nameof(ProfessorDialogue), null);
        Assert.Contains("I am Professor Zuv.", string.Join(' ', ReadLines()));
        Press("Ask away!");
        PlayQuiz(a_Wrong: 1);
        ReadLines();
        // Restarting shows that the failed attempt is part of the save and not just remembered by
        // the running game.
        Restart();
        DialogueManager.Instance.PlayDialogue(nameof(ProfessorDialogue), null);
        Assert.StartsWith("You came back!", ReadLines()[0]);
    }

    [Fact]
    public void SpeakersLookAsTheyDoNowFromTheFirstLineOnAndWearTheClothesOfTheirOwnEra()
    {
        FlimboManager.Instance!.SpawnStartingFlimbos(1);
        // Zippy is raised to level 4 before the dialogue. The line headed 101 must show him like
        // that from the start, while the one headed 201 shows the Bronze Age figure at level 1,
        // untouched by the child's own Zippy.
        FlimboManager.Instance.GetFlimboByName("Zippy")!.FlimboUpgradable.CurrentLevel = 4;
        Play("[start]\n101 Zippy: Say hello to my grandson!\n201 Zippy: Hello!\nend");
        WaitFor(() => SayBox.IsShowing);
        AssertLook("StoneAge", 4);
        FrameLoop.Run(2);
        PressKey(Key.Enter);
        WaitFor(() => SayBox.Line == "Hello!");
        AssertLook("BronzeAge", 1);

        static void AssertLook(string a_Palette, int a_Level)
        {
            Model speaker = SayBox.Portrait.Owner.Below<ModelView>()!.Models.Single();
            Assert.Equal((a_Palette, a_Level), (speaker.Palette, speaker.Level));
        }
    }

    [Fact]
    public void ABuildingIsInViewWithoutBubblesWhenThePobblesSpeakOfIt()
    {
        UnlockBuilding("StrawHut");
        GameEntity_Building hut = Build("StrawHut");
        // The camera looks away first, so only the script's "show" line can bring the hut into the
        // middle of the view.
        LookAt("SeaLeft1");
        Play("[start]\nshow Building.StoneAge.StrawHut\n1 Zippy: What a hut!\nend");
        WaitFor(() => SayBox.IsShowing);
        FrameLoop.Step();
        Vector2 place = PixelOf(hut.Owner.Position) / Camera.Screen;
        Assert.InRange(place.X, .4f, .6f);
        Assert.InRange(place.Y, .3f, .6f);
        Assert.DoesNotContain(Scenes.FindAll<UIIconBubble>(), a_Bubble => a_Bubble.Visible);
        ReadLines();
        AssertFree(1);
    }

    [Fact]
    public void APobbleIsTrainedAndLevelsUpByPointersAloneHoweverTheQuizWent()
    {
        FlimboManager.Instance!.SpawnStartingFlimbos(2);
        GameEntity_Flimbo zippy = FlimboManager.Instance.GetFlimboByName("Zippy")!;
        Play(GUIDED, a_Dialogue => a_Dialogue.Guide.TrainCreature(zippy, "Tutorial1", () => a_Dialogue.Tell("Done")));
        FollowPointer();
        FollowPointer();
        // So many wrong answers fail the quiz, and the training must still count as done.
        PlayQuiz(a_Wrong: 99);
        // After the quiz either a Claim button or the next line comes first, so both are waited
        // for and Claim is pressed only if no line is showing.
        WaitFor(() => SayBox.IsShowing || FindButton("Claim") != null);
        if (!SayBox.IsShowing)
            Press("Claim");
        ReadLines();
        AssertFree(1);

        Play(GUIDED, a_Dialogue => a_Dialogue.Guide.LevelUpCreature(zippy, () => a_Dialogue.Tell("Done")));
        FollowPointer();
        FollowPointer();
        ReadLines();
        AssertFree(2);
        Assert.Equal(2, zippy.FlimboUpgradable.CurrentLevel);
    }

    [Fact]
    public void ATomeIsGivenAndUnlockedByPointersAlone()
    {
        const string TOME = StartingTutorial.WorkshopTomeID;
        Play(
            GUIDED,
            a_Dialogue =>
            {
                Guidance guide = a_Dialogue.Guide;
                // Unlocking is started from the callback of the gift, so the pointers appear only
                // after the child has answered "Yay!". Four presses then lead through to the
                // deciphered tome.
                guide.GiveTome(TOME, "New Tome", "For you!", "Yay!", () => guide.UnlockTome(TOME, () => a_Dialogue.Tell("Done")));
            }
        );
        Press("Yay!");
        for (int press = 0; press < 4; press++)
            FollowPointer();
        ReadLines();
        Assert.True(TomesManager.Instance!.IsTomeDeciphered(TOME));
        Assert.False(UIPopup_TomeInfo.Instance!.Active);
        AssertFree(1);
    }

    [Fact]
    public void AMissingQuizIsAnnouncedAndCountsAsNotPassed()
    {
        Play(
            GUIDED,
            a_Dialogue =>
                a_Dialogue.Guide.PlayQuiz("QuizFiles/None", null, a_Results => a_Dialogue.Tell(a_Results == null ? "Done" : ""))
        );
        WaitFor(() => Shows("Cannot find quiz file: QuizFiles/None"));
        Press("Okay");
        ReadLines();
        AssertFree(1);
    }

    [Fact]
    public void AFarewellCanBeCalledOffAndOtherwiseLeadsToTheChosenEra()
    {
        DialogueManager.Instance!.PlayDialogue(nameof(FarewellDialogue), () => m_Finishes++);
        ReadLines();
        Press("I am ready for a new age");
        // Closing the choice of eras calls the farewell off: the dialogue still finishes, and no
        // new era has been unlocked.
        Press("PanelClose");
        ReadLines();
        AssertFree(1);
        Assert.Equal([Era.StoneAge], PlayerProgressManager.LocalPlayerInstance!.GetUnlockedAges());

        DialogueManager.Instance.PlayDialogue(nameof(FarewellDialogue), null);
        // The experience is added while the farewell plays, so the level-up has to wait for the
        // dialogue and yet come before the departure.
        PlayerProgressManager.LocalPlayerInstance.AddPlayerExpInAge(Era.StoneAge, 1000);
        ReadLines();
        Press("I am ready for a new age");
        Press("DynastyAge");
        // The era the child is in is not offered as the next one.
        Assert.Null(FindButton("StoneAge"));
        Press("Set sail!");
        ReadLines();
        // The level-up during the farewell is celebrated before the child leaves.
        Press("Woohoo!");
        Until(() => SceneEraHelper.CurrentEra == Era.DynastyAge && IsOnIsland);
        Restart();
        Assert.Equal(Era.DynastyAge, SceneEraHelper.CurrentEra);
        // Going from the Stone Age straight to the Dynasty Age skips the Bronze Age, whose
        // transition must count as completed all the same.
        Assert.True(
            ProgressionPointManager.Instance!.IsProgressionPointCompleted(EProgressionPoint.BronzeAge_TransitionToNextAge)
        );

        // As a visit, the popup also offers the current era. Choosing it only gives "Stay here"
        // and changes nothing, while an earlier era can be sailed to.
        UIPopup_SelectAgePopup.Instance!.OpenAsVisitAge();
        Press("DynastyAge");
        Press("Stay here");
        Until(() => !UIPopup_SelectAgePopup.Instance.Active);
        Assert.Equal(Era.DynastyAge, SceneEraHelper.CurrentEra);

        UIPopup_SelectAgePopup.Instance!.OpenAsVisitAge();
        Press("StoneAge");
        Press("Set sail!");
        Until(() => SceneEraHelper.CurrentEra == Era.StoneAge && IsOnIsland);
    }
}
