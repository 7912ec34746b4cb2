/*
 * Checks that messages such as level-ups, new buildings and prizes hold back while the player is
 * occupied and appear afterwards in a sensible order. A test makes the game busy, lets something
 * become due, runs frames in which nothing may show, then ends the business and waits for the
 * message. Interruption.Current tells what keeps the player busy, and Interruption.IsWelcome tells
 * when messages may come. Begin supplies the kinds of business, and OfferPrize supplies a gift.
 */
using System.Numerics;

namespace Pobbles.Playthrough;

/// <summary>What becomes due while the child is busy waits, and comes afterwards.</summary>
public sealed class InterruptionTests : Computer
{
    const string GRANARY_UNLOCKED = "EventID.StoneAge.UnlockBuilding.Granary";
    const string LINE = "[start]\n: Hello.\nend";

    static GameEntity_Flimbo Zippy => Roster.ActiveFlimbos[0];
    static CameraController View => SceneInputManager.Instance!.CameraController!;
    static bool IsAnnounced => UIPopup_BuildingUnlocked.Instance!.Active;
    static bool IsLevelUpShown => UIPopup_PlayerLevelUp.Instance!.Active;

    /// <summary>
    /// Gives the creature experience and the player wisdom ahead of StartUpgrade. Waiting until
    /// interruptions are welcome makes sure that the business seen later comes from the test and
    /// not from the start.
    /// </summary>
    void StartWithZippy()
    {
        StartOnIsland();
        Roster.SpawnStartingFlimbos(1);
        Zippy.FlimboUpgradable.AddExp(100);
        CurrencyManager.LocalPlayerInstance!.SetCurrency(Constants.CURRENCY_TYPE_WISDOM, 50, true);
        WaitFor(() => Interruption.IsWelcome());
    }

    [Theory]
    [InlineData(Busy.Story)]
    [InlineData(Busy.Screen)]
    [InlineData(Busy.Quiz)]
    [InlineData(Busy.LevelUp)]
    [InlineData(Busy.Gesture)]
    [InlineData(Busy.CameraPan)]
    [InlineData(Busy.Transition)]
    [InlineData(Busy.Pointer)]
    [InlineData(Busy.Tapping)]
    public void MessagesWaitUntilTheChildIsFree(Busy a_With)
    {
        StartWithZippy();
        Action finish = Begin(a_With);
        // One frame lets the game notice the business. Checking the flag proves that it is this
        // business that holds the messages back.
        FrameLoop.Step(FRAME);
        Assert.True(Interruption.Current.HasFlag(a_With), $"{Interruption.Current}");

        // Makes two messages due at once, a new building and a level-up. Neither may show for 20
        // frames, and afterwards they must not show together.
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(GRANARY_UNLOCKED, true);
        PlayerProgressManager.LocalPlayerInstance!.AddPlayerExpInAge(Era.StoneAge, 1000);
        for (int frame = 0; frame < 20; frame++)
        {
            FrameLoop.Step(FRAME);
            Assert.False(IsAnnounced || IsLevelUpShown);
        }
        finish();
        WaitFor(() => IsAnnounced || IsLevelUpShown);
        Assert.False(IsAnnounced && IsLevelUpShown);
    }

    /// <summary>Returns what ends it. A level-up, a pan, a transition and a series of taps end by themselves.</summary>
    Action Begin(Busy a_Business)
    {
        switch (a_Business)
        {
            case Busy.Story:
                ScriptedDialogue.Play(LINE);
                return () => ReadLines();
            case Busy.Screen:
                UIPopup_IslandMenu.Instance!.Open();
                return UIPopup_IslandMenu.Instance.Close;
            case Busy.Quiz:
                Content.LoadQuizContentFromResources(
                    Guidance.QuizPath("Tutorial", "Tutorial1"),
                    Zippy,
                    ScolaContentAccessType.Tutorial
                );
                return Content.BeginTransitionOut;
            case Busy.LevelUp:
                Zippy.FlimboUpgradable.StartUpgrade();
                return () => { };
            // The button stays down until the drag has begun, and the returned action lets go of
            // it.
            case Busy.Gesture:
                Input.MoveTo(PixelOf(BringIntoView(Zippy)));
                Input.Press();
                WaitFor(() => DragBehaviour.IsDragEventInProgress);
                return Input.Release;
            case Busy.Tapping:
                // On the sea, where nothing answers.
                Input.MoveTo(new(640, 4));
                Input.Press();
                Input.Release();
                return () => { };
            // The pan runs on its own clock, so there is nothing for the caller to end.
            case Busy.CameraPan:
                View.StartCinematicPanEvent(Vector3.Zero, 0, 40, 40);
                return () => { };
            case Busy.Pointer:
                Zippy.HintTarget!.ActivatePointer();
                return HintTarget.ClearActivePointer;
            // Stands for Busy.Transition, the one case of the theory without a label here.
            default:
                TransitionOverlay.Instance!.FadeIn(true);
                return () => { };
        }
    }

    [Fact]
    public void APrizeWaitsForTheEndOfAStoryScene()
    {
        StartOnIsland();
        ScriptedDialogue.Play(LINE);
        OfferPrize();
        // Two seconds in which an idle game would have time to show the prize.
        FrameLoop.Run(2);
        Assert.False(UIPopup_GenericPopup.Instance!.Active);
        ReadLines();
        WaitFor(() => Said.Contains("Place 1!"));
    }

    [Fact]
    public void APrizeDoesNotCoverAScreenThatOpensInTheSameFrame()
    {
        StartOnIsland();
        WaitFor(() => Interruption.IsWelcome());
        OfferPrize(
            new ScolaGiftItem(Constants.CURRENCY_TYPE_CURRENT_AGE, 500),
            new ScolaGiftItem(Constants.CURRENCY_TYPE_WISDOM, 1)
        );
        // No frame runs between the offer and this call, so the prize must notice a screen that
        // opened after it was offered.
        UIPopup_IslandMenu.Instance!.Open();
        FrameLoop.Run(2);
        Assert.False(UIPopup_GenericPopup.Instance!.Active);
        UIPopup_IslandMenu.Instance.Close();
        WaitFor(() => Said.Contains("+ 500 pebbles\n+ 1 Wisdom Vial"));
    }

    [Fact]
    public void APrizeComesBeforeANewBuildingWhoseButtonLeadsAway()
    {
        StartOnIsland();
        WaitFor(() => Interruption.IsWelcome());
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(GRANARY_UNLOCKED, true);
        // Lets the game take in the unlocked building before the menu covers it. The prize is
        // offered later and must still come first.
        FrameLoop.Step(FRAME);
        UIPopup_IslandMenu.Instance!.Open();
        FrameLoop.Run(1);
        OfferPrize();
        UIPopup_IslandMenu.Instance.Close();
        WaitFor(() => IsAnnounced || UIPopup_GenericPopup.Instance!.Active);
        Assert.False(IsAnnounced);
        WaitFor(() => Said.Contains("Place 1!"));
        Press("Yay!");
        WaitFor(() => IsAnnounced);
    }

    [Fact]
    public void AnAnnouncementLeavesTimeToPlaceOneBuildingAfterTheOther()
    {
        StartOnIsland();
        UnlockBuilding("StrawHut");
        ShowInBuildMenu("StrawHut");
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(GRANARY_UNLOCKED, true);
        PlaceBuilding("StrawHut");
        // The announcement is due already, but it has to wait longer than two seconds after a
        // placement. It comes once the second building stands.
        FrameLoop.Run(2);
        Assert.False(IsAnnounced);
        PlaceBuilding("StrawHut");
        WaitFor(() => IsAnnounced);
    }

    [Fact]
    public void AnAnnouncementLeavesTimeToSeeAChosenHelperAppear()
    {
        StartOnIsland();
        GlimraRewardsManager.Instance!.awardGlimraRewardsCheat(GlimraRewardsManager.MONTH);
        GlimraRewardsManager.Instance.doClaimRewards();
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(GRANARY_UNLOCKED, true);
        Press("Vedazo");
        WaitFor(() => IsAnnounced);
        // Checked at the moment of the announcement, so the helper must have appeared before it.
        Assert.Single(Rows<AIManager_Ravad>());
    }

    [Fact]
    public void AnAnnouncementNoLongerLeavesTimeToWatchOnceAnotherScreenHasBeenOpen()
    {
        StartOnIsland();
        WaitFor(() => Interruption.IsWelcome());
        // Asks for a pause that still holds after four seconds. Opening a screen ends it: after
        // three seconds in the menu, the announcement comes within one second of closing.
        SceneInputManager.Instance!.LeaveTimeToWatch();
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(GRANARY_UNLOCKED, true);
        FrameLoop.Run(4);
        Assert.False(IsAnnounced);
        UIPopup_IslandMenu.Instance!.Open();
        FrameLoop.Run(3);
        UIPopup_IslandMenu.Instance.Close();
        FrameLoop.Run(1);
        Assert.True(IsAnnounced);
    }

    /// <summary>
    /// Without items the gift brings only its texts. SetGifts hands the user a list with this one
    /// gift, and ProcessAllGifts then puts it in line to be shown.
    /// </summary>
    static void OfferPrize(params ScolaGiftItem[] a_Items)
    {
        ScolaGift prize = new("1", "", "", "", "", ScolaGift.STATUS_UNCLAIMED, "Well done!", "", "Place 1!", a_Items);
        ScolaServerManager.GetCurrentUser()!.SetGifts([prize]);
        MainMenuManager.ProcessAllGifts();
    }

    [Fact]
    public void ADialogueThatStartsDuringALevelUpKeepsTheInputOff()
    {
        StartWithZippy();
        Zippy.FlimboUpgradable.StartUpgrade();
        ScriptedDialogue.Play(LINE);
        WaitFor(() => !Zippy.FlimboUpgradable.IsLevellingUp);
        // The level-up has ended, but its end must not release the lock that the dialogue still
        // holds.
        Assert.Equal(InputAreas.All, InputLock.Blocked);
        Assert.False(InputWorks);
        ReadLines();
        WaitFor(() => InputWorks);
    }

    [Fact]
    public void ADialogueThatGetsStuckGivesUpAndFreesTheStory()
    {
        StartWithZippy();
        // The callback ignores the step it is called for, so the dialogue stays at that line until
        // it times out. The wait is twice the timeout, to leave room for that.
        ScriptedDialogue.Play("[start]\ncall Step\n\n[Never]\n: Hello.\nend", _ => { });
        WaitFor(() => !IsInDialogue && InputWorks, 2 * InputLock.TIMEOUT_SECONDS);
    }
}
