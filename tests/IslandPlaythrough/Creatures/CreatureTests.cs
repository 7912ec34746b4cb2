/*
 * Plays the life of a creature on the island through the real interface: training, levelling up,
 * evolving, feeding, stroking, carrying and saving. Most tests call StartWithZippy for an island
 * with one creature, act through presses, taps, drags or direct calls, and let game time pass with
 * FrameLoop.Run or WaitFor before they look at the result. Restart starts the game again, so what
 * is checked after it has come through the save. The static properties look up the creature and
 * its state on every use and therefore also work after a restart.
 */
using System.Numerics;

namespace Pobbles.IslandPlaythrough;

public class CreatureTests : Computer
{
    const string ZIPPY = "StoneAge.Flimbo.Vodorav:1";
    const string LEVEL_2_EVENT = "EventID.FlimboLevelUp.StoneAge.2";

    static GameEntity_Flimbo Zippy => Roster.GetFlimbo(ZIPPY)!;
    static FlimboUpgradable State => Zippy.FlimboUpgradable;
    static CurrencyManager Balances => CurrencyManager.LocalPlayerInstance!;
    static int Wisdom => Balances.GetCurrency(Constants.CURRENCY_TYPE_WISDOM);
    static int Tickets => Balances.GetCurrency(Constants.CURRENCY_TYPE_KQ_POBBLE_TICKET);
    static Model ShownModel => Zippy.Owner.Below<Model>()!;
    /// <summary>
    /// Null without a bubble, and also when the bubble is of another kind than an icon.
    /// </summary>
    static UIIconType? Bubble => (Zippy.AlertBubble as UIIconBubble)?.IconType;

    /// <summary>
    /// Tests that want the story set this before they start the island.
    /// </summary>
    bool m_PlaysStory;
    protected override bool PlaysStory => m_PlaysStory;

    /// <summary>
    /// The creature must be spawned before its experience can be set, because State looks it up in
    /// the roster.
    /// </summary>
    void StartWithZippy(int a_Experience = 0, int a_Wisdom = 0)
    {
        StartOnIsland();
        Roster.SpawnStartingFlimbos(1);
        State.AddExp(a_Experience);
        Balances.SetCurrency(Constants.CURRENCY_TYPE_WISDOM, a_Wisdom, true);
    }

    [Fact]
    public void AQuizTrainsACreatureWhichThenLevelsUpAndStaysSo()
    {
        StartWithZippy();
        State.skillValue = .5f;
        OpenCreaturePopup(Zippy);
        Assert.True(Shows("0 / 100"));
        Press("Train!");
        int asked = PlayQuiz();
        Press("Claim");
        WaitFor(() => IsOnIsland && Zippy.AIManager.IsAvailable);
        Assert.Equal(25 * asked, State.CurrentXP);
        Assert.Equal(.7f, State.skillValue, .01f);
        Assert.Equal(UIIconType.eMinionLevelUp, Bubble);

        // Taken after the quiz, so that the difference at the end is the price of the level alone.
        int wisdom = Wisdom;
        OpenCreaturePopup(Zippy);
        Press("Level Up!");
        Assert.False(InputWorks);
        // A second start while the first is under way must change nothing. The checks after the
        // restart would show it as a third level, a second payment of 3 or a second event.
        State.StartUpgrade();
        WaitFor(() => IsOnIsland);
        Assert.False(PickManager.Instance!.DisableInput);
        Assert.Equal(2, ShownModel.Level);

        Restart();
        Assert.Equal((2, 25 * asked, wisdom - 3), (State.CurrentLevel, State.CurrentXP, Wisdom));
        Assert.True(GameEventManager.LocalPlayerInstance!.IsEventRecorded(LEVEL_2_EVENT, out int count) && count == 1);
    }

    /// <summary>
    /// After half a second nothing has been booked: level 1 and all 5 wisdom. After two seconds
    /// level, price and event are all in place: level 2 and 5 - 3 = 2 wisdom.
    /// </summary>
    [Theory]
    [InlineData(.5f, 1, 5)]
    [InlineData(2f, 2, 2)]
    public void ClosingTheGameDuringALevelUpKeepsWisdomAndLevelInStep(float a_After, int a_Level, int a_Wisdom)
    {
        StartWithZippy(100, 5);
        State.StartUpgrade();
        FrameLoop.Run(a_After);
        Restart();
        Assert.Equal((a_Level, a_Wisdom), (State.CurrentLevel, Wisdom));
        Assert.Equal(a_Level == 2, GameEventManager.LocalPlayerInstance!.IsEventRecorded(LEVEL_2_EVENT));
    }

    /// <summary>
    /// The level-up blocks input while it runs. If its creature is removed or switched off halfway,
    /// the block must still be lifted, or the player could do nothing more.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void InputReturnsIfTheCreatureGoesDuringItsLevelUp(bool a_Removed)
    {
        StartWithZippy(100, 5);
        State.StartUpgrade();
        FrameLoop.Run(.5f);
        if (a_Removed)
            Roster.PermanentlyRemoveFlimboData(ZIPPY, false);
        else
            Zippy.Owner.SetActive(false);
        WaitFor(() => InputWorks && !PickManager.Instance!.DisableInput, 5);
    }

    /// <summary>
    /// The button's window must wait until the level-up is over, and opens then only if nothing
    /// else came up. In the second case a story is due and takes precedence; in the third the later
    /// tap on the island replaces the press.
    /// </summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void AButtonPressedDuringALevelUpTakesEffectAfterwards(bool a_IsStoryNext, bool a_TapsIslandNext)
    {
        m_PlaysStory = true;
        StartWithZippy(100, 5);
        Control quests = FindButton("Quests")!;
        OpenCreaturePopup(Zippy);
        if (a_IsStoryNext)
        {
            const string EVENT = "EventID.Test.Happened";
            Templates.Define(
                "StoryGate",
                $"<TestGate progressionPointType='BronzeAge_Placeholder2' requiredEventTriggerArray='{EVENT}'/>"
            );
            Templates.Make("StoryGate", ProgressionPointManager.Instance!.Owner).Get<TestGate>()!.Blocks =
                "[start]\n: Hello.\nend";
            // This makes the gate's story due before the level-up begins.
            GameEventManager.LocalPlayerInstance!.RecordGameEvent(EVENT, false);
        }
        // It waits for a pause between taps, too.
        FrameLoop.Run(4);
        Press("Level Up!");
        FrameLoop.Run(1);
        Press(quests);
        if (a_TapsIslandNext)
            TapWorld(Zippy.Owner.Position);
        // The press has been taken, but nothing may open yet.
        Assert.False(UIManager.Instance!.StackOccupied);
        WaitFor(() => !State.IsLevellingUp);
        FrameLoop.Run(.5f);
        Assert.Equal(a_IsStoryNext, ProgressionPointManager.Instance!.IsAnyProgressionPointActive());
        Assert.Equal(!a_IsStoryNext && !a_TapsIslandNext, UIManager.Instance.StackOccupied);
    }

    /// <summary>
    /// Runs with and without an active story, as the camera has to clear the view in both.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheCameraLooksOverWhateverHidesACreatureThatLevelsUp(bool a_DuringStory)
    {
        m_PlaysStory = a_DuringStory;
        StartWithZippy(100, 5);
        if (a_DuringStory)
        {
            Templates.Define("StoryGate", "<TestGate progressionPointType='BronzeAge_Placeholder2'/>");
            ProgressionPointManager gates = ProgressionPointManager.Instance!;
            Templates.Make("StoryGate", gates.Owner).Get<TestGate>()!.Blocks = "[start]\n: Hello.\nend";
            Assert.True(gates.StartProgressionPointIfPossible(EProgressionPoint.BronzeAge_Placeholder2));
        }
        SceneObject board = Scenes.Find<GameEntity_DailyChallengeBoard>(true)!.Owner;
        SceneInputManager.Instance!.CameraController!.SetCurrentState(new(board.Position, 0, 30, 40));
        Vector3 forward = Camera.Main!.Forward;
        // Two units behind the board as the camera sees it. The height is dropped from the
        // direction so that the creature stays level with the board.
        Zippy.Owner.Position = board.Position + 2 * Vector3.Normalize(forward with { Y = 0 });
        // Without this check the test could pass with a creature that was never hidden.
        Assert.True(PickManager.Instance!.IsCovered(Zippy));

        State.StartUpgrade();
        FrameLoop.Run(1.6f);
        Assert.False(PickManager.Instance.IsCovered(Zippy));
    }

    /// <summary>
    /// The second case starts at 65, only 25 short of the upper limit of 90 that is checked at the
    /// end, so the camera cannot simply turn any amount that way.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(65)]
    public void TheCameraLooksPastAHouseThatHidesACreatureEvenFromAbove(float a_Rotation)
    {
        StartWithZippy(100, 5);
        UnlockBuilding("StrawHut");
        SceneObject hut = Build("StrawHut").Owner;
        CameraController camera = SceneInputManager.Instance!.CameraController!;
        // The view is set twice: first to get the forward direction for this rotation, which
        // places the creature behind the hut, then to centre on the creature itself.
        camera.SetCurrentState(new(hut.Position, a_Rotation, CameraView.OVERHEAD_TILT, 30));
        Zippy.Owner.Position = hut.Position + 2.5f * Vector3.Normalize(Camera.Main!.Forward with { Y = 0 });
        camera.SetCurrentState(new(Zippy.Owner.Position, a_Rotation, CameraView.OVERHEAD_TILT, 30));
        Assert.True(PickManager.Instance!.IsCovered(Zippy));

        State.StartUpgrade();
        FrameLoop.Run(1.6f);
        Assert.False(PickManager.Instance.IsCovered(Zippy));
        // The child can turn the view no further, so its next gesture would make the view jump.
        Assert.InRange(camera.CurrentRotation, -70, 90);
    }

    [Fact]
    public void TheBlackboardFacesTheViewerAlthoughTheCameraFirstTurnsPastAHouse()
    {
        StartWithZippy();
        UnlockBuilding("StrawHut");
        SceneObject hut = Build("StrawHut").Owner;
        CameraController camera = SceneInputManager.Instance!.CameraController!;
        // With rotation 0 this puts the creature behind the hut, so the camera has to turn when
        // the quiz begins.
        Zippy.Owner.Position = hut.Position + 1.5f * Vector3.UnitZ;
        camera.SetCurrentState(new(Zippy.Owner.Position, 0, CameraView.OVERHEAD_TILT, 30));
        Assert.True(PickManager.Instance!.IsCovered(Zippy));

        CreaturePopup.Open(Zippy);
        Press("Train!");
        FrameLoop.Run(1.6f);
        Assert.False(PickManager.Instance.IsCovered(Zippy));
        // Shows that the camera did turn; otherwise a board set up for the first view would pass
        // as well.
        Assert.NotEqual(0, camera.CurrentRotation);
        Vector3 board = Scenes.Find<Blackboard>()!.Owner.Forward;
        // The product is -1 when the board faces straight against the view. The tolerance of .01
        // allows about 8 degrees.
        Assert.InRange(Vector3.Dot(board, Vector3.Normalize(Camera.Main!.Forward with { Y = 0 })), -1.01f, -.99f);
    }

    [Fact]
    public void ACreatureEvolvesFromAModelThatItWasGivenToItsOwn()
    {
        StartWithZippy();
        State.CurrentLevel = 3;
        Zippy.SetModelAnimatorPrefabOverride(new("Treeny"));
        // Setting the override alone is not enough here; the model is shown anew to make it
        // visible.
        Zippy.ShowModel(false);
        Assert.Equal("Treeny", ShownModel.Name);

        Zippy.InitiateEvolveSequence();
        Assert.False(Zippy.AIManager.IsAvailable);
        // By the time the outro plays, the borrowed model must have given way to the creature's
        // own one for level 3.
        WaitFor(() => Zippy.AIManager.GetTypeOfCurrentActon() == AgentAction.ActionType.LevelUpOutro, 3);
        Assert.Equal(("Zippy", 3), (ShownModel.Name, ShownModel.Level));
        WaitFor(() => Zippy.AIManager.IsAvailable, 3);
        // The sequence is only a show: the level was set beforehand, so it neither rises again nor
        // records an event.
        Assert.Equal(3, State.CurrentLevel);
        Assert.False(GameEventManager.LocalPlayerInstance!.IsEventRecorded("EventID.FlimboLevelUp.StoneAge.3"));
    }

    [Fact]
    public void AnEventBringsACreatureUntilThereAreEnoughOfItsType()
    {
        const string YETI = "StoneAge.Flimbo.Yeti",
            SNOW = "EventID.Snow";
        StartWithZippy();
        Templates.Define(
            "YetiReward",
            $"""<Object with="FlimboRewardHelper" trackedGameEventID="{SNOW}" flimboTypeID="{YETI}"/>"""
        );
        Templates.Make("YetiReward");
        FrameLoop.Step();
        // Rain is not the tracked event and brings nobody. The first snow brings one Yeti, and the
        // second adds none because one is already there.
        foreach (string gameEvent in (string[])["EventID.Rain", SNOW, SNOW])
        {
            GameEventManager.LocalPlayerInstance!.RecordGameEvent(gameEvent, true);
            Assert.Equal(gameEvent == SNOW ? 1 : 0, Roster.GetFlimboCountForID(YETI, true));
        }
        Restart();
        Assert.Equal("Ug", Roster.GetFlimbo(YETI + ":1")!.FlimboUpgradable.FlimboName);
    }

    [Fact]
    public void TheActionButtonFollowsExperienceAndWisdom()
    {
        StartWithZippy(40, 2);
        OpenCreaturePopup(Zippy);
        Assert.True(Shows("40 / 100") && Shows("Train!"));
        // 40 + 90 would be 130, but experience stops at the 100 this level needs. The 2 wisdom are
        // less than the price of 3, so the button asks for more.
        State.AddExp(90);
        Assert.True(Shows("100 / 100") && Shows("Earn Wisdom Vials!"));
        State.CurrentLevel = Constants.MAX_FLIMBO_LEVEL;
        State.AddExp(9000);
        Assert.True(Shows("Maximum level!") && Shows("Quiz this Pobble"));
        // The highest level has a ceiling too, here 2000 of the 9000 added.
        Assert.Equal(2000, State.CurrentXP);

        // Only one creature was spawned, so the second of its type is not on the island.
        Press("StoneAge.Flimbo.Vodorav:2");
        WaitFor(() => Shows("Pobble Not Found!"));
    }

    [Fact]
    public void StrokingAWellKeptCreatureEarnsOneGiftADay()
    {
        StartWithZippy();
        Restart(TimeSpan.FromHours(30));
        Assert.Equal(.5f, State.affectionvalue, .01f);
        Assert.Equal(UIIconType.eFood, Bubble);
        // Thirty hours have left the creature hungry and less fond, so its needs are filled up
        // before a gift can be earned.
        State.skillValue = 1;
        State.hungerValue = 1;
        State.affectionvalue = .9f;
        OpenCreaturePopup(Zippy);
        Vector2 portrait = CreaturePopup.Owner.Find("PobblePortrait")!.Rect!.ScreenCentre;

        // A mere tap is not stroking: it costs .02 affection and brings no tickets. The drag that
        // follows does.
        Tap(portrait);
        Assert.Equal(.88f, State.affectionvalue, .005f);
        Assert.Equal(0, Tickets);
        Drag(portrait, portrait + new Vector2(40, 0));
        int tickets = Tickets;
        Assert.True(tickets > 0);
        FrameLoop.Run(.8f);
        Press("TakeGift");
        FrameLoop.Run(.8f);
        PressKey(Key.Enter);
        WaitFor(() => FindButton("TakeGift") == null);
        // Enter closes only the gift; the creature's window below it stays open.
        Assert.Same(Zippy, CreaturePopup.Activator);

        Restart();
        OpenCreaturePopup(Zippy);
        Assert.Equal(tickets, Tickets);
    }

    [Fact]
    public void ACreatureIsStrokedAndFedWithTheKeyboardAlone()
    {
        const string CATFISH = "Stone_age_Item03";
        StartWithZippy();
        State.affectionvalue = .5f;
        State.hungerValue = .25f;
        Balances.AddItemCount(CATFISH, 1);
        OpenCreaturePopup(Zippy);
        foreach (string control in (string[])["Stroke", CATFISH])
        {
            // Stops after 30 tabs, so a control that the keyboard cannot reach fails the checks
            // below instead of looping forever.
            for (int tabs = 0; tabs < 30 && Interface.Focus?.Owner.Name != control; tabs++)
                PressKey(Key.Tab);
            PressKey(Key.Enter);
        }
        Assert.Equal(.55f, State.affectionvalue, .005f);
        Assert.Equal(.75f, State.hungerValue, .005f);
    }

    [Fact]
    public void ACarriedCreatureIgnoresGreetingsAndLandsWhereItIsDropped()
    {
        StartWithZippy();
        List<string> events = [];
        GameEventManager.LocalPlayerInstance!.m_OnAnyGameEventOccured += events.Add;
        Vector3 from = BringIntoView(Zippy);
        GameEntity_Flimbo friend = Roster.SpawnNewFlimbo(Era.StoneAge)!;
        friend.AtttachToNavmesh(from + new Vector3(-4, 0, 0));
        // The friend tries to greet just as the drag starts, which would replace the action of a
        // creature that is not held.
        DragBehaviour_Flimbo.Event_OnFlimboDragStarted += _ =>
            friend.InterruptAI(new AgentAction_GreetEntity(friend.AIManager, Zippy.Owner));

        Input.MoveTo(PixelOf(from));
        Input.Press();
        FrameLoop.Run(2);
        Assert.Equal(AgentAction.ActionType.PlayerGrab, Zippy.AIManager.GetTypeOfCurrentActon());
        // The target is moved to a walkable point, so the landing place can be compared with it
        // directly.
        Vector3 to = Navigation.Nearest(from + new Vector3(5, 0, 2), 3)!.Value;
        Input.MoveTo(PixelOf(to));
        // Frames have to run between moving and letting go for the creature to follow the pointer.
        FrameLoop.Run(.2f);
        Input.Release();
        FrameLoop.Run(.2f);

        Assert.InRange(Vector3.Distance(Zippy.Owner.Position, to), 0, .5f);
        Assert.False(DragBehaviour.IsDragEventInProgress);
        Assert.Contains("EventID.FlimboMoved." + ZIPPY, events);
    }

    [Fact]
    public void TheSessionCanEndWhileACreatureIsCarried()
    {
        StartWithZippy();
        Input.MoveTo(PixelOf(BringIntoView(Zippy)));
        Input.Press();
        FrameLoop.Run(2);
        Assert.True(DragBehaviour.IsDragEventInProgress);

        GameResetter.RestartGame();
        Until(() => !HelperFunctions.IsInAgeScene());
        // The button is let go only after the island has gone, so the drag never gets its normal
        // end there.
        Input.Release();
        Until(() => IsOnIsland);
        Assert.Single(Roster.ActiveFlimbos);
        // This flag is static and would outlive the session if nobody cleared it.
        Assert.False(DragBehaviour.IsDragEventInProgress);
    }

    [Fact]
    public void ASavedCreatureOfAnUnknownTypeStaysInTheSave()
    {
        StartWithZippy();
        ServerSaveDataManager save = ServerSaveDataManager.LocalPlayerInstance!;
        FlimbosData creatures = save.FlimboData;
        creatures.m_FlimboDataDict[Era.StoneAge].Add(new("StoneAge.Flimbo.Dodo", "Dot") { UniqueID = 1, CurrentLevel = 4 });
        // The changed data is assigned back to the save, then two restarts follow with a change
        // between them. The unknown record must therefore survive being loaded and also being
        // saved again.
        save.FlimboData = creatures;

        Restart();
        State.AddExp(10);
        Restart();
        // The unknown creature stays in the data but does not appear on the island.
        Assert.Equal(10, Assert.Single(Roster.ActiveFlimbos).FlimboUpgradable.CurrentXP);
        Assert.Contains(Roster.SceneFlimboData!, a_Record => a_Record is { FlimboName: "Dot", CurrentLevel: 4 });
    }

    [Fact]
    public void TheStartingCreaturesComeOnceAndADailyRewardAddsOne()
    {
        StartOnIsland();
        Roster.SpawnStartingFlimbos(2);
        // The second call must add nobody, as the starting creatures come only once.
        Roster.SpawnStartingFlimbos(2);
        GameManager.Instance!.GiveDailyReward(new(EDailyRewardType.Flimbo, "StoneAge.Flimbo.Yeti", 1));
        Restart();
        Assert.Equal(["Zippy", "Treeny", "Ug"], Roster.ActiveFlimbos.Select(a_Flimbo => a_Flimbo.FlimboUpgradable.FlimboName));
        // Names are found regardless of case. With Zippy excluded, Treeny is the only one left of
        // this type, which makes the random choice certain.
        Assert.Same(Roster.GetFlimboByName("treeny"), Roster.GetRandomFlimbo(Zippy, "StoneAge.Flimbo.Vodorav"));
        // All three are still at level 1, so asking for level 2 finds none.
        Assert.Null(Roster.GetRandomFlimbo(a_MinLevel: 2));
    }

    [Fact]
    public void EveryCreatureHasAHeadPictureAndATileColour()
    {
        StartOnIsland();
        foreach (string id in FlimboInfoDatabase.Instance!.Data.Keys)
        {
            FlimboModel model = FlimboModel.Of(id, 1)!;
            // The id is passed as the message, so a failure names the creature without a picture.
            Assert.True(File.Exists($"{Folders.Shipped}/Sprites/{model.HeadSprite}.svg"), id);
            Assert.Contains($"name=\"{model.Name}\"", File.ReadAllText($"{Folders.Shipped}/Look.xml"));
        }
    }
}
