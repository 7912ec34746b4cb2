/*
 * Kills the game at chosen moments of a payment and checks that the next start neither loses nor
 * repeats it. Gifts and credits involve two records, the saved island and the server's own
 * account, and a kill can fall between the two. Server faults hold a step back, a short run of
 * frames lets the game get as far as it can, and Kill then starts game and servers anew. The
 * checks wait for the island, and for credits where these matter, before comparing balances.
 */
namespace Pobbles.Journeys;

/// <summary>What a child was given or has paid for is there once, whenever the game is killed.</summary>
[Collection("Engine")]
public sealed class KillTests : Computer
{
    const string UPLOAD = "GAME_CONTENT_UPLOAD";
    const string GIFT = "A new week!";

    /// <summary>The gift for last week's quiz has one vial of it. No other present of this day has any.</summary>
    static int Wisdom => CurrencyManager.LocalPlayerInstance!.GetCurrency(Constants.CURRENCY_TYPE_WISDOM);

    static bool IsGiftOpen => UIPopup_GenericPopup.Instance is { Active: true } && Said.Contains(GIFT);

    /// <summary>Ends the process without its last save. The servers lose what they were doing, too.</summary>
    void Kill()
    {
        // Work posted for the main thread is thrown away, or the new game would carry out what the
        // killed one had left. The servers must be running again before the start.
        Application.Reopen();
        MainThread.DiscardPosted();
        Servers.Dispose();
        StartServers();
        Start();
    }

    /// <summary>
    /// Each row gives the name used in a failure message, the operation to disturb, the fault, and
    /// the seconds played before the kill. The last two rows set no effective fault and differ just
    /// in time: 1 second against 20.
    /// </summary>
    public static TheoryData<string, string, Fault, float> Moments =>
        new()
        {
            {
                "before the save is stored",
                UPLOAD,
                new() { ErrorCode = 30 },
                1
            },
            {
                "before the save is confirmed",
                UPLOAD,
                new() { CutConnection = true },
                1
            },
            {
                "before the gift is claimed",
                "/user/gifts/{id}",
                new() { CutConnection = true },
                1
            },
            {
                "before the claim is confirmed",
                "/user/gifts/{id}",
                new() { EmptyBody = true },
                1
            },
            { "before the confirmed claim is saved", "", new(), 1 },
            { "after all is saved", "", new(), 20 },
        };

    [Theory]
    [MemberData(nameof(Moments))]
    public void AGiftIsPaidOnce(string a_Moment, string a_Operation, Fault a_Fault, float a_Seconds)
    {
        StartOnIsland();
        // Answers a quiz, which earns the gift that becomes due when the clock is moved on by a
        // week.
        new LearningFamily(Servers.Http.Address).Play("J-1.1.1-1", 0, 9);
        Close();
        ServerClock.Offset += TimeSpan.FromDays(7);
        Start();
        Until(() => IsGiftOpen);
        // Saves the state before the gift is accepted, so that the uploads disturbed below belong
        // to the gift.
        ServerSaveDataManager.LocalPlayerInstance!.SaveImmediately(true);
        int before = Wisdom;

        // The user's id is not known when the rows are built, so it is filled in here.
        string operation = a_Operation.Replace("{id}", ScolaServerManager.GetCurrentUser()!.id);
        // Set on both servers, because a row does not say which of them handles its operation.
        Servers.Game.Faults.Set(operation, a_Fault);
        Servers.Http.Faults.Set(operation, a_Fault);
        Press("Yay!");
        // The child sees the vial at once, whatever the servers answer. That is why it must still
        // be there after the kill.
        WaitFor(() => Wisdom == before + 1);
        FrameLoop.Run(a_Seconds);
        Kill();
        Until(() => IsOnIsland);
        Until(() => Wisdom == before + 1, a_What: $"the gift of a game that was killed {a_Moment}");

        // Whatever is left of the gift must not be paid at a later start.
        Restart();
        FrameLoop.Run(5);
        // A gift paid again would give before + 2, and one still waiting would show its popup.
        Assert.Equal((before + 1, false), (Wisdom, IsGiftOpen));
    }

    [Fact]
    public void WhatCreditsHaveBoughtIsSavedAtOnce()
    {
        StartOnIsland();
        int credits = BuyPebblesWithCredits();
        WaitFor(() => Pebbles == 77);
        // One second is the time allowed for the purchase to reach the save, well short of waiting
        // for a later one.
        FrameLoop.Run(1);
        Kill();
        Until(() => IsOnIsland);
        WaitFor(() => Credits > 0);
        Assert.Equal((77, credits - 3), (Pebbles, Credits));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void CreditsTakenForWhatWasNeverSavedComeBackOnce(bool a_HasHeardOfPayment)
    {
        StartOnIsland();
        int pebbles = Pebbles;
        WaitFor(() => Credits > 0);
        int credits = Credits;
        // With uploads failing, the credits can be taken while the goods never reach the save.
        Servers.Game.Faults.Set(UPLOAD, new() { ErrorCode = 30 });
        // The two cases differ in whether the game acts on the answer: the shop hands over the
        // pebbles, while the bare call has no callbacks to tell anyone.
        if (a_HasHeardOfPayment)
            BuyPebblesWithCredits();
        else
            ScolaServerManager.ConsumeKQCredits(3, "", "test", null, null);
        FrameLoop.Run(1);
        // The first start must bring back the 3 credits and the old pebbles. The second shows that
        // the credits are not returned again, which would give credits + 3.
        for (int start = 0; start < 2; start++)
        {
            Kill();
            Until(() => IsOnIsland);
            WaitFor(() => Credits > 0);
            Assert.Equal((pebbles, credits), (Pebbles, Credits));
        }
    }

    static int Credits => UIPopup_KQCreditsShop.Instance!.getCreditBalance();

    /// <summary>Returns the credits that the child had before.</summary>
    int BuyPebblesWithCredits()
    {
        WaitFor(() => Credits > 0);
        int before = Credits;
        // The pebbles are set in the shop's callback, so a balance of 77 shows that the purchase
        // was delivered.
        UIPopup_KQCreditsShop.Instance!.ConsumeKQCredits(3, "", "test", () => Pebbles = 77);
        return before;
    }

    [Fact]
    public void TheRewardOfATrainingIsSavedAtOnce()
    {
        StartOnIsland();
        Content.StartTrainFlimbo(null, false);
        PlayQuiz();
        Press("Claim");
        FrameLoop.Run(1);
        int wisdom = Wisdom;
        // Without a reward the comparison after the kill would hold for nothing.
        Assert.True(wisdom > 0);
        Kill();
        Until(() => IsOnIsland);
        Assert.Equal(wisdom, Wisdom);
    }
}
