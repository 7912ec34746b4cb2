/*
 * Checks quests from their start to the paid reward, through the manager and through the quest
 * popup. Most tests raise a level-up event or build huts, then claim by button, key or direct call
 * and compare the pebbles. FirstLesson and its successor QuickLearners serve as the example,
 * because one level-up finishes the first and also counts for the second. Restarts, kills, visits
 * and changes of era come in between, to show that progress stays and rewards are paid once.
 */
namespace Pobbles.Playthrough;

public sealed class QuestTests : QuestPlayer
{
    const string FIRST_LESSON = "Quest.StoneAge.FirstLesson";
    const string QUICK_LEARNERS = "Quest.StoneAge.QuickLearners";

    /// <summary>
    /// Records the event without training a creature, then runs a second so that the quests can
    /// react.
    /// </summary>
    static void LevelUpACreature()
    {
        GameEventManager.LocalPlayerInstance!.RecordGameEvent("EventID.FlimboLevelUp.StoneAge.2", true);
        FrameLoop.Run(1);
    }

    [Fact]
    public void AQuestPaysOnceAndItsSuccessorKeepsItsProgressOverARestart()
    {
        StartOnIsland();
        Pebbles = 0;
        Assert.False(Quests.IsQuestStarted(QUICK_LEARNERS));
        // The quest runs but is not finished, so the claim must be refused.
        Assert.False(Quests.ClaimQuestRewards(FIRST_LESSON));
        LevelUpACreature();
        Assert.Equal(10UL, PlayerProgressManager.LocalPlayerInstance!.CurrentPlayerExpInAge(Era.StoneAge));
        OpenQuests();
        Press("Claim all!");
        WaitFor(() => !Popup.Active);
        Assert.Equal(10, Pebbles);

        Restart();
        WaitFor(() => InputWorks);
        Assert.False(Quests.ClaimQuestRewards(FIRST_LESSON));
        Assert.Equal(10, Pebbles);
        LevelUpACreature();
        // QuickLearners takes three level-ups. The one before the restart counts, so this second
        // one is not enough and the next completes it.
        Assert.False(Quests.IsQuestCompleted(QUICK_LEARNERS));
        LevelUpACreature();
        Assert.True(Quests.IsQuestCompleted(QUICK_LEARNERS));
    }

    [Fact]
    public void AClaimedRowFadesOutWhenFinishedQuestsAreHidden()
    {
        StartOnIsland();
        LevelUpACreature();
        Quests.SetSetting(QuestDataSettings.ShowCompletedQuests, false);
        OpenQuests();
        int rows = Rows<UIQuestTab>().Length;
        Press("Claim Reward!");
        // The row still shows its message right after the press. Half a second later it must be
        // gone, with the rows that remain fully opaque.
        Assert.True(Shows("Reward claimed!"));
        FrameLoop.Run(.5f);
        Assert.Equal(rows - 1, Rows<UIQuestTab>().Length);
        Assert.All(Rows<UIQuestTab>(), a_Row => Assert.Equal(1, a_Row.Owner.Get<CanvasGroup>()!.Alpha));
    }

    [Theory]
    [InlineData("School", "School", "Get it at level 3!")]
    [InlineData("BuiltToLast", "StoneHut", "Level 4")]
    public void WhatWaitsForALevelNamesIt(string a_Quest, string a_Building, string a_Card)
    {
        StartOnIsland();
        UnlockClearing();
        Quests.StartQuest($"Quest.StoneAge.{a_Quest}", false);
        // Takes the last digit of the card's text: 'Get it at level 3!' gives 'From level 3'.
        string level = $"From level {a_Card.Last(char.IsDigit)}";
        OpenQuests();
        Assert.True(Shows(level));
        Popup.Close();
        Settle();
        BuildMenuManager.Instance!.DisplayBuildMenu(BuildingCategory.Standard);
        SceneObject card = BuildMenuManager
            .Instance.GetBuildMenu($"Building.StoneAge.{a_Building}")!
            .GetButtonForBuilding($"Building.StoneAge.{a_Building}")!
            .Owner;
        Assert.Contains(card.AllBelow<Text>(), a_Text => a_Text.Value.EndsWith(a_Card));

        // Raises the player to the era's top level, so the quest no longer waits and the label
        // must go.
        GiveEverything();
        OpenQuests();
        Assert.False(Shows(level));
    }

    [Fact]
    public void ShowMeClosesThePopupAndPointsAtACreature()
    {
        StartOnIsland();
        // The pointer needs a creature on the island to point at.
        FlimboManager.Instance!.SpawnStartingFlimbos(1);
        OpenQuests();
        Press(Popup.Owner.Below<UIQuestTab>()!.Owner.Below<Button>()!);
        WaitFor(() => !Popup.Active && HintTarget.ActiveHintTarget != null);
        Assert.StartsWith("Flimbo.", HintTarget.ActiveHintTarget!.HintTargetID);
    }

    [Fact]
    public void BuildingFinishesQuestsOfEveryTaskKind()
    {
        const string HUT = "EventID.StoneAge.BuildingConstructed.StrawHut.1";
        const string HOME = "EventID.StoneAge.HomeBuilt";
        (string Quest, string Task, int Huts)[] cases =
        [
            ("Quest.StoneAge.Yeti", $"TrackSingleWorldEventID,2,,{HUT}", 2),
            ("Quest.StoneAge.Temple", "TrackSingleWorldEventID,2,true,EventID.StoneAge.BuildingConstructed.", 2),
            ("Quest.StoneAge.School", $"TrackMultipleWorldEventIDs,2,,true,{HUT},{HOME}", 1),
            ("Quest.StoneAge.Granary", $"TrackMultipleWorldEventIDs,2,,,EventID.Never,{HUT}", 2),
            ("Quest.StoneAge.Stonehenge", "CheckDecorationBonusCount,2", 2),
        ];
        StartOnIsland();
        Array.ForEach(cases, a_Case => StartRewritten(a_Case.Quest, "QUEST_TASK," + a_Case.Task));
        UnlockBuilding("StrawHut");
        for (int huts = 1; huts <= 2; huts++)
        {
            Settle();
            // Filled up again for each hut, so that the price can't stop the second one.
            Pebbles = 100;
            Build("StrawHut");
            Assert.All(cases, a_Case => Assert.Equal(huts >= a_Case.Huts, Quests.IsQuestCompleted(a_Case.Quest)));
        }
    }

    [Fact]
    public void ARewardWaitsOutAVisitAndANewEraAndIsPaidOnceDespiteAKill()
    {
        StartOnIsland();
        LevelUpACreature();
        Settle();
        VisitFriend("CleoPobble");
        // Refused although the quest is finished, because the player is on a friend's island.
        Assert.False(Quests.ClaimQuestRewards(FIRST_LESSON));
        ReturnHome();
        LevelUpACreature();
        Assert.True(QuestsDatabase.Instance!.GetData(QUICK_LEARNERS)!.GetProgressForTaskAtIndex(0, out int counted, out _));
        // The level-ups before and after the visit both count.
        Assert.Equal(2, counted);

        GoToEra(Era.BronzeAge);
        Assert.True(Quests.IsQuestStarted("Quest.BronzeAge.FirstLesson"));
        OpenQuests();
        // The reward from the StoneAge is still open but must not be offered in the BronzeAge.
        Assert.Null(FindButton("Claim all!"));
        Settle();

        GoToEra(Era.StoneAge);
        Pebbles = 0;
        OpenQuests();
        Control claim = Popup
            .Owner.AllBelow<UIQuestTab>()
            .First(a_Row => a_Row.DBData.m_ID == FIRST_LESSON)
            .Owner.Below<Button>()!;
        // Moves the focus to the claim button by keyboard, and the limit of 20 presses stops the
        // loop if it is out of reach.
        for (int presses = 0; presses < 20 && Interface.Focus != claim; presses++)
            PressKey(Key.Tab);
        PressKey(Key.Enter);
        Assert.Equal(10, Pebbles);
        // Killed right after the claim, so both the payment and the claimed mark must have been
        // saved at once.
        KillAndRestart();
        Assert.True(Quests.IsQuestRewardClaimed(FIRST_LESSON));
        Assert.Equal(10, Pebbles);
    }
}
