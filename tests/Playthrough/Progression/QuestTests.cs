namespace Pobbles.Playthrough;

public sealed class QuestTests : Computer
{
    const string FIRST_LESSON = "Quest.StoneAge.FirstLesson";
    const string QUICK_LEARNERS = "Quest.StoneAge.QuickLearners";

    static QuestManager Quests => QuestManager.LocalPlayerInstance!;
    static UIPopup_Quests Popup => UIPopup_Quests.Instance!;

    static void LevelUpACreature()
    {
        GameEventManager.LocalPlayerInstance!.RecordGameEvent("EventID.FlimboLevelUp.StoneAge.2", true);
        FrameLoop.Run(1);
    }

    void OpenQuests()
    {
        Until(() => InputWorks);
        FrameLoop.Run(1);
        Press("Quests");
        WaitFor(() => Popup is { Active: true, UIGroup.Interactable: true });
    }

    [Fact]
    public void AQuestPaysOnceAndItsSuccessorKeepsItsProgressOverARestart()
    {
        StartOnIsland();
        Pebbles = 0;
        Assert.False(Quests.IsQuestStarted(QUICK_LEARNERS));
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
        Assert.False(Quests.IsQuestCompleted(QUICK_LEARNERS));
        LevelUpACreature();
        Assert.True(Quests.IsQuestCompleted(QUICK_LEARNERS));
    }

    [Fact]
    public void ShowMeClosesThePopupAndPointsAtACreature()
    {
        StartOnIsland();
        FlimboManager.Instance!.SpawnStartingFlimbos(1);
        OpenQuests();
        Press(Popup.Owner.Below<UIQuestTab>()!.Owner.Below<Button>()!);
        WaitFor(() => !Popup.Active && HintTarget.ActiveHintTarget != null);
        Assert.StartsWith("Flimbo.", HintTarget.ActiveHintTarget!.HintTargetID);
    }
}
