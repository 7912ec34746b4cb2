/*
 * Checks game events, badges, daily rewards and the unlocking of invasions against the managers
 * that PlayerTest builds for each test. Several tests subscribe to a manager's callback, which
 * writes into m_Told, then act and compare both what was told and what was saved. Tests that
 * depend on an era first make a SceneEraHelper, and the one about returning players moves Now.
 */
namespace Pobbles.Game.Tests;

public sealed class EventAndBadgeTests : PlayerTest
{
    const string QUIZ = "EventID.QuizCompleted",
        PEBBLES = Constants.CURRENCY_TYPE_IN_AGE01_STONE_AGE;

    /// <summary>
    /// xUnit makes a new instance for each test case, so the list starts empty every time.
    /// </summary>
    readonly List<string> m_Told = [];

    [Fact]
    public void WhatHappensIsToldAndCountedWhenItIsToBeKept()
    {
        Events.m_OnAnyGameEventOccured += m_Told.Add;
        for (int i = 0; i < 3; i++)
            Events.RecordGameEvent(QUIZ, true);
        // With false, listeners are told but nothing is saved, so this ID appears in m_Told and
        // not in the dictionary.
        Events.RecordGameEvent("EventID.FlimboMoved.1", false);
        Events.SetGameEventValue("EventID.Set", 0);
        // Deleting an event that was never recorded tells nobody, so it has no entry in the
        // expected list.
        Events.DeleteGameEvent("EventID.Unknown");
        Assert.Equal([QUIZ, QUIZ, QUIZ, "EventID.FlimboMoved.1", "EventID.Set"], m_Told);
        Assert.Equal((true, 3), (Events.IsEventRecorded(QUIZ, out int count), count));
        Assert.Equal((false, true), (Events.IsEventRecorded("EventID.FlimboMoved.1"), Events.IsEventRecorded("EventID.Set")));
        Assert.Equal([QUIZ, "EventID.Set"], Island.GameEventsData.m_GameEventsDict.Keys);
    }

    [Fact]
    public void ABadgeRisesLevelByLevelAndKeepsWhatItReached()
    {
        DBData_Badge design = BadgesDatabase.Instance!.GetData(BadgesManager.BADGE_ID_QUIZ_COMPLETE)!;
        int third = design.GetLevelData(3)!.m_ProgressRequired;
        Badges.m_OnAnyBadgeEarned += (a_Badge, a_Level) => m_Told.Add($"{a_Badge}:{a_Level}");
        Assert.False(Badges.AddProgressForBadge("Badge.Unknown", 1));
        // One step to the progress of level 3 must still report levels 1 and 2 on the way, in
        // rising order.
        Assert.True(Badges.AddProgressForBadge(design.m_ID, third));
        // Lowering the progress returns true, yet the level reached stays at 3. The next call sets
        // the value already held, with true as its last argument, and returns false.
        Assert.True(Badges.SetProgressForBadge(design.m_ID, 0));
        Assert.False(Badges.SetProgressForBadge(design.m_ID, 0, true));
        Assert.Equal(["Badge.QuizMastery:1", "Badge.QuizMastery:2", "Badge.QuizMastery:3"], m_Told);
        SingleBadgeData saved = Island.BadgesData.m_BadgeDataDict[design.m_ID];
        Assert.Equal((0, 3, true), (saved.m_CurrentProgress, saved.m_LevelAchieved, saved.m_AlertUser));
    }

    [Fact]
    public void ComingBackDayAfterDayAndEarningBadgesBringsBadges()
    {
        List<int> progress = [];
        for (int day = 0; day < 4; day++)
        {
            // Twice a day, each time after a start of the game.
            for (int visit = 0; visit < 2; visit++, Now = Now.AddHours(1))
            {
                GameManager session = new SceneObject("Session").Add<GameManager>();
                FrameLoop.Step();
                session.CheckForDailyBonus();
                session.Owner.DestroyNow();
            }
            progress.Add(Badges.GetProgressForBadge(BadgesManager.BADGE_ID_CONSECUTIVE_DAILY_LOGIN));
            // Visits fall on days 1, 2, 3 and 5. Leaving out day 4 breaks the run, so the progress
            // reads 2, 3, 4 and then 2 again, and the second visit of a day adds nothing.
            Now = Now.Date.AddDays(day == 2 ? 2 : 1);
        }
        Assert.Equal([2, 3, 4, 2], progress);
        Assert.Equal(
            Badges.GetTotalNumberOfBadgeLevelsEarned(BadgesManager.BADGE_ID_EARN_BADGES),
            Badges.GetProgressForBadge(BadgesManager.BADGE_ID_EARN_BADGES)
        );
    }

    [Theory]
    [InlineData(EDailyRewardType.Currency, "currentAgeCurrency", 50, true)]
    [InlineData(EDailyRewardType.Currency, "Pobble Ticket", 0, true)]
    [InlineData(EDailyRewardType.Special, "", 0, true)]
    [InlineData(EDailyRewardType.Invalid, "", 0, false)]
    public void ADailyRewardIsPaidInTheCurrencyOfTheEra(EDailyRewardType a_Type, string a_ID, int a_Pebbles, bool a_IsTold)
    {
        Templates.Define("Era", "<SceneEraHelper sceneEra=\"StoneAge\"/>");
        Templates.Make("Era");
        GameManager session = new SceneObject("Session").Add<GameManager>();
        Events.m_OnAnyGameEventOccured += m_Told.Add;
        // The amount is 50 in every case, but only the currency of the current age reaches the
        // pebbles. An invalid type must not even raise the collected event.
        session.GiveDailyReward(new(a_Type, a_ID, 50));
        Assert.Equal(a_Pebbles, Purse.GetCurrency(PEBBLES));
        Assert.Equal(a_IsTold, m_Told.Contains("EventID.DailyRewardCollected"));
        Assert.Equal(a_Type == EDailyRewardType.Special, Events.IsEventRecorded("EventID.DailyReward.Day5"));
    }

    /// <summary>Two presses during the popup's animation give one reward, and the first day follows the last.</summary>
    [Theory]
    [InlineData(0, 20)]
    [InlineData(7, 40)]
    public void ThePresentOfTheDayIsGivenOnce(int a_Level, int a_Pebbles)
    {
        Templates.Define("Era", "<SceneEraHelper sceneEra=\"StoneAge\"/>");
        Templates.Make("Era");
        Templates.Make("ScreenBasics");
        new SceneObject("Session").Add<GameManager>();
        DailyRewardPopup popup = Templates.Make<DailyRewardPopup>();
        popup.Open(a_Level);
        popup.ClaimReward();
        // No frame runs between the two calls, so the second arrives while the first is still
        // being handled. Paying twice would give 40 instead of 20 in the first case.
        popup.ClaimReward();
        Assert.Equal(a_Pebbles, Purse.GetCurrency(PEBBLES));
    }

    [Fact]
    public void InvasionsAreUnlockedOnlyInTheLatestEra()
    {
        Templates.Define("Era", "<SceneEraHelper sceneEra=\"StoneAge\"/>");
        Templates.Make("Era");
        Assert.False(InvasionManager.IsInvasionUnlocked());
        Events.RecordGameEvent("EventID.InvasionUnlocked.StoneAge", true);
        Assert.True(InvasionManager.IsInvasionUnlocked());
        // The recorded event names the Stone Age only. Once the Bronze Age is the latest era it no
        // longer counts, although the scene still shows the Stone Age.
        Progress.UnlockAge(Era.BronzeAge);
        Assert.False(InvasionManager.IsInvasionUnlocked());
    }
}
