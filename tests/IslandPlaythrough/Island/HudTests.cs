/*
 * Checks the island's HUD against a running game: the credits shop, the level-up popup, and the
 * placing of bubbles and hint pointers. A test starts the island, sets balances or experience
 * straight on the managers, then presses buttons and waits until the expected text or counter
 * appears. Pressing starts work that goes on over later frames, so the waits must stand between a
 * press and the checks on its result. The shop tests go through OpenExchange before Choose,
 * because Choose picks from the offers that the open shop holds. Restarts within a test separate
 * what was saved from what was merely displayed.
 */
using System.Numerics;

namespace Pobbles.IslandPlaythrough;

public sealed class HudTests : Computer
{
    const string CREDITS = Constants.CURRENCY_TYPE_KQ_CREDIT,
        TICKETS = Constants.CURRENCY_TYPE_KQ_POBBLE_TICKET,
        ENERGY = Constants.CURRENCY_TYPE_ENERGY;

    static CurrencyManager Currencies => CurrencyManager.LocalPlayerInstance!;
    static UIPopup_KQCreditsShop Shop => UIPopup_KQCreditsShop.Instance!;
    static UIPopup_PlayerLevelUp LevelUp => UIPopup_PlayerLevelUp.Instance!;
    static int Credits => Currencies.GetCurrency(CREDITS);
    /// <summary>
    /// Collected afresh at each read, so an index refers to the entries that the shop holds at that
    /// moment. A rate that is needed after a trade must therefore be read before it.
    /// </summary>
    static KQCreditExchangeEntry[] Offers => [.. Shop.Owner.AllBelow<KQCreditExchangeEntry>()];

    static UICurrencyDisplayObject CounterOf(string a_Currency) => UIPlayerProgressHUD.Instance!.FindCounter(a_Currency)!;

    /// <summary>
    /// Leaves the shop ready for a press. The plus button is pressed after credits have arrived and
    /// input works, plus one more frame, and the method returns once the popup is both active and
    /// interactable.
    /// </summary>
    void OpenExchange(string a_Currency)
    {
        Until(() => Credits > 0 && InputWorks);
        FrameLoop.Run(1);
        Press(CounterOf(a_Currency).Owner.Find<Button>("CurrencyPlusButton")!);
        WaitFor(() => Shop is { Active: true, UIGroup.Interactable: true });
    }

    /// <summary>
    /// Takes an Index so that a test can also count from the end: ^1 is the last offer.
    /// </summary>
    static void Choose(Index a_Offer) => Press(Offers[a_Offer].Owner.Below<Button>()!);

    [Fact]
    public void CreditsBuyPebblesAndBothBalancesSurviveARestart()
    {
        StartOnIsland();
        Pebbles = 10;
        OpenExchange(PEBBLES);
        // Taken before the trade, because the check after the restart subtracts the cost from it.
        int credits = Credits;
        ExchangeRate rate = Offers[0].Offer.Rate;
        Choose(0);
        Press("Okay");
        WaitFor(() => Said.Contains($"You got {rate.Amount} pebbles!"));
        Press("Okay");
        WaitFor(() => !Shop.Active);
        WaitFor(() => CounterOf(PEBBLES).CurrentlyDisplayedValue == 10 + rate.Amount);

        Restart();
        // The counter is awaited rather than read at once, since the credit balance is not there
        // right after a start. The pebbles are compared after that wait.
        WaitFor(() => CounterOf(CREDITS).CurrentlyDisplayedValue == credits - rate.Cost);
        Assert.Equal(10 + rate.Amount, CounterOf(PEBBLES).CurrentlyDisplayedValue);
    }

    [Fact]
    public void ATradeThatDoesNotFitBelowTheCapSaysWhatIsLost()
    {
        StartOnIsland();
        Pebbles = 10;
        OpenExchange(PEBBLES);
        // Room is what still fits below the cap, and the rest of the offer is lost. With a cap of
        // 100, 10 pebbles leave room for 90, so an offer of 150 would lose 60 and pay 90.
        int room = Currencies.GetCurrencyCap(PEBBLES) - 10;
        int lost = Offers[1].Offer.Rate.Amount - room;
        Choose(1);
        WaitFor(() => Said.Contains($"{lost} pebbles will be lost if you trade now."));
        Press("Okay");
        WaitFor(() => Said.Contains($"You got {room} pebbles!"));
        Assert.Equal(10 + room, Pebbles);
    }

    [Fact]
    public void EnergyCanBeFilledUpAndTicketsLiftItAboveTheCap()
    {
        StartOnIsland();
        int cap = Currencies.GetCurrencyCap(ENERGY);
        // Twelve below the cap gives the whole-number division below a known gap to fill.
        Currencies.SetCurrency(ENERGY, cap - 12);
        OpenExchange(ENERGY);
        ExchangeRate first = Offers[0].Offer.Rate;
        // The last offer paid in credits must be the largest whole multiple of the first that fits
        // into the gap. If the first gave 5 energy, 12 / 5 is 2, so 10 energy at twice the first
        // cost is expected.
        int times = 12 / first.Amount;
        Assert.Equal(
            new(times * first.Cost, times * first.Amount, first.Label),
            Offers.Last(a_Entry => a_Entry.Offer.IsPaidInCredits).Offer.Rate
        );

        // The last offer is paid in tickets, and there are none yet, so this first attempt must
        // end in a refusal.
        Choose(^1);
        WaitFor(() => Said.Contains("You only have 0"));
        Press("Okay");
        // The refusal popup has to give control back to the shop before another offer can be
        // chosen.
        WaitFor(() => Shop.UIGroup.Interactable);
        ExchangeRate rate = Offers[^1].Offer.Rate;
        // Exactly the price, so the tickets must end at 0 while the full amount is added to cap -
        // 12, without being cut off at the cap.
        Currencies.SetCurrency(TICKETS, rate.Cost);
        Choose(^1);
        Press("Okay");
        WaitFor(() => Said.Contains("Success!"));
        Assert.Equal((0, cap - 12 + rate.Amount), (Currencies.GetCurrency(TICKETS), Currencies.GetCurrency(ENERGY)));
    }

    /// <summary>
    /// The cases are a well-formed refusal whose message must be passed on, a reply that is not
    /// JSON, and null, which stands for no reply because the connection is cut.
    /// </summary>
    [Theory]
    [InlineData("""{"status":"false","message":"Not today"}""", "Trade status:false\nNot today")]
    [InlineData("<html>", "unexpected reply")]
    [InlineData(null, "An Error Occurred")]
    public void ARefusingOrSilentServerTakesNothingAndSaysSo(string? a_Reply, string a_Said)
    {
        StartOnIsland();
        Pebbles = 10;
        OpenExchange(PEBBLES);
        int credits = Credits;
        // The path contains the user's id, so the fault can be set only after someone is logged
        // in. It must be in place before the offer is chosen.
        Servers.Http.Faults.Set(
            $"/credit/consume/{ScolaServerManager.GetCurrentUser()!.id}",
            new() { Reply = a_Reply, CutConnection = a_Reply == null }
        );
        Choose(0);
        Press("Okay");
        WaitFor(() => Said.Contains(a_Said));
        // Besides both balances, the spending flag must be down again, or the shop would still
        // count as busy after the failure.
        Assert.Equal((10, credits, false), (Pebbles, Credits, Shop.IsSpending));
    }

    [Fact]
    public void ASecondRequestWhileTheFirstIsUnansweredPaysNothing()
    {
        StartOnIsland();
        WaitFor(() => Credits > 0);
        int credits = Credits;
        int deliveries = 0;
        // No frame runs between the two calls, so the second is made before the first can be
        // answered. Paying twice would show as 2 deliveries or as 6 credits gone instead of 3.
        Shop.ConsumeKQCredits(3, "", "test", () => deliveries++);
        Shop.ConsumeKQCredits(3, "", "test", () => deliveries++);
        WaitFor(() => deliveries > 0);
        // Starting again has the balance fetched anew, so the comparison does not rest on what the
        // running game had counted.
        Restart();
        WaitFor(() => Credits > 0);
        Assert.Equal((1, credits - 3), (deliveries, Credits));
    }

    [Fact]
    public void ThePanelPreviewsTheNextLevelAndEachLevelUpTellsWhatChangedSinceTheLast()
    {
        StartOnIsland();
        Press("Player");
        // The player panel, still at level 1, must preview the step to level 2. It stays open
        // while the levels are gained below.
        WaitFor(() => Shows("Unlock these items at level ") && Shows(CapChange(1, 2)));

        // Two levels gained behind an open popup are celebrated once, afterwards.
        Reach(2);
        Reach(3);
        Press("Confirm");
        // One celebration covers both levels, so the cap change runs from 1 to 3 and not from 2 to
        // 3.
        WaitFor(() => Shows("Woohoo!") && Shows(CapChange(1, 3)));
        WaitFor(() => LevelUp.Owner.Below<UIAvatarSelectionItem>()?.AvatarID == "Avatar.Child.3");
        Press("Woohoo!");
        // Two frames give a second celebration the chance to open, which must not happen.
        FrameLoop.Run(2);
        Assert.False(LevelUp.Active);
        // Reach sets the experience to exactly the threshold of level 3, so the display reads that
        // threshold over the one for level 4.
        Assert.True(Shows($"{Level(3).m_TotalExpRequired}/{Level(4).m_TotalExpRequired}"));

        Reach(Constants.PLAYER_LEVEL_MAXIMUM_PER_AGE);
        // The change is counted from 3, the level celebrated last, although many levels may lie
        // between it and the maximum.
        WaitFor(() => Shows(CapChange(3, Constants.PLAYER_LEVEL_MAXIMUM_PER_AGE)));
        Press("Woohoo!");
        Press("Player");
        WaitFor(() => Said.Contains("You cannot raise your player level any more"));
        Assert.True(Shows("Maximum!"));
    }

    [Fact]
    public void BubblesAndPointersKeepClearOfTheHud()
    {
        StartOnIsland();
        FrameLoop.Run(1);
        Area[] buttons = [.. HudLayout.Instance!.Owner.Parent!.AllBelow<Button>().Select(a_Button => a_Button.Owner.Rect!.Area)];
        // Guards the loops below, which would pass without checking anything if no buttons were
        // found.
        Assert.True(buttons.Length > 8);
        SceneObject thing = new("Thing");
        UIIconBubble bubble = UIIconManager.Instance!.SpawnBubble(UIIconType.eGold, thing, default, -1, () => { })!;
        foreach (Area button in buttons)
        {
            // The thing lies 30 units below the button's centre, where a bubble above it could
            // land on the button. The bubble must remain the control found at its own centre.
            PutUnder(thing, button.Centre + new Vector2(0, 30));
            FrameLoop.Run(.1f);
            Assert.Same(bubble.Button, Interface.ControlAt(bubble.Button.Owner.Rect!.ScreenCentre));
        }

        thing.Add<HintTarget>().ActivatePointer();
        // Goes once round the screen centre in steps of .1 radians, about 63 directions. The thing
        // is 1000 units out, and angle 0 puts it straight below, as y points down.
        for (float angle = 0; angle < MathF.Tau; angle += .1f)
        {
            PutUnder(thing, Interface.Size / 2 + 1000 * new Vector2(MathF.Sin(angle), MathF.Cos(angle)));
            FrameLoop.Run(.1f);
            HintPointer pointer = HintTarget.ActiveHintTarget!.HintPointer!;
            Assert.True(pointer.IsAtEdge);
            Vector2 centre = pointer.Owner.Rect!.Area.Centre;
            // An 80 by 80 square round the pointer's centre stands for the arrow. Sharing an edge
            // with a button is allowed, because an overlap counts only when both its width and
            // height are above 0.
            Area arrow = new(centre.X - 40, centre.Y - 40, 80, 80);
            Assert.DoesNotContain(buttons, a_Button => a_Button.Cut(arrow) is { Width: > 0, Height: > 0 });
        }
    }

    /// <param name="a_Place">In canvas units, y down.</param>
    static void PutUnder(SceneObject a_Thing, Vector2 a_Place)
    {
        // Flips y, because the camera counts it upwards, and then scales canvas units to screen
        // pixels. On a canvas 1000 high, y = 200 becomes 800 before scaling. The thing is put at
        // 40 along the ray.
        Ray ray = Camera.Main!.ScreenToRay(new Vector2(a_Place.X, Interface.Size.Y - a_Place.Y) * Interface.Scale);
        a_Thing.Position = ray.At(40);
    }

    [Fact]
    public void ALevelUpThatCouldNotBeShownBeforeTheGameWasClosedIsShownAtTheNextStart()
    {
        StartOnIsland();
        Press("Player");
        WaitFor(() => LevelUp.Active);
        // The open player popup holds the celebration back, so the game closes with it still owed.
        Reach(2);
        // Energy is lowered after the level was gained, so a full balance at the next start can
        // only come from a refill made later.
        Currencies.AddCurrency(ENERGY, -5);

        Close();
        Start();
        WaitFor(() => Shows("Woohoo!") && Shows(CapChange(1, 2)));
        Assert.True(Shows("Refilled"));
        Assert.Equal(Level(2).m_EnergyCap, Currencies.GetCurrency(ENERGY));
        Press("Woohoo!");

        // Once confirmed, the celebration must not come back at a further start.
        Restart();
        FrameLoop.Run(3);
        Assert.False(LevelUp.Active);
    }

    static DBData_PlayerLevel Level(int a_Level) => PlayerProgressManager.Row(Era.StoneAge, a_Level)!;

    static string CapChange(int a_From, int a_To) => $"Max: {Level(a_From).m_AgeCurrencyCap} → {Level(a_To).m_AgeCurrencyCap}";

    /// <summary>
    /// Sets the experience to the exact threshold of the level, the lowest value that reaches it.
    /// </summary>
    static void Reach(int a_Level) =>
        PlayerProgressManager.LocalPlayerInstance!.SetPlayerExpInAge(Era.StoneAge, Level(a_Level).m_TotalExpRequired);
}
