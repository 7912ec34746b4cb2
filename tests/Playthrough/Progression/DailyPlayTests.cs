/*
 * Plays daily challenges and daily presents in the running game and checks what they pay and what
 * outlives a restart or a kill. Most tests call StartWith first, which swaps the drawn challenges
 * for named ones and empties the wisdom, so that the sums checked later come from the test alone.
 * Progress then comes from recorded game events or from real taps and presses. AnswerAll works off
 * the open popups, and a restart or kill shows what was saved. The state lives in the
 * LocalPlayerInstance managers, which the static properties look up at each use.
 */
using System.Numerics;

namespace Pobbles.Playthrough;

public sealed class DailyPlayTests : Computer
{
    /// <summary>
    /// With true here, ApplyChallengeMode returns before it clears the records, so the drawn
    /// challenges stay.
    /// </summary>
    protected override bool PlaysChallenges => true;

    /// <summary>
    /// A property and not a field, so that after a restart it gives the instance that is current
    /// then.
    /// </summary>
    static DailyChallengeManager Challenges => DailyChallengeManager.LocalPlayerInstance!;
    static UIPopup_DailyChallenges Popup => UIPopup_DailyChallenges.Instance!;
    static CurrencyManager Purse => CurrencyManager.LocalPlayerInstance!;
    static int Wisdom => Purse.GetCurrency("wisdom");
    /// <summary>
    /// Keeps the order of ActiveChallenges: index 0 is the short challenge that changes daily, and
    /// the entries after it stay through the week.
    /// </summary>
    static string[] ActiveIDs => [.. Challenges.ActiveChallenges.Select(a_Active => a_Active.Challenge.ID)];

    static void Record(string a_Event) => GameEventManager.LocalPlayerInstance!.RecordGameEvent("EventID." + a_Event, false);

    /// <summary>
    /// Without names it leaves the player with no started challenge. ActiveIDs is a fresh array, so
    /// clearing records does not disturb the loop over it. The swap is saved before the test goes
    /// on, and the wisdom is emptied last, after AnswerAll has dealt with whatever the start
    /// brought.
    /// </summary>
    void StartWith(params string[] a_Names)
    {
        StartOnIsland();
        AnswerAll();
        DailyChallengeData data = Challenges.DailyChallengeData;
        Array.ForEach(ActiveIDs, a_ID => data.ClearDailyChallengeData(a_ID));
        Array.ForEach(a_Names, a_Name => data.StartDailyChallenge("Challenge." + a_Name));
        Challenges.SaveData();
        Purse.SetCurrency("wisdom", 0);
    }

    static void TapBoard()
    {
        Vector3 board = Scenes.Find<DailyChallengeBoard>()!.Owner.Position;
        TapWorld(board);
    }

    [Fact]
    public void AWeekBringsEachPresentOnceAndANewShortChallengeEveryDay()
    {
        StartOnIsland();
        AnswerAll();
        // The entries after the short challenge, which must come back the same on all nine days.
        string[] kept = ActiveIDs[1..];
        List<(int Pebbles, int Wisdom, int Dudevo)> presents = [];
        // Starts at 2 because StartOnIsland was the first day; the nine rounds give the nine
        // expected tuples.
        for (int day = 2; day <= 10; day++)
        {
            (DailyChallenge challenge, SingleDailyChallengeData record) = Challenges.ActiveChallenges[0];
            Assert.True(record.IsRunning);
            // The cast throws if the short challenge is of another kind, since the test can
            // complete it only by recording events.
            DailyChallenge_TrackGameEvent counter = (DailyChallenge_TrackGameEvent)challenge;
            for (int i = 0; i < counter.TotalRequired; i++)
                GameEventManager.LocalPlayerInstance!.RecordGameEvent(counter.Requirements[0].m_GameEventID, false);
            // The popup has to open by itself once the last required event is recorded.
            WaitFor(() => Popup.Active);
            AnswerAll();
            Assert.True(record.NotificationDisplayed);
            // Progress that the short challenge gave to the others must not complete them over the days.
            Challenges.ActiveChallenges.Skip(1).ToList().ForEach(a_Active => a_Active.Record.m_ByteData = null);
            // Saved here so that the emptied progress, and not the old one, is loaded after the
            // restart.
            Challenges.SaveData();

            // Emptied before the day changes, so that the sums hold the present of the new day
            // alone.
            Pebbles = 0;
            Purse.SetCurrency("wisdom", 0);
            Restart(TimeSpan.FromDays(1));
            AnswerAll();
            // Day 2 pays wisdom and day 5 brings helpers. The kill shows that neither present is
            // lost or given twice.
            if (day is 2 or 5)
            {
                KillAndRestart();
                AnswerAll();
            }
            presents.Add((Pebbles, Wisdom, Rows<AIManager_Ravad>().Length));
            Assert.Equal(kept, ActiveIDs[1..]);
        }
        // Pebbles and wisdom are per day, but the third number is the count of helpers on the
        // island, so the 3 of day 5 stay in the later tuples. Day 3, for example, is (40, 0, 0)
        // and day 6 is (20, 0, 3).
        Assert.Equal(
            [(0, 5, 0), (40, 0, 0), (0, 10, 0), (0, 0, 3), (20, 0, 3), (0, 5, 3), (40, 0, 3), (0, 10, 3), (80, 0, 3)],
            presents
        );
        Assert.Equal(3, BadgesManager.LocalPlayerInstance!.GetLevelForBadge(BadgesManager.BADGE_ID_CONSECUTIVE_DAILY_LOGIN));
    }

    /// <summary>
    /// Whether the player returns on the same day, the next day or nine days later, the sum must be
    /// exactly 5 wisdom, the present of day 2 in the week test.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(9)]
    public void APresentThatWasLeftOpenIsNotLost(int a_Days)
    {
        StartWith();
        Close();
        // The clock moves on while the game is closed, and no AnswerAll follows the start, so the
        // present is still unclaimed when the game restarts.
        ServerClock.Offset += TimeSpan.FromDays(1);
        Start();
        // Either popup may come first. The one for challenges is closed, because the present has
        // to be the one left open.
        WaitFor(() => DailyRewardPopup.Instance is { Active: true } || UIPopup_DailyChallenges.Instance is { Active: true });
        if (Popup.Active)
            Press("PanelClose");
        WaitFor(() => DailyRewardPopup.Instance!.Active);
        Restart(TimeSpan.FromDays(a_Days));
        AnswerAll();
        KillAndRestart();
        AnswerAll();
        Assert.Equal(5, Wisdom);
    }

    [Fact]
    public void ProgressSurvivesARestartAndACompletionPaysOnceDespiteAKill()
    {
        StartWith("Harvest", "QuickHands");
        // Two of the three payouts that Harvest takes. The third comes after the restart, so it
        // completes the challenge only if these two were kept.
        Record("BuildingPayoutCollected.Hut:1");
        Record("BuildingPayoutCollected.Hut:2");
        Restart();
        AnswerAll();
        // Near misses for QuickHands, which 150 points complete: one point too few, no score, a
        // score behind an extra part, and another game.
        foreach (string miss in (string[])["WhackAFlimbo:149", "WhackAFlimbo:", "WhackAFlimbo:1:900", "FallingStatues:900"])
            Record("MiniGameCompleted." + miss);
        Assert.Equal(0, Wisdom);

        Record("BuildingPayoutCollected.Hut:1");
        Record("MiniGameCompleted.WhackAFlimbo:150");
        // Gives the game a moment to handle both completions, but no popup is answered before the
        // kill.
        FrameLoop.Run(.1f);
        KillAndRestart();
        AnswerAll();
        // A fourth payout after completion must add nothing to the 5 wisdom that both challenges
        // pay together.
        Record("BuildingPayoutCollected.Hut:1");
        Assert.Equal(5, Wisdom);
        TapBoard();
        WaitFor(() => Said.Contains("No Challenge Available!"));

        // Setting the clock back three days must not bring new challenges.
        Restart(TimeSpan.FromDays(-3));
        AnswerAll();
        Assert.False(Challenges.HasPendingDailyChallenges);
    }

    [Fact]
    public void ASkippedChallengeNeverPaysAndGivesWayInANewEra()
    {
        StartWith("Playtime", "QuickHands");
        TapBoard();
        WaitFor(() => Shows("This Daily Challenge is not available today."));
        Press("Quick Hands");
        Press("Skip this Daily Challenge");
        Press("Confirm");
        WaitFor(() => Shows("Skipped"));
        // 900 points are well over the 150 that complete QuickHands, so a skipped challenge that
        // still counted would raise the sum above 2.
        Record("MiniGameCompleted.WhackAFlimbo:900");
        Assert.Equal(2, Wisdom);
        AnswerAll();

        // Only the challenges are told of the new era, as the scene stays in the StoneAge. Three
        // running records mean that the skipped one has been replaced.
        Challenges.RefreshDailyChallengesOnAgeTransition(Era.BronzeAge);
        Assert.Equal(Era.StoneAge, SceneEraHelper.CurrentEra);
        Assert.Equal([true, true, true], Challenges.DailyChallengeData.Records.Select(a_Record => a_Record.IsRunning));
    }

    [Fact]
    public void AVisitAdvancesNothingAndATrainedPobbleGetsItsExperience()
    {
        StartWith("Piggyback", "FourStars");
        Roster.SpawnStartingFlimbos(2);
        VisitFriend("CleoPobble");
        // The same kind of event at home would advance Piggyback, but on a friend's island it must
        // not count.
        Record("FlimboMoved");
        ReturnHome();
        AnswerAll();
        Assert.All(Challenges.DailyChallengeData.Records, a_Record => Assert.True(a_Record.IsRunning));

        OpenCreaturePopup(Roster.ActiveFlimbos[0]);
        Press("Train!");
        PlayQuiz(a_Wrong: 1);
        Press("Claim");
        WaitFor(() => Challenges.GetSingleDailyChallengeData("Challenge.FourStars")!.RewardClaimed);
        KillAndRestart();
        AnswerAll();
        // Read after a kill, so the 20 must come from the save.
        Assert.Equal(20, Roster.ActiveFlimbos[1].FlimboUpgradable.CurrentXP);
    }

    [Fact]
    public void ALinkThatWasRewardedBeforePaysNothingAndOpensThePopupOnce()
    {
        StartWith("Linked");
        ScolaServerManager.GetCurrentUser()!.SetParentScolaUser(new("parent", "Parent", "", "", "", ScolaUserType.parent));
        // The first round pays 10. The second clears and restarts the challenge, and the sum must
        // stay at 10 because the link was rewarded before.
        for (int round = 0; round < 2; round++)
        {
            Challenges.DailyChallengeData.ClearDailyChallengeData("Challenge.Linked");
            Challenges.DailyChallengeData.StartDailyChallenge("Challenge.Linked");
            Record("Anything");
            AnswerAll();
            // The event after AnswerAll would open the popup again if the challenge still reacted;
            // IsOnIsland shows that it stays shut.
            Record("Anything");
            FrameLoop.Run(1);
            Assert.True(IsOnIsland);
            Assert.Equal(10, Wisdom);
        }
    }

    [Fact]
    public void CarryingMovingHarvestingAndLearningCompleteTheirChallenges()
    {
        StartWith("Piggyback", "MovingDay", "Harvest");
        Roster.SpawnStartingFlimbos(1);
        Vector3 creature = BringIntoView(Roster.ActiveFlimbos[0]);
        // The press is held for PICK_UP_SECONDS before the creature moves, so that the drag
        // carries it.
        DragWorld(creature, creature + new Vector3(3, 0, 0), PICK_UP_SECONDS);
        FrameLoop.Run(1);
        AssertCompleted("Piggyback");

        Pebbles = 50;
        UnlockBuilding("StrawHut");
        GameEntity_Building hut = Build("StrawHut");
        AnswerAll();
        MoveBuilding(hut, FreeGroundFor("StrawHut").Position);
        AssertCompleted("MovingDay");
        Pebbles = 0;
        for (int i = 0; i < 3; i++)
            CollectPayout(hut);
        AssertCompleted("Harvest");

        Challenges.DailyChallengeData.ClearDailyChallengeData("Challenge.Harvest");
        Challenges.DailyChallengeData.StartDailyChallenge("Challenge.Explorer");
        // Quizzes are played until at least ten questions were asked, as PlayQuiz returns how many
        // it had. AnswerAll runs between rounds to clear the way for the next one.
        for (int asked = 0; asked < 10; AnswerAll())
        {
            ActivitiesPopup.Instance!.Open();
            Press("Start");
            asked += PlayQuiz();
        }
        AssertCompleted("Explorer");
    }

    /// <summary>
    /// Answers the popups first, because NotificationDisplayed is set only once the completion has
    /// been shown. The name serves as the message of a failed check.
    /// </summary>
    void AssertCompleted(string a_Name)
    {
        AnswerAll();
        Assert.True(Challenges.GetSingleDailyChallengeData("Challenge." + a_Name)!.NotificationDisplayed, a_Name);
    }

    [Fact]
    public void TheLevelChallengeIsOfferedOneLevelEarlyAndPaysWhenTheLevelIsReached()
    {
        StartWith();
        DailyChallenge challenge = DailyChallengeManager.Pool.First(a_Entry => a_Entry.ID == "Challenge.StoneAge.Level5");
        PlayerProgressManager progress = PlayerProgressManager.LocalPlayerInstance!;
        QuestManager quests = QuestManager.LocalPlayerInstance!;
        // Finishes the era's quests one after the other, so that the level rises as in real play
        // and the challenge is checked at each stage.
        foreach (string id in QuestsDatabase.Instance!.GetQuestList(Era.StoneAge)!)
        {
            int level = progress.CurrentPlayerLevelInAge(Era.StoneAge);
            // At level 3 it can't start yet, at level 4 it can, and from level 5 on it is too late
            // to start but must have been paid.
            Assert.Equal(level == 4, challenge.CanStartChallenge());
            Assert.Equal(level >= 5, Challenges.GetSingleDailyChallengeData(challenge.ID) is { RewardClaimed: true });
            if (level == 4)
                Challenges.DailyChallengeData.StartDailyChallenge(challenge.ID);
            quests.StartQuest(id, false);
            // Sets the counter straight to the required count. The loop casts each task, so a
            // StoneAge quest with another kind of task would throw here.
            foreach (QuestTask_TrackSingleWorldEventID task in QuestsDatabase.Instance.GetData(id)!.QuestTasks)
                GameEventManager.LocalPlayerInstance!.SetGameEventValue(task.m_WorldEventID, task.m_WorldEventCount);
            FrameLoop.Run(.2f);
        }
        // The challenge may be started for several quests while the level is 4, yet its reward
        // must be granted once.
        Assert.Equal(1, TimesRecorded(((DailyChallenge_AchievePlayerLevel)challenge).RewardGrantedID));
    }
}
